#pragma once
#include <cstdint>

/// Sound that comes into being while it plays. Read on the device's thread: an implementation neither waits nor allocates.
class SoundStream {
 public:
  virtual ~SoundStream() = default;
  static constexpr int MOST_FRAMES = 4096;       // of one call
  /// Frames `first` to `first + count`, channels in turn. Mostly goes on from the last call or overlaps its end.
  virtual void Read(int64_t first, int count, float* out) = 0;
};
