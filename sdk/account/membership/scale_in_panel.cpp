#include "sdk/account/membership/scale_in_panel.h"

namespace {
constexpr float DARKEST = 0.3f;                  // the shade's opacity
}

void ScaleInPanel::Show(bool isShown) {
  if (!isShown) SetScale(0);                     // it may be drawn before the first step of its next show
  if (body) body->SetActive(isShown);
  if (overlay) overlay->Object()->SetActive(isShown);
}

bool ScaleInPanel::Step(bool isShown, float seconds) {
  SetScale(std::clamp(scale + (isShown ? seconds : -2 * seconds) * panel_appear_speed, 0.0f, 1.0f));
  return !isShown && scale <= 0;
}

void ScaleInPanel::SetScale(float to) {
  scale = to;
  if (body) body->SetLocalScale(scale);
  if (!overlay) return;
  Color color = overlay->GetColor();
  color.a = scale * DARKEST;
  overlay->SetColor(color);
}
