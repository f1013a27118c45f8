/*
 * Gives the value types for points, rotations, transforms, rectangles and colours, and the small
 * functions that blend, wrap and step numbers. A position, a `Quat` and a scale are joined into a
 * `Mat34`, which then carries points and directions from one space into another. Transforms and
 * rotations combine alike: in a * b, b is applied first. The blending functions build on
 * `LerpFree` and `Clamp01`, those for repeating values and angles on `Repeat`. Comparisons with ==
 * are exact, so computed values need a tolerance.
 */
#pragma once
#include <algorithm>
#include <cmath>
#include <cstdint>

/// Space: x right, y up, z away from the viewer. Angles are degrees, counter-clockwise on the screen.

constexpr float PI = 3.14159265358979f;
constexpr float DEG_TO_RAD = PI / 180.0f;
constexpr float RAD_TO_DEG = 180.0f / PI;

struct Vec2 {
  float x = 0, y = 0;

  constexpr Vec2() = default;
  constexpr Vec2(float x, float y) : x(x), y(y) {}
  constexpr Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
  constexpr Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
  constexpr Vec2 operator-() const { return {-x, -y}; }
  constexpr Vec2 operator*(float f) const { return {x * f, y * f}; }
  // Multiplies part by part, as for a scale. `Dot` is the product that gives a single number.
  constexpr Vec2 operator*(Vec2 o) const { return {x * o.x, y * o.y}; }
  constexpr Vec2 operator/(float f) const { return {x / f, y / f}; }
  constexpr Vec2& operator+=(Vec2 o) { x += o.x; y += o.y; return *this; }
  constexpr Vec2& operator-=(Vec2 o) { x -= o.x; y -= o.y; return *this; }
  constexpr Vec2& operator*=(float f) { x *= f; y *= f; return *this; }
  constexpr bool operator==(const Vec2&) const = default;
  constexpr float Dot(Vec2 o) const { return x * o.x + y * o.y; }
  float Length() const { return std::sqrt(x * x + y * y); }
  constexpr float LengthSquared() const { return x * x + y * y; }
  // Too short a vector gives zero instead of a division by almost nothing, so callers get a length
  // of about 1 or exactly 0.
  Vec2 Normalized() const { float l = Length(); return l > 1e-5f ? *this / l : Vec2{}; }
};

struct Vec3 {
  float x = 0, y = 0, z = 0;

  constexpr Vec3() = default;
  constexpr Vec3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
  // Not explicit, so a `Vec2` can be passed where a `Vec3` is wanted and lies at z = 0. The way
  // back drops z and has to be asked for with `XY`.
  constexpr Vec3(Vec2 v, float z = 0) : x(v.x), y(v.y), z(z) {}
  constexpr Vec2 XY() const { return {x, y}; }
  constexpr Vec3 operator+(const Vec3& o) const { return {x + o.x, y + o.y, z + o.z}; }
  constexpr Vec3 operator-(const Vec3& o) const { return {x - o.x, y - o.y, z - o.z}; }
  constexpr Vec3 operator-() const { return {-x, -y, -z}; }
  constexpr Vec3 operator*(float f) const { return {x * f, y * f, z * f}; }
  constexpr Vec3 operator*(const Vec3& o) const { return {x * o.x, y * o.y, z * o.z}; }
  constexpr Vec3 operator/(float f) const { return {x / f, y / f, z / f}; }
  constexpr Vec3& operator+=(const Vec3& o) { x += o.x; y += o.y; z += o.z; return *this; }
  constexpr Vec3& operator-=(const Vec3& o) { x -= o.x; y -= o.y; z -= o.z; return *this; }
  constexpr Vec3& operator*=(float f) { x *= f; y *= f; z *= f; return *this; }
  constexpr bool operator==(const Vec3&) const = default;
  constexpr float Dot(const Vec3& o) const { return x * o.x + y * o.y + z * o.z; }
  // The order matters: swapping the two flips the sign. Right (1, 0, 0) cross up (0, 1, 0) gives
  // (0, 0, 1).
  constexpr Vec3 Cross(const Vec3& o) const { return {y * o.z - z * o.y, z * o.x - x * o.z, x * o.y - y * o.x}; }
  float Length() const { return std::sqrt(LengthSquared()); }
  constexpr float LengthSquared() const { return x * x + y * y + z * z; }
  Vec3 Normalized() const { float l = Length(); return l > 1e-5f ? *this / l : Vec3{}; }
};

inline float Distance(Vec2 a, Vec2 b) { return (a - b).Length(); }
inline float Distance(const Vec3& a, const Vec3& b) { return (a - b).Length(); }

/// A rotation in space. Most things only turn in the picture's plane: see `FromAngle` and `Angle`.
struct Quat {
  // The default is no rotation. The length has to stay 1: `Inverse` and the product with a vector
  // don't normalize.
  float x = 0, y = 0, z = 0, w = 1;

  static Quat FromAngle(float degrees);                       // about z, counter-clockwise on the screen
  static Quat FromAxis(const Vec3& axis, float degrees);
  static Quat FromEuler(const Vec3& degrees);                 // z first, then x, then y
  Vec3 Euler() const;                                         // 0 to 360 each
  // Works out all three angles to return one. When the rotation looks straight up or down this is
  // 0, as `Euler` then gives the whole turn to y.
  float Angle() const { return Euler().z; }                   // about z, 0 to 360
  // Flipping the axis undoes the turn, but only at unit length; otherwise the result would also
  // need dividing by the squared length.
  Quat Inverse() const { return {-x, -y, -z, w}; }
  Quat operator*(const Quat& o) const;
  Vec3 operator*(const Vec3& v) const;
  // Compares the four numbers. A quaternion and its negative turn things alike yet count as
  // different here.
  bool operator==(const Quat&) const = default;
  static Quat Slerp(const Quat& a, const Quat& b, float t);
};

/// An affine transform: three axes and an origin.
struct Mat34 {
  // The default changes nothing. Each axis is where the unit step along it ends up, so scale is
  // the axis's length.
  Vec3 x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1}, origin;

  static Mat34 From(const Vec3& position, const Quat& rotation, const Vec3& scale);
  Vec3 Point(const Vec3& p) const { return x * p.x + y * p.y + z * p.z + origin; }
  // Leaves out the origin: a direction or an offset turns and scales but doesn't move.
  Vec3 Direction(const Vec3& d) const { return x * d.x + y * d.y + z * d.z; }
  // Sends the axes and origin of `o` through this transform, so (a * b).Point(p) equals
  // a.Point(b.Point(p)) but for rounding. With a parent on the left and a child on the right, this
  // gives the child's place in the parent's space.
  Mat34 operator*(const Mat34& o) const { return {Direction(o.x), Direction(o.y), Direction(o.z), Point(o.origin)}; }
  Mat34 Inverse() const;
};

/// An axis-aligned rectangle by its lower left corner and size.
struct Rect {
  float x = 0, y = 0, width = 0, height = 0;

  constexpr float Right() const { return x + width; }
  constexpr float Top() const { return y + height; }
  constexpr Vec2 Min() const { return {x, y}; }
  constexpr Vec2 Max() const { return {x + width, y + height}; }
  constexpr Vec2 Size() const { return {width, height}; }
  constexpr Vec2 Center() const { return {x + width / 2, y + height / 2}; }
  // The left and lower edges belong to the rectangle, the right and upper ones don't. A point on
  // the border between two neighbours is thus in one of them only, and a rectangle without width
  // or height contains nothing.
  constexpr bool Contains(Vec2 p) const { return p.x >= x && p.x < x + width && p.y >= y && p.y < y + height; }
  // Touching isn't overlapping: with x from 0 to 10 and from 10 to 20, the test 10 < 10 fails.
  constexpr bool Overlaps(const Rect& o) const { return o.x < Right() && x < o.Right() && o.y < Top() && y < o.Top(); }
  constexpr bool operator==(const Rect&) const = default;
};

/// sRGB, blended as stored, not premultiplied. Authored as "#rrggbb" or "#rrggbbaa".
struct Color {
  // The default is opaque white, which changes nothing when colours are multiplied.
  float r = 1, g = 1, b = 1, a = 1;

  constexpr Color() = default;
  constexpr Color(float r, float g, float b, float a = 1) : r(r), g(g), b(b), a(a) {}
  constexpr bool operator==(const Color&) const = default;
  constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
  constexpr Color operator*(const Color& o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
  uint32_t Packed() const {   // r in the lowest byte
    // Clamps first, as a part beyond 0..1 would spill into its neighbour's bits. The added 0.5
    // rounds to the nearest step: 0.5 becomes 127.5 + 0.5 = 128.
    auto byte = [](float f) { return uint32_t(std::clamp(f, 0.0f, 1.0f) * 255.0f + 0.5f); };
    return byte(r) | byte(g) << 8 | byte(b) << 16 | byte(a) << 24;
  }
  // Only declared here, since `Color` is still incomplete inside its own braces. The values follow
  // right after the struct.
  static const Color WHITE, BLACK, CLEAR;
};
inline constexpr Color Color::WHITE{1, 1, 1, 1};
inline constexpr Color Color::BLACK{0, 0, 0, 1};
inline constexpr Color Color::CLEAR{0, 0, 0, 0};

// ---- Blending values. `Lerp` clamps t to 0..1, `LerpFree` doesn't. ----

inline float Clamp01(float t) { return std::clamp(t, 0.0f, 1.0f); }
// A t outside 0..1 goes on past the ends: from 10 to 20 with t = 1.5 gives 25.
inline float LerpFree(float a, float b, float t) { return a + (b - a) * t; }
inline float Lerp(float a, float b, float t) { return LerpFree(a, b, Clamp01(t)); }
inline Vec2 Lerp(Vec2 a, Vec2 b, float t) { return a + (b - a) * Clamp01(t); }
inline Vec3 Lerp(const Vec3& a, const Vec3& b, float t) { return a + (b - a) * Clamp01(t); }
inline Vec3 LerpFree(const Vec3& a, const Vec3& b, float t) { return a + (b - a) * t; }
inline Color Lerp(const Color& a, const Color& b, float t) {
  t = Clamp01(t);
  return {LerpFree(a.r, b.r, t), LerpFree(a.g, b.g, t), LerpFree(a.b, b.b, t), LerpFree(a.a, b.a, t)};
}
/// Where `value` lies between a and b, 0..1.
inline float InverseLerp(float a, float b, float value) { return a == b ? 0.0f : Clamp01((value - a) / (b - a)); }
// The floor makes negative values wrap upward: Repeat(-30, 360) is -30 + 360 = 330. The clamp
// catches rounding at the edges, so `length` itself can come back. `length` must be above 0.
inline float Repeat(float t, float length) { return std::clamp(t - std::floor(t / length) * length, 0.0f, length); }
// Runs up to `length` and back down: for t = 3 and length 2, Repeat(3, 4) is 3, and 2 - |3 - 2|
// gives 1.
inline float PingPong(float t, float length) { return length - std::abs(Repeat(t, length * 2) - length); }
/// The shorter way from one angle to another, -180..180.
inline float DeltaAngle(float from, float to) { float d = Repeat(to - from, 360.0f); return d > 180.0f ? d - 360.0f : d; }
// Returns `to` itself once it is within one step, so callers can test for arrival with ==. The
// direction comes from the difference alone; the sign of `step` is ignored there.
inline float MoveTowards(float from, float to, float step) {
  return std::abs(to - from) <= step ? to : from + std::copysign(step, to - from);
}
/// 1 for zero and above, else -1.
inline float Sign(float f) { return f >= 0 ? 1.0f : -1.0f; }

/// Critically damped: follows `target` without overshoot, arriving after about `smoothTime` seconds.
/// The caller keeps `velocity` between calls. Compare with the target by a tolerance of about 1e-5.
float SmoothDamp(float current, float target, float& velocity, float smoothTime, float deltaTime, float maxSpeed = INFINITY);
Vec2 SmoothDamp(Vec2 current, Vec2 target, Vec2& velocity, float smoothTime, float deltaTime, float maxSpeed = INFINITY);
// `velocity` is both read and written. Start it at zero, and keep one for each value that is
// followed.
Vec3 SmoothDamp(const Vec3& current, const Vec3& target, Vec3& velocity, float smoothTime, float deltaTime, float maxSpeed = INFINITY);
float SmoothDampAngle(float current, float target, float& velocity, float smoothTime, float deltaTime, float maxSpeed = INFINITY);
