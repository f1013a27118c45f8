/*
 * On creation, takes the nearest touchable at or above the object unless one was set.
 */
#include "game/frame/input/collideable.h"
#include "engine/scene/authored.h"
#include "game/frame/input/touchable.h"

void Collideable::Created() {
  if (!touchable) touchable = Object()->FindInParents<Touchable>();
}

REGISTER_COMPONENT(Collideable)
