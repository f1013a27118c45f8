#pragma once
#include <deque>
#include "engine/scene/template.h"
#include "game/toys/christmas/christmas_gift_data.h"

class AdventCalendar;
class ChristmasDecoration;
class ChristmasPartyController;
class EggRewardsCollectablesController;
class ToyCalendar;
class ToyChristmasGiftbox;
class ToyChristmasTree;

/// The Christmas event in the main room: brings its calendar to life, gives what lies behind the doors, and puts up what
/// belongs into the room and on the tree. What is new springs up once the calendar is closed, one thing after another.
class ChristmasEventController : public Component {
 public:
  static inline Ref<ChristmasEventController> instance;

  void Init(EggRewardsCollectablesController* eggRewards);       // the event runs
  void Unload();                                                 // it doesn't
  /// The tree has been loaded: from here on its gift box or its calendar can be touched.
  void SetReferencesAndLoadGifts(ToyChristmasTree* christmasTree);

  ChristmasPartyController* PartyController() const { return partyController.Get(); }

  void Created() override { instance = this; }
  void Enabled() override;
  void Disabled() override;

  Ref<ChristmasPartyController> partyController;
  Ref<AdventCalendar> adventCalendar;
  Template spawnFX;                            // on what appears
  Ref<SceneObject> decorationsParent;          // of those in the room

  BOOST_DESCRIBE_CLASS(ChristmasEventController, (Component), (partyController, adventCalendar, spawnFX, decorationsParent), (), ())

 private:
  // ---- The calendar beside the tree ----
  void UnlockCalendar();
  void ManageCalendarToyAppearance(bool isSpawned);
  void OnCalendarClose();
  bool IsCalendarOpened() const;

  // ---- Gifts ----
  void UnlockChristmasGift(const ChristmasGift& gift);
  void LoadUnlockedGifts();
  void PutUp(const ChristmasDecorationGiftData& data);
  void UnlockChristmasTree(const ChristmasDecorationGiftData& data);
  void UnlockChristmasTreeDecoration(const ChristmasDecorationGiftData& data);
  void UnlockChristmasDecoration(const ChristmasDecorationGiftData& data);
  void GiveCoins(const ChristmasCoinsGiftData& data);
  void UnlockClothes(const ChristmasClothGiftData& data);
  void UnlockNewEgg(const ChristmasEggGiftData& data);

  // ---- What waits until the calendar is closed ----
  void EnqueueUnlockedGift(ChristmasDecoration* decoration);
  void ShowUnlockedGifts(bool moveToUnlockedPosition);
  void ShowTreeDecorations(bool isEnabled, bool playAnimation);
  void PopIn(ChristmasDecoration& decoration, std::function<void(bool)> done);

  ChristmasGifts giftsData;
  Ref<ToyChristmasTree> christmasTree;
  Ref<ToyCalendar> calendarToy;
  Ref<ToyChristmasGiftbox> giftbox;
  Ref<ChristmasDecoration> christmasTreeObject;
  std::vector<Ref<ChristmasDecoration>> treeDecorations;
  std::deque<Ref<ChristmasDecoration>> unlockedGifts;
  bool showDecorationsAfterPopup = false;
};
