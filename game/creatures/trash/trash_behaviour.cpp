/*
 * Turns a tap on a piece of trash into a sound, an event for whoever keeps the piece, and a puff.
 */
#include "game/creatures/trash/trash_behaviour.h"
#include "engine/scene/authored.h"
#include "game/frame/audio/interaction_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/scenes/room.h"

void TrashBehaviour::OnTouch(const PelTouchPtr&) {
  if (IsEnding()) return;                      // two fingers came down on it at once: it pays one coin
  const bool isPaper = type == TrashType::CrumpledPaper || type == TrashType::Candy;
  SoundController::PlayInteractionSound(isPaper ? InteractionSounds::PickUpPaperTrash : InteractionSounds::PickUpWetTrash);
  // Raised before Destroy, while the piece can still hand out its record and position.
  OnTrashTaped.Raise(trashData, Position());
  Room::ShowPoof(Position());
  Object()->Destroy();
}

REGISTER_COMPONENT(TrashBehaviour)
