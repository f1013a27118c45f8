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
/// Whoever reads one that names pictures or templates includes engine/scene/authored.h. A header that loads one says
/// `extern template struct Table<RewardsData>;` and one .cpp defines it, or each user would compile the reading anew.
template <class Record>
struct Table : Record {
  static std::shared_ptr<const Table> LoadAsset(const std::string& path);
};
template <class Record> using TableAsset = Asset<Table<Record>>;

template <class Record>
std::shared_ptr<const Table<Record>> Table<Record>::LoadAsset(const std::string& path) {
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

/// Empty where there is no such table; one that is missing though named logs itself and stands in with its start values.
template <class Record>
TableAsset<Record> FindTable(const std::string& path) {
  return Files::Exists(Files::ContentPath("resources/" + path + ".json")) ? TableAsset<Record>(path) : TableAsset<Record>();
}

/// All tables of a folder, by name.
template <class Record>
std::vector<TableAsset<Record>> LoadTables(const std::string& folder) {
  std::vector<TableAsset<Record>> tables;
  const std::string full = Files::ContentPath("resources/" + folder);
  if (!Files::Exists(full)) return tables;
  for (const Files::Entry& file : Files::List(full))
    if (file.path.ends_with(".json")) tables.emplace_back(folder + "/" + file.path.substr(0, file.path.size() - 5));
  return tables;
}
