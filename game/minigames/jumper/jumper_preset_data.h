#pragma once
#include <vector>
#include "engine/audio/sound_clip.h"
#include "engine/data/table.h"
#include "engine/render/gradient.h"
#include "engine/render/picture.h"
#include "engine/scene/template.h"

class Sound;

/// All in which the two jumpers differ: what stands in their sky, how far it is, how the creature jumps. Tables at "Jumper/".
struct JumperPresetData {
  std::vector<Template> platformPrefabs;       // plain, cracked, crumbling, a bubble that bursts
  Template giftPlatformPrefab, giftPrefab, coinPrefab, prefabFXGiftBox;
  PictureAsset giftIcon, platformIcon;
  std::vector<PictureAsset> popupGiftImages;   // of the win popup
  Gradient skyGradient;                        // from the ground up
  float skyGradientMultiplier = 0.004f;        // of the gradient for each unit of height
  float skyHeightMultiplier = 1;               // how far apart the view's two colours are taken, in views
  float cameraMovementSmoothTime = 0.25f;
  float platformWidth = 3, platformSpacing = 2.6f;       // from column to column, from row to row
  float jumpSpeed = 2.5f, jumpHeight = 1.4f;   // jumps a second; units above the straight way
  float fallSpeed = 1;
  float jumperCamOffset = 2.6f;                // the view's middle above the creature
  float firstOffset = 0;                       // height of row 0
  std::vector<int> levelDistances;             // row of each level's gift; the last one is the whole progress bar
  std::string giftCollectedSound;              // a clip's path
  std::vector<std::string> jumpSounds;

  void CheckNames(const NameFault& fault) const {
    if (!giftCollectedSound.empty() && !SoundClip::Exists(giftCollectedSound)) fault("giftCollectedSound", "there is no '" + giftCollectedSound + "'");
    for (const std::string& sound : jumpSounds)
      if (!SoundClip::Exists(sound)) fault("jumpSounds", "there is no '" + sound + "'");
  }
};
BOOST_DESCRIBE_STRUCT(JumperPresetData, (),
                      (platformPrefabs, giftPlatformPrefab, giftPrefab, coinPrefab, prefabFXGiftBox, giftIcon, platformIcon, popupGiftImages,
                       skyGradient, skyGradientMultiplier, skyHeightMultiplier, cameraMovementSmoothTime, platformWidth, platformSpacing, jumpSpeed,
                       jumpHeight, fallSpeed, jumperCamOffset, firstOffset, levelDistances, giftCollectedSound, jumpSounds))
