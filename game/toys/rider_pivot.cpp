#include "game/toys/rider_pivot.h"
#include "game/creatures/adult/animal_behaviour.h"

namespace {
SceneObject* PictureOf(const AnimalBehaviour& rider) { return rider.AnimalTransform()->Children().front(); }
}  // namespace

void RiderPivot::Raise(AnimalBehaviour& rider, const Vec3& up) {
  rider.SetPosition(rider.Position() + up * HEIGHT);
  PictureOf(rider)->SetLocalPosition({0, -HEIGHT, 0});
}

void RiderPivot::Lower(AnimalBehaviour& rider, const Vec3& up) {
  if (PictureOf(rider)->LocalPosition() == Vec3()) return;
  rider.SetPosition(rider.Position() - up * HEIGHT);
  PictureOf(rider)->SetLocalPosition({});
}
