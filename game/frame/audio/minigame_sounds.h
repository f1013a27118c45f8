#pragma once
#include "game/frame/audio/sound_group.h"

/// The jumper, basketball and drawing.
SOUND_GROUP(MinigameSounds, minigame,
  JumpPlatform, WoodBoardhit, BasketBallWin, BasketBallNet, BasketballHitRim, JumperWin, JumperFallDown, DecorateRemoveItem,
  DrawLoop, EraseLoop, PaintBucket, GroundBreak, JumperTrampoline, JumperRocketStart, JumperRocketEnd, JumperRocketEngine,
  BasketballReferee, BasketbalCheerleaderThrow, BasketballCheerleaderIdle, BasketballCheer, BasketballSigh,
  CannonTurns, BasketballCrowdGreets, JumperGift)
