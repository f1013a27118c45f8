/*
 * Picks the camera to use and turns places in the world into places on the screen and back.
 * Cameras join a shared list when created and leave it when destroyed. CameraProjection makes one
 * set of factors from a camera's pose, which ToViewport applies and ToScreen scales to pixels;
 * ToWorld goes the other way, along a ray to a plane of given z.
 */
#include "engine/render/camera.h"
#include "engine/render/camera_projection.h"

namespace {

std::vector<Camera*>& Cameras() {
  // Never destroyed, so a camera that ends late in the shutdown can still take itself out.
  static std::vector<Camera*>& cameras = *new std::vector<Camera*>;
  return cameras;
}

/// The camera's own axes: its object's place and rotation, whatever its scale.
Mat34 Pose(const Camera& camera) {
  const SceneObject& object = *camera.Object();
  return Mat34::From(object.World().origin, object.Rotation(), {1, 1, 1});
}

/// Half of what is seen from bottom to top, one unit before a perspective camera.
float Slope(const Camera& camera) { return std::tan(camera.fieldOfView * 0.5f * DEG_TO_RAD); }

}  // namespace

const std::vector<Camera*>& Camera::All() { return Cameras(); }

Camera* Camera::Main() {
  Camera* first = nullptr;
  for (Camera* camera : Cameras()) {
    if (!camera->IsActiveAndEnabled() || camera->IsEnding()) continue;
    if (camera->Object()->tag == "MainCamera") return camera;
    if (!first) first = camera;
  }
  return first;
}

void Camera::Created() { Cameras().push_back(this); }
void Camera::Destroyed() { std::erase(Cameras(), this); }

float Camera::Aspect() const { return Screen::Aspect(); }

Projection CameraProjection(const Camera& camera) {
  const Mat34 toCamera = Pose(camera).Inverse();
  // The columns of the inverse are the world's axes as the camera sees them; its rows, gathered
  // here, give camera coordinates by a dot product.
  const Vec3 right{toCamera.x.x, toCamera.y.x, toCamera.z.x};
  const Vec3 up{toCamera.x.y, toCamera.y.y, toCamera.z.y};
  const Vec3 ahead{toCamera.x.z, toCamera.y.z, toCamera.z.z};
  const bool perspective = camera.fieldOfView > 0;
  // The edge of the view must come out as 1: a size of 5 gives the factor 0.2, and 5 units up give
  // 1. The lower limit avoids a division by zero.
  const float vertical = 1 / std::max(perspective ? Slope(camera) : camera.orthographicSize, 1e-6f);
  const float horizontal = vertical / camera.Aspect();
  Projection projection;
  projection.x = right * horizontal;
  projection.x0 = toCamera.origin.x * horizontal;
  projection.y = up * vertical;
  projection.y0 = toCamera.origin.y * vertical;
  if (perspective) {
    projection.w = ahead;
    projection.w0 = toCamera.origin.z;
  }
  return projection;
}

Vec2 Camera::ToViewport(const Vec3& world) const {
  const Projection projection = CameraProjection(*this);
  const float w = projection.w.Dot(world) + projection.w0;
  // Brings -1..1 to 0..1 together with the 0.5 added below. Where w is almost 0 there is nothing
  // to divide by, and the middle is returned.
  const float scale = std::abs(w) > 1e-6f ? 0.5f / w : 0;
  return {(projection.x.Dot(world) + projection.x0) * scale + 0.5f, (projection.y.Dot(world) + projection.y0) * scale + 0.5f};
}

Vec2 Camera::ToScreen(const Vec3& world) const { return ToViewport(world) * Vec2{float(Screen::Width()), float(Screen::Height())}; }

Vec3 Camera::FromViewport(Vec2 share, float worldZ) const {
  return ToWorld(share * Vec2{float(Screen::Width()), float(Screen::Height())}, worldZ);
}

Vec3 Camera::ToWorld(Vec2 screen, float worldZ) const {
  const float x = (screen.x / float(Screen::Width()) * 2 - 1) * Aspect(), y = screen.y / float(Screen::Height()) * 2 - 1;
  const Mat34 pose = Pose(*this);
  const bool perspective = fieldOfView > 0;
  const Vec3 start = perspective ? pose.origin : pose.Point({x * orthographicSize, y * orthographicSize});
  const Vec3 direction = perspective ? pose.Direction({x * Slope(*this), y * Slope(*this), 1}) : pose.z;
  // A ray that runs along the plane never meets it; the x and y of its start are then the answer.
  const float distance = std::abs(direction.z) > 1e-6f ? (worldZ - start.z) / direction.z : 0;
  Vec3 point = start + direction * distance;
  point.z = worldZ;
  return point;
}

Rect Camera::View(float worldZ) const {
  const SceneObject& object = *Object();
  const Vec3 at = object.World().origin;
  const float half = fieldOfView > 0 ? std::max(worldZ - at.z, 0.0f) * Slope(*this) : orthographicSize;
  float high = half, wide = half * Aspect();
  const float angle = object.Angle() * DEG_TO_RAD;
  if (angle != 0) {                      // the upright rectangle around the turned one
    const float c = std::abs(std::cos(angle)), s = std::abs(std::sin(angle));
    // At 90 degrees c is 0 and s is 1, so width and height change places. The old width is still
    // needed for the height.
    const float turnedWide = wide * c + high * s;
    high = wide * s + high * c;
    wide = turnedWide;
  }
  return {at.x - wide, at.y - high, wide * 2, high * 2};
}
