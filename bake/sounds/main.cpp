/*
 * Runs the baker from the command line and turns its outcome into an exit code: 2 for wrong usage,
 * 1 for faults or a failure that stops it, 0 otherwise. When nothing was stale it prints nothing.
 */
#include <chrono>
#include <cstdio>
#include "bake/sounds/sounds.h"

int main(int count, char** arguments) {
  if (count != 3) {
    std::fprintf(stderr, "bake_sounds SOUNDS OUTPUT\n");
    return 2;
  }
  try {
    auto start = std::chrono::steady_clock::now();
    SoundBake result = BakeSounds(arguments[1], arguments[2]);
    for (const std::string& fault : result.faults) std::fprintf(stderr, "%s\n", fault.c_str());
    if (result.written)
      std::printf("baked %d sounds in %.2f s\n", result.written, std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
    return !result.faults.empty();
  } catch (const std::exception& failure) {   // an output folder that can't be written, a full disk
    std::fprintf(stderr, "bake_sounds: %s\n", failure.what());
    return 1;
  }
}
