/*
 * Plays sound effects by two routes: a shared source for plain ones, and pooled sources for those
 * with a place, a loop, a delay, a cut or a fade. Play looks up a sound's clips in the table and
 * hands one to PlayAudioClip, which drops the request or chooses the route. The list of playing
 * sounds is what FrameStep clears, the Once calls search and SetGlobalVolume rescales. A pooled
 * source is free while its object is inactive. FadeOutSFX must be followed by FadeInSFX, or
 * requests stay dropped.
 */
#include "game/frame/audio/sound_controller.h"
#include "engine/base/find.h"
#include "engine/data/preferences.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "engine/scene/tween.h"
#include "engine/ui/ui_button.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/interaction_sounds.h"
#include "game/frame/audio/main_room_toys_sounds.h"
#include "game/frame/audio/minigame_sounds.h"
#include "game/frame/audio/second_room_toys_sounds.h"
#include "game/frame/audio/ui_sounds.h"
#include "game/frame/scenes/scene_transition_controller.h"
#include "game/frame/util/extensions.h"
#include "sdk/save/shared_keys.h"
#include "sdk/util/single_instance.h"

namespace {

constexpr const char* SFX_MIXER_VOLUME_TAG = "SFXVolume";
constexpr float MIN_MIXER_VOLUME = -80, MAX_MIXER_VOLUME = 0;      // decibels
// Made in advance, and what StopAll trims back to; in between the pool may grow beyond it.
constexpr size_t AUDIO_SOURCES_POOL_SIZE = 8;
constexpr float POOLED_SOUND_Z = -5.5f;
constexpr float FADE_SPEED = 2;                                    // a fade lasts half a second

/// Now, later or cut, on whichever source it is.
void Start(AudioSource* source, const SoundOptions& options) {
  // Start and end are both set on the mixer's clock: at time 10, a delay of 0.5 and a duration of
  // 2 play from 10.5 to 12.5.
  if (options.duration > 0) {
    double start = Mixer::Time() + options.delay;
    source->PlayAt(start, start + options.duration);
  } else {
    source->Play(options.delay);
  }
}

float Pitch(const SoundOptions& options) { return options.pitch > 0 ? options.pitch : Random::Range(0.95f, 1.05f); }

}  // namespace

void SoundController::Created() {
  if (!KeepSingle(this, instance)) return;
  table = TableAsset<SoundTable>("sounds/clips");
  // Writes back the value just read; what matters is that the global volume and the mixer now
  // follow it.
  SetSFXEnabled(IsSFXEnabled());               // a link may lead past the title
  // A name that is no value of UISounds is passed over in silence.
  UiControl::onSound.Add(this, [](const std::string& name) {
    if (std::optional<UISounds> sound = EnumFromName<UISounds>(name)) PlayUISound(*sound);
  });
  // Without the return, a template that yields nothing would keep this loop running forever, as
  // the pool would not grow.
  while (pool.size() < AUDIO_SOURCES_POOL_SIZE) {
    SoundSource* added = AddToPool();
    if (!added) return;
    added->Object()->SetActive(false);
  }
}

// Gives finished sources back to the pool. After an erase the index stays, because the next entry
// has moved into its place; entries whose object is gone are erased too.
void SoundController::FrameStep() {
  for (size_t i = 0; i < playing.size();) {
    SoundSource* sound = playing[i].Get();
    if (sound && sound->source->IsPlaying()) {
      ++i;
      continue;
    }
    if (sound) Stop(sound);
    playing.erase(playing.begin() + long(i));
  }
}

// ---- Playing ----

const std::vector<std::string>* SoundController::ClipsOf(const GroupedSound& sound) const {
  if (sound.name == "None") return nullptr;
  if (auto group = table->groups.find(sound.folder); group != table->groups.end())
    if (auto found = group->second.find(sound.name); found != group->second.end()) return &found->second;
  LogError(Text(sound.name, " sound was not found in dictionary! It belongs into content/sounds/effects/", sound.folder, ".txt"));
  return nullptr;
}

// Null without a controller, for None, and for a sound that is unknown or has an empty clip list,
// so callers must check before they use the result.
AudioSource* SoundController::Play(const GroupedSound& sound, const SoundOptions& options) {
  const std::vector<std::string>* clips = instance ? instance->ClipsOf(sound) : nullptr;
  if (!clips || clips->empty()) return nullptr;
  return PlayAudioClip(SoundAsset(options.firstClip ? clips->front() : Random::Pick(*clips)), options);
}

AudioSource* SoundController::PlayUISound(UISounds type, const SoundOptions& options) { return Play(type, options); }
AudioSource* SoundController::PlayAnimalSound(AnimalSounds type, const SoundOptions& options) { return Play(type, options); }
AudioSource* SoundController::PlayInteractionSound(InteractionSounds type, const SoundOptions& options) { return Play(type, options); }
AudioSource* SoundController::PlayMainRoomToySound(MainRoomToysSounds type, const SoundOptions& options) { return Play(type, options); }
AudioSource* SoundController::PlaySecondRoomToySound(SecondRoomToysSounds type, const SoundOptions& options) { return Play(type, options); }
AudioSource* SoundController::PlayMinigameSound(MinigameSounds type, const SoundOptions& options) { return Play(type, options); }

// A place alone does not lead to the pool: `x` counts only together with `spatial` or another
// option tested here.
AudioSource* SoundController::PlayAudioClip(const SoundAsset& clip, const SoundOptions& options) {
  if (!instance || instance->IsDropped(options)) return nullptr;
  // What is delayed, cut or fades in needs a source of its own, too.
  const bool isPooled = options.spatial || options.loop || options.delay > 0 || options.duration > 0 || options.fade > 0;
  return isPooled ? instance->PlayPooled(clip, options) : instance->PlayShared(clip, options);
}

bool SoundController::IsDropped(const SoundOptions& options) const {
  // Comes first, so that even evenDuringTransition gets nothing through between FadeOutSFX and
  // FadeInSFX.
  if (isFadingOut) return true;
  return SceneTransitionController::instance && SceneTransitionController::instance->FadeActive && !options.evenDuringTransition;
}

AudioSource* SoundController::PlayShared(const SoundAsset& clip, const SoundOptions& options) {
  // The source carries only the global factor, since sounds of different volumes share it; the
  // volume asked for goes along with the single shot. A repeat that is skipped still returns the
  // source.
  source->SetVolume(Volume(1));
  if (!WasAskedForJustNow(clip)) source->PlayOnce(clip, options.volume, Pitch(options));
  return source.Get();
}

/// A press that also closes a popup asks for its click twice, and gifts that come together chime a frame apart: the second sound
/// would only make the first one louder, or hollow.
bool SoundController::WasAskedForJustNow(const SoundAsset& clip) {
  // An entry counts in its own frame and the next. A skipped request does not renew it: asked for
  // in frames 10, 11 and 12, a clip sounds in 10 and 12.
  std::erase_if(justAsked, [](const Asked& one) { return one.frame + 1 < Clock::Frame(); });
  if (FindBy(justAsked, &Asked::clip, clip.Shared().get())) return true;
  justAsked.push_back({clip.Shared().get(), Clock::Frame()});
  return false;
}

AudioSource* SoundController::PlayPooled(const SoundAsset& clip, const SoundOptions& options) {
  SoundSource* sound = TakeFromPool();
  if (!sound) return nullptr;
  AudioSource* target = sound->source.Get();
  // The source may have served another sound before, so place, pitch, clip, volume, looping and
  // spatial are all set anew before it starts.
  sound->Object()->SetPosition({options.x, 0, POOLED_SOUND_Z});
  target->SetPitch(Pitch(options));
  target->SetClip(clip);
  target->SetVolume(options.fade > 0 ? 0 : Volume(options.volume));
  target->SetLooping(options.loop);
  target->SetSpatial(options.spatial || options.x != 0);     // a loop without a place is heard everywhere
  // Kept without the global factor, so that SetGlobalVolume can work out the volume afresh.
  sound->InitialVolume = options.volume;
  Start(target, options);
  if (options.fade > 0) FadeVolume(target, options.volume, options.fade, options.delay);
  playing.push_back(sound);
  return target;
}

bool SoundController::IsHeardInRoom(const std::vector<std::string>& paths) const {
  // Looks at pooled sounds only; what the shared source plays does not count.
  return std::ranges::any_of(playing, [&](const Ref<SoundSource>& sound) {
    return sound && sound->source->IsPlaying() && Contains(paths, sound->source->Clip().Path());
  });
}

void SoundController::PlaySpatialAudioClipOnce(const SoundAsset& clip, SoundOptions options) {
  if (!instance || instance->IsHeardInRoom({clip.Path()})) return;
  options.spatial = true;
  PlayAudioClip(clip, options);
}

void SoundController::PlaySpatialOnce(const GroupedSound& sound, SoundOptions options) {
  const std::vector<std::string>* clips = instance ? instance->ClipsOf(sound) : nullptr;
  // Tests the whole clip list, since Play may pick another clip than the one now heard. The
  // options are a copy, so setting `spatial` leaves the caller's alone.
  if (!clips || instance->IsHeardInRoom(*clips)) return;
  options.spatial = true;
  Play(sound, options);
}

void SoundController::PlayAnimalSpatialSoundOnce(AnimalSounds type, SoundOptions options) { PlaySpatialOnce(type, options); }
void SoundController::PlayMinigameSpatialSoundOnce(MinigameSounds type, SoundOptions options) { PlaySpatialOnce(type, options); }

// ---- The pool ----

SoundSource* SoundController::AddToPool() {
  SoundSource* sound = pooledSound.Instantiate<SoundSource>(sourcesParent.Get());
  if (sound) pool.push_back(sound);
  return sound;
}

SoundSource* SoundController::TakeFromPool() {
  // Takes the first free source. If all are busy the pool grows, so a ninth sound at once is still
  // heard.
  for (const Ref<SoundSource>& sound : pool) {
    if (!sound || sound->Object()->IsActive()) continue;
    sound->Object()->SetActive(true);
    return sound.Get();
  }
  return AddToPool();
}

// ---- Stopping and fading ----

void SoundController::Stop(SoundSource* sound) {
  // Leaves the list of playing sounds alone: whoever calls this must take the entry out.
  sound->source->SetVolume(0);
  sound->source->SetClip(nullptr);
  sound->InitialVolume = 0;
  // A fade left running would go on changing the volume after the source has been given to another
  // sound.
  Tweens::Cancel(sound->Object());
  sound->Object()->SetActive(false);
}

void SoundController::StopAudioSource(AudioSource* target) {
  if (!instance || !target) return;
  std::erase_if(instance->playing, [target](const Ref<SoundSource>& sound) {
    // For other entries the result is true only if their object is gone, so dead ones are cleared
    // in the same pass. A target that is not in the list is left untouched.
    if (!sound || sound->source != target) return !sound;
    instance->Stop(sound.Get());
    return true;
  });
}

void SoundController::StopAudioSourceWithFade(AudioSource* target, float seconds) {
  if (seconds <= 0) return StopAudioSource(target);
  if (!instance || !target || target == instance->source) return;          // the shared one belongs to nobody
  // Holds a Ref, as the source may be destroyed before the fade ends; StopAudioSource then gets
  // null and returns.
  instance->FadeVolume(target, 0, seconds, 0).OnComplete([target = Ref(target)] { StopAudioSource(target.Get()); });
}

Tween SoundController::FadeVolume(AudioSource* target, float volume, float seconds, float delay) {
  // Two fades on one object would pull its volume in different directions, so the newer one
  // replaces the older.
  Tweens::Cancel(target->Object());
  Tween tween = Tweens::Value(target->Object(), target->Volume(), volume, seconds, [this, target](float now) {
    // During the global fade-out, SetGlobalVolume alone sets the volumes.
    if (!isFadingOut) target->SetVolume(now);
  });
  return tween.SetDelay(delay);
}

void SoundController::StopAll() {
  // The list is emptied first, then its sounds are stopped. With them stopped, the pool can be cut
  // from its end: of 10 sources the last 2 are destroyed.
  for (const Ref<SoundSource>& sound : std::exchange(playing, {}))
    if (sound) Stop(sound.Get());
  while (pool.size() > AUDIO_SOURCES_POOL_SIZE) {
    if (SoundSource* last = pool.back().Get()) last->Object()->Destroy();
    pool.pop_back();
  }
  source->Stop();
  ToggleMixerParameter(SFX_MIXER_VOLUME_TAG, false);
}

void SoundController::FadeOutSFX() {
  if (IsSFXEnabled()) StartFade(1, 0, true);
  else StopAll();
  isFadingOut = true;
}

void SoundController::FadeInSFX() {
  if (IsSFXEnabled()) {
    // Must come before the mixer is switched on below, because StopAll turns it down to its
    // minimum.
    StopAll();
    StartFade(0, 1, false);
    ToggleMixerParameter(SFX_MIXER_VOLUME_TAG, true);
  }
  isFadingOut = false;
}

void SoundController::StartFade(float from, float to, bool thenStopAll) {
  // An older fade would otherwise go on setting the same global volume.
  fade.Stop();
  fade = StartRoutine(FadeSounds(from, to, thenStopAll));
}

/// What plays already gets louder or softer with it.
void SoundController::SetGlobalVolume(float volume) {
  // Each volume is worked out from the one asked for, not the current one, so the steps of a fade
  // do not multiply: asked for 2, factor 0.5 gives 1.
  globalAudioVolume = volume;
  for (const Ref<SoundSource>& sound : playing)
    if (sound) sound->source->SetVolume(Volume(sound->InitialVolume));
  source->SetVolume(Volume(1));
}

Routine SoundController::FadeSounds(float from, float to, bool thenStopAll) {
  // The timer rarely lands on 1: with frames of 0.3 seconds it takes 0 and 0.6, then ends at 1.2.
  // The last line therefore sets the exact end value.
  for (float timer = 0; timer <= 1;) {
    SetGlobalVolume(Lerp(from, to, timer));
    timer += FADE_SPEED * Clock::DeltaTime();
    co_await NextFrame();
  }
  if (thenStopAll) StopAll();
  SetGlobalVolume(to);
}

// ---- The player's switch ----

bool SoundController::IsSFXEnabled() { return Preferences::GetInt(SharedKeys::SFX, 1) == 1; }

void SoundController::SetSFXEnabled(bool isEnabled) {
  // Stored as 1 or 0; IsSFXEnabled takes a missing entry as 1, and anything other than 1 as off.
  Preferences::SetInt(SharedKeys::SFX, isEnabled);
  SetGlobalVolume(isEnabled);                  // a loop that began in silence is heard from now on
  ToggleMixerParameter(SFX_MIXER_VOLUME_TAG, isEnabled);
}

void SoundController::ToggleMixerParameter(const char* parameter, bool isEnabled) {
  Mixer::SetParameter(parameter, isEnabled ? MAX_MIXER_VOLUME : MIN_MIXER_VOLUME);
}

REGISTER_COMPONENT(SoundSource, SoundController)
