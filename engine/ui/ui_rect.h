#pragma once
#include <array>
#include <optional>
#include "engine/scene/component.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/tween.h"

class UiCanvas;

/// Where a rectangle hangs in its parent, by the same point of its own: a point, an edge along which it stretches, or all of it.
BOOST_DEFINE_ENUM_CLASS(UiPlace,
  Free,                                                    // as its anchors and pivot say
  Center, Top, Bottom, Left, Right, TopLeft, TopRight, BottomLeft, BottomRight,
  Fill, FillTop, FillBottom, FillLeft, FillRight, FillWidth, FillHeight   // FillTop: as wide as the parent, at its top
)

/// A rectangle of the interface, hung into its parent's by anchors. Units are those of the canvas, y up.
///
/// Its corners keep their distance from the anchors, which are shares of the parent's size. The object's origin lies at
/// the pivot, the middle unless told otherwise; its position follows from the layout, while rotation and scale are the
/// object's own. An object that is moved directly (`Tweens::MoveLocal`, `SetPosition`) takes its anchored position along.
class UiRect : public Component {
 public:
  Vec2 AnchorMin() const { Fold(); return anchorMin; }
  Vec2 AnchorMax() const { Fold(); return anchorMax; }
  void SetAnchors(Vec2 min, Vec2 max);           // keeps anchored position and size difference
  Vec2 Pivot() const { return pivot; }
  void SetPivot(Vec2 value);                     // it hangs by it from then on
  /// The point by which it hangs, as a share of its size: what its place names, else the pivot. It stays where it is when the size changes.
  Vec2 Hook() const { Fold(); return hook.value_or(pivot); }

  /// The way from the anchors to the hook; from between them, where they are apart.
  Vec2 AnchoredPosition() const;
  void SetAnchoredPosition(Vec2 value);
  /// What is added to the distance of the anchors: the size itself where they are one point.
  Vec2 SizeDelta() const { Fold(); return size; }
  void SetSizeDelta(Vec2 value);
  /// From the lower anchor to the lower left corner, and from the upper anchor to the upper right one.
  Vec2 OffsetMin() const;
  Vec2 OffsetMax() const;
  void SetOffsets(Vec2 min, Vec2 max);

  /// As it is now, also before it was ever drawn.
  virtual Vec2 Size() const;
  float Width() const { return Size().x; }
  float Height() const { return Size().y; }
  void SetSize(Vec2 value);                      // whatever the anchors are
  void SetWidth(float value) { SetSize({value, Size().y}); }
  void SetHeight(float value) { SetSize({Size().x, value}); }

  /// In the object's own space, whose origin is the pivot.
  Rect LocalArea() const;
  /// In the world, which is pixels on overlay canvases: bottom left, top left, top right, bottom right.
  std::array<Vec3, 4> WorldCorners() const;
  Rect WorldBounds() const;
  /// A point of the screen in the object's own space, through the canvas's camera if it has one.
  Vec2 FromScreen(Vec2 pixels) const;
  bool ContainsScreenPoint(Vec2 pixels) const;
  bool HasExtent() const;                        // false when scaled to nothing: no point lies in it

  UiRect* ParentRect() const;                    // null at the top
  UiCanvas* Canvas() const;                      // the outermost; null outside of one

  /// Lays out everything below within this call, for those who must know sizes now.
  void LayoutNow();

  // ---- Over time; as `Tweens`, and they go well with its Scale, Rotate and Fade ----
  Tween MoveTo(Vec2 anchoredPosition, float seconds);

  void Created() override;
  void Enabled() override;
  void Disabled() override;

 protected:
  friend class UiLayoutPass;
  void Fold() const { if (place != UiPlace::Free || margins != std::array<float, 4>{}) const_cast<UiRect*>(this)->FoldAuthored(); }
  void FoldAuthored();                           // turns place and margins into the plain values
  Vec2 AnchorPoint() const;                      // in the parent's space
  void Settle() const;                           // the object and its parents stand where the layout wants them
  virtual void Put();
  void TakeAlong();                              // after the object was moved directly

  static constexpr Vec2 START_SIZE{100, 100};
  UiPlace place = UiPlace::Free;                 // authored, in place of anchors
  Vec2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f};
  Vec2 pivot{0.5f, 0.5f};
  Vec2 anchoredPosition;
  Vec2 size = START_SIZE;
  std::array<float, 4> margins{};                // authored: left, bottom, right, top, along stretched directions

  BOOST_DESCRIBE_CLASS(UiRect, (Component), (), (place, anchorMin, anchorMax, pivot, anchoredPosition, size, margins), ())

 private:
  std::optional<Vec2> hook;
  mutable Ref<UiRect> parentRect;
  mutable const SceneObject* parentObject = nullptr;       // for which parentRect was looked up
  const SceneObject* putParent = nullptr;        // when the object was last given its position:
  Vec2 putAt, putAnchor;
  bool isPut = false;
};
