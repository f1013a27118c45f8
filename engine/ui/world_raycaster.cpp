/*
 * Reports the 2D colliders under a point of the screen, seen through the object's own camera or
 * else the main one.
 */
#include "engine/physics/collider_2d.h"
#include "engine/render/camera.h"
#include "engine/ui/raycaster.h"

void WorldRaycaster::Cast(Vec2 pixels, std::vector<PointerHit>& hits) {
  Camera* camera = Object()->Find<Camera>();
  if (!camera) camera = Camera::Main();
  if (!camera) return;
  Vec3 point = camera->ToWorld(pixels);
  for (Collider2D* collider : Physics2D::FindAllAt(point.XY(), layers)) {
    float depth = collider->Object()->Position().z;
    // In perspective the point shifts with depth, so it is worked out anew for each collider.
    hits.push_back({collider->Object(), this, camera->fieldOfView > 0 ? camera->ToWorld(pixels, depth) : Vec3(point.XY(), depth)});
  }
}
