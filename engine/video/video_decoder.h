#pragma once
#include <atomic>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

/// Takes a video apart into pictures and sound. For one thread at a time.
class VideoDecoder {
 public:
  /// `address` as the player has it, with the full path of a file. Null when it can't be played; `error` then says why.
  /// Everything here ends soon after `canceled` has become true.
  static std::unique_ptr<VideoDecoder> Open(const std::string& address, const std::atomic<bool>& canceled, std::string& error);
  ~VideoDecoder();

  int Width() const;
  int Height() const;
  double Length() const;                   // seconds; 0 when it isn't known
  double FrameTime() const;                // seconds from one picture to the next, about
  bool HasSound() const;

  struct Picture {
    double time = 0;
    std::vector<uint32_t> pixels;          // rows from the top, red in the lowest byte, opaque
  };
  /// The next one; takes over what `into` holds as room. False at the end.
  bool NextPicture(Picture& into);

  static constexpr int RATE = 48000;
  struct Sound {
    int64_t frame = 0;                     // since the start of the video
    std::vector<float> stereo;
  };
  /// The next piece. False at the end.
  bool NextSound(Sound& into);

  /// The next picture is the one that is seen at that time, the next sound begins about there.
  void Seek(double seconds);

 private:
  struct Parts;
  explicit VideoDecoder(std::unique_ptr<Parts> parts);
  std::unique_ptr<Parts> parts;
};
