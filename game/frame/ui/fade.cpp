/*
 * Moves one oversized layer among a popup's siblings and blends its opacity. InstantFade only sets
 * direction and touch blocking; FrameStep runs the timer up or down, so a reversal midway goes on
 * from the current shade.
 */
#include "game/frame/ui/fade.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"

namespace {
constexpr Vec2 SIZE{5000, 5000};             // larger than any screen, canvas units
}

void Fade::Created() { instance = this; }

void Fade::SetParent(SceneObject* parent, int index) {
  SceneObject* layer = bg->Object();
  // Taking the layer out shifts later siblings down by one: from place 1 to just below index 4 it
  // must go to 3.
  const bool isBefore = layer->Parent() == parent && layer->SiblingIndex() < index;
  layer->SetParent(parent, false);
  layer->SetSiblingIndex(isBefore ? index - 1 : index);
  bg->Box()->SetAnchoredPosition({});
  bg->Box()->SetSize(SIZE);
}

void Fade::InstantFade(bool fadeIn) {
  toBlack = fadeIn;
  bg->raycastTarget = fadeIn;
}

void Fade::FrameStep() {
  if (toBlack ? timer > fadeTime : timer < 0) return;
  timer += toBlack ? Clock::DeltaTime() : -Clock::DeltaTime();
  bg->SetColor(Lerp(black.WithAlpha(0), black, timer / fadeTime));
}

REGISTER_COMPONENT(Fade)
