#pragma once
#include "engine/scene/component.h"
#include "game/toys/party/celebration_sounds.h"

/// How one sound is heard at a party.
struct CelebrationSoundEntry {
  CelebrationSounds soundType = CelebrationSounds::None;
  float volume = 1;
  float delay = 0;                             // seconds
};
BOOST_DESCRIBE_STRUCT(CelebrationSoundEntry, (), (soundType, volume, delay))

/// Plays a party's sounds at a place in the room.
class CelebrationSoundsController : public Component {
 public:
  /// A delay of 0 leaves the sound's own. `playRandom`: any of its clips, else the first.
  void PlaySound(CelebrationSounds type, float positionX, float delay = 0, bool playRandom = false) const;

  std::vector<CelebrationSoundEntry> birthdaySounds;     // none: a silent party

  BOOST_DESCRIBE_CLASS(CelebrationSoundsController, (Component), (birthdaySounds), (), ())
};
