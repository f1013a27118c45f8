#include "engine/text/text_layout.h"
#include "engine/base/text.h"
#include "engine/scene/clock.h"
#include "engine/text/font_family.h"
#include "engine/text/glyph_cache.h"
#include "engine/text/rich_text.h"

namespace {

constexpr float LARGEST_PIXELS = 320;      // letters beyond this are enlarged
constexpr float FINE_PIXELS = 40;          // smaller letters stand on quarters of a pixel, or their distances would jump
constexpr float SPRITE_SIZE = 1.15f;       // ems
constexpr float SPRITE_MIDDLE = 0.35f;     // ems above the line: half the height of a capital letter
constexpr float SOFT_STEPS = 8;            // sizes to an octave for letters that grow or shrink on the screen

/// A letter, or a picture. Lengths are in ems of the text, so they hold for every size.
struct Glyph {
  const FontFace* face = nullptr;
  uint32_t id = 0;
  uint32_t byte = 0;
  uint16_t run = 0;
  bool blank = false;                      // takes no room at a line's end
  bool mayBreak = false;                   // a line may end behind it
  bool mustBreak = false;
  float advance = 0, offsetX = 0, offsetY = 0;
  float x = 0;                             // within its line
};

struct Line {
  uint32_t start = 0, end = 0;             // glyphs
  float width = 0;                         // without blanks at its end
  float ascent = 0, descent = 0;
  float baseline = 0;                      // from the top of the text, down
};

bool BreaksAnywhere(char32_t character) { return character >= 0x2e80 && character < 0xff00; }      // east Asian writing

/// Letters on their way to the painter, as many at once as lie in one texture.
class LetterBatch {
 public:
  /// `unit`: of the layout's space, for one pixel of a letter's picture.
  LetterBatch(Painter& painter, const Mat34& world, float unit) : painter(painter), world(world), unit(unit) {}

  void Put(const GlyphImage* image, Vec2 pen, const Color& color) {
    if (!image || !image->texture) return;
    if (image->texture != texture || vertices.size() > MOST) Flush();
    texture = image->texture;
    const Vec2 low = pen + image->corner * unit, high = low + image->size * unit;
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

struct TextLayout::Body {
  std::string text;
  TextStyle style;
  Vec2 area;
  RichText rich;
  std::vector<Glyph> glyphs;
  std::vector<Line> lines;
  float size = 0;                          // letters, after fitting
  float width = 0, height = 0;             // of the lines, in ems
  float ownAscent = 1, ownDescent = 0.2f;
  bool fits = true;

  // As it was drawn last: the letters' pictures, and where, to tell a text at rest from a moving one.
  std::vector<const GlyphImage*> images, outlines;
  uint32_t imagesVersion = 0;
  float imagesPixels = 0, imagesOutline = 0;
  Vec2 lastCorner;
  float lastPixels = 0;
  uint64_t lastFrame = 0;

  void Shape();
  void ShapeRun(const TextRun& run, uint16_t index);
  void Break(float limit);
  bool FitsAt(float letterSize);
  void Fit();
  float LineLeft(const Line& line) const { return ((area.x > 0 ? area.x / size : width) - line.width) * style.align.x; }
  float Top() const { return area.y > 0 ? area.y / size - (area.y / size - height) * (1 - style.align.y) : height; }

  struct Place {
    float scale = 1;                       // pixels for a unit of the layout's space
    float pixels = 0;                      // to an em of letters, as their pictures are made; 0: too small to be seen
    Vec2 corner;                           // where the layout's space begins, in pixels
    bool atRest = false;                   // letters then stand on whole pixels
  };
  Place PlaceOnScreen(const Painter& painter, const Mat34& world);
  void FindImages(float pixels, float outline, bool atRest, Vec2 corner);
  template <class Action>
  void ForEachGlyph(const Place& place, Action&& action) const;
};

TextLayout::TextLayout() = default;
TextLayout::TextLayout(TextLayout&&) noexcept = default;
TextLayout& TextLayout::operator=(TextLayout&&) noexcept = default;
TextLayout::~TextLayout() = default;

// ---- Letters ----

void TextLayout::Body::Shape() {
  rich = RichText::Parse(text, style.size, style.bold, style.rich);
  glyphs.clear();
  const FontFamily& family = FontFamily::Of(style.font);
  if (const FontFace* face = (style.bold ? family.bold : family.regular).get()) ownAscent = face->Ascent(), ownDescent = face->Descent();
  for (size_t i = 0; i < rich.runs.size(); ++i) ShapeRun(rich.runs[i], uint16_t(i));
}

void TextLayout::Body::ShapeRun(const TextRun& run, uint16_t index) {
  Glyph plain;
  plain.run = index;
  plain.byte = run.start;
  if (run.lineBreak) {
    plain.mustBreak = plain.blank = true;
    glyphs.push_back(plain);
    return;
  }
  if (run.sprite >= 0) {
    const Picture* picture = run.sprite < int(style.sprites.size()) ? style.sprites[run.sprite].Get() : nullptr;
    plain.advance = (picture && picture->size.y > 0 ? picture->size.x / picture->size.y : 1) * SPRITE_SIZE * run.size;
    plain.mayBreak = true;
    glyphs.push_back(plain);
    return;
  }

  static std::vector<FontFace::Shaped> shaped;
  const FontFamily& family = FontFamily::Of(style.font);
  auto shape = [&](uint32_t start, uint32_t end, const FontFace* face) {
    if (start == end || !face) return;
    shaped.clear();
    face->Shape(std::string_view(text).substr(start, end - start), shaped);
    for (const FontFace::Shaped& one : shaped) {
      Glyph glyph = plain;
      glyph.face = face;
      glyph.id = one.glyph;
      glyph.byte = start + one.byte;
      glyph.advance = one.advance * run.size;
      glyph.offsetX = one.x * run.size;
      glyph.offsetY = one.y * run.size;
      size_t at = glyph.byte;
      const char32_t character = NextCharacter(text, at);
      glyph.blank = character == ' ' || character == '\t';
      glyph.mayBreak = glyph.blank || character == '-' || character == 0x200b || BreaksAnywhere(character);
      if (run.equalWidth > 0 && glyph.advance > 0) {
        const float room = run.equalWidth * run.size;
        glyph.offsetX += (room - glyph.advance) / 2;
        glyph.advance = room;
      }
      glyphs.push_back(glyph);
    }
  };

  // Pieces of one face each, broken at line ends.
  const FontFace* face = nullptr;
  uint32_t start = run.start;
  for (size_t at = run.start; at < run.end;) {
    const uint32_t here = uint32_t(at);
    const char32_t character = NextCharacter(text, at);
    if (character == '\n' || character == '\r') {
      shape(start, here, face);
      start = uint32_t(at);
      if (character == '\r') continue;
      plain.byte = here;
      plain.mustBreak = plain.blank = true;
      glyphs.push_back(plain);
      plain.mustBreak = plain.blank = false;
      continue;
    }
    const bool joins = face && (character == ' ' || (character >= 0x300 && character < 0x370) || character == 0x200d || character == 0xfe0f);
    const FontFace* wanted = joins ? face : family.FaceFor(character, run.bold);
    if (wanted != face) {
      shape(start, here, face);
      start = here;
      face = wanted;
    }
  }
  shape(start, run.end, face);
}

// ---- Lines ----

/// `limit` is the room for a line, in ems; 0: no limit.
void TextLayout::Body::Break(float limit) {
  lines.clear();
  width = height = 0;
  const uint32_t count = uint32_t(glyphs.size());
  uint32_t start = 0;
  bool open = true;                        // a text that ends with a line break has an empty line behind it
  while (start < count || open) {
    open = false;
    Line line;
    line.start = start;
    float x = 0;
    uint32_t at = start, lastBreak = start;
    for (; at < count; ++at) {
      Glyph& glyph = glyphs[at];
      if (limit > 0 && !glyph.blank && x + glyph.advance > limit + 1e-3f && at > start) break;
      glyph.x = x;
      x += glyph.advance;
      if (glyph.mayBreak) lastBreak = at + 1;
      if (glyph.mustBreak) break;
    }
    if (at < count && glyphs[at].mustBreak) {
      line.end = at + 1;
      open = line.end == count;
    } else if (at < count) {
      line.end = lastBreak > start ? lastBreak : at;       // a word longer than a line is cut
    } else {
      line.end = count;
    }
    line.ascent = ownAscent;
    line.descent = ownDescent;
    for (uint32_t i = line.start; i < line.end; ++i) {
      const float scale = rich.runs[glyphs[i].run].size;
      line.ascent = std::max(line.ascent, ownAscent * scale);
      line.descent = std::max(line.descent, ownDescent * scale);
      if (!glyphs[i].blank) line.width = glyphs[i].x + glyphs[i].advance;
    }
    const float lead = lines.empty() ? 0 : (line.ascent + line.descent) * (style.lineSpacing - 1);
    line.baseline = height + lead + line.ascent;
    height = line.baseline + line.descent;
    width = std::max(width, line.width);
    start = line.end;
    lines.push_back(line);
  }
}

bool TextLayout::Body::FitsAt(float letterSize) {
  size = std::max(letterSize, 1e-3f);
  Break(style.wrap ? area.x / size : 0);
  constexpr float HAIR = 1e-3f;
  const bool wordsFit = area.x <= 0 || width * size <= area.x + HAIR;
  bool cut = false;                        // a word that only fits in two parts doesn't fit
  for (size_t i = 0; i + 1 < lines.size(); ++i) {
    const Glyph& last = glyphs[lines[i].end - 1];
    cut |= !last.mayBreak && !last.mustBreak;
  }
  return wordsFit && !cut && (area.y <= 0 || height * size <= area.y + HAIR);
}

void TextLayout::Body::Fit() {
  fits = FitsAt(style.size);
  if (fits || style.smallestSize <= 0 || style.smallestSize >= style.size) return;
  float low = style.smallestSize, high = style.size;
  for (int i = 0; i < 10; ++i) {
    const float middle = (low + high) / 2;
    (FitsAt(middle) ? low : high) = middle;
  }
  fits = FitsAt(low);
}

void TextLayout::Set(std::string_view text, const TextStyle& style, Vec2 area) {
  if (body && body->text == text && body->area == area && body->style == style) return;
  if (!body) body = std::make_unique<Body>();
  body->text = text;
  body->style = style;
  body->area = area;
  body->Shape();
  body->Fit();
  body->imagesVersion = 0;
}

// ---- Drawing ----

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
      const float at = left + (glyph.x + glyph.offsetX) * pixels;
      GlyphCache::Key key{glyph.face, glyph.id, uint16_t(std::lround(pixels * run.size * 4)), 0, 0, run.italic};
      if (atRest && pixels * run.size < FINE_PIXELS) key.shift = uint8_t((at - std::floor(at)) * 4);
      images[i] = &GlyphCache::Find(key);
      if (outline <= 0) continue;
      key.outline = uint16_t(std::lround(outline * 4));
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

  // First what lies behind, of all letters, so that none covers its neighbour.
  const bool outlined = style.outlineWidth > 0 && style.outline.a > 0;
  if (style.shadowOffset != Vec2{} && style.shadow.a > 0) {
    const Color color = style.shadow.WithAlpha(style.shadow.a * tint.a);
    b.ForEachGlyph(place, [&](uint32_t i, const Glyph&, Vec2 pen) { batch.Put(outlined ? b.outlines[i] : b.images[i], pen + style.shadowOffset * b.size, color); });
  }
  if (outlined) {
    const Color color = style.outline.WithAlpha(style.outline.a * tint.a);
    b.ForEachGlyph(place, [&](uint32_t i, const Glyph&, Vec2 pen) { batch.Put(b.outlines[i], pen, color); });
  }
  b.ForEachGlyph(place, [&](uint32_t i, const Glyph& glyph, Vec2 pen) {
    const TextRun& run = b.rich.runs[glyph.run];
    const Color color = (run.hasColor ? run.color.WithAlpha(run.color.a * style.color.a) : style.color) * tint;
    if (b.images[i]) return batch.Put(b.images[i], pen, color);
    if (run.sprite < 0 || run.sprite >= int(style.sprites.size()) || !style.sprites[run.sprite]) return;
    batch.Flush();
    const float high = SPRITE_SIZE * run.size * b.size;
    const Rect area{pen.x, pen.y + SPRITE_MIDDLE * run.size * b.size - high / 2, glyph.advance * b.size, high};
    painter.Stretch(*style.sprites[run.sprite], area, world, {run.tinted ? color : Color{1, 1, 1, color.a}});
  });
  batch.Flush();
}

// ---- Questions ----

Vec2 TextLayout::Size() const { return body ? Vec2{body->width, body->height} * body->size : Vec2{}; }
float TextLayout::LetterSize() const { return body ? body->size : 0; }
int TextLayout::LineCount() const { return body ? int(body->lines.size()) : 0; }
bool TextLayout::Fits() const { return !body || body->fits; }

const std::string& TextLayout::LinkAt(Vec2 point) const {
  static const std::string none;
  if (!body) return none;
  const Vec2 at = point / body->size;
  for (const Line& line : body->lines) {
    const float baseline = body->Top() - line.baseline;
    if (at.y < baseline - line.descent || at.y >= baseline + line.ascent) continue;
    for (uint32_t i = line.start; i < line.end; ++i) {
      const Glyph& glyph = body->glyphs[i];
      const int link = body->rich.runs[glyph.run].link;
      const float x = at.x - body->LineLeft(line) - glyph.x;
      if (link >= 0 && x >= 0 && x < glyph.advance) return body->rich.links[link];
    }
  }
  return none;
}

TextLayout::Caret TextLayout::CaretAt(size_t byte) const {
  if (!body || body->lines.empty()) return {};
  const Body& b = *body;
  auto caret = [&](const Line& line, float x) -> Caret {
    return {Vec2{b.LineLeft(line) + x, b.Top() - line.baseline - line.descent} * b.size, (line.ascent + line.descent) * b.size};
  };
  for (const Line& line : b.lines)
    for (uint32_t i = line.start; i < line.end; ++i)
      if (b.glyphs[i].byte >= byte) return caret(line, b.glyphs[i].x);
  const Line& last = b.lines.back();
  return caret(last, last.end > last.start ? b.glyphs[last.end - 1].x + b.glyphs[last.end - 1].advance : 0);
}

size_t TextLayout::ByteAt(Vec2 point) const {
  if (!body || body->lines.empty()) return 0;
  const Body& b = *body;
  const Vec2 at = point / b.size;
  const Line* line = &b.lines.back();
  for (const Line& one : b.lines) {
    if (at.y < b.Top() - one.baseline - one.descent) continue;
    line = &one;
    break;
  }
  const float x = at.x - b.LineLeft(*line);
  for (uint32_t i = line->start; i < line->end; ++i)
    if (b.glyphs[i].mustBreak || x < b.glyphs[i].x + b.glyphs[i].advance / 2) return b.glyphs[i].byte;
  return line->end < b.glyphs.size() ? b.glyphs[line->end].byte : b.text.size();
}

std::string TextLayout::Plain(std::string_view text) {
  std::string plain;
  for (const TextRun& run : RichText::Parse(text, 1, false, true).runs) {
    if (run.lineBreak) plain += '\n';
    else if (run.sprite < 0) plain += text.substr(run.start, run.end - run.start);
  }
  return plain;
}
