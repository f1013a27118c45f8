#pragma once
#include "engine/ui/ui_button.h"
#include "engine/ui/ui_image.h"
#include "game/toys/christmas/christmas_gift_data.h"

/// The calendar's last gift: an egg in a frozen box. With the last door it comes forward, and a tap takes it.
class ChristmasEgg : public Component {
 public:
  void SetData(const ChristmasGift& eggGift);
  void Unlock(bool playMoveAnimation);
  bool IsUnlocked() const { return isUnlocked; }
  bool IsSpawned() const;                      // it was taken, now or before
  Event<const ChristmasGift&> OnEggSpawned;

  void Enabled() override;
  void Disabled() override;

  Ref<UiButton> button;                        // shows the egg
  Ref<UiRect> unlockedPosition, lockedPosition;
  Ref<UiImage> boxFront, boxBack, ribbon, frame, frameIce, giftIce;
  Ref<SceneObject> lightEffect;

  BOOST_DESCRIBE_CLASS(ChristmasEgg, (Component),
                       (button, unlockedPosition, lockedPosition, boxFront, boxBack, ribbon, frame, frameIce, giftIce, lightEffect), (), ())

 private:
  void SpawnEgg();
  void PlayUnlockAnimation();
  void PlayReadyToHatchAnimation();

  ChristmasGift data;
  bool isUnlocked = false, isSpawned = false;
  float secondsLeftToHatch = 0;
  AnimalTypes animalType = AnimalTypes::None;
};
