#pragma once
#include <memory>
#include <string>
#include <string_view>
#include "engine/data/asset.h"

/// Letters to write with: a family below content/resources/fonts ("fonts/round"), with its bold form where there is one.
/// What it lacks comes from the fall-back font.
class Font {
 public:
  /// Missing or damaged: logged, and the game's own font instead.
  static std::shared_ptr<const Font> LoadAsset(const std::string& path);
  static bool Exists(const std::string& path);
  /// The game's own, for everything that names no other.
  static const std::shared_ptr<const Font>& Default();
  /// Whether the game's own font or a fall-back has each letter of a text, and they run from left to right. Signs and emoji may be
  /// missing.
  static bool CanWrite(std::string_view text);

  virtual ~Font() = default;
};
using FontAsset = Asset<Font>;
