#pragma once
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/data/asset.h"
#include "engine/data/describe.h"
#include "engine/data/files.h"

/// The files of all tables: content/resources/PATH.json.
class TableFiles {
 public:
  static std::string Of(const std::string& path);
  /// What it holds. Null, with the reason logged, when it can't be read.
  static Json Read(const std::string& path);
  static bool WasRead(const std::string& path);
  /// The paths of all in a folder, by name; none when there is no such folder.
  static std::vector<std::string> List(const std::string& folder);
};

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
  static bool Exists(const std::string& path) { return Files::Exists(TableFiles::Of(path)); }
};
template <class Record> using TableAsset = Asset<Table<Record>>;

template <class Record>
std::shared_ptr<const Table<Record>> Table<Record>::LoadAsset(const std::string& path) {
  auto table = std::make_shared<Table>();
  JsonReader reader;
  reader.unknownIsError = true;
  if (const Json json = TableFiles::Read(path); !json.IsNull()) JsonForm<Record>::Read(json, *table, reader);
  if (!reader.error.empty()) LogError(Text(TableFiles::Of(path), ": ", reader.error));
  return table;                        // with its start values for what is missing
}

/// Empty where there is no such table; one that is missing though named logs itself and stands in with its start values.
template <class Record>
TableAsset<Record> FindTable(const std::string& path) {
  return Table<Record>::Exists(path) ? TableAsset<Record>(path) : TableAsset<Record>();
}

/// All tables of a folder, by name.
template <class Record>
std::vector<TableAsset<Record>> LoadTables(const std::string& folder) {
  std::vector<TableAsset<Record>> tables;
  for (const std::string& path : TableFiles::List(folder)) tables.emplace_back(path);
  return tables;
}
