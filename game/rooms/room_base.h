#pragma once
#include "engine/render/camera.h"
#include "engine/scene/template.h"
#include "game/creatures/types.h"
#include "game/frame/scenes/scenes.h"
#include "game/frame/ui/popups_manager.h"
#include "game/rooms/restriced_area.h"

class AnimalsManager;
class BirthdayController;
class CameraMovement;
class ClothSkinsManager;
class EggRewardsController;
class GamesManager;
class GiftsManager;
class HoverFeedbackController;
class ItemsDisplayBase;
class MakeUpSkinsManager;
class Painting;
class RoomBackgroundLoader;
class RoomDoor;
class RoomUIManager;
class ShopController;
class TrashManager;
class UnlockableItem;
struct SpecialUnlockableToyData;

/// The room that the player is in: a strip of floor between two walls, seen from the front. It holds all that works in a
/// room, sets it up in a fixed order behind the covered screen, and leaves it for another scene.
class RoomBase : public Component {
 public:
  static inline Ref<RoomBase> instance;
  static inline bool ReturnedFromMinigame = false;               // until the next room has started
  static inline AnimalTypes hatRecipientAnimal = AnimalTypes::None;      // has just got a mask; the room shows it

  // ---- Leaving ----
  /// Covers the screen and goes there. Only the first call counts.
  void ToScene(Scenes scene);
  void OnBack();                               // to the title
  bool IsLeaving() const { return playScene != Scenes::None; }

  // ---- What others ask of the room ----
  PopupController* ShowPopup(Popups type) { return popupsManager->ShowPopup(type); }
  template <class T> bool ShowPopup(Popups type, T*& popup) { return popupsManager->TryShowPopup(type, popup); }
  void HideNotifications();
  void TryActivateFoodUI();
  void CreateItemLevelGift(int toy);
  void AddHatchReward(const Vec3& position);
  /// The coins fly from there to the counter.
  void AddCoinsFromWorld(int coins, const Vec3& position, SceneObject* parent = nullptr);
  SceneObject* CreateCoinInstance(const Vec3& position);
  void SpawnStarParticles(const Vec3& position);
  bool ObjIsInCameraArea(const SceneObject* object, float padding) const;
  void SetCameraX(float x, bool clamp);
  bool IsAnyPaintingUnlocked() const;
  static int64_t GetTime();                    // seconds since 1970, UTC
  int AllowedAnimalsInRoom() const { return activeMaxAnimalCount; }

  // ---- Its shape (room_geometry.cpp) ----
  /// The floor rises towards the back.
  static constexpr float ROOM_PROJECTION_COF = 2.7475f;
  static float GetYFromZ(float z) { return z / ROOM_PROJECTION_COF; }
  static float GetZFromY(float y) { return y * ROOM_PROJECTION_COF; }
  static Vec3 OnFloor(float x, float z) { return {x, GetYFromZ(z), z}; }
  static constexpr int INITIAL_LEFT_BOUND = -12, INITIAL_RIGHT_BOUND = 8;
  static constexpr float ROOM_BOUND_PADDING = 6;

  /// The whole numbers from where to where the room's things reach.
  virtual Vec2 GetRoomWidth(bool includeRoomExtensions) const;
  /// Fits walls and backgrounds to what the room holds.
  virtual void ExtendRoom(bool includeRoomExtensions);
  void ExtendRoomWidth(float x);               // makes sure that something at x fits
  void CreatePermanentExtension(float x);      // kept in the save
  bool IsInRestrictedArea(const Vec3& position, const RestricedArea*& area) const;
  bool IsInValidPosition(const Vec3& position) const;
  Vec2 GetPaintingsMinMax() const;

  // ---- Steps that the rooms override ----
  virtual std::string TrashLoadName() const { return ""; }      // save key
  /// A thing that the room is furnished with has just been loaded.
  virtual void OnItemLoaded(UnlockableItem* item);
  virtual bool ShouldLoadSpecialItem(const SpecialUnlockableToyData& /*item*/) const { return false; }

  void Created() override;
  void Enabled() override;
  void Disabled() override;
  void FirstFrame() override;
  void FrameStep() override;
  void Quitting() override;
  void Destroyed() override;

  // ---- Authored ----
  Ref<SceneObject> leftWall, rightWall;
  Ref<Camera> gameCamera;
  Ref<ClothSkinsManager> clothSkinsController;
  Ref<RoomUIManager> uiManager;
  Ref<ItemsDisplayBase> itemsDisplay;
  Ref<GiftsManager> giftsManager;
  Ref<PopupsManager> popupsManager;
  Ref<ShopController> shopController;
  Ref<GamesManager> gamesManager;
  Ref<AnimalsManager> animalsManager;
  Ref<MakeUpSkinsManager> makeUpSkinsManager;
  Ref<BirthdayController> bdayController;
  Ref<HoverFeedbackController> hoverFeedbackController;
  Ref<CameraMovement> camMovement;
  Ref<RoomBackgroundLoader> backgroundLoader;
  Ref<SceneObject> gameParent;                 // of all that stands in the room, gifts too
  Template starsFX, poofFX;
  Ref<RoomDoor> roomDoor;
  uint32_t groundMask = 1;                     // layers of the floor
  RoomID roomID = RoomID::Main;
  int maxAnimalCount = 22;                     // when the room has its full size
  float maxRoomSizeLeft = 60, maxRoomSizeRight = 60;
  std::vector<RestricedArea> restricedAreas;
  Ref<TrashManager> trashManager;
  Ref<EggRewardsController> eggRewardsController;
  std::vector<Ref<Painting>> paintings;

  // ---- Now ----
  float TimeInRoom = 0;                        // seconds of game time
  float RoomWidthLeft = 7, RoomWidthRight = 7;         // units from x 0 to either end
  float RoomWidthLeftWithoutExt = 7, RoomWidthRightWithoutExt = 7;      // the same without permanent extensions
  int coinsCollected = 0;                      // the coin counter adds what it gets

 protected:
  // ---- The start, in this order (room_start.cpp). The second room has an order of its own ----
  virtual void GameStarted();
  void StartBeforeAnimalSpawn();
  virtual void LoadItems();
  void SetMaxAnimalCount();
  static int CreatureCap(float shareOfFullWidth, int now, int most);
  void LoadAnimals();
  virtual void StartAfterAnimalSpawn();
  void TryScrollToPaintings();
  void ShowWithStars(const SceneObject* thing);          // moves the camera there, and lets stars burst

  // ---- Leaving (room_leaving.cpp) ----
  /// The player goes to a mini-game.
  virtual void OnMiniGamePlay();

  Scenes playScene = Scenes::None;             // where the room is going
  int activeMaxAnimalCount = 1;
  double startTime = 0;                        // real seconds since the program's start

  BOOST_DESCRIBE_CLASS(RoomBase, (Component),
                       (leftWall, rightWall, gameCamera, clothSkinsController, uiManager, itemsDisplay, giftsManager, popupsManager, shopController,
                        gamesManager, animalsManager, makeUpSkinsManager, bdayController, hoverFeedbackController, camMovement, backgroundLoader,
                        gameParent, starsFX, poofFX, roomDoor, groundMask, roomID, maxAnimalCount, maxRoomSizeLeft, maxRoomSizeRight,
                        restricedAreas, trashManager, eggRewardsController, paintings), (), ())

 private:
  void OnPopupShown();
  void OnPopupHidden();
  void TryCreateCoinRewardGift();
  void GoToScene();
  void UnloadItemSkins();
  Routine WaitForBackgroundUnload();
  void LoadIntro();
  void FitToWidth();
};
