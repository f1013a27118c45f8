/*
 * Covers the creature's wishes and its meals. A wish comes from the timer in FrameStep; picking up
 * a food starts a loop of waiting animations, and EatSequence plays the bite and queues taste,
 * reaction and idle behind it. Sounds of queued animations start from their callbacks, so they
 * keep in step however long the earlier ones take. Those gathered in queuedReactionSounds are cut
 * at the next pick-up or at the visit's end.
 */
#include "engine/base/random.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/talk/mind_bubble.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/toys/kitchen/kitchen_food_item.h"
#include "game/toys/kitchen/kitchen_toy_animation_controller.h"
#include "game/toys/kitchen/toy_kitchen.h"

namespace {

constexpr float ASK_AFTER_PICK_UP = 9, ASK_AFTER_MEAL = 11;      // seconds, as all times here
constexpr float WISH_SIZE = 70, WISH_TIME = 4;
constexpr Vec2 WAITING_TIME{1.5f, 3};
constexpr float WAITING_MIX_TIME = 0.5f;
// From the start of the animation to the laugh that follows it.
constexpr float HOT_LAUGH = 1.3f, COLD_LAUGH = 1.1f, BURP_LAUGH = 1.5f;
constexpr float LOOKS_CLOSER = 0.2f, BURPS = 0.5f, REMARKS = 0.6f;         // shares

}  // namespace

// ---- Wishes ----

void ToyKitchen::TryShowSuggestion() {
  // While the foods are still loading there is nothing to wish for; LoadFoods calls again when
  // they arrive.
  if (ActiveDraggableItem || !foods || !animal) return;
  std::vector<const KitchenFoodTypeData*> wishes;
  for (const KitchenFoodTypeData& food : foods->data)
    if (food.mindBubbleSprite) wishes.push_back(&food);
  if (wishes.empty()) return;
  // A copy, so the wish does not depend on the loaded table. It replaces an earlier one that was
  // not served.
  wantedFood = *Random::Pick(wishes);
  animal->mindBubble->ShowCustomIcon(wantedFood->mindBubbleSprite, WISH_SIZE, WISH_TIME);
  SoundController::Play(AnimalSounds::AnimalConversation);
  animal->PlayAnimation(animal->Animations().talk, false);
  animal->QueueAnimation(animal->Animations().neutral, true);
}

// ---- Food comes near ----

void ToyKitchen::LookAtTable(float time) {
  if (animal) animal->ResetEyeFollower(eatTarget->Position(), time);
}

void ToyKitchen::LookAt(const Vec3& food) {
  if (animal) animal->MoveEyeFollower(eatTarget->Position(), food);
}

void ToyKitchen::OnFoodPickUp() {
  animal->ActivateEyeFollower();
  if (foodParticles->IsAnyPlaying()) foodParticles->Stop();
  askForFoodTimer = ASK_AFTER_PICK_UP;
  ShowOwnFace();
  animal->PlayAnimation(animal->Animations().foodWait01, true);
  // Two of these loops at once would both set track 0, so the old one ends first.
  foodWaitRoutine.Stop();
  foodWaitRoutine = StartRoutine(HandleFoodWaitAnims());
  canReactToPot = false;
  queuedReactionSounds.Stop();
}

// Changes the animation after a random 1.5 to 3 seconds. From foodWait02 it goes back to
// foodWait01; otherwise foodWait02 follows with 20 percent and each of the kitchen's two with 40,
// so the same one may come twice running.
Routine ToyKitchen::HandleFoodWaitAnims() {
  SpineAni now = animal->Animations().foodWait01;
  while (true) {
    co_await Seconds(Random::Range(WAITING_TIME.x, WAITING_TIME.y));
    // The creature can be taken away during the wait, so it is checked, and its animations are
    // fetched again, in each round.
    if (!animal) co_return;
    const AnimalAnimationsData& all = animal->Animations();
    if (now == all.foodWait02) now = all.foodWait01;
    else if (Random::Chance(LOOKS_CLOSER)) now = all.foodWait02;
    else now = Random::Chance(0.5f) ? animationController->waitForFood01 : animationController->waitForFood02;
    animal->skeletonAnimation->Animations().Set(0, now.refAni, true).SetMixDuration(WAITING_MIX_TIME);
  }
}

void ToyKitchen::StopWaitingAnims() {
  canReactToPot = true;
  foodWaitRoutine.Stop();
}

void ToyKitchen::ResetToWaiting() {
  if (!animal) return;
  animal->PlayAnimation(animal->Animations().idleDirectional.left, true);
  animal->PlayAnimation(animal->Animations().neutral, true);
}

// ---- Eating ----

/// From the creature's place. Cut when the next food comes, or the visit ends.
void ToyKitchen::Hear(AnimalSounds sound, float delay) {
  queuedReactionSounds.Add(SoundController::PlayAnimalSound(sound, {.spatial = true, .x = Position().x, .delay = delay}));
}

void ToyKitchen::EatSequence(const KitchenFoodTypeData& food) {
  if (!animal) return;
  canReactToPot = false;
  const std::vector<Ref<ParticleSystem>>& crumbs = foodParticles->Particles();
  // The first system takes the main colour, the second the other one. Start and end of the colour
  // range are set alike, so the crumbs do not vary between two colours.
  for (size_t i = 0; i < 2 && i < crumbs.size(); ++i) crumbs[i]->startColor = crumbs[i]->startColorTo = i ? food.secondaryColor : food.mainColor;
  foodParticles->Object()->SetActive(true);
  foodParticles->Play();
  askForFoodTimer = ASK_AFTER_MEAL;
  animal->mindBubble->Hide();

  const AnimalAnimationsData& all = animal->Animations();
  // Drawn once, so that the sound belongs to the animation.
  const bool isFirstWay = Random::Chance(0.5f);
  ShowOwnFace();
  animal->PlayAnimation(isFirstWay ? all.foodEat01 : all.foodEat02, false);
  Hear(isFirstWay ? AnimalSounds::AnimalFoodEat01 : AnimalSounds::AnimalFoodEat02);
  QueueTaste(food.reactionType);
  // Another food than the one asked for leaves the wish standing, so it can still be served later.
  if (wantedFood && wantedFood->IsSameAs(food)) QueueWantedFoodReaction();
  else QueueOrdinaryReaction();
  animal->QueueAnimation(all.idleDirectional.left, true, [this] { canReactToPot = true; }, [this] {
    if (animal) animal->PlayAnimation(animal->Animations().neutral, true);
  });
}

void ToyKitchen::QueueTaste(KitchenFoodReactionType taste) {
  const AnimalAnimationsData& all = animal->Animations();
  const auto queue = [this](const SpineAni& animation, std::function<void()> onStart) {
    // A creature without this animation skips the taste, and its sounds too, since they hang on
    // the start of the animation.
    if (animation.refAni) animal->QueueAnimation(animation, false, {}, std::move(onStart));
  };
  switch (taste) {
    case KitchenFoodReactionType::None: break;
    case KitchenFoodReactionType::Hot:
      queue(all.foodHot, [this] {
        // Played directly and so not gathered with the others: stopping queuedReactionSounds cuts
        // the laugh, but not this one.
        SoundController::Play(AnimalSounds::AnimalFoodHot);
        Hear(AnimalSounds::AnimalLaugh, HOT_LAUGH);
      });
      break;
    case KitchenFoodReactionType::Cold:
      queue(all.foodCold, [this] {
        SoundController::Play(AnimalSounds::AnimalFoodCold);
        Hear(AnimalSounds::AnimalLaugh, COLD_LAUGH);
      });
      break;
    case KitchenFoodReactionType::Sour: queue(all.foodSour, [this] { Hear(AnimalSounds::AnimalFoodSour); }); break;
    case KitchenFoodReactionType::Tasty:
      if (Random::Chance(0.5f)) queue(all.foodTasty02, [this] { Hear(AnimalSounds::AnimalFoodTasty02); });
      else queue(all.foodTasty01, [this] { Hear(AnimalSounds::AnimalFoodTasty01); });
      break;
  }
}

// The callback keeps a reference and runs after this method has returned. Pass an element of the
// kitchen's own reaction lists, never a temporary.
void ToyKitchen::QueueReaction(const AnimalFoodReaction& reaction) {
  animal->QueueAnimation(reaction.animation, false, {}, [this, &reaction] {
    queuedReactionSounds.Add(SoundController::PlayAudioClip(reaction.sound, {.spatial = true, .x = Position().x, .delay = reaction.soundDelay}));
  });
}

void ToyKitchen::QueueCleaning(std::function<void()> then) {
  animal->QueueAnimation(animal->Animations().foodCleaning, false, std::move(then), [this] { Hear(AnimalSounds::AnimalFoodCleaning); });
}

/// Just what it had wished for.
void ToyKitchen::QueueWantedFoodReaction() {
  QueueCleaning([this] { heartParticles->Play(); });
  if (!wantedFoodReactions.empty()) {
    const AnimalFoodReaction& joy = Random::Pick(wantedFoodReactions);
    QueueReaction(joy);
    // The joy is shown a second time, now without its sound.
    animal->QueueAnimation(joy.animation, false);
  }
  // Served: until the next wish, the same food gets an ordinary reaction.
  wantedFood.reset();
}

// The burp comes before the cleaning, the remark after it, and each is drawn on its own. If there
// are remarks to pick from, 0.5 * 0.4 = 20 percent of such meals end with the cleaning alone.
void ToyKitchen::QueueOrdinaryReaction() {
  if (Random::Chance(BURPS))
    animal->QueueAnimation(animal->Animations().foodBurp, false, {}, [this] {
      SoundController::Play(AnimalSounds::AnimalFoodBurp);
      Hear(AnimalSounds::AnimalLaugh, BURP_LAUGH);
    });
  QueueCleaning();
  if (Random::Chance(REMARKS) && !animalFoodReactions.empty()) QueueReaction(Random::Pick(animalFoodReactions));
}
