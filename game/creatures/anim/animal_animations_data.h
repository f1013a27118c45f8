/*
 * Names the animations of a creature, so that code asks for a movement by its field and the data
 * decides what plays. Movements that look different by side hold a left and a right animation, and
 * `GetDirectionAnimation` picks one of them. The describe macros list the fields a second time,
 * which lets code reach them by name.
 */
#pragma once
#include "engine/data/table.h"
#include "game/frame/motion/spine_animations_controller.h"

// `Right` comes first and so has the value 0: a `Direction` that is zero-initialized faces right.
BOOST_DEFINE_ENUM_CLASS(Direction, Right, Left)

/// An animation that faces a side.
struct AnimalDirectionalAnimationData {
  SpineAni left, right;

  // The answer refers into this struct, so it is good only as long as the struct lives.
  const SpineAni& GetDirectionAnimation(Direction direction) const { return direction == Direction::Left ? left : right; }
};
BOOST_DESCRIBE_STRUCT(AnimalDirectionalAnimationData, (), (left, right))

/// What creatures can do, by the names that the game uses: "AnimalAnimationsData" says which movement of the skeleton each
/// one is, and on which track it plays.
struct AnimalAnimationsData {
  // Some movements exist in both forms as separate entries: `idle` here and `idleDirectional`
  // below are filled independently, and setting one doesn't change the other.
  SpineAni eat, eatEnd, eatStart, eyesClose, happy, headShake, idle, inLove, inTheAir, lay, neutral, nod, sad, squat, surprise, talk,
      toungeOut, walk, wave, tongueEyes, airplane, slide, tunnelWalk, tunnelJump, sing, eatStartSide, whoops, playCenter, sigh, drink, wash,
      hungry, basketStart, clothesThrow, basketKick, waiting01, waiting02, waiting03, waitingLong, playIdle, youWon, read, relief, sit, jump,
      laugh, pout;
  AnimalDirectionalAnimationData fawn, headShakeDirectional, idleDirectional, nodDirectional, walkDirectional, waveDirectional, galopRun, swing,
      walkDizzy, idleSit, interested, sittingDrink01, sittingDrink02, sittingInterested, sitDirectional;
  // Parties
  SpineAni blowOutCandles, eatCake;
  // Answers to food
  SpineAni foodBurp, foodCleaning, foodEat01, foodEat02, foodWait01, foodWait02, foodSour, foodHot, foodCold, foodTasty01, foodTasty02;
};
// Must be kept in step with the struct by hand. A name here that isn't a member fails to compile,
// but a member left out here compiles without a word and can't be reached by name.
BOOST_DESCRIBE_STRUCT(AnimalAnimationsData, (),
                      (eat, eatEnd, eatStart, eyesClose, happy, headShake, idle, inLove, inTheAir, lay, neutral, nod, sad, squat, surprise, talk,
                       toungeOut, walk, wave, tongueEyes, airplane, slide, tunnelWalk, tunnelJump, sing, eatStartSide, whoops, playCenter, sigh,
                       drink, wash, hungry, basketStart, clothesThrow, basketKick, waiting01, waiting02, waiting03, waitingLong, playIdle, youWon,
                       read, relief, sit, jump, laugh, pout, fawn, headShakeDirectional, idleDirectional, nodDirectional, walkDirectional,
                       waveDirectional, galopRun, swing, walkDizzy, idleSit, interested, sittingDrink01, sittingDrink02, sittingInterested,
                       sitDirectional, blowOutCandles, eatCake, foodBurp, foodCleaning, foodEat01, foodEat02, foodWait01, foodWait02, foodSour,
                       foodHot, foodCold, foodTasty01, foodTasty02))
