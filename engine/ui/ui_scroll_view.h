#pragma once
#include "engine/ui/ui_slider.h"

BOOST_DEFINE_ENUM_CLASS(UiEdges, Elastic, Clamped, Free)

/// Moves its content under the finger, lets it glide on and springs back at the ends. The rectangle is the window onto
/// the content; add a UiMask to clip it. Switched off, the content stays where it is.
class UiScrollView : public UiPart, public PointerDragHandler, public PointerScrollHandler {
 public:
  /// Horizontal 0 left, 1 right; vertical 0 bottom, 1 top.
  Vec2 NormalizedPosition() const;
  void SetNormalizedPosition(Vec2 value);
  void SetHorizontalPosition(float value) { SetNormalizedPosition({value, NormalizedPosition().y}); }
  void SetVerticalPosition(float value) { SetNormalizedPosition({NormalizedPosition().x, value}); }
  /// Brings a part of the content into view.
  void ScrollTo(const UiRect* part, float seconds = 0.3f);
  Vec2 Velocity() const { return velocity; }     // units per second; exactly zero at rest
  void SetVelocity(Vec2 value) { velocity = value; }
  void Stop() { velocity = {}; }
  bool IsDragged() const { return finger >= 0; }

  void OnDragPossible(const PointerEvent& event) override;     // catches a gliding content
  bool TakesDrag(const PointerEvent& event) const override;    // along the ways it goes
  bool RunsFast() const override;
  void OnDragBegin(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnDragEnd(const PointerEvent& event) override;
  void OnScroll(const PointerEvent& event) override;
  void Disabled() override;
  void LateStep() override;

  Ref<UiRect> content;
  bool horizontal = true, vertical = true;       // the ways it goes, which lists follow
  bool draggable = true;                         // by finger and wheel; buttons, bars and code move it all the same
  bool isOpening = false;                        // with its popup: it stands still, and whoever swipes over it taps nothing
  UiEdges edges = UiEdges::Elastic;
  float elasticity = 0.1f;                       // seconds to spring back
  bool inertia = true;
  float glide = 0.135f;                          // the share of its speed that is left after a second
  float wheelStep = 60;                          // units for a turn of the mouse wheel
  Ref<UiScrollbar> horizontalBar, verticalBar;
  bool hidesBars = true;                         // where there is nothing to scroll

  BOOST_DESCRIBE_CLASS(UiScrollView, (UiPart), (content, horizontal, vertical, draggable, edges, elasticity, inertia, glide, wheelStep, horizontalBar, verticalBar, hidesBars), (), ())

 protected:
  Rect ContentArea() const;                      // in this object's space
  void MoveContent(Vec2 by);

 private:
  bool CanBeMoved() const { return content && draggable && !isOpening; }         // by finger and wheel
  Vec2 Missing(const Rect& area) const;          // from where the content would be to the nearest allowed place
  void Glide(float& at, float& speed, float missing, float time) const;
  void ShowBars();

  int finger = -1;
  Vec2 grabbedAt, contentStart;
  Vec2 velocity, lastPosition;
  bool hasBars = false;
};
