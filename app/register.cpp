/*
 * Calls the engine's registration functions in one fixed sequence, then fills three static hooks
 * through which a sound's name can be checked and animals counted.
 */
#include "app/register.h"
#include "engine/audio/audio_source.h"
#include "engine/physics/physics.h"
#include "engine/render/renderer.h"
#include "engine/scene/animator.h"
#include "engine/skeleton/skeleton_renderer.h"
#include "engine/text/text_renderer.h"
#include "engine/ui/register.h"
#include "engine/ui/ui_button.h"
#include "engine/video/video_player.h"
#include "game/frame/audio/ui_sounds.h"
#include "game/frame/progress/animal_data_manager.h"
#include "sdk/analytics/tracking_manager.h"

void RegisterEverything() {
  RegisterRendering();
  RegisterText();
  RegisterSkeletons();
  RegisterSounds();
  RegisterVideos();
  RegisterPhysics();
  RegisterAnimators();
  RegisterInterface();
  UiControl::isSound = [](const std::string& name) { return EnumFromName<UISounds>(name).has_value(); };
  // The manager is fetched inside the lambda, so registering does not need it yet, and the count
  // is that of the moment of the call.
  TrackingManager::countAdults = [] { return AnimalDataManager::Instance().GetAnimalsCount(AnimalLifeTypes::Adult); };
  TrackingManager::countEggs = [] { return AnimalDataManager::Instance().GetAnimalsCount(AnimalLifeTypes::Egg); };
}
