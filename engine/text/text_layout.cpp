/*
 * Turns tagged text into placed glyphs and lines, then answers questions about where things lie in
 * them. Set drives it: Shape parses and shapes the runs, then Fit breaks the glyphs into lines at
 * one letter size or, when allowed, at several. Glyphs and lines are measured in ems, so another
 * size needs new line breaks but no new shaping, and the questions scale by the fitted size. Lines
 * are measured downward from the top, points and carets upward, hence the subtractions from Top().
 */
#include "engine/text/text_body.h"
#include "engine/base/text.h"
#include "engine/text/font_family.h"

static bool BreaksAnywhere(char32_t character) { return character >= 0x2e80 && character < 0xff00; }      // east Asian writing

// These stand here because destroying or moving the unique_ptr needs the whole Body, which the
// class's header only declares.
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
    // A sprite keeps its picture's proportions: 200 by 100 gives twice SPRITE_SIZE. A missing or
    // flat picture counts as square.
    plain.advance = (picture && picture->size.y > 0 ? picture->size.x / picture->size.y : 1) * SPRITE_SIZE * run.size;
    plain.mayBreak = true;
    glyphs.push_back(plain);
    return;
  }

  auto shape = [&](uint32_t start, uint32_t end, const FontFace* face) {
    if (start < end && face) ShapePiece(run, index, start, end, *face);
  };
  // Pieces of one face each, broken at line ends.
  const FontFamily& family = FontFamily::Of(style.font);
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
      continue;
    }
    // Spaces, combining marks, joiners and variation selectors stay with the face before them. A
    // change of face would cut the piece there, and shaping can't join a mark or an emoji sequence
    // across a cut.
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

void TextLayout::Body::ShapePiece(const TextRun& run, uint16_t index, uint32_t start, uint32_t end, const FontFace& face) {
  static std::vector<FontFace::Shaped> shaped;
  shaped.clear();
  face.Shape(std::string_view(text).substr(start, end - start), shaped);
  for (const FontFace::Shaped& one : shaped) {
    Glyph glyph;
    glyph.face = &face;
    glyph.id = one.glyph;
    glyph.byte = start + one.byte;
    glyph.run = index;
    glyph.advance = one.advance * run.size;
    glyph.offsetX = one.x * run.size;
    glyph.offsetY = one.y * run.size;
    size_t at = glyph.byte;
    const char32_t character = NextCharacter(text, at);
    glyph.blank = character == ' ' || character == '\t';
    glyph.mayBreak = glyph.blank || character == '-' || character == 0x200b || BreaksAnywhere(character);
    // Centres the glyph in a cell of fixed width: a room of 0.6 and an advance of 0.4 move it by
    // 0.1. Glyphs without an advance, such as combining marks, get no cell of their own.
    if (run.equalWidth > 0 && glyph.advance > 0) {
      const float room = run.equalWidth * run.size;
      glyph.offsetX += (room - glyph.advance) / 2;
      glyph.advance = room;
    }
    glyphs.push_back(glyph);
  }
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
      // Blanks may hang over the edge, since they don't count towards the line's width. `at >
      // start` lets a line take its first glyph however wide it is; otherwise `start` would not
      // move on and the outer loop would never end.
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
      // Glyphs behind the last break were already given an x here; the next line places them
      // again.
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
    // The first line gets no extra spacing. With ascent 0.8, descent 0.2 and a spacing of 1.5, the
    // first baseline is at 0.8 and the second at 1 + 0.5 + 0.8 = 2.3.
    const float lead = lines.empty() ? 0 : (line.ascent + line.descent) * (style.lineSpacing - 1);
    line.baseline = height + lead + line.ascent;
    height = line.baseline + line.descent;
    width = std::max(width, line.width);
    start = line.end;
    lines.push_back(line);
  }
}

// Breaks the lines anew and leaves the body at this size even when the answer is no. The lower
// bound keeps the divisions by `size` finite.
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

// Halves the range between the smallest and the wanted size: 20 and 60 try 40 first, and ten steps
// narrow the gap to about 0.04. This relies on smaller letters fitting no worse.
void TextLayout::Body::Fit() {
  fits = FitsAt(style.size);
  if (fits || style.smallestSize <= 0 || style.smallestSize >= style.size) return;
  float low = style.smallestSize, high = style.size;
  for (int i = 0; i < 10; ++i) {
    const float middle = (low + high) / 2;
    (FitsAt(middle) ? low : high) = middle;
  }
  // The last try may have been one that didn't fit, so the lines are made again at `low`. That can
  // still be smallestSize, which hasn't been tried before.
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

// ---- Questions ----

Vec2 TextLayout::Size() const { return body ? Vec2{body->width, body->height} * body->size : Vec2{}; }
float TextLayout::LetterSize() const { return body ? body->size : 0; }
int TextLayout::LineCount() const { return body ? int(body->lines.size()) : 0; }
bool TextLayout::Fits() const { return !body || body->fits; }

// The result refers to a static empty string or into the body, so don't keep it beyond the next
// Set.
const std::string& TextLayout::LinkAt(Vec2 point) const {
  static const std::string none;
  if (!body) return none;
  const Vec2 at = point / body->size;
  for (const Body::Line& line : body->lines) {
    const float baseline = body->Top() - line.baseline;
    if (at.y < baseline - line.descent || at.y >= baseline + line.ascent) continue;
    for (uint32_t i = line.start; i < line.end; ++i) {
      const Body::Glyph& glyph = body->glyphs[i];
      const int link = body->rich.runs[glyph.run].link;
      const float x = at.x - body->LineLeft(line) - glyph.x;
      if (link >= 0 && x >= 0 && x < glyph.advance) return body->rich.links[link];
    }
  }
  return none;
}

// Takes the first glyph at or behind the byte, so a byte inside a tag gets the place of the next
// glyph. In "ab\n", byte 2 is the end of the first line, and byte 3, which has no glyph, the start
// of the empty last one.
TextLayout::Caret TextLayout::CaretAt(size_t byte) const {
  if (!body || body->lines.empty()) return {};
  const Body& b = *body;
  auto caret = [&](const Body::Line& line, float x) -> Caret {
    return {Vec2{b.LineLeft(line) + x, b.Top() - line.baseline - line.descent} * b.size, (line.ascent + line.descent) * b.size};
  };
  for (const Body::Line& line : b.lines)
    for (uint32_t i = line.start; i < line.end; ++i)
      if (b.glyphs[i].byte >= byte) return caret(line, b.glyphs[i].x);
  const Body::Line& last = b.lines.back();
  return caret(last, last.end > last.start ? b.glyphs[last.end - 1].x + b.glyphs[last.end - 1].advance : 0);
}

size_t TextLayout::ByteAt(Vec2 point) const {
  if (!body || body->lines.empty()) return 0;
  const Body& b = *body;
  const Vec2 at = point / b.size;
  // Points below all lines keep this one; points above them all get the first, as its bottom is
  // already below them.
  const Body::Line* line = &b.lines.back();
  for (const Body::Line& one : b.lines) {
    if (at.y < b.Top() - one.baseline - one.descent) continue;
    line = &one;
    break;
  }
  const float x = at.x - b.LineLeft(*line);
  // The middle of a glyph decides: with x 1 and advance 0.6, a point at 1.2 gives its byte and one
  // at 1.4 goes on. A line break ends the search, so a point far to the right stays on its line.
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
