/*
 * Opens a popup with a scaling tween over the fade layer and closes it by two ways that meet in
 * OnClose. Enabled shrinks the growing part to nothing and holds back touches and scrolling;
 * OnScaledIn gives them back, when the tween ends or when ResetScale cuts it short. Listeners of
 * OnPopupClose hear of it after the base has switched the object off.
 */
#include "game/frame/ui/popup_controller.h"
#include "engine/device/touch.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/audio/ui_sounds.h"
#include "game/frame/progress/rewards_data.h"
#include "game/frame/ui/fade.h"

namespace {
constexpr float SCROLLBAR_TIME = 0.35f;        // seconds to grow
}

void PopupController::Enabled() {
  // Noted before the early return, since FrameStep needs it for popups that don't animate as well.
  shownInFrame = Clock::Frame();
  if (!animateIn) return;
  SceneObject *popup = Object(), *growing = Growing();
  Tweens::Cancel(growing);
  growing->SetLocalScale(0);
  TakeTouches(false);
  if (scrollView) scrollView->isOpening = true;
  ShowScrollbar(false);
  if (Fade::instance) {
    Fade::instance->SetParent(popup->Parent(), popup->SiblingIndex());
    Fade::instance->InstantFade(true);
  }
  // With the default smoothTime of 0.2 this takes 0.6 seconds. Each update puts the content back
  // to height 0 and leaves its x alone.
  Tweens::Scale(growing, 1, smoothTime * 3).SetEase(Ease::OutSine)
      .OnUpdate([this](float) {
        if (scrollViewContent) scrollViewContent->SetAnchoredPosition({scrollViewContent->AnchoredPosition().x, 0});
      })
      .OnComplete([this] { OnScaledIn(); });
}

/// It comes in the middle of a game, and the player's next tap is still meant for that.
void PopupController::TakeTouches(bool takes) {
  if (UiGroup* group = panel ? panel->Find<UiGroup>() : nullptr) group->blocksRaycasts = takes;
}

void PopupController::OnScaledIn() {
  TakeTouches(true);
  // The exchange reads and clears the flag at once, so a second call, such as ResetScale on a
  // popup that is already open, doesn't make the scrollbar grow again.
  if (!scrollView || !std::exchange(scrollView->isOpening, false)) return;
  ShowScrollbar(true);
}

void PopupController::ShowScrollbar(bool isShown) {
  if (!scrollView || !scrollView->verticalBar) return;
  SceneObject* bar = scrollView->verticalBar->Object();
  bar->SetActive(isShown);
  if (!isShown) return;
  bar->SetLocalScale(0);
  Tweens::Scale(bar, 1, SCROLLBAR_TIME);
}

void PopupController::ResetScale() {
  // The tween has to go first, or it would overwrite the full scale on its next update.
  Tweens::Cancel(Growing());
  Growing()->SetLocalScale(1);
  OnScaledIn();
}

void PopupController::FrameStep() {
  if (!clickAnywhere || shownInFrame == Clock::Frame()) return;        // the press that opened it doesn't close it
  if (Touches::WentDown()) Close();
}

void PopupController::Close() {
  if (Fade::instance) Fade::instance->InstantFade(false);
  SoundController::PlayUISound(UISounds::ButtonClick);
  OnClose();
}

void PopupController::ForceClose() {
  // A popup that is already off raises no event, so closing a whole list is heard only from those
  // that were open.
  if (Object()->IsActive()) OnClose();
}

void PopupController::OnClose() {
  Object()->SetActive(false);
  OnPopupClose.Raise();
}

void PopupController::ButtonPress() {
  SoundController::PlayUISound(UISounds::ButtonClick);
  if (popupType == Popups::PrivacyPolicy) Close();
  else OnButtonClick();
}

void PopupController::InitPopupData(const RewardData& data) {
  if (score) score->SetText(std::to_string(data.score));
  if (highscore) highscore->SetText(std::to_string(data.highscore));
  // With a score of 50 and a highscore of 80 it shows; with 80 and 80 it doesn't.
  if (best) best->SetActive(data.highscore > data.score);
  if (coinsCollected) coinsCollected->SetText(std::to_string(data.coinsCollected));
}

REGISTER_COMPONENT(PopupController)
