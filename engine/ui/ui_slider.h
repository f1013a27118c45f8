#pragma once
#include "engine/ui/ui_button.h"

BOOST_DEFINE_ENUM_CLASS(UiDirection, Right, Up, Left, Down)          // where it grows to

/// A value chosen by dragging a handle along the rectangle.
class UiSlider : public UiControl, public PointerDragHandler {
 public:
  UiSlider() { pressedScale = 1; sound.clear(); }
  void OnPointerDown(const PointerEvent& event) override;
  void OnDragBegin(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void Created() override;

  float Value() const { return value; }
  void SetValue(float newValue);                 // raises `onChanged` when it is a new one
  void SetValueSilently(float newValue);
  float Share() const;                           // 0..1

  float least = 0, most = 1;
  bool whole = false;                            // whole numbers only
  UiDirection direction = UiDirection::Right;
  Ref<UiRect> filled;                            // stretched up to the value
  Ref<UiRect> handle;                            // centred on it
  Event<float> onChanged;
  Action changed;

  BOOST_DESCRIBE_CLASS(UiSlider, (UiControl), (least, most, whole, direction, filled, handle, changed), (), (value))

 private:
  void Follow(const PointerEvent& event);
  void Show();
  float value = 0;
};

/// Shows and moves what part of a scroll view is seen.
class UiScrollbar : public UiControl, public PointerDragHandler {
 public:
  UiScrollbar() { pressedScale = 1; sound.clear(); }
  void OnPointerDown(const PointerEvent& event) override;
  void OnDragBegin(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;

  float Value() const { return value; }          // 0..1: of the way that the handle can go
  float HandleShare() const { return share; }
  void SetValue(float newValue);
  void Set(float newValue, float newShare);      // without the event

  UiDirection direction = UiDirection::Up;
  Ref<UiRect> handle;
  Event<float> onChanged;

  BOOST_DESCRIBE_CLASS(UiScrollbar, (UiControl), (direction, handle), (), ())

 private:
  void Show();
  float value = 0, share = 1;
  float grabbedAt = 0;                           // where on the handle the finger holds it
};
