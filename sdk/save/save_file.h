#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

/// Keys with their texts, in the order in which they were first set.
class SavedPairs {
 public:
  struct Pair {
    std::string key, value;
    mutable std::string written;             // as it stands in the file, made when first needed: most values stay as they are
  };
  const std::string* Find(const std::string& key) const;
  void Set(const std::string& key, std::string value);
  bool Remove(const std::string& key);
  void Clear();
  bool IsEmpty() const { return pairs.empty(); }
  const std::vector<Pair>& All() const { return pairs; }

  bool isWhole = true;                       // false: read from a file that isn't as it was written
  int64_t time = 0;                          // of that file, as long as nobody edits it; 0 where it tells none

 private:
  std::vector<Pair> pairs;
  std::unordered_map<std::string, size_t> places;
};

/// The text of a save file. Older versions of the game and its tools read it too, so its layout is fixed to the byte:
/// tabs, line feeds, and blanks at the end up to 100,000 characters.
class SaveFile {
 public:
  /// Without the last pair and the padding, which `Seal` and `Pad` add on the worker.
  static std::string Write(const SavedPairs& pairs);
  /// The last pair, "save_check", is a digest of all before it, then the time that the file is to get: a damaged file still
  /// has it, an edited one doesn't. Saves of older versions have no such pair.
  static void Seal(std::string& text, int64_t time);
  static void Pad(std::string& text);
  /// Nothing when it can't be read; `error` says where. It also says when the pairs aren't whole.
  static std::optional<SavedPairs> Read(std::string_view text, std::string& error);

  static constexpr size_t PADDED_LENGTH = 100000;
};
