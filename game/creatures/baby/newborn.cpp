/*
 * Runs the newborn's cycle of meals and sleep. UpdateNewborn counts time each frame: first the
 * affection after hatching, then the current step of the meal, which OnEatStateEnd follows with
 * the next one. ChangeState and ChangeStatus write to the saved record as they go, so the cycle
 * can continue after a restart. NewbornCanGrow ends it, and from then on only a tap matters.
 */
#include "engine/base/random.h"
#include "game/creatures/baby/animal_baby_behaviour.h"
#include "game/creatures/care/food_items_manager.h"
#include "game/creatures/talk/mind_bubble.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/progress/animal_data_manager.h"
#include "game/frame/progress/temp_data_manager.h"

// The newborn: it is hungry, drinks, sleeps and wakes hungry again, until it has had enough meals to grow up.

namespace {

constexpr float EATING_TIME = 6, EATING_END_TIME = 2;          // seconds

}  // namespace

// Does nothing where there is no food manager.
void AnimalBabyBehaviour::RefreshMilkBottle() {
  if (FoodItemsManager::instance) FoodItemsManager::instance->ActivateMilkBottleUI();
}

void AnimalBabyBehaviour::ChangeState(AnimalBabyState newState) {
  state = newState;
  AnimalDataManager::Instance().SetAnimalBabyState(animalType, state);
  if (lifeType == AnimalLifeTypes::Newborn && state == AnimalBabyState::CanGrow) mindBubble->Show(MindBubbleState::Growup);
}

// Only a new meal is counted here. WakeUp calls EnterStatus directly, so restoring a saved Eat
// starts the meal over without raising the counter.
void AnimalBabyBehaviour::ChangeStatus(AnimalBabyStatus newStatus) {
  if (newStatus == AnimalBabyStatus::Eat) ++feedToGrowCounter;
  EnterStatus(newStatus);
}

/// Also goes on with the saved one: a meal that was interrupted counts once.
void AnimalBabyBehaviour::EnterStatus(AnimalBabyStatus newStatus) {
  status = newStatus;
  AnimalData& record = *AnimalDataManager::Instance().GetAnimalData(animalType);
  record.BabyStatus = status;
  record.FeedToGrowCounter = feedToGrowCounter;
  switch (status) {
    case AnimalBabyStatus::Sleep:
      Play(newbornSleep, true);
      newbornAnimator->AddToPlaySequence(newbornSleepEnd, 0, false, Random::Range(minSleepTime, maxSleepTime));
      newbornAnimator->AddToPlaySequence(newbornAwake, 0, true);
      eatState = AnimalBabyEatState::Sleep;
      // Drawn anew on each entry, so a sleep restored from the save begins again at full length.
      eatStateTimer = Random::Range(minSleepTime, maxSleepTime);
      break;
    case AnimalBabyStatus::Idle:
      StayAwake();
      break;
    case AnimalBabyStatus::Hungry:
      mindBubble->Show(MindBubbleState::BabyEat);
      StayAwake();
      RefreshMilkBottle();
      break;
    case AnimalBabyStatus::Eat:
      mindBubble->Show(MindBubbleState::Happy);
      SoundController::PlayAnimalSound(AnimalSounds::BabyEating, {.spatial = true, .x = Position().x});
      Play(newbornEat, true);
      eatState = AnimalBabyEatState::Eating;
      eatStateTimer = EATING_TIME;
      break;
  }
  AnimalDataManager::Instance().SaveAnimalData(animalType);
}

// Leaves eatState as it is; a caller coming from another step has to set it.
void AnimalBabyBehaviour::StayAwake() {
  if (IsEgg()) return Play(eggIdle, true);
  newbornAnimator->PlayAnimationAtRandomTime({newbornAwake, AnimationTrack::Movement}, true);
}

// The state goes first: once it is CanGrow, UpdateNewborn counts nothing more. Idle shows no
// bubble of its own, so the one for growing up stays.
void AnimalBabyBehaviour::NewbornCanGrow() {
  ChangeState(AnimalBabyState::CanGrow);
  ChangeStatus(AnimalBabyStatus::Idle);
  eatState = AnimalBabyEatState::None;
}

void AnimalBabyBehaviour::UpdateNewborn(float seconds) {
  if (state == AnimalBabyState::ShowAffection) {
    // Not saved: a newborn restored in the middle of its affection shows it for the full time
    // again.
    affectionTimer += seconds;
    if (affectionTimer <= affectionTime) return;
    ChangeState(AnimalBabyState::CanInteract);
    ChangeStatus(AnimalBabyStatus::Hungry);
  } else if (state == AnimalBabyState::CanInteract && eatState != AnimalBabyEatState::Hungry) {
    eatStateTimer -= seconds;
    if (eatStateTimer <= 0) OnEatStateEnd();
  }
}

void AnimalBabyBehaviour::OnEatStateEnd() {
  switch (eatState) {
    case AnimalBabyEatState::Eating:
      Play(newbornEatEnd, false);
      newbornAnimator->AddToPlaySequence(newbornAwake, 0, true);
      eatState = AnimalBabyEatState::EatingEnd;
      eatStateTimer = EATING_END_TIME;
      break;
    case AnimalBabyEatState::EatingEnd:
      // In the tutorial a single meal is enough, and the sleep is left out.
      if (TempDataManager::Instance().TutorialMode) NewbornCanGrow();
      else ChangeStatus(AnimalBabyStatus::Sleep);
      break;
    case AnimalBabyEatState::Sleep:
      // Checked after the sleep, not after the meal: with feedToGrowCount at 3, the third meal is
      // still followed by a sleep before it can grow.
      if (feedToGrowCounter >= feedToGrowCount) return NewbornCanGrow();
      // Hungry does not touch eatState. Left at Sleep with its timer run out, this step would end
      // again in every frame and save each time.
      eatState = AnimalBabyEatState::None;
      ChangeStatus(AnimalBabyStatus::Hungry);
      break;
    case AnimalBabyEatState::Hungry:
    case AnimalBabyEatState::None:
      break;
  }
}
