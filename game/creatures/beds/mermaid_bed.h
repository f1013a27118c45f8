#pragma once
#include "engine/skeleton/skeleton_renderer.h"
#include "game/creatures/beds/bed_behaviour.h"
#include "game/creatures/roster/animal_spawn_data.h"

class BoxCollider;
class SpriteRenderer;
class TextRenderer;

BOOST_DEFINE_ENUM_CLASS(ShellBedStates, Closed, Opening, OpenedWithEgg, Opened)

/// The shell in the second room. A tap opens it, and there lies an egg with a price. Once it is bought, the egg hops to where
/// eggs hatch, and the shell is a bed like any other.
class MermaidBed : public BedBehaviour {
 public:
  void OnTouch(const PelTouchPtr& touch) override;
  void OnTouchEnd() override;
  void Init() override;
  void TryInitBedWithAnimal() override;
  /// A creature that is put on the closed shell opens it and stays outside.
  void BeginEquip(AnimalBehaviour* animal, bool equipLoad) override;
  void TryEnableHoverFeedback() override;

  ShellBedStates State() const { return state; }
  bool IsOpenedAndEggUnlocked() const { return state == ShellBedStates::Opened; }
  bool IsMermaidUnlocked() const;              // the player has the creature, as an egg at least

  // ---- Authored ----
  TableAsset<AnimalSpawnData> mermaidSpawnData;
  Ref<SkeletonRenderer> bedSpine;
  Ref<SceneObject> egg;
  Ref<SpriteRenderer> eggSprite, eggShadow;
  Color eggShadowColor;                        // while the egg hops
  Ref<SpriteRenderer> priceTag;
  Ref<TextRenderer> priceText;
  Ref<BoxCollider> selfEquipCollider;          // lets creatures walk in once it is a bed
  Ref<SceneObject> front;                      // its lower half, before what lies in it
  AnimationReference idleOpened, idleClosed, openShell, closeShell;

  BOOST_DESCRIBE_CLASS(MermaidBed, (BedBehaviour),
                       (mermaidSpawnData, bedSpine, egg, eggSprite, eggShadow, eggShadowColor, priceTag, priceText, selfEquipCollider, front,
                        idleOpened, idleClosed, openShell, closeShell), (), ())

 private:
  void EnableBed();
  void ShowEgg();
  void Open();
  bool TryPurchaseMermaid();
  void ReleaseEgg();
  void Hop(int hop, const Vec3& start, const Vec3& spot);
  void EggArrived(const Vec3& spot);
  void Play(const AnimationReference& animation, bool loop) { bedSpine->Animations().Set(0, animation, loop); }

  ShellBedStates state = ShellBedStates::Closed;
  double shellTap = -INFINITY;                 // when the last one came that didn't mean the egg: seconds
};
