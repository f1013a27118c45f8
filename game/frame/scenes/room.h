#pragma once
#include <map>
#include <string>
#include <vector>
#include "engine/render/camera.h"
#include "engine/scene/template.h"
#include "game/frame/progress/animal_types.h"
#include "game/frame/scenes/restriced_area.h"
#include "game/frame/scenes/scenes.h"

class CameraMovement;
class PopupsManager;
class UnlockableItem;
enum class SpecialUnlockableItems;

/// What anything asks of the room that it stands in, and what it tells it. Creatures, toys and coins know no more of a room
/// than this. Static questions have an answer where there is no room, as in tests and mini-games.
class Room : public Component {
 public:
  static inline Ref<Room> current;

  // ---- The floor rises towards the back ----
  static constexpr float ROOM_PROJECTION_COF = 2.7475f;
  static constexpr float GetYFromZ(float z) { return z / ROOM_PROJECTION_COF; }
  static constexpr float GetZFromY(float y) { return y * ROOM_PROJECTION_COF; }
  static Vec3 OnFloor(float x, float z) { return {x, GetYFromZ(z), z}; }
  static uint32_t GroundLayers() { return current ? current->groundMask : 1; }

  /// Leaves it in order.
  virtual void ToScene(Scenes /*scene*/) {}

  // ---- Where things may be ----
  static Vec2 WalkBounds();                    // the least and the largest x where creatures go by themselves
  static bool IsInRestrictedArea(const Vec3& position, const RestricedArea*& area);        // one with a rule of its own
  static bool IsInValidPosition(const Vec3& position);
  static bool IsQuietPlace(float x);           // where creatures let each other be
  virtual void ExtendRoom(bool /*includeRoomExtensions*/) {}     // to what it holds now
  virtual void ExtendRoomWidth(float /*x*/) {}                   // so that something at x fits
  virtual void CreatePermanentExtension(float /*x*/) {}          // kept in the save
  virtual int AllowedAnimalsInRoom() const { return 22; }
  virtual const SceneObject* Door() const { return nullptr; }    // to the other room

  // ---- What is seen ----
  static Camera* View();                       // the room's camera, else the main one
  static bool ObjIsInCameraArea(const SceneObject* object, float padding = 0);
  void SetCameraX(float x, bool clamp);
  virtual void ShowScenery(float /*left*/, float /*right*/) {}   // also beyond the room's ends, from x to x

  // ---- Effects ----
  static void ShowStars(const Vec3& position);
  static void ShowPoof(const Vec3& position);

  // ---- Coins, badges, buttons ----
  /// The coins fly from there to the counter.
  virtual void AddCoinsFromWorld(int /*coins*/, const Vec3& /*position*/, SceneObject* /*parent*/ = nullptr) {}
  virtual void AddHatchReward(const Vec3& /*position*/) {}
  virtual void HideNotifications() {}
  static void ShowNews();                      // badges, where the shop or the games have something new
  virtual void BadgeHasRested(bool /*isOfShop*/) {}              // it may show again
  static void ShowButtons(bool shown);
  static void ShowGamesButton();
  virtual void PlayGame(GamesList /*game*/) {}

  // ---- What happens in it ----
  static void UpdateTeleportStatus(AnimalTypes type);            // it can be called over, or no longer
  virtual void FirstEggHatched() {}
  virtual void FirstAnimalGrows() {}
  virtual void AnimalHasGrown(SceneObject* /*adult*/) {}
  virtual void BringWinter() {}                                  // outside; until the room is left
  virtual void StartBirthday(SceneObject* /*animal*/) {}         // it has got the cake
  /// A thing that the room is furnished with has just been loaded.
  virtual void OnItemLoaded(UnlockableItem* item);
  virtual bool ShouldLoadSpecialItem(SpecialUnlockableItems /*item*/) const { return false; }
  /// Authored places that a thing may look for once it stands here, such as the path of the vacuum cleaner.
  const std::vector<Ref<SceneObject>>& Places(const std::string& name) const;

  // ---- Authored ----
  Ref<SceneObject> leftWall, rightWall;
  Ref<Camera> gameCamera;
  Ref<CameraMovement> camMovement;
  Ref<PopupsManager> popupsManager;
  Ref<SceneObject> gameParent;                 // of all that stands in the room, gifts too
  Template starsFX, poofFX;
  uint32_t groundMask = 1;                     // layers of the floor
  RoomID roomID = RoomID::Main;
  std::vector<RestricedArea> restricedAreas;
  std::map<std::string, std::vector<Ref<SceneObject>>> places;

  // ---- Now ----
  float RoomWidthLeft = 7, RoomWidthRight = 7;         // units from x 0 to either end
  float RoomWidthLeftWithoutExt = 7, RoomWidthRightWithoutExt = 7;      // the same without permanent extensions
  int coinsCollected = 0;                      // the coin counter adds what it gets

  BOOST_DESCRIBE_CLASS(Room, (Component),
                       (leftWall, rightWall, gameCamera, camMovement, popupsManager, gameParent, starsFX, poofFX, groundMask, roomID,
                        restricedAreas, places), (), ())

 protected:
  virtual void ToggleButtons(bool /*shown*/) {}
  virtual void ToggleGamesButton() {}
  virtual void TryShowNews() {}
  virtual void TeleportStatusChanged(AnimalTypes /*type*/) {}
  virtual bool IsQuiet(float /*x*/) const { return false; }
};
