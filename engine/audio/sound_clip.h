#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>
#include "engine/data/asset.h"

class SoundStream;

/// A sound that ships with the game: short ones as samples in memory, music as a compressed stream that is decoded
/// while it plays. Shared by all who name it, read only.
class SoundClip {
 public:
  /// By its path: "sounds/animal/AnimalPickup", "Audio/Music/garden". Missing: one line in the log, and silence.
  static std::shared_ptr<const SoundClip> LoadAsset(const std::string& path);
  static bool Exists(const std::string& path);
  /// Made at run time: one channel, or two with their samples in turn.
  static std::shared_ptr<const SoundClip> FromSamples(std::vector<int16_t> samples, int rate, int channels = 1);
  /// What comes into being while it plays, without an end. For one voice at a time.
  static std::shared_ptr<const SoundClip> FromStream(std::shared_ptr<SoundStream> live, int rate, int channels);
  /// The bytes of a sound file of either kind; null when they are neither.
  static std::shared_ptr<const SoundClip> FromFile(std::string bytes);

  float Length() const { return rate ? float(double(frames) / rate) : 0; }   // seconds at pitch 1
  int64_t Frames() const { return frames; }
  int Rate() const { return rate; }
  int Channels() const { return channels; }
  bool IsStream() const { return !encoded.empty(); }
  const std::vector<int16_t>& Samples() const { return samples; }             // empty for a stream
  const std::string& Encoded() const { return encoded; }
  const std::shared_ptr<SoundStream>& Live() const { return live; }
  size_t DecoderMemory() const { return decoderMemory; }                      // bytes that decoding it takes

 private:
  int64_t frames = 0;
  int rate = 0;
  int channels = 1;
  std::vector<int16_t> samples;
  std::string encoded;
  std::shared_ptr<SoundStream> live;
  size_t decoderMemory = 0;
};
using SoundAsset = Asset<SoundClip>;
