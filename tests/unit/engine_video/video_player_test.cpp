/*
 * Plays small generated videos through a VideoPlayer and checks its events, time, pictures and
 * sound against a clock that the tests move by hand. The fixture collects event names in one
 * string, so that order and repetition are compared together, and it keeps the loudest sample
 * heard. Each picture carries its number as a shade of gray, which is read back from the texture.
 * Stage and Mixer are shared by the whole process and are therefore reset around the tests. The
 * last fixture draws a video onto a sprite and reads the screen instead.
 */
#include "engine/video/video_player.h"
#include <gtest/gtest.h>
#include <openssl/pem.h>
#include <openssl/x509.h>
#include <filesystem>
#include <fstream>
#include <thread>
#include "engine/data/picture_file.h"
#include "engine/data/task_queue.h"
#include "engine/render/card_texture.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/stage.h"
#include "tests/unit/engine_data/temporary_folder.h"
#include "tests/unit/engine_net/local_server.h"
#include "tests/unit/engine_render/scene_fixture.h"
#include "tests/unit/engine_video/small_video.h"
#include "tests/unit/quiet_log.h"

namespace {

class VideoPlayerTest : public testing::Test {
 protected:
  void SetUp() override {
    Mixer::Reset();
    video = SceneObject::Create("Video")->Add<VideoPlayer>();
    video->onPrepared.Add([this] { told += "prepared "; });
    video->onStarted.Add([this] { told += "started "; });
    video->onEnded.Add([this] { told += "ended "; });
    video->onError.Add([this](const std::string& why) { told += "error "; error = why; });
  }
  void TearDown() override {
    Stage::Reset();
    Mixer::Reset();
  }
  /// Every worker is waited for, so that each run is the same.
  void Run(double seconds) {
    for (int frames = int(std::lround(seconds * 60)); frames > 0; --frames) {
      Stage::RunFrame(1.0 / 60, false);
      // These are 800 stereo pairs, which is a sixtieth of a second at 48,000 pairs a second.
      // Sound and pictures therefore advance by the same time in a frame.
      std::vector<float> stereo(1600);
      Mixer::Render(stereo);
      for (float sample : stereo) loudest = std::max(loudest, std::abs(sample));
      TaskQueue::Wait();
    }
  }
  // Writes over the same small.mkv at every call, so a test that needs two files has to copy the
  // first one.
  std::string File(int pictures, bool withSound = true) {
    std::string path = (folder.path + "/small.mkv");
    SmallVideo::Write(path, pictures, withSound);
    return path;
  }
  /// The number of the picture that is shown.
  int Shown() const {
    const auto& texture = dynamic_cast<const CardTexture&>(*video->GetPicture()->texture);
    // A gray of FIRST + 5 * STEP gives 5. Rounding tolerates an error of less than half a step,
    // such as lossy coding may leave in the pixel.
    return int(std::lround(float(int(texture.Pixels().At(30, 20) & 255) - SmallVideo::FIRST) / SmallVideo::STEP));
  }

  TemporaryFolder folder;
  VideoPlayer* video = nullptr;
  std::string told, error;
  float loudest = 0;
};

TEST_F(VideoPlayerTest, PicturesAndSoundFollowTheClock) {
  for (bool withSound : {true, false}) {
    SCOPED_TRACE(withSound);
    told.clear();
    loudest = 0;
    video->SetAddress("");
    video->SetAddress(File(12, withSound));
    video->Prepare();
    Run(0.1);
    EXPECT_EQ(told, "prepared ");
    EXPECT_EQ(video->Width(), SmallVideo::WIDTH);
    EXPECT_EQ(video->Height(), SmallVideo::HEIGHT);
    // 12 pictures in 1.2 seconds are ten a second. The picture numbers expected in these tests
    // follow from that rate.
    EXPECT_NEAR(video->Length(), 1.2, 0.01);
    EXPECT_EQ(Shown(), 0);

    video->Play();
    Run(0.55);
    // 33 frames are run and about 31 of them count: 31 / 60 is 0.517, which falls into picture 5
    // (0.5 to 0.6).
    EXPECT_NEAR(video->Time(), 0.52, 0.02);          // two frames to begin
    EXPECT_EQ(Shown(), 5);
    EXPECT_EQ(told, "prepared started ");
    // 0.52 + 0.8 is past the end at 1.2, so the time has to stop at the length and the last
    // picture, number 11, has to stay.
    Run(0.8);
    EXPECT_EQ(told, "prepared started ended ");
    EXPECT_FALSE(video->IsPlaying());
    EXPECT_EQ(Shown(), 11);
    EXPECT_FLOAT_EQ(video->Time(), video->Length());
    EXPECT_EQ(loudest > 0.2f, withSound);
    EXPECT_EQ(Mixer::PlayingCount(), 0);
  }
}

TEST_F(VideoPlayerTest, RestsJumpsAndRepeats) {
  video->SetAddress(File(20));
  video->Play();
  Run(0.6);
  video->Pause();
  // Compared exactly later on: a resting video may not creep by even a frame.
  const float rested = video->Time();
  Run(0.5);
  EXPECT_EQ(video->Time(), rested);
  EXPECT_EQ(Shown(), 5);

  video->SetTime(1.45f);                             // also seen while it rests
  Run(0.1);
  EXPECT_EQ(Shown(), 14);
  video->SetTime(0.25f);
  video->Play();
  Run(0.4);
  EXPECT_NEAR(video->Time(), 0.6, 0.06);
  EXPECT_EQ(Shown(), int(video->Time() * 10));

  video->loop = true;
  told.clear();
  // From about 0.6 it runs to about 4.8 on a video of 2 seconds, so it passes the end twice. A
  // repeat tells "ended" but not "started" again.
  Run(4.2);
  EXPECT_EQ(told, "ended ended ");
  EXPECT_TRUE(video->IsPlaying());
  video->loop = false;
  // It stands at about 0.8 in its third round, so 2 more seconds reach the end, where it now has
  // to stop.
  Run(2);
  EXPECT_FALSE(video->IsPlaying());
  video->Play();                                     // after the end: from the start
  Run(0.3);
  EXPECT_EQ(Shown(), 2);

  video->Object()->SetActive(false);
  EXPECT_EQ(Mixer::PlayingCount() && video->IsPlaying(), false);
}

TEST_F(VideoPlayerTest, GoesOnWhenItsSizeAndSoundChange) {
  SmallVideo::Write(folder.path + "/changes.mkv", 10, true, true);
  video->SetAddress(folder.path + "/changes.mkv");
  video->Play();
  Run(1.5);
  // The change comes in the middle of the file and may not be told as an error or as a second
  // "prepared".
  EXPECT_EQ(told, "prepared started ended ");
  EXPECT_EQ(video->Width(), SmallVideo::WIDTH);
  EXPECT_EQ(Shown(), 9);
}

TEST_F(VideoPlayerTest, ThePicturesEndAtOnceThoughAWorkerIsAtTheVideo) {
  video->SetAddress(File(20));
  video->Prepare();
  Run(0.1);
  video->SetTime(1);
  // Runs a bare frame instead of Run(), which would wait for the workers. The jump to second 1 may
  // thus still be in progress when the address is taken away.
  Stage::RunFrame(1.0 / 60, false);
  // A weak pointer, as a shared one held here would itself keep the texture alive.
  const std::weak_ptr<const Texture> shown = video->GetPicture()->texture;
  video->SetAddress("");
  EXPECT_TRUE(shown.expired());
  // Lets the worker finish before TearDown clears the stage.
  TaskQueue::Wait();
}

TEST_F(VideoPlayerTest, SoundsWhileTheGameIsSilenced) {
  Mixer::SetPaused(true);
  video->SetAddress(File(10));
  video->Play();
  Run(0.5);
  EXPECT_GT(loudest, 0.2f);
  // 30 frames less the two to begin are 0.47 seconds, hence picture 4: the video's clock runs on
  // under the pause too.
  EXPECT_EQ(Shown(), 4);
}

TEST_F(VideoPlayerTest, WhatCantBePlayedIsToldOnce) {
  QuietLog quiet;
  int lines = 0;
  // The listener holds a reference to the local count, so it has to be removed before the test
  // returns.
  const int listener = AddLogListener([&](const LogEntry&) { ++lines; });
  std::ofstream((folder.path + "/noise.mp4")) << std::string(5000, 'x');
  std::ofstream((folder.path + "/empty.mp4"));
  std::string whole = File(10);
  std::filesystem::copy(whole, (folder.path + "/cut.mkv"));
  // Cuts the copy and leaves the whole file as it is, because that one is halved further down.
  std::filesystem::resize_file((folder.path + "/cut.mkv"), 300);
  for (std::string address : {(folder.path + "/missing.mp4"), (folder.path + "/noise.mp4"), (folder.path + "/empty.mp4"), (folder.path + "/cut.mkv"),
                              std::string("videos/missing.mp4"), std::string("ftp://somewhere/video.mp4")}) {
    SCOPED_TRACE(address);
    told.clear();
    lines = 0;
    video->SetAddress(address);
    video->Play();
    Run(0.5);
    EXPECT_EQ(told, "error ");
    EXPECT_NE(error, "");
    // Half a second is 30 frames, in which a failed video could try and complain again. One event
    // and one log line mean that it gave up after the first failure.
    EXPECT_EQ(lines, 1);
    EXPECT_FALSE(video->IsPlaying());
  }
  // Half of a file plays as far as it goes.
  std::filesystem::resize_file(whole, std::filesystem::file_size(whole) / 2);
  told.clear();
  video->SetAddress(whole);
  video->Play();
  Run(1);
  EXPECT_EQ(told, "prepared started ended ");
  RemoveLogListener(listener);
}

/// A key, and a certificate that nobody but itself vouches for, in one file.
void WriteCertificate(const std::string& path) {
  EVP_PKEY* key = EVP_EC_gen("P-256");
  X509* certificate = X509_new();
  X509_gmtime_adj(X509_getm_notBefore(certificate), 0);
  X509_gmtime_adj(X509_getm_notAfter(certificate), 3600);
  X509_set_pubkey(certificate, key);
  // Signing comes after the dates and the public key are set, as the signature covers them. Using
  // the certificate's own key is what makes it self-signed.
  X509_sign(certificate, key, EVP_sha256());
  FILE* file = fopen(path.c_str(), "w");
  PEM_write_X509(file, certificate);
  PEM_write_PrivateKey(file, key, nullptr, nullptr, 0, nullptr, nullptr);
  fclose(file);
  X509_free(certificate);
  EVP_PKEY_free(key);
}

TEST_F(VideoPlayerTest, TakesNothingFromAServerThatCantProveItsName) {
  QuietLog quiet;
  const std::string path = File(10), certificate = folder.path + "/certificate.pem";
  WriteCertificate(certificate);
  const std::string host = LocalServer([](const LocalServer::Request&) { return ""; }).Url("").substr(7);   // its port is free again
  std::atomic<bool> wasAsked = false;
  std::thread server([&] {
    AVDictionary* options = nullptr;
    for (const char* file : {"cert_file", "key_file"}) av_dict_set(&options, file, certificate.c_str(), 0);
    av_dict_set(&options, "listen", "1", 0);
    AVIOContext* client = nullptr;
    if (avio_open2(&client, ("tls://" + host).c_str(), AVIO_FLAG_WRITE, nullptr, &options) >= 0) {
      // The answer holds a whole playable video, so an error can't be put down to a bad file.
      const std::string answer = "HTTP/1.1 200 OK\r\n\r\n" + *Files::Read(path);
      avio_write(client, reinterpret_cast<const uint8_t*>(answer.data()), int(answer.size()));
      avio_close(client);
    }
    av_dict_free(&options);
    // Set whether or not the connection came about, otherwise the loop below would wait forever
    // after a refused handshake.
    wasAsked = true;
  });
  video->SetAddress("https://" + host + "/small.mkv");
  while (!wasAsked) {                                // at first it may not be listening yet
    // Attempts made before the server listens fail as well. Clearing here leaves the events of the
    // last attempt alone to be judged.
    told.clear();
    video->Play();
    Run(0.1);
  }
  // The thread uses locals of this test by reference, so it has to end before they do.
  server.join();
  EXPECT_EQ(told, "error ");
}

class VideoOnScreen : public DrawingTest {};

TEST_F(VideoOnScreen, ASpriteShowsEachPicture) {
  TemporaryFolder folder;
  SmallVideo::Write(folder.path + "/small.mkv", 10, false);
  VideoPlayer* video = SceneObject::Create("Video")->Add<VideoPlayer>();
  SpriteRenderer* sprite = Show(nullptr, {0, 0, 0});
  sprite->size = {400, 300};
  video->onPrepared.Add([&] { sprite->sprite = video->GetPicture(); });
  video->SetAddress(folder.path + "/small.mkv");
  video->Play();
  uint32_t last = 0;
  for (int i = 0; i < 5; ++i) {
    // Nine frames are 0.15 seconds, or one and a half pictures, so at least one new picture comes
    // between two looks. Five rounds take 0.75 seconds and stay within the video's one second.
    for (int frame = 0; frame < 9; ++frame) {
      Stage::RunFrame(1.0 / 60, false);
      TaskQueue::Wait();
    }
    Frame();
    const uint32_t gray = At(1.9f, -1.4f) & 255;
    EXPECT_GT(gray, last + SmallVideo::STEP / 2);
    // The sprite of 400 by 300 covers 4 by 3 units around the middle. 1.9 is thus just inside its
    // edge and 2.1 just outside, where nothing may be drawn.
    EXPECT_EQ(At(2.1f, 0), 0u);
    last = gray;
  }
}

}  // namespace
