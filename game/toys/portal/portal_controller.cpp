/*
 * Opens the portal in the room and advances the story behind it. PlacedIn must run before Init,
 * because ContinueStory uses the stars controller fetched there. Init plays the opening and then
 * takes at most one step, chosen from the saved state: begin the star hunt, go on with it, or lay
 * the creature's egg. A creature released into the portal is drawn to its fill while the jumper
 * game is started.
 */
#include "game/toys/portal/portal_controller.h"
#include "engine/scene/authored.h"
#include "engine/scene/tween.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/roster/animals_manager.h"
#include "game/frame/audio/main_room_toys_sounds.h"
#include "game/frame/input/camera_movement.h"
#include "game/frame/input/collideable.h"
#include "game/frame/input/hover_feedback.h"
#include "game/frame/progress/animal_data_manager.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/scenes/room.h"
#include "game/frame/scenes/scene_transition_controller.h"
#include "game/toys/items/items_display_main_room.h"
#include "game/toys/portal/collectable_stars_controller.h"
#include "sdk/analytics/tracking_manager.h"
#include "sdk/save/saved_data_helper.h"

namespace {

constexpr float APPEAR_TIME = 0.3f, ENTER_TIME = 0.3f;       // seconds, as all times here
constexpr float CAMERA_TIME = 1.5f;                          // from wall to wall
constexpr float BACK_TURN_TIME = 320, FILL_TURN_TIME = 40;   // for a whole turn
constexpr float FILL_TIME = 1, FILL_PULSE = 0.99f;
constexpr float IDLE_VOLUME = 0.45f;

void TurnForever(const Ref<SceneObject>& part, float time) { Tweens::RotateAround(part.Get(), {0, 0, -1}, -360, time).SetRepeat(-1); }

}  // namespace

void PortalController::PlacedIn(Room&) {
  auto* items = static_cast<ItemsDisplayMainRoom*>(ItemsDisplayBase::instance.Get());
  items->PortalController = this;
  starsController = items->starsController;
}

void PortalController::Init() {
  if (!SavedDataHelper::GetBool(SpecialUnlockableItems::PortalToy)) Appear();
  OpenPortal();
  ContinueStory();
  PlayerDataManager& player = PlayerDataManager::Instance();
  // Only a level still at 0 gets the default, so the level that ContinueStory sets for a new hunt
  // survives.
  if (player.PortalMinigameLevel == 0) player.PortalMinigameLevel = portalData->initialPortalJumperDifficultyLevel;
}

// The idle sound loops and is told to play on during transitions, so it would not end by itself.
void PortalController::Disabled() { idleSound.Stop(); }

// ---- What it holds next ----

/// An egg is won in its jumper, then hides behind a hunt for stars; after that there are coins.
void PortalController::ContinueStory() {
  PlayerDataManager& player = PlayerDataManager::Instance();
  const PortalStates state = player.PortalState;
  // A link may have led to the jumper first: its star is found already, the others are still to come.
  const bool isHunt = state == PortalStates::SpawnStar || (state == PortalStates::SpawnCoins && player.HasStars());
  // The flag, set before the stars are thrown, makes the hunt begin once; later visits with stars
  // left reach Init below. With state SpawnCoins, no stars left and no creature yet, it is
  // LayEgg's turn.
  if (isHunt && !player.SpawnedPortalLockedEgg) {
    player.SpawnedPortalLockedEgg = true;
    starsController->SpawnStars();
    Room::current->ExtendRoom(false);
    player.PortalMinigameLevel = portalData->initialPortalJumperStarDifficultyLevel;
  } else if (state != PortalStates::SpawnEgg && player.HasStars()) {
    starsController->Init();
  } else if (state == PortalStates::SpawnCoins && !AnimalDataManager::Instance().AnimalExists(portalData->spawnEgg)) {
    LayEgg();
  }
}

/// Only its record: the room places its creatures later.
void PortalController::LayEgg() {
  const AnimalTypes type = portalData->spawnEgg;
  AnimalDataManager::Instance().AddNewAnimalData(type, {AnimalsManager::GetSpecialSpawnId(type), type, AnimalLifeTypes::Egg});
  TrackingManager::TrackNewAnimal(type, false);
  // Started on the roster and not on the portal, so the welcome does not depend on this component
  // staying active.
  Roster()->StartRoutine(Roster()->Welcome(type));
  Room::current->camMovement->MoveCameraTo(Roster()->GetSpecialSpawnPosition().x, CAMERA_TIME, {}, false);
}

// ---- How it looks ----

void PortalController::Appear() {
  portal->SetLocalScale(0);
  Tweens::Scale(portal.Get(), 1, APPEAR_TIME);
}

void PortalController::OpenPortal() {
  particles->SetActive(true);
  Tweens::MoveLocalX(doorLeft.Get(), -doorOpenX, openTime).SetEase(Ease::InOutQuint);
  Tweens::MoveLocalX(doorRight.Get(), doorOpenX, openTime).SetEase(Ease::InOutQuint);
  TurnForever(insideFillBack, BACK_TURN_TIME);
  TurnForever(fill, FILL_TURN_TIME);
  // The pulse must wait for the growth, as both tween the same scale; afterwards it swings between
  // 1 and 0.99.
  Tweens::Scale(fill.Get(), 1, FILL_TIME).OnComplete([this] {
    Tweens::Scale(fill.Get(), FILL_PULSE, FILL_TIME).SetEase(Ease::InOutSine).SetThereAndBack();
  });
  // The gate first goes to openYMinMax.x and only then swings between that height and
  // openYMinMax.y; the idle sound starts with this second phase.
  Tweens::MoveLocalY(gate.Get(), openYMinMax.x, openTime).OnComplete([this] {
    Tweens::MoveLocalY(gate.Get(), openYMinMax.y, floatTime).SetEase(Ease::InOutSine).SetThereAndBack();
    idleSound.Start(SoundController::PlayMainRoomToySound(MainRoomToysSounds::PortalIdle,
                                                          {.volume = IDLE_VOLUME, .pitch = 1, .loop = true, .evenDuringTransition = true}));
  });
  SoundController::PlayMainRoomToySound(MainRoomToysSounds::PortalOpen, {.spatial = true, .x = Position().x});
}

void PortalController::OnTouch(const PelTouchPtr& touch) { hoverFeedback->HoverUnder(touch); }

// ---- Somebody goes in ----

void PortalController::AnimalReleased(AnimalBehaviour* animal, SceneObject*) {
  if (SceneTransitionController::IsCovering()) return;         // who came first plays
  animal->SetState(AnimalState::Waiting);      // nothing else moves it
  // The target lies one unit before the fill, so that the creature is not hidden behind it.
  Tweens::Move(animal->Object(), fill->Position() - Vec3(0, 0, 1), ENTER_TIME);
  animal->EnterPortal();
  Room::current->PlayGame(GamesList::JumperPortal);
}

REGISTER_COMPONENT(PortalController)
