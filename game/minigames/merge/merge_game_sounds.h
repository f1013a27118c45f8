#pragma once
#include "game/frame/audio/sound_group.h"

/// The merge game: its platforms, what two friends become, the gift and its bar.
SOUND_GROUP(MergeGameSounds, merge_game,
  MergeSuccess, ObstacleCrack, BimblySad, LadybugFall, EggHatch, PlatformFlyIn, InDanger, BarFill, StarCollect, StarFly,
  PowerUpAppear, PowerUpUse)
