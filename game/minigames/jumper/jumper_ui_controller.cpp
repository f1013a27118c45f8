#include "game/minigames/jumper/jumper_ui_controller.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "game/frame/progress/rewards_data.h"
#include "game/frame/ui/fade.h"

namespace {
constexpr float MARKER_SPEED = 100;            // canvas units a second
constexpr float START_HINT_X = 470;            // canvas units from the middle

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

void JumperUIController::SetRetryButtonState(bool shown) {
  retryBtn->SetActive(shown);
  if (shown) return;
  const float panel = homeAfterLoss->ParentRect()->Width();
  homeAfterLoss->SetAnchoredPosition({(panel - homeAfterLoss->Width()) / 2, homeAfterLoss->AnchoredPosition().y});
}

void JumperUIController::SetJumpButtonStatus(bool shown) {
  for (const Ref<SceneObject>& button : {btnLeft, btnRight}) button->SetActive(shown);
}

void JumperUIController::ShowStartText(int side) {
  const Vec3 at = textStartGame->LocalPosition();
  textStartGame->SetLocalPosition({START_HINT_X * float(side), at.y, at.z});
}

// ---- Progress ----

void JumperUIController::SetUpProgressUI(int levelTop, int lastLevelTop, float offset) {
  rectGiftBox->SetAnchoredPosition({0, float(levelTop) / float(lastLevelTop) * BarLength() + offset});
}

void JumperUIController::UpdateAnimalPosUI(int score, int lastLevelTop) {
  const float target = std::min(rectProgress->Size().y, float(score) / float(lastLevelTop) * BarLength());
  rectAnimal->SetAnchoredPosition({0, MoveTowards(rectAnimal->AnchoredPosition().y, target, MARKER_SPEED * Clock::DeltaTime())});
}

void JumperUIController::DisableProgressUI() {
  uiProgress->SetActive(false);
  SetGiftboxVisibility(false);
}

// ---- Popups ----

void JumperUIController::EnablePopupCamera(bool enabled, PopupAnimState state) {
  if (!popupCreatures) return;
  popupCreatures->SetActive(enabled);
  for (const PopupAnimation& one : popupAnimations) {
    if (!enabled || one.state != state || state == PopupAnimState::Empty) continue;
    for (size_t i = 0; i < std::min(one.animationReferenceAssets.size(), otherAnimalGraphics.size()); ++i) {
      TrackEntry dance = otherAnimalGraphics[i]->Animations().Set(0, one.animationReferenceAssets[i].RefAni(), true);
      dance.SetTrackTime(dance.Duration() / 2 * float(i));       // out of step
    }
  }
}

void JumperUIController::OnGameLost(const RewardData& result) {
  EnablePopupCamera(true, PopupAnimState::Lose);
  losePopUp->InitPopupData(result);
  losePopUp->Object()->SetActive(true);
}

void JumperUIController::OnGameWin(const RewardData& result) {
  EnablePopupCamera(true, PopupAnimState::Win);
  winPopUp->InitPopupData(result);
  winPopUp->Object()->SetActive(true);
}

bool JumperUIController::TryShowWatchAdPopup() {
  isPaid = false;
  EnablePopupCamera(true, PopupAnimState::WatchAd);
  return watchAdPopUp->TryShow();
}

void JumperUIController::HideWatchAddPopUp() {
  isPaid = true;
  EnablePopupCamera(false, PopupAnimState::Empty);
  Brighten();
  watchAdPopUp->Object()->SetActive(false);
}

void JumperUIController::AdPopupClose() {
  if (isPaid) return;
  EnablePopupCamera(false, PopupAnimState::Empty);
  OnWatchAdPopupClose.Raise();
}

REGISTER_COMPONENT(JumperUIController)
