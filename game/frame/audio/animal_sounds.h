#pragma once
#include "game/frame/audio/sound_group.h"

/// The voices of creatures and eggs, and what they do.
SOUND_GROUP(AnimalSounds, animal,
  AnimalConversation, AnimalInLove, AnimalHappy, AnimalPickup, AnimalDrop, AnimalJump, AnimalBirthday, EggCrack, EggHatch,
  AnimalChewing, BabyEating, AnimalThrown, AnimalInBallPit, AnimalPoop, AnimalYaaYY, AnimalOuch, AnimalDropOnBed, AnimalNote,
  AnimalEggAppear, AnimalEggJump, AnimalSinging, AnimalSleeping, AnimalSigh, AnimalLaugh, AnimalFoodEat01, AnimalFoodEat02,
  AnimalFoodCleaning, AnimalFoodBurp, AnimalFoodCold, AnimalFoodHot, AnimalFoodGross, AnimalFoodSour, AnimalFoodTasty01,
  AnimalFoodTasty02, BowlKick, RollDown)
