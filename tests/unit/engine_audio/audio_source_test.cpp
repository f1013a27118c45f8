/*
 * Plays constant sounds through an AudioSource and reads the mixed level, so each expected number
 * is a plain sum of volumes. Rendering moves the mixer's time on just as Step does, so every Level
 * call uses up 0.1 second of the sounds.
 */
#include "engine/audio/audio_source.h"
#include <gtest/gtest.h>
#include "engine/scene/scene_object.h"
#include "engine/scene/stage.h"

namespace {
SoundAsset Constant(float level, float seconds) {
  return SoundAsset(SoundClip::FromSamples(std::vector<int16_t>(size_t(seconds * 32000), int16_t(level * 32768)), 32000));
}

class AudioSourceTest : public testing::Test {
 protected:
  void SetUp() override { Mixer::Reset(); }
  void TearDown() override {
    Stage::Reset();
    Mixer::Reset();
  }
  static float Level() {
    std::vector<float> stereo(9600);
    Mixer::Render(stereo);
    return stereo.back();
  }
};
}  // namespace

TEST_F(AudioSourceTest, PlaysSeveralSoundsAtOnceUnderOneVolume) {
  auto* source = SceneObject::Create("Speaker")->Add<AudioSource>();
  source->SetClip(Constant(0.1f, 1));
  source->Play();
  source->PlayOnce(Constant(0.1f, 0.5f), 0.5f);
  source->PlayOnce(Constant(0.2f, 0.5f));
  // 0.1 + 0.1 * 0.5 + 0.2 = 0.35; the source's volume then halves all three.
  EXPECT_NEAR(Level(), 0.35f, 0.005f);
  source->SetVolume(0.5f);
  EXPECT_NEAR(Level(), 0.175f, 0.005f);
  Mixer::Step(0.4);
  EXPECT_TRUE(source->IsPlaying());
  // The two half-second sounds are over after 0.6 seconds, which leaves the clip at 0.1 * 0.5.
  EXPECT_NEAR(Level(), 0.05f, 0.005f);
  Mixer::Step(0.5);
  EXPECT_FALSE(source->IsPlaying());
}

TEST_F(AudioSourceTest, FallsSilentWithItsObject) {
  SceneObject* object = SceneObject::Create("Speaker");
  auto* source = object->Add<AudioSource>();
  source->SetClip(Constant(0.2f, 1));
  source->SetLooping(true);
  source->Play(0.2f);
  EXPECT_TRUE(source->IsPlaying());
  // Three seconds into a clip of one second, only looping can still give a level.
  Mixer::Step(3);
  EXPECT_NEAR(Level(), 0.2f, 0.01f);
  object->SetActive(false);
  EXPECT_FALSE(source->IsPlaying());
  EXPECT_EQ(Level(), 0);
}
