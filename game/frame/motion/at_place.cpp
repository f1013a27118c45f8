/*
 * Moves its object to a place marked in a drawing when it is created, keeping its z, and reports a
 * place name that no drawing has.
 */
#include "game/frame/motion/at_place.h"
#include "engine/data/drawing_places.h"
#include "engine/scene/authored.h"
#include "engine/scene/scene_object.h"

void AtPlace::Created() {
  const Vec2 at = DrawingPlaces::Find(place, from);
  Object()->SetLocalPosition({at.x, at.y, Object()->LocalPosition().z});
}

void AtPlace::CheckNames(const NameFault& fault) {
  if (!DrawingPlaces::Exists(place)) fault("place", "no drawing marks the place '" + place + "'");
}

REGISTER_COMPONENT(AtPlace)
