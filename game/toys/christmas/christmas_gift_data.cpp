/*
 * Turns a folder of gift files into a list of gifts sorted by day. The "class" entry picks the
 * struct, JsonForm fills its fields, and an error string travels back beside the gift: only if it
 * is empty does the gift enter the list.
 */
#include "game/toys/christmas/christmas_gift_data.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/data/table.h"
#include "engine/scene/authored.h"
#include "game/creatures/skins/cloth_skins_cache_manager.h"

namespace {

template <class Gift>
ChristmasGift Read(const Json& json, std::string& error) {
  auto gift = std::make_shared<Gift>();
  JsonReader reader;
  // A misspelt field makes the file fail instead of being passed over. The gift is returned even
  // then, partly filled, so callers must look at `error` and not at the pointer.
  reader.unknownIsError = true;
  JsonForm<Gift>::Read(json, *gift, reader);
  error = std::move(reader.error);
  return gift;
}

ChristmasGift ReadGift(Json json, std::string& error) {
  const std::string kind = json["class"].Text();
  // No gift struct has a field of this name, so left in it would count as unknown and fail every
  // file. The parameter is a copy; the caller's Json keeps it.
  json.MakeObject().Remove("class");
  if (kind == "ChristmasCoinsGiftData") return Read<ChristmasCoinsGiftData>(json, error);
  if (kind == "ChristmasClothGiftData") return Read<ChristmasClothGiftData>(json, error);
  if (kind == "ChristmasDecorationGiftData") return Read<ChristmasDecorationGiftData>(json, error);
  if (kind == "ChristmasEggGiftData") return Read<ChristmasEggGiftData>(json, error);
  error = "there is no gift of the class '" + kind + "'";
  return nullptr;
}

}  // namespace

Template ChristmasDecorationGiftData::InRoom() const { return Template("ChristmasGifts/Prefabs/" + prefabName); }
Template ChristmasDecorationGiftData::OnTree() const { return Template("ChristmasGifts/Prefabs/TreeDecor/" + prefabName); }

void ChristmasDecorationGiftData::CheckNames(const NameFault& fault) const {
  // A tree decoration is looked up only among the tree's templates, since having one for the room
  // as well is optional.
  if (!(isTreeDecoration ? OnTree() : InRoom()).Exists()) fault("prefabName", "there is no template of that name");
}

void ChristmasClothGiftData::CheckNames(const NameFault& fault) const {
  if (!ClothSkinsCacheManager::Instance().LoadItem(clothType, clothName)) fault("clothName", "there are no such clothes");
}

ChristmasGifts LoadChristmasGifts(const std::string& folder) {
  ChristmasGifts gifts;
  for (const std::string& path : TableFiles::List(folder)) {
    const Json json = TableFiles::Read(path);
    if (json.IsNull()) continue;
    std::string error;
    const ChristmasGift gift = ReadGift(json, error);
    if (error.empty()) gifts.push_back(gift);
    else LogError(Text(TableFiles::Of(path), ": ", error));
  }
  // Stable, so gifts of the same day keep the order in which their files were listed.
  std::stable_sort(gifts.begin(), gifts.end(), [](const ChristmasGift& a, const ChristmasGift& b) { return a->dayIndex < b->dayIndex; });
  return gifts;
}
