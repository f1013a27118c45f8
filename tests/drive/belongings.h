#pragma once
#include <string>
#include <vector>
#include "tests/drive/words.h"

// What a script gives the player before the start, as "KEY VALUE" lines for the save store. The result is what went wrong, or "".

/// "StrawberryCat at 0 -1.5": a grown creature, at x and z.
std::string Own(Words words, std::vector<std::string>& saved);
/// By its type's name in the rooms' tables of items: "Trampoline", "WardrobeUnlocked", "MermaidBed".
std::string Furnish(const std::string& toy, std::vector<std::string>& saved);
