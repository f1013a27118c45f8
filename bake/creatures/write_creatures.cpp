// bake_creatures OUTDIR: writes the expanded drawings out, to look at them or to bake them.
#include <cstdio>
#include <exception>
#include <fstream>
#include "bake/creatures/expand.h"

// All drawings are expanded before the first is written, so a fault in the sources leaves the
// output untouched. Returns 2 for wrong arguments and 1 for a failure.
int main(int count, char** arguments) {
  if (count != 2) {
    std::fprintf(stderr, "usage: bake_creatures OUTDIR   (from the project's folder)\n");
    return 2;
  }
  try {
    for (const auto& [path, svg] : ExpandCreatures("content/art/creatures")) {
      std::filesystem::path file = std::filesystem::path(arguments[1]) / (path + ".svg");
      std::filesystem::create_directories(file.parent_path());
      std::ofstream out(file, std::ios::binary);
      out << svg;
      // Flushed by hand, because the stream's destructor would swallow a failed write.
      if (!out.flush()) throw std::runtime_error(file.string() + ": can't be written");
    }
  } catch (const std::exception& fault) {
    std::fprintf(stderr, "bake_creatures: %s\n", fault.what());
    return 1;
  }
}
