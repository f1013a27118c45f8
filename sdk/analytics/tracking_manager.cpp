/*
 * Reports what players do, partly at once and partly as counts of the session. The Track methods
 * for ads, time skips and teleports add to these counts, and TrackSessionStats sends them when the
 * game quits. Because a phone may kill the game without that, each loss of focus also writes them
 * to the save with a mark. The next Created finds the mark and reports the saved counts before the
 * new session counts anything.
 */
#include "sdk/analytics/tracking_manager.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/scene/authored.h"
#include "sdk/analytics/analytics_wrapper.h"
#include "sdk/analytics/firebase_wrapper.h"
#include "sdk/save/saved_data_helper.h"
#include "sdk/save/shared_keys.h"
#include "sdk/util/single_instance.h"

namespace {

constexpr const char *MONETIZATION = "Monetization", *ANIMALS = "Animals";
constexpr const char* TRACKING_DATA_SAVED = "TrackingDataSaved";      // 1: the counts in the save were never reported
constexpr const char* TELEPORT = "Teleport";
using Actions = TrackingManager::TrackingActions;

int Sum(const std::map<std::string, int>& counts) {
  int sum = 0;
  for (auto& [key, count] : counts) sum += count;
  return sum;
}

}  // namespace

void TrackingManager::Created() {
  if (!KeepSingle(this, instance)) return;
  // Init empties the counts, so it has to come before the saved ones are loaded.
  Init();
  if (!SavedData::GetInt(TRACKING_DATA_SAVED)) return;
  // The last run was killed: what it had counted goes out now.
  LoadLastSessionTrackingData();
  TrackSessionStats();
  // TrackSessionStats leaves the maps filled; without this the old counts would be sent again with
  // those of the new session.
  ClearTrackingData();
  // Otherwise the next start would report the same counts once more.
  SavedData::SetInt(TRACKING_DATA_SAVED, 0);
}

void TrackingManager::Init() {
  timeStamp = DateTime::Now();
  isFirstRewarded = isFirstForced = true;
  hasQuit = false;
  ClearTrackingData();
  const std::string& key = EnumName(Actions::SessionWithNewTracking);
  isNewSessionWithTracking = SavedData::GetInt(key) > 0;
  // A save without the mark gets it only while it has no adults. Once set it stays, so a player
  // who began with none still counts as new after raising some, while a save that already had them
  // is left out.
  if (isNewSessionWithTracking || countAdults() > 0) return;
  isNewSessionWithTracking = true;
  SavedData::SetInt(key, 1);
}

// ---- Reports that go out at once ----

void TrackingManager::TrackEvent(TrackingActions action, int value, std::optional<std::string_view> label) {
  GoogleAnalytics::TrackEvent(MONETIZATION, EnumName(action), label, value);
}

void TrackingManager::TrackRewardedAd(const std::string& place) {
  ++rewardedAdsMap[place];
  TrackFirstAd(isFirstRewarded, Actions::FirstRewardedAd, place);
}

void TrackingManager::TrackForcedAd(const std::string& place) {
  ++forcedAdsMap[place];
  TrackFirstAd(isFirstForced, Actions::FirstForcedAd, place);
}

// isFirst refers to the manager's own flag, and the exchange uses it up, so one ad of each kind
// gets through per Init. An ad 75 seconds after Init is reported with 15.
void TrackingManager::TrackFirstAd(bool& isFirst, TrackingActions action, const std::string& place) {
  if (!std::exchange(isFirst, false)) return;
  // Its value has always been the seconds on the clock's face, 0 to 59: old and new reports must agree.
  TrackEvent(action, int(int64_t((DateTime::Now() - timeStamp).TotalSeconds()) % 60), place);
}

void TrackingManager::TrackTimeSkip(const std::string& type, int id) {
  // Goes out at most for saves marked as new; the two counts below are kept for everybody.
  TryTrackOnce(Actions::FirstTimeEggSkip, type, id);
  ++skipMap[type];
  ++skipCount;
}

bool TrackingManager::TryTrackOnce(TrackingActions action, const std::string& label, int value) {
  // For a save that isn't marked as new the wrapper isn't even asked, and the answer is false.
  return isNewSessionWithTracking && AnalyticsWrapper::TryTrackEventOnce(MONETIZATION, EnumName(action), label, value);
}

void TrackingManager::TrackKitchenDoorUnlockStats(int animalCount, int toyCount) {
  GoogleAnalytics::TrackEvent("Door", Text("UnlockedAnimals_", animalCount), Text("UnlockedToys_", toyCount), SavedData::session_num);
}

void TrackingManager::TrackNewAnimal(const std::string& type, int number, bool isTrackedAsHatched) {
  // Stands before the check of the number, so that Firebase hears of the first animal too.
  if (!isTrackedAsHatched) TrackFirebaseAnimalStatistics(type);
  if (number < 2) return;                                       // everybody begins with the first one
  GoogleAnalytics::TrackEvent(ANIMALS, (isTrackedAsHatched ? "Hatch_" : "Unlock_") + type, Text(SavedData::session_num), countEggs());
}

void TrackingManager::TrackFirebaseAnimalStatistics(const std::string& type) {
  LogInfo(Text(ANIMALS, "|", type, "|unlocked at time|", SavedData::total_play_time));
  FirebaseWrapper::TrackEvent(ANIMALS, type, "unlocked at time", SavedData::total_play_time);
}

void TrackingManager::TrackSceneCoinsAndTime(const std::string& sceneName, int coins, float seconds) {
  // The number of unlocked games is part of the name, so that coins and times are compared among
  // players who are equally far: with 3 games it is "Scenes|3".
  std::string name = Text("Scenes|", SavedData::GetInt(SharedKeys::UNLOCKED_GAMES_COUNT));
  LogInfo(Text(name, "|", sceneName, "|", coins, "|", seconds));
  FirebaseWrapper::TrackEvent(name, sceneName, "coins", coins);
  FirebaseWrapper::TrackEvent(name, sceneName, "time", seconds);
}

// ---- Counts of the session ----

void TrackingManager::TrackTeleportUsage(const std::string& room) { ++teleportUsesMap[room]; }
void TrackingManager::TrackMakeUpTool(const std::string& toolName) { ++trackedMakeUpTools[toolName]; }
// Missing entries begin at 0, so the first use of a food in a tier makes it 1.
void TrackingManager::TrackKitchenFoodUse(const std::string& food, const std::string& tier) { ++kitchenFoodUseMap[food][tier]; }

// The counts stay after the report, so a second call sends the totals up to then. Neither these
// nor the kitchen's are written to the save or cleared with the others.
void TrackingManager::TrackMakeUpTools() {
  for (auto& [tool, count] : trackedMakeUpTools) GoogleAnalytics::TrackEvent("Make-Up", "Use tool", tool, count);
}

void TrackingManager::TrackKitchenFoods() {
  for (auto& [food, tiers] : kitchenFoodUseMap)
    for (auto& [tier, count] : tiers) GoogleAnalytics::TrackEvent("KitchenFood", food, tier, count);
}

// Sends one event for each place and then their sum. Two forced ads at "shop" and three at "map"
// give "ForcedAdsshop" with 2, "ForcedAdsmap" with 3 and "ForcedAds" with 5.
void TrackingManager::TrackAds(const Counts& counts, TrackingActions action) {
  if (counts.empty()) return;
  for (auto& [place, count] : counts)
    GoogleAnalytics::TrackEvent(MONETIZATION, EnumName(action) + place, Text("Session_", SavedData::session_num), count);
  TrackEvent(action, Sum(counts));
}

void TrackingManager::TrackSessionStats() {
  if (skipCount > 0) TrackEvent(Actions::SkipEggTimeCounts, std::exchange(skipCount, 0));
  // Skips per type, rounded down: 7 skips over 3 types give 2. The check for an empty map also
  // keeps the divisor from being 0.
  if (!skipMap.empty()) TrackEvent(Actions::AverageSkipsPerEgg, Sum(skipMap) / int(skipMap.size()));
  TrackAds(forcedAdsMap, Actions::ForcedAds);
  TrackAds(rewardedAdsMap, Actions::RewardedAds);
  // Teleports have no label; the room is the action and the count its value.
  for (auto& [room, count] : teleportUsesMap) GoogleAnalytics::TrackEvent(TELEPORT, room, {}, count);
}

// Writes the totals of the session over those of the last call, so it may run at every pause and
// loss of focus without counting anything twice.
void TrackingManager::SaveSessionTrackingData() {
  SavedData::SetInt(EnumName(Actions::SkipEggTimeCounts), skipCount);
  SavedDataHelper::SetAsJson(EnumName(Actions::AverageSkipsPerEgg), skipMap);
  SavedDataHelper::SetAsJson(EnumName(Actions::ForcedAds), forcedAdsMap);
  SavedDataHelper::SetAsJson(EnumName(Actions::RewardedAds), rewardedAdsMap);
  SavedDataHelper::SetAsJson(TELEPORT, teleportUsesMap);
  // The mark stays when the player comes back. If the game is killed later, the next start reports
  // the counts as they were at the last loss of focus.
  SavedData::SetInt(TRACKING_DATA_SAVED, 1);
}

// Replaces the current counts. Keys and types must match those in SaveSessionTrackingData, or a
// count is lost between two runs.
void TrackingManager::LoadLastSessionTrackingData() {
  skipCount = SavedData::GetInt(EnumName(Actions::SkipEggTimeCounts));
  skipMap = SavedDataHelper::GetFromJson<Counts>(EnumName(Actions::AverageSkipsPerEgg));
  forcedAdsMap = SavedDataHelper::GetFromJson<Counts>(EnumName(Actions::ForcedAds));
  rewardedAdsMap = SavedDataHelper::GetFromJson<Counts>(EnumName(Actions::RewardedAds));
  teleportUsesMap = SavedDataHelper::GetFromJson<Counts>(TELEPORT);
}

void TrackingManager::ClearTrackingData() {
  skipCount = 0;
  for (Counts* counts : {&skipMap, &forcedAdsMap, &rewardedAdsMap, &teleportUsesMap}) counts->clear();
}

/// Phones may take the focus away only after the pause, when nothing is written any more.
void TrackingManager::Paused(bool paused) { Focused(!paused); }

void TrackingManager::Focused(bool focused) {
  // The system takes the focus away from a game that is ending, too.
  if (!focused && !hasQuit) SaveSessionTrackingData();
}

void TrackingManager::Quitting() {
  hasQuit = true;
  // The counts are reported right here, so the mark from an earlier loss of focus must go.
  SavedData::SetInt(TRACKING_DATA_SAVED, 0);
  TrackSessionStats();
}

REGISTER_COMPONENT(TrackingManager)
