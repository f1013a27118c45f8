#pragma once
#include "engine/render/paint_surface.h"
#include "game/creatures/skins/make_up_data.h"

/// Make-up that is being painted: it lies on the face unseen, and shows where the player has rubbed. One side of the face
/// after the other is worked on. Points are pixels of the creatures' drawing, from its top left.
class MakeUpPaintArea {
 public:
  explicit MakeUpPaintArea(MakeUpApplyMode mode) : mode(mode) {}
  /// The first picture is the one that counts; others stand for it while the eyes are closed or smile, and get the same strokes.
  std::shared_ptr<const Picture> Add(Image makeUp);

  void StartSide(FaceDirection side);
  MakeUpApplyMode Mode() const { return mode; }
  void Stroke(Vec2 from, Vec2 to);
  /// One more counts for a kind that fades in.
  void AddSwipe() { ++swipeCount; }
  float Opacity() const;                       // of a kind that fades in
  bool IsDrawn() const;                        // something was painted, on whichever side
  /// Enough of the side is painted, which then shows wholly.
  bool CheckIfAreaIsCompleted();
  /// Where the side's make-up lies.
  const Rect& Area() const { return area; }
  uint32_t PaintedAt(int x, int y) const { return surfaces.front()->Pixels().At(x, y); }     // a pixel of its first picture

 private:
  float PixelsPerDrawing() const;
  int CountUnpainted() const;

  MakeUpApplyMode mode;
  std::vector<std::unique_ptr<PaintSurface>> surfaces;
  Image counted;                               // the first one's make-up
  std::vector<int> visible;                    // its pixels on this side that show anything
  FaceDirection side = FaceDirection::Front;
  Rect area;
  int swipeCount = 0;
  bool isAnySideDone = false;
};
