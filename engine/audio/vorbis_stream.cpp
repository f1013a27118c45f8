#include "engine/audio/vorbis_stream.h"
#include <algorithm>
#include <cstring>

#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wunused-value"
#pragma GCC diagnostic ignored "-Wunused-function"
#pragma GCC diagnostic ignored "-Wmaybe-uninitialized"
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
constexpr int WINDOW = VorbisStream::MOST_FRAMES + MOST_BLOCK;
}  // namespace

std::unique_ptr<VorbisStream> VorbisStream::Open(const std::string& bytes, size_t memory) {
  std::unique_ptr<VorbisStream> stream(new VorbisStream);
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
  stream->window.resize(size_t(WINDOW) * stream->channels);
  return stream;
}

VorbisStream::~VorbisStream() {
  if (decoder) stb_vorbis_close(decoder);
}

void VorbisStream::Seek(int64_t frame) {
  windowStart = frame;
  windowFrames = 0;
  fileFrame = frame % frames;
  if (fileFrame == 0) stb_vorbis_seek_start(decoder);
  else stb_vorbis_seek(decoder, unsigned(fileFrame));
}

void VorbisStream::Decode() {
  float** data = nullptr;
  int count = 0;
  // The first step after a seek may give nothing yet.
  for (int tries = 0; tries < 3 && count <= 0 && fileFrame < frames; ++tries)
    count = stb_vorbis_get_frame_float(decoder, nullptr, &data);
  count = int(std::min<int64_t>(count, frames - fileFrame));
  if (count <= 0) {
    // A damaged rest plays as silence, so that the length stays what it said.
    int missing = int(std::min<int64_t>(frames - fileFrame, MOST_BLOCK));
    if (missing <= 0) {
      stb_vorbis_seek_start(decoder);
      fileFrame = 0;
      return;
    }
    std::fill_n(window.begin() + size_t(windowFrames) * channels, size_t(missing) * channels, 0.0f);
    windowFrames += missing;
    fileFrame += missing;
    return;
  }
  float* to = window.data() + size_t(windowFrames) * channels;
  for (int channel = 0; channel < channels; ++channel)
    for (int i = 0; i < count; ++i) to[i * channels + channel] = data[channel][i];
  windowFrames += count;
  fileFrame += count;
}

void VorbisStream::Read(int64_t first, int count, float* out) {
  if (first < windowStart || first > windowStart + windowFrames + MOST_BLOCK) Seek(first);
  while (windowStart + windowFrames < first + count) {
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
