/*
 * Builds soft-edged bands of triangles for lines and trails. DrawBand drops coinciding points and
 * walks the rest: each stop adds cuts across the line to a Band, joins them to the cut before and
 * adds round parts at ends and joints. The mesh goes to the painter when it grows large and at the
 * end. LineRenderer passes its placed points whole or dash by dash; TrailRenderer records
 * positions in LateStep and passes them with width and colour by age. The working buffers are
 * static and shared between calls, so drawing must stay on one thread.
 */
#include "engine/render/line_renderer.h"
#include "engine/base/extent.h"
#include "engine/render/bounds.h"
#include "engine/scene/clock.h"

namespace {

constexpr int ROUND_STEPS = 10;            // pieces of half a turn

/// Triangles along a line. They touch but never overlap, so that clear lines are even, and fade out over one pixel.
class Band {
 public:
  /// A cut through the line: its outermost points are clear.
  struct Cut {
    uint16_t leftRim, left, right, rightRim;
  };
  void Begin(float pixel) {
    vertices.clear();
    indices.clear();
    soft = pixel * 0.5f;
  }
  uint16_t Add(const Vec3& position, uint32_t color) {
    vertices.push_back({position, {}, color});
    return uint16_t(vertices.size() - 1);
  }
  /// `left` and `right` lead from the middle to the edges of a line of width 2.
  Cut Across(const Vec3& middle, Vec2 left, Vec2 right, float half, uint32_t color) {
    // Only the alpha byte is cleared; the rim keeps the line's colour, so the edge fades without
    // changing its hue.
    const uint32_t clear = color & 0xffffff;
    const float core = std::max(half - soft, 0.0f), rim = half + soft;
    return {Add(middle + Vec3(left * rim), clear), Add(middle + Vec3(left * core), color),
            Add(middle + Vec3(right * core), color), Add(middle + Vec3(right * rim), clear)};
  }
  void Join(const Cut& a, const Cut& b) {
    Quad(a.leftRim, a.left, b.left, b.leftRim);
    Quad(a.left, a.right, b.right, b.left);
    Quad(a.right, a.rightRim, b.rightRim, b.right);
  }
  /// A fan from `corner` over the edge of a circle, from one angle on.
  void Round(uint16_t corner, const Vec3& middle, float half, float from, float by, uint32_t color) {
    // A quarter turn takes 5 steps. At least one is needed, as the angle below is divided by their
    // number.
    const int steps = std::max(1, int(std::ceil(std::abs(by) / PI * ROUND_STEPS)));
    const float core = std::max(half - soft, 0.0f), rim = half + soft;
    uint16_t lastCore = 0, lastRim = 0;
    for (int i = 0; i <= steps; ++i) {
      const float angle = from + by * float(i) / float(steps);
      const Vec3 out{std::cos(angle), std::sin(angle)};
      const uint16_t nextCore = Add(middle + out * core, color), nextRim = Add(middle + out * rim, color & 0xffffff);
      if (i) {
        indices.insert(indices.end(), {corner, lastCore, nextCore});
        Quad(lastCore, lastRim, nextRim, nextCore);
      }
      lastCore = nextCore;
      lastRim = nextRim;
    }
  }
  // Asked once per joint, which adds a few dozen vertices at most, so the 16-bit indices stay far
  // from their limit.
  bool IsFull() const { return vertices.size() > 8000; }
  void Draw(Painter& painter) const { painter.Mesh(nullptr, vertices, indices); }

 private:
  void Quad(uint16_t a, uint16_t b, uint16_t c, uint16_t d) { indices.insert(indices.end(), {a, b, c, a, c, d}); }
  std::vector<Vertex> vertices;
  std::vector<uint16_t> indices;
  float soft = 0;
};

Vec2 Normal(float angle) { return {-std::sin(angle), std::cos(angle)}; }

}  // namespace

// `widths` and `colors` are read by the index of the original point, so both must be as long as
// `points`, even where points get dropped.
void DrawBand(Painter& painter, std::span<const Vec3> points, std::span<const float> widths, std::span<const Color> colors, bool closed) {
  static Band band;
  static std::vector<uint32_t> stops;      // the points without those that lie on the one before
  stops.clear();
  // Points within 0.0001 units of the last kept one are left out, since a piece without length has
  // no direction. Depth doesn't count here.
  for (uint32_t i = 0; i < points.size(); ++i)
    if (stops.empty() || (points[i] - points[stops.back()]).XY().LengthSquared() > 1e-8f) stops.push_back(i);
  if (closed && stops.size() > 1 && (points[stops.front()] - points[stops.back()]).XY().LengthSquared() <= 1e-8f) stops.pop_back();
  const size_t count = stops.size();
  if (count < 2) return;
  closed = closed && count > 2;
  auto point = [&](size_t i) { return points[stops[i % count]]; };
  auto along = [&](size_t i) { return (point(i + 1) - point(i)).XY(); };
  auto angleOf = [&](size_t i) { const Vec2 d = along(i); return std::atan2(d.y, d.x); };

  const float pixel = 1 / std::max(painter.PixelsPerUnit(), 1e-6f);
  band.Begin(pixel);
  Band::Cut last{};
  // A closed line visits its first stop twice: the first visit makes the round part, the extra one
  // joins the last piece to it.
  for (size_t i = 0; i < count + (closed ? 1 : 0); ++i) {
    const uint32_t stop = stops[i % count], color = colors[stop].Packed();
    const Vec3 at = points[stop];
    const float half = widths[stop] * 0.5f;
    const bool end = !closed && i + 1 == count;
    if ((i == 0 && !closed) || end) {
      const float angle = angleOf(end ? i - 1 : i);
      const Band::Cut cut = band.Across(at, Normal(angle), -Normal(angle), half, color);
      if (end) band.Join(last, cut);
      // For a line to the right, the start's half circle runs from 90 to 270 degrees and the end's
      // from -90 to 90, both away from the line.
      band.Round(band.Add(at, color), at, half, angle + (end ? -PI / 2 : PI / 2), PI, color);
      last = cut;
      continue;
    }
    // A joint: the pieces share the point on the inner side; outside, a round part closes the gap.
    const size_t before = (i + count - 1) % count;
    const float in = angleOf(before), turn = DeltaAngle(in * RAD_TO_DEG, angleOf(i) * RAD_TO_DEG) * DEG_TO_RAD;
    const float reach = half * std::abs(std::tan(turn / 2));
    // The inner edges meet `reach` away from the joint along each piece: 0.5 for a right angle and
    // a half width of 0.5. If a neighbouring piece is shorter than that, the shared point would
    // lie beyond it, so the plain half-way normal is used.
    const bool shares = reach < std::min(along(before).Length(), along(i).Length());
    const Vec2 middle = Normal(in + turn / 2) * (shares ? 1 / std::cos(turn / 2) : 1);
    const Vec2 normalIn = Normal(in), normalOut = Normal(in + turn);
    const bool left = turn > 0;
    // Both cuts have the same inner point and differ on the outer side, where each stands square
    // to its own piece.
    const Band::Cut arriving = band.Across(at, left ? middle : normalIn, left ? -normalIn : -middle, half, color);
    const Band::Cut leaving = band.Across(at, left ? middle : normalOut, left ? -normalOut : -middle, half, color);
    if (i) band.Join(last, arriving);
    // The fan starts at the inner point and sweeps the outer edge from the arriving normal to the
    // leaving one.
    if (i < count) band.Round(left ? arriving.left : arriving.right, at, half, in + (left ? -PI / 2 : PI / 2), turn, color);
    last = leaving;
    if (band.IsFull()) {
      band.Draw(painter);
      band.Begin(pixel);
      // Begin has cleared the vertices that `leaving` points to, so the same cut is added again
      // for the next piece.
      last = band.Across(at, left ? middle : normalOut, left ? -normalOut : -middle, half, color);
    }
  }
  band.Draw(painter);
}

// ---- LineRenderer ----

Rect LineRenderer::Bounds() const {
  Extent extent;
  for (const Vec3& point : points) extent.Add(point.XY());
  return inWorld ? extent.Area(width) : BoundsOf(extent.Area(width), Object()->World());
}

void LineRenderer::Draw(Painter& painter) {
  if (points.size() < 2 || width <= 0) return;
  static std::vector<Vec3> placed;
  static std::vector<float> lengths, widths;
  static std::vector<Color> colors;
  placed.clear();
  lengths.assign(1, 0);
  for (const Vec3& point : points) placed.push_back(inWorld ? point : Object()->ToWorld(point));
  if (closed) placed.push_back(placed.front());
  for (size_t i = 1; i < placed.size(); ++i) lengths.push_back(lengths.back() + Distance(placed[i], placed[i - 1]));
  const float whole = std::max(lengths.back(), 1e-6f), thick = inWorld ? width : width * std::abs(Object()->Scale().y);
  auto colorAt = [&](float length) { return color * Lerp(Color::WHITE, endColor, length / whole); };

  if (dash <= 0 || gap <= 0) {
    // The repeated first point was needed for the length of the closing piece; DrawBand closes the
    // line by itself, so it is left out here.
    const size_t count = closed ? placed.size() - 1 : placed.size();
    widths.assign(count, thick);
    colors.clear();
    for (size_t i = 0; i < count; ++i) colors.push_back(colorAt(lengths[i]));
    return DrawBand(painter, std::span(placed).first(count), widths, colors, closed);
  }
  // Each dash is a band of its own through the corners that it passes.
  size_t corner = 1;
  static std::vector<Vec3> piece;
  // `corner` moves forward only, so lengths must be asked for in rising order, across all dashes.
  auto pointAt = [&](float length) {
    while (corner + 1 < placed.size() && lengths[corner] < length) ++corner;
    return Lerp(placed[corner - 1], placed[corner], InverseLerp(lengths[corner - 1], lengths[corner], length));
  };
  // With dash 0.3 and gap 0.2 on a length of 1.2, dashes cover 0 to 0.3, 0.5 to 0.8 and 1 to 1.2.
  // Round ends reach half the width into each gap.
  for (float start = 0; start < whole; start += dash + gap) {
    const float end = std::min(start + dash, whole);
    piece.assign(1, pointAt(start));
    // `corner` must be read before pointAt(end) moves it on. Corners exactly at the start or end
    // are skipped, as those points are added anyway.
    for (size_t i = corner; i < placed.size() && lengths[i] < end; ++i)
      if (lengths[i] > start) piece.push_back(placed[i]);
    piece.push_back(pointAt(end));
    widths.assign(piece.size(), thick);
    colors.assign(piece.size(), colorAt(start));
    DrawBand(painter, piece, widths, colors);
  }
}

// ---- TrailRenderer ----

void TrailRenderer::Enabled() {
  Drawable::Enabled();
  // Otherwise a band would stretch from where the object was before it was disabled.
  trace.clear();
}

void TrailRenderer::LateStep() {
  const double now = Clock::Time();
  size_t old = 0;
  while (old < trace.size() && trace[old].time < now - seconds) ++old;
  trace.erase(trace.begin(), trace.begin() + old);
  const float least = std::max(startWidth, endWidth) * 0.2f;           // nearer points would only cost
  if (emitting && (trace.empty() || Distance(trace.back().position, Position()) > least)) trace.push_back({Position(), now});
}

Rect TrailRenderer::Bounds() const {
  Extent extent;
  extent.Add(Position().XY());
  for (const Step& step : trace) extent.Add(step.position.XY());
  return extent.Area(std::max(startWidth, endWidth));
}

void TrailRenderer::Draw(Painter& painter) {
  static std::vector<Vec3> points;
  static std::vector<float> widths;
  static std::vector<Color> colors;
  points.clear();
  widths.clear();
  colors.clear();
  auto add = [&](const Vec3& position, double time) {
    const float age = Clamp01(float(Clock::Time() - time) / std::max(seconds, 1e-3f));
    points.push_back(position);
    widths.push_back(LerpFree(startWidth, endWidth, age));
    colors.push_back(color * Lerp(startColor, endColor, age));
  };
  for (const Step& step : trace) add(step.position, step.time);
  // The newest recorded step can lag behind the object, so its present position closes the band.
  // Without emitting, the rest stays behind and runs out.
  if (emitting) add(Position(), Clock::Time());
  if (points.size() > 1) DrawBand(painter, points, widths, colors);
}
