#pragma once
#include "engine/render/particle_system.h"
#include "engine/skeleton/skeleton_renderer.h"
#include "game/frame/motion/spine_animations_controller.h"
#include "game/toys/toy_base.h"

/// Throws its rider up from its head again and again. After a tap the next jump is a special one, and the ride lasts longer.
class ToyOctopus : public ToyBase {
 public:
  void OnTouch(const PelTouchPtr& touch) override;
  void Nudge() override;
  void Init() override;
  void BeginEquip(AnimalBehaviour* creature) override;
  void UpdateInAir() override;
  void EndEquip() override;
  void CarryRider() override {}                // its jumps do
  void BeginRemove() override;
  void EndRemove() override;
  void TryForceRemove() override;

  Ref<SkeletonRenderer> octopus;
  Ref<ParticleSystem> bubbles;                 // with each jump
  float bounceHeight = 1.3f;                   // units above its head

  BOOST_DESCRIBE_CLASS(ToyOctopus, (ToyBase), (octopus, bubbles, bounceHeight), (), ())

 private:
  Routine HandleIdleAnims();
  Routine BeginJumping(float delay);
  void JumpUp();
  void JumpDown();
  void StopJumping();
  void Play(const char* animation) const;
  void PlaySound() const;

  bool playSpecialAnim = false;                // with the next jump
  SpineAni animalJumpAnim;                     // of this ride
  RoutineHandle jumpStartRoutine;
};
