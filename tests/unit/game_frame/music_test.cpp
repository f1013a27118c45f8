/*
 * Plays music through the controller and the mixer and checks which clip each source holds, how
 * loud it is and whether it still plays. A test first sets what the controller should find when it
 * is created, such as the date or the preferences, and then calls Start, which keeps the clips and
 * only then creates the controller. Run moves the stage and the mixer on together, and the tests
 * read the sources between two runs.
 */
#include "engine/audio/mixer.h"
#include "engine/data/preferences.h"
#include "engine/scene/authored.h"
#include "engine/scene/template.h"
#include "game/frame/audio/music_controller.h"
#include "game/frame/audio/sound_controller.h"
#include "sdk/save/shared_keys.h"
#include "tests/unit/game_frame/saved_game.h"

namespace {

class MusicTest : public SavedGameTest {
 protected:
  void SetUp() override {
    // A static is initialised once in a process, so the sounds are registered for the first test
    // only; the comma makes the value true.
    static const bool once = (RegisterSounds(), true);
    ASSERT_TRUE(once);
    Mixer::Reset();
  }
  void TearDown() override {
    // Taken down from the user to the used: scene objects with their sources, then the mixer, then
    // the clips.
    Stage::Reset();
    Mixer::Reset();
    Assets::Clear();
  }

  /// With a second of sound in place of every tune that was not baked here.
  void Start() {
    for (const char* tune : {"title", "garden", "room", "beach", "jumper", "Food Mini-Game/diner", "Christmas/title-xmas", "Christmas/garden-xmas",
                             "Christmas/room-xmas", "Christmas/beach-xmas", "Christmas/party-xmas"})
      Assets::Keep(typeid(SoundClip), std::string("Audio/Music/") + tune, SoundClip::FromSamples(std::vector<int16_t>(32000, 8000), 32000));
    Template("frame/music_controller").Instantiate();
    ASSERT_TRUE(MusicController::instance);
    Run(0.1f);
  }
  static void Run(float seconds) {
    // The half rounds to the nearest frame: 0.75 seconds give int(45.5) = 45 frames, and a product
    // just below a whole number loses none.
    for (int frame = int(seconds * 60 + 0.5f); frame > 0; --frame) {
      Stage::RunFrame(1 / 60.0, false);
      Mixer::Step(1 / 60.0);
    }
  }
  static MusicController& Music() { return *MusicController::instance; }
  static AudioSource& Source(const char* name) { return *Music().Object()->FindChild(name)->Find<AudioSource>(); }
};

TEST_F(MusicTest, ASoundtrackFadesInAndOutAndIsNotBegunAnew) {
  Start();
  AudioSource& source = Source("Soundtrack");
  Music().PlayMusic(Track::Intro);
  EXPECT_EQ(source.Clip().Path(), "Audio/Music/title");
  EXPECT_LT(source.Volume(), 0.1f);
  Run(0.75f);
  EXPECT_EQ(source.Volume(), 1);
  // A track that began anew would be read here near zero, as no frame has run since the call.
  Music().PlayMusic(Track::Intro);
  EXPECT_EQ(source.Volume(), 1);

  Music().PlayRestaurantMusic(RestaurantType::Diner);
  EXPECT_EQ(source.Clip().Path(), "Audio/Music/Food Mini-Game/diner");
  Music().StopCurrentTrack();
  // The fade-out still runs after 21 frames and must be over after 45, when the source has also
  // let go of its clip.
  Run(0.35f);
  EXPECT_TRUE(source.IsPlaying());
  Run(0.4f);
  EXPECT_FALSE(source.IsPlaying());
  EXPECT_FALSE(source.Clip());
}

TEST_F(MusicTest, TheRoomsLayersRiseTogetherAndRestAtTheirOwnVolumes) {
  Start();
  Music().PlayMusic(Track::Main);
  Run(0.5f);
  // A linear rise scaled to each layer's own volume would have Garden near 0.4 by now, outside the
  // tolerance.
  for (const char* layer : {"Rooms/Garden", "Rooms/Room", "Rooms/Beach"}) EXPECT_NEAR(Source(layer).Volume(), 0.5f, 0.05f);
  Run(0.6f);
  EXPECT_NEAR(Source("Rooms/Garden").Volume(), 0.8f, 0.001f);

  Music().PlayMusic(Track::Mask);
  EXPECT_TRUE(Source("Rooms/Garden").IsPlaying()) << "the postcards keep the room's music";
  Music().PlayMusic(Track::Main);
  Music().PlayCelebrationMusic(CelebrationTypes::ChristmasParty);
  EXPECT_NEAR(Source("Rooms/Room").Volume(), 0.43f, 0.001f);
  Run(0.75f);
  EXPECT_NEAR(Source("ChristmasParty").Volume(), 0.6f, 0.001f);
  // Room had a lead of 66 frames, so a party begun at its own start would be out of step.
  EXPECT_EQ(Source("ChristmasParty").PlayPosition(), Source("Rooms/Room").PlayPosition()) << "the party keeps the rooms' time";
  Music().FadeOutCelebrationMusic(CelebrationTypes::ChristmasParty);
  Run(0.75f);
  EXPECT_EQ(Source("ChristmasParty").Volume(), 0);

  Music().StopCurrentTrack();
  Run(1.1f);
  EXPECT_FALSE(Source("Rooms/Garden").IsPlaying());
  // The stopped source has its resting volume back and isn't left at the zero where the fade
  // ended.
  EXPECT_NEAR(Source("Rooms/Garden").Volume(), 0.8f, 0.001f);
}

TEST_F(MusicTest, OnePieceAtATimeEvenWhenNobodyStopsTheLast) {
  Start();
  Music().PlayMusic(Track::Intro);
  Run(1);
  Music().PlayMusic(Track::Main);            // a link opens a room
  Run(1.1f);
  EXPECT_FALSE(Source("Soundtrack").IsPlaying());
  EXPECT_TRUE(Source("Rooms/Garden").IsPlaying());
  Music().PlayRestaurantMusic(RestaurantType::Diner);
  Run(1.1f);
  EXPECT_EQ(Source("Soundtrack").Volume(), 1);
  EXPECT_FALSE(Source("Rooms/Garden").IsPlaying());
}

TEST_F(MusicTest, ChristmasHasItsOwnTunesInTheTitleAndTheRooms) {
  // Set before Start, since the rooms' clips are already chosen when it returns.
  WallClock::Set(*DateTime::From(2021, 12, 24, 12, 0, 0, DateTime::Kind::Local));
  Start();
  EXPECT_EQ(Source("Rooms/Garden").Clip().Path(), "Audio/Music/Christmas/garden-xmas");
  Music().PlayMusic(Track::Intro);
  EXPECT_EQ(Source("Soundtrack").Clip().Path(), "Audio/Music/Christmas/title-xmas");
  Music().PlayMusic(Track::Jumper);
  EXPECT_EQ(Source("Soundtrack").Clip().Path(), "Audio/Music/jumper");
}

TEST_F(MusicTest, WhatWasSwitchedOffIsSilentAlsoWhenNoTitleComesFirst) {
  for (const char* key : {SharedKeys::MUSIC, SharedKeys::SFX}) Preferences::SetInt(key, 0);
  Start();
  Template("frame/sound_controller").Instantiate();
  Recording heard;
  Mixer::Record(&heard);
  MusicController::PlayMusic(Track::Main);
  EXPECT_TRUE(SoundController::PlayAudioClip(SoundAsset("Audio/Music/title"), {.loop = true}));
  Run(1);
  Mixer::Record(nullptr);
  // The fixture clears SavedData but not these preferences, so they are put back here, before an
  // assertion can end the test.
  for (const char* key : {SharedKeys::MUSIC, SharedKeys::SFX}) Preferences::SetInt(key, 1);
  // The largest of no samples is undefined, and an empty recording would prove nothing.
  ASSERT_FALSE(heard.stereo.empty());
  EXPECT_LT(std::ranges::max(heard.stereo), 0.001f);
}

}  // namespace
