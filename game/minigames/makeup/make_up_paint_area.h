#pragma once
#include "engine/render/paint_surface.h"
#include "game/creatures/skins/make_up_data.h"

/// Make-up that is being painted: it lies on the face unseen, and shows where the player has rubbed. One side of the face
/// after the other is worked on. Points are pixels of the creatures' drawing, from its top left.
class MakeUpPaintArea {
 public:
  explicit MakeUpPaintArea(MakeUpApplyMode mode) : mode(mode) {}
  /// The first picture is the one that counts: the creature shows it while it is painted. Others stand for it while its eyes look
  /// differently, and get the same strokes.
  std::shared_ptr<const Picture> Add(const Picture& makeUp);

  void StartSide(FaceDirection side);
  MakeUpApplyMode Mode() const { return mode; }
  void Stroke(Vec2 from, Vec2 to) { Stroke(from, to, BRUSH); }
  /// One more counts for a kind that fades in.
  void AddSwipe() { ++swipeCount; }
  float Opacity() const;                       // of a kind that fades in
  bool IsDrawn() const;                        // something was painted, on whichever side
  /// Enough of the side is painted, which then shows wholly.
  bool CheckIfAreaIsCompleted();
  /// Since it was last asked, less than a tenth of what was left has been painted.
  bool IsStuck();
  /// Where the side's make-up lies.
  const Rect& Area() const { return area; }
  uint32_t PaintedAt(Vec2 drawing) const;      // of its first picture

 private:
  static constexpr float BRUSH = 120;
  /// Where a picture lies in the drawing.
  struct Place {
    Vec2 corner;
    float scale = 1;                           // its pixels to one of the drawing
    Vec2 Pixels(Vec2 drawing) const { return (drawing - corner) * scale; }
  };
  struct Layer {
    std::unique_ptr<PaintSurface> surface;
    Place place;
  };
  void Stroke(Vec2 from, Vec2 to, float width);
  int CountUnpainted() const;

  MakeUpApplyMode mode;
  std::vector<Layer> layers;
  Image counted;                               // the first one's make-up
  Place countedPlace;
  std::vector<int> visible;                    // its pixels on this side that show anything
  FaceDirection side = FaceDirection::Front;
  Rect area;
  int swipeCount = 0;
  int mostLeft = 0;                            // pixels that may be unpainted at the next question
  bool isAnySideDone = false;
};
