#include "sdk/account/membership/scale_in_panel.h"

namespace {
constexpr float DARKEST = 0.3f;                  // the shade's opacity
}

void ScaleInPanel::Show(bool isShown) {
  if (body) body->SetActive(isShown);
  if (overlay) overlay->Object()->SetActive(isShown);
  if (!isShown) scale = 0;
}

bool ScaleInPanel::Step(bool isShown, float seconds) {
  scale = std::clamp(scale + (isShown ? seconds : -2 * seconds) * panel_appear_speed, 0.0f, 1.0f);
  if (body) body->SetLocalScale(scale);
  if (overlay) {
    Color color = overlay->GetColor();
    color.a = scale * DARKEST;
    overlay->SetColor(color);
  }
  return !isShown && scale <= 0;
}
