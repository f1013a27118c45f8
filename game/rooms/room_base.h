#pragma once
#include "game/frame/scenes/room.h"

class AnimalsManager;
class BirthdayController;
class ClothSkinsManager;
class EggRewardsController;
class GamesManager;
class GiftsManager;
class ItemsDisplayBase;
class MakeUpSkinsManager;
class Painting;
class RoomBackgroundLoader;
class RoomDoor;
class RoomUIManager;
class RoomShop;
class TrashManager;

/// The room that the player is in: a strip of floor between two walls, seen from the front. It holds all that works in a
/// room, sets it up in a fixed order behind the covered screen, and leaves it for another scene.
class RoomBase : public Room {
 public:
  static inline Ref<RoomBase> instance;

  // ---- Leaving ----
  /// Covers the screen and goes there. Only the first call counts.
  void ToScene(Scenes scene) override;
  void OnBack();                               // to the title
  bool IsLeaving() const { return playScene != Scenes::None; }

  // ---- What others ask of the room ----
  void HideNotifications() override;
  void BadgeHasRested(bool isOfShop) override;
  void TryActivateFoodUI();
  void CreateItemLevelGift(int toy);
  void AddHatchReward(const Vec3& position) override;
  /// The coins fly from there to the counter.
  void AddCoinsFromWorld(int coins, const Vec3& position, SceneObject* parent = nullptr) override;
  SceneObject* CreateCoinInstance(const Vec3& position);
  void SpawnStarParticles(const Vec3& position);
  bool IsAnyPaintingUnlocked() const;
  const SceneObject* Door() const override;
  void PlayGame(GamesList game) override;
  void FirstEggHatched() override;
  void FirstAnimalGrows() override;
  void AnimalHasGrown(SceneObject* adult) override;
  void BringWinter() override;
  void StartBirthday(SceneObject* animal) override;
  static int64_t GetTime();                    // seconds since 1970, UTC
  int AllowedAnimalsInRoom() const override { return activeMaxAnimalCount; }

  // ---- Its shape (room_geometry.cpp) ----
  static constexpr int INITIAL_LEFT_BOUND = -12, INITIAL_RIGHT_BOUND = 8;
  static constexpr float ROOM_BOUND_PADDING = 6;

  /// The whole numbers from where to where the room's things reach.
  virtual Vec2 GetRoomWidth(bool includeRoomExtensions) const;
  /// Fits walls and backgrounds to what the room holds.
  void ExtendRoom(bool includeRoomExtensions) override;
  void ExtendRoomWidth(float x) override;
  void ShowScenery(float left, float right) override;
  void CreatePermanentExtension(float x) override;
  Vec2 GetPaintingsMinMax() const;

  // ---- Steps that the rooms override ----
  virtual std::string TrashLoadName() const { return ""; }      // save key

  void Created() override;
  void Enabled() override;
  void Disabled() override;
  void FirstFrame() override;
  void FrameStep() override;
  void Paused(bool paused) override;
  void Quitting() override;
  void Destroyed() override;

  // ---- Authored ----
  Ref<ClothSkinsManager> clothSkinsController;
  Ref<RoomUIManager> uiManager;
  Ref<ItemsDisplayBase> itemsDisplay;
  Ref<GiftsManager> giftsManager;
  Ref<RoomShop> shopController;
  Ref<GamesManager> gamesManager;
  Ref<AnimalsManager> animalsManager;
  Ref<MakeUpSkinsManager> makeUpSkinsManager;
  Ref<BirthdayController> bdayController;
  Ref<RoomBackgroundLoader> backgroundLoader;
  Ref<RoomDoor> roomDoor;
  int maxAnimalCount = 22;                     // when the room has its full size
  float maxRoomSizeLeft = 60, maxRoomSizeRight = 60;
  Ref<TrashManager> trashManager;
  Ref<EggRewardsController> eggRewardsController;
  std::vector<Ref<Painting>> paintings;

  // ---- Now ----
  float TimeInRoom = 0;                        // seconds of game time

 protected:
  static constexpr const char* EXIT_TIME_KEY = "appExitTime";          // seconds since 1970

  // ---- The start, in this order (room_start.cpp). The second room has an order of its own ----
  virtual void GameStarted();
  void StartBeforeAnimalSpawn();
  virtual void LoadItems();
  void SetMaxAnimalCount();
  static int CreatureCap(float shareOfFullWidth, int now, int most);
  void LoadAnimals();
  virtual void StartAfterAnimalSpawn();
  void TryScrollToPaintings();
  /// Moves the camera there, and lets stars burst. `unseen` is called instead when something else has taken the view by then.
  void ShowWithStars(SceneObject* thing, std::function<void()> unseen);

  // ---- What its things ask (room_base.cpp) ----
  virtual void OnShopButton();
  void ToggleButtons(bool shown) override;
  void ToggleGamesButton() override;
  void TryShowNews() override;
  void TeleportStatusChanged(AnimalTypes type) override;

  // ---- Leaving (room_leaving.cpp) ----
  /// The player goes to a mini-game.
  virtual void OnMiniGamePlay();

  Scenes playScene = Scenes::None;             // where the room is going
  int activeMaxAnimalCount = 1;
  double startTime = 0;                        // real seconds since the program's start
  int exitTimeBefore = 0;                      // "appExitTime" while the game is put aside; 0: there was none

  BOOST_DESCRIBE_CLASS(RoomBase, (Room),
                       (clothSkinsController, uiManager, itemsDisplay, giftsManager, shopController, gamesManager, animalsManager,
                        makeUpSkinsManager, bdayController, backgroundLoader, roomDoor, maxAnimalCount, maxRoomSizeLeft, maxRoomSizeRight,
                        trashManager, eggRewardsController, paintings), (), ())

 private:
  void OnPopupShown();
  void OnPopupHidden();
  void TryCreateCoinRewardGift();
  void SaveAsLeft();
  void GoToScene();
  void UnloadItemSkins();
  Routine WaitForBackgroundUnload();
  void LoadIntro();
  void FitToWidth();
};
