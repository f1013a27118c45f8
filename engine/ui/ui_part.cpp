#include "engine/ui/ui_part.h"
#include "engine/ui/layout_pass.h"

UiRect* UiPart::Box() const {
  if (!box) box = Object()->Find<UiRect>();
  // Something made by code may be asked before its first activation.
  if (!box) box = Object()->Add<UiRect>();
  return box.Get();
}

void UiPart::Created() { Box(); }
void UiPart::Enabled() { UiLayoutPass::MarkTree(); }
void UiPart::Disabled() { UiLayoutPass::MarkTree(); }

bool UiGraphic::Catches(Vec2) const { return true; }
