#pragma once
#include "engine/scene/template.h"
#include "engine/ui/pointer.h"
#include "engine/ui/ui_list.h"

/// A wheel of items that turns under the finger and comes to rest on one of them. Only the items in front have cells.
class UiWheel : public UiPart, public PointerDragHandler, public PointerScrollHandler {
 public:
  /// The source's cell lengths aren't used.
  void Build(UiListSource* source);
  void Refresh();                                // fills all cells anew

  float Position() const { return position; }    // in items; whole numbers at rest
  int Nearest() const;
  /// Items per second; exactly zero at rest.
  float Velocity() const { return velocity; }
  void JumpTo(float newPosition);
  void ScrollTo(int index, float seconds);
  const std::vector<UiList::Cell>& Cells() const { return cells; }

  void OnDragPossible(const PointerEvent& event) override;
  void OnDragBegin(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnDragEnd(const PointerEvent& event) override;
  void OnScroll(const PointerEvent& event) override;
  void Disabled() override;
  void LateStep() override;

  Template cellTemplate;
  float spacing = 120;                           // from one item to the next, at the front
  float bend = 70;                               // degrees by which the wheel is turned away at its edges; 0: flat
  Event<int> onSelected;                         // it came to rest on an item after a drag

  BOOST_DESCRIBE_CLASS(UiWheel, (UiPart), (cellTemplate, spacing, bend), (), ())

 private:
  void FillView();
  int Count() const { return owner ? source->GetItemCount() : 0; }

  UiListSource* source = nullptr;
  EntityRef owner;                               // the same, as a component
  std::vector<UiList::Cell> cells;
  std::vector<Ref<SceneObject>> spare;
  float position = 0, velocity = 0;
  float grabbedAt = 0, grabbedPosition = 0;
  float from = 0, to = 0, length = 0, time = 0;  // a turn under way, while length isn't 0
  int finger = -1;
  bool selects = false;                          // the turn ends a drag
  float shown = -1e9f;
};
