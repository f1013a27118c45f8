#pragma once
#include "game/frame/audio/sound_group.h"

/// The make-up table. A tool's own sound, called like its kind, goes on while it paints: play it with `.loop = true`.
SOUND_GROUP(MakeUpSounds, make_up,
  ToolSelection, CleanMakeUp, Eyelids, Eyelash, Blush, Facepaint)
