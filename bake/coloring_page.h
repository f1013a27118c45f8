#pragma once
#include "bake/picture.h"

/// Joins a coloring page's drawn layers, from back to front, into the two pictures that the game paints with:
///   "page#parts"   which part is to be seen where: its red, from 1 on. Half as large, as lines hide where parts meet
///   "page#lines"   all lines that no later part hides
/// A layer whose name ends in "_line" holds lines, any other the shape of a part.
std::vector<BakedPicture> JoinColoringPage(const std::string& path, std::vector<BakedPicture> layers);
