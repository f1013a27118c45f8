#pragma once
#include <climits>
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// Pixels in memory: rows from the top, red in the lowest byte, alpha in the highest, not premultiplied.
struct Image {
  int width = 0, height = 0;
  std::vector<uint32_t> pixels;

  Image() = default;
  Image(int width, int height, uint32_t fill = 0) : width(width), height(height), pixels(size_t(width) * height, fill) {}
  uint32_t& At(int x, int y) { return pixels[size_t(y) * width + x]; }
  uint32_t At(int x, int y) const { return pixels[size_t(y) * width + x]; }
  bool IsEmpty() const { return pixels.empty(); }
};

/// Nothing, with a line in the log, when the bytes are no whole PNG. `name` is for that line. A picture with a longer side isn't
/// unpacked: a few kilobytes can hold hundreds of megabytes.
std::optional<Image> DecodePng(std::string_view bytes, std::string_view name = "picture", int longestSide = INT_MAX);
/// Pictures from elsewhere: PNG or JPEG.
std::optional<Image> DecodePicture(std::string_view bytes, std::string_view name = "picture", int longestSide = 4096);
std::string EncodePng(const Image& image);
std::optional<Image> ReadPng(const std::string& path);
bool WritePng(const std::string& path, const Image& image);
/// By a worker, as a slow disk may take its time; `done` hears on the main thread whether it worked. Who reads the file within the
/// next second waits first: `TaskQueue::Wait(path)`.
void WritePngLater(const std::string& path, Image image, std::function<void(bool)> done = {});

/// Averages when it gets smaller, blends when it gets larger. Transparent pixels lend no colour to their neighbours.
Image Resize(const Image& image, int width, int height);
