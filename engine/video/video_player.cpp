#include "engine/video/video_player.h"
#include <array>
#include <deque>
#include "engine/audio/sound_stream.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/data/files.h"
#include "engine/data/picture_file.h"
#include "engine/data/task_queue.h"
#include "engine/render/card_texture.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "engine/video/video_decoder.h"

// The main thread orders work for some pictures and half a second of sound ahead, and takes over what is ready in its next
// frame steps. There is never more than one such task, so nothing that it touches needs a lock. The sound leads: the
// pictures follow its position.

namespace {

constexpr size_t PICTURES_AHEAD = 4;
constexpr double SOUND_AHEAD = 0.6;        // seconds
constexpr double MOST_LAG = 0.25;          // seconds that a picture may be late before everything waits for it

/// Shows one decoded picture after another, without a copy.
class VideoTexture final : public CardTexture {
 public:
  VideoTexture(int width, int height) : CardTexture(width, height, 0) { alone = true; }
  void Show(std::vector<uint32_t>& next) {
    pixels.swap(next);
    changed = true;
  }
  Image Pixels() const override {
    Image image(width, height);
    image.pixels = pixels;
    return image;
  }

 protected:
  bool Send(int size, int) override {
    Upload(size, 0, 0, width, height, pixels.data(), width);
    return true;
  }

 private:
  std::vector<uint32_t> pixels;            // opaque
};

/// The sound between the worker, which writes ahead, and the mixer, which reads about where the video is. The ring holds
/// more than twice of what lies between them.
class VideoSound final : public SoundStream {
 public:
  void Write(const VideoDecoder::Sound& piece) {
    int64_t end = written.load(std::memory_order_relaxed);
    if (end < 0) begin.store(end = piece.frame, std::memory_order_relaxed);
    for (size_t i = 0; i < piece.stereo.size(); ++i) ring[(size_t(end) * 2 + i) % ring.size()] = piece.stereo[i];
    written.store(end + int64_t(piece.stereo.size() / 2), std::memory_order_release);
  }
  void Read(int64_t first, int count, float* out) override {
    const int64_t end = written.load(std::memory_order_acquire), from = begin.load(std::memory_order_relaxed);
    for (int64_t frame = first; frame < first + count; ++frame)
      for (int channel = 0; channel < 2; ++channel)
        *out++ = frame >= from && frame < end ? ring[size_t(frame * 2 + channel) % ring.size()] : 0.0f;
  }
  double End() const { return double(written.load()) / VideoDecoder::RATE; }

 private:
  std::array<float, 2 << 16> ring{};
  std::atomic<int64_t> begin = 0, written = -1;      // frames since the start of the video
};

std::string FullAddress(const std::string& address) {
  return address.starts_with("/") || address.find("://") != address.npos ? address : Files::ContentPath("resources/" + address);
}

}  // namespace

struct VideoPlayer::Reel {
  std::atomic<bool> canceled = false;                // outlives the decoder, which looks at it until it is closed

  // ---- For the worker while there is a task, else for the main thread ----
  std::unique_ptr<VideoDecoder> decoder;
  std::vector<VideoDecoder::Picture> fresh;
  std::vector<std::vector<uint32_t>> spare;          // room for further pictures
  std::shared_ptr<VideoSound> sound = std::make_shared<VideoSound>();
  bool picturesEnded = false, soundEnded = false;
  std::string error;

  void Work(const std::string& from, double seek, double soundUntil) {
    if (!decoder) decoder = VideoDecoder::Open(from, canceled, error);
    if (!decoder) return;
    if (seek >= 0) {
      decoder->Seek(seek);
      sound = std::make_shared<VideoSound>();
      picturesEnded = soundEnded = false;
    }
    while (fresh.size() < PICTURES_AHEAD && !picturesEnded && !canceled) {
      VideoDecoder::Picture next;
      if (!spare.empty()) {
        next.pixels = std::move(spare.back());
        spare.pop_back();
      }
      if (decoder->NextPicture(next)) fresh.push_back(std::move(next));
      else picturesEnded = true;
    }
    for (VideoDecoder::Sound piece; !soundEnded && sound->End() < soundUntil && !canceled;) {
      if (decoder->NextSound(piece)) sound->Write(piece);
      else soundEnded = true;
    }
  }

  // ---- For the main thread ----
  std::shared_ptr<Task> task;
  std::deque<VideoDecoder::Picture> next;
  std::vector<std::vector<uint32_t>> used;
  std::shared_ptr<VideoTexture> texture;             // there once it is prepared
  double length = 0;
  double picturesUntil = 0, soundUntil = 0;          // seconds that are decoded
  bool hasSound = false, isLastPicture = false, isLastSound = false;
  Voice voice;

  double seekTo = -1;                                // with the next task
  bool showsFirst = true;                            // the next picture, whatever its time
  bool waits = true;                                 // to go on playing, for pictures and sound
  bool started = false, ended = false;               // as told
};

void RegisterVideos() { ClassRegistry::Add<VideoPlayer>(); }

VideoPlayer::~VideoPlayer() { Stop(); }

void VideoPlayer::SetAddress(std::string value) {
  if (value == address) return;
  Stop();
  picture = nullptr;
  address = std::move(value);
}

void VideoPlayer::Prepare() {
  if (reel || address.empty()) return;
  reel = std::make_shared<Reel>();
  Order();
}

void VideoPlayer::Order() {
  std::move(reel->used.begin(), reel->used.end(), std::back_inserter(reel->spare));
  reel->used.clear();
  const double seek = std::exchange(reel->seekTo, -1);
  reel->task = TaskQueue::Run("", [reel = reel, from = FullAddress(address), seek, until = time + SOUND_AHEAD] {
    reel->Work(from, seek, until);
  });
}

void VideoPlayer::TakeOver() {
  Reel& now = *reel;
  now.task = nullptr;
  const bool isFirst = !now.texture;
  if (isFirst && now.fresh.empty()) {
    const std::string why = now.decoder ? "there is no whole picture in it" : now.error;
    LogError(Text("video '", address, "' can't be played: ", why));
    Stop();
    return onError.Raise(why);
  }
  if (now.seekTo < 0) {
    if (!now.fresh.empty()) now.picturesUntil = now.fresh.back().time + now.decoder->FrameTime();
    std::move(now.fresh.begin(), now.fresh.end(), std::back_inserter(now.next));
  } else {
    for (VideoDecoder::Picture& old : now.fresh) now.used.push_back(std::move(old.pixels));
  }
  now.fresh.clear();
  now.isLastPicture = now.picturesEnded && now.seekTo < 0;     // after a jump nobody knows yet
  now.isLastSound = now.soundEnded && now.seekTo < 0;
  now.soundUntil = now.sound->End();
  if (!isFirst) return;

  now.length = now.decoder->Length();
  now.hasSound = now.decoder->HasSound();
  now.texture = std::make_shared<VideoTexture>(now.decoder->Width(), now.decoder->Height());
  ShowDue();
  picture = Picture::FromTexture(now.texture);
  onPrepared.Raise();
}

void VideoPlayer::ShowDue() {
  Reel& now = *reel;
  while (!now.next.empty() && (now.next.front().time <= time || now.showsFirst)) {
    now.texture->Show(now.next.front().pixels);
    now.used.push_back(std::move(now.next.front().pixels));
    now.next.pop_front();
    now.showsFirst = false;
  }
}

void VideoPlayer::Advance() {
  Reel& now = *reel;
  if (now.waits) {
    if (now.seekTo >= 0 || (now.next.empty() && !now.isLastPicture)) return;
    now.waits = false;
    if (now.hasSound)
      now.voice = Mixer::Play(SoundClip::FromStream(now.sound, VideoDecoder::RATE, 2),
                              {.volume = volume, .position = float(time), .whilePaused = true});
    if (!std::exchange(now.started, true)) onStarted.Raise();
    return;
  }
  time = now.voice.IsPlaying() ? now.voice.Position() : time + Clock::UnscaledDeltaTime();
  if (now.isLastPicture && (now.isLastSound || !now.hasSound)) {
    if (time >= std::max(now.picturesUntil, now.soundUntil)) End();
  } else if (now.next.empty() && !now.isLastPicture && time > now.picturesUntil + MOST_LAG) {
    now.voice.Stop();
    now.waits = true;
    time = now.picturesUntil;
  }
}

void VideoPlayer::End() {
  if (loop) {
    SetTime(0);
  } else {
    Pause();
    reel->ended = true;
    if (reel->length > 0) time = reel->length;
  }
  onEnded.Raise();
}

void VideoPlayer::FrameStep() {
  if (!reel) return;
  if (reel->task && reel->task->HasEnded()) TakeOver();
  if (playing && IsPrepared()) Advance();
  if (!IsPrepared()) return;                         // a handler may have stopped it
  ShowDue();
  const Reel& now = *reel;
  const bool wantsPictures = !now.isLastPicture && now.next.size() <= PICTURES_AHEAD / 2;
  const bool wantsSound = now.hasSound && !now.isLastSound && now.soundUntil < time + SOUND_AHEAD / 2;
  if (!now.task && (now.seekTo >= 0 || wantsPictures || wantsSound)) Order();
}

void VideoPlayer::Play() {
  Prepare();
  if (!reel || playing) return;
  if (reel->ended) SetTime(0);
  playing = true;
  reel->started = false;
  reel->waits = true;
}

void VideoPlayer::Pause() {
  playing = false;
  if (reel) reel->voice.Stop();
}

void VideoPlayer::Stop() {
  Pause();
  time = 0;
  if (!reel) return;
  reel->canceled = true;
  reel->texture = nullptr;                           // it has to end on this thread; the rest may do so with the task
  reel = nullptr;
}

void VideoPlayer::SetTime(float seconds) {
  time = std::max(seconds, 0.0f);
  if (!reel) return;
  Reel& now = *reel;
  now.voice.Stop();
  for (VideoDecoder::Picture& old : now.next) now.used.push_back(std::move(old.pixels));
  now.next.clear();
  now.seekTo = time;
  now.showsFirst = now.waits = true;
  now.ended = now.isLastPicture = now.isLastSound = false;
}

bool VideoPlayer::IsPrepared() const { return reel && reel->texture; }
float VideoPlayer::Length() const { return reel ? float(reel->length) : 0; }
int VideoPlayer::Width() const { return IsPrepared() ? reel->texture->Width() : 0; }
int VideoPlayer::Height() const { return IsPrepared() ? reel->texture->Height() : 0; }

void VideoPlayer::Enabled() {
  if (playAtStart) Play();
}

void VideoPlayer::Disabled() { Pause(); }

void VideoPlayer::Paused(bool paused) {
  if (!reel || !paused) return;
  reel->voice.Stop();
  reel->waits = true;                                // goes on from here with the next frame
}
