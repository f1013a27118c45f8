#include "game/frame/motion/at_place.h"
#include "engine/data/drawing_places.h"
#include "engine/scene/authored.h"
#include "engine/scene/scene_object.h"

void AtPlace::Created() {
  const Vec2 at = DrawingPlaces::Find(place, from);
  Object()->SetLocalPosition({at.x, at.y, Object()->LocalPosition().z});
}

REGISTER_COMPONENT(AtPlace)
