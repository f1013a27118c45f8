#include "bake/record.h"
#include <fstream>
#include "engine/data/files.h"

namespace {

/// The baker's own build: another one may bake differently.
std::string Baker() {
  std::error_code none;
  return std::to_string(std::filesystem::last_write_time("/proc/self/exe", none).time_since_epoch().count());
}

}  // namespace

BakeRecord::BakeRecord(const std::filesystem::path& output) : output(output) {
  std::ifstream list(output / "baked.txt");
  std::string mark, file;
  while (list >> mark && list.get() && std::getline(list, file)) last[file] = mark == "-" ? "" : mark;
  made["baked.txt"] = Baker();
}

bool BakeRecord::IsFresh(const std::string& file, const std::string& mark) const {
  auto found = last.find(file), baker = last.find("baked.txt");
  return found != last.end() && !mark.empty() && found->second == mark && baker->second == made.at("baked.txt") &&
         std::filesystem::exists(output / file);
}

void BakeRecord::Unsettle() const {
  std::error_code none;
  std::filesystem::remove(output / "baked.txt", none);
}

void BakeRecord::Finish() const {
  if (made == last && std::filesystem::exists(output / "baked.txt")) return;
  for (const auto& [file, mark] : last)
    if (!made.contains(file)) Files::Remove((output / file).string());
  std::string list;
  for (const auto& [file, mark] : made) list += (mark.empty() ? "-" : mark) + " " + file + "\n";
  Files::Write((output / "baked.txt").string(), list);
}
