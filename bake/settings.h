#pragma once
#include <string>
#include <vector>

/// content/art/bake.txt: how large the drawings of a folder are baked, and which of them share an atlas. One folder a
/// line; the deepest one that holds a drawing counts:
///
///     # folder    scale  atlas
///     .           1.44   folders
///     creatures   0.4    each
///
/// scale: baked pixels for each drawing pixel. atlas: `one` for the folder, `folders` for one in each folder directly
/// below, `each` for one per drawing. An atlas is loaded as a whole, so what shows together belongs together.
class BakeSettings {
 public:
  /// Throws ContentFault.
  static BakeSettings Read(const std::string& text);

  struct Rule {
    float scale = 1.44f;   // a room shows ten units, 1000 drawing pixels, on the 1440 lines of a large screen
    std::string atlas;     // "toys", or "creatures/AppleBear"
  };
  /// For a drawing by its path, such as "toys/ball".
  Rule For(const std::string& path) const;

 private:
  enum class Sharing { One, Folders, Each };
  struct Folder {
    std::string path;      // with a slash at the end; empty for all
    float scale = 1.44f;
    Sharing sharing = Sharing::Folders;
  };
  std::vector<Folder> folders{Folder{}};
};
