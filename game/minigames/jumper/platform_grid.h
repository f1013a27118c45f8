#pragma once
#include <vector>

/// The platforms of a jumper level, made row by row ahead of the creature. The creature jumps one row up and one column to
/// a side, so each platform has one diagonally below it, and one of each row, the path, leads to the gift without a gap.
///
/// Rows are counted from the ground, which is row 0 and has none.
class PlatformGrid {
 public:
  static constexpr int WIDTH = 7, MIDDLE = WIDTH / 2;          // columns
  static constexpr int WIDE_FROM = 50;                         // from this row on the outer columns are used too
  static constexpr int FAKE = 3;                               // the kind that never carries a coin

  struct Rules {
    int topRow = 0;                            // of the gift; 0: the level has no end
    int kinds = 4;                             // of platforms, of which the player has met the first few
    float coinChance = 0;
  };
  struct Cell {
    int kind = -1;                             // -1: no platform
    bool isPath = false, isGift = false, hasCoin = false;
    explicit operator bool() const { return kind >= 0; }
  };
  using Row = std::vector<Cell>;               // by column

  explicit PlatformGrid(const Rules& levelRules, int metKinds);
  /// The next row; null when the gift's has been made.
  const Row* GenerateRow();
  int NextRow() const { return nextRow; }
  bool IsComplete() const { return rules.topRow > 0 && nextRow > rules.topRow; }
  /// Where the gift is, once its row has been made.
  int PathColumn() const { return lastPathX; }

  int UnlockedKinds() const { return unlockedKinds; }          // 0 to 3 beyond the first
  /// Another kind joins when the creature gets so high. True when one has.
  bool CheckForNewPlatformTypeUnlock(int animalRow);
  void UnlockAllKinds() { unlockedKinds = 3; }

  /// Later levels carry fewer coins, and the endless ones at last none.
  static float CoinSpawnChance(float factor, int level, int finiteLevels) {
    return factor * (1 - 0.7f * float(finiteLevels > 0 ? level / finiteLevels : 0));
  }

 private:
  Cell TrySpawnPlatform(int column) const;
  void MovePath(int edge);

  Rules rules;
  int unlockedKinds;
  int nextRow = 1;
  int correctPathX = MIDDLE, lastPathX = MIDDLE;
  Row row;
};
