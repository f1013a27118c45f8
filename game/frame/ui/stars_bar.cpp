/*
 * Shows, updates, flashes and hides a bar with a star count. Show, Flash and Hide share
 * isAnimationPlaying, which they set while their tweens run and which keeps Flash from starting on
 * top of them.
 */
#include "game/frame/ui/stars_bar.h"
#include "engine/scene/authored.h"

namespace {
constexpr float SHOW_TIME = 0.5f, PULSE_TIME = 0.25f;      // seconds
constexpr float PULSE_SCALE = 1.2f;
}  // namespace

void StarsBar::Show(int starsCount, AnimalTypes lockedAnimal) {
  starCountText->SetText(std::to_string(starsCount));
  LockedAnimal = lockedAnimal;
  // A Hide that is still shrinking the bar would otherwise work against the growth and switch the
  // bar off at its end.
  Tweens::Cancel(Object());
  Object()->SetLocalScale(0);
  Object()->SetActive(true);
  isAnimationPlaying = true;
  Tweens::Scale(Object(), 1, SHOW_TIME).OnComplete([this] { isAnimationPlaying = false; });
}

Tween StarsBar::ChangeStars(int starsCount) {
  isAnimationPlaying = false;
  starCountText->SetText(std::to_string(starsCount));
  return Tweens::Pulse(Object(), PULSE_SCALE, PULSE_TIME);
}

void StarsBar::Flash() {
  if (isAnimationPlaying || !Object()->IsActive()) return;
  isAnimationPlaying = true;
  SceneObject* bar = starsBar->Object();
  const Color usual = starsBar->GetColor();
  Tweens::Tint(bar, flashColor, PULSE_TIME).SetThereAndBack(4);
  // Runs exactly as long as the tint, so its end can also put back the colour noted before.
  Tweens::Scale(bar, PULSE_SCALE, PULSE_TIME).SetThereAndBack(4).OnComplete([this, usual] {
    starsBar->SetColor(usual);
    isAnimationPlaying = false;
  });
}

void StarsBar::Hide() {
  isAnimationPlaying = true;
  Tweens::Scale(Object(), 0, SHOW_TIME).OnComplete([this] {
    isAnimationPlaying = false;
    Object()->SetActive(false);
  });
}

REGISTER_COMPONENT(StarsBar)
