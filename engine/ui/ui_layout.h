#pragma once
#include <array>
#include "engine/ui/ui_text.h"

BOOST_DEFINE_ENUM_CLASS(UiFlow, Horizontal, Vertical, Grid)

/// Places the active children one after another. Switched off, they stay where they are; on again, they go back to
/// their places.
class UiLayout : public UiPart {
 public:
  /// Part of each layout pass. Call it after changing the values below while it shows.
  void Arrange();
  Vec2 NaturalSize(float width) const;           // that holds all children

  UiFlow flow = UiFlow::Horizontal;
  std::array<float, 4> padding{};                // left, bottom, right, top
  Vec2 spacing;
  UiAlign align = UiAlign::TopLeft;
  bool fitWidth = false, fitHeight = false;      // this rectangle gets its natural size
  bool sizesWidth = false, sizesHeight = false;  // children get their natural size
  bool stretchWidth = false, stretchHeight = false;   // and share what is left
  bool reversed = false;
  Vec2 cell{100, 100};                           // of a grid
  int columns = 0, rows = 0;                     // of a grid; 0: as many as fit
  bool alignsLastRow = false;                    // of a grid: also where it isn't full, else it begins at the left

  BOOST_DESCRIBE_CLASS(UiLayout, (UiPart), (flow, padding, spacing, align, fitWidth, fitHeight, sizesWidth, sizesHeight, stretchWidth, stretchHeight, reversed, cell, columns, rows,
                        alignsLastRow), (), ())

 private:
  struct Slot;
  std::vector<Slot> Slots(float width) const;
  int Columns(float width, int count) const;
};

/// What a layout should know of one child.
class UiLayoutItem : public UiPart {
 public:
  bool ignored = false;                          // stays where it is
  Vec2 smallest;
  Vec2 natural;                                  // 0: what it shows says it
  Vec2 stretch{1, 1};                            // its share of what is left

  BOOST_DESCRIBE_CLASS(UiLayoutItem, (UiPart), (ignored, smallest, natural, stretch), (), ())
};

BOOST_DEFINE_ENUM_CLASS(UiAspect, None, WidthLeads, HeightLeads, Inside, Cover)

/// Gives its rectangle the size of what it shows, or a fixed shape.
class UiFit : public UiPart {
 public:
  void Apply();

  bool width = false, height = false;            // natural ones
  UiAspect aspect = UiAspect::None;              // Inside and Cover: within the parent
  float ratio = 1;                               // width / height

  BOOST_DESCRIBE_CLASS(UiFit, (UiPart), (width, height, aspect, ratio), (), ())
};
