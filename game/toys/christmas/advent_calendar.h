#pragma once
#include "engine/ui/pointer.h"
#include "engine/ui/ui_image.h"
#include "game/frame/ui/popup_controller.h"
#include "game/toys/christmas/christmas_gift_data.h"

class AdventDay;
class ChristmasEgg;
class EggRewardsCollectablesController;

/// The calendar with its doors, one for each day of the event, and an egg for who has opened them all. It celebrates each
/// gift before all else, and keeps in the save which were taken.
class AdventCalendar : public PopupController, public PointerClickHandler {
 public:
  /// `unlockedGifts`: a flag for each door, as saved; empty for a new player.
  void Init(const ChristmasGifts& giftsData, const std::vector<bool>& unlockedGifts, EggRewardsCollectablesController* eggRewards);

  std::vector<const AdventDay*> UnlockedAdventDays() const;
  bool IsComplete() const;                     // the egg is taken as well
  bool IsAnyDayAvailable() const;              // something can be taken: a gift or the egg

  Event<const ChristmasGift&> OnGiftUnlock;    // also for the egg
  Event<> OnCalendarClose;

  void Enabled() override;
  void Disabled() override;
  void OnPointerClick(const PointerEvent& event) override;

  std::vector<Ref<AdventDay>> adventDays;
  Ref<SceneObject> daysContainer;
  Ref<ChristmasEgg> christmasEgg;
  Ref<UiImage> fadeEffect, popupLabel;         // behind and above a gift that is celebrated
  Ref<SceneObject> particles;
  Ref<SceneObject> coinsBar, starsBar;         // the room's; they hide behind the calendar

  BOOST_DESCRIBE_CLASS(AdventCalendar, (PopupController),
                       (adventDays, daysContainer, christmasEgg, fadeEffect, popupLabel, particles, coinsBar, starsBar), (), ())

 private:
  void RefreshAdventDaysState(bool isButtonCallbackEnabled);
  void UnlockGift(int index, const ChristmasGift& gift);
  void UnlockEgg(const ChristmasGift& gift);
  void UnlockChristmasEggOrClosePopup(bool hasUnlockedGift);
  bool IsAllDaysUnlocked() const;
  bool IsAllAvailableDayCollected() const;
  bool IsStarsBarEnabled() const;
  void ShowBarsUI(bool isEnabled) const;

  // ---- The celebration of a gift ----
  bool IsPopupShown() const;
  void ShowGiftUnlockPopup();
  void SpeedUpGiftUnlockPopup();
  void HideGiftUnlockPopup(bool isCalendarClosed);

  std::vector<bool> unlockedGifts;
  bool isInitiated = false;
  Ref<EggRewardsCollectablesController> eggCollectablesController;
};
