#pragma once
#include "engine/skeleton/skeleton_renderer.h"
#include "engine/text/text_renderer.h"
#include "game/frame/input/touchable.h"
#include "game/frame/progress/animal_types.h"

class MindBubble;
class SpriteRenderer;

/// The egg of a creature that has to be earned: it waits behind a lock and says how many stars or stickers it takes.
class LockedEggController : public Touchable {
 public:
  void SetAnimalType(AnimalTypes type);
  void SetStars(int count);
  void SetLockIcon(const PictureAsset& icon, float scale);     // on the egg and, so large, in its bubble
  void ShowAppearEffects();
  void ShowSpawnStarsEffects();
  Event<> OnTouched;

  bool CameraMovementAllowed() const override { return false; }
  bool WaitsForPlayer() const override { return true; }
  bool ExpectsTouch() const override { return false; }
  void OnTouch(const PelTouchPtr& touch) override;
  void Enabled() override;
  void FirstFrame() override;

  AnimalTypes animalType = AnimalTypes::BlackberrySheep;
  Ref<TextRenderer> starsLabel;
  Ref<MindBubble> mindBubble;
  Ref<SceneObject> bubbleIconHolder;         // around the bubble's icon
  Ref<SceneObject> appearFx, spawnStarsFx;   // hidden until they are shown
  Ref<SpriteRenderer> lockIcon;
  Ref<SkeletonRenderer> skeletonAnimation;
  AnimationReference idle, shake;

  BOOST_DESCRIBE_CLASS(LockedEggController, (Touchable),
                       (animalType, starsLabel, mindBubble, bubbleIconHolder, appearFx, spawnStarsFx, lockIcon, skeletonAnimation, idle, shake), (), ())

 private:
  void SetSkin();
  void TryShowBubble();
  Routine ShowBubbleNowAndThen();
  Routine HideBubble();

  RoutineHandle hideTimer;                   // the bubble shows until it ends
};
