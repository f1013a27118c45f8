#pragma once
#include "engine/physics/contact.h"
#include "game/creatures/adult/animal_toy.h"
#include "game/frame/input/held_speed.h"

/// To be thrown about; at a tap it hops. Creatures run after it for a while after it was touched, and push it on.
class ToyBall : public AnimalToy, public ContactHandler {
 public:
  // Nobody gets in.
  bool EquipToy(AnimalBehaviour*, bool) override { return false; }
  bool AnimalCanBeRemovedManually() const override { return true; }
  bool AnimalCanBeTeleportedOut() const override { return true; }
  bool CanTransferAnimalTouchToToy() const override { return false; }
  void SwipedOut() override {}
  void TryForceRemove() override {}

  bool CameraMovementAllowed() const override { return false; }
  void OnTouch(const PelTouchPtr& touch) override;
  void PlacedIn(Room& room) override;
  void FrameStep() override;
  void PhysicsStep() override;
  void ContactBegan(const Contact& contact) override;

  Ref<Body> rb;                                // keeps its depth: the floor slopes, and it would roll to the front
  Ref<SphereCollider> sphereCollider;
  SurfaceMaterial pMat;                        // while it is free: bouncy
  float impulse = 2;                           // with which a creature that chases it pushes it
  float maxThrowVelocity = 12;                 // units a second

  BOOST_DESCRIBE_CLASS(ToyBall, (AnimalToy), (rb, sphereCollider, pMat, impulse, maxThrowVelocity), (), ())

 private:
  void Release();
  Vec3 WantedPlace(const Camera& view) const;

  bool dragging = false;
  Vec2 landed;                                 // pixels, the first finger
  HeldSpeed heldSpeed;
};
