/*
 * The baker's command line: sorts the arguments into folders, runs Bake and reports. Faults go to
 * the error stream and the summary to the output. The exit code is 0 without faults, 1 with faults
 * or after a failure, and 2 for wrong arguments.
 */
#include <chrono>
#include <cstdio>
#include <cstring>
#include "bake/bake.h"

int main(int count, char** arguments) {
  BakeFolders folders;
  bool sound = true;
  for (int i = 1; i < count; ++i) {
    if (!std::strcmp(arguments[i], "--pages") && i + 1 < count) folders.pages = arguments[++i];
    else if (folders.content.empty()) folders.content = arguments[i];
    else if (folders.output.empty()) folders.output = arguments[i];
    else sound = false;
  }
  // The output is filled only after the content folder, so testing it covers both.
  if (!sound || folders.output.empty()) {
    std::fprintf(stderr,
                 "bake [--pages DIR] CONTENT OUTPUT\n"
                 "  --pages DIR  also write the atlas pages as PNG files\n");
    return 2;
  }
  try {
    auto start = std::chrono::steady_clock::now();
    BakeResult result = Bake(folders);
    for (const std::string& fault : result.faults) std::fprintf(stderr, "%s\n", fault.c_str());
    // A run that wrote nothing prints no summary.
    if (result.atlases + result.files)
      std::printf("baked %d atlases, copied %d files in %.2f s\n", result.atlases, result.files,
                  std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
    return !result.faults.empty();
  } catch (const std::exception& failure) {   // an output folder that can't be written, a full disk
    std::fprintf(stderr, "bake: %s\n", failure.what());
    return 1;
  }
}
