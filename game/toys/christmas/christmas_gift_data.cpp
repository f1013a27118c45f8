#include "game/toys/christmas/christmas_gift_data.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/data/files.h"
#include "engine/scene/authored.h"

namespace {

template <class Gift>
ChristmasGift Read(const Json& json, std::string& error) {
  auto gift = std::make_shared<Gift>();
  JsonReader reader;
  reader.unknownIsError = true;
  JsonForm<Gift>::Read(json, *gift, reader);
  error = std::move(reader.error);
  return gift;
}

ChristmasGift ReadGift(Json json, std::string& error) {
  const std::string kind = json["class"].Text();
  json.MakeObject().Remove("class");
  if (kind == "ChristmasCoinsGiftData") return Read<ChristmasCoinsGiftData>(json, error);
  if (kind == "ChristmasClothGiftData") return Read<ChristmasClothGiftData>(json, error);
  if (kind == "ChristmasDecorationGiftData") return Read<ChristmasDecorationGiftData>(json, error);
  if (kind == "ChristmasEggGiftData") return Read<ChristmasEggGiftData>(json, error);
  error = "there is no gift of the class '" + kind + "'";
  return nullptr;
}

}  // namespace

ChristmasGifts LoadChristmasGifts(const std::string& folder) {
  ChristmasGifts gifts;
  const std::string full = Files::ContentPath("resources/" + folder);
  if (!Files::Exists(full)) return gifts;
  for (const Files::Entry& file : Files::List(full)) {
    if (!file.path.ends_with(".json")) continue;
    std::string error;
    const Json json = Json::Parse(Files::Read(full + "/" + file.path).value_or(""), &error);
    const ChristmasGift gift = error.empty() ? ReadGift(json, error) : nullptr;
    if (error.empty()) gifts.push_back(gift);
    else LogError(Text(full, "/", file.path, ": ", error));
  }
  std::stable_sort(gifts.begin(), gifts.end(), [](const ChristmasGift& a, const ChristmasGift& b) { return a->dayIndex < b->dayIndex; });
  return gifts;
}
