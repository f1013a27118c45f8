#pragma once
#include <vector>
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/contact.h"

/// Questions to the world of solid things, by layer masks: 1 << layer.
class Physics {
 public:
  static constexpr float GRAVITY = -9.81f;
  static constexpr uint32_t ALL_LAYERS = ~0u;

  static bool TouchesSphere(const Vec3& center, float radius, uint32_t layers = ALL_LAYERS, bool triggersToo = false);
  static std::vector<Collider*> FindInSphere(const Vec3& center, float radius, uint32_t layers = ALL_LAYERS,
                                             bool triggersToo = true);
  struct Hit {
    Collider* collider = nullptr;
    Vec3 point, normal;
    float distance = 0;
    explicit operator bool() const { return collider; }
  };
  /// The first thing on the way.
  static Hit CastRay(const Vec3& from, const Vec3& direction, float length, uint32_t layers = ALL_LAYERS,
                     bool triggersToo = false);

  /// These two pass through each other from now on, or no longer. Triggers too.
  static void IgnorePair(Collider* a, Collider* b, bool ignore = true);
};

void RegisterPhysics();        // the component classes of this folder, and their place in the frame
