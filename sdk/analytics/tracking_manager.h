#pragma once
#include <functional>
#include <map>
#include <string>
#include "engine/base/wall_clock.h"
#include "engine/data/describe.h"
#include "engine/scene/component.h"
#include "sdk/analytics/google_analytics.h"

/// What the game tells of itself: creatures won, the door between the rooms, time and coins of a visit, ads, skipped
/// egg timers. Much goes out at once; the counts of a session go out when it ends, or at the next start if it was killed.
/// The operations can be called at any time, also in a scene that was started without the kit.
///
///     TrackingManager::TrackTeleportUsage(RoomID::Main);
class TrackingManager : public Component {
 public:
  enum class TrackingActions {
    FirstTimeEggSkip, SessionWithNewTracking, SkipEggTimeCounts, AverageSkipsPerEgg, ForcedAds, RewardedAds, FirstRewardedAd, FirstForcedAd
  };
  BOOST_DESCRIBE_NESTED_ENUM(TrackingActions, FirstTimeEggSkip, SessionWithNewTracking, SkipEggTimeCounts, AverageSkipsPerEgg, ForcedAds,
                             RewardedAds, FirstRewardedAd, FirstForcedAd)

  static void TrackRewardedAd(const std::string& place);
  static void TrackForcedAd(const std::string& place);
  /// `id` is the egg's spawn number.
  template <DescribedEnum AnimalTypes> static void TrackTimeSkip(AnimalTypes type, int id) { TrackTimeSkip(EnumName(type), id); }
  template <DescribedEnum RoomID> static void TrackTeleportUsage(RoomID room) { TrackTeleportUsage(EnumName(room)); }
  static void TrackKitchenDoorUnlockStats(int animalCount, int toyCount);
  static void TrackSceneCoinsAndTime(const std::string& sceneName, int coins, float seconds);
  /// A type of creature was won: hatched here, or come by another way.
  template <DescribedEnum AnimalTypes> static void TrackNewAnimal(AnimalTypes type, bool isTrackedAsHatched) {
    TrackNewAnimal(EnumName(type), int(type), isTrackedAsHatched);
  }
  template <DescribedEnum AnimalTypes> static void TrackFirebaseAnimalStatistics(AnimalTypes type) { TrackFirebaseAnimalStatistics(EnumName(type)); }

  static void TrackMakeUpTool(const std::string& toolName);
  static void TrackMakeUpTools();
  static void TrackKitchenFoodUse(const std::string& food, const std::string& tier);
  static void TrackKitchenFoods();

  static void TrackEvent(TrackingActions action, int value, std::optional<std::string_view> label = {});
  /// Keeps the counts for the next start, should this run never end properly.
  static void SaveSessionTrackingData();

  /// How many creatures the save holds; the creatures' records give these before the first scene.
  static inline std::function<int()> countAdults = [] { return 0; };
  static inline std::function<int()> countEggs = [] { return 0; };

  void Created() override;
  void Paused(bool paused) override;
  void Focused(bool focused) override;
  void Quitting() override;

  static inline Ref<TrackingManager> instance;

  BOOST_DESCRIBE_CLASS(TrackingManager, (Component), (), (), ())

 private:
  using Counts = std::map<std::string, int>;
  static void TrackTimeSkip(const std::string& type, int id);
  static void TrackTeleportUsage(const std::string& room);
  static void TrackNewAnimal(const std::string& type, int number, bool isTrackedAsHatched);
  static void TrackFirebaseAnimalStatistics(const std::string& type);
  static bool TryTrackOnce(TrackingActions action, const std::string& label, int value);
  static void TrackFirstAd(bool& isFirst, TrackingActions action, const std::string& place);
  static void TrackAds(const Counts& counts, TrackingActions action);
  static void TrackSessionStats();
  static void LoadLastSessionTrackingData();
  static void ClearTrackingData();
  static void Init();

  static inline bool hasQuit = false;
  static inline bool isNewSessionWithTracking = false;             // this install began with these counts
  static inline bool isFirstRewarded = true, isFirstForced = true;
  static inline int skipCount = 0;
  static inline Counts skipMap, rewardedAdsMap, forcedAdsMap, trackedMakeUpTools, teleportUsesMap;
  static inline std::map<std::string, Counts> kitchenFoodUseMap;
  static inline DateTime timeStamp;
};
