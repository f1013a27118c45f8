/*
 * Turns a resource path, the bytes of a file or finished samples into a read-only clip. Bytes are
 * tried as WAV first, which is unpacked at once, then as Vorbis, which stays encoded: a decoder is
 * opened on it here just to learn its length, rate and channels. A path without a usable file
 * gives an empty clip, so loading by path never returns null.
 */
#include "engine/audio/sound_clip.h"
#include <cstring>
#include <optional>
#include "engine/audio/vorbis_stream.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/data/files.h"

namespace {
// Little-endian: 80 BB 00 00 gives 48000. The caller checks the bounds. Without the cast to
// uint8_t, a signed char from 80 up would fill the higher bits with ones.
uint32_t Number(std::string_view bytes, size_t at, int size) {
  uint32_t value = 0;
  for (int i = 0; i < size; ++i) value |= uint32_t(uint8_t(bytes[at + i])) << (8 * i);
  return value;
}

struct Wave {
  int channels = 0;
  int rate = 0;
  std::vector<int16_t> samples;
};

// 16-bit PCM only; other pieces of the file are passed over.
std::optional<Wave> ReadWave(std::string_view bytes) {
  if (bytes.size() < 12 || bytes.substr(0, 4) != "RIFF" || bytes.substr(8, 4) != "WAVE") return {};
  Wave wave;
  for (size_t at = 12; at + 8 <= bytes.size();) {
    std::string_view kind = bytes.substr(at, 4);
    size_t size = Number(bytes, at + 4, 4);
    at += 8;
    if (size > bytes.size() - at) return {};
    if (kind == "fmt ") {
      if (size < 16 || Number(bytes, at, 2) != 1 || Number(bytes, at + 14, 2) != 16) return {};
      wave.channels = int(Number(bytes, at + 2, 2));
      wave.rate = int(Number(bytes, at + 4, 4));
      if (wave.channels < 1 || wave.channels > 2 || wave.rate < 4000 || wave.rate > 192000) return {};
    } else if (kind == "data") {
      // The format has to come before the data, or the channel count below would still be 0 and
      // divide by it.
      if (!wave.rate) return {};
      // Cuts off an incomplete last frame: 10 bytes of stereo are 5 samples, of which 4 are kept.
      wave.samples.resize(size / 2 / wave.channels * wave.channels);
      std::memcpy(wave.samples.data(), bytes.data() + at, wave.samples.size() * 2);
      return wave;
    }
    // Pieces are padded to an even size: one of 5 bytes takes up 6.
    at += size + size % 2;
  }
  return {};
}
}  // namespace

/// Empty when there is none.
static std::string FileOf(const std::string& path) {
  const std::string base = Files::ContentPath("resources/" + path);
  for (const char* ending : {".wav", ".ogg"})
    if (Files::Exists(base + ending)) return base + ending;
  return "";
}

bool SoundClip::Exists(const std::string& path) { return !FileOf(path).empty(); }

std::shared_ptr<const SoundClip> SoundClip::LoadAsset(const std::string& path) {
  const std::string file = FileOf(path);
  std::optional<std::string> bytes = file.empty() ? std::nullopt : Files::Read(file);
  // Moving the string out leaves the optional engaged, so the log below can still tell damaged
  // from missing.
  if (bytes)
    if (auto clip = FromFile(std::move(*bytes))) return clip;
  LogError(Text("sound '", path, bytes ? "' is damaged" : "' is missing", ": playing silence"));
  return std::make_shared<SoundClip>();
}

std::shared_ptr<const SoundClip> SoundClip::FromSamples(std::vector<int16_t> samples, int rate, int channels) {
  auto clip = std::make_shared<SoundClip>();
  clip->frames = int64_t(samples.size()) / channels;
  clip->rate = rate;
  clip->channels = channels;
  clip->samples = std::move(samples);
  return clip;
}

std::shared_ptr<const SoundClip> SoundClip::FromStream(std::shared_ptr<SoundStream> live, int rate, int channels) {
  auto clip = std::make_shared<SoundClip>();
  // About 265 days at 48000 frames a second.
  clip->frames = int64_t(1) << 40;
  clip->rate = rate;
  clip->channels = channels;
  clip->live = std::move(live);
  return clip;
}

std::shared_ptr<const SoundClip> SoundClip::FromFile(std::string bytes) {
  if (std::optional<Wave> wave = ReadWave(bytes)) return FromSamples(std::move(wave->samples), wave->rate, wave->channels);
  auto stream = VorbisStream::Open(bytes);
  if (!stream) return nullptr;
  auto clip = std::make_shared<SoundClip>();
  clip->frames = stream->Frames();
  clip->rate = stream->Rate();
  clip->channels = stream->Channels();
  clip->decoderMemory = stream->Memory();
  clip->encoded = std::move(bytes);
  return clip;
}
