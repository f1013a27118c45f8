/*
 * Slides a panel into view for a failed order, fills the next indicator once it has arrived, and
 * slides it out again. Init sets how many failures count and must run before TryShowFail, which
 * does nothing while the threshold is 0.
 */
#include "game/minigames/restaurant/food_fail_panel.h"
#include "engine/scene/authored.h"
#include "engine/scene/tween.h"

namespace {
constexpr float PANEL_HIDDEN_POS = 350, PANEL_VISIBLE_POS = -20;       // canvas units from the screen's upper edge: below it the next order begins
constexpr float DUAL_INDICATOR_POS = 150;      // from the middle, where there are two
constexpr float MOVE_TIME = 1, SHOW_TIME = 2, FILL_TIME = 0.5f;        // seconds
constexpr float JUMP = 1.1f;
}  // namespace

void FoodFailPanel::Init(int threshold) {
  failThreshold = threshold;
  panel->SetAnchoredPosition({panel->AnchoredPosition().x, PANEL_HIDDEN_POS});
  for (const FailIndicator& indicator : failIndicators) indicator.filledImage->SetColor({1, 1, 1, 0});
  // With no threshold, or at least as many failures as indicators, the authored places stay.
  if (threshold <= 0 || threshold >= int(failIndicators.size())) return;
  // Two indicators stand at -150 and 150; a single one stands at 0.
  const float y = failIndicators[0].rectTransform->AnchoredPosition().y, x = threshold == 2 ? -DUAL_INDICATOR_POS : 0;
  for (int i = 0; i < threshold; ++i) failIndicators[size_t(i)].rectTransform->SetAnchoredPosition({x + 2 * DUAL_INDICATOR_POS * float(i), y});
  for (size_t i = size_t(threshold); i < failIndicators.size(); ++i) failIndicators[i].unfilledImage->Object()->SetActive(false);
}

/// Of more failures than indicators the last ones are shown.
void FoodFailPanel::TryShowFail() {
  if (failThreshold == 0) return;
  // With a threshold of 5 and 3 indicators, the first two failures are only counted; the third
  // finds 5 - 2 = 3 and brings the panel.
  if (failThreshold - failCount > int(failIndicators.size())) {
    ++failCount;
    return;
  }
  // Drops a pending retreat, so that an earlier failure can't pull the panel away during this one.
  CancelCalls();
  MovePanel(PANEL_VISIBLE_POS);
  CallLater(MOVE_TIME, [this] {
    if (indicatorFillCount < failIndicators.size()) AnimateIndicator();
    CallLater(SHOW_TIME, [this] { MovePanel(PANEL_HIDDEN_POS); });
  });
}

void FoodFailPanel::MovePanel(float y) {
  Tweens::Cancel(panel->Object());
  panel->MoveTo({panel->AnchoredPosition().x, y}, MOVE_TIME).SetEase(Ease::InSine);
}

void FoodFailPanel::AnimateIndicator() {
  const FailIndicator& indicator = failIndicators[indicatorFillCount++];
  ++failCount;
  Tweens::Fade(indicator.filledImage->Object(), 1, FILL_TIME).SetEase(Ease::InCubic);
  Tweens::Scale(indicator.rectTransform->Object(), JUMP, FILL_TIME).SetEase(Ease::InOutSine).SetThereAndBack(2);
}

REGISTER_COMPONENT(FoodFailPanel)
