/*
 * Tests the making of music and effects, from their text to the files that ship. Tunes are read,
 * checked for discords, rendered and measured; effects are rendered and held to common limits of
 * loudness and smoothness. One test sends a tune through encoding and the Mixer to hear its loop,
 * and the last bakes a small folder twice to see what is written anew. The tests of shipped tunes
 * read content/ relative to the working directory.
 */
#include "bake/sounds/sounds.h"
#include <gtest/gtest.h>
#include <unistd.h>
#include <fstream>
#include <sstream>
#include "bake/parallel.h"
#include "bake/read_file.h"
#include "bake/sounds/effect.h"
#include "bake/sounds/sound_file.h"
#include "bake/sounds/tune.h"
#include "engine/audio/mixer.h"

namespace fs = std::filesystem;

namespace {
void WriteText(const fs::path& path, const std::string& text) {
  // A stream doesn't create missing folders and would fail without a word. As a temporary it also
  // closes at the end of the next statement, so the text is on disk before anything reads it.
  fs::create_directories(path.parent_path());
  std::ofstream(path, std::ios::binary) << text;
}

/// A jump between neighbours, beside the largest elsewhere nearby.
void ExpectSmooth(const std::vector<float>& samples, size_t seam) {
  auto steepest = [&](size_t from, size_t to) {
    float most = 0;
    // Measures the change of slope, not the slope: 0, .1, .2 gives 0, while 0, 0, 1 gives 1. A
    // steep but steady wave thus doesn't count as a jump.
    for (size_t i = from; i < to; ++i) most = std::max(most, std::abs(samples[i] - 2 * samples[i - 1] + samples[i - 2]));
    return most;
  };
  // The 80 samples around the seam may be at most half as rough again as the roughest stretch
  // beside them. The seam needs at least 4002 samples before it and 4000 after it, or this reads
  // outside the vector.
  EXPECT_LT(steepest(seam - 40, seam + 40), 1.5f * std::max(steepest(seam - 4000, seam - 40), steepest(seam + 40, seam + 4000)));
}

constexpr char SMALL_TUNE[] = "bpm 120\nkey C\npad organ .5 * . . . . . . .\nchords C F G C\nlead flute .4 E5 . . . . . . . | F5 . . . . . . . | D5 . . . . . . . | C5 . . . . . . . |\n";
}  // namespace

TEST(Tunes, ThatShipAreInTune) {
  int count = 0;
  for (const auto& entry : fs::recursive_directory_iterator("content/sounds/music")) {
    if (entry.path().extension() != ".txt" || entry.path().filename() == "README.txt") continue;
    Tune tune = Tune::Read(ReadFile(entry.path()));
    for (const std::string& discord : tune.Discords()) ADD_FAILURE() << entry.path() << ": " << discord;
    EXPECT_GE(tune.Bars(), 16) << entry.path();
    ++count;
  }
  // Without a least number the test would pass when it finds hardly any tunes to check.
  EXPECT_GE(count, 19);
}

TEST(Tunes, ThatPlayTogetherFitTogether) {
  // The room's length must be a whole multiple of each layer's, so that looping layers meet again
  // where the room starts over. A room of 64 seconds takes a layer of 32, but one of 48 would
  // leave 16.
  double seconds = Tune::Read(ReadFile("content/sounds/music/room.txt")).Seconds();
  for (std::string layer : {"garden", "beach", "Birthday/birthday", "Christmas/garden-xmas", "Christmas/room-xmas", "Christmas/beach-xmas", "Christmas/party-xmas"})
    EXPECT_EQ(std::fmod(seconds, Tune::Read(ReadFile("content/sounds/music/" + layer + ".txt")).Seconds()), 0) << layer;
}

// Each tune alone is held down as it is made; the rooms play three at once, at these volumes.
TEST(Tunes, OfTheRoomsLeaveTheEffectsOnTop) {
  const std::vector<std::pair<std::string, float>> layers = {{"garden", 0.8f}, {"room", 0.7f}, {"beach", 0.7f}};
  for (bool isChristmas : {false, true}) {
    // Sized beforehand, so that each call below writes only its own element and the vector never
    // grows meanwhile.
    std::vector<StereoWave> waves(layers.size());
    ForAll(layers.size(), [&](size_t i) {
      const std::string& name = layers[i].first;
      waves[i] = Tune::Read(ReadFile("content/sounds/music/" + (isChristmas ? "Christmas/" + name + "-xmas" : name) + ".txt")).Render();
    });
    StereoWave all{Wave(waves[0].left.size()), Wave(waves[0].left.size())};
    for (size_t i = 0; i < layers.size(); ++i) {
      MixIn(all.left, waves[i].left, 0, layers[i].second);
      MixIn(all.right, waves[i].right, 0, layers[i].second);
    }
    EXPECT_LT(PhoneLoudness(all.left, all.right, 0), MUSIC_ON_PHONE + 0.5f) << (isChristmas ? "at Christmas" : "");
  }
}

TEST(Tunes, NameWhatIsWrongAndWhere) {
  struct Case { std::string text, says; };
  for (const Case& c : {Case{"bpm 100\nlead flute .5 C5 . . . | D5 . . . . . . . |", "2: bar 1 of 'lead' has 4 steps instead of 8"},
                        Case{"bpm 100\n\nlead flue .5 C5", "3: no such instrument: 'flue'"},
                        Case{"chords C Hm", "1: no such note: 'Hm'"},
                        Case{"order A B\nsection A\nlead flute .5 C5", "1: no section 'B'"}}) {
    try {
      Tune::Read(c.text);
      ADD_FAILURE() << "accepted: " << c.text;
    } catch (const std::invalid_argument& fault) {
      EXPECT_EQ(fault.what(), c.says);
    }
  }
  EXPECT_TRUE(Tune::Read(SMALL_TUNE).Discords().empty());
  std::string wrong = SMALL_TUNE;
  // The C sharp replaces the F over the chord of F. The dot goes back in with it, so the bar keeps
  // its eight steps and is faulted for its sound alone.
  wrong.replace(wrong.find("F5 ."), 4, "C#5 .");
  EXPECT_EQ(Tune::Read(wrong).Discords().size(), 2u);
}

TEST(Tunes, HoldNoChordOverTheNext) {
  // Bars one and three change chord halfway, at the fifth step. The short pattern must sound
  // exactly like the one written out by bars.
  auto render = [](const std::string& notes) { return Tune::Read("bpm 120\nkey C\nchords C,F G C,G F\npad organ .5 " + notes).Render().left; };
  // A held chord is struck anew when the chord changes.
  EXPECT_EQ(render("* . . . . . . ."), render("* . . . * . . . | * . . . . . . . | * . . . * . . . | * . . . . . . . |"));
  // A single note is not struck again but ends at the change: its hold on the fifth step becomes a
  // rest in the split bars and stays in the others.
  EXPECT_EQ(render("1 . . . . - 3 ."), render("1 . . . - - 3 . | 1 . . . . - 3 . | 1 . . . - - 3 . | 1 . . . . - 3 . |"));
}

TEST(Tunes, LoopWithoutASeam) {
  StereoWave wave = Tune::Read(SMALL_TUNE).Render();
  auto clip = SoundClip::FromFile(EncodeMusic(wave));
  ASSERT_TRUE(clip);
  EXPECT_EQ(clip->Frames(), int64_t(wave.left.size()));
  // The Mixer's state is shared by the whole program, so it is emptied before and after; otherwise
  // other sounds would mix in, or this loop would play on into later tests.
  Mixer::Reset();
  Mixer::Play(SoundAsset(clip), {.loop = true});
  // Two and a half rounds hold two seams with enough sound after the second. Samples alternate
  // left and right, hence twice the size and the step of two below.
  std::vector<float> heard(size_t(clip->Length() * 2.5f * Mixer::RATE) * 2), left(heard.size() / 2);
  Mixer::Render(heard);
  for (size_t i = 0; i < left.size(); ++i) left[i] = heard[i * 2];
  size_t seam = size_t(clip->Length() * Mixer::RATE);
  ExpectSmooth(left, seam);
  ExpectSmooth(left, seam * 2);
  Mixer::Reset();
}

TEST(Effects, AreAsLoudAsEachOtherAndNeverHarsh) {
  // Volumes of .01 and 9 must come out equally loud: a sound is levelled after its layers are
  // made.
  for (const char* layers : {"sine f=400>900 len=.4 vol=.01", "sine f=300>200 len=.4", "noise len=.8 a=.1 vol=9", "voice say=wa-bi-lu len=.6", "marimba f=523"}) {
    Wave wave = Effect::Read("Test", "", layers).Render(0);
    float peak = 0;
    for (float sample : wave) peak = std::max(peak, std::abs(sample));
    EXPECT_LT(peak, PEAK * 1.02f) << layers;
    EXPECT_NEAR(Loudness(wave, wave, 0.2f), -19, 1.5f) << layers;
    EXPECT_GT(PhoneLoudness(wave, wave, 0.2f), EFFECT_ON_PHONE) << layers;
    // A sound that starts or ends away from zero would click.
    EXPECT_LT(std::abs(wave.front()), 0.01f) << layers;
    EXPECT_LT(std::abs(wave.back()), 0.001f) << layers;
  }
  // Reading and rendering are tried together, so a mistake may be refused at either step.
  for (const char* layers : {"bell at=.1", "bell at=-.1", "sine vib=6", "sine vol=0", "sine f=300 len=.012", "sine len=0,3"}) EXPECT_THROW(Effect::Read("Test", "", layers).Render(0), std::invalid_argument) << layers;
  for (const char* layers : {"sine f=221 len=9 r=.1 vib=3.3,1", "noise len=9 r=.1 lp=600", "marimba f=523 at=.9 ; marimba f=392"}) {
    Wave wave = Effect::Read("Test", "loop=1 room=.2", layers).Render(0);
    // A loop is exactly one second long, even where a layer asks for nine or starts at .9 and
    // rings on past the end.
    ASSERT_EQ(wave.size(), size_t(SOUND_RATE));
    wave.insert(wave.end(), wave.begin(), wave.end());
    ExpectSmooth(wave, SOUND_RATE);
  }
}

TEST(SoundBaking, DoesOnlyWhatChanged) {
  fs::path folder = fs::temp_directory_path() / ("sounds" + std::to_string(getpid())), sounds = folder / "sounds", made = folder / "out/resources";
  WriteText(sounds / "effects/ui.txt", "Pop x2 : sine len=.2\nClick : noise len=.05\n");
  WriteText(sounds / "music/deep/small.txt", SMALL_TUNE);
  SoundBake first = BakeSounds(sounds, folder / "out");
  EXPECT_TRUE(first.faults.empty());
  // Pop_1, Pop_2, Click, the tune and clips.json make five.
  EXPECT_EQ(first.written, 5);                       // with the list of clips
  EXPECT_TRUE(fs::exists(made / "sounds/ui/Pop_2.wav"));
  EXPECT_TRUE(fs::exists(made / "Audio/Music/deep/small.ogg"));
  EXPECT_NE(ReadFile(made / "sounds/clips.json").find(R"("Pop": ["sounds/ui/Pop_1", "sounds/ui/Pop_2"])"), std::string::npos);
  EXPECT_EQ(BakeSounds(sounds, folder / "out").written, 0);

  // A recording takes the place of a made sound; what is gone goes; what is wrong is named and left out.
  WriteText(sounds / "effects/ui.txt", "Click : noise len=.05\nBad : nose len=.02\n");
  // Recordings lie under the same path as in the output. This one isn't even a sound, which shows
  // that it is copied as it is.
  WriteText(sounds / "recorded/sounds/ui/Click.wav", "a recording");
  SoundBake second = BakeSounds(sounds, folder / "out");
  ASSERT_EQ(second.faults.size(), 1u);
  EXPECT_EQ(second.faults[0], (sounds / "effects/ui.txt").string() + ":2: no such wave: 'nose'");
  EXPECT_EQ(ReadFile(made / "sounds/ui/Click.wav"), "a recording");
  EXPECT_FALSE(fs::exists(made / "sounds/ui/Pop_1.wav"));
  fs::remove_all(folder);
}
