/*
 * Scrolls a list while its arrow is held and shrinks the arrow meanwhile, both by the frame's time
 * and within limits.
 */
#include "game/frame/ui/scroll_parts.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"

void ArrowScroll::Disabled() {
  UiPart::Disabled();
  // Otherwise an arrow switched off while held could go on scrolling when it returns.
  scroll = false;
}

void ArrowScroll::FrameStep() {
  float time = Clock::DeltaTime();
  if (scroll) {
    Vec2 at = scrollRect->NormalizedPosition() + scrollSpeed * time;
    scrollRect->SetNormalizedPosition({Clamp01(at.x), Clamp01(at.y)});
  }
  float scale = Object()->LocalScale().x + (scroll ? -scaleSpeed : scaleSpeed) * time;
  Object()->SetLocalScale(std::clamp(scale, minScale, maxScale));
}

REGISTER_COMPONENT(ArrowScroll, ScrollRectFix, UIScrollbarFix)
