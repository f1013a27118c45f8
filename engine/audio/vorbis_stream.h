#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>
#include "engine/audio/sound_stream.h"

struct stb_vorbis;

/// Decodes a compressed sound piece by piece as if it were repeated for ever. All memory is taken when it is made:
/// reading allocates nothing.
///
/// Compression changes the last sample and the first in different ways, which would click at the seam of a loop. A baked
/// loop therefore goes on a little beyond its end with what its beginning holds, and says so by a LOOPLENGTH comment:
/// the beginning blends out of that rest.
class VorbisStream final : public SoundStream {
 public:
  /// Null when the bytes are no such sound. They must outlive the stream. `memory` is what it took the last time, or 0.
  static std::unique_ptr<VorbisStream> Open(const std::string& bytes, size_t memory = 0);
  ~VorbisStream() override;

  int Channels() const { return channels; }
  int Rate() const { return rate; }
  int64_t Frames() const { return frames; }
  size_t Memory() const { return memory.size(); }

  /// Of the endless repetition.
  void Read(int64_t first, int count, float* out) override;

 private:
  VorbisStream() = default;
  void Decode();
  void Seek(int64_t frame);
  void Wrap();
  int Next(float**& channelData);

  std::vector<char> memory;
  stb_vorbis* decoder = nullptr;
  int channels = 0;
  int rate = 0;
  int64_t frames = 0;
  std::vector<float> window;       // what was decoded last, channels in turn
  int64_t windowStart = 0;         // in frames of the endless repetition
  int windowFrames = 0;
  int64_t fileFrame = 0;           // where the decoder stands in the file
  std::vector<float> rest;         // what follows the loop's end, channels in turn
  int restFrames = 0;              // as far as it is decoded
};
