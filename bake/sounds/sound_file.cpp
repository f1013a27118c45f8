/*
 * Packs samples into the bytes of a file, in memory: 16-bit WAV by hand, Ogg Vorbis by way of
 * libvorbis and libogg. Writing them to disk is left to the caller.
 */
#include "bake/sounds/sound_file.h"
#include <vorbis/vorbisenc.h>
#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace {
constexpr float MUSIC_QUALITY = 0.3f;      // about 70 kbit/s
constexpr size_t CHUNK = 4096;
constexpr size_t REST = 1024;              // frames of the beginning that follow the end, for the player to blend

// Lowest byte first, as RIFF wants it: 0x1234 in two bytes becomes 0x34, 0x12.
void Append(std::string& bytes, uint32_t value, int size) {
  for (int i = 0; i < size; ++i) bytes += char(value >> (8 * i) & 255);
}

void AppendPage(std::string& bytes, const ogg_page& page) {
  bytes.append(reinterpret_cast<const char*>(page.header), size_t(page.header_len));
  bytes.append(reinterpret_cast<const char*>(page.body), size_t(page.body_len));
}
}  // namespace

std::string EncodeWave(const std::vector<float>& samples, int channels, int rate) {
  std::string bytes = "RIFF";
  uint32_t size = uint32_t(samples.size() * 2);
  // The RIFF size counts what follows it: 36 more bytes of header, then the samples.
  Append(bytes, 36 + size, 4);
  bytes += "WAVEfmt ";
  Append(bytes, 16, 4);
  Append(bytes, 1, 2);                     // plain samples
  Append(bytes, uint32_t(channels), 2);
  Append(bytes, uint32_t(rate), 4);
  Append(bytes, uint32_t(rate * channels * 2), 4);
  Append(bytes, uint32_t(channels * 2), 2);
  Append(bytes, 16, 2);
  bytes += "data";
  Append(bytes, size, 4);
  // Clamped first, or a peak would wrap round to the other sign. -1 becomes -32767, whose low 16
  // bits are 0x8001.
  for (float sample : samples) Append(bytes, uint32_t(std::lround(std::clamp(sample, -1.0f, 1.0f) * 32767)) & 0xffff, 2);
  return bytes;
}

// The loop needs at least one frame, and both sides the same number.
std::string EncodeMusic(const StereoWave& loop) {
  vorbis_info info;
  vorbis_info_init(&info);
  if (vorbis_encode_init_vbr(&info, 2, SOUND_RATE, MUSIC_QUALITY)) throw std::runtime_error("the music encoder doesn't start");
  vorbis_comment comment;
  vorbis_comment_init(&comment);
  // The length without the REST frames, which tells where the repeat begins.
  vorbis_comment_add_tag(&comment, "LOOPLENGTH", std::to_string(loop.left.size()).c_str());
  vorbis_dsp_state state;
  vorbis_analysis_init(&state, &info);
  vorbis_block block;
  vorbis_block_init(&state, &block);
  ogg_stream_state stream;
  ogg_stream_init(&stream, 1);

  std::string bytes;
  ogg_page page;
  ogg_packet first, second, third, packet;
  vorbis_analysis_headerout(&state, &comment, &first, &second, &third);
  // The headers are flushed to pages of their own, since Vorbis wants its sound to start on a
  // fresh page.
  for (ogg_packet* header : {&first, &second, &third}) ogg_stream_packetin(&stream, header);
  while (ogg_stream_flush(&stream, &page)) AppendPage(bytes, page);

  // A loop of 10000 frames makes 11024: chunks of 4096, 4096 and 2832, then one pass with 0 that
  // ends the stream. The remainder below wraps the last 1024 back to the beginning.
  for (size_t at = 0, length = loop.left.size() + REST;; at += CHUNK) {
    size_t count = at < length ? std::min(CHUNK, length - at) : 0;
    if (count) {
      float** room = vorbis_analysis_buffer(&state, int(count));
      for (size_t i = 0; i < count; ++i) {
        room[0][i] = loop.left[(at + i) % loop.left.size()];
        room[1][i] = loop.right[(at + i) % loop.right.size()];
      }
    }
    vorbis_analysis_wrote(&state, int(count));         // 0 says that this was the end
    while (vorbis_analysis_blockout(&state, &block) == 1) {
      vorbis_analysis(&block, nullptr);
      vorbis_bitrate_addblock(&block);
      while (vorbis_bitrate_flushpacket(&state, &packet)) {
        ogg_stream_packetin(&stream, &packet);
        while (ogg_stream_pageout(&stream, &page)) AppendPage(bytes, page);
      }
    }
    // Only after the empty write has been drained, as the encoder holds back its last blocks until
    // then.
    if (!count) break;
  }
  while (ogg_stream_flush(&stream, &page)) AppendPage(bytes, page);
  // The block and the state go before the info that they were set up with.
  ogg_stream_clear(&stream);
  vorbis_block_clear(&block);
  vorbis_dsp_clear(&state);
  vorbis_comment_clear(&comment);
  vorbis_info_clear(&info);
  return bytes;
}
