#pragma once
#include <atomic>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

/// Takes a video apart into pictures and sound. For one thread at a time. What does it (engine/video_decoder) is a library
/// that comes into memory with the first video: a hundred others hang on it, which would slow down every start.
class VideoDecoder {
 public:
  /// `address` as the player has it, with the full path of a file. Null when it can't be played; `error` then says why.
  /// Everything here ends soon after `canceled` has become true.
  static std::unique_ptr<VideoDecoder> Open(const std::string& address, const std::atomic<bool>& canceled, std::string& error);
  virtual ~VideoDecoder() = default;

  virtual int Width() const = 0;
  virtual int Height() const = 0;
  virtual double Length() const = 0;       // seconds; 0 when it isn't known
  virtual double FrameTime() const = 0;    // seconds from one picture to the next, about
  virtual bool HasSound() const = 0;

  struct Picture {
    double time = 0;
    std::vector<uint32_t> pixels;          // rows from the top, red in the lowest byte, opaque
  };
  /// The next one; takes over what `into` holds as room. False at the end.
  virtual bool NextPicture(Picture& into) = 0;

  static constexpr int RATE = 48000;
  struct Sound {
    int64_t frame = 0;                     // since the start of the video
    std::vector<float> stereo;
  };
  /// The next piece. False at the end.
  virtual bool NextSound(Sound& into) = 0;

  /// The next picture is the one that is seen at that time, the next sound begins about there.
  virtual void Seek(double seconds) = 0;
};
