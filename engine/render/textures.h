#pragma once
#include <string>
#include <string_view>
#include <vector>
#include "engine/render/picture.h"

/// The baked pictures. Holding one costs next to nothing: its pixels come to the card when it is about to be seen, and leave
/// when it wasn't for a while.
class Textures {
 public:
  /// Where the baker's output lies; by default "atlas" in the content folder. Forgets what it knew.
  static void SetFolder(std::string folder);

  /// The paths of all pictures that begin so, sorted: "toys/", "toys/door#".
  static std::vector<std::string> List(std::string_view start);
};
