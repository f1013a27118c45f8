/*
 * Builds rotations from angles, combines and blends them, turns them with a position and a scale
 * into transforms, and moves values smoothly toward a target. Angles come in as degrees and become
 * quaternions of unit length, which the product, the blend and `Mat34::From` count on. `Euler`
 * undoes `FromEuler` by the same order of axes. The `SmoothDamp` forms for fewer dimensions and
 * for angles all end in the one for `Vec3`. Nothing is kept here between calls: the caller's
 * `velocity` carries the motion on.
 */
#include "engine/base/math.h"

Quat Quat::FromAngle(float degrees) {
  float half = degrees * DEG_TO_RAD * 0.5f;
  return {0, 0, std::sin(half), std::cos(half)};
}

// The axis may have any length. One of 1e-5 or shorter normalizes to zero, which leaves only w and
// so turns no vector.
Quat Quat::FromAxis(const Vec3& axis, float degrees) {
  Vec3 a = axis.Normalized() * std::sin(degrees * DEG_TO_RAD * 0.5f);
  return {a.x, a.y, a.z, std::cos(degrees * DEG_TO_RAD * 0.5f)};
}

// Products apply from right to left, so z turns first and y last. `Euler` relies on this order.
Quat Quat::FromEuler(const Vec3& degrees) {
  return FromAxis({0, 1, 0}, degrees.y) * FromAxis({1, 0, 0}, degrees.x) * FromAngle(degrees.z);
}

Vec3 Quat::Euler() const {
  auto wrap = [](float radians) {
    float degrees = radians * RAD_TO_DEG;
    if (degrees < 0) degrees += 360.0f;
    // A tiny negative angle plus 360 rounds to 360 itself, which has to read as 0.
    return degrees >= 360.0f ? 0.0f : degrees;
  };
  float sinX = 2 * (w * x - y * z);
  // This branch also keeps `asin` from a value that rounding took past 1, for which it would give
  // NaN.
  if (std::abs(sinX) > 0.999999f) {       // looking straight up or down: y and z turn about the same line, y takes it all
    return {wrap(std::copysign(PI / 2, sinX)), wrap(std::atan2(2 * (w * y - x * z), 1 - 2 * (y * y + z * z))), 0};
  }
  return {wrap(std::asin(sinX)), wrap(std::atan2(2 * (x * z + w * y), 1 - 2 * (x * x + y * y))),
          wrap(std::atan2(2 * (x * y + w * z), 1 - 2 * (x * x + z * z)))};
}

Quat Quat::operator*(const Quat& o) const {
  return {w * o.x + x * o.w + y * o.z - z * o.y, w * o.y + y * o.w + z * o.x - x * o.z,
          w * o.z + z * o.w + x * o.y - y * o.x, w * o.w - x * o.x - y * o.y - z * o.z};
}

// Gives the same as q * v * inverse(q) with two cross products. Holds only for a quaternion of
// unit length.
Vec3 Quat::operator*(const Vec3& v) const {
  Vec3 axis{x, y, z};
  Vec3 t = axis.Cross(v) * 2;
  return v + t * w + axis.Cross(t);
}

Quat Quat::Slerp(const Quat& a, const Quat& b, float t) {
  t = Clamp01(t);
  float cosine = a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;
  // A quaternion and its negative are the same rotation, so b may be flipped to get the smaller
  // angle.
  float side = cosine < 0 ? -1.0f : 1.0f;           // the shorter way round
  cosine *= side;
  float shareA = 1 - t, shareB = t;
  // Nearer than this the sine comes close to 0 and the division would fail. Plain shares are then
  // close enough, and the scaling below restores unit length.
  if (cosine < 0.9995f) {
    float angle = std::acos(cosine), sine = std::sin(angle);
    shareA = std::sin((1 - t) * angle) / sine;
    shareB = std::sin(t * angle) / sine;
  }
  shareB *= side;
  Quat q{a.x * shareA + b.x * shareB, a.y * shareA + b.y * shareB, a.z * shareA + b.z * shareB, a.w * shareA + b.w * shareB};
  float scale = 1 / std::sqrt(q.x * q.x + q.y * q.y + q.z * q.z + q.w * q.w);
  return {q.x * scale, q.y * scale, q.z * scale, q.w * scale};
}

// Each axis is a column of the rotation matrix times its own scale, so scaling comes first, then
// turning, then moving.
Mat34 Mat34::From(const Vec3& position, const Quat& q, const Vec3& scale) {
  float xx = q.x * q.x, yy = q.y * q.y, zz = q.z * q.z;
  float xy = q.x * q.y, xz = q.x * q.z, yz = q.y * q.z, wx = q.w * q.x, wy = q.w * q.y, wz = q.w * q.z;
  return {Vec3(1 - 2 * (yy + zz), 2 * (xy + wz), 2 * (xz - wy)) * scale.x,
          Vec3(2 * (xy - wz), 1 - 2 * (xx + zz), 2 * (yz + wx)) * scale.y,
          Vec3(2 * (xz + wy), 2 * (yz - wx), 1 - 2 * (xx + yy)) * scale.z, position};
}

Mat34 Mat34::Inverse() const {
  Vec3 yz = y.Cross(z), zx = z.Cross(x), xy = x.Cross(y);
  float volume = x.Dot(yz);
  if (volume == 0) return {{}, {}, {}, {}};         // something scaled to nothing: every point is its middle
  float f = 1 / volume;
  Mat34 inverse{Vec3(yz.x, zx.x, xy.x) * f, Vec3(yz.y, zx.y, xy.y) * f, Vec3(yz.z, zx.z, xy.z) * f, {}};
  // Needs the inverted axes to be in place: the old origin, sent through them, must land on zero.
  inverse.origin = -inverse.Direction(origin);
  return inverse;
}

// A step from 0 toward 10, at rest, with smoothTime 1 and deltaTime 0.1: omega is 2, decay about
// 0.819, change -2. That returns about 0.17 and leaves a velocity of about 3.28.
Vec3 SmoothDamp(const Vec3& current, const Vec3& target, Vec3& velocity, float smoothTime, float deltaTime, float maxSpeed) {
  smoothTime = std::max(smoothTime, 0.0001f);
  float omega = 2 / smoothTime, x = omega * deltaTime;
  // Approximates exp(-x) and stays between 0 and 1 for long frames too, so a slow frame can't make
  // the motion explode.
  float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
  Vec3 away = current - target;
  float distance = away.Length(), furthest = maxSpeed * smoothTime;
  // Caps the speed by pulling the target closer. From here on `current - away` is that nearer
  // target, while the check for passing below uses the real one.
  if (distance > furthest) away = away * (furthest / distance);
  Vec3 change = (velocity + away * omega) * deltaTime;
  velocity = (velocity - change * omega) * decay;
  Vec3 next = current - away + (away + change) * decay;
  if ((target - current).Dot(next - target) > 0) {  // went past it
    velocity = {};
    return target;
  }
  return next;
}

// Going through `Vec3` makes `maxSpeed` limit the length of the motion, not each axis by itself.
Vec2 SmoothDamp(Vec2 current, Vec2 target, Vec2& velocity, float smoothTime, float deltaTime, float maxSpeed) {
  Vec3 v = velocity;
  Vec3 next = SmoothDamp(Vec3(current), Vec3(target), v, smoothTime, deltaTime, maxSpeed);
  velocity = v.XY();
  return next.XY();
}

float SmoothDamp(float current, float target, float& velocity, float smoothTime, float deltaTime, float maxSpeed) {
  Vec3 v{velocity, 0};
  float next = SmoothDamp(Vec3(current, 0), Vec3(target, 0), v, smoothTime, deltaTime, maxSpeed).x;
  velocity = v.x;
  return next;
}

// Aims at the target's nearest equal angle: from 350 to 10 it heads for 370. The result can
// therefore leave 0..360.
float SmoothDampAngle(float current, float target, float& velocity, float smoothTime, float deltaTime, float maxSpeed) {
  return SmoothDamp(current, current + DeltaAngle(current, target), velocity, smoothTime, deltaTime, maxSpeed);
}
