#include "engine/data/picture_file.h"
#include <png.h>
#include <algorithm>
#include <cmath>
#include <cstring>
#include <memory>
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/data/files.h"
#include "engine/data/task_queue.h"

#define STB_IMAGE_IMPLEMENTATION
#define STB_IMAGE_STATIC
#define STBI_ONLY_JPEG
#define STBI_NO_STDIO
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wunused-function"
#include <stb/stb_image.h>
#pragma GCC diagnostic pop

namespace {
constexpr int64_t MOST_PIXELS = 64 << 20;  // a damaged size must not eat the memory

struct PngImage : png_image {
  PngImage() : png_image() { version = PNG_IMAGE_VERSION; }
  ~PngImage() { png_image_free(this); }
};

/// For one axis: which source pixels make up each new one, and how much of each.
struct Share {
  int first = 0;
  std::vector<float> weights;
};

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
  auto* data = reinterpret_cast<const stbi_uc*>(bytes.data());
  int width = 0, height = 0, channels = 0;
  const bool fits = stbi_info_from_memory(data, int(bytes.size()), &width, &height, &channels) && std::max(width, height) <= longestSide;
  std::unique_ptr<stbi_uc, void (*)(void*)> pixels(fits ? stbi_load_from_memory(data, int(bytes.size()), &width, &height, &channels, 4) : nullptr,
                                                  stbi_image_free);
  if (!pixels) {
    LogError(Text(name, " is no whole JPEG"));
    return std::nullopt;
  }
  Image image(width, height);
  std::memcpy(image.pixels.data(), pixels.get(), image.pixels.size() * 4);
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
  auto isWritten = std::make_shared<bool>(false);
  TaskQueue::Run(
      path, [=, image = std::move(image)] { *isWritten = WritePng(path, image); },
      [=, done = std::move(done)] { if (done) done(*isWritten); });
}

Image Resize(const Image& image, int width, int height) {
  if (image.IsEmpty() || width <= 0 || height <= 0) return {};
  std::vector<Share> across = Shares(image.width, width), down = Shares(image.height, height);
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
