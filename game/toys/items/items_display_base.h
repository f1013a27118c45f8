#pragma once
#include <map>
#include <string>
#include "engine/base/find.h"
#include "game/frame/input/unlockable_item.h"
#include "game/toys/items/room_items.h"

class DemaskingMachine;
class Machine;
class PortalController;

/// Owns what a room is furnished with: loads what the player has earned, each thing at its own place, and says where
/// gift boxes for the next ones belong. What isn't loaded counts as locked.
class ItemsDisplayBase : public Component {
 public:
  static inline Ref<ItemsDisplayBase> instance;

  enum class UnlockedItemTypesKeys { SortedItemUnlocked, MergeUnlockedItem, ItemUnlocked };      // the beginnings of save keys

  void Created() override;

  // ---- For the room ----
  virtual void Init() {}
  virtual void DisplayItems();                 // loads what is saved as unlocked and isn't there yet
  virtual Vec2 GetMinMax() const;              // of x over all items, 0 always included
  virtual void TryInitBeds();                  // puts sleepers into their beds
  void DisableAllItems();
  /// Offers a gift box for each thing that enough grown creatures have earned.
  void TryGiveAnimalItems();

  // ---- Unlocking ----
  bool UnlockMinigameUnlockableItem(int level);            // false: it stood here already
  void UnlockAnimalItem(GiftboxType type);
  void UnlockSpecialItem(SpecialUnlockableItems type);
  static std::string SaveKey(UnlockedItemTypesKeys key, int value);

  // ---- Asking. Rows that are given stay valid; false or null: there is none, or it is loaded ----
  bool TryGetLockedUnlockableItemData(int index, const ToyDataBase*& data) const;
  bool TryGetLockedAnimalItemData(ToyUnlockedByAnimalType type, const ToyDataBase*& data) const;
  bool TryGetLockedSpecialItemData(SpecialUnlockableItems type, const ToyDataBase*& data) const;
  const SpecialUnlockableToyData* GetSpecialItemData(SpecialUnlockableItems type) const;         // loaded or not
  template <class T> T* GetSpecialItem(SpecialUnlockableItems type) const {
    return dynamic_cast<T*>(FindOr(specialItemsMap, type).Get());
  }
  /// The first loaded level toy of that class, such as the ball.
  template <class T> T* GetUnlockedItemByType() const {
    for (const auto& [key, item] : itemsMap)
      if (T* match = dynamic_cast<T*>(item.Get())) return match;
    return nullptr;
  }

  // ---- Set by the room when they load ----
  Ref<::DemaskingMachine> DemaskingMachine;
  Ref<::Machine> MatchingMachine;
  Ref<::PortalController> PortalController;

  static constexpr const char* TOY_TRACKING_CATEGORY = "Unlockable Toys";

  BOOST_DESCRIBE_CLASS(ItemsDisplayBase, (Component), (UnlockSpecialItem), (), ())

 protected:
  // ---- What differs between the rooms ----
  virtual int LevelToyCount() const = 0;
  virtual const ToyDataBase& LevelToy(int index) const = 0;
  virtual int LevelToyKey(int index) const = 0;            // in itemsMap
  virtual bool LoadMinigameUnlockableItem(int index) = 0;  // false: it had come as another gift
  virtual void TrackUnlocked(int index) const = 0;
  virtual const std::vector<AnimalUnlockableToyData>& AnimalRows() const = 0;
  virtual const std::vector<SpecialUnlockableToyData>& SpecialRows() const = 0;

  virtual void SetUpHoverFeedbackReference(UnlockableItem* item);
  UnlockableItem* LoadItem(const ToyDataBase& row, const SceneObject* customPlace = nullptr);
  bool IsUnloadedItemUnlocked(UnlockedItemTypesKeys key, int value, bool useOldKey) const;

  std::map<int, Ref<UnlockableItem>> itemsMap;             // level toys
  std::map<SpecialUnlockableItems, Ref<UnlockableItem>> specialItemsMap;
  std::map<ToyUnlockedByAnimalType, Ref<UnlockableItem>> animalItemsMap;
  std::vector<Ref<UnlockableItem>> companions;             // of any of these

 private:
  template <class Action> void ForEachItem(Action&& action) const;
  static void SpringUp(UnlockableItem* item);              // it has just come out of its box
  void SpringUpLater(const Ref<UnlockableItem>& item, float seconds);
  template <class Row, class Items> void LoadInto(Items& items, const Row& row);
  template <class Row, class Items> void Unlock(Items& items, const Row* row);
};
BOOST_DESCRIBE_ENUM(ItemsDisplayBase::UnlockedItemTypesKeys, SortedItemUnlocked, MergeUnlockedItem, ItemUnlocked)
