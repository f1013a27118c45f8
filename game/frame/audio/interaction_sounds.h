#pragma once
#include "game/frame/audio/sound_group.h"

/// Things that a finger picks up, drops and opens.
SOUND_GROUP(InteractionSounds, interaction,
  PickUpWetTrash, PickUpPaperTrash, PouringPetFood, PickAnObject, BoxOpen, GiftAppear, HatTakeOff, BoxRattle, CoinPickUp,
  BoxDrop)
