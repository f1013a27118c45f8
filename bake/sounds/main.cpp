#include <chrono>
#include <cstdio>
#include <cstring>
#include "bake/sounds/sounds.h"

int main(int count, char** arguments) {
  bool strict = count > 1 && !std::strcmp(arguments[1], "--strict");
  if (count - strict != 3) {
    std::fprintf(stderr, "bake_sounds [--strict] SOUNDS OUTPUT\n  --strict  fail when a text is wrong, instead of leaving its sound out\n");
    return 2;
  }
  try {
    auto start = std::chrono::steady_clock::now();
    SoundBake result = BakeSounds(arguments[1 + strict], arguments[2 + strict]);
    for (const std::string& fault : result.faults) std::fprintf(stderr, "%s\n", fault.c_str());
    if (result.written)
      std::printf("baked %d sounds in %.2f s\n", result.written, std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
    return strict && !result.faults.empty();
  } catch (const std::exception& failure) {   // an output folder that can't be written, a full disk
    std::fprintf(stderr, "bake_sounds: %s\n", failure.what());
    return 1;
  }
}
