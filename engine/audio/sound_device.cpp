/*
 * Opens SDL's audio output for stereo floats and passes each buffer that SDL wants filled on to
 * the one Fill function given to Open.
 */
#include "engine/audio/sound_device.h"
#include <SDL2/SDL.h>
#include <string>
#include "engine/base/log.h"

namespace {
constexpr int BUFFER_FRAMES = 1024;
SDL_AudioDeviceID device = 0;

// A frame is two floats, 8 bytes, so 8192 bytes ask for 1024 frames.
void Callback(void* fill, Uint8* bytes, int size) {
  reinterpret_cast<SoundDevice::Fill>(fill)(reinterpret_cast<float*>(bytes), size / int(2 * sizeof(float)));
}
}  // namespace

int SoundDevice::Open(int wantedRate, Fill fill) {
  if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) {
    LogWarning(std::string("no sound: ") + SDL_GetError());
    return 0;
  }
  SDL_AudioSpec wanted{}, got{};
  wanted.freq = wantedRate;
  wanted.format = AUDIO_F32SYS;
  wanted.channels = 2;
  wanted.samples = BUFFER_FRAMES;
  wanted.callback = Callback;
  wanted.userdata = reinterpret_cast<void*>(fill);
  // Only the rate may differ from what was wanted; SDL converts the rest, so Callback can rely on
  // stereo floats.
  device = SDL_OpenAudioDevice(nullptr, 0, &wanted, &got, SDL_AUDIO_ALLOW_FREQUENCY_CHANGE);
  if (!device) {
    LogWarning(std::string("no sound: ") + SDL_GetError());
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return 0;
  }
  return got.freq;
}

// SDL opens a device paused; no callback comes before this.
void SoundDevice::Start() { SDL_PauseAudioDevice(device, 0); }

void SoundDevice::Close() {
  if (!device) return;
  SDL_CloseAudioDevice(device);      // waits for a callback that runs
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
  device = 0;
}
