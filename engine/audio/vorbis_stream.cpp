/*
 * Decodes Vorbis through stb_vorbis and serves frames from a sliding window, so that calls may
 * overlap. Read seeks on a jump backwards or far ahead; otherwise it calls Decode until the window
 * reaches far enough. Decode stops at the loop's end and keeps what lies behind it as the rest;
 * once Wrap has rewound the decoder, the beginning is blended out of that rest.
 */
#include "engine/audio/vorbis_stream.h"
#include <algorithm>
#include <cstdlib>
#include <cstring>

#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wunused-value"
#pragma GCC diagnostic ignored "-Wunused-function"
#pragma GCC diagnostic ignored "-Wsign-compare"
#define STB_VORBIS_NO_STDIO
#define STB_VORBIS_NO_PUSHDATA_API
#include <stb/stb_vorbis.h>
#undef L
#undef C
#undef R
#pragma GCC diagnostic pop

namespace {
constexpr size_t FIRST_MEMORY = 160 * 1024;
constexpr size_t MOST_MEMORY = 8 * 1024 * 1024;
constexpr int MOST_BLOCK = 8192;           // frames that one step of the decoder can give
constexpr int MOST_REST = 2048;            // frames behind the end of a loop
// Read holds fewer than MOST_FRAMES frames when it needs more, and Decode adds at most MOST_BLOCK:
// 4096 + 8192 = 12288.
constexpr int WINDOW = VorbisStream::MOST_FRAMES + MOST_BLOCK;

int64_t LoopLength(stb_vorbis* decoder) {
  constexpr char KEY[] = "LOOPLENGTH=";
  stb_vorbis_comment comment = stb_vorbis_get_comment(decoder);
  for (int i = 0; i < comment.comment_list_length; ++i)
    if (!std::strncmp(comment.comment_list[i], KEY, sizeof KEY - 1)) return std::atoll(comment.comment_list[i] + sizeof KEY - 1);
  return 0;
}
}  // namespace

std::unique_ptr<VorbisStream> VorbisStream::Open(const std::string& bytes, size_t memory) {
  std::unique_ptr<VorbisStream> stream(new VorbisStream);
  // The decoder lives inside this buffer, so it must not be resized once the decoder is open. It
  // doubles from 160 KB to 5 MB at most, as the next step would pass the limit.
  for (size_t size = memory ? memory : FIRST_MEMORY; size <= MOST_MEMORY; size *= 2) {
    stream->memory.resize(size);
    stb_vorbis_alloc space{stream->memory.data(), int(size)};
    int error = 0;
    stream->decoder = stb_vorbis_open_memory((const unsigned char*)bytes.data(), int(bytes.size()), &error, &space);
    if (stream->decoder) break;
    if (error != VORBIS_outofmem) return nullptr;
  }
  if (!stream->decoder) return nullptr;
  stb_vorbis_info info = stb_vorbis_get_info(stream->decoder);
  stream->channels = info.channels;
  stream->rate = int(info.sample_rate);
  stream->frames = stb_vorbis_stream_length_in_samples(stream->decoder);
  if (stream->frames <= 0 || stream->channels < 1 || stream->channels > 2) return nullptr;
  // With 100000 frames and a loop of 99000, the rest holds 1000. The loop must be longer than
  // MOST_REST so that the blend fits into it.
  if (int64_t loop = LoopLength(stream->decoder); loop > MOST_REST && loop < stream->frames) {
    stream->rest.resize(size_t(std::min<int64_t>(stream->frames - loop, MOST_REST)) * stream->channels);
    stream->frames = loop;
  }
  stream->window.resize(size_t(WINDOW) * stream->channels);
  return stream;
}

VorbisStream::~VorbisStream() {
  if (decoder) stb_vorbis_close(decoder);
}

void VorbisStream::Seek(int64_t frame) {
  windowStart = frame;
  windowFrames = 0;
  // Without a rest nothing is blended, so after a seek to the start the file's own first frames
  // are heard.
  restFrames = 0;
  fileFrame = frame % frames;
  if (fileFrame == 0) stb_vorbis_seek_start(decoder);
  else stb_vorbis_seek(decoder, unsigned(fileFrame));
}

int VorbisStream::Next(float**& channelData) {
  // The first step after a seek may give nothing yet.
  for (int tries = 0; tries < 3; ++tries)
    if (int count = stb_vorbis_get_frame_float(decoder, nullptr, &channelData); count > 0) return count;
  return 0;
}

void VorbisStream::Wrap() {
  float** data = nullptr;
  // Decode may have filled a part: with 524 of 1000 there, 476 more are read before the rewind.
  // Later rounds find the rest full and only rewind.
  int wanted = int(rest.size()) / channels;
  while (restFrames < wanted) {
    int count = std::min(Next(data), wanted - restFrames);
    if (count <= 0) break;
    for (int i = 0; i < count * channels; ++i) rest[size_t(restFrames * channels + i)] = data[i % channels][i / channels];
    restFrames += count;
  }
  stb_vorbis_seek_start(decoder);
  fileFrame = 0;
}

void VorbisStream::Decode() {
  if (fileFrame == frames) Wrap();
  float** data = nullptr;
  int given = Next(data);
  // At frame 98500 of a 99000 loop, a block of 1024 gives 500 frames to the window and 524 to the
  // rest.
  int count = int(std::min<int64_t>(given, frames - fileFrame));
  float* to = window.data() + size_t(windowFrames) * channels;
  if (given == 0) {      // damaged: silence, so that the length stays what it said
    count = int(std::min<int64_t>(frames - fileFrame, MOST_BLOCK));
    std::fill_n(to, size_t(count) * channels, 0.0f);
  }
  for (int i = 0; i < count * channels && given; ++i) to[i] = data[i % channels][i / channels];
  for (int i = count; i < given && restFrames < int(rest.size()) / channels; ++i, ++restFrames)
    for (int channel = 0; channel < channels; ++channel) rest[size_t(restFrames * channels + channel)] = data[channel][i];
  // With a rest of 1000, frame 0 is all rest and so follows on from the loop's last frame; frame
  // 250 is a quarter its own.
  for (int64_t i = fileFrame; i < std::min<int64_t>(fileFrame + count, restFrames); ++i) {
    float share = float(i) / float(restFrames);
    for (int channel = 0; channel < channels; ++channel) {
      float& sample = to[(i - fileFrame) * channels + channel];
      sample = sample * share + rest[size_t(i * channels + channel)] * (1 - share);
    }
  }
  windowFrames += count;
  fileFrame += count;
}

void VorbisStream::Read(int64_t first, int count, float* out) {
  if (first < windowStart || first > windowStart + windowFrames + MOST_BLOCK) Seek(first);
  while (windowStart + windowFrames < first + count) {
    // With frames 0 to 5000 held and 2048 wanted from 4000, the last 1000 move to the front and
    // decoding goes on behind them.
    int64_t old = std::min<int64_t>(first - windowStart, windowFrames);
    if (old > 0) {
      std::memmove(window.data(), window.data() + old * channels, size_t(windowFrames - old) * channels * sizeof(float));
      windowStart += old;
      windowFrames -= int(old);
    }
    Decode();
  }
  std::copy_n(window.data() + (first - windowStart) * channels, size_t(count) * channels, out);
}
