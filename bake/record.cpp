/*
 * Keeps a list of output files, each with a mark of its sources, so that unchanged ones can be
 * skipped. `last` is the list as read, `made` grows through Keep. Unsettle belongs before the
 * first write, Finish at the end.
 */
#include "bake/record.h"
#include <fstream>
#include <utility>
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
  // A "-" stands for an empty mark, which couldn't be read back as a word. The rest of the line is
  // the name, blanks included.
  std::string mark, file;
  while (list >> mark && list.get() && std::getline(list, file)) last[file] = mark == "-" ? "" : mark;
  made["baked.txt"] = Baker();
}

bool BakeRecord::IsFresh(const std::string& file, const std::string& mark) const {
  auto found = last.find(file), baker = last.find("baked.txt");
  return found != last.end() && !mark.empty() && found->second == mark && baker->second == made.at("baked.txt") &&
         std::filesystem::exists(output / file);
}

void BakeRecord::Write(const std::map<std::string, std::string>& files) const {
  std::string list;
  for (const auto& [file, mark] : files) list += (mark.empty() ? "-" : mark) + " " + file + "\n";
  Files::Write((output / "baked.txt").string(), list);
}

void BakeRecord::Unsettle() {
  // Only the first call does anything.
  if (!std::exchange(isSettled, false)) return;
  std::map<std::string, std::string> unsure = last;
  for (auto& [file, mark] : unsure) mark.clear();
  Write(unsure);
}

void BakeRecord::Finish() const {
  // After Unsettle the list on the disk has lost its marks, so it must be written even if nothing
  // differs.
  if (isSettled && made == last) return;
  for (const auto& [file, mark] : last)
    if (!made.contains(file)) Files::Remove((output / file).string());
  Write(made);
}
