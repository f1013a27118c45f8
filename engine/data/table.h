#pragma once
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/data/asset.h"
#include "engine/data/describe.h"
#include "engine/data/files.h"

/// A table that ships with the game: a described record, read once from content/resources/PATH.json.
///
///     TableAsset<RewardsData> rewards("Rewards");     // or an authored value with that path
///     coins += rewards->dailyGiftCoins;
///
/// Whoever reads one that names pictures or templates includes engine/scene/authored.h.
template <class Record>
struct Table : Record {
  static std::shared_ptr<const Table> LoadAsset(const std::string& path) {
    auto table = std::make_shared<Table>();
    std::string file = Files::ContentPath("resources/" + path + ".json"), error;
    std::optional<std::string> text = Files::Read(file);
    Json json = text ? Json::Parse(*text, &error) : Json();
    if (text && error.empty()) {
      JsonReader reader;
      reader.unknownIsError = true;
      JsonForm<Record>::Read(json, *table, reader);
      error = std::move(reader.error);
    }
    if (!error.empty()) LogError(Text(file, ": ", error));
    return table;                        // with its start values for what is missing
  }
};
template <class Record> using TableAsset = Asset<Table<Record>>;
