/*
 * Hunger, growing up and droppings run on timers that add up frame time. UpdateHunger is called
 * from FrameStep and hands a baby on to UpdateBaby, while an adult whose time is up goes into
 * WaitingForFood. Meals are tied to the Eating state: its start calls StartEating, its end
 * EndEating, and the count kept there is tested by PoopAfterMeals at the end of every SetState.
 * InitNeeds must run before all this, since it draws the first hunger time.
 */
#include "engine/base/random.h"
#include "engine/scene/clock.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/talk/mind_bubble.h"
#include "game/creatures/trash/trash_manager.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/progress/animal_data_manager.h"
#include "game/frame/progress/save_keys.h"
#include "game/frame/scenes/room.h"
#include "sdk/save/saved_data.h"

namespace {

constexpr int MEALS_TO_GROW_UP = 3;
constexpr int MEALS_TO_POOP = 3;
constexpr float BABY_SCALE = -20;                    // percent
constexpr float GROWTH = 10;                         // percent a second

std::string MealsKey(int spawnId) { return "babyFeedCounter" + std::to_string(spawnId); }

}  // namespace

// Reads lifeType and spawnId, so Init sets both before it calls this. A baby starts at scale 1 -
// 20 / 100 = 0.8.
void AnimalBehaviour::InitNeeds() {
  const bool isBaby = lifeType == AnimalLifeTypes::Baby;
  babyScale = isBaby ? BABY_SCALE : 0;
  Object()->SetLocalScale(1 + babyScale / 100);
  if (isBaby) {
    babyFeedCounter = SavedData::GetInt(MealsKey(spawnId));
    babyHungerTime = Random::Range(minBabyEatTime, maxBabyEatTime);
  } else {
    adultHungerTime = Random::Range(minAdultEatTime, maxAdultEatTime);
  }
}

void AnimalBehaviour::UpdateHunger() {
  if (lifeType == AnimalLifeTypes::Baby) return UpdateBaby();
  adultHungerTimer += Clock::DeltaTime();
  // The timer runs on in the other states, so one whose time runs out in a toy shows its hunger
  // once it walks or waits again.
  if (adultHungerTimer < adultHungerTime || (state != AnimalState::Walking && state != AnimalState::Waiting)) return;
  // UpdateState adds this to HUNGRY_WAIT_TIME: a draw of 7 makes it wait 5 + 7 = 12 seconds for
  // food.
  hungerDisplayTime = float(Random::Range(5, 10));
  mindBubble->Show(MindBubbleState::AdultEat);
  adultHungerTime = Random::Range(minAdultEatTime, maxAdultEatTime);
  adultHungerTimer = 0;
  SetState(AnimalState::WaitingForFood);
}

void AnimalBehaviour::UpdateBaby() {
  babyHungerTimer += Clock::DeltaTime();
  if (babyHungerTimer >= babyHungerTime) {
    mindBubble->Show(MindBubbleState::AdultEat);
    babyHungerTimer = 0;
    babyHungerTime = Random::Range(minBabyEatTime, maxBabyEatTime);
  }
  if (!canGrow) return;
  // From -20 to 0 at 10 percent a second takes 2 seconds. The cap makes it end at exactly 0,
  // whatever the frame time.
  babyScale = std::min(babyScale + GROWTH * Clock::DeltaTime(), 0.0f);
  Object()->SetLocalScale(1 + babyScale / 100);
  if (babyScale < 0) return;

  canGrow = false;
  lifeType = AnimalLifeTypes::Adult;
  // InitNeeds drew only the baby's time. With 0 left here the new adult would be hungry at once.
  adultHungerTime = Random::Range(minAdultEatTime, maxAdultEatTime);
  SavedData::SetInt(SaveKeys::GAMES_UNLOCKED, 1);
  Room::ShowGamesButton();
  AnimalDataManager::Instance().SetAnimalLifeType(animalType, AnimalLifeTypes::Adult);
  Room::ShowStars(Position());
}

// ---- Meals ----

void AnimalBehaviour::StartEating() {
  if (lifeType == AnimalLifeTypes::Baby) {
    babyHungerTimer = 0;
    // Counted and saved as the meal begins, so a meal that is broken off counts too.
    SavedData::SetInt(MealsKey(spawnId), ++babyFeedCounter);
  }
  adultHungerTimer = 0;
  mindBubble->Show(MindBubbleState::Happy);
  ResetTrack(animList->TrackEmotion);
  ResetTrack(animList->TrackMovement);
  if (maskExists) PlayAnimation(Animations().eatStartSide, true);
  else PlayAnimation(Animations().eatStart, false);
  SoundController::PlayAnimalSound(AnimalSounds::AnimalChewing, {.spatial = true, .x = Position().x});
  QueueAnimation(Animations().eat, false);
  // UpdateState asks this entry whether the meal is over, so it has to be the last one in the
  // queue.
  animController->trackableEntry = QueueAnimation(Animations().eatEnd, false);
  rb->isKinematic = true;
}

void AnimalBehaviour::EndEating() {
  ResetTrack(animList->TrackEat);
  animController->trackableEntry = {};
  rb->isKinematic = false;
  if (lifeType == AnimalLifeTypes::Baby && babyFeedCounter >= MEALS_TO_GROW_UP) mindBubble->Show(MindBubbleState::Growup);
  ++trashFeedTimes;
}

// ---- What it leaves behind ----

void AnimalBehaviour::PoopAfterMeals() {
  // Whoever took it in the middle of its meal, a toy or the player, has it first.
  if (trashFeedTimes < MEALS_TO_POOP || state != AnimalState::Walking) return;
  // Without the reset it would stop for this again at every later walk.
  trashFeedTimes = 0;
  AddTrash(true);
}

void AnimalBehaviour::AddTrash(bool forcePoop) {
  trashTimer = Random::Range(trashTimeMin, trashTimeMax);
  const bool isPoop = TrashManager::instance && TrashManager::instance->TryCreatePoopTrash(Position(), forcePoop);
  // When forced, the state changes even if no trash could be made; when the trash timer asks, only
  // if it was.
  if (isPoop || forcePoop) SetState(AnimalState::Pooping);
}
