#pragma once
#include "engine/scene/template.h"
#include "engine/ui/pointer.h"
#include "engine/ui/ui_image.h"
#include "game/frame/progress/egg_rewards_data.h"

class HoldButton;

/// A gift box on the food map with the egg of a restaurant's reward creature. The egg bobs in it until it is tapped.
class EggGiftBox : public UiPart, public PointerClickHandler {
 public:
  void Init(const LockedEggRewardAnimal& row, const Vec3& homeButtonPosition);
  void Unlock();                             // there is something new: it can be tapped again
  void PlayUnlockAnimation();                // the egg is won, and flies to the home button

  Event<AnimalTypes, EggGiftBox*> OnGiftBoxClick;
  Event<> OnHomeButtonReach;
  LockedEggRewardAnimal LockedEggAnimal;
  const PictureAsset& EggImage() const { return eggImage->picture; }
  SceneObject* BoxTransform() const { return Object(); }

  void Created() override { initialPosition = Object()->LocalPosition(); }
  void OnPointerClick(const PointerEvent& event) override;

  Ref<HoldButton> giftHoldButton;
  Ref<UiImage> eggImage, giftBoxTop, giftBoxFront, giftBoxBack, lockImage;
  Template fxTemplate;                       // beside the box, where the egg starts and arrives
  Ref<SceneObject> trail;                    // behind the flying egg

  BOOST_DESCRIBE_CLASS(EggGiftBox, (UiPart), (giftHoldButton, eggImage, giftBoxTop, giftBoxFront, giftBoxBack, lockImage, fxTemplate, trail), (), ())

 private:
  enum class GiftBoxState { Locked, Available };

  void BecomeAvailable();
  void OpenLid();
  void FlyHome();

  Vec3 homeBtnPosition, initialPosition;
  GiftBoxState currentState = GiftBoxState::Locked;
};
