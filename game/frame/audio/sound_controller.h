#pragma once
#include <map>
#include <vector>
#include "engine/audio/audio_source.h"
#include "engine/data/table.h"
#include "engine/scene/template.h"
#include "engine/scene/tween.h"

enum class UISounds;
enum class AnimalSounds;
enum class InteractionSounds;
enum class MainRoomToysSounds;
enum class SecondRoomToysSounds;
enum class MinigameSounds;

constexpr float SOFT_END = 0.12f;  // seconds: what is cut short sounds broken

/// How a sound effect is played.
struct SoundOptions {
  float volume = 1;                // before the global factor
  bool spatial = false;            // heard from `x` in the room
  float x = 0;
  float delay = 0;                 // seconds
  float duration = 0;              // cut after so many seconds, if above 0
  float pitch = 0;                 // 0: about 1, a little different every time
  float fade = 0;                  // seconds from silence
  bool loop = false;
  bool evenDuringTransition = false;   // also while the scene transition covers the screen
  bool firstClip = false;          // always the same one of the sound's clips
};

/// Which clips each sound has, by the paths of their files; written by the baker.
struct SoundTable {
  using Group = std::map<std::string, std::vector<std::string>>;
  std::map<std::string, Group> groups;       // by folder
};
BOOST_DESCRIBE_STRUCT(SoundTable, (), (groups))

/// A sound of any group (sound_group.h).
struct GroupedSound {
  template <class Group>
    requires requires(Group sound) { FolderOf(sound); }
  GroupedSound(Group sound) : folder(FolderOf(sound)), name(EnumName(sound)) {}

  const char* folder;
  const std::string& name;
};

/// One pooled sound: an audio source at a place in the room. Free while its object is inactive.
class SoundSource : public Component {
 public:
  Ref<AudioSource> source;
  float InitialVolume = 0;         // as asked for, before the global factor

  BOOST_DESCRIBE_CLASS(SoundSource, (Component), (source), (), ())
};

/// Plays every sound effect of the game. Falls silent around each covered scene change. All operations that play can be
/// called without any controller, and then do nothing.
///
///     #include "game/frame/audio/animal_sounds.h"
///     SoundController::Play(AnimalSounds::AnimalJump, {.volume = 2, .spatial = true, .x = Position().x});
class SoundController : public Component {
 public:
  static inline Ref<SoundController> instance;

  /// What plays the sound: keep a loop as a LastingSound, to end it. Null when the request was dropped.
  static AudioSource* Play(const GroupedSound& sound, const SoundOptions& options = {});
  // The same for one group each; new code says `Play`.
  static AudioSource* PlayUISound(UISounds type, const SoundOptions& options = {});
  static AudioSource* PlayAnimalSound(AnimalSounds type, const SoundOptions& options = {});
  static AudioSource* PlayInteractionSound(InteractionSounds type, const SoundOptions& options = {});
  static AudioSource* PlayMainRoomToySound(MainRoomToysSounds type, const SoundOptions& options = {});
  static AudioSource* PlaySecondRoomToySound(SecondRoomToysSounds type, const SoundOptions& options = {});
  static AudioSource* PlayMinigameSound(MinigameSounds type, const SoundOptions& options = {});
  /// One clip that belongs to no group.
  static AudioSource* PlayAudioClip(const SoundAsset& clip, const SoundOptions& options = {});

  // Only if none of its clips is heard from somewhere in the room already.
  static void PlaySpatialOnce(const GroupedSound& sound, SoundOptions options = {});
  static void PlaySpatialAudioClipOnce(const SoundAsset& clip, SoundOptions options = {});
  static void PlayAnimalSpatialSoundOnce(AnimalSounds type, SoundOptions options = {});
  static void PlayMinigameSpatialSoundOnce(MinigameSounds type, SoundOptions options = {});

  static void StopAudioSource(AudioSource* playing);                   // at once
  static void StopAudioSourceWithFade(AudioSource* playing, float seconds = SOFT_END);

  void FadeOutSFX();
  void FadeInSFX();
  bool IsFadingOut() const { return isFadingOut; }

  /// The player's switch, kept in the preferences.
  static bool IsSFXEnabled();
  void SetSFXEnabled(bool isEnabled);
  static void ToggleMixerParameter(const char* parameter, bool isEnabled);

  void Created() override;
  void FrameStep() override;

 private:
  struct Asked {
    const SoundClip* clip;
    uint64_t frame;
  };
  const std::vector<std::string>* ClipsOf(const GroupedSound& sound) const;
  bool IsDropped(const SoundOptions& options) const;
  AudioSource* PlayShared(const SoundAsset& clip, const SoundOptions& options);
  bool WasAskedForJustNow(const SoundAsset& clip);
  AudioSource* PlayPooled(const SoundAsset& clip, const SoundOptions& options);
  bool IsHeardInRoom(const std::vector<std::string>& paths) const;
  SoundSource* TakeFromPool();
  SoundSource* AddToPool();
  Tween FadeVolume(AudioSource* target, float volume, float seconds, float delay);
  void Stop(SoundSource* sound);
  void StopAll();
  void StartFade(float from, float to, bool thenStopAll);
  Routine FadeSounds(float from, float to, bool thenStopAll);
  void SetGlobalVolume(float volume);
  float Volume(float asked) const { return Clamp01(globalAudioVolume) * asked; }

  Ref<AudioSource> source;         // plays what comes from nowhere in particular
  Template pooledSound;
  Ref<SceneObject> sourcesParent;

  TableAsset<SoundTable> table;
  std::vector<Ref<SoundSource>> pool;
  std::vector<Ref<SoundSource>> playing;     // in the order of their start
  std::vector<Asked> justAsked;              // in this frame or the last one
  float globalAudioVolume = 1;
  bool isFadingOut = false;
  RoutineHandle fade;

  BOOST_DESCRIBE_CLASS(SoundController, (Component), (), (), (source, pooledSound, sourcesParent))
};
