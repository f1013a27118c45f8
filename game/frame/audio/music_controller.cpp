/*
 * Decides which music is heard as the game moves between title, rooms and mini-games. PlayMusic
 * hands a new track to SwitchTrack, which stops the old one if it belongs to the other kind, then
 * starts either the single soundtrack or the rooms' layers. Party music runs beside those layers
 * and is made audible or silent by its volume. The current track is set before anything is
 * stopped, and the ending of parties relies on that. FirstFrame has to choose the seasonal clips
 * before the title or the rooms can play them.
 */
#include "game/frame/audio/music_controller.h"
#include "engine/data/preferences.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/progress/christmas_event_data_manager.h"
#include "game/frame/progress/player_data_manager.h"
#include "sdk/save/shared_keys.h"
#include "sdk/util/single_instance.h"

namespace {

constexpr const char* MUSIC_MIXER_VOLUME_TAG = "MusicVolume";
constexpr float FADE_EFFECT_DURATION = 0.7f;               // seconds
constexpr float BIRTHDAY_MUSIC_VOLUME = 0.6f;
constexpr float ROOM_VOLUME_UNDER_PARTY = 0.43f;
const std::string AUDIO_RESOURCES_PATH = "Audio/Music/";
const std::string FOOD_AUDIO_RESOURCES_FOLDER = "Food Mini-Game/";
const std::string BDAY_AUDIO_RESOURCES_FOLDER = "Birthday/";
const std::string XMAS_AUDIO_RESOURCES_FOLDER = "Christmas/";
const std::string XMAS_AUDIO_SUFFIX = "-xmas";

// For a name like "room" this gives "Audio/Music/room", or at Christmas
// "Audio/Music/Christmas/room-xmas".
std::string SeasonalPath(const std::string& name, bool isChristmas) {
  return AUDIO_RESOURCES_PATH + (isChristmas ? XMAS_AUDIO_RESOURCES_FOLDER + name + XMAS_AUDIO_SUFFIX : name);
}

/// Played by the rooms' layers, which postcards keep; all else by the one soundtrack.
bool IsOfRooms(Track track) { return track == Track::Main || track == Track::Mask; }

// A missing key is logged and gives an empty name, so the caller goes on with a path that lacks
// its file name.
template <class Map, class Key>
std::string NameOf(const Map& names, Key key) {
  auto found = names.find(key);
  if (found != names.end()) return found->second;
  LogError("there is no music for " + EnumName(key));
  return {};
}

}  // namespace

void AudioLoadData::CheckNames(const NameFault& fault) const {
  // Goes over maps only, which is why the single names below are wrapped into maps of one entry.
  // Each name without a clip is reported under the field it stands in.
  const auto check = [&](std::string_view value, const std::string& folder, const auto& names) {
    for (const auto& [place, name] : names)
      if (!SoundClip::Exists(AUDIO_RESOURCES_PATH + folder + name)) fault(value, "there is no music '" + folder + name + "'");
  };
  check("intro", "", std::map<int, std::string>{{0, intro}});
  check("roomAudio", "", roomAudio);
  check("minigamesAudio", "", minigamesAudio);
  check("restaurantsAudio", FOOD_AUDIO_RESOURCES_FOLDER, restaurantsAudio);
  check("bdayPartyAudio", BDAY_AUDIO_RESOURCES_FOLDER, std::map<int, std::string>{{0, bdayPartyAudio}});
}

void MusicController::Created() {
  // A second controller leaves here, before it can touch the music or the preferences.
  if (!KeepSingle(this, instance)) return;
  mainMusic->Object()->SetActive(false);
  SetMusicEnabled(IsMusicEnabled());           // a link may lead past the title
}

void MusicController::FirstFrame() {
  bool isChristmas = ChristmasEventDataManager::Instance().IsChristmasEventEnabled();
  introPath = SeasonalPath(audioLoadData->intro, isChristmas);
  for (WorldTypeMusic type : EnumValues<WorldTypeMusic>())
    mainMusic->Layer(type).sources.front()->SetClip(SoundAsset(SeasonalPath(NameOf(audioLoadData->roomAudio, type), isChristmas)));
}

// ---- Tracks ----

void MusicController::PlayMusic(Track next) {
  // None gets through even if it is the current track already; the soundtrack is then faded out
  // from whatever volume it has.
  if (instance && (next != instance->track || next == Track::None)) instance->SwitchTrack(next);
}

void MusicController::SwitchTrack(Track next) {
  Track previous = std::exchange(track, next);
  if (next == Track::None) return StopTrack(previous);
  // Not everyone has stopped what played before: a link leads straight into a room.
  if (previous != Track::None && next != Track::Mask && IsOfRooms(previous) != IsOfRooms(next)) StopTrack(previous);
  switch (next) {
    case Track::Intro: return PlaySoundtrack(introPath);
    case Track::Main:
      mainMusic->Object()->SetActive(true);
      mainMusic->FadeIn();
      // Has to come before the rewinding below, so that a party clip set just now also starts at
      // zero, in step with the layers.
      TryPlayBirthdayMusic();
      // The parties' music is one more layer of the rooms': it keeps their time, heard or not.
      for (AudioSource* party : {birthdayMusic.Get(), xmasPartyMusic.Get()}) party->SetPlayPosition(0);
      return;
    case Track::Mask:
    case Track::Restaurant: return;          // what plays goes on, or has been chosen already
    default: return PlaySoundtrack(AUDIO_RESOURCES_PATH + NameOf(audioLoadData->minigamesAudio, next));
  }
}

void MusicController::StopTrack(Track previous) {
  if (IsOfRooms(previous)) {
    // Must come before the parties end. EndCelebrationMusic resets the Room layer, which has no
    // effect only while the fade-out is on; the other way round, a room lowered to 0.43 would jump
    // to full volume just as it should fade.
    mainMusic->FadeOut();
    return EndCelebrationMusic();
  }
  // Starts from the present volume, so that a fade-in cut short doesn't jump. The clip is released
  // only when silence is reached.
  FadeAudioSource(sourceMusic.Get(), sourceMusic->Volume(), 0, FADE_EFFECT_DURATION).OnComplete([this] { StopSource(sourceMusic.Get()); });
}

void MusicController::PlaySoundtrack(const std::string& path) {
  sourceMusic->SetClip(SoundAsset(path));
  // Sets the volume to 0 at once, so that Play on the next line starts unheard.
  FadeAudioSource(sourceMusic.Get(), 0, 1, FADE_EFFECT_DURATION);
  sourceMusic->Play();
}

void MusicController::PlayRestaurantMusic(RestaurantType restaurant) {
  if (!instance) return;
  // Played before the track is announced: going from one restaurant to another leaves the track at
  // Restaurant, and PlayMusic then does nothing. Coming from a room, PlayMusic still fades the
  // layers out.
  instance->PlaySoundtrack(AUDIO_RESOURCES_PATH + FOOD_AUDIO_RESOURCES_FOLDER + NameOf(instance->audioLoadData->restaurantsAudio, restaurant));
  PlayMusic(Track::Restaurant);
}

void MusicController::StopSource(AudioSource* source) {
  source->SetClip(nullptr);
  source->SetVolume(0);
  source->Stop();
}

Tween MusicController::FadeAudioSource(AudioSource* source, float from, float to, float seconds) {
  // One fade for each object: two at once would both write the volume, step by step.
  Tweens::Cancel(source->Object());
  source->SetVolume(from);                   // not only with the tween's first step: it would be heard
  return Tweens::Value(source->Object(), from, to, seconds, [source](float volume) { source->SetVolume(volume); });
}

double MusicController::Beat() {
  // At 96 beats a minute, 10 seconds into the room's piece are beat 16. Elsewhere the clock is
  // multiplied by the same 1.6, so the tempo stays the same.
  return instance && IsOfRooms(instance->track) ? instance->mainMusic->Beat() : Clock::Time() * MainGameMusic::BEATS_A_SECOND;
}

// ---- Parties ----

void MusicController::TryPlayBirthdayMusic() {
  // The clip doubles as the mark that the music is running already. StopSource clears it, so the
  // next visit to the rooms loads it again. Making it heard is left to PlayCelebrationMusic.
  if (birthdayMusic->Clip() || !PlayerDataManager::Instance().IsBirthdayCakeUnlocked()) return;
  birthdayMusic->Object()->SetActive(true);
  birthdayMusic->SetClip(SoundAsset(AUDIO_RESOURCES_PATH + BDAY_AUDIO_RESOURCES_FOLDER + audioLoadData->bdayPartyAudio));
  birthdayMusic->Play();
}

AudioSource* MusicController::PartySource(CelebrationTypes type) const {
  // Every type but ChristmasParty shares the birthday source.
  return type == CelebrationTypes::ChristmasParty ? xmasPartyMusic.Get() : birthdayMusic.Get();
}

void MusicController::PlayCelebrationMusic(CelebrationTypes type) {
  // While parties end, a tween writes both volumes at each step and would fight with a new fade,
  // so the request is dropped.
  if (!instance || instance->isCelebMusicFadingOut) return;
  FadeAudioSource(instance->PartySource(type), 0, BIRTHDAY_MUSIC_VOLUME, FADE_EFFECT_DURATION);
  MainMusic()->SetMusicVolume(WorldTypeMusic::Room, ROOM_VOLUME_UNDER_PARTY);
}

void MusicController::FadeOutCelebrationMusic(CelebrationTypes type) {
  if (!instance || instance->isCelebMusicFadingOut) return;
  AudioSource* party = instance->PartySource(type);
  // Only the volume goes down. The clip plays on unheard and keeps time with the layers, so a
  // later party comes in on the beat.
  FadeAudioSource(party, party->Volume(), 0, FADE_EFFECT_DURATION);
  MainMusic()->ResetMusicVolume(WorldTypeMusic::Room);
}

void MusicController::StopAndUnloadCelebrationMusic() {
  if (instance) instance->EndCelebrationMusic();
}

void MusicController::EndCelebrationMusic() {
  float volume = birthdayMusic->Volume(), christmasVolume = xmasPartyMusic->Volume();
  // True when a party ends but the player stays: the birthday clip is then only silenced. On
  // leaving, SwitchTrack has already set the new track, so the clip is unloaded and its object
  // switched off.
  bool staysInRoom = track == Track::Main;
  isCelebMusicFadingOut = true;
  // Tied to this object: the party's own may be inactive or have other fades.
  Tweens::Value(Object(), 1, 0, FADE_EFFECT_DURATION, [=, this](float factor) {
    // Scaled from the volume at the start, so that each source keeps its own level: 0.6 is at 0.3
    // halfway, and a silent one stays silent.
    birthdayMusic->SetVolume(volume * factor);
    xmasPartyMusic->SetVolume(christmasVolume * factor);
  }).OnComplete([this, staysInRoom] {
    if (!staysInRoom) {
      StopSource(birthdayMusic.Get());
      birthdayMusic->Object()->SetActive(false);
    }
    isCelebMusicFadingOut = false;
  });
  mainMusic->ResetMusicVolume(WorldTypeMusic::Room);
}

// ---- The player's switch ----

bool MusicController::IsMusicEnabled() { return Preferences::GetInt(SharedKeys::MUSIC, 1) == 1; }

void MusicController::SetMusicEnabled(bool isEnabled) {
  Preferences::SetInt(SharedKeys::MUSIC, isEnabled);
  // No source is stopped, so tracks and beat run on while the music is off, and switching it on
  // again picks up in the middle.
  SoundController::ToggleMixerParameter(MUSIC_MIXER_VOLUME_TAG, isEnabled);
}

REGISTER_COMPONENT(MusicController)
