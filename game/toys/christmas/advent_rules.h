#pragma once
#include <algorithm>
#include <vector>

/// How high the snow lies before the next door, by the hours since midnight: it melts in the course of the day.
inline float SnowBeforeDoor(float hours) {
  constexpr float CELL_HEIGHT = 205, LEAST = 35;
  return std::max(CELL_HEIGHT - CELL_HEIGHT * hours / 24, LEAST);
}

/// One flag for each door, whatever was saved.
inline std::vector<bool> OpenedDoors(std::vector<bool> saved, size_t doors) {
  saved.resize(std::max(saved.size(), doors));
  return saved;
}
