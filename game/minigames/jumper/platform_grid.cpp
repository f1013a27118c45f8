#include "game/minigames/jumper/platform_grid.h"
#include <algorithm>
#include "engine/base/random.h"

namespace {
constexpr int UNLOCK_ROWS[] = {20, 45, 70};    // where the second, third and fourth kind join
constexpr int GAPS = 4;                        // one place in so many stays empty, and one path platform in so many is special
}  // namespace

PlatformGrid::PlatformGrid(const Rules& levelRules, int metKinds) : rules(levelRules), unlockedKinds(metKinds), row(WIDTH) {
  correctPathX = MIDDLE + (Random::Chance(0.5f) ? 1 : -1);
}

const PlatformGrid::Row* PlatformGrid::GenerateRow() {
  if (IsComplete()) return nullptr;
  const int edge = nextRow < WIDE_FROM ? 1 : 0;
  const Row below = std::exchange(row, Row(WIDTH));
  for (int column = edge; column < WIDTH - edge; ++column) {
    const bool isReached = nextRow == 1 ? std::abs(column - MIDDLE) == 1
                                        : (column > 0 && below[size_t(column - 1)]) || (column < WIDTH - 1 && below[size_t(column + 1)]);
    if (isReached) row[size_t(column)] = TrySpawnPlatform(column);
  }
  lastPathX = correctPathX;
  MovePath(edge);
  ++nextRow;
  return &row;
}

PlatformGrid::Cell PlatformGrid::TrySpawnPlatform(int column) const {
  const bool isPath = column == correctPathX;
  if (nextRow == rules.topRow) return isPath ? Cell{.kind = 0, .isPath = true, .isGift = true} : Cell{};
  if (!isPath && Random::Range(0, GAPS) == 0) return {};
  // The path never leads over the last kind, which gives way, and the first kind stands on the path alone.
  int kind = 0;
  if (!isPath) kind = Random::Range(1, rules.kinds);
  else if (Random::Range(0, GAPS) == 0) kind = Random::Range(0, rules.kinds - 1);
  kind = std::min(unlockedKinds, kind);
  return {.kind = kind, .isPath = isPath, .hasCoin = kind != FAKE && Random::Value() < rules.coinChance};
}

/// To a neighbouring column; near the gift to the middle.
void PlatformGrid::MovePath(int edge) {
  const bool isNearTop = rules.topRow > 0 && nextRow + MIDDLE >= rules.topRow;
  if (isNearTop) correctPathX += correctPathX > MIDDLE ? -1 : 1;
  else if (correctPathX <= edge) correctPathX = edge + 1;
  else if (correctPathX >= WIDTH - 1 - edge) --correctPathX;
  else correctPathX += Random::Chance(0.5f) ? 1 : -1;
}

bool PlatformGrid::CheckForNewPlatformTypeUnlock(int animalRow) {
  if (unlockedKinds < 0 || unlockedKinds >= int(std::size(UNLOCK_ROWS)) || animalRow != UNLOCK_ROWS[unlockedKinds]) return false;
  ++unlockedKinds;
  return true;
}
