/*
 * Enters the component classes of game/frame into ClassRegistry. RegisterFrame is the single entry
 * point: touch, motion, rooms and UI each have a registration function of their own, while the
 * classes for sound, scene changes, the title and kept objects are listed here directly.
 */
#include "game/frame/register.h"
#include "engine/scene/authored.h"
#include "game/frame/audio/music_controller.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/input/register.h"
#include "game/frame/motion/register.h"
#include "game/frame/progress/persistence_parts.h"
#include "game/frame/rooms/register.h"
#include "game/frame/scenes/deep_link_handler.h"
#include "game/frame/scenes/greeting_creature.h"
#include "game/frame/scenes/loader.h"
#include "game/frame/scenes/loading_scene_controller.h"
#include "game/frame/scenes/not_open_yet.h"
#include "game/frame/scenes/scene_transition_controller.h"
#include "game/frame/scenes/start_menu_manager.h"
#include "game/frame/ui/fade.h"
#include "game/frame/ui/register.h"

void RegisterFrame() {
  RegisterTouch();
  RegisterMotion();
  RegisterRooms();
  // The lists take types as template arguments, so a class added to one needs its header included
  // above.
  ClassRegistry::Add<SoundSource, SoundController, MainGameMusic, MusicController>();
  ClassRegistry::Add<LoadingScreenStep, SceneTransitionController, LoadingSceneController, Fade, DeepLinkHandler>();
  ClassRegistry::Add<ProgressBar, Loader, IntroSoundController, StartMenuManager, TitleLogo, GreetingCreature, NotOpenYet>();
  ClassRegistry::Add<DontDestroy, GlobalVariables, Saveable>();
  RegisterFrameUi();
}
