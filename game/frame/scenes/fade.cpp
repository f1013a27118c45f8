/*
 * Fades a black sheet in and out: InstantFade only sets the direction, and FrameStep then moves a
 * timer that sets the sheet's alpha.
 */
#include "game/frame/scenes/fade.h"
#include "engine/scene/clock.h"

namespace {
constexpr Vec2 SIZE{5000, 5000};             // larger than any screen, canvas units
}

void Fade::Created() { Instance = this; }

void Fade::SetParent(SceneObject* parent, int index) {
  bg->Object()->SetParent(parent, false);
  bg->Object()->SetSiblingIndex(std::max(index - 1, 0));
  bg->Box()->SetAnchoredPosition({});
  bg->Box()->SetSize(SIZE);
}

void Fade::InstantFade(bool fadeIn) {
  toBlack = fadeIn;
  // The sheet catches touches from the start of the way to black, and lets them through once it
  // turns back.
  bg->raycastTarget = fadeIn;
}

void Fade::FrameStep() {
  if (toBlack ? timer > fadeTime : timer < 0) return;
  // One timer serves both directions, so a change halfway goes on from the present alpha.
  timer += toBlack ? Clock::DeltaTime() : -Clock::DeltaTime();
  bg->SetColor(Lerp(black.WithAlpha(0), black, timer / fadeTime));
}
