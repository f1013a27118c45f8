#include "app/register.h"
#include "engine/audio/audio_source.h"
#include "engine/physics/physics.h"
#include "engine/render/renderer.h"
#include "engine/scene/animator.h"
#include "engine/skeleton/skeleton_renderer.h"
#include "engine/text/text_renderer.h"
#include "engine/ui/register.h"
#include "engine/video/video_player.h"
#include "game/creatures/register.h"
#include "game/frame/register.h"
#include "game/minigames_b/register.h"
#include "game/toys/register.h"
#include "sdk/register.h"

void RegisterEverything() {
  RegisterRendering();
  RegisterText();
  RegisterSkeletons();
  RegisterSounds();
  RegisterVideos();
  RegisterPhysics();
  RegisterAnimators();
  RegisterInterface();
  RegisterKit();
  RegisterFrame();
  RegisterCreatures();
  RegisterToys();
  RegisterMinigamesB();
}
