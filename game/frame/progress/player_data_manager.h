#pragma once
#include <map>
#include <set>
#include "game/frame/progress/animal_types.h"
#include "game/frame/progress/saved_value.h"
#include "game/frame/progress/states.h"
#include "game/frame/scenes/scenes.h"
#include "game/frame/util/lazy_single.h"

/// The save keys of the player's progress: a value's name is the key, some with an index or a type's name behind it.
BOOST_DEFINE_ENUM_CLASS(SavedDataKeys, Portal, MinigameLevel, JumperPlatforms, PortalMinigameLevel, PortalCooldownTime,
                        PortalCooldownStartTime, AvailableStars, SpawnedPortalLockedEgg, CollectedJumperPortalStar,
                        CollectedBasketballPortalStar, trophieLevel, PortalClosedTimes, PictureLocks, AvailableDrawingStars,
                        RestaurantLevelData, Coins, AnimalClothes, UnlockedClothes, LastTime, AnimalAges, BirthdayCake, StickerLocks,
                        AnimalMakeUp, UnlockedMakeUpTools, EggRewardAnimalData, FailedFoodLevels, JumperHighscoreV2, MatchingMachineActive,
                        MatchingAnimalType, MatchingCount, AnimalId, Number, WashingMachineStartTime, WashingMachineWorkEnd,
                        WashingMachineWorkDuration, WashingAnimal, SmoothieMakerFill, SmoothieMakerColor, KitchenDoorState,
                        TeleportingTutorialComplete, UnlockedKitchenFood, AnimalTypeToWinMerge, PermanentRoomExtensions, MermaidBedState)

/// The player's progress, in memory for the whole run. Every change is saved at once.
class PlayerDataManager : public LazySingle<PlayerDataManager> {
  friend LazySingle;
  template <SavedDataKeys KEY, class T> using Saved = SavedValue<KEY, T>;
  using Keys = SavedDataKeys;

 public:
  ~PlayerDataManager();                                              // in the .cpp, or all who use this would compile it

  template <class Type> using NamesByType = std::map<Type, std::vector<std::string>>;      // unlocked things
  template <class Type> using WornByType = std::map<Type, std::string>;                    // what a creature wears

  // ---- Plain values ----
  Saved<Keys::Portal, PortalStates> PortalState;
  Saved<Keys::MinigameLevel, int> MinigameLevel;                     // of the jumper
  Saved<Keys::PortalMinigameLevel, int> PortalMinigameLevel;
  Saved<Keys::JumperPlatforms, int> UnlockedJumperPlatformTypes;
  Saved<Keys::JumperHighscoreV2, int> JumperHighScore;
  Saved<Keys::trophieLevel, int> TrophieLevel;                       // of basketball
  Saved<Keys::PortalClosedTimes, int> PortalClosedTimes;
  Saved<Keys::Coins, int> Coins;
  Saved<Keys::FailedFoodLevels, int> FailedFoodGameLevels;
  Saved<Keys::MatchingCount, int> MatchingCount;                     // uses of the breeding machine
  Saved<Keys::AnimalId, int> GlobalAnimalId;
  Saved<Keys::WashingMachineWorkDuration, int> WashingDuration;      // seconds
  Saved<Keys::WashingAnimal, AnimalTypes> WashingAnimal;
  Saved<Keys::KitchenDoorState, RoomDoorState> KitchenDoorState;     // of the door between the rooms
  Saved<Keys::SmoothieMakerFill, SmoothieMakerFill> SmoothieMakerFillAmount;
  Saved<Keys::SpawnedPortalLockedEgg, bool> SpawnedPortalLockedEgg;
  Saved<Keys::CollectedJumperPortalStar, bool> CollectedJumperPortalStar;
  Saved<Keys::CollectedBasketballPortalStar, bool> CollectedBasketballPortalStar;
  Saved<Keys::MatchingMachineActive, bool> MatchingMachineActive;
  Saved<Keys::MermaidBedState, bool> IsMermaidBedOpened;
  Saved<Keys::TeleportingTutorialComplete, bool> CompletedTeleportingTutorial;
  Saved<Keys::LastTime, DateTime> LastTime;                          // when the player was last in a room
  Saved<Keys::PortalCooldownTime, DateTime> PortalCooldownTime;      // its end
  Saved<Keys::PortalCooldownStartTime, DateTime> PortalCooldownStartTime;
  Saved<Keys::WashingMachineStartTime, DateTime> WashingMachineStartTime;
  Saved<Keys::WashingMachineWorkEnd, DateTime> WashingMachineEndTime;
  Saved<Keys::AvailableStars, std::vector<int>> AvailableStars;
  Saved<Keys::AvailableDrawingStars, std::vector<int>> AvailableDrawingStars;

  Color SmoothieMakerColor() const;                                  // magenta when never set
  void SetSmoothieMakerColor(const Color& color);
  bool IsBirthdayCakeUnlocked() const { return isBirthdayCakeUnlocked; }
  void SetIsBirthdayCakeUnlocked(bool) { isBirthdayCakeUnlocked = false; }     // parties are over for this run either way
  std::vector<int> FailedOrderList;                                  // of the restaurant level being played; never saved

  // ---- By index, type or name ----
  void SetPictureLock(int index, bool isLocked);
  bool GetPictureLock(int index) const;
  bool IsStickerLocked(int index) const;
  void UnlockSticker(int index);
  void SetMatchingAnimalType(int matchingId, AnimalTypes type);
  AnimalTypes GetMatchingAnimalType(int matchingId) const;
  void SetKitchenFoodLockStatus(const std::string& food, bool status);
  bool GetKitchenFoodLockStatus(const std::string& food) const;
  void AddRoomExtension(RoomID room, SerializableVector2 extension);
  SerializableVector2 GetRoomExtension(RoomID room) const;
  void SetAnimalAge(AnimalTypes type, int age);
  int GetAnimalAge(AnimalTypes type) const;
  void BumpMinigameLevel();

  // ---- Clothes and make-up ----
  void SetAnimalClothing(AnimalTypes type, WornByType<ClothType> clothing);
  WornByType<ClothType> GetAnimalClothing(AnimalTypes type) const;
  const std::map<AnimalTypes, WornByType<ClothType>>& GetAnimalsClothing() const { return animalClothes; }
  void UnlockCloth(ClothType type, const std::string& name);
  bool IsClothUnlocked(ClothType type, const std::string& name) const;
  void SetAnimalFacePaint(AnimalTypes type, WornByType<MakeUpType> paint);
  WornByType<MakeUpType> GetAnimalFacePaint(AnimalTypes type) const;
  const std::map<AnimalTypes, WornByType<MakeUpType>>& GetAnimalsFacePaint() const { return animalFacePaint; }
  void UnlockMakeUpTool(MakeUpType type, const std::string& name);
  bool IsMakeUpToolUnlocked(MakeUpType type, const std::string& name) const;

  // ---- Restaurants and creatures won by stickers ----
  static std::string GetRestaurantLevelDataKey(RestaurantType type);
  static std::string GetEggRewardAnimalDataKey(AnimalTypes type);
  const std::map<RestaurantType, RestaurantLevelPlayerData>& RestaurantLevelsData() const { return restaurantLevels; }
  bool HasEverCooked() const;                  // a restaurant's level was won or lost
  const std::map<AnimalTypes, EggRewardsPlayerData>& EggRewardAnimalsData() const { return eggRewardAnimals; }
  void ModifyAndSaveRestaurantData(RestaurantType type, const std::function<void(RestaurantLevelPlayerData&)>& modifier);
  void SetEggRewardAnimalUnlocked(AnimalTypes type);
  void SetEggRewardAnimalSpawned(AnimalTypes type);
  void SetEggRewardsStickerUnlocked(AnimalTypes type, int index, int maxClickableStickers);
  bool IsEggRewardsStickerUnlocked(AnimalTypes type, int index) const;
  int GetUnlockedStickersCount(AnimalTypes type) const;

  // ---- Stars still to be found ----
  int GetTotalStarsCount() const;
  bool HasStars() const;
  int MiniGamesWithStarsCount() const;
  bool HasDrawingMiniGameStars() const { return !AvailableDrawingStars.Get().empty(); }
  bool CollectedStarsInMiniGames() const;
  bool SpawnStarInBasketball() const;
  int GetCurrentPresetJumperLevel(JumperPresetTypes preset) const;

  // ---- Dates, which older versions wrote in the device's own form (saved_dates.cpp) ----
  /// Reads and mends a pair of dates, once in a run; false when that has been done before.
  bool LoadAndFixDate(const std::string& startKey, const std::string& endKey, double maxSeconds, DateTime& start, DateTime& end);
  void LoadAndTryFixPortalCooldownTimes(double maxSeconds);
  void LoadAndTryFixWashingMachineTimes(double maxSeconds);
  static void TryFixDate(DateTime& end, DateTime& start, const DateTime& lastTime, int maxMinutes);

  // ---- For the developer's commands ----
  void ClearRestaurantsData();
  void ClearEggRewardsData();
  void ClearClothingData();
  void ClearUnlockedMakeUpTools();
  void ClearAnimalFacepaintData();

  static constexpr const char* GIFT_CLOTHES = "GiftClothes";         // save key of clothes won in the merge game

 private:
  PlayerDataManager();
  void LoadLastTime();
  EggRewardsPlayerData& EggRecord(AnimalTypes type) { return eggRewardAnimals[type]; }
  void SaveEggRecord(AnimalTypes type);

  Saved<Keys::SmoothieMakerColor, std::string> smoothieMakerColor;
  Saved<Keys::PermanentRoomExtensions, std::map<int, SerializableVector2>> permanentRoomExtensions;
  Saved<Keys::UnlockedKitchenFood, std::map<std::string, bool>> unlockedKitchenFood;
  Saved<Keys::UnlockedClothes, NamesByType<ClothType>> unlockedClothes;
  Saved<Keys::UnlockedMakeUpTools, NamesByType<MakeUpType>> unlockedMakeUpTools;
  Saved<Keys::AnimalClothes, std::map<AnimalTypes, WornByType<ClothType>>> animalClothes;
  Saved<Keys::AnimalMakeUp, std::map<AnimalTypes, WornByType<MakeUpType>>> animalFacePaint;
  Saved<Keys::AnimalAges, std::map<AnimalTypes, int>> animalAges;
  std::map<RestaurantType, RestaurantLevelPlayerData> restaurantLevels;
  std::map<AnimalTypes, EggRewardsPlayerData> eggRewardAnimals;
  std::set<std::string> fixedDataKeysInThisSession;
  bool isBirthdayCakeUnlocked = false;
};
