#pragma once
#include "engine/data/table.h"
#include "engine/scene/tween.h"
#include "game/frame/audio/main_game_music.h"

/// Plays the game's music: one soundtrack at a time for the title and the mini-games, the layers of the rooms, and the
/// music of parties over these. Lives for the whole run; without it, as in tests, all operations do nothing.
class MusicController : public Component {
 public:
  static inline Ref<MusicController> instance;

  /// Nothing changes when it plays already.
  static void PlayMusic(Track next);
  static void PlayRestaurantMusic(RestaurantType restaurant);
  static void StopCurrentTrack() { PlayMusic(Track::None); }

  static void PlayCelebrationMusic(CelebrationTypes type);
  static void FadeOutCelebrationMusic(CelebrationTypes type);
  static void StopAndUnloadCelebrationMusic();

  /// The player's switch, kept in the preferences.
  static bool IsMusicEnabled();
  static void SetMusicEnabled(bool isEnabled);

  static MainGameMusic* MainMusic() { return instance ? instance->mainMusic.Get() : nullptr; }
  /// Of the rooms' music: what nods goes by it. Where there is none, it goes on by the clock.
  static double Beat();

  void Created() override;
  void FirstFrame() override;

 private:
  void SwitchTrack(Track next);
  void StopTrack(Track previous);
  void EndCelebrationMusic();
  void PlaySoundtrack(const std::string& path);
  void TryPlayBirthdayMusic();
  AudioSource* PartySource(CelebrationTypes type) const;
  static void StopSource(AudioSource* source);
  static Tween FadeAudioSource(AudioSource* source, float from, float to, float seconds);

  TableAsset<AudioLoadData> audioLoadData;
  Ref<AudioSource> sourceMusic, birthdayMusic, xmasPartyMusic;
  Ref<MainGameMusic> mainMusic;

  Track track = Track::None;
  std::string introPath;
  bool isCelebMusicFadingOut = false;

  BOOST_DESCRIBE_CLASS(MusicController, (Component), (), (), (audioLoadData, sourceMusic, birthdayMusic, xmasPartyMusic, mainMusic))
};
