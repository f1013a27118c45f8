/*
 * Runs one door of the calendar. SetState gives it the look of one of four states, and a tap on an
 * available door starts a chain in which the end of a tween calls the next step: Open, OpenDoor,
 * BringGiftForward, PlayGiftPulsateAnimation, StopAnimation, ShowOpened. The door counts as
 * unlocked from the tap on, before the chain ends. ShowOpened destroys the gift's icon and light,
 * so SetData has to come before it.
 */
#include "game/toys/christmas/advent_day.h"
#include "engine/scene/authored.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/main_room_toys_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/audio/ui_sounds.h"
#include "game/toys/christmas/advent_rules.h"
#include "game/toys/christmas/snowflake_particles.h"

namespace {

constexpr float CELL_WIDTH = 277.5f;
constexpr float LIGHT_EFFECT_ALPHA = 0.45f, LIGHT_EFFECT_SCALE = 1.15f;
constexpr float LOCKED_CELL_SPARKLES_ALPHA = 0.55f, UNLOCKED_CELL_SPARKLES_ALPHA = 0.65f;
constexpr float CELL_SCALE = 1.02f, BUTTON_SCALE = 1.03f, GIFT_ICON_SCALE = 2.55f;
constexpr float GIFT_TILT = 5, GIFT_ROCKING = 10;        // degrees
const Color WHITE_CLEAR{1, 1, 1, 0};

/// Up to that opacity and back.
void Flash(UiImage& sparkles, float alpha, float secondsEachWay, std::function<void()> done = {}) {
  sparkles.Object()->SetActive(true);
  sparkles.color = WHITE_CLEAR;
  Tweens::Fade(sparkles.Object(), alpha, secondsEachWay).SetThereAndBack(2).OnComplete(std::move(done));
}

}  // namespace

void AdventDay::SetData(const ChristmasGift& gift) {
  data = gift;
  dayIndex = gift->dayIndex;
  giftIcon->picture = gift->giftIcon;
  treeIcon->Object()->SetActive(gift->Type() == ChristmasGiftType::ChristmasTree);
  coinIcon->Object()->SetActive(gift->Type() == ChristmasGiftType::Coins);
  decorationIcon->Object()->SetActive(gift->Type() == ChristmasGiftType::Decoration);
  clothIcon->Object()->SetActive(gift->Type() == ChristmasGiftType::Cloth);
}

void AdventDay::Enabled() { button->onClick.Add(this, &AdventDay::OnButtonClick); }

void AdventDay::Disabled() {
  button->onClick.Remove(this, &AdventDay::OnButtonClick);
  isPopupShown = false;
  Tweens::Cancel(Object());
  Tweens::Cancel(lockedCellSparkles->Object());
  lockedCellSparkles->color = WHITE_CLEAR;
  // FlashLockedSparkles refuses to start while they are active, so a cancelled flash must not
  // leave them on.
  lockedCellSparkles->Object()->SetActive(false);
  snowflakeParticles->Stop();
}

void AdventDay::SetState(AdventDayState state, bool playUnlockAnimation, bool enableSnowflakeEffect) {
  // The pulse of an available door may be cut off at any size up to 1.02, and BringGiftForward
  // shrinks the whole cell to 0; the reset undoes both.
  Tweens::Cancel(Object());
  Object()->SetLocalScale(1);
  currentState = state;
  highlight->Object()->SetActive(state == AdventDayState::Available);
  locked->Object()->SetActive(state == AdventDayState::Locked);
  progress->Object()->SetActive(state == AdventDayState::Pending);
  switch (state) {
    case AdventDayState::Locked: return;
    case AdventDayState::Pending:
      ShowProgress();
      if (enableSnowflakeEffect) snowflakeParticles->Play();
      return;
    case AdventDayState::Available:
      // Disabled cancels this pulse and Enabled doesn't renew it, so a door that was hidden pulses
      // again only after another SetState.
      if (Object()->IsActive()) Tweens::Scale(Object(), CELL_SCALE, 0.95f).SetThereAndBack();
      return;
    case AdventDayState::Unlocked:
      if (playUnlockAnimation) Open();
      else ShowOpened();
      return;
  }
}

/// The snow before the door melts until midnight.
void AdventDay::ShowProgress() {
  // 205 high at midnight, 153.75 at six in the morning, 35 from about 19:54 on. It is worked out
  // when the state is set, not as time passes.
  progress->Box()->SetSize({CELL_WIDTH, SnowBeforeDoor(float(DateTime::Now().TimeOfDay().TotalHours()))});
}

void AdventDay::OnButtonClick() {
  switch (currentState) {
    case AdventDayState::Locked:
    case AdventDayState::Pending: return FlashLockedSparkles();
    case AdventDayState::Available:
      // The state changes before the event is raised: listeners already see IsUnlocked, and a
      // second tap ends in the Unlocked case, so the gift is announced once.
      SetState(AdventDayState::Unlocked, true, false);
      OnAdventDayUnlock.Raise(dayIndex, data);
      SoundController::PlayUISound(UISounds::ButtonClick);
      return;
    case AdventDayState::Unlocked: return;
  }
}

void AdventDay::FlashLockedSparkles() {
  if (lockedCellSparkles->Object()->IsActive()) return;
  Flash(*lockedCellSparkles, LOCKED_CELL_SPARKLES_ALPHA, 2, [this] { lockedCellSparkles->Object()->SetActive(false); });
}

// ---- Opening ----

void AdventDay::Open() {
  if (!giftIcon || !lightEffect) return;       // it was opened before
  giftIcon->Object()->SetActive(true);
  giftIcon->Object()->SetLocalScale(0);
  lightEffect->Object()->SetActive(true);
  lightEffect->color = WHITE_CLEAR;
  Tweens::Fade(lightEffect->Object(), LIGHT_EFFECT_ALPHA, 0.35f);
  Flash(*unlockedCellSparkles, UNLOCKED_CELL_SPARKLES_ALPHA, 0.35f);
  Tweens::Scale(button->Object(), BUTTON_SCALE, 0.15f).SetThereAndBack(2).OnComplete([this] { OpenDoor(); });
}

void AdventDay::OpenDoor() {
  // The door narrows to no width in 0.5 seconds. The gift takes 0.6, and the next step hangs on
  // the gift, so the door is fully open by then.
  Tweens::Scale(button->Object(), {0, 1, 1}, 0.5f).SetEase(Ease::InQuad);
  SoundController::Play(MainRoomToysSounds::RockingHorseForth);
  Tweens::Scale(giftIcon->Object(), 1, 0.6f).SetEase(Ease::OutBounce).OnComplete([this] { BringGiftForward(); });
}

void AdventDay::BringGiftForward() {
  SceneObject* light = lightEffect->Object();
  // Light and gift leave the cell before it shrinks to 0; as its children they would vanish with
  // it.
  light->SetParent(popupIconParent.Get());
  giftIcon->Object()->SetParent(popupIconParent.Get());
  Tweens::Scale(light, GIFT_ICON_SCALE * LIGHT_EFFECT_SCALE, 0.5f);
  Tweens::MoveLocal(light, {}, 0.5f);
  Tweens::Scale(Object(), 0, 0.45f);
  PlayGiftPulsateAnimation(0.8f, false);
  isPopupShown = true;
  if (data->Type() == ChristmasGiftType::Coins) SoundController::PlayUISound(UISounds::EarnCoin);
  SoundController::PlayAnimalSound(AnimalSounds::AnimalBirthday);
}

// Swells the gift to 2.55, pulses it up to 2.55 * 1.03, about 2.63, and then calls StopAnimation.
// With a duration of 0.8 the move takes 0.48 seconds. The icon must still exist, which
// IsPopupShown tells a caller from outside.
void AdventDay::PlayGiftPulsateAnimation(float duration, bool isSkipped) {
  SceneObject* gift = giftIcon->Object();
  if (isSkipped) {
    // Without this the first run would go on beside the new one and reach StopAnimation as well.
    // The tilt isn't set again, so the rocking gift doesn't jump.
    Tweens::Cancel(gift);
    isPopupSkipped = true;
  } else {
    gift->SetLocalAngle(-GIFT_TILT);
  }
  Tweens::RotateAround(gift, {0, 0, 1}, -GIFT_ROCKING, 1).SetThereAndBack();
  Tweens::MoveLocal(gift, {}, 0.6f * duration).SetEase(Ease::OutQuad);
  Tweens::Scale(gift, GIFT_ICON_SCALE, duration).SetEase(Ease::OutBounce).OnComplete([=, this] {
    Tweens::Scale(gift, GIFT_ICON_SCALE * BUTTON_SCALE, 0.5f * duration)
        .SetEase(Ease::InQuad)
        .SetThereAndBack(isSkipped ? 2 : 4)
        .OnComplete([this] { StopAnimation(); });
  });
}

void AdventDay::StopAnimation() {
  Tweens::Cancel(giftIcon->Object());
  Tweens::Scale(giftIcon->Object(), 0, 0.3f).OnComplete([this] { ShowOpened(); });
  Tweens::Fade(lightEffect->Object(), 0, 0.3f);
  // Cleared before the event, which goes out while the gift is still shrinking; ShowOpened follows
  // 0.3 seconds later.
  isPopupShown = false;
  OnUnlockAnimationComplete.Raise(true);
}

/// An open window, with nothing left to take.
void AdventDay::ShowOpened() {
  // SetState also comes here directly when no animation is wanted, and a repeated call finds both
  // images gone, hence the checks.
  if (giftIcon) giftIcon->Object()->Destroy();
  if (lightEffect) lightEffect->Object()->Destroy();
  Tweens::Cancel(button->Object());
  button->Object()->SetActive(false);
  innerBox->SetEnabled(false);
}

REGISTER_COMPONENT(AdventDay)
