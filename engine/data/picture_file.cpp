/*
 * Decodes PNG and JPEG bytes into an Image, encodes an Image as PNG, and resizes it. DecodePicture
 * picks the decoder by the first two bytes; both decoders check the size in the header before they
 * make room for pixels, and a failure gives an empty optional and a line in the log. ReadPng and
 * the WritePng functions put files and the task queue around the same code. Resize works out the
 * weights for each axis once, then blends across and down in premultiplied colours.
 */
#include "engine/data/picture_file.h"
#include <png.h>
#include <algorithm>
#include <cmath>
#include <csetjmp>
#include <cstdio>
#include <memory>
#include <jpeglib.h>                       // wants <cstdio>
#include <jerror.h>
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/data/files.h"
#include "engine/data/task_queue.h"

namespace {
// 67,108,864 pixels, which at four bytes each take 256 MiB; 8192 x 8192 just passes.
constexpr int64_t MOST_PIXELS = 64 << 20;  // a damaged size must not eat the memory
constexpr int MOST_SCANS = 100;            // of a JPEG that sharpens as it loads; they have about ten

// The library wants a zeroed struct with its version set before the first call. The destructor
// frees what a read that ended early still holds.
struct PngImage : png_image {
  PngImage() : png_image() { version = PNG_IMAGE_VERSION; }
  ~PngImage() { png_image_free(this); }
};

/// By itself the library ends the program at the first fault in a JPEG. Here it leads back to `Read`.
struct JpegReader : jpeg_error_mgr, jpeg_progress_mgr {
  jpeg_decompress_struct jpeg{};
  std::jmp_buf back;

  JpegReader() {
    // Fills in the default handlers, so the replacements below must come after it.
    jpeg.err = jpeg_std_error(this);
    jpeg.client_data = this;
    error_exit = Leave;
    // A JPEG that is cut short is only a warning to the library, which would fill up the rest of
    // the picture. Here it counts as a failure.
    emit_message = [](j_common_ptr from, int) { if (from->err->msg_code == JWRN_JPEG_EOF) Leave(from); };
    progress_monitor = [](j_common_ptr from) { if (Of(from).jpeg.input_scan_number > MOST_SCANS) Leave(from); };
  }
  ~JpegReader() { jpeg_destroy_decompress(&jpeg); }
  static JpegReader& Of(j_common_ptr from) { return *static_cast<JpegReader*>(from->client_data); }
  static void Leave(j_common_ptr from) { std::longjmp(Of(from).back, 1); }

  /// Nothing in here may need a destructor: the way back passes over it.
  bool Read(std::string_view bytes, int longestSide, Image& image) {
    // Gives 0 at first and 1 when `Leave` jumps back, so a fault in the calls below ends in false.
    // `image` belongs to the caller, who also releases a half-filled one.
    if (setjmp(back)) return false;
    jpeg_create_decompress(&jpeg);
    // Must follow the create call, which clears the struct except for `err` and `client_data`.
    jpeg.progress = this;
    jpeg_mem_src(&jpeg, reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size());
    jpeg_read_header(&jpeg, true);
    if (std::max(jpeg.image_width, jpeg.image_height) > JDIMENSION(longestSide)) return false;
    // The library doesn't turn four components into RGB, so these stay CMYK and `DecodePicture`
    // converts them. Both formats take four bytes a pixel, so rows can go straight into the image.
    jpeg.out_color_space = jpeg.num_components == 4 ? JCS_CMYK : JCS_EXT_RGBA;
    jpeg_start_decompress(&jpeg);
    image = Image(int(jpeg.output_width), int(jpeg.output_height));
    while (jpeg.output_scanline < jpeg.output_height) {
      auto* row = reinterpret_cast<JSAMPROW>(&image.At(0, int(jpeg.output_scanline)));
      jpeg_read_scanlines(&jpeg, &row, 1);
    }
    return true;
  }
};

/// For one axis: which source pixels make up each new one, and how much of each.
struct Share {
  int first = 0;
  std::vector<float> weights;
};

// The weights of one share add up to 1. From 5 pixels to 2 the step is 2.5: the first share starts
// at 0 with 0.4, 0.4, 0.2, the second at 2 with 0.2, 0.4, 0.4.
std::vector<Share> Shares(int from, int to) {
  std::vector<Share> shares(to);
  double step = double(from) / to;
  for (int i = 0; i < to; ++i) {
    Share& share = shares[i];
    if (step > 1) {                        // everything that lies under the new pixel
      double start = i * step, end = std::min(start + step, double(from));
      share.first = int(start);
      for (int at = share.first; at < end; ++at) {
        share.weights.push_back(float((std::min(end, at + 1.0) - std::max(start, double(at))) / step));
      }
    } else {                               // between the two nearest middles
      double middle = std::clamp((i + 0.5) * step - 0.5, 0.0, from - 1.0);
      // Stops one short of the last pixel so that `first + 1` exists. From 2 pixels to 4, the last
      // middle is clamped to 1, which gives `first` 0 with weights 0 and 1. A single source pixel
      // gets one weight of 1.
      share.first = std::min(int(middle), std::max(from - 2, 0));
      float second = float(middle - share.first);
      share.weights = {1 - second};
      if (from > 1) share.weights.push_back(second);
    }
  }
  return shares;
}

struct Pixel {
  float r = 0, g = 0, b = 0, a = 0;        // premultiplied

  void Add(const Pixel& o, float weight) {
    r += o.r * weight;
    g += o.g * weight;
    b += o.b * weight;
    a += o.a * weight;
  }
};

Pixel Unpack(uint32_t packed) {
  float a = float(packed >> 24) / 255;
  return {float(packed & 255) * a, float(packed >> 8 & 255) * a, float(packed >> 16 & 255) * a, a};
}

// Divides the alpha out again. Opaque red 200 averaged with a transparent pixel gives r = 100 and
// a = 0.5, which packs as red 200 with alpha 128.
uint32_t Pack(const Pixel& pixel) {
  if (pixel.a <= 0) return 0;
  auto byte = [](float f) { return uint32_t(std::clamp(f + 0.5f, 0.0f, 255.0f)); };
  return byte(pixel.r / pixel.a) | byte(pixel.g / pixel.a) << 8 | byte(pixel.b / pixel.a) << 16 | byte(pixel.a * 255) << 24;
}
}  // namespace

std::optional<Image> DecodePng(std::string_view bytes, std::string_view name, int longestSide) {
  PngImage png;
  Image image;
  bool good = png_image_begin_read_from_memory(&png, bytes.data(), bytes.size()) != 0;
  // Only the header has been read by now. The product is taken in 64 bits, as two large sides
  // would overflow 32.
  if (good && (int64_t(png.width) * png.height > MOST_PIXELS || std::max(png.width, png.height) > uint32_t(longestSide))) {
    LogError(Text(name, " is too large: ", png.width, " x ", png.height));
    return std::nullopt;
  }
  if (good) {
    png.format = PNG_FORMAT_RGBA;
    image = Image(int(png.width), int(png.height));
    good = png_image_finish_read(&png, nullptr, image.pixels.data(), 0, nullptr) != 0;
  }
  if (good) return image;
  LogError(Text(name, " is no whole PNG: ", png.message));
  return std::nullopt;
}

std::optional<Image> DecodePicture(std::string_view bytes, std::string_view name, int longestSide) {
  if (!bytes.starts_with("\xff\xd8")) return DecodePng(bytes, name, longestSide);
  JpegReader reader;
  Image image;
  if (!reader.Read(bytes, longestSide, image)) {
    LogError(Text(name, " is no whole JPEG, or too large"));
    return std::nullopt;
  }
  if (reader.jpeg.out_color_space == JCS_CMYK)       // for print: light that the inks let through, and that black does
    for (uint32_t& pixel : image.pixels) {
      // `pixel` is captured by value, so all three channels come from the old one. A channel of
      // 200 under black 128 gives 200 * 128 / 255 = 100.
      auto light = [black = pixel >> 24, pixel](int shift) { return (pixel >> shift & 255) * black / 255 << shift; };
      pixel = light(0) | light(8) | light(16) | 0xff000000;
    }
  return image;
}

std::string EncodePng(const Image& image) {
  if (image.IsEmpty()) {
    LogError("an empty picture can't be written");
    return "";
  }
  PngImage png;
  png.width = png_uint_32(image.width);
  png.height = png_uint_32(image.height);
  png.format = PNG_FORMAT_RGBA;
  png.flags = PNG_IMAGE_FLAG_FAST;
  // An upper bound for the buffer. The write puts the true length into `size`, and the resize
  // below cuts off the rest.
  png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(png);
  std::string bytes(size, '\0');
  if (!png_image_write_to_memory(&png, bytes.data(), &size, 0, image.pixels.data(), 0, nullptr)) {
    LogError(Text("a picture can't be written: ", png.message));
    return "";
  }
  bytes.resize(size);
  return bytes;
}

std::optional<Image> ReadPng(const std::string& path) {
  std::optional<std::string> bytes = Files::Read(path);
  return bytes ? DecodePng(*bytes, path) : std::nullopt;
}

bool WritePng(const std::string& path, const Image& image) {
  std::string bytes = EncodePng(image);
  return !bytes.empty() && Files::Write(path, bytes);
}

void WritePngLater(const std::string& path, Image image, std::function<void(bool)> done) {
  // Shared by both steps: the task stores its result here and `done` gets it afterwards.
  auto isWritten = std::make_shared<bool>(false);
  TaskQueue::Run(
      path, [=, image = std::move(image)] { *isWritten = WritePng(path, image); },
      [=, done = std::move(done)] { if (done) done(*isWritten); });
}

Image Resize(const Image& image, int width, int height) {
  if (image.IsEmpty() || width <= 0 || height <= 0) return {};
  std::vector<Share> across = Shares(image.width, width), down = Shares(image.height, height);
  // Going across first means that each source row is unpacked once and the second pass reads only
  // finished sums.
  std::vector<Pixel> rows(size_t(width) * image.height);          // as wide as the result, as high as the source
  std::vector<Pixel> row(image.width);
  for (int y = 0; y < image.height; ++y) {
    for (int x = 0; x < image.width; ++x) row[x] = Unpack(image.At(x, y));
    for (int x = 0; x < width; ++x) {
      Pixel& sum = rows[size_t(y) * width + x];
      for (size_t i = 0; i < across[x].weights.size(); ++i) sum.Add(row[across[x].first + i], across[x].weights[i]);
    }
  }
  Image result(width, height);
  for (int y = 0; y < height; ++y) {
    for (int x = 0; x < width; ++x) {
      Pixel sum;
      for (size_t i = 0; i < down[y].weights.size(); ++i) {
        sum.Add(rows[(down[y].first + i) * width + x], down[y].weights[i]);
      }
      result.At(x, y) = Pack(sum);
    }
  }
  return result;
}
