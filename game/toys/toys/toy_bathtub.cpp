#include "game/toys/toys/toy_bathtub.h"
#include "engine/scene/authored.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/frame/scenes/room.h"

void ToyBathtub::PlacedIn(Room& room) {
  for (const Ref<SceneObject>& fog : room.Places("windowFog")) windowFog = fog->Find<SpriteRenderer>();
}

REGISTER_COMPONENT(ToyBathtub)
