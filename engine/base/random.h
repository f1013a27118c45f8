#pragma once
#include <cstdint>
#include <utility>

/// The game's one source of chance, for the main thread. The same seed gives the same run.
class Random {
 public:
  static void Seed(uint64_t seed);
  /// 32 random bits.
  static uint32_t Bits();
  /// 0 to 1, both included.
  static float Value();
  /// Both ends included.
  static float Range(float from, float to);
  /// `end` is excluded. An empty range gives `from`.
  static int Range(int from, int end);
  /// True in `share` of the calls: never for 0, always for 1.
  static bool Chance(float share);
  /// One element of a list that isn't empty.
  template <class List>
  static auto& Pick(List& list) { return list[Range(0, int(list.size()))]; }
  template <class List>
  static void Shuffle(List& list) {
    for (int i = int(list.size()) - 1; i > 0; --i) std::swap(list[i], list[Range(0, i + 1)]);
  }
};
