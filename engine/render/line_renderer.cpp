#include "engine/render/line_renderer.h"
#include "engine/render/bounds.h"
#include "engine/scene/clock.h"

namespace {

constexpr int ROUND_STEPS = 8;             // triangles in the round part of an end or a joint

struct Band {
  std::vector<Vertex> vertices;
  std::vector<uint16_t> indices;

  void Clear() { vertices.clear(); indices.clear(); }
  uint16_t Add(const Vec3& position, uint32_t color) {
    vertices.push_back({position, {}, color});
    return uint16_t(vertices.size() - 1);
  }
  void Triangle(uint16_t a, uint16_t b, uint16_t c) { indices.insert(indices.end(), {a, b, c}); }
};

/// A fan around `middle` from one direction to another, the shorter way or, for ends, half a turn.
void Round(Band& band, const Vec3& middle, float radius, float from, float by, uint32_t color) {
  const uint16_t center = band.Add(middle, color);
  uint16_t before = 0;
  for (int i = 0; i <= ROUND_STEPS; ++i) {
    const float angle = from + by * float(i) / ROUND_STEPS;
    const uint16_t rim = band.Add(middle + Vec3(std::cos(angle) * radius, std::sin(angle) * radius), color);
    if (i) band.Triangle(center, before, rim);
    before = rim;
  }
}

Rect Around(std::span<const Vec3> points, float margin) {
  if (points.empty()) return {};
  Vec2 least = points[0].XY(), most = least;
  for (const Vec3& point : points) {
    least = {std::min(least.x, point.x), std::min(least.y, point.y)};
    most = {std::max(most.x, point.x), std::max(most.y, point.y)};
  }
  return {least.x - margin, least.y - margin, most.x - least.x + 2 * margin, most.y - least.y + 2 * margin};
}

}  // namespace

void DrawBand(Painter& painter, std::span<const Vec3> points, std::span<const float> widths, std::span<const Color> colors, bool closed) {
  static Band band;
  band.Clear();
  const size_t count = points.size(), pieces = closed ? count : count - 1;
  if (count < 2) return;
  // Triangles of half-transparent lines must not overlap: a joint fills only the outer gap between two pieces.
  float lastAngle = 0;
  bool any = false;
  float firstAngle = 0;
  for (size_t i = 0; i < pieces; ++i) {
    const size_t j = (i + 1) % count;
    const Vec3 along = points[j] - points[i];
    if (along.XY().LengthSquared() < 1e-10f) continue;
    const float angle = std::atan2(along.y, along.x);
    const Vec3 side{-std::sin(angle), std::cos(angle)};
    const uint32_t from = colors[i].Packed(), to = colors[j].Packed();
    const uint16_t a = band.Add(points[i] + side * (widths[i] * 0.5f), from), b = band.Add(points[i] - side * (widths[i] * 0.5f), from);
    const uint16_t c = band.Add(points[j] - side * (widths[j] * 0.5f), to), d = band.Add(points[j] + side * (widths[j] * 0.5f), to);
    band.Triangle(a, b, c);
    band.Triangle(a, c, d);

    auto joint = [&](const Vec3& at, float width, float before, float after, uint32_t color) {
      const float turn = DeltaAngle(before * RAD_TO_DEG, after * RAD_TO_DEG) * DEG_TO_RAD;
      if (std::abs(turn) > 0.02f) Round(band, at, width * 0.5f, before + (turn > 0 ? -PI / 2 : PI / 2), turn, color);
    };
    if (any) joint(points[i], widths[i], lastAngle, angle, from);
    else firstAngle = angle;
    if (!any && !closed) Round(band, points[i], widths[i] * 0.5f, angle + PI / 2, PI, from);
    if (i + 1 == pieces && closed) joint(points[j], widths[j], angle, firstAngle, to);
    any = true;
    lastAngle = angle;
    if (band.vertices.size() > 8000) {
      painter.Mesh(nullptr, band.vertices, band.indices);
      band.Clear();
    }
  }
  if (any && !closed) Round(band, points[count - 1], widths[count - 1] * 0.5f, lastAngle - PI / 2, PI, colors[count - 1].Packed());
  painter.Mesh(nullptr, band.vertices, band.indices);
}

// ---- LineRenderer ----

Rect LineRenderer::Bounds() const {
  const Rect local = Around(points, width);
  return inWorld ? local : BoundsOf(local, Object()->World());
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
    const size_t count = closed ? placed.size() - 1 : placed.size();
    widths.assign(count, thick);
    colors.clear();
    for (size_t i = 0; i < count; ++i) colors.push_back(colorAt(lengths[i]));
    return DrawBand(painter, std::span(placed).first(count), widths, colors, closed);
  }
  // Each dash is a band of its own through the corners that it passes.
  size_t corner = 1;
  std::vector<Vec3> piece;
  auto pointAt = [&](float length) {
    while (corner + 1 < placed.size() && lengths[corner] < length) ++corner;
    return Lerp(placed[corner - 1], placed[corner], InverseLerp(lengths[corner - 1], lengths[corner], length));
  };
  for (float start = 0; start < whole; start += dash + gap) {
    const float end = std::min(start + dash, whole);
    piece.assign(1, pointAt(start));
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
  Vec2 least = Position().XY(), most = least;
  for (const Step& step : trace) {
    least = {std::min(least.x, step.position.x), std::min(least.y, step.position.y)};
    most = {std::max(most.x, step.position.x), std::max(most.y, step.position.y)};
  }
  const float margin = std::max(startWidth, endWidth);
  return {least.x - margin, least.y - margin, most.x - least.x + 2 * margin, most.y - least.y + 2 * margin};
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
  if (emitting) add(Position(), Clock::Time());
  if (points.size() > 1) DrawBand(painter, points, widths, colors);
}
