/*
 * Composes SVG texts out of named values. For each creature listed, the values shared by all come
 * first, then those of the kind of drawing, then the animal's and the fruit's; a later file
 * replaces values of the same name. The value "drawing" is then expanded until no name is left in
 * it.
 */
#include "bake/creatures/expand.h"
#include <algorithm>
#include <sstream>
#include <stdexcept>
#include <utility>
#include <vector>
#include "bake/read_file.h"

// The files are lists of values: "@name" begins one, which runs to the next such line or to an empty one. What stands
// outside a value is a comment.

namespace {

constexpr int MAX_DEPTH = 32;

// Appends to `result` the text before each name, then that name's value, expanded one level
// deeper. With x = "1{{y}}" and y = "2", "a{{x}}b" becomes "a12b".
void Expand(const ArtValues& values, std::string_view text, int depth, std::string& result) {
  for (size_t open; (open = text.find("{{")) != text.npos;) {
    size_t close = text.find("}}", open);
    if (close == text.npos) throw std::runtime_error("an open {{");
    std::string_view name = text.substr(open + 2, close - open - 2);
    auto found = values.find(name);
    if (found == values.end()) throw std::runtime_error("no value named " + std::string(name));
    // Only the depth reveals a circle, so honest nesting beyond this limit is refused as well.
    if (depth > MAX_DEPTH) throw std::runtime_error("the value " + std::string(name) + " contains itself");
    result += text.substr(0, open);
    Expand(values, found->second, depth + 1, result);
    text.remove_prefix(close + 2);
  }
  result += text;
}

}  // namespace

void ReadArtValues(std::string_view text, ArtValues& values) {
  // Points into the map, whose elements stay where they are when others are added.
  std::string* value = nullptr;
  while (!text.empty()) {
    size_t end = std::min(text.find('\n'), text.size());
    std::string_view line = text.substr(0, end);
    text.remove_prefix(std::min(end + 1, text.size()));
    if (!line.empty() && line.back() == '\r') line.remove_suffix(1);
    if (line.starts_with('@')) {
      // The value begins after the first blank: "@ear <path/>" sets ear to "<path/>". With "@ear"
      // alone it starts empty, and the lines that follow fill it.
      size_t blank = std::min(line.find(' '), line.size());
      value = &values[std::string(line.substr(1, blank - 1))];
      *value = line.substr(std::min(blank + 1, line.size()));
    } else if (line.empty()) {
      value = nullptr;
    } else if (value) {
      // No line break goes before the first line of a value that began empty.
      if (!value->empty()) *value += '\n';
      *value += line;
    }
  }
}

std::string ExpandArt(const ArtValues& values, std::string_view text) {
  std::string result;
  Expand(values, text, 0, result);
  return result;
}

std::map<std::string, std::string> ExpandCreatures(const std::filesystem::path& folder) {
  ArtValues shared;
  for (const char* file : {"creature.txt", "face.txt"}) ReadArtValues(ReadFile(folder / file), shared);

  // What is drawn of a creature besides itself brings a drawing of its own.
  std::vector<std::pair<std::string, ArtValues>> kinds{{"creatures/", shared}};
  // Each kind starts from a copy of the shared values, which its own file then overrides;
  // "egg.txt" serves the path "eggs/".
  for (const char* kind : {"egg", "newborn", "icon", "figure", "sticker", "feeling"})
    ReadArtValues(ReadFile(folder / (std::string(kind) + ".txt")), kinds.emplace_back(std::string(kind) + "s/", shared).second);

  std::map<std::string, std::string> drawings;
  const std::filesystem::path list = folder / "creatures.txt";
  std::istringstream lines(ReadFile(list));
  int number = 0;
  for (std::string line, name, animal, fruit; std::getline(lines, line);) {
    // Counted before any line is skipped, so that a fault names the true line of the list.
    ++number;
    // Lines with fewer than three words are passed over; words after the third are ignored.
    if (!(std::istringstream(line) >> name >> animal >> fruit)) continue;
    try {
      const std::string animalText = ReadFile(folder / "animals" / (animal + ".txt")), fruitText = ReadFile(folder / "fruits" / (fruit + ".txt"));
      for (const auto& [path, common] : kinds) {
        ArtValues values = common;
        ReadArtValues(animalText, values);
        ReadArtValues(fruitText, values);
        drawings[path + name] = ExpandArt(values, "{{drawing}}");
      }
    } catch (const std::runtime_error& fault) {
      throw std::runtime_error(list.string() + ":" + std::to_string(number) + ": " + name + ": " + fault.what());
    }
  }
  return drawings;
}
