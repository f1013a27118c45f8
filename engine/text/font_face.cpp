/*
 * Shapes text with HarfBuzz and draws letters with FreeType, both from one copy of a font file in
 * memory. Shape turns text into glyph numbers and places in ems; Draw takes such a number and a
 * pixel size and gives its coverage. Though const, both change shared handles: the buffer, the
 * stroker and the face's current size. So one face must not be used from two threads at once.
 */
#include "engine/text/font_face.h"
#include <cmath>
#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H
#include <hb.h>
#include <hb-ot.h>
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/data/files.h"

struct FontFace::Handles {
  std::string bytes;               // both libraries read from here
  FT_Face face = nullptr;
  hb_font_t* font = nullptr;
  hb_buffer_t* buffer = nullptr;
  FT_Stroker stroker = nullptr;
  float unit = 1;                  // one of the font's own, in ems
};

namespace {

// In 16.16 fixed point 0x3800 is 0.21875, so a point 100 above the line moves about 22 to the
// right.
constexpr FT_Matrix SLANT = {0x10000, 0x3800, 0, 0x10000};      // about 12 degrees

FT_Library Library() {
  static const FT_Library library = [] {
    FT_Library made = nullptr;
    FT_Init_FreeType(&made);
    return made;
  }();
  return library;
}

}  // namespace

std::shared_ptr<FontFace> FontFace::Load(const std::string& path) {
  std::optional<std::string> bytes = Files::Read(path);         // logs what is missing
  if (!bytes) return nullptr;
  std::shared_ptr<FontFace> made(new FontFace);
  made->handles = std::make_unique<Handles>();
  Handles& h = *made->handles;
  h.bytes = std::move(*bytes);
  // FreeType doesn't copy the bytes, so they must stay in place while the face lives. A font of
  // mere bitmaps is turned away, as it has no outlines to scale.
  if (FT_New_Memory_Face(Library(), reinterpret_cast<const FT_Byte*>(h.bytes.data()), FT_Long(h.bytes.size()), 0, &h.face) ||
      !FT_IS_SCALABLE(h.face)) {
    LogError(Text("font '", path, "' is damaged"));
    return nullptr;
  }
  h.unit = 1.0f / float(h.face->units_per_EM);
  made->ascent = float(h.face->ascender) * h.unit;
  made->descent = float(-h.face->descender) * h.unit;
  FT_Stroker_New(Library(), &h.stroker);

  hb_blob_t* blob = hb_blob_create(h.bytes.data(), unsigned(h.bytes.size()), HB_MEMORY_MODE_READONLY, nullptr, nullptr);
  hb_face_t* face = hb_face_create(blob, 0);
  h.font = hb_font_create(face);                                // its scale is the font's own unit
  // The font holds its own reference to the face, and the face to the blob, so these can go.
  hb_face_destroy(face);
  hb_blob_destroy(blob);
  h.buffer = hb_buffer_create();
  return made;
}

// The libraries' objects go first; `bytes` is released with the member after this body.
FontFace::~FontFace() {
  if (!handles) return;
  if (handles->buffer) hb_buffer_destroy(handles->buffer);
  if (handles->font) hb_font_destroy(handles->font);
  if (handles->stroker) FT_Stroker_Done(handles->stroker);
  if (handles->face) FT_Done_Face(handles->face);
}

bool FontFace::Has(char32_t character) const { return FT_Get_Char_Index(handles->face, character) != 0; }

void FontFace::Shape(std::string_view text, std::vector<Shaped>& into) const {
  hb_buffer_reset(handles->buffer);
  hb_buffer_add_utf8(handles->buffer, text.data(), int(text.size()), 0, int(text.size()));
  hb_buffer_guess_segment_properties(handles->buffer);
  hb_shape(handles->font, handles->buffer, nullptr, 0);
  unsigned count = 0;
  const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(handles->buffer, &count);
  const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(handles->buffer, &count);
  const float unit = handles->unit;
  // After shaping, `codepoint` is a glyph number and `cluster` a byte offset. Results go behind
  // what `into` already holds.
  for (unsigned i = 0; i < count; ++i)
    into.push_back({infos[i].codepoint, infos[i].cluster, float(places[i].x_advance) * unit, float(places[i].x_offset) * unit,
                    float(places[i].y_offset) * unit});
}

FontFace::Drawn FontFace::Draw(uint32_t glyph, float pixels, float outline, float shift, bool slanted) const {
  Drawn drawn;
  FT_Face face = handles->face;
  // Sizes are in 64ths, and at 72 dpi a point is a pixel: 12.25 pixels become 784.
  FT_Set_Char_Size(face, 0, FT_F26Dot6(std::lround(pixels * 64)), 72, 72);
  if (FT_Load_Glyph(face, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP)) return drawn;
  if (slanted) FT_Outline_Transform(&face->glyph->outline, &SLANT);
  FT_Glyph shape = nullptr;
  if (FT_Get_Glyph(face->glyph, &shape)) return drawn;
  if (outline > 0) {
    FT_Stroker_Set(handles->stroker, FT_Fixed(std::lround(outline * 64)), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
    // Takes the outer border alone, so the letter's inside is filled as well.
    FT_Glyph_StrokeBorder(&shape, handles->stroker, false, true);
  }
  FT_Vector move{FT_Pos(std::lround(shift * 64)), 0};
  // Success replaces `shape` by the bitmap and frees the outline, failure leaves it; either way
  // one FT_Done_Glyph is due.
  if (!FT_Glyph_To_Bitmap(&shape, FT_RENDER_MODE_NORMAL, &move, true)) {
    const FT_BitmapGlyph bitmap = reinterpret_cast<FT_BitmapGlyph>(shape);
    drawn.left = bitmap->left;
    drawn.top = bitmap->top;
    drawn.width = int(bitmap->bitmap.width);
    drawn.height = int(bitmap->bitmap.rows);
    for (int y = 0; y < drawn.height; ++y) {
      // A row in memory may be longer than the picture is wide, so rows are copied one by one.
      const unsigned char* row = bitmap->bitmap.buffer + ptrdiff_t(y) * bitmap->bitmap.pitch;
      drawn.coverage.insert(drawn.coverage.end(), row, row + drawn.width);
    }
  }
  FT_Done_Glyph(shape);
  return drawn;
}
