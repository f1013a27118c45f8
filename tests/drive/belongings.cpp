/*
 * Turns what a script says a player has into the lines that a saved game would hold, so that the
 * game finds it there when it starts. Own makes three lines for a creature: its record and its two
 * coordinates. Furnish looks a toy up in the main room's tables, then in the second room's, and
 * adds the one line that unlocks it. Both append to the caller's list.
 */
#include "tests/drive/belongings.h"
#include "engine/base/text.h"
#include "game/frame/progress/animal_data_manager.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/toys/items/items_display_base.h"

namespace {

using ItemKeys = ItemsDisplayBase::UnlockedItemTypesKeys;

/// What is saved of a player who has earned something that comes by events of its own.
std::string SpecialItemLine(SpecialUnlockableItems type) {
  switch (type) {
    case SpecialUnlockableItems::PortalToy: return Text(EnumName(SavedDataKeys::Portal), " ", int(PortalStates::SpawnEgg));
    case SpecialUnlockableItems::MermaidBed: return "MergeMinigameLevel 2";
    case SpecialUnlockableItems::Kitchen: return "KitchenClaimed 1";
    // Counts as not found, so Furnish goes on to the next room or reports the toy.
    default: return "";
  }
}

template <class Row>
const Row* FindRow(const std::vector<Row>& rows, const std::string& toy) {
  // A row without a template to load is passed over, even if its name fits.
  auto found = std::ranges::find_if(rows, [&](const Row& row) { return EnumName(row.ToyType()) == toy && !row.loadPath.empty(); });
  return found == rows.end() ? nullptr : &*found;
}

/// `levelKey` gives the number in the save key of a level's toy.
template <class Items, class LevelKey>
std::string FindLine(const Items& items, const std::string& toy, ItemKeys key, LevelKey&& levelKey) {
  if (const auto* row = FindRow(items.toyData, toy)) return Text(EnumName(key), levelKey(*row), " 1");
  if (FindRow(items.animalUnlockableToyData, toy)) return toy + " 1";
  const SpecialUnlockableToyData* special = FindRow(items.specialUnlockableToyData, toy);
  return special ? SpecialItemLine(special->type) : "";
}

}  // namespace

std::string Own(Words words, std::vector<std::string>& saved) {
  const std::string name = words.Next();
  AnimalTypes type = AnimalTypes::None;
  if (!FromJson(Json(name), type) || type == AnimalTypes::None) return "there is no creature '" + name + "'";
  if (!words.Take("at")) return "say where: own " + name + " at X Z";
  const float x = words.Number(), z = words.Number();
  AnimalData record(int(type) - 1, type, AnimalLifeTypes::Adult);
  record.HasAdultAppeared = true;
  saved.push_back(AnimalDataManager::GetAnimalDataKey(type) + " " + ToJson(record).ToText());
  saved.push_back(name + "x " + NumberText(x, 2));
  saved.push_back(name + "z " + NumberText(z, 2));
  // The lines are already in `saved` by now, so a text given back here doesn't mean that the list
  // is unchanged.
  return words.Slip();
}

std::string Furnish(const std::string& toy, std::vector<std::string>& saved) {
  const TableAsset<MainRoomItems> main("items/main_room");
  const TableAsset<SecondRoomItems> second("items/second_room");
  // The main room's key holds the row's index: the third row gives "SortedItemUnlocked2 1". This
  // needs FindRow to point into the table itself, not to a copy. The second room's key holds the
  // toy type's number.
  std::string line = FindLine(*main, toy, ItemKeys::SortedItemUnlocked, [&](const JumperUnlockableToyData& row) { return &row - main->toyData.data(); });
  if (line.empty()) line = FindLine(*second, toy, ItemKeys::MergeUnlockedItem, [](const MatchingGameUnlockableToyData& row) { return int(row.toyType); });
  if (line.empty()) return "no room has a '" + toy + "' with a template that a script can furnish";
  saved.push_back(line);
  return "";
}
