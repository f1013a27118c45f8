/*
 * Goes through the creatures that are won by stickers when the room starts, and lays an egg for
 * each that is due. One with enough stickers is handed to the roster as a new animal; one whose
 * egg is unlocked but still short of stickers gets a locked egg, which opens the hints popup when
 * touched. Before either, free adults near the spot are moved aside. The rows of `rewardsData` are
 * used by the touch handlers later, so the table has to stay in place as long as the eggs do.
 */
#include "game/creatures/reward_eggs/egg_rewards_controller.h"
#include "engine/base/random.h"
#include "engine/scene/authored.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/eggs/locked_egg_controller.h"
#include "game/creatures/reward_eggs/egg_rewards_collectables_controller.h"
#include "game/creatures/roster/animals_manager.h"
#include "game/frame/input/camera_movement.h"
#include "game/frame/progress/animal_data_manager.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/scenes/room.h"
#include "game/frame/scenes/scene_transition_controller.h"
#include "sdk/analytics/google_analytics.h"

namespace {

constexpr float LOCK_SCALE = 0.75f;                    // in the egg's bubble
constexpr float CAMERA_TIME = 1.25f;                   // from wall to wall, seconds
constexpr float CLEARANCE = 4, STEP_ASIDE = 3;         // units beside an egg: who stands there goes at least so far
constexpr float WALL_DISTANCE = 2;
constexpr Vec2 ASIDE_HEIGHTS{-1.2f, -0.45f};           // the front half of the floor

}  // namespace

void EggRewardsController::Init() {
  PlayerDataManager& player = PlayerDataManager::Instance();
  for (const LockedEggRewardAnimal& row : rewardsData->lockedAnimals) {
    // Who has a record already was spawned on an earlier visit and must not come twice.
    if (AnimalDataManager::Instance().AnimalExists(row.animalType)) continue;
    // Tested before the lock: with 5 required, 5 stickers give a free egg, while 3 give a locked
    // one if it is unlocked in the save, and otherwise nothing.
    if (player.GetUnlockedStickersCount(row.animalType) >= row.requiredStickersCount) {
      // Has to come before the spawn: it asks for the next egg's place, which this egg is about to
      // take.
      MoveAnimalsAway();
      Roster()->SpawnNewAnimal(row.animalType, true, CameraMoveTypesOnSpawn::Animated);
      GoogleAnalytics::TrackEvent("Food-Game", "Unlock Egg", EnumName(row.animalType));
    } else if (player.EggRewardAnimalsData().at(row.animalType).IsEggUnlocked) {
      MoveAnimalsAway();
      SpawnLockedEgg(row);
      // The bar counts for one egg, the first locked one in the table; later ones are reached by
      // touching them.
      if (!collectablesController->DoesLockedEggExists()) collectablesController->Init(row);
    }
  }
}

/// From the spot where the next egg will lie. Who sleeps, eats or plays stays.
void EggRewardsController::MoveAnimalsAway() {
  const Room& room = *Room::current;
  // Room widths are measured outwards from x = 0. With 15 on each side, creatures may be put
  // between -13 and 13.
  const float left = WALL_DISTANCE - room.RoomWidthLeft, right = room.RoomWidthRight - WALL_DISTANCE;
  const float eggX = Roster()->GetEggXPos(false);
  for (const Ref<AnimalBehaviour>& animal : Roster()->Animals()) {
    if (!animal || animal->LifeType() != AnimalLifeTypes::Adult) continue;
    const AnimalState state = animal->State();
    const bool isFree = state == AnimalState::Walking || state == AnimalState::Waiting || state == AnimalState::Talking;
    const float x = animal->Position().x;
    // Only those closer than 4 units move, and they land at least 3 from the egg.
    if (!isFree || std::abs(x - eggX) >= CLEARANCE) continue;
    // A creature goes towards the wall on its own side unless there is no space left there. With
    // limits of -13 and 13 and an egg at 11, one at 9 can't go to 14 or beyond, so it lands
    // between -13 and 8.
    const bool goesRight = x > 0 ? eggX + STEP_ASIDE < right : eggX - STEP_ASIDE < left;       // not through a wall
    const float aside = goesRight ? Random::Range(eggX + STEP_ASIDE, right) : Random::Range(left, eggX - STEP_ASIDE);
    const float y = Random::Range(ASIDE_HEIGHTS.x, ASIDE_HEIGHTS.y);
    // The depth follows from the height on the floor, so that it is drawn in the right order among
    // the others.
    animal->SetPosition({aside, y, Room::GetZFromY(y)});
    animal->SetState(AnimalState::Waiting);
  }
}

void EggRewardsController::SpawnLockedEgg(const LockedEggRewardAnimal& row) {
  Room& room = *Room::current;
  auto* egg = lockedEggTemplate.Instantiate<LockedEggController>(room.gameParent.Get(), Roster()->GetEggSpawnPosition());
  // Leaves the egg unmarked in the save, so its welcome is still to come on the next visit.
  if (!egg) return;
  egg->SetAnimalType(row.animalType);
  egg->SetStars(row.requiredStickersCount);
  egg->SetLockIcon(row.lockIcon, LOCK_SCALE);
  // Holds a reference to the table's row, not a copy.
  egg->OnTouched.Add(this, [this, &row] { collectablesController->OnEggTouch(row); });
  Roster()->LockedNewborns().push_back(egg);

  PlayerDataManager& player = PlayerDataManager::Instance();
  // Effects and the camera's move belong to the first visit; later the egg just lies there.
  if (player.EggRewardAnimalsData().at(row.animalType).IsEggSpawned) return;
  StartRoutine(Welcome(egg));
  player.SetEggRewardAnimalSpawned(row.animalType);
  room.camMovement->MoveCameraTo(egg->Position().x, CAMERA_TIME);
}

/// Once the room is seen.
Routine EggRewardsController::Welcome(Ref<LockedEggController> egg) {
  co_await SceneTransitionController::UntilOpen();
  // The room may have been left during the wait, and the egg with it.
  if (egg) egg->ShowAppearEffects();
}

REGISTER_COMPONENT(EggRewardsController)
