/*
 * Runs the calendar's doors, the egg that follows them and the celebration of each gift. Init must
 * come first, as Enabled and Disabled do nothing until then. While the calendar is open, a door's
 * unlock event leads to UnlockGift, which starts the celebration, saves the flag and tells
 * listeners. When the door's animation is complete, UnlockChristmasEggOrClosePopup either brings
 * out the egg, or hides the celebration and perhaps closes the calendar.
 */
#include "game/toys/christmas/advent_calendar.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/scene/authored.h"
#include "game/creatures/reward_eggs/egg_rewards_collectables_controller.h"
#include "game/frame/progress/christmas_event_data_manager.h"
#include "game/toys/christmas/advent_day.h"
#include "game/toys/christmas/advent_rules.h"
#include "game/toys/christmas/christmas_egg.h"
#include "sdk/analytics/google_analytics.h"

namespace {

constexpr const char* XMAS_TRACKING_CATEGORY = "Xmas";
constexpr float FADE_EFFECT_ALPHA = 0.68f;
constexpr float FADE_IN_DELAY = 1, PARTICLES_POP_IN_DELAY = 1.1f, LABEL_POP_IN_DELAY = 1.3f;     // seconds
constexpr float LABEL_PING_PONG_SCALE = 1.03f, PARTICLES_SCALE = 2.15f, PARTICLES_PING_PONG_SCALE = 2.27f;
constexpr float SPEED_UP_TIME = 0.2f;          // seconds
constexpr float SHORT_CELEBRATION = 0.3f;      // seconds

void Pulse(SceneObject* object, float scale, float secondsEachWay) { Tweens::Scale(object, scale, secondsEachWay).SetThereAndBack(); }

}  // namespace

void AdventCalendar::Init(const ChristmasGifts& giftsData, const std::vector<bool>& savedFlags, EggRewardsCollectablesController* eggRewards) {
  unlockedGifts = OpenedDoors(savedFlags, adventDays.size());
  if (giftsData.size() < adventDays.size()) LogError(Text("The advent calendar has ", adventDays.size(), " doors, but only ", giftsData.size(), " gifts"));
  // Stops at the shorter list: with 24 doors and 20 gifts, the last four doors get no data.
  for (size_t i = 0; i < std::min(adventDays.size(), giftsData.size()); ++i) adventDays[i]->SetData(giftsData[i]);
  // The egg is found by its type, so it may stand anywhere in the list.
  const auto egg = std::ranges::find_if(giftsData, [](const ChristmasGift& gift) { return gift->Type() == ChristmasGiftType::Egg; });
  if (egg != giftsData.end()) christmasEgg->SetData(*egg);
  else LogError("The advent calendar has no egg");
  // Only sets how the doors look; Enabled connects their handlers later.
  RefreshAdventDaysState(false);
  UnlockChristmasEggOrClosePopup(false);
  eggCollectablesController = eggRewards;
  isInitiated = true;
}

// ---- Opening and closing ----

void AdventCalendar::Enabled() {
  if (!isInitiated) return;
  PopupController::Enabled();
  // Must precede the next line, which leaves the doors alone once the egg is unlocked and their
  // container hidden.
  UnlockChristmasEggOrClosePopup(false);
  if (!christmasEgg->IsUnlocked()) RefreshAdventDaysState(true);
  christmasEgg->OnEggSpawned.Add(this, &AdventCalendar::UnlockEgg);
  ShowBarsUI(false);
}

void AdventCalendar::Disabled() {
  if (!isInitiated) return;
  // Takes off what Enabled added, so that opening the calendar again doesn't connect a handler
  // twice.
  for (const Ref<AdventDay>& day : adventDays) {
    day->OnAdventDayUnlock.Remove(this, &AdventCalendar::UnlockGift);
    day->OnUnlockAnimationComplete.Remove(this, &AdventCalendar::UnlockChristmasEggOrClosePopup);
  }
  christmasEgg->OnEggSpawned.Remove(this, &AdventCalendar::UnlockEgg);
  OnCalendarClose.Raise();
  ShowBarsUI(true);
}

void AdventCalendar::ShowBarsUI(bool isEnabled) const {
  if (coinsBar) coinsBar->SetActive(isEnabled);
  // The stars bar is left alone unless the stickers or their stars are active, so closing the
  // calendar doesn't bring up a bar that the room isn't using.
  if (starsBar && IsStarsBarEnabled()) starsBar->SetActive(isEnabled);
}

bool AdventCalendar::IsStarsBarEnabled() const {
  const auto* stickers = eggCollectablesController.Get();
  if (!stickers) return false;
  return stickers->Object()->IsActive() || (stickers->collectableStarsController && stickers->collectableStarsController->IsActive());
}

// ---- The doors ----

std::vector<const AdventDay*> AdventCalendar::UnlockedAdventDays() const {
  std::vector<const AdventDay*> days;
  for (const Ref<AdventDay>& day : adventDays)
    if (day->IsUnlocked()) days.push_back(day.Get());
  return days;
}

bool AdventCalendar::IsComplete() const { return christmasEgg->IsSpawned(); }
bool AdventCalendar::IsAnyDayAvailable() const { return !IsAllAvailableDayCollected() || christmasEgg->IsUnlocked(); }

bool AdventCalendar::IsAllAvailableDayCollected() const {
  return std::ranges::none_of(adventDays, [](const Ref<AdventDay>& day) { return day->IsAvailable(); });
}

bool AdventCalendar::IsAllDaysUnlocked() const {
  // A door whose gift is still celebrated doesn't count yet, so the egg waits for the last
  // celebration to end.
  return std::ranges::all_of(adventDays, [](const Ref<AdventDay>& day) { return day->IsUnlocked() && !day->IsPopupShown(); });
}

void AdventCalendar::RefreshAdventDaysState(bool isButtonCallbackEnabled) {
  bool isFirstClosed = true;
  for (size_t i = 0; i < adventDays.size(); ++i) {
    AdventDay& day = *adventDays[i];
    // Availability is checked before the saved flag, so a day that isn't available looks closed
    // even if its flag is set.
    if (!ChristmasEventDataManager::Instance().IsAdventDayAvailable(int(i))) {
      // Only the first unavailable door becomes Pending. If doors 0 to 2 are available, door 3 is
      // Pending and all from 4 on are Locked.
      const bool isNext = std::exchange(isFirstClosed, false);
      day.SetState(isNext ? AdventDayState::Pending : AdventDayState::Locked, false, isNext && isButtonCallbackEnabled);
    } else if (unlockedGifts[i]) {
      day.SetState(AdventDayState::Unlocked, false, false);
    } else {
      day.SetState(AdventDayState::Available, false, false);
      // Doors that can be opened are the only ones that need handlers.
      if (!isButtonCallbackEnabled) continue;
      day.OnAdventDayUnlock.Add(this, &AdventCalendar::UnlockGift);
      day.OnUnlockAnimationComplete.Add(this, &AdventCalendar::UnlockChristmasEggOrClosePopup);
    }
  }
}

void AdventCalendar::UnlockGift(int index, const ChristmasGift&) {
  // The index is used on both lists, so it has to fit the shorter one.
  if (index < 0 || size_t(index) >= std::min(unlockedGifts.size(), adventDays.size())) return;
  ShowGiftUnlockPopup();
  // Set before the save below, which writes the flags of all doors at once.
  unlockedGifts[size_t(index)] = true;
  OnGiftUnlock.Raise(adventDays[size_t(index)]->GiftData());
  // Counts from zero: the first door is reported as Day_0.
  GoogleAnalytics::TrackEvent(XMAS_TRACKING_CATEGORY, "Unlock Gift", Text("Day_", index));
  ChristmasEventDataManager::Instance().SetUnlockedChristmasGifts(unlockedGifts);
}

void AdventCalendar::UnlockEgg(const ChristmasGift& gift) {
  // The egg has no flag among the doors, so nothing is written to unlockedGifts here.
  OnGiftUnlock.Raise(gift);
  GoogleAnalytics::TrackEvent(XMAS_TRACKING_CATEGORY, "Unlock Gift", "Egg");
}

// Init and Enabled pass false, so merely opening the calendar can't close it again.
void AdventCalendar::UnlockChristmasEggOrClosePopup(bool hasUnlockedGift) {
  if (christmasEgg->IsSpawned()) return;
  if (IsAllDaysUnlocked() && !christmasEgg->IsUnlocked()) {
    christmasEgg->Unlock(hasUnlockedGift);
    daysContainer->SetActive(false);
    HideGiftUnlockPopup(false);
  } else {
    // Closes the calendar only after a gift was taken and no other door can be opened; with one
    // still available it stays open.
    HideGiftUnlockPopup(hasUnlockedGift && IsAllAvailableDayCollected());
  }
}

// ---- The celebration of a gift ----

bool AdventCalendar::IsPopupShown() const { return fadeEffect->Object()->IsActive(); }

void AdventCalendar::ShowGiftUnlockPopup() {
  SceneObject *fade = fadeEffect->Object(), *label = popupLabel->Object(), *shine = particles.Get();
  for (SceneObject* part : {fade, label, shine}) {
    // Hiding may still be under way from the gift before, and its end would switch these parts off
    // again.
    Tweens::Cancel(part);
    part->SetActive(true);
  }
  // The tweens below start after a delay, so the parts must be invisible until then. The fade ends
  // after 1.45 seconds, the shine after 1.55 and the label after 2.05.
  fadeEffect->color.a = 0;
  label->SetLocalScale(0);
  shine->SetLocalScale(0);
  Tweens::Fade(fade, FADE_EFFECT_ALPHA, 0.45f).SetDelay(FADE_IN_DELAY);
  Tweens::Scale(shine, PARTICLES_SCALE, 0.45f).SetDelay(PARTICLES_POP_IN_DELAY).SetEase(Ease::OutQuad).OnComplete([shine] {
    Pulse(shine, PARTICLES_PING_PONG_SCALE, 0.55f);
  });
  Tweens::Scale(label, 1, 0.75f).SetDelay(LABEL_POP_IN_DELAY).SetEase(Ease::OutBounce).OnComplete([label] {
    Pulse(label, LABEL_PING_PONG_SCALE, 0.5f);
  });
}

void AdventCalendar::OnPointerClick(const PointerEvent&) {
  if (!IsPopupShown()) return;
  for (const Ref<AdventDay>& day : adventDays) {
    // Passing over a celebration that was already skipped makes further taps on it do nothing.
    if (!day->IsPopupShown() || day->IsPopupSkipped()) continue;
    day->PlayGiftPulsateAnimation(SHORT_CELEBRATION, true);
    return SpeedUpGiftUnlockPopup();
  }
}

void AdventCalendar::SpeedUpGiftUnlockPopup() {
  SceneObject *label = popupLabel->Object(), *shine = particles.Get();
  // The fade isn't among them, so it goes on at its own pace. The label and shine drop their
  // delays and grow from their present size, this time without pulsing afterwards.
  for (SceneObject* part : {label, shine}) {
    Tweens::Cancel(part);
    part->SetActive(true);
  }
  Tweens::Scale(label, 1, SPEED_UP_TIME).SetEase(Ease::OutBounce);
  Tweens::Scale(shine, PARTICLES_SCALE, SPEED_UP_TIME);
}

void AdventCalendar::HideGiftUnlockPopup(bool isCalendarClosed) {
  auto hideAfter = [](SceneObject* part, Tween tween) { tween.OnComplete([part] { part->SetActive(false); }); };
  SceneObject *fade = fadeEffect->Object(), *label = popupLabel->Object(), *shine = particles.Get();
  for (SceneObject* part : {fade, label, shine}) Tweens::Cancel(part);
  // Closing hangs on the end of this fade. At 0.3 seconds it outlasts the label's 0.2 and the
  // shine's 0.25, so both are gone before the calendar closes.
  if (fade->IsActiveSelf())
    Tweens::Fade(fade, 0, 0.3f).OnComplete([this, fade, isCalendarClosed] {
      fade->SetActive(false);
      if (isCalendarClosed) Close();
    });
  if (label->IsActiveSelf()) hideAfter(label, Tweens::Scale(label, 0, 0.2f));
  if (shine->IsActiveSelf()) hideAfter(shine, Tweens::Scale(shine, 0, 0.25f));
}

REGISTER_COMPONENT(AdventCalendar)
