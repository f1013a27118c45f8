#pragma once
#include <filesystem>
#include <map>
#include <string>

/// What the last run made, and out of what: "atlas/toys.atlas" → a mark of its sources. It lies in the output folder.
class BakeRecord {
 public:
  explicit BakeRecord(const std::filesystem::path& output);

  /// Whether `file` stands as it was made from the same sources.
  bool IsFresh(const std::string& file, const std::string& mark) const;
  /// Keeps `file` at the end. With an empty mark it is made again the next time.
  void Keep(const std::string& file, const std::string& mark) { made[file] = mark; }
  /// To be called before anything is written: after a run that is cut short, no file counts as fresh, and all are still known.
  void Unsettle();
  /// Removes what the last run made and this one didn't keep, and writes the new list where it changed.
  void Finish() const;

 private:
  void Write(const std::map<std::string, std::string>& files) const;

  std::filesystem::path output;
  bool isSettled = true;                           // the list on the disk tells what lies beside it
  std::map<std::string, std::string> last, made;   // "baked.txt" itself stands for the baker
};
