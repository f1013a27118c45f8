#pragma once
#include <vector>
#include "engine/render/picture.h"
#include "engine/scene/template.h"
#include "game/frame/progress/portal_data.h"
#include "game/frame/scenes/scenes.h"

class CollectableStar;
class EggRewardsCollectablesController;
class LockedEggController;
class PopupsManager;
class StarHintsPopupController;
class StarsBar;

/// The hunt for the stars that free the portal's creature. They lie in the main room and in three mini-games; a bar counts
/// them, and its egg waits behind a lock until the last one is found. Its object is active while the hunt runs.
class CollectableStarsController : public Component {
 public:
  void SpawnStars();                           // begins the hunt: the egg appears and throws the stars about
  void Init();                                 // goes on with it
  Vec2 GetMinMaxStars() const;                 // of x over the stars still in the room
  int GetTotalStarsCount() const;              // found or not
  /// The first that still holds a star, from a place on among jumper, basketball and coloring. There must be one.
  static GamesList GameWithStar(int place, bool inJumper, bool inBasketball);

  void Enabled() override;
  void Disabled() override;

  std::vector<Ref<SceneObject>> starSpots;     // saves know the stars by their place in this list
  Template starPrefab{"portal/star"};
  Ref<StarsBar> starsBar;
  TableAsset<PortalData> portalData = PortalData::Load();
  Template lockedEggPrefab{"creatures/locked_egg"};
  Ref<PopupsManager> popupManager;
  Ref<SceneObject> jumperStarSticker, drawingStarSticker, basketballStarSticker;       // on the games' buttons
  PictureAsset blackStarIcon;                  // of the bar, and the egg's lock
  Ref<EggRewardsCollectablesController> eggRewardsCollectables;          // gets the bar after the hunt

  BOOST_DESCRIBE_CLASS(CollectableStarsController, (Component),
                       (starSpots, starPrefab, starsBar, portalData, lockedEggPrefab, popupManager, jumperStarSticker, drawingStarSticker,
                        basketballStarSticker, blackStarIcon, eggRewardsCollectables), (), ())

 private:
  void EnableController();
  Routine ShowEgg();
  void SpawnLockedEgg();
  void SpawnRoomStars(bool fromEgg);
  void InitStar(int id, CollectableStar* star);
  void UpdateBar();
  void UpdateStickers();
  void OnStarClick(int id, SceneObject* star);
  void CountStar();
  bool IsHuntOver() const;
  void TryEndHunt();
  void ShowHints();
  void OnEggTouch();
  void ShowMapHint();
  void ShowMiniGameHint();
  int FoundStars() const;

  Ref<LockedEggController> lockedEgg;
  Ref<StarHintsPopupController> hintsPopup;
  int flyingStars = 0;                         // found, on their way to the bar
};
