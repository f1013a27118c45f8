#include "game/toys/christmas/toy_christmas_tree.h"
#include "engine/scene/authored.h"
#include "game/frame/input/collideable.h"
#include "game/frame/input/hover_feedback.h"
#include "game/toys/christmas/christmas_event_controller.h"

void ToyChristmasTree::PlacedIn(Room&) {
  if (ChristmasEventController::instance) ChristmasEventController::instance->SetReferencesAndLoadGifts(this);
}

REGISTER_COMPONENT(ToyChristmasTree)
