/*
 * Finds the face that can write a character. A path becomes a family of a regular and a bold face,
 * or the shared default family when the regular one can't be loaded. FaceFor asks the family's
 * face first, then the fall-backs, which are loaded at first need and kept. CanWrite makes the
 * same choice for a whole text with the default family.
 */
#include "engine/base/text.h"
#include "engine/data/files.h"
#include "engine/text/font_family.h"

namespace {

constexpr const char* OWN_FONT = "fonts/round";
constexpr const char* FALL_BACKS[] = {"fonts/more_letters", "fonts/symbols"};     // read when a letter first needs them

std::string FileOf(const std::string& path) { return Files::ContentPath("resources/" + path + ".ttf"); }

const FontFace* FallBack(size_t index) {
  static std::shared_ptr<FontFace> faces[std::size(FALL_BACKS)];
  static bool tried[std::size(FALL_BACKS)];
  // Marked before the attempt, so a file that fails to load is tried once and stays null.
  if (!std::exchange(tried[index], true)) faces[index] = FontFace::Load(FileOf(FALL_BACKS[index]));
  return faces[index].get();
}

std::shared_ptr<const FontFamily> LoadFamily(const std::string& path) {
  auto family = std::make_shared<FontFamily>();
  family->regular = FontFace::Load(FileOf(path));
  if (!family->regular) return nullptr;
  if (Files::Exists(FileOf(path + "_bold"))) family->bold = FontFace::Load(FileOf(path + "_bold"));
  // A missing or damaged bold file leaves the regular face for both, so `bold` is never null in a
  // loaded family.
  if (!family->bold) family->bold = family->regular;
  return family;
}

}  // namespace

std::shared_ptr<const Font> Font::LoadAsset(const std::string& path) {
  if (path != OWN_FONT)
    if (std::shared_ptr<const Font> family = LoadFamily(path)) return family;
  return Default();
}

bool Font::Exists(const std::string& path) { return Files::Exists(FileOf(path)); }

const std::shared_ptr<const Font>& Font::Default() {
  static const std::shared_ptr<const Font> own = [] {
    std::shared_ptr<const FontFamily> family = LoadFamily(OWN_FONT);
    // An empty family keeps the pointer valid; its faces are null, and so is what FaceFor then
    // returns.
    return family ? family : std::make_shared<const FontFamily>();
  }();
  return own;
}

bool Font::CanWrite(std::string_view text) {
  for (size_t at = 0; at < text.size();) {
    const char32_t character = NextCharacter(text, at);
    if (character >= 0x590 && character < 0x900) return false;   // Hebrew, Arabic: lines are laid from left to right here
    if (character < ' ' || (character >= 0x2000 && character < 0x2e80) || character >= 0x10000) continue;      // signs, emoji
    // FaceFor hands back the family's face even when none has the character, so Has must be asked
    // again.
    const FontFace* face = FontFamily::Of(nullptr).FaceFor(character, false);
    if (face && !face->Has(character)) return false;
  }
  return true;
}

const FontFamily& FontFamily::Of(const std::shared_ptr<const Font>& font) {
  // Holds as long as each Font is really a FontFamily, as those made here are.
  return static_cast<const FontFamily&>(font ? *font : *Font::Default());
}

const FontFace* FontFamily::FaceFor(char32_t character, bool wantsBold) const {
  const FontFace* own = (wantsBold ? bold : regular).get();
  if (!own || own->Has(character)) return own;
  for (size_t i = 0; i < std::size(FALL_BACKS); ++i)
    if (const FontFace* face = FallBack(i); face && face->Has(character)) return face;
  return own;
}
