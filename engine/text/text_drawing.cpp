#include "engine/scene/clock.h"
#include "engine/text/text_body.h"

namespace {

constexpr float LARGEST_PIXELS = 320;      // letters beyond this are enlarged
constexpr float FINE_PIXELS = 40;          // smaller letters stand on quarters of a pixel, or their distances would jump
constexpr float SPRITE_MIDDLE = 0.35f;     // ems above the line: half the height of a capital letter
constexpr float SOFT_STEPS = 8;            // sizes to an octave for letters that grow or shrink on the screen

/// By how much a letter of this size is larger than its picture.
float Enlargement(float pixels) { return std::max(pixels / LARGEST_PIXELS, 1.0f); }

/// Letters on their way to the painter, as many at once as lie in one texture.
class LetterBatch {
 public:
  /// `unit`: of the layout's space, for one pixel of a letter's picture.
  LetterBatch(Painter& painter, const Mat34& world, float unit) : painter(painter), world(world), unit(unit) {}

  void Put(const GlyphImage* image, Vec2 pen, const Color& color, float enlargement) {
    if (!image || !image->texture) return;
    if (image->texture != texture || vertices.size() > MOST) Flush();
    texture = image->texture;
    const Vec2 low = pen + image->corner * (unit * enlargement), high = low + image->size * (unit * enlargement);
    const uint32_t light = color.Packed();
    const uint16_t first = uint16_t(vertices.size());
    vertices.push_back({world.Point({low.x, low.y}), {image->uv.x, image->uv.Top()}, light});
    vertices.push_back({world.Point({high.x, low.y}), {image->uv.Right(), image->uv.Top()}, light});
    vertices.push_back({world.Point({high.x, high.y}), {image->uv.Right(), image->uv.y}, light});
    vertices.push_back({world.Point({low.x, high.y}), {image->uv.x, image->uv.y}, light});
    for (int i : {0, 1, 2, 0, 2, 3}) indices.push_back(uint16_t(first + i));
  }
  void Flush() {
    if (!vertices.empty()) painter.Mesh(texture, vertices, indices);
    vertices.clear();
    indices.clear();
  }

 private:
  static constexpr size_t MOST = 4000;       // vertices
  static inline std::vector<Vertex> vertices;          // empty between two texts; they keep their memory
  static inline std::vector<uint16_t> indices;
  Painter& painter;
  const Mat34& world;
  float unit;
  const Texture* texture = nullptr;
};

}  // namespace

void TextLayout::Body::FindImages(float pixels, float outline, bool atRest, Vec2 corner) {
  const uint32_t version = GlyphCache::Version();
  if (version == imagesVersion && pixels == imagesPixels && outline == imagesOutline && (!atRest || corner == lastCorner)) return;
  imagesVersion = version;
  imagesPixels = pixels;
  imagesOutline = outline;
  images.assign(glyphs.size(), nullptr);
  outlines.assign(glyphs.size(), nullptr);
  for (const Line& line : lines) {
    const float left = corner.x + LineLeft(line) * pixels;
    for (uint32_t i = line.start; i < line.end; ++i) {
      const Glyph& glyph = glyphs[i];
      if (!glyph.face || glyph.blank) continue;
      const TextRun& run = rich.runs[glyph.run];
      const float at = left + (glyph.x + glyph.offsetX) * pixels, enlargement = Enlargement(pixels * run.size);
      GlyphCache::Key key{glyph.face, glyph.id, uint16_t(std::lround(pixels * run.size / enlargement * 4)), 0, 0, run.italic};
      if (atRest && pixels * run.size < FINE_PIXELS) key.shift = uint8_t((at - std::floor(at)) * 4);
      images[i] = &GlyphCache::Find(key);
      if (outline <= 0) continue;
      key.outline = uint16_t(std::lround(outline / enlargement * 4));
      outlines[i] = &GlyphCache::Find(key);
    }
  }
}

/// How large the letters are now and where they stand; finds their pictures.
TextLayout::Body::Place TextLayout::Body::PlaceOnScreen(const Painter& painter, const Mat34& world) {
  Place place;
  place.scale = world.y.Length() * painter.PixelsPerUnit();
  place.corner = painter.ToPixels(world.origin);
  const float wanted = size * place.scale;
  if (wanted < 1) return place;
  const bool upright = std::abs(world.x.y) + std::abs(world.y.x) < 1e-4f * world.y.Length() && world.x.x > 0 && world.y.y > 0;
  const bool moving = lastFrame + 1 == Clock::Frame() && (lastPixels != wanted || lastCorner != place.corner);
  place.atRest = upright && !moving && wanted <= LARGEST_PIXELS;
  float pixels = std::min(wanted, LARGEST_PIXELS);
  if (moving && lastPixels != wanted) pixels = std::min(std::exp2(std::ceil(std::log2(wanted) * SOFT_STEPS) / SOFT_STEPS), LARGEST_PIXELS);
  place.pixels = std::max(std::round(pixels * 4) / 4, 1.0f);
  FindImages(place.pixels, style.outlineWidth * place.pixels, place.atRest, place.corner);
  lastPixels = wanted;
  lastCorner = place.corner;
  lastFrame = Clock::Frame();
  return place;
}

/// Calls `action` with each glyph's number, the glyph and where it begins.
template <class Action>
void TextLayout::Body::ForEachGlyph(const Place& place, Action&& action) const {
  for (const Line& line : lines) {
    const float left = LineLeft(line), baseline = Top() - line.baseline;
    for (uint32_t i = line.start; i < line.end; ++i) {
      const Glyph& glyph = glyphs[i];
      Vec2 pen = Vec2{left + glyph.x + glyph.offsetX, baseline + glyph.offsetY} * size;
      if (place.atRest && glyph.face) {                    // onto whole pixels; what remains is in the letter's picture
        const Vec2 at = place.corner + pen * place.scale;
        const float half = place.pixels * rich.runs[glyph.run].size < FINE_PIXELS ? 0 : 0.5f;
        pen = (Vec2{std::floor(at.x + half), std::floor(at.y + 0.5f)} - place.corner) * (1 / place.scale);
      }
      action(i, glyph, pen);
    }
  }
}

void TextLayout::Draw(Painter& painter, const Mat34& world, const Color& tint) const {
  if (!body || body->glyphs.empty() || body->size <= 0) return;
  Body& b = *body;
  const TextStyle& style = b.style;
  const Body::Place place = b.PlaceOnScreen(painter, world);
  if (place.pixels <= 0) return;
  LetterBatch batch(painter, world, b.size / place.pixels);

  auto enlargement = [&](const Body::Glyph& glyph) { return Enlargement(place.pixels * b.rich.runs[glyph.run].size); };

  // First what lies behind, of all letters, so that none covers its neighbour.
  const bool outlined = style.outlineWidth > 0 && style.outline.a > 0;
  if (style.shadowOffset != Vec2{} && style.shadow.a > 0) {
    const Color color = style.shadow.WithAlpha(style.shadow.a * tint.a);
    b.ForEachGlyph(place, [&](uint32_t i, const Body::Glyph& glyph, Vec2 pen) {
      batch.Put(outlined ? b.outlines[i] : b.images[i], pen + style.shadowOffset * b.size, color, enlargement(glyph));
    });
  }
  if (outlined) {
    const Color color = style.outline.WithAlpha(style.outline.a * tint.a);
    b.ForEachGlyph(place, [&](uint32_t i, const Body::Glyph& glyph, Vec2 pen) { batch.Put(b.outlines[i], pen, color, enlargement(glyph)); });
  }
  b.ForEachGlyph(place, [&](uint32_t i, const Body::Glyph& glyph, Vec2 pen) {
    const TextRun& run = b.rich.runs[glyph.run];
    const Color color = (run.hasColor ? run.color.WithAlpha(run.color.a * style.color.a) : style.color) * tint;
    if (b.images[i]) return batch.Put(b.images[i], pen, color, enlargement(glyph));
    if (run.sprite < 0 || run.sprite >= int(style.sprites.size()) || !style.sprites[run.sprite]) return;
    batch.Flush();
    const float high = Body::SPRITE_SIZE * run.size * b.size;
    const Rect area{pen.x, pen.y + SPRITE_MIDDLE * run.size * b.size - high / 2, glyph.advance * b.size, high};
    painter.Stretch(*style.sprites[run.sprite], area, world, {run.tinted ? color : Color{1, 1, 1, color.a}});
  });
  batch.Flush();
}
