#include "engine/video/video_decoder.h"
#include <deque>
#include "engine/base/text.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libavutil/opt.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

namespace {

constexpr int64_t MOST_PIXELS = 4096 * 2304;
constexpr size_t MOST_PACKETS = 2000;      // of one stream that wait while the other one is read

template <class T, auto FREE>
struct Freed {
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

/// One stream of the file with what was read for it and not yet decoded.
struct Track {
  AVStream* stream = nullptr;
  CodecPointer codec;
  std::deque<PacketPointer> packets;
  bool flushed = false;

  explicit operator bool() const { return codec != nullptr; }
  double Seconds(int64_t timestamp) const { return double(timestamp) * av_q2d(stream->time_base); }

  bool Open(AVFormatContext* format, AVMediaType kind) {
    const AVCodec* decoder = nullptr;
    int index = av_find_best_stream(format, kind, -1, -1, &decoder, 0);
    if (index < 0) return false;
    stream = format->streams[index];
    codec.reset(avcodec_alloc_context3(decoder));
    codec->thread_count = 1;
    if (avcodec_parameters_to_context(codec.get(), stream->codecpar) >= 0 && avcodec_open2(codec.get(), decoder, nullptr) >= 0) return true;
    codec = nullptr;
    return false;
  }
  void Restart() {
    if (!codec) return;
    packets.clear();
    avcodec_flush_buffers(codec.get());
    flushed = false;
  }
};

}  // namespace

struct VideoDecoder::Parts {
  FormatPointer format;
  Track video, audio;
  FramePointer frame{av_frame_alloc()};
  SwsContext* scaler = nullptr;
  ResamplerPointer resampler;
  double start = 0;                        // the file's own time at the video's start
  double skipUntil = 0;                    // after a seek: earlier pictures aren't shown
  int64_t nextSound = -1;                  // frame; -1: the next piece says it
  bool fileEnded = false;

  ~Parts() { sws_freeContext(scaler); }

  /// Reads on in the file until there is something for this track. False at its end.
  bool Feed(Track& track) {
    while (track.packets.empty() && !fileEnded) {
      PacketPointer packet(av_packet_alloc());
      if (av_read_frame(format.get(), packet.get()) < 0) {
        fileEnded = true;
        break;
      }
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
      int result = avcodec_receive_frame(track.codec.get(), frame.get());
      if (result >= 0) return true;
      if (result == AVERROR_EOF) return false;
      if (Feed(track)) {
        avcodec_send_packet(track.codec.get(), track.packets.front().get());
        track.packets.pop_front();
      } else if (!std::exchange(track.flushed, true)) {
        avcodec_send_packet(track.codec.get(), nullptr);
      } else {
        return false;
      }
    }
  }

  double FrameStart(const Track& track) const {
    int64_t timestamp = frame->best_effort_timestamp;
    return timestamp == AV_NOPTS_VALUE ? 0 : track.Seconds(timestamp) - start;
  }
};

VideoDecoder::VideoDecoder(std::unique_ptr<Parts> parts) : parts(std::move(parts)) {}
VideoDecoder::~VideoDecoder() = default;

std::unique_ptr<VideoDecoder> VideoDecoder::Open(const std::string& address, const std::atomic<bool>& canceled, std::string& error) {
  av_log_set_level(AV_LOG_QUIET);
  auto parts = std::make_unique<Parts>();
  AVFormatContext* format = avformat_alloc_context();
  format->interrupt_callback = {[](void* flag) { return int(static_cast<const std::atomic<bool>*>(flag)->load()); },
                                const_cast<std::atomic<bool>*>(&canceled)};
  // What comes from the network may name further addresses: never files of this machine.
  const bool isOnline = address.starts_with("http://") || address.starts_with("https://");
  AVDictionary* options = nullptr;
  av_dict_set(&options, "protocol_whitelist", isOnline ? "http,https,tcp,tls,crypto,httpproxy" : "file", 0);
  if (isOnline) av_dict_set(&options, "rw_timeout", "15000000", 0);     // µs without any answer
  int result = avformat_open_input(&format, isOnline ? address.c_str() : ("file:" + address).c_str(), nullptr, &options);
  av_dict_free(&options);
  if (result >= 0) {
    parts->format.reset(format);
    result = avformat_find_stream_info(format, nullptr);
  }
  if (result < 0) {
    error = Reason(result);
    return nullptr;
  }
  if (!parts->video.Open(format, AVMEDIA_TYPE_VIDEO)) {
    error = "there is no picture in it that can be read";
    return nullptr;
  }
  const AVCodecContext& codec = *parts->video.codec;
  if (codec.width <= 0 || codec.height <= 0 || int64_t(codec.width) * codec.height > MOST_PIXELS) {
    error = Text("its pictures have ", codec.width, " x ", codec.height, " pixels");
    return nullptr;
  }
  parts->audio.Open(format, AVMEDIA_TYPE_AUDIO);
  if (format->start_time != AV_NOPTS_VALUE) parts->start = double(format->start_time) / AV_TIME_BASE;
  return std::unique_ptr<VideoDecoder>(new VideoDecoder(std::move(parts)));
}

int VideoDecoder::Width() const { return parts->video.codec->width; }
int VideoDecoder::Height() const { return parts->video.codec->height; }
bool VideoDecoder::HasSound() const { return bool(parts->audio); }

double VideoDecoder::Length() const {
  int64_t length = parts->format->duration;
  return length == AV_NOPTS_VALUE || length < 0 ? 0 : double(length) / AV_TIME_BASE;
}

double VideoDecoder::FrameTime() const {
  AVRational rate = parts->video.stream->avg_frame_rate;
  return rate.num > 0 && rate.den > 0 ? 1 / av_q2d(rate) : 1.0 / 25;
}

bool VideoDecoder::NextPicture(Picture& into) {
  Parts& p = *parts;
  const int width = Width(), height = Height();
  const double frameTime = FrameTime();
  do {
    if (!p.Decode(p.video)) return false;
    into.time = p.FrameStart(p.video);
  } while (into.time + frameTime <= p.skipUntil);

  // A stream may change its size or form on the way; what comes out stays as it began.
  const AVFrame& frame = *p.frame;
  p.scaler = sws_getCachedContext(p.scaler, frame.width, frame.height, AVPixelFormat(frame.format), width, height, AV_PIX_FMT_RGBA,
                                  SWS_FAST_BILINEAR, nullptr, nullptr, nullptr);
  into.pixels.resize(size_t(width) * height);
  uint8_t* rows[] = {reinterpret_cast<uint8_t*>(into.pixels.data())};
  const int rowBytes[] = {width * 4};
  if (p.scaler) sws_scale(p.scaler, frame.data, frame.linesize, 0, frame.height, rows, rowBytes);
  return true;
}

bool VideoDecoder::NextSound(Sound& into) {
  Parts& p = *parts;
  if (!p.audio || !p.Decode(p.audio)) return false;
  AVFrame& frame = *p.frame;
  if (!p.resampler) {
    AVChannelLayout stereo = AV_CHANNEL_LAYOUT_STEREO, given = {};
    if (frame.ch_layout.order == AV_CHANNEL_ORDER_UNSPEC) av_channel_layout_default(&given, frame.ch_layout.nb_channels);
    else av_channel_layout_copy(&given, &frame.ch_layout);
    SwrContext* resampler = nullptr;
    swr_alloc_set_opts2(&resampler, &stereo, AV_SAMPLE_FMT_FLT, RATE, &given, AVSampleFormat(frame.format), frame.sample_rate, 0, nullptr);
    av_channel_layout_uninit(&given);
    p.resampler.reset(resampler);
    if (!resampler || swr_init(resampler) < 0) return false;
  }
  if (p.nextSound < 0) p.nextSound = std::llround(p.FrameStart(p.audio) * RATE);
  into.frame = p.nextSound;
  const int room = std::max(0, swr_get_out_samples(p.resampler.get(), frame.nb_samples));
  into.stereo.resize(size_t(room) * 2);
  uint8_t* out[] = {reinterpret_cast<uint8_t*>(into.stereo.data())};
  const int count = swr_convert(p.resampler.get(), out, room, const_cast<const uint8_t**>(frame.extended_data), frame.nb_samples);
  into.stereo.resize(size_t(std::max(count, 0)) * 2);
  p.nextSound += std::max(count, 0);
  return true;
}

void VideoDecoder::Seek(double seconds) {
  Parts& p = *parts;
  av_seek_frame(p.format.get(), -1, int64_t((seconds + p.start) * AV_TIME_BASE), AVSEEK_FLAG_BACKWARD);
  p.video.Restart();
  p.audio.Restart();
  p.resampler = nullptr;
  p.skipUntil = seconds;
  p.nextSound = -1;
  p.fileEnded = false;
}
