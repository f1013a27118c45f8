/*
 * Encodes plain pictures and a tone with FFmpeg and writes them to a Matroska file, so that tests
 * know what each moment should show. Write opens the encoders, adds their streams, writes the
 * header, then passes one picture and one block of sound per round through Encode. At the end the
 * encoders are drained before the trailer is written, as packets can't follow it.
 */
#pragma once
#include <cmath>
#include <cstring>
#include <string>

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
}

/// Writes a video of 64 x 48 pixels with ten pictures a second, each plain and brighter than the one before by `STEP`,
/// and a steady tone. The second half of one that `changes` has smaller pictures, and one channel in place of two.
class SmallVideo {
 public:
  static constexpr int WIDTH = 64, HEIGHT = 48, FIRST = 20, STEP = 8, RATE = 48000;

  static void Write(const std::string& path, int pictures, bool withSound, bool changes = false) {
    AVFormatContext* file = nullptr;
    avformat_alloc_output_context2(&file, nullptr, "matroska", path.c_str());
    auto openVideo = [](int shrink) {
      return Open(AV_CODEC_ID_MJPEG, [&](AVCodecContext& codec) {
        codec.width = WIDTH / shrink;
        codec.height = HEIGHT / shrink;
        codec.pix_fmt = AV_PIX_FMT_YUVJ420P;
        codec.time_base = {1, 10};
        codec.framerate = {10, 1};
      });
    };
    auto openSound = [&](int channels) {
      // MP2 frames carry their channel count in their own headers, so it can change midway; raw
      // PCM has no such place.
      return Open(changes ? AV_CODEC_ID_MP2 : AV_CODEC_ID_PCM_S16LE, [&](AVCodecContext& codec) {
        codec.sample_fmt = AV_SAMPLE_FMT_S16;
        codec.sample_rate = RATE;
        codec.time_base = {1, RATE};
        av_channel_layout_default(&codec.ch_layout, channels);
      });
    };
    AVCodecContext *video = openVideo(1), *sound = withSound ? openSound(changes ? 2 : 1) : nullptr;
    // The order sets the stream numbers that Encode is given: 0 for the video, 1 for the sound.
    AddStream(file, video);
    if (sound) AddStream(file, sound);
    avio_open(&file->pb, path.c_str(), AVIO_FLAG_WRITE);
    [[maybe_unused]] int written = avformat_write_header(file, nullptr);
    for (int i = 0; i < pictures; ++i) {
      // Only the encoders are replaced. The streams still describe the first ones, so a reader
      // learns of 32 x 24 pictures and one channel from the packets.
      if (changes && i == pictures / 2) {
        avcodec_free_context(&video);
        avcodec_free_context(&sound);
        video = openVideo(2);
        if (withSound) sound = openSound(1);
      }
      AVFrame* frame = av_frame_alloc();
      frame->width = video->width;
      frame->height = video->height;
      frame->format = AV_PIX_FMT_YUVJ420P;
      av_frame_get_buffer(frame, 0);
      // Picture 3 gets 20 + 3 * 8 = 44. The value fits a byte up to picture 29, with 252.
      std::memset(frame->data[0], FIRST + i * STEP, size_t(frame->linesize[0]) * frame->height);
      // 128 is neutral in both colour planes, which leaves grey; they have half the height in this
      // format.
      for (int plane : {1, 2}) std::memset(frame->data[plane], 128, size_t(frame->linesize[plane]) * frame->height / 2);
      frame->pts = i;
      Encode(file, video, 0, frame);
      if (!sound) continue;
      frame = av_frame_alloc();
      // PCM reports a frame size of 0 and takes any count: 4800 samples, as long as one picture.
      // Other encoders get just the count they ask for.
      frame->nb_samples = sound->frame_size ? sound->frame_size : RATE / 10;
      frame->format = AV_SAMPLE_FMT_S16;
      frame->ch_layout = sound->ch_layout;
      av_frame_get_buffer(frame, 0);
      for (int at = 0; at < frame->nb_samples * frame->ch_layout.nb_channels; ++at)
        reinterpret_cast<int16_t*>(frame->data[0])[at] = int16_t(12000 * std::sin(at * 2 * M_PI * 440 / RATE));
      // In samples, as the time base is 1 / RATE: picture 3 and sound 14400 both mean 0.3 seconds.
      frame->pts = int64_t(i) * RATE / 10;
      Encode(file, sound, 1, frame);
    }
    Encode(file, video, 0, nullptr);
    if (sound) Encode(file, sound, 1, nullptr);
    av_write_trailer(file);
    avio_closep(&file->pb);
    avcodec_free_context(&video);
    avcodec_free_context(&sound);
    avformat_free_context(file);
  }

 private:
  // `say` fills in the settings between allocation and opening, since the encoder reads them when
  // it opens.
  template <class Say>
  static AVCodecContext* Open(AVCodecID id, Say say) {
    const AVCodec* encoder = avcodec_find_encoder(id);
    AVCodecContext* codec = avcodec_alloc_context3(encoder);
    say(*codec);
    avcodec_open2(codec, encoder, nullptr);
    return codec;
  }
  static void AddStream(AVFormatContext* file, AVCodecContext* codec) {
    AVStream* stream = avformat_new_stream(file, nullptr);
    stream->time_base = codec->time_base;
    stream->avg_frame_rate = codec->framerate;
    avcodec_parameters_from_context(stream->codecpar, codec);
  }
  // Takes over `frame` and frees it; a null one tells the encoder to give out what it still holds.
  // Writing the header may have changed a stream's time base, so times are converted for each
  // packet.
  static void Encode(AVFormatContext* file, AVCodecContext* codec, int stream, AVFrame* frame) {
    avcodec_send_frame(codec, frame);
    av_frame_free(&frame);
    AVPacket* packet = av_packet_alloc();
    while (avcodec_receive_packet(codec, packet) >= 0) {
      packet->stream_index = stream;
      av_packet_rescale_ts(packet, codec->time_base, file->streams[stream]->time_base);
      av_interleaved_write_frame(file, packet);
    }
    av_packet_free(&packet);
  }
};
