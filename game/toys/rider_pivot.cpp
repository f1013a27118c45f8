/*
 * Shifts a rider and its picture by opposite amounts, so that it looks unmoved while its turning
 * point changes.
 */
#include "game/toys/rider_pivot.h"
#include "game/creatures/adult/animal_behaviour.h"

namespace {
SceneObject* PictureOf(const AnimalBehaviour& rider) { return rider.AnimalTransform()->Children().front(); }
Vec3 ToItsHead(const AnimalBehaviour& rider) { return rider.Object()->Rotation() * Vec3(0, RiderPivot::HEIGHT, 0); }
}  // namespace

void RiderPivot::Raise(AnimalBehaviour& rider) {
  // Once per Lower: a second Raise would lift the rider again, but not its picture.
  rider.SetPosition(rider.Position() + ToItsHead(rider));
  PictureOf(rider)->SetLocalPosition({0, -HEIGHT, 0});
}

void RiderPivot::Lower(AnimalBehaviour& rider) {
  if (PictureOf(rider)->LocalPosition() == Vec3()) return;
  rider.SetPosition(rider.Position() - ToItsHead(rider));
  PictureOf(rider)->SetLocalPosition({});
}
