// bake_drawings DIR: writes all drawings out as plain SVG files, to look at them.
#include <cstdio>
#include <exception>
#include "bake/art_text.h"
#include "bake/read_file.h"
#include "engine/data/files.h"

namespace fs = std::filesystem;

// Stops at the first drawing that fails and returns 1; what was written before it stays. A wrong
// count of arguments returns 2.
int main(int count, char** arguments) {
  if (count != 2) {
    std::fprintf(stderr, "usage: bake_drawings DIR   (from the project's folder)\n");
    return 2;
  }
  const fs::path art = "content/art";
  // Declared outside the try so that the message below can tell which file or folder was in work.
  fs::path file;
  try {
    auto write = [&](const std::string& path, const std::string& svg) {
      if (!Files::Write((fs::path(arguments[1]) / (path + ".svg")).string(), svg)) throw std::runtime_error("can't be written");
    };
    file = art / "creatures";
    for (const auto& [path, svg] : ExpandCreatures(file)) write(path, svg);
    const ArtValues palette = ReadPalette(art);
    for (const auto& entry : fs::recursive_directory_iterator(art)) {
      file = entry.path();
      if (file.extension() != ".svg") continue;
      // The path below the art folder, without its ending, is kept in the target:
      // content/art/a/b.svg becomes "a/b" and is written to DIR/a/b.svg.
      const std::string path = fs::path(file).replace_extension().lexically_relative(art).string();
      write(path, ExpandDrawing(palette, path, ReadFile(file)));
    }
  } catch (const std::exception& fault) {
    std::fprintf(stderr, "bake_drawings: %s%s\n", file.c_str(), fault.what());
    return 1;
  }
}
