/*
 * Fits the second room's table to the questions that the base asks by row index. Rows come from
 * `items`, but saving and lookup go by a key made from the toy's type. The index is for reading
 * rows only.
 */
#pragma once
#include "game/toys/items/items_display_base.h"

/// The second room's things. Their levels are those of the merge game.
class ItemsDisplaySecondRoom : public ItemsDisplayBase {
 public:
  void DisplayItems() override;
  void TryInitBeds() override;
  bool IsMergeGameUnlockableItemUnlocked(SecondRoomUnlockableItemType type) const;

  TableAsset<SecondRoomItems> items{"items/second_room"};

  BOOST_DESCRIBE_CLASS(ItemsDisplaySecondRoom, (ItemsDisplayBase), (items), (), ())

 protected:
  int LevelToyCount() const override { return int(items->toyData.size()); }
  const ToyDataBase& LevelToy(int index) const override { return items->toyData[size_t(index)]; }
  // The enum's value, so rows can change places without changing what a save means; renumbering
  // the enum would change it.
  int LevelToyKey(int index) const override { return int(items->toyData[size_t(index)].toyType); }
  bool LoadMinigameUnlockableItem(int index) override;
  void TrackUnlocked(int index) const override;
  const std::vector<AnimalUnlockableToyData>& AnimalRows() const override { return items->animalUnlockableToyData; }
  const std::vector<SpecialUnlockableToyData>& SpecialRows() const override { return items->specialUnlockableToyData; }
};
