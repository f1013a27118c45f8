#pragma once
#include "game/frame/util/lazy_single.h"
#include "sdk/save/saved_data_helper.h"

/// What the player has reached in the merge game.
class MergeDataManager : public LazySingle<MergeDataManager> {
  friend LazySingle;

 public:
  int MergeGameLevel() const { return mergeGameLevel; }
  void SetMergeGameLevel(int level);

 private:
  MergeDataManager();
  int mergeGameLevel = 0;
};
