#pragma once
#include <span>
#include "engine/physics/body.h"
#include "engine/render/particle_system.h"
#include "engine/skeleton/skeleton_renderer.h"
#include "game/frame/audio/lasting_sound.h"
#include "game/toys/toy_base.h"

/// Drives about the room and sucks up dirt and trash. It can be ridden; each tap makes it faster then.
class ToyVacuum : public ToyBase {
 public:
  void OnTouch(const PelTouchPtr& touch) override;
  void PlacedIn(Room& room) override;
  void Init() override;
  void BeginEquip(AnimalBehaviour* creature) override;
  void UpdateInAir() override;
  void EndEquip() override;
  void BeginRemove() override;
  void EndRemove() override;
  void TryForceRemove() override;
  void OnZoneEnter(Collider* other) override;
  void PhysicsStep() override;
  void Disabled() override;

  /// Of the distances to its target in the last steps, the oldest first: it comes nearer at the end at least half as fast as at
  /// the beginning. Else something is in its way.
  static bool ClosingInOnTarget(std::span<const float> distances);

  Ref<Body> rb;
  Ref<SkeletonRenderer> vacuum;
  Ref<ParticleSystem> dustParticles;
  float pathPointDistanceThreshold = 0.5f;     // at which it is there

  BOOST_DESCRIBE_CLASS(ToyVacuum, (ToyBase), (rb, vacuum, dustParticles, pathPointDistanceThreshold), (), ())

 private:
  void PreparePath();
  void SetTarget();
  void MoveToNextPathPoint();
  void SetSpeed(float newSpeed);
  void TryIncreaseSpeed();
  float& DustIntensity() const { return dustParticles->bursts.front().probability; }
  void Calm();                                 // as before the first tap
  void UpdateSoundPitch(float pitch);
  void Collect(Collider& piece) const;

  std::vector<Ref<SceneObject>> destinationPoints;
  std::vector<Vec3> path;                      // the present tour
  size_t targetIndex = 0;
  Vec3 currentTarget, moveVelocity;
  float speed = 0;
  float timer = 0;                             // seconds on the way to this target
  std::vector<float> distanceToTargetRecord;
  LastingSound soundSource;
  float soundPitch = 1;
};
