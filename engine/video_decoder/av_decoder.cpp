/*
 * Decodes a video file or web stream with FFmpeg into RGBA pictures and 48 kHz stereo sound.
 * NextPicture and NextSound each pull on their own track through Decode, which has Feed read the
 * file; packets met on the way for the other track wait in its queue, so the two may be called in
 * any order. Both decode into one shared frame, which has to be converted before the next Decode.
 * Seek empties all that was read or buffered for the old place.
 */
#include <array>
#include <cmath>
#include <deque>
#include <utility>
#include "engine/base/text.h"
#include "engine/video/video_decoder.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libavutil/opt.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

namespace {

// Open refuses larger pictures; one of this size takes about 38 MB once decoded.
constexpr int64_t MOST_PIXELS = 4096 * 2304;
constexpr size_t MOST_PACKETS = 2000;      // of one stream that wait while the other one is read

template <class T, auto FREE>
struct Freed {
  // FFmpeg's free functions want the address of a pointer, to set it to null; here that is only
  // the local copy.
  void operator()(T* thing) const { FREE(&thing); }
};
using PacketPointer = std::unique_ptr<AVPacket, Freed<AVPacket, av_packet_free>>;
using FramePointer = std::unique_ptr<AVFrame, Freed<AVFrame, av_frame_free>>;
using CodecPointer = std::unique_ptr<AVCodecContext, Freed<AVCodecContext, avcodec_free_context>>;
using FormatPointer = std::unique_ptr<AVFormatContext, Freed<AVFormatContext, avformat_close_input>>;
using ResamplerPointer = std::unique_ptr<SwrContext, Freed<SwrContext, swr_free>>;

std::string Reason(int code) {
  char text[AV_ERROR_MAX_STRING_SIZE] = "";
  av_strerror(code, text, sizeof text);
  return text;
}

/// The library takes any certificate unless it is told not to. This opens the video's own address and all that it names.
int OpenChecked(AVFormatContext* format, AVIOContext** file, const char* address, int flags, AVDictionary** options) {
  // The library's own function, taken from a context that is freed at once; the static keeps it
  // for later calls.
  static const auto open = FormatPointer(avformat_alloc_context())->io_open;
  AVDictionary* own = nullptr;
  // The caller may pass no options. Then `own` holds the setting and is freed below; otherwise it
  // stays null, and freeing it does nothing.
  if (!options) options = &own;
  av_dict_set(options, "tls_verify", "1", 0);
  const int result = open(format, file, address, flags, options);
  av_dict_free(&own);
  return result;
}

/// One stream of the file with what was read for it and not yet decoded.
struct Track {
  // Belongs to the format context.
  AVStream* stream = nullptr;
  CodecPointer codec;
  std::deque<PacketPointer> packets;
  // The codec was told that no more packets come.
  bool flushed = false;

  explicit operator bool() const { return codec != nullptr; }
  double Seconds(int64_t timestamp) const { return double(timestamp) * av_q2d(stream->time_base); }

  bool Open(AVFormatContext* format, AVMediaType kind) {
    const AVCodec* decoder = nullptr;
    int index = av_find_best_stream(format, kind, -1, -1, &decoder, 0);
    if (index < 0) return false;
    stream = format->streams[index];
    codec.reset(avcodec_alloc_context3(decoder));
    // The codec decodes on the calling thread and starts none of its own.
    codec->thread_count = 1;
    if (avcodec_parameters_to_context(codec.get(), stream->codecpar) >= 0 && avcodec_open2(codec.get(), decoder, nullptr) >= 0) return true;
    // Without a codec the track counts as absent, which is how a video without readable sound is
    // recognized.
    codec = nullptr;
    return false;
  }
  void Restart() {
    if (!codec) return;
    packets.clear();
    // Drops the frames that the codec holds back, and lets it take packets again after it was
    // drained to its end.
    avcodec_flush_buffers(codec.get());
    flushed = false;
  }
};

class AvDecoder final : public VideoDecoder {
 public:
  ~AvDecoder() override { sws_freeContext(scaler); }
  bool Open(const std::string& address, const std::atomic<bool>& canceled, std::string& error);

  int Width() const override { return width; }
  int Height() const override { return height; }
  double Length() const override;
  double FrameTime() const override;
  bool HasSound() const override { return bool(audio); }
  bool NextPicture(Picture& into) override;
  bool NextSound(Sound& into) override;
  void Seek(double seconds) override;

 private:
  /// Reads on in the file until there is something for this track. False at its end.
  bool Feed(Track& track) {
    while (track.packets.empty() && !fileEnded) {
      PacketPointer packet(av_packet_alloc());
      // A read that fails or is canceled counts as the end of the file, too.
      if (av_read_frame(format.get(), packet.get()) < 0) {
        fileEnded = true;
        break;
      }
      // Packets of other streams, or for a queue that is full, are freed with the pointer. The
      // break matters: after the move `packet` is null, and the next round would look into it.
      for (Track* one : {&video, &audio})
        if (*one && one->stream->index == packet->stream_index && one->packets.size() < MOST_PACKETS) {
          one->packets.push_back(std::move(packet));
          break;
        }
    }
    return !track.packets.empty();
  }

  /// Decodes into `frame`. Damaged pieces are passed over.
  bool Decode(Track& track) {
    for (;;) {
      // Frames are fetched before anything is sent, so the codec has room for the packet below. A
      // result that is neither a frame nor the end, be it hunger or damage, leads to the next
      // packet.
      int result = avcodec_receive_frame(track.codec.get(), frame.get());
      if (result >= 0) return true;
      if (result == AVERROR_EOF) return false;
      if (Feed(track)) {
        avcodec_send_packet(track.codec.get(), track.packets.front().get());
        track.packets.pop_front();
      } else if (!std::exchange(track.flushed, true)) {
        // A null packet makes the codec hand out the frames it still holds; it is sent only once
        // until Restart.
        avcodec_send_packet(track.codec.get(), nullptr);
      } else {
        return false;
      }
    }
  }

  double FrameStart(const Track& track) const {
    int64_t timestamp = frame->best_effort_timestamp;
    // In a file that starts at 10 s, a frame stamped 12.5 s is at 2.5 s. One without a timestamp
    // counts as 0.
    return timestamp == AV_NOPTS_VALUE ? 0 : track.Seconds(timestamp) - start;
  }

  FormatPointer format;
  Track video, audio;
  FramePointer frame{av_frame_alloc()};
  SwsContext* scaler = nullptr;
  ResamplerPointer resampler;              // for sound of this form:
  std::array<int, 3> soundForm{};
  int width = 0, height = 0;               // pixels, as the video begins; the codec's may change on the way
  double start = 0;                        // the file's own time at the video's start
  double skipUntil = 0;                    // after a seek: earlier pictures aren't shown
  int64_t nextSound = -1;                  // frame; -1: the next piece says it
  bool fileEnded = false;
};

bool AvDecoder::Open(const std::string& address, const std::atomic<bool>& canceled, std::string& error) {
  av_log_set_level(AV_LOG_QUIET);
  AVFormatContext* opened = avformat_alloc_context();
  // FFmpeg asks this during blocking work and gives up when it isn't 0. It keeps the address of
  // `canceled`, which therefore has to outlive the decoder.
  opened->interrupt_callback = {[](void* flag) { return int(static_cast<const std::atomic<bool>*>(flag)->load()); },
                                const_cast<std::atomic<bool>*>(&canceled)};
  // What comes from the network may name further addresses: never files of this machine.
  const bool isOnline = IsWebAddress(address);
  AVDictionary* options = nullptr;
  av_dict_set(&options, "protocol_whitelist", isOnline ? "http,https,tcp,tls,crypto,httpproxy" : "file", 0);
  if (isOnline) av_dict_set(&options, "rw_timeout", "15000000", 0);     // µs without any answer
  opened->io_open = OpenChecked;
  // The "file:" in front keeps a path with a colon from being read as a protocol. On failure the
  // call frees the context itself, so `format` takes it over only on success.
  int result = avformat_open_input(&opened, isOnline ? address.c_str() : ("file:" + address).c_str(), nullptr, &options);
  av_dict_free(&options);
  if (result >= 0) {
    format.reset(opened);
    result = avformat_find_stream_info(opened, nullptr);
  }
  if (result < 0) {
    error = Reason(result);
    return false;
  }
  if (!video.Open(opened, AVMEDIA_TYPE_VIDEO)) {
    error = "there is no picture in it that can be read";
    return false;
  }
  const AVCodecContext& codec = *video.codec;
  // Multiplied in 64 bits, as the product of two large sizes could overflow an int.
  if (codec.width <= 0 || codec.height <= 0 || int64_t(codec.width) * codec.height > MOST_PIXELS) {
    error = Text("its pictures have ", codec.width, " x ", codec.height, " pixels");
    return false;
  }
  width = codec.width;
  height = codec.height;
  // May fail: the video then plays without sound.
  audio.Open(opened, AVMEDIA_TYPE_AUDIO);
  if (opened->start_time != AV_NOPTS_VALUE) start = double(opened->start_time) / AV_TIME_BASE;
  return true;
}

double AvDecoder::Length() const {
  int64_t length = format->duration;
  return length == AV_NOPTS_VALUE || length < 0 ? 0 : double(length) / AV_TIME_BASE;
}

double AvDecoder::FrameTime() const {
  AVRational rate = video.stream->avg_frame_rate;
  // 30000/1001 pictures per second give about 0.0334 s; without a known rate 0.04 s is assumed.
  return rate.num > 0 && rate.den > 0 ? 1 / av_q2d(rate) : 1.0 / 25;
}

bool AvDecoder::NextPicture(Picture& into) {
  const double frameTime = FrameTime();
  // Seek lands on an earlier key frame, and the pictures from there have to be decoded to reach
  // the wanted one. At 25 per second and a jump to 1.01 s, the picture at 0.96 ends at 1.00 and is
  // passed over; the one at 1.00 lasts until 1.04 and is returned.
  do {
    if (!Decode(video)) return false;
    into.time = FrameStart(video);
  } while (into.time + frameTime <= skipUntil);

  // A stream may change its size or form on the way; what comes out stays as it began.
  const AVFrame& decoded = *frame;
  // Reuses the scaler while sizes and format stay the same, else frees it and makes another.
  scaler = sws_getCachedContext(scaler, decoded.width, decoded.height, AVPixelFormat(decoded.format), width, height, AV_PIX_FMT_RGBA,
                                SWS_FAST_BILINEAR, nullptr, nullptr, nullptr);
  into.pixels.resize(size_t(width) * height);
  uint8_t* rows[] = {reinterpret_cast<uint8_t*>(into.pixels.data())};
  const int rowBytes[] = {width * 4};
  if (scaler) sws_scale(scaler, decoded.data, decoded.linesize, 0, decoded.height, rows, rowBytes);
  return true;
}

bool AvDecoder::NextSound(Sound& into) {
  if (!audio || !Decode(audio)) return false;
  AVFrame& decoded = *frame;
  // What was made for two channels would look for the second one of a piece that has only one.
  const std::array<int, 3> form = {decoded.format, decoded.sample_rate, decoded.ch_layout.nb_channels};
  if (std::exchange(soundForm, form) != form) resampler = nullptr;
  if (!resampler) {
    AVChannelLayout stereo = AV_CHANNEL_LAYOUT_STEREO, given = {};
    // Some files give only the number of channels; the usual layout for that number is then
    // assumed.
    if (decoded.ch_layout.order == AV_CHANNEL_ORDER_UNSPEC) av_channel_layout_default(&given, decoded.ch_layout.nb_channels);
    else av_channel_layout_copy(&given, &decoded.ch_layout);
    SwrContext* made = nullptr;
    swr_alloc_set_opts2(&made, &stereo, AV_SAMPLE_FMT_FLT, RATE, &given, AVSampleFormat(decoded.format), decoded.sample_rate, 0, nullptr);
    av_channel_layout_uninit(&given);
    resampler.reset(made);
    if (!made || swr_init(made) < 0) return false;
  }
  // Only the first piece after the opening or a seek takes its place from the timestamp, so 2.5 s
  // becomes frame 120000. Later ones are counted on, so that they join without gaps or overlaps
  // from rounding.
  if (nextSound < 0) nextSound = std::llround(FrameStart(audio) * RATE);
  into.frame = nextSound;
  // An upper bound that includes what the resampler holds back; the vector is cut to the real
  // count afterwards.
  const int room = std::max(0, swr_get_out_samples(resampler.get(), decoded.nb_samples));
  into.stereo.resize(size_t(room) * 2);
  uint8_t* out[] = {reinterpret_cast<uint8_t*>(into.stereo.data())};
  const int count = swr_convert(resampler.get(), out, room, const_cast<const uint8_t**>(decoded.extended_data), decoded.nb_samples);
  into.stereo.resize(size_t(std::max(count, 0)) * 2);
  nextSound += std::max(count, 0);
  return true;
}

void AvDecoder::Seek(double seconds) {
  // Goes to a point at or before the time, in microseconds of the file's own clock, hence the
  // added start.
  av_seek_frame(format.get(), -1, int64_t((seconds + start) * AV_TIME_BASE), AVSEEK_FLAG_BACKWARD);
  video.Restart();
  audio.Restart();
  // It may still hold samples from before the jump.
  resampler = nullptr;
  skipUntil = seconds;
  nextSound = -1;
  fileEnded = false;
}

}  // namespace

// The C linkage keeps the name plain, so that dlsym finds it. The caller owns the result; on
// failure it is null and `error` says why.
extern "C" VideoDecoder* OpenVideo(const std::string& address, const std::atomic<bool>& canceled, std::string& error) {
  auto decoder = std::make_unique<AvDecoder>();
  return decoder->Open(address, canceled, error) ? decoder.release() : nullptr;
}
