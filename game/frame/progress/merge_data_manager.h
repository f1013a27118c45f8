#pragma once
#include "game/frame/util/lazy_single.h"

/// What the player has reached in the merge game.
class MergeDataManager : public LazySingle<MergeDataManager> {
  friend LazySingle;

 public:
  int MergeGameLevel() const { return mergeGameLevel; }
  void SetMergeGameLevel(int level);
  int MergesHighscore() const { return mergesHighscore; }
  void SetMergesHighscore(int steps);

 private:
  MergeDataManager();
  int mergeGameLevel = 0;                      // to be played next; 0 is the tutorial
  int mergesHighscore = 0;                     // steps of the best visit
};
