#pragma once
#include "engine/physics/collider.h"
#include "engine/physics/collider_2d.h"
#include "engine/scene/template.h"
#include "engine/skeleton/skeleton_renderer.h"
#include "game/frame/input/touchable.h"
#include "game/frame/motion/spine_animations_controller.h"
#include "game/frame/progress/animal_data.h"

class MindBubble;
class ParticlesController;
class Timer;

/// A creature as an egg, which taps crack open, and as a newborn, which drinks from the milk bottle and sleeps until it
/// can grow up. All that happens to it is saved at once.
///
/// animal_baby_behaviour.cpp: the egg, and what both share; newborn.cpp: eating and sleeping; growing_up.cpp.
class AnimalBabyBehaviour : public Touchable {
 public:
  /// Right after it was made, before its first frame.
  void SetAnimalData(const AnimalData& record);
  void SetScale(float initialScale);         // below 1 it grows in

  AnimalTypes AnimalType() const { return animalType; }
  int SpawnId() const { return spawnId; }
  AnimalLifeTypes LifeType() const { return lifeType; }
  AnimalBabyState State() const { return state; }
  AnimalBabyStatus Status() const { return status; }
  void ChangeState(AnimalBabyState newState);
  void ChangeStatus(AnimalBabyStatus newStatus);               // `Eat`: it gets its milk
  void NewbornCanGrow();
  void PlayStarEffect();
  Event<AnimalBabyBehaviour*> OnAnimalDestroy;

  bool CameraMovementAllowed() const override { return false; }
  bool WaitsForPlayer() const override { return true; }
  bool ExpectsTouch() const override { return !IsEgg() || state == AnimalBabyState::CanGrow || tapToHatchCounter > 0; }
  void OnTouch(const PelTouchPtr& touch) override;
  void FirstFrame() override;
  void FrameStep() override;
  void Destroyed() override;

  static constexpr const char* TAG_FILTER = "AnimalBaby";

  // ---- Parts of the template ----
  Ref<Timer> timer;
  Ref<SkeletonRenderer> eggSpine, newbornSpine;
  Ref<ParticlesController> FXStarExplosion;
  Template eggFX;                            // at every crack
  Ref<MindBubble> mindBubble;
  Ref<Collider2D> circleCollider;            // where fingers and care items find it
  Ref<Collider> babyCollider;                // grown creatures walk around it

  // ---- Tuning of the template ----
  int tapToHatchCount = 3;
  int feedToGrowCount = 3;                   // meals
  float minSleepTime = 10, maxSleepTime = 20;          // seconds
  float affectionTime = 3;                   // seconds after hatching
  AnimationReference eggIdle, eggHatch, newbornAwake, newbornEat, newbornSleep, newbornEatEnd, newbornSleepEnd;

  BOOST_DESCRIBE_CLASS(AnimalBabyBehaviour, (Touchable),
                       (timer, eggSpine, newbornSpine, FXStarExplosion, eggFX, mindBubble, circleCollider, babyCollider, tapToHatchCount,
                        feedToGrowCount, minSleepTime, maxSleepTime, affectionTime, eggIdle, eggHatch, newbornAwake, newbornEat, newbornSleep,
                        newbornEatEnd, newbornSleepEnd),
                       (), ())

 private:
  enum class AnimalBabyEatState { Hungry, Eating, EatingEnd, Sleep, None };

  void Init(AnimalData& record);
  void ChangeType(AnimalData& record);
  bool StartTimer(AnimalData& record);
  void SaveTimes(AnimalData& record) const;
  void PlaceBubble();
  void Giggle();
  void ShowCrack();
  void CheckForHatch();
  void Hop();
  void WakeUp(const AnimalData& record);
  void UpdateNewborn(float seconds);
  void EnterStatus(AnimalBabyStatus newStatus);
  void StayAwake();
  void OnEatStateEnd();
  void GrowUp();
  void BecomeAdult();
  static void RefreshMilkBottle();
  void Play(const AnimationReference& animation, bool loop);
  SkeletonRenderer& CurrentSpine() const;
  bool IsEgg() const { return lifeType == AnimalLifeTypes::Egg; }

  AnimalTypes animalType = AnimalTypes::None;
  int spawnId = 0;
  AnimalLifeTypes lifeType = AnimalLifeTypes::Egg;
  AnimalBabyState state = AnimalBabyState::CanInteract;
  AnimalBabyStatus status = AnimalBabyStatus::Idle;
  AnimalBabyEatState eatState = AnimalBabyEatState::Hungry;
  int tapToHatchCounter = 0, feedToGrowCounter = 0;
  float tapToHatchCooldown = 0, eatStateTimer = 0, affectionTimer = 0;   // seconds
  float scale = 1;
  TrackEntry eggJump;
  int hops = 0;                                // since the egg was last touched
  SpineControllerPtr eggAnimator, newbornAnimator;
};
