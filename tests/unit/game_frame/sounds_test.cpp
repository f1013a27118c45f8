/*
 * Plays short clips through SoundController and checks its pool of sources, its fades, what it
 * refuses and what the mixer really puts out. SetUp keeps a small sound table and its clips in
 * Assets before it creates the controller. Most tests then ask for sounds and let Run move stage
 * and mixer on together, while a Recording or a direct Render shows what was heard. The last test
 * needs no controller: it compares the sound groups in the game's headers with their texts.
 */
#include <gtest/gtest.h>
#include <regex>
#include "engine/audio/mixer.h"
#include "engine/scene/authored.h"
#include "engine/scene/stage.h"
#include "game/frame/audio/lasting_sound.h"
#include "game/frame/audio/sound_group.h"
#include "game/frame/audio/ui_sounds.h"
#include "game/frame/motion/reveal.h"
#include "game/frame/scenes/scene_transition_controller.h"
#include "tests/unit/engine_data/temporary_folder.h"
#include "tests/unit/quiet_log.h"

namespace {

class SoundsTest : public testing::Test {
 protected:
  void SetUp() override {
    static const bool once = (Files::SetContentFolder("content"), RegisterSounds(), true);
    ASSERT_TRUE(once);
    Mixer::Reset();
    auto table = std::make_shared<Table<SoundTable>>();
    table->groups = {{"ui", {{"Pop", {"pop 1", "pop 2", "pop 3"}}}}, {"moment", {{"Reveal", {"chord"}}, {"ShellFlies", {"shell"}}}}};
    // Kept under the name of the real table, so that the controller works with these five clips
    // and not with the game's own.
    Assets::Keep(typeid(Table<SoundTable>), "sounds/clips", table);
    for (const char* clip : {"pop 1", "pop 2", "pop 3", "chord", "shell"}) Assets::Keep(typeid(SoundClip), clip, Hum());
    Template("frame/sound_controller").Instantiate();
    ASSERT_TRUE(SoundController::instance);
  }
  void TearDown() override {
    Stage::Reset();
    Mixer::Reset();
    Assets::Clear();
  }
  static void Run(float seconds) {
    for (int frame = int(seconds * 60); frame > 0; --frame) {
      Stage::RunFrame(1 / 60.0, false);
      Mixer::Step(1 / 60.0);
    }
  }
  // Counts the sources in the pool, whether they play or rest.
  static size_t Pooled() { return SoundController::instance->Object()->FindChild("Pool")->Children().size(); }

  static std::shared_ptr<const SoundClip> Hum() { return SoundClip::FromSamples(std::vector<int16_t>(32000, 8000), 32000); }    // a second

  SoundAsset hum{Hum()};
  QuietLog quiet;
  TemporaryFolder folder;
};

TEST_F(SoundsTest, PoolGrowsWhenNeededAndShrinksWithTheScene) {
  std::vector<Ref<AudioSource>> playing;
  // Nine at once is one more than the eight to which the pool returns below.
  for (int i = 0; i < 9; ++i) playing.push_back(SoundController::PlayAudioClip(hum, {.spatial = true, .x = float(i)}));
  EXPECT_TRUE(std::ranges::all_of(playing, [](const auto& source) { return source && source->IsPlaying(); }));
  EXPECT_EQ(Pooled(), 9u);

  SoundController::instance->FadeOutSFX();
  // While the scene is being left, even this option doesn't get a sound through.
  EXPECT_EQ(SoundController::PlayAudioClip(hum, {.evenDuringTransition = true}), nullptr) << "the scene is being left";
  Run(1);
  EXPECT_EQ(Pooled(), 8u);
  SoundController::instance->FadeInSFX();
  EXPECT_NE(SoundController::PlayAudioClip(hum), nullptr);
}

TEST_F(SoundsTest, LoopsPlayUntilTheyAreStopped) {
  AudioSource* loop = SoundController::PlayAudioClip(hum, {.loop = true});
  AudioSource* once = SoundController::PlayAudioClip(hum, {.spatial = true});
  // Longer than the clip's one second, so only the loop can still be playing.
  Run(1.5f);
  EXPECT_TRUE(loop->IsPlaying());
  EXPECT_FALSE(once->Object()->IsActive()) << "free again";
  SoundController::StopAudioSourceWithFade(loop, 0.5f);
  Run(0.3f);
  // 18 frames into a fade of 30 the loop still plays; after 36 its source must be back in the
  // pool.
  EXPECT_TRUE(loop->IsPlaying());
  Run(0.3f);
  EXPECT_FALSE(loop->Object()->IsActive());
}

TEST_F(SoundsTest, ALoopThatBeganInSilenceIsHeardOnceSoundsAreOn) {
  SoundController::instance->SetSFXEnabled(false);
  AudioSource* loop = SoundController::PlayAudioClip(hum, {.volume = 0.5f, .loop = true});
  // A loop gets its source even while sounds are off, and the volume of 0.5 is remembered for
  // later.
  EXPECT_EQ(loop->Volume(), 0);
  SoundController::instance->SetSFXEnabled(true);
  EXPECT_EQ(loop->Volume(), 0.5f);

  SoundController::instance->FadeInSFX();      // as a room opens, whose first frames take long
  loop = SoundController::PlayAudioClip(hum, {.volume = 0.5f, .loop = true});
  // Five frames of 0.3 seconds: steps this large must still bring the fade to exactly 0.5.
  for (int frame = 0; frame < 5; ++frame) Stage::RunFrame(0.3, false);
  EXPECT_EQ(loop->Volume(), 0.5f);
}

TEST_F(SoundsTest, WhatIsKeptMayPlayAnewWhereItEnded) {
  LastingSound kept;
  AudioSource* first = SoundController::PlayAudioClip(hum, {.spatial = true});
  kept.Start(first);
  Run(1.5f);
  AudioSource* again = SoundController::PlayAudioClip(hum, {.spatial = true});
  // The pool must hand out the same source again, or the next call wouldn't test the case.
  ASSERT_EQ(again, first);
  // What was kept and what is new are the same source here; stopping the old one first would
  // silence the new one.
  kept.Start(again);
  Run(0.3f);
  EXPECT_TRUE(again->IsPlaying());
}

TEST_F(SoundsTest, NoTwoSoundAlike) {
  std::set<float> pitches;
  for (int i = 0; i < 8; ++i) pitches.insert(SoundController::PlayAudioClip(hum, {.spatial = true})->Pitch());
  // The set drops equal pitches, so more than four must differ among eight.
  EXPECT_GT(pitches.size(), 4u);
  EXPECT_TRUE(*pitches.begin() >= 0.95f && *pitches.rbegin() <= 1.05f);
  EXPECT_EQ(SoundController::PlayAudioClip(hum, {.spatial = true, .pitch = 1.25f})->Pitch(), 1.25f) << "unless it is asked for";
}

TEST_F(SoundsTest, WhatIsAskedForTwiceAtOnceIsHeardOnce) {
  Recording heard;
  Mixer::Record(&heard);
  for (int frame = 0; frame < 4; ++frame) {
    // The second request of a pair still gets a source in return, though it starts nothing new.
    for (int i = 0; i < 2; ++i) EXPECT_TRUE(SoundController::PlayAudioClip(hum));
    Run(1 / 60.0f);
  }
  Mixer::Record(nullptr);
  // Eight requests in four frames make two starts: the first frame's sound also covers the second
  // frame, and the third begins anew.
  EXPECT_EQ(heard.starts.size(), 2u) << "also when it comes a frame later";
}

TEST_F(SoundsTest, WhatSoundsIsLeftAloneByWhatComesNext) {
  auto loudness = [](float seconds) {
    // Two values for each moment, left and right.
    std::vector<float> heard(size_t(seconds * Mixer::RATE) * 2);
    Mixer::Render(heard);
    return *std::max_element(heard.begin(), heard.end());
  };
  AudioSource* shared = SoundController::PlayAudioClip(hum, {.pitch = 1});
  const float before = loudness(0.1f);
  // Sounds without a place share one source. The new one's volume and pitch must hold for itself
  // alone, or the hum would nearly vanish.
  EXPECT_EQ(SoundController::PlayUISound(UISounds::Pop, {.volume = 0.001f, .pitch = 2}), shared);
  EXPECT_NEAR(loudness(0.1f), before, before * 0.1f);
  SoundController::StopAudioSource(shared);
  EXPECT_TRUE(shared->IsPlaying()) << "it belongs to nobody";
  loudness(0.7f);
  // 0.1 + 0.1 + 0.7 = 0.9 seconds have been heard of a clip of one second. Had the hum taken on
  // pitch 2 after the first 0.1, it would have ended at 0.55.
  EXPECT_TRUE(shared->IsPlaying()) << "as long as before";
}

TEST_F(SoundsTest, WhatIsNewIsHeardThoughTheRoomIsStillOpening) {
  // Set by hand, as if a cover were still opening; the plain Pop is refused for it, the sounds of
  // Reveal are not.
  SceneObject::Create("Cover")->Add<SceneTransitionController>()->FadeActive = true;
  EXPECT_EQ(SoundController::PlayUISound(UISounds::Pop), nullptr);
  Recording recording;
  Mixer::Record(&recording);
  Reveal(SceneObject::Create("Trophy"), {.parts = RevealParts::Shells});
  Run(0.1f);
  Mixer::Record(nullptr);
  std::set<std::string> heard;
  for (const Recording::Start& start : recording.starts) heard.insert(start.clip);
  // A set, so it doesn't matter how many shells fly.
  EXPECT_EQ(heard, (std::set<std::string>{"chord", "shell"}));
}

SOUND_GROUP(TestSounds, nowhere, None, Missing)

TEST_F(SoundsTest, NoneIsSilenceAndAMissingSoundIsNamed) {
  std::vector<std::string> logged;
  int id = AddLogListener([&](const LogEntry& entry) { logged.push_back(entry.message); });
  EXPECT_EQ(SoundController::Play(TestSounds::None), nullptr);
  EXPECT_EQ(SoundController::Play(TestSounds::Missing), nullptr);
  // The listener writes into a local vector and so has to go before the test ends.
  RemoveLogListener(id);
  // Exactly one entry: None stays silent in the log too, while Missing is named with the text file
  // of its group.
  EXPECT_EQ(logged, std::vector<std::string>{"Missing sound was not found in dictionary! It belongs into content/sounds/effects/nowhere.txt"});
}

// Every group, wherever its header lies, has a text with one line for each of its names but None, and no line that nobody names.
TEST(SoundGroups, HaveATextThatMakesEachOfTheirSounds) {
  // The first pattern wants a line that starts with SOUND_GROUP and takes the group's name, its
  // file and the list of sounds. The last one takes the first word of each line that has " :"
  // further on.
  const std::regex group(R"(\nSOUND_GROUP\((\w+), (\w+),([^)]*)\))"), word(R"(\w+)"), line(R"((?:^|\n)(\w+)[^\n]* :)");
  // The part chooses what is collected: 0 is the whole match, 1 the first bracket.
  auto words = [](const std::string& text, const std::regex& pattern, int part) {
    std::set<std::string> found;
    for (std::sregex_iterator i(text.begin(), text.end(), pattern), end; i != end; ++i) found.insert((*i)[part]);
    return found;
  };
  int groups = 0;
  for (const auto& file : std::filesystem::recursive_directory_iterator("game")) {
    if (file.path().extension() != ".h") continue;
    const std::string header = Files::Read(file.path().string()).value();
    for (std::sregex_iterator i(header.begin(), header.end(), group), end; i != end; ++i, ++groups) {
      // A missing text counts as empty, so it shows up as a difference in names and doesn't stop
      // the search.
      const std::string effects = Files::Read("content/sounds/effects/" + (*i)[2].str() + ".txt").value_or("");
      std::set<std::string> names = words((*i)[3], word, 0);
      names.erase("None");
      EXPECT_EQ(words(effects, line, 1), names) << (*i)[1];
    }
  }
  // If the pattern matched nothing, the loop would pass without having compared anything.
  EXPECT_GE(groups, 6);
}

}  // namespace
