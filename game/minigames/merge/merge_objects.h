#pragma once
#include "engine/physics/collider_2d.h"
#include "engine/render/particle_system.h"
#include "engine/scene/template.h"
#include "engine/skeleton/skeleton_renderer.h"
#include "engine/ui/pointer.h"
#include "game/frame/progress/animal_types.h"

/// Something that can stand on a platform of the merge game. Each platform has one of every kind, and shows one at most.
class PlatformObjectBase : public Component {
 public:
  void PlayTapParticles();

  Ref<Collider2D> capsuleCollider;             // where it is touched
  Template tapParticles;

  BOOST_DESCRIBE_CLASS(PlatformObjectBase, (Component), (capsuleCollider, tapParticles), (), ())
};

/// An egg or a creature.
class PlatformAnimalBase : public PlatformObjectBase {
 public:
  void Set(AnimalTypes type, int level) { AnimalType = type, MergeLevel = level; }
  void Reset() { Set(AnimalTypes::None, 0); }

  AnimalTypes AnimalType = AnimalTypes::None;
  int MergeLevel = 0;                          // its place in the merge order

  BOOST_DESCRIBE_CLASS(PlatformAnimalBase, (PlatformObjectBase), (), (), ())
};

/// Four taps crack it, the fifth one lets the creature out.
class MergeEgg : public PlatformAnimalBase, public PointerClickHandler {
 public:
  void Spawn(AnimalTypes type, int level);
  void Created() override { restScale = skeletonAnimation->Object()->LocalScale().x; }
  void OnPointerClick(const PointerEvent&) override;
  Event<> OnHatch;

  Ref<SkeletonRenderer> skeletonAnimation;
  Template shells{"fx/shells"};

  BOOST_DESCRIBE_CLASS(MergeEgg, (PlatformAnimalBase), (skeletonAnimation, shells), (), ())

 private:
  int tapHatchCount = 1;
  float restScale = 1;
};

class MergeCoin : public PlatformObjectBase, public PointerClickHandler {
 public:
  void OnPointerClick(const PointerEvent&) override;
  Event<> OnCoinTap;

  BOOST_DESCRIBE_CLASS(MergeCoin, (PlatformObjectBase), (), (), ())
};

/// What platforms are made of: it gives under a finger.
class MergeCloud : public Component, public PointerClickHandler {
 public:
  void OnPointerClick(const PointerEvent&) override;

  Template tapParticles{"fx/sparkles"};

  BOOST_DESCRIBE_CLASS(MergeCloud, (Component), (tapParticles), (), ())
};

/// A pile of sweets that keeps a platform. Each tap knocks one off, the last one breaks it.
class MergeObstacle : public PlatformObjectBase, public PointerClickHandler {
 public:
  void Spawn();
  void SetColor(const PictureAsset& picture, const Gradient& crumbs);
  void OnPointerClick(const PointerEvent&) override;
  Event<> OnObstacleBreak;

  int maxTapCount = 1;
  std::vector<Ref<SpriteRenderer>> obstacleParts;        // in the order in which they fall
  Ref<ParticleSystem> particles;

  BOOST_DESCRIBE_CLASS(MergeObstacle, (PlatformObjectBase), (obstacleParts, particles), (), ())

 private:
  Tween PlayPartCollapseAnimation(SceneObject* part, float delay);

  int currentTapCount = 0;
  std::vector<Vec3> obstaclePartsInitPos;
};

/// Makes a creature the next one: it is dragged here, or called by a tap.
class MergePowerUp : public PlatformObjectBase, public PointerClickHandler {
 public:
  void Spawn();
  void PlayUseAnimation();
  void ResetReferences();                      // it is hidden, and free again
  void OnPointerClick(const PointerEvent&) override;
  Event<> OnPowerUpTap;

  bool IsPowerUpUsed = false;
  Ref<SceneObject> mergeLight;

  BOOST_DESCRIBE_CLASS(MergePowerUp, (PlatformObjectBase), (mergeLight), (), ())
};
