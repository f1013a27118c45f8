#pragma once
#include <filesystem>
#include <string>
#include <vector>

/// Turns content/ into what the game loads: drawings into atlases; everything else is checked and copied. Does again
/// only what changed since the last time, which a list in the output folder remembers. What is damaged is named in
/// `faults` every time until it is mended, and a stand-in takes its place. (Sounds have a program of their own.)
struct BakeResult {
  std::vector<std::string> faults;   // "content/art/toys/ball.svg:3:7: what is wrong"
  int atlases = 0, files = 0;        // written this time
};

struct BakeFolders {
  std::filesystem::path content;
  std::filesystem::path output;
  std::filesystem::path pages;       // when set, every atlas written is also stored here as picture files to look at
};

BakeResult Bake(const BakeFolders& folders);
