#pragma once
#include "engine/scene/component.h"
#include "engine/scene/scene_object.h"

/// How a collider's surface meets others. Frictions multiply under a root, so that one without makes both slide;
/// of two bounces the higher counts.
struct SurfaceMaterial {
  float friction = 0.6f;
  float bounce = 0;                        // 1 comes back as fast as it came
  bool operator==(const SurfaceMaterial&) const = default;
};
BOOST_DESCRIBE_STRUCT(SurfaceMaterial, (), (friction, bounce))

class Body;

/// Base of the solid shapes. It belongs to the next `Body` on its object or above; without one it stands still, and
/// pushes bodies out of its way when it is moved. What it counts as for others is its object's tag and layer.
/// Values may change at any time; the next physics step sees them. Shapes follow their object's scale.
class Collider : public Component {
 public:
  void Enabled() override;
  void Disabled() override;

  const std::string& Tag() const { return Object()->tag; }
  Body* GetBody() const;                   // null: it stands still

  bool isTrigger = false;                  // reports what enters it, and stops nothing
  Vec3 center;
  SurfaceMaterial material;

  BOOST_DESCRIBE_CLASS(Collider, (Component), (isTrigger, center, material), (), ())
};

class SphereCollider : public Collider {
 public:
  float radius = 0.5f;
  BOOST_DESCRIBE_CLASS(SphereCollider, (Collider), (radius), (), ())
};

class BoxCollider : public Collider {
 public:
  Vec3 size{1, 1, 1};
  BOOST_DESCRIBE_CLASS(BoxCollider, (Collider), (size), (), ())
};

/// Stands upright along its y axis.
class CapsuleCollider : public Collider {
 public:
  float radius = 0.5f;
  float height = 2;                        // with both round ends
  BOOST_DESCRIBE_CLASS(CapsuleCollider, (Collider), (radius, height), (), ())
};

/// The space below a plane through its object, whose up it follows: a floor without an end.
class PlaneCollider : public Collider {
 public:
  BOOST_DESCRIBE_CLASS(PlaneCollider, (Collider), (), (), ())
};
