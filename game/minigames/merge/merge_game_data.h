#pragma once
#include "engine/data/table.h"
#include "engine/render/gradient.h"
#include "engine/render/picture.h"
#include "engine/skeleton/skeleton_data.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/progress/animal_types.h"

/// A level of the merge game.
struct MergeLevelData {
  AnimalTypes animalType = AnimalTypes::None;  // who is to be made
  int mergeComboCount = 2;                     // more merges in a row bring a power-up
  float spawnedTypeModifier = 2;               // the larger, the longer eggs stay those of the first creature
  int collapsingPlatformLoops = 5;             // shakes of a sinking platform before it falls with its creature; 0: it only shakes
};
BOOST_DESCRIBE_STRUCT(MergeLevelData, (), (animalType, mergeComboCount, spawnedTypeModifier, collapsingPlatformLoops))

/// The merge game's levels, and who becomes whom. At "MergeGameData".
struct MergeGameData {
  std::vector<AnimalTypes> animalsMergeOrder;  // two of one become one of the next; begins with StrawberryCat
  std::vector<MergeLevelData> levelsData;      // the first one is the tutorial
  MergeLevelData endlessModeData;              // once all are won; without a creature to be made
  Gradient skyGradient, roomGradient;          // from the start up
  float skyGradientMultiplier = 0.01f;         // of the gradients for a third of a rise
  float skyHeightOffset = 1;                   // how far apart the sky's two colours are taken, in half views

  int AnimalsOrderIndexOf(AnimalTypes type) const {
    const auto found = std::find(animalsMergeOrder.begin(), animalsMergeOrder.end(), type);
    return found == animalsMergeOrder.end() ? -1 : int(found - animalsMergeOrder.begin());
  }
};
BOOST_DESCRIBE_STRUCT(MergeGameData, (),
                      (animalsMergeOrder, levelsData, endlessModeData, skyGradient, roomGradient, skyGradientMultiplier, skyHeightOffset))

/// Something that a creature does on its platform, and how it sounds.
struct MergeAnimation {
  AnimationReference animation;
  float loopingAnimDuration = 0;               // seconds for which it loops; 0: it plays once
  AnimalSounds audioType = AnimalSounds::AnimalHappy;
  bool isAudioEnabled = false;
  bool isAudioPlayedOnce = false;              // not while another one sounds
};
BOOST_DESCRIBE_STRUCT(MergeAnimation, (), (animation, loopingAnimDuration, audioType, isAudioEnabled, isAudioPlayedOnce))

/// What creatures do when they come and when they have merged. At "MergeAnimationsData".
struct MergeAnimationsData {
  std::vector<MergeAnimation> mergeAnimations, entranceAnimations;
  MergeAnimation fallAnimation;
};
BOOST_DESCRIBE_STRUCT(MergeAnimationsData, (), (mergeAnimations, entranceAnimations, fallAnimation))

/// How platforms look from a height on, and how hard their obstacles are.
struct PlatformColor {
  int cameraHeight = 0;                        // rises of the board from which it holds
  int tapCount = 3;                            // that break an obstacle
  PictureAsset platformSprite, obstacleSprite, hintSprite;
  Gradient particlesGradient;                  // of an obstacle's crumbs, over their life
  Color particleColor;                         // of a cloud's pieces
};
BOOST_DESCRIBE_STRUCT(PlatformColor, (),
                      (cameraHeight, tapCount, platformSprite, obstacleSprite, hintSprite, particlesGradient, particleColor))
