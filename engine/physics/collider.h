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

/// A solid form around its own middle.
struct ColliderShape {
  enum class Kind { Sphere, Box, Capsule, Plane } kind = Kind::Sphere;
  Vec3 size;                               // whole sizes; a sphere's and a capsule's x is twice the radius
  bool operator==(const ColliderShape&) const = default;
};

/// Base of the solid shapes. It belongs to the next `Body` on its object or above; without one it stands still, and
/// pushes bodies out of its way when it is moved. What it counts as for others is its object's tag and layer.
/// Values may change at any time; the next physics step sees them. Shapes follow their object's scale.
class Collider : public Component {
 public:
  void Enabled() override;
  void Disabled() override;
  void Destroyed() override;

  const std::string& Tag() const { return Object()->tag; }
  Body* GetBody() const;                   // null: it stands still
  virtual ColliderShape Shape() const = 0; // before its object's scale

  bool isTrigger = false;                  // reports what enters it, and stops nothing
  Vec3 center;
  SurfaceMaterial material;

  BOOST_DESCRIBE_CLASS(Collider, (Component), (isTrigger, center, material), (), ())

 private:
  friend class PhysicsWorld;
  struct PhysicsActor* actor = nullptr;    // what it is a part of
};

class SphereCollider : public Collider {
 public:
  ColliderShape Shape() const override { return {ColliderShape::Kind::Sphere, {radius * 2, radius * 2, radius * 2}}; }
  float radius = 0.5f;
  BOOST_DESCRIBE_CLASS(SphereCollider, (Collider), (radius), (), ())
};

class BoxCollider : public Collider {
 public:
  ColliderShape Shape() const override { return {ColliderShape::Kind::Box, size}; }
  Vec3 size{1, 1, 1};
  BOOST_DESCRIBE_CLASS(BoxCollider, (Collider), (size), (), ())
};

/// Stands upright along its y axis.
class CapsuleCollider : public Collider {
 public:
  ColliderShape Shape() const override { return {ColliderShape::Kind::Capsule, {radius * 2, height, radius * 2}}; }
  float radius = 0.5f;
  float height = 2;                        // with both round ends
  BOOST_DESCRIBE_CLASS(CapsuleCollider, (Collider), (radius, height), (), ())
};

/// The space below a plane through its object, whose up it follows: a floor without an end.
class PlaneCollider : public Collider {
 public:
  ColliderShape Shape() const override { return {ColliderShape::Kind::Plane, {}}; }
  BOOST_DESCRIBE_CLASS(PlaneCollider, (Collider), (), (), ())
};
