/*
 * Reads the merge game's level and best step count once, when constructed; each setter then
 * changes memory and save together. A highscore is stored as given, even if lower.
 */
#include "game/frame/progress/merge_data_manager.h"
#include "sdk/save/saved_data.h"

namespace {
constexpr const char* LEVEL_KEY = "MergeMinigameLevel";
constexpr const char* HIGHSCORE_KEY = "MergesHighscores";
}  // namespace

MergeDataManager::MergeDataManager() : mergeGameLevel(SavedData::GetInt(LEVEL_KEY)), mergesHighscore(SavedData::GetInt(HIGHSCORE_KEY)) {}

void MergeDataManager::SetMergeGameLevel(int level) { SavedData::SetInt(LEVEL_KEY, mergeGameLevel = level); }
void MergeDataManager::SetMergesHighscore(int steps) { SavedData::SetInt(HIGHSCORE_KEY, mergesHighscore = steps); }
