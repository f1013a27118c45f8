#pragma once
#include <array>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>
#include "engine/base/math.h"
#include "engine/data/asset.h"

struct Image;

/// Pixels on the graphics card: a page of baked pictures, or something made at run time. What was made at run time
/// keeps its pixels in memory and comes back after a lost graphics context.
class Texture {
 public:
  static std::shared_ptr<Texture> Create(int width, int height);              // transparent
  static std::shared_ptr<Texture> FromImage(const Image& straightAlpha);
  virtual ~Texture() = default;

  virtual int Width() const = 0;
  virtual int Height() const = 0;
  /// Replaces an area, row by row from the top, straight alpha, red in the lowest byte.
  virtual void Update(int x, int y, int width, int height, std::span<const uint32_t> pixels) = 0;
};

/// An area of a texture that is drawn as one thing. Sizes are drawing pixels: 100 are one unit in the world.
/// Baked pictures are trimmed; `size` and `pivot` are those of the whole drawing, so nothing moves by the trimming.
class Picture {
 public:
  /// By its path: "toys/ball", or "toys/door#leaf" for a part of a drawing. Missing: logged, and a magenta chequer.
  static std::shared_ptr<const Picture> LoadAsset(const std::string& path);
  static bool Exists(std::string_view path);
  /// That chequer.
  static const std::shared_ptr<const Picture>& Missing();
  static std::shared_ptr<const Picture> FromTexture(std::shared_ptr<Texture> texture, float pixelsPerUnit = 100.0f);
  /// The whole drawing at the size at which it was baked. Reads the file again: not for each frame.
  Image ToImage() const;
  /// The tightest convex polygon around what is at least half opaque, in units around the pivot, counter-clockwise: for
  /// touch colliders. Reads the file again.
  std::vector<Vec2> Outline() const;

  std::string name;                        // the path's last piece
  std::shared_ptr<Texture> texture;
  Rect uv;                                 // of the trimmed area, 0..1, y down from the texture's top
  Vec2 size;                               // of the whole drawing
  Rect trim;                               // where the trimmed area lies in it, y down from its top left
  Vec2 pivot{0.5f, 0.5f};                  // share of the drawing, from its lower left
  std::array<float, 4> border{};           // left, bottom, right, top: the fixed edges of a nine-part picture
  float pixelsPerUnit = 100.0f;
  bool isPart = false;                     // of a drawing: its trimmed area lies where it was drawn
  bool opaque = false;                     // the trimmed area has no transparent pixel
};
using PictureAsset = Asset<Picture>;
