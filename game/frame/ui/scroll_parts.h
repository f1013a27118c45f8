#pragma once
#include "engine/ui/ui_scroll_view.h"

// For scenes to use, though none does yet.

/// An arrow that scrolls a list while it is held.
class ArrowScroll : public UiPart, public PointerPressHandler {
 public:
  void OnPointerDown(const PointerEvent&) override { scroll = true; }
  void OnPointerUp(const PointerEvent&) override { scroll = false; }
  void Disabled() override;
  void FrameStep() override;

  Ref<UiScrollView> scrollRect;
  Vec2 scrollSpeed;                            // shares of the way, a second
  float scaleSpeed = 1;                        // a second
  float minScale = 0.75f, maxScale = 1;

  BOOST_DESCRIBE_CLASS(ArrowScroll, (UiPart), (scrollRect, scrollSpeed, scaleSpeed, minScale, maxScale), (), ())

 private:
  bool scroll = false;
};

/// Lets a drag that begins on its element move the view around it.
class ScrollRectFix : public UiPart, public PointerDragHandler, public PointerScrollHandler {
 public:
  void OnDragPossible(const PointerEvent& event) override { mainScroll->OnDragPossible(event); }
  void OnDragBegin(const PointerEvent& event) override { mainScroll->OnDragBegin(event); }
  void OnDrag(const PointerEvent& event) override { mainScroll->OnDrag(event); }
  void OnDragEnd(const PointerEvent& event) override { mainScroll->OnDragEnd(event); }
  void OnScroll(const PointerEvent& event) override { mainScroll->OnScroll(event); }

  Ref<UiScrollView> mainScroll;

  BOOST_DESCRIBE_CLASS(ScrollRectFix, (UiPart), (mainScroll), (), ())
};

/// Keeps a view where a scrollbar says.
class UIScrollbarFix : public Component {
 public:
  void FrameStep() override { scrollRect->SetNormalizedPosition({0, scrollbar->Value() - scrollbar->HandleShare() / 2}); }

  Ref<UiScrollView> scrollRect;
  Ref<UiScrollbar> scrollbar;

  BOOST_DESCRIBE_CLASS(UIScrollbarFix, (Component), (scrollRect, scrollbar), (), ())
};
