#include "game/minigames/basketball/basketball_animal_shadow.h"
#include "engine/scene/authored.h"

namespace {
constexpr float TWICE_AT = 15;                 // units above the court
constexpr float ON_FLOOR = 1.6f;               // from the shadow to a creature that stands
}  // namespace

void BasketballAnimalShadow::LateStep() {
  const Vec3 above = transformToFollow->LocalPosition();
  const float height = above.y - Object()->LocalPosition().y - ON_FLOOR;
  Object()->SetLocalPosition({above.x, Object()->LocalPosition().y, above.z});
  Object()->SetLocalScale(initialScale * (1 + height / TWICE_AT));
}

REGISTER_COMPONENT(BasketballAnimalShadow)
