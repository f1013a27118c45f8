#pragma once
#include "game/frame/audio/sound_group.h"

/// What is heard at a party; None is a silent dance. All tones belong to the key of the rooms' music.
SOUND_GROUP(CelebrationSounds, celebration,
  None, StartBirthday, ConfettiChimes, CakeDrop, PartyHorns, CandleBlowOut, CandleThrowAway, CakeEat, EmptyPlateSlide, AnimalShouts,
  AnimalLaugh, MoreBalloons, EndBirthday, BalloonPop)
