/*
 * Shows the score, the progress bar and the popups of a level, and passes clicks on as events
 * without judging them. Init has to run before the offer to go on is used, or its closing goes
 * unheard. isPaid tells a closing by the player from one by HideWatchAddPopUp.
 */
#include "game/minigames/jumper/jumper_ui_controller.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "game/frame/motion/squash.h"
#include "game/frame/progress/rewards_data.h"
#include "game/frame/ui/fade.h"

namespace {
constexpr float MARKER_SPEED = 100;            // canvas units a second
constexpr int ROUND = 10;                      // rows
constexpr float SCORE_LEAP = 0.5f;             // of its height

void Brighten() {
  if (Fade::instance) Fade::instance->InstantFade(false);
}
}  // namespace

void JumperUIController::Init() {
  watchAdPopUp->OnPopupClose.Add(this, &JumperUIController::AdPopupClose);
}

void JumperUIController::Restart() {
  Brighten();
  OnRestart.Raise();
}

void JumperUIController::Back() {
  Brighten();
  OnBack.Raise();
}

// Without retry, the home button is centred: 200 wide in a panel of 600, it gets x = 200.
void JumperUIController::SetRetryButtonState(bool shown) {
  retryBtn->SetActive(shown);
  if (shown) return;
  const float panel = homeAfterLoss->ParentRect()->Width();
  homeAfterLoss->SetAnchoredPosition({(panel - homeAfterLoss->Width()) / 2, homeAfterLoss->AnchoredPosition().y});
}

void JumperUIController::SetJumpButtonStatus(bool shown) {
  for (const Ref<SceneObject>& button : {btnLeft, btnRight}) button->SetActive(shown);
}

void JumperUIController::ShowStartText(const Vec2& pixels) {
  textStartGame->SetActive(true);
  textStartGame->SetPosition({pixels.x, pixels.y, textStartGame->Position().z});
}

// ---- Score and progress ----

void JumperUIController::SetScoreText(int score) {
  textScore->SetText(std::to_string(score));
  // Row 0 is left out, as it too divides by ten.
  if (score > 0 && score % ROUND == 0) Squash(textScore->Object(), -SCORE_LEAP);
}

void JumperUIController::SetUpProgressUI(int levelTop, int lastLevelTop, float offset) {
  // Bar and marker share this scale. A gift at row 60 of 240 on a bar of 400 sits at 100, plus the
  // offset; lastLevelTop must not be 0.
  rectGiftBox->SetAnchoredPosition({0, float(levelTop) / float(lastLevelTop) * BarLength() + offset});
}

void JumperUIController::UpdateAnimalPosUI(int score, int lastLevelTop) {
  // Rows beyond the last level would push the marker off the bar, so it stops at the top.
  const float target = std::min(rectProgress->Size().y, float(score) / float(lastLevelTop) * BarLength());
  // Moves by one frame's share, so it needs a call each frame: 2 units for 0.02 seconds.
  rectAnimal->SetAnchoredPosition({0, MoveTowards(rectAnimal->AnchoredPosition().y, target, MARKER_SPEED * Clock::DeltaTime())});
}

void JumperUIController::DisableProgressUI() {
  uiProgress->SetActive(false);
  SetGiftboxVisibility(false);
}

// ---- Popups ----

void JumperUIController::OnGameLost(const RewardData& result) {
  popupFriends->Show(PopupAnimState::Lose);
  losePopUp->InitPopupData(result);
  losePopUp->Object()->SetActive(true);
}

void JumperUIController::OnGameWin(const RewardData& result) {
  popupFriends->Show(PopupAnimState::Win);
  winPopUp->InitPopupData(result);
  winPopUp->Object()->SetActive(true);
}

bool JumperUIController::TryShowWatchAdPopup() {
  // Cleared for each offer, or a refusal after an earlier paid one would go unreported.
  isPaid = false;
  popupFriends->Show(PopupAnimState::WatchAd);
  return watchAdPopUp->TryShow();
}

void JumperUIController::HideWatchAddPopUp() {
  // Set before the popup is switched off, so that a close event raised by that is not taken for a
  // refusal.
  isPaid = true;
  popupFriends->Show(PopupAnimState::Empty);
  Brighten();
  watchAdPopUp->Object()->SetActive(false);
}

void JumperUIController::AdPopupClose() {
  if (!isPaid) OnWatchAdPopupClose.Raise();
}

REGISTER_COMPONENT(JumperUIController)
