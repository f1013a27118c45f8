#pragma once
#include "engine/ui/ui_button.h"
#include "engine/ui/ui_image.h"
#include "game/toys/christmas/christmas_gift_data.h"

class SnowflakeParticles;

/// Locked: a later day. Pending: the next one. Available: it can be opened. Unlocked: its gift is taken.
BOOST_DEFINE_ENUM_CLASS(AdventDayState, Locked, Pending, Available, Unlocked)

/// A door of the advent calendar with the gift behind it. Once opened, the gift comes forward and is celebrated.
class AdventDay : public Component {
 public:
  void SetData(const ChristmasGift& gift);
  void SetState(AdventDayState state, bool playUnlockAnimation, bool enableSnowflakeEffect);
  /// The gift swells and rocks before all else, then goes. A tap on the way makes it short.
  void PlayGiftPulsateAnimation(float duration, bool isSkipped);

  bool IsUnlocked() const { return currentState == AdventDayState::Unlocked; }
  bool IsAvailable() const { return currentState == AdventDayState::Available; }
  bool IsPopupShown() const { return isPopupShown; }             // its gift is being celebrated
  bool IsPopupSkipped() const { return isPopupSkipped; }
  const ChristmasGift& GiftData() const { return data; }

  Event<int, const ChristmasGift&> OnAdventDayUnlock;
  Event<bool> OnUnlockAnimationComplete;

  void Enabled() override;
  void Disabled() override;

  Ref<UiButton> button;                        // the door
  Ref<UiImage> innerBox, highlight, locked, progress, giftIcon;
  Ref<UiImage> lockedCellSparkles, unlockedCellSparkles, lightEffect;
  Ref<SnowflakeParticles> snowflakeParticles;
  Ref<UiImage> treeIcon, coinIcon, clothIcon, decorationIcon;    // on the door: what kind of gift it hides
  Ref<SceneObject> popupIconParent;            // where gifts are celebrated

  BOOST_DESCRIBE_CLASS(AdventDay, (Component),
                       (button, innerBox, highlight, locked, progress, giftIcon, lockedCellSparkles, unlockedCellSparkles, lightEffect,
                        snowflakeParticles, treeIcon, coinIcon, clothIcon, decorationIcon, popupIconParent),
                       (), ())

 private:
  void OnButtonClick();
  void FlashLockedSparkles();
  void ShowProgress();
  void Open();
  void OpenDoor();
  void BringGiftForward();
  void StopAnimation();
  void ShowOpened();

  int dayIndex = 0;
  bool isPopupShown = false, isPopupSkipped = false;
  ChristmasGift data;
  AdventDayState currentState = AdventDayState::Locked;
};
