#pragma once
#include <vector>
#include "engine/render/drawable.h"
#include "engine/render/gradient.h"

/// Draws a band along `points`, with round joins and ends. For lines, trails and ropes.
void DrawBand(Painter& painter, std::span<const Vec3> worldPoints, std::span<const float> widths, std::span<const Color> colors, bool closed = false);

/// A line through points, in its object's space or in the world's.
class LineRenderer : public Drawable {
 public:
  void Draw(Painter& painter) override;
  Rect Bounds() const override;

  std::vector<Vec3> points;
  float width = 0.1f;          // units
  Color endColor;              // multiplied by `color`, like the start, which is white
  float dash = 0, gap = 0;     // units; 0: unbroken
  bool closed = false;
  bool inWorld = false;        // the points don't move with the object

  BOOST_DESCRIBE_CLASS(LineRenderer, (Drawable), (points, width, endColor, dash, gap, closed, inWorld), (), ())
};

/// A band that follows its object through the world and fades behind it.
class TrailRenderer : public Drawable {
 public:
  void Enabled() override;
  void LateStep() override;
  void Draw(Painter& painter) override;
  Rect Bounds() const override;
  void Clear() { trace.clear(); }

  float seconds = 0.5f;        // how long the trail stays
  float startWidth = 0.3f, endWidth = 0;
  Color startColor, endColor = Color{1, 1, 1, 0};
  bool emitting = true;

  BOOST_DESCRIBE_CLASS(TrailRenderer, (Drawable), (seconds, startWidth, endWidth, startColor, endColor, emitting), (), ())

 private:
  struct Step {
    Vec3 position;
    double time;
  };
  std::vector<Step> trace;     // oldest first
};
