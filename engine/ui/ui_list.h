#pragma once
#include <vector>
#include "engine/scene/template.h"
#include "engine/ui/ui_scroll_view.h"

/// A component that knows what a list shows. The list forgets it when it ends.
class UiListSource {
 public:
  virtual ~UiListSource() = default;
  virtual int GetItemCount() = 0;
  /// The content's length until cells were measured; 0: by the first cell.
  virtual float GetInitialContentSize() { return 0; }
  /// Fills a cell and says how long it is along the list; -1 keeps its own size.
  virtual float SetCell(SceneObject* cell, int index) = 0;
};

/// A scroll view over any number of items, which keeps only those cells alive that can be seen.
class UiList : public UiScrollView {
 public:
  void Build(UiListSource* source);              // the first time
  void Rebuild();                                // the items changed; the position stays, as far as it can
  bool IsBuilt() const { return bool(owner); }
  struct Cell {
    int index = -1;
    Ref<SceneObject> object;
  };
  const std::vector<Cell>& Cells() const { return cells; }     // in use, by index
  SceneObject* CellOf(int index) const;          // null when it isn't seen
  /// Brings an item to the start of the view, or to its middle.
  void JumpTo(int index, bool toMiddle = false);
  void ScrollToItem(int index, float seconds = 0.3f, bool toMiddle = false);

  void LateStep() override;

  Template cellTemplate;
  float spacing = 0;
  int leastCells = 0;                            // made at once, even if they can't be seen yet

  BOOST_DESCRIBE_CLASS(UiList, (UiScrollView), (cellTemplate, spacing, leastCells), (), ())

 private:
  void FillView();                               // cells for what can be seen, the others put aside
  Cell& MakeCell(int index);
  void SetLength(int index, float length);
  void Place(const Cell& cell);
  void SizeContent();
  float Start(int index) const;
  float ViewStart() const;                       // along the content
  float ViewLength() const { return vertical ? Box()->Height() : Box()->Width(); }

  UiListSource* source = nullptr;
  EntityRef owner;                               // the same, as a component
  std::vector<Cell> cells;
  std::vector<Ref<SceneObject>> spare;
  std::vector<float> lengths;                    // with spacing; guessed until the item was seen
  std::vector<bool> measured;
  float shownStart = -1, shownLength = 0;
};
