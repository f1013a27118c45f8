#include "game/toys/toys/toy_ball.h"
#include "engine/scene/authored.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/roster/animals_manager.h"

void ToyBall::PlacedIn(Room&) {
  if (Roster()) Roster()->AddBallReferences(this);
}

REGISTER_COMPONENT(ToyBall)
