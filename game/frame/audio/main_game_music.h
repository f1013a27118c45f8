#pragma once
#include <vector>
#include "engine/audio/audio_source.h"
#include "game/frame/audio/tracks.h"

/// One layer of the rooms' music.
struct MusicAndVolume {
  std::vector<Ref<AudioSource>> sources;
  float volume = 1;
};
BOOST_DESCRIBE_STRUCT(MusicAndVolume, (), (sources, volume))

/// The rooms' music: garden, room and beach, faded in and out together.
class MainGameMusic : public Component {
 public:
  void FadeIn();
  void FadeOut();                            // within a second; then all stop
  void SetMusicVolume(WorldTypeMusic type, float volume);
  void ResetMusicVolume(WorldTypeMusic type);
  void DecreaseBeachMusicVolume() { SetMusicVolume(WorldTypeMusic::Beach, 0.3f); }
  void ResetBeachMusicVolume() { ResetMusicVolume(WorldTypeMusic::Beach); }
  MusicAndVolume& Layer(WorldTypeMusic type);
  double Beat() const { return double(roomMusic.sources.front()->PlayPosition()) * BEATS_A_SECOND; }       // since the piece began

  static constexpr float BEATS_A_SECOND = 96 / 60.0f;        // as content/sounds/music/room.txt says

 private:
  Routine Fade(float direction);

  MusicAndVolume gardenMusic, roomMusic, beachMusic;
  bool isFadingOut = false;

  BOOST_DESCRIBE_CLASS(MainGameMusic, (Component), (), (), (gardenMusic, roomMusic, beachMusic))
};
