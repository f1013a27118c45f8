#include "game/creatures/baby/animal_baby_behaviour.h"
#include "engine/base/log.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "engine/scene/tween.h"
#include "game/creatures/care/food_items_manager.h"
#include "game/creatures/roster/animals_manager.h"
#include "game/creatures/talk/mind_bubble.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/motion/particles_controller.h"
#include "game/frame/motion/reveal.h"
#include "game/frame/motion/squash.h"
#include "game/frame/progress/animal_data_manager.h"
#include "game/frame/progress/temp_data_manager.h"
#include "game/frame/scenes/room.h"
#include "game/frame/util/timer.h"
#include "sdk/analytics/tracking_manager.h"

// The egg: taps crack it at any time. When its timer is over it also jumps, to say that it wants out.

namespace {

constexpr float GROW_IN_SPEED = 4;                   // shares of its size a second
constexpr float TAP_COOLDOWN = 0.5f;                 // seconds in which further taps don't count
constexpr float TAP_SQUASH = 0.18f;                  // share of its height
constexpr float TAKE_OFF = 0.16f;                    // seconds into its hop; it hops until it is let out
constexpr float LOUDEST_HOP = 0.6f, SOFTEST_HOP = 0.2f, NEXT_HOP = 0.9f;     // softer each time, or it would nag
constexpr float BABY_PITCH = 1.3f;
constexpr float NEWBORN_SIZE = 0.75f;                // of a grown one
constexpr float HEART_TIME = 1.5f;                   // seconds, after hatching
constexpr float BUBBLE_DEPTH = -3;                   // before all that stands near

AnimalData& RecordOf(AnimalTypes type) { return *AnimalDataManager::Instance().GetAnimalData(type); }

}  // namespace

void AnimalBabyBehaviour::SetAnimalData(const AnimalData& record) {
  animalType = record.Type;
  spawnId = record.SpawnId;
  lifeType = record.LifeType;
  timer->Hide(false);                                // it only runs
}

void AnimalBabyBehaviour::SetScale(float initialScale) {
  scale = initialScale;
  Object()->SetLocalScale(scale);
}

void AnimalBabyBehaviour::FirstFrame() {
  eggAnimator = std::make_shared<SpineAnimationsController>(eggSpine.Get());
  newbornAnimator = std::make_shared<SpineAnimationsController>(newbornSpine.Get());
  newbornSpine->Animations().onEvent.Add(this, [this](const TrackEntry&, const AnimationEvent& event) {
    if (event.name == "burp") SoundController::PlayAnimalSound(AnimalSounds::AnimalFoodBurp, {.spatial = true, .x = Position().x, .pitch = BABY_PITCH});
  });
  mindBubble->SetThinker(animalType);
  AnimalData& record = RecordOf(animalType);
  tapToHatchCounter = record.HatchCounter;
  feedToGrowCounter = record.FeedToGrowCounter;
  state = record.BabyState;
  status = record.BabyStatus;
  timer->OnMoved.Add(this, [this] {
    SaveTimes(RecordOf(animalType));
    AnimalDataManager::Instance().SaveAnimalData(animalType);
  });
  Init(record);
}

/// For the stage that it is in now.
void AnimalBabyBehaviour::Init(AnimalData& record) {
  lifeType = record.LifeType;
  eggSpine->Object()->SetActive(IsEgg());
  newbornSpine->Object()->SetActive(!IsEgg());
  if (IsEgg()) {
    eggFX.Instantiate(nullptr, Position());
    SoundController::PlayAnimalSound(AnimalSounds::AnimalEggAppear);
    Play(eggIdle, true);
    ShowCrack();
  } else if (lifeType == AnimalLifeTypes::Newborn) {
    WakeUp(record);
  } else {
    BecomeAdult();
  }
  CurrentSpine().LoadSkin(EnumName(animalType));
  CurrentSpine().Update(0);
  ChangeType(record);
}

void AnimalBabyBehaviour::ChangeType(AnimalData& record) {
  record.BabyLifeType = lifeType;
  if (lifeType == AnimalLifeTypes::Newborn) RefreshMilkBottle();
  const bool isSound = !IsEgg() || StartTimer(record);
  timer->Hide(false);                                // it only runs
  if (isSound) AnimalDataManager::Instance().SaveAnimalData(animalType);
}

/// A new egg's timer starts, that of a placed one goes on. False when its dates can't be read: they stay as they are.
bool AnimalBabyBehaviour::StartTimer(AnimalData& record) {
  const double hatchTime = TempDataManager::Instance().SkipTimesDebug ? 0 : AnimalsManager::GetHatchTime(animalType, spawnId);
  if (record.IsEggPlaced) {
    DateTime start, end;
    int skipMinutes = 0;
    if (!AnimalDataManager::Instance().TryGetAnimalStartAndEndEggTimes(animalType, start, end, skipMinutes)) {
      LogError("Error while trying to get egg start end hatch times. Animal type: " + EnumName(animalType));
      return false;
    }
    timer->SetSkipMinutes(skipMinutes);
    if (hatchTime < (end - start).TotalSeconds()) end = start.AddSeconds(hatchTime);
    timer->SetTime(end, start);
    return true;
  }
  const DateTime now = DateTime::Now();
  timer->SetTime(now.AddSeconds(hatchTime), now);
  SaveTimes(record);
  record.IsEggPlaced = true;
  return true;
}

void AnimalBabyBehaviour::SaveTimes(AnimalData& record) const {
  record.EggStartTime = timer->StartTime().ToText();
  record.EggHatchTime = timer->TargetTime().ToText();
}

void AnimalBabyBehaviour::FrameStep() {
  const float seconds = Clock::DeltaTime();
  if (scale < 1) SetScale(std::min(scale + GROW_IN_SPEED * seconds, 1.0f));
  tapToHatchCooldown = std::max(tapToHatchCooldown - seconds, 0.0f);
  if (lifeType == AnimalLifeTypes::Newborn) UpdateNewborn(seconds);
  if (IsEgg()) {
    if (timer->IsDone()) {
      Hop();
      ChangeState(AnimalBabyState::CanGrow);
    }
    CheckForHatch();
  }
  PlaceBubble();
}

void AnimalBabyBehaviour::Destroyed() {
  if (timer) timer->Object()->Destroy();             // it stands beside the egg, not below it
  OnAnimalDestroy.Raise(this);
}

/// At the upper end of what is seen, however that stretches.
void AnimalBabyBehaviour::PlaceBubble() {
  SceneObject* bubble = mindBubble->Object();
  const float top = bubble->Parent()->ToLocal({0, CurrentSpine().Bounds().Top(), 0}).y;
  bubble->SetLocalPosition({0, top - mindBubble->Offset(), BUBBLE_DEPTH});
}

void AnimalBabyBehaviour::OnTouch(const PelTouchPtr&) {
  if (lifeType == AnimalLifeTypes::Newborn && state == AnimalBabyState::CanGrow) return GrowUp();
  if (!IsEgg()) return Giggle();
  SoundController::PlayAnimalSound(AnimalSounds::EggCrack);
  hops = 0;
  eggFX.Instantiate(nullptr, Position());
  Squash(eggSpine->Object(), TAP_SQUASH);
  if (tapToHatchCooldown > 0) return;
  tapToHatchCooldown = TAP_COOLDOWN;
  AnimalDataManager::Instance().SetTapToHatchCounter(animalType, ++tapToHatchCounter);
}

/// Tickled, or touched in its sleep. Nothing comes of it.
void AnimalBabyBehaviour::Giggle() {
  SceneObject* body = newbornSpine->Object();
  if (Tweens::IsRunning(body)) return;               // it is just leaping out of its egg
  Squash(body, TAP_SQUASH, body->LocalScale().x);
  SoundController::PlayAnimalSound(status == AnimalBabyStatus::Sleep ? AnimalSounds::AnimalSigh : AnimalSounds::AnimalLaugh, {.pitch = BABY_PITCH});
  if (status == AnimalBabyStatus::Hungry && FoodItemsManager::instance) FoodItemsManager::instance->OfferMilkBottle();
}

void AnimalBabyBehaviour::ShowCrack() {
  if (tapToHatchCounter > 0 && tapToHatchCounter <= tapToHatchCount)
    eggSpine->Pose().SetAttachment("crack", "crack" + std::to_string(tapToHatchCounter));
}

void AnimalBabyBehaviour::Hop() {
  eggJump = eggAnimator->PlayAnimation(eggHatch, 0, false);
  const float volume = std::max(LOUDEST_HOP * std::pow(NEXT_HOP, float(hops++)), SOFTEST_HOP);
  SoundController::PlayAnimalSound(AnimalSounds::AnimalEggJump, {.volume = volume, .spatial = true, .x = Position().x, .delay = TAKE_OFF});
}

void AnimalBabyBehaviour::CheckForHatch() {
  if (eggJump && eggJump.IsComplete()) Hop();
  ShowCrack();
  if (tapToHatchCounter < tapToHatchCount) return;
  SoundController::PlayAnimalSound(AnimalSounds::EggHatch);
  AnimalDataManager::Instance().SetAnimalLifeType(animalType, AnimalLifeTypes::Newborn);
  TrackingManager::TrackNewAnimal(animalType, true);
  if (Room::current) Room::current->AddHatchReward(Position());
  Init(RecordOf(animalType));
  if (mindBubble->IsShowing() && mindBubble->CanGrowUp()) mindBubble->Hide();
}

/// Just hatched it shows affection; else it goes on where it was.
void AnimalBabyBehaviour::WakeUp(const AnimalData& record) {
  if (record.BabyLifeType == AnimalLifeTypes::Newborn) {
    // Saves of earlier versions hold some that want nothing: they could never be fed.
    if (state == AnimalBabyState::CanInteract && status == AnimalBabyStatus::Idle) status = AnimalBabyStatus::Hungry;
    EnterStatus(status);
    ChangeState(state);
    return;
  }
  ChangeState(AnimalBabyState::ShowAffection);
  mindBubble->Show(MindBubbleState::Heart, HEART_TIME);
  PlayStarEffect();
  Reveal(newbornSpine->Object(), {.parts = RevealParts::Shells, .size = NEWBORN_SIZE, .restScale = newbornSpine->Object()->LocalScale().x});
  ChangeStatus(AnimalBabyStatus::Idle);
}

void AnimalBabyBehaviour::PlayStarEffect() { FXStarExplosion->Play(); }

SkeletonRenderer& AnimalBabyBehaviour::CurrentSpine() const { return IsEgg() ? *eggSpine : *newbornSpine; }

void AnimalBabyBehaviour::Play(const AnimationReference& animation, bool loop) {
  (IsEgg() ? eggAnimator : newbornAnimator)->PlayAnimation(animation, 0, loop);
}

REGISTER_COMPONENT(AnimalBabyBehaviour)
