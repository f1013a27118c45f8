/*
 * Checks the mixer by its samples: sounds of a known level or wave go in, and the rendered stereo
 * is compared with what sums, times and slopes predict. Nothing plays in real time; Render and
 * Step both move the mixer's clock, so the amounts in a test add up. The mixer is shared by all,
 * hence the Reset before and after each test. The last test drives a MixCore directly, with
 * commands in place of Voice handles.
 */
#include "engine/audio/mix_core.h"
#include <gtest/gtest.h>
#include <cmath>

namespace {
constexpr int RATE = Mixer::RATE;

SoundAsset Constant(float level, float seconds, int rate = RATE) {
  return SoundAsset(SoundClip::FromSamples(std::vector<int16_t>(size_t(seconds * float(rate)), int16_t(level * 32768)), rate));
}

// Whole periods, so that it is seamless.
SoundAsset Sine(float hertz, float seconds, int rate) {
  std::vector<int16_t> samples(size_t(seconds * float(rate)));
  // A peak of 16384 is 0.5 of full scale, the amplitude that the slope in LoopsWithoutASeam counts
  // on.
  for (size_t i = 0; i < samples.size(); ++i)
    samples[i] = int16_t(std::lround(16384 * std::sin(2 * M_PI * hertz * double(i) / rate)));
  return SoundAsset(SoundClip::FromSamples(std::move(samples), rate));
}

class MixerTest : public testing::Test {
 protected:
  void SetUp() override { Mixer::Reset(); }
  void TearDown() override { Mixer::Reset(); }

  // What is heard next: the left side, or both in turn.
  static std::vector<float> HearBoth(float seconds) {
    // Two floats for each moment, left then right.
    std::vector<float> stereo(size_t(seconds * RATE) * 2);
    Mixer::Render(stereo);
    return stereo;
  }
  static std::vector<float> Hear(float seconds) {
    std::vector<float> stereo = HearBoth(seconds), left(stereo.size() / 2);
    for (size_t i = 0; i < left.size(); ++i) left[i] = stereo[i * 2];
    return left;
  }
  static float LevelAfter(float seconds) { return Hear(seconds).back(); }
};
}  // namespace

TEST_F(MixerTest, VoicesAddUpWithTheirVolumesAndGroups) {
  SoundAsset clip = Constant(0.25f, 10);
  Mixer::Play(clip, {.volume = 0.8f});
  Mixer::Play(clip, {.volume = 0.4f, .group = SoundGroup::Music});
  // 0.25 * 0.8 + 0.25 * 0.4 = 0.3. With the effects at -80 dB, a factor of 0.0001, only the
  // music's 0.1 is left.
  EXPECT_NEAR(LevelAfter(0.1f), 0.3f, 1e-3f);
  Mixer::SetParameter("SFXVolume", -80);
  EXPECT_NEAR(LevelAfter(0.1f), 0.1f, 1e-3f);
  Mixer::SetParameter("SFXVolume", 0);
  Mixer::SetParameter("MusicVolume", -80);
  EXPECT_NEAR(LevelAfter(0.1f), 0.2f, 1e-3f);
  Mixer::SetListenerVolume(0);
  EXPECT_EQ(LevelAfter(0.1f), 0);
  Mixer::SetListenerVolume(1);
  EXPECT_NEAR(LevelAfter(0.1f), 0.2f, 1e-3f);   // the switches stand apart
}

TEST_F(MixerTest, ManyLoudSoundsAreTurnedDownNotCutOff) {
  // Each wave peaks at 0.5 and they share seven pitches, so 64 of them would add up to far more
  // than full scale.
  for (int i = 0; i < 64; ++i) Mixer::Play(Sine(100.0f + 10.0f * float(i % 7), 1, 32000), {.loop = true});
  for (float sample : Hear(1)) ASSERT_LT(std::abs(sample), 0.708f);       // -3 dB
}

TEST_F(MixerTest, StartsOnTheVerySample) {
  SoundAsset clip = Constant(0.5f, 1);
  // Moves the clock off zero first, so the start doesn't fall on a round time.
  Hear(0.013f);
  double now = Mixer::Time();
  Voice byClock = Mixer::Play(clip, {.startAt = now + 0.1, .endAt = now + 0.2});
  std::vector<float> heard = Hear(0.3f);
  // At 48000 a second the start is due at sample 4800 and the end at 9600. Two samples are allowed
  // for getting up to level, and 256 for fading out after the end.
  EXPECT_EQ(heard[4799], 0);
  EXPECT_NEAR(heard[4802], 0.5f, 0.01f);
  EXPECT_NEAR(heard[9300], 0.5f, 0.01f);
  EXPECT_EQ(heard[9600 + 256], 0);
  EXPECT_FALSE(byClock.IsPlaying());
}

TEST_F(MixerTest, CountsAsPlayingWhileItWaits) {
  Voice voice = Mixer::Play(Constant(0.5f, 0.1f), {.delay = 0.5f});
  EXPECT_TRUE(voice.IsPlaying());
  Mixer::Step(0.4);
  EXPECT_TRUE(voice.IsPlaying());
  // 0.55 seconds in all: the delay of 0.5 is over and the sound has played for 0.05, so its
  // position is past 0.04.
  Mixer::Step(0.15);
  EXPECT_TRUE(voice.IsPlaying());
  EXPECT_GT(voice.Position(), 0.04f);
  Mixer::Step(0.1);
  EXPECT_FALSE(voice.IsPlaying());

  // A voice stopped during its delay must not start later; 0.15 seconds reach beyond the moment it
  // was due.
  Voice cancelled = Mixer::Play(Constant(0.5f, 0.1f), {.delay = 0.1f});
  cancelled.Stop();
  EXPECT_FALSE(cancelled.IsPlaying());
  EXPECT_EQ(LevelAfter(0.15f), 0);
}

TEST_F(MixerTest, LoopsWithoutASeam) {
  // A jump at the seam would show as a difference between neighbours far above that of the wave itself.
  for (float pitch : {1.0f, 0.73f, 1.9f}) {
    Mixer::Reset();
    // 200 Hz for 0.05 seconds are ten whole periods, and the second that is heard crosses the seam
    // many times.
    Voice voice = Mixer::Play(Sine(200, 0.05f, 32000), {.pitch = pitch, .loop = true});
    std::vector<float> heard = Hear(1);
    // The steepest slope of a sine is its amplitude times 2 pi times the frequency, here per
    // output sample: about 0.0131 at pitch 1. The check leaves 3% to spare and skips the first
    // samples, where the sound sets in.
    float steepest = 0.5f * float(2 * M_PI) * 200 * pitch / RATE;
    for (size_t i = 8; i < heard.size(); ++i) ASSERT_LT(std::abs(heard[i] - heard[i - 1]), steepest * 1.03f) << i << " at " << pitch;
    EXPECT_TRUE(voice.IsPlaying());
    // The round under way is still played out. At pitch 0.73 that takes at most 0.05 / 0.73, about
    // 0.07 seconds, so 0.1 is enough.
    voice.SetLoop(false);
    Mixer::Step(0.1);
    EXPECT_FALSE(voice.IsPlaying());
  }
}

TEST_F(MixerTest, PitchChangesTheLength) {
  struct Case { float pitch; double seconds; };
  for (Case c : {Case{1, 1}, Case{2, 0.5}, Case{0.5f, 2}}) {
    Voice voice = Mixer::Play(Sine(200, 1, 32000), {.pitch = c.pitch});
    // Looks 20 ms before and 20 ms after the expected end, so a sound that is too long fails as
    // well as one too short.
    Mixer::Step(c.seconds - 0.02);
    EXPECT_TRUE(voice.IsPlaying()) << c.pitch;
    Mixer::Step(0.04);
    EXPECT_FALSE(voice.IsPlaying()) << c.pitch;
  }
}

TEST_F(MixerTest, FadesAndStopsWithoutAClick) {
  Voice voice = Mixer::Play(Constant(0.5f, 10), {.fadeIn = 0.5f});
  std::vector<float> heard = Hear(0.6f);
  // Half way through the fade of 0.5 seconds, so half of the level 0.5.
  EXPECT_NEAR(heard[RATE / 4], 0.25f, 0.01f);
  EXPECT_NEAR(voice.Volume(), 1, 1e-3f);
  voice.Fade(0, 0.2f, true);
  std::vector<float> end = Hear(0.3f);
  // The pieces are joined so that the last check also sees the steps between one Hear and the
  // next, where a Fade or a Stop takes hold.
  heard.insert(heard.end(), end.begin(), end.end());
  EXPECT_FALSE(voice.IsPlaying());
  Voice other = Mixer::Play(Constant(0.5f, 10), {.fadeIn = 0.01f});
  end = Hear(0.1f);
  heard.insert(heard.end(), end.begin(), end.end());
  other.Stop();
  end = Hear(0.1f);
  heard.insert(heard.end(), end.begin(), end.end());
  EXPECT_EQ(heard.back(), 0);
  // The fastest fade asked for climbs 0.5 in 480 samples, about 0.001 each. A hard stop would be a
  // step of 0.5.
  for (size_t i = 1; i < heard.size(); ++i) ASSERT_LT(std::abs(heard[i] - heard[i - 1]), 0.01f) << i;
}

TEST_F(MixerTest, PauseHoldsEverythingWhereItIs) {
  Voice voice = Mixer::Play(Constant(0.5f, 0.5f));
  Voice waiting = Mixer::Play(Constant(0.5f, 0.1f), {.delay = 0.4f});
  Mixer::Step(0.1);
  Mixer::SetPaused(true);
  Mixer::Step(0.1);
  double time = Mixer::Time();
  // Five seconds are longer than both sounds, so either would have ended if it went on in silence.
  EXPECT_EQ(LevelAfter(5), 0);
  EXPECT_EQ(Mixer::Time(), time);
  EXPECT_TRUE(voice.IsPlaying());
  EXPECT_TRUE(waiting.IsPlaying());
  Mixer::SetPaused(false);
  // Still 0.5 and not 1: the second sound goes on waiting for the rest of its delay.
  EXPECT_NEAR(LevelAfter(0.1f), 0.5f, 0.01f);
  Mixer::Step(0.4);
  EXPECT_EQ(Mixer::PlayingCount(), 0);
}

TEST_F(MixerTest, SpatialSoundsComeFromTheirSideAndFadeWithDistance) {
  auto heardFrom = [](float x) {
    Mixer::Reset();
    // The listener stands away from 0, so a mixer that took x itself for the distance would fail.
    Mixer::SetListenerX(10);
    Mixer::Play(Constant(0.4f, 1), {.spatial = true, .x = x});
    std::vector<float> stereo = HearBoth(0.1f);
    return std::pair(stereo[stereo.size() - 2], stereo.back());
  };
  auto [left, right] = heardFrom(10);
  EXPECT_NEAR(left, 0.4f, 1e-3f);
  EXPECT_NEAR(right, 0.4f, 1e-3f);
  auto [sideLeft, sideRight] = heardFrom(17);
  EXPECT_GT(sideRight, sideLeft * 1.5f);
  auto [farLeft, farRight] = heardFrom(-10);
  EXPECT_GT(farLeft, farRight);
  EXPECT_LT(farLeft, 0.2f);
  EXPECT_EQ(heardFrom(80).second, 0);
}

TEST_F(MixerTest, AVoiceThatEndedIsDeafEvenWhenItsPlaceIsTakenAgain) {
  Voice first = Mixer::Play(Constant(0.5f, 0.01f));
  Mixer::Step(0.1);
  Voice second = Mixer::Play(Constant(0.5f, 1));
  // The old handle must not reach the new voice, even if that one now has the same place in the
  // mixer.
  first.SetVolume(0);
  first.Stop();
  EXPECT_FALSE(first.IsPlaying());
  EXPECT_TRUE(second.IsPlaying());
  EXPECT_NEAR(LevelAfter(0.1f), 0.5f, 0.01f);
  EXPECT_FALSE(Voice().IsPlaying());
}

TEST_F(MixerTest, AMissingOrDamagedSoundIsSilence) {
  EXPECT_FALSE(Mixer::Play(SoundAsset()).IsPlaying());
  EXPECT_FALSE(Mixer::Play(SoundAsset("sounds/no such thing"), {.loop = true}).IsPlaying());
  // None of these is a whole sound. The fourth claims a data chunk of 0xFFFFFFFF bytes with
  // nothing behind it, so the size has to be checked against what is there.
  for (const char* bytes : {"", "RIFF", "RIFF0000WAVEfmt ", "RIFF0000WAVEdata\xff\xff\xff\xff", "OggS and nothing more"})
    EXPECT_EQ(SoundClip::FromFile(bytes), nullptr) << bytes;
}

TEST(MixCore, SoundsGoOnAsTheyWereAtAnotherRate) {
  SoundAsset clip = Constant(0.5f, 1);
  auto core = std::make_unique<MixCore>(48000);
  // Commands give their times in seconds and are applied at 48000, before the rate changes; all
  // that is pending must be carried over to 24000. The clip is declared before the core and so
  // outlives it.
  core->Apply({.kind = MixCore::Command::START, .id = 1, .time = 0.1, .clip = clip.Get()});
  core->Apply({.kind = MixCore::Command::PITCH, .id = 1, .value = 1});
  core->Apply({.kind = MixCore::Command::END, .id = 1, .time = 0.3});
  core->SetRate(24000);
  std::vector<float> heard(24000 * 2);
  core->Render(heard.data(), 24000);
  // Two floats for each moment, so the index is doubled to get the left side.
  auto at = [&](double seconds) { return heard[size_t(seconds * 24000) * 2]; };
  EXPECT_EQ(at(0.099), 0);
  EXPECT_NEAR(at(0.101), 0.5f, 0.01f);
  EXPECT_NEAR(at(0.285), 0.5f, 0.01f);
  EXPECT_EQ(at(0.315), 0);
  // It sounded from 0.1 to 0.3, which leaves its position at 0.2.
  EXPECT_NEAR(core->reports[0].position, 0.2f, 0.01f);
}
