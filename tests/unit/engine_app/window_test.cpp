#include <SDL.h>
#include <gtest/gtest.h>
#include "engine/app/app.h"
#include "engine/audio/mixer.h"

TEST(WindowTest, LetsTheMachineSleep) {
  SDL_setenv("SDL_VIDEODRIVER", "offscreen", 1);           // without any display
  SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);
  ASSERT_TRUE(App::Open({}));
  EXPECT_TRUE(SDL_IsScreenSaverEnabled()) << "the screen may go dark";
  for (int times = 0; times < 2; ++times) {
    EXPECT_TRUE(SDL_WasInit(SDL_INIT_AUDIO));
    App::Pause(true);
    EXPECT_FALSE(SDL_WasInit(SDL_INIT_AUDIO)) << "the sound device rests while the game is put aside";
    App::Pause(false);
  }
  EXPECT_FALSE(Mixer::IsPaused());
  App::Close();
}
