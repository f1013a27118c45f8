/*
 * Opens the app with a window on SDL's offscreen and dummy drivers, and plays the part of the
 * system by pushing SDL events. The tests follow the app through being put aside, brought back,
 * closed and opened again, and look at the sound device, the clock and the touches after each
 * step.
 */
#include <SDL.h>
#include <gtest/gtest.h>
#include "engine/app/app.h"
#include "engine/audio/mixer.h"
#include "engine/device/touch.h"
#include "engine/net/http.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "engine/scene/scene_object.h"
#include "tests/unit/engine_net/local_server.h"

class WindowTest : public testing::Test {
 protected:
  void SetUp() override {
    SDL_setenv("SDL_VIDEODRIVER", "offscreen", 1);         // without any display
    SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);
    ASSERT_TRUE(App::Open({}));
  }
  void TearDown() override { App::Close(); }
};

TEST_F(WindowTest, LetsTheMachineSleep) {
  EXPECT_TRUE(SDL_IsScreenSaverEnabled()) << "the screen may go dark";
  // Twice round, since the device must also open again after a rest and be able to rest once more.
  for (int times = 0; times < 2; ++times) {
    EXPECT_TRUE(SDL_WasInit(SDL_INIT_AUDIO));
    SDL_Event aside{.type = SDL_APP_WILLENTERBACKGROUND};
    SDL_PushEvent(&aside);                                 // nobody looks into the queue
    EXPECT_FALSE(SDL_WasInit(SDL_INIT_AUDIO)) << "the sound device rests while the game is put aside";
    App::Pause(false);
  }
  EXPECT_FALSE(Mixer::IsPaused());
}

TEST_F(WindowTest, OpensAgainAfterAnEndWhilePutAside) {
  // Leaves a finger down and the app paused, so that anything Close fails to clear shows up after
  // the second Open.
  Touches::Feed(1, {}, TouchPhase::Began);
  Touches::StartFrame();
  App::Pause(true);
  App::Close();
  ASSERT_TRUE(App::Open({}));
  EXPECT_TRUE(Touches::All().empty());
  const double before = Clock::Time();
  App::Frame(0.02, false);
  EXPECT_GT(Clock::Time(), before);
  EXPECT_FALSE(Mixer::IsPaused());
}

struct Returner : Component {
  // Ends the process with code 1, which the test below tells apart from the 0 it expects.
  void Paused(bool paused) override { if (!paused) std::_Exit(1); }
  BOOST_DESCRIBE_CLASS(Returner, (Component), (), (), ())
};

TEST_F(WindowTest, DoesNothingMoreWhenAPhoneEndsItWhilePutAside) {
  SceneObject::Create("Returner")->Add<Returner>();
  App::Pause(true);
  // The quit is queued ahead of the return to the foreground, so the loop must end before it gets
  // to the second event.
  for (uint32_t type : {SDL_QUIT, SDL_APP_DIDENTERFOREGROUND}) {
    SDL_Event event{.type = type};
    SDL_PushEvent(&event);
  }
  LocalServer server([](const LocalServer::Request&) { return LocalServer::Answer(""); });
  Http::Get(server.Url());
  // The statement runs in a child process, so its exit can be checked from here.
  EXPECT_EXIT(App::Run(), testing::ExitedWithCode(0), "");
  EXPECT_EQ(server.Requests().size(), 1u) << "what was on its way still arrives";
}

TEST_F(WindowTest, TellsFingersApartThatAreCalledByAddresses) {
  auto feed = [](SDL_EventType type, SDL_FingerID name) {
    SDL_Event event{};
    event.type = type;
    event.tfinger.fingerId = name;
    SDL_PushEvent(&event);
    App::PollEvents();
    Touches::StartFrame();
  };
  feed(SDL_FINGERDOWN, 0x600001c04000);
  feed(SDL_FINGERDOWN, 0x600001c05000);
  EXPECT_TRUE(Touches::Find(1) && Touches::Find(2));
  // Lifting the first finger frees number 1, and the next new finger gets it while the second
  // keeps number 2.
  feed(SDL_FINGERUP, 0x600001c04000);
  feed(SDL_FINGERDOWN, 0x600001c06000);
  EXPECT_TRUE(Touches::Find(1) && Touches::Find(2) && Touches::WentDown());
  feed(SDL_FINGERUP, 0x600001c05000);
  feed(SDL_FINGERUP, 0x600001c06000);
  Touches::StartFrame();
  EXPECT_TRUE(Touches::All().empty());
}
