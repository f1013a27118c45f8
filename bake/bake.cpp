/*
 * Bakes the content folder into the output folder and redoes only what has changed. Each output
 * gets a mark made from its inputs; the record is told of it through Keep, and IsFresh decides
 * whether the work can be skipped. Bake reads the settings, BakeArt makes places.json, the atlases
 * and their index, and CopyRest brings over the other files. Faults in drawings and JSON are
 * gathered in the result while the work goes on, but a failed write throws, and Finish is then not
 * reached.
 */
#include "bake/bake.h"
#include <cstring>
#include <fstream>
#include <map>
#include <optional>
#include "bake/art_text.h"
#include "bake/atlas.h"
#include "bake/creatures/expand.h"
#include "bake/drawing.h"
#include "bake/parallel.h"
#include "bake/read_file.h"
#include "bake/record.h"
#include "bake/settings.h"
#include "engine/data/files.h"
#include "engine/data/json.h"
#include "engine/render/atlas_file.h"

namespace fs = std::filesystem;

namespace {

// An empty fault means that all is well so far. Once it is set, Render gives the drawing a
// StandInPicture, so its atlas can still be built.
struct Drawing {
  std::string path;      // "toys/ball"
  std::string source;    // the file to name when something is wrong with it
  std::string svg = {};
  float scale = 1;
  std::vector<BakedPicture> pictures = {};
  std::string fault = {};
};

// The pointers lead into the map of drawings in BakeArt, whose entries stay where they are as long
// as the map lives.
struct StaleAtlas {
  std::string name;
  std::vector<Drawing*> drawings;
  bool written = false;
};

/// All drawings, by path. One that lies there as a file takes the place of one made from templates.
std::map<std::string, Drawing> ListDrawings(const fs::path& art, std::vector<std::string>& faults) {
  std::map<std::string, Drawing> drawings;
  if (fs::exists(art / "creatures/creatures.txt")) {
    // A failure in the templates costs the drawings made from them, but not those that lie there
    // as files.
    try {
      for (auto& [path, svg] : ExpandCreatures(art / "creatures"))
        drawings[path] = {.path = path, .source = (art / "creatures").string() + " (" + path + ")", .svg = std::move(svg)};
    } catch (const std::exception& failure) {
      faults.push_back(failure.what());
    }
  }
  const ArtValues palette = ReadPalette(art);
  for (const auto& entry : fs::recursive_directory_iterator(art)) {
    if (entry.path().extension() != ".svg") continue;
    // art/toys/ball.svg becomes "toys/ball", the key by which settings and atlases know it.
    std::string path = fs::path(entry.path()).replace_extension().lexically_relative(art).string();
    Drawing& drawing = drawings[path] = {.path = path, .source = entry.path().string()};
    try {
      drawing.svg = ExpandDrawing(palette, path, ReadFile(entry.path()));
    } catch (const ContentFault& fault) {
      // The fault's text begins with a colon and the line, so this reads as path:12: and what is
      // wrong.
      drawing.fault = drawing.source + fault.what();
    }
  }
  return drawings;
}

BakeSettings ReadSettings(const fs::path& file, std::vector<std::string>& faults) {
  if (!fs::exists(file)) return {};
  try {
    return BakeSettings::Read(ReadFile(file));
  } catch (const ContentFault& fault) {
    faults.push_back(file.string() + fault.what());
    return {};
  }
}

// The order counts, and callers pass drawings sorted by path. The SVG is hashed after expansion,
// so a changed palette touches only the atlases whose drawings use the changed value.
std::string MarkOf(const std::vector<const Drawing*>& drawings) {
  size_t hash = 0;
  for (const Drawing* drawing : drawings)
    for (size_t part : {std::hash<std::string>()(drawing->path), std::hash<std::string>()(drawing->svg), std::hash<float>()(drawing->scale)})
      hash = (hash ^ part) * 0x9e3779b97f4a7c15ull + (hash >> 29);
  return std::to_string(hash);
}

// Runs for many drawings at once, so it writes to nothing but its own drawing; BakeArt collects
// the faults afterwards.
void Render(Drawing& drawing) {
  try {
    if (!drawing.fault.empty()) {
      drawing.pictures = {StandInPicture(drawing.path)};
      return;
    }
    drawing.pictures = BakeDrawing(drawing.path, drawing.svg, drawing.scale);
  } catch (const ContentFault& fault) {
    drawing.fault = drawing.source + fault.what();
    drawing.pictures = {StandInPicture(drawing.path)};
  }
}

std::string AtlasFile(const std::string& name) { return "atlas/" + name + ".atlas"; }

/// Only the end of the file: the pixels before it are a thousand times as much.
std::optional<AtlasTable> ReadTable(const fs::path& file) {
  std::ifstream in(file, std::ios::binary);
  uint32_t length = 0;
  std::string table(8, '\0');              // behind the table: its length, and a mark
  if (!in.seekg(-8, std::ios::end) || !in.read(table.data(), 8)) return std::nullopt;
  std::memcpy(&length, table.data(), 4);
  // After the last 8 bytes are read, tellg is the size of the file. A length greater than what
  // lies before them cannot be true, and is turned away before memory is taken for it.
  if (length > uint64_t(in.tellg()) - 8) return std::nullopt;
  // For a table of 1000 bytes the last 1008 are read, as Decode gets the ending too.
  table.resize(length + 8);
  if (!in.seekg(-int64_t(table.size()), std::ios::end) || !in.read(table.data(), int64_t(table.size()))) return std::nullopt;
  return AtlasTable::Decode(table);
}

// Takes the pictures out of the drawings, so they have to be rendered before, and are gone after.
// Failure is returned, and BakeArt throws once all atlases are through.
bool WriteAtlas(const StaleAtlas& atlas, const BakeFolders& folders) {
  std::vector<BakedPicture> pictures;
  for (Drawing* drawing : atlas.drawings)
    for (BakedPicture& picture : drawing->pictures) pictures.push_back(std::move(picture));
  AtlasPages pages(std::move(pictures));
  if (!folders.pages.empty()) pages.WritePngs((folders.pages / atlas.name).string());
  return Files::Write((folders.output / AtlasFile(atlas.name)).string(), pages.ToFile(atlas.name));
}

/// places.json: what drawings mark for the game, by drawing and name.
void BakePlaces(const std::map<std::string, Drawing>& drawings, const BakeFolders& folders, BakeRecord& record) {
  const char* file = "places.json";
  // Only drawings with such marks count, so a change to any other leaves places.json as it is.
  std::vector<const Drawing*> marked;
  for (const auto& [path, drawing] : drawings)
    if (drawing.svg.find("data-pivot") != std::string::npos || drawing.svg.find("<place ") != std::string::npos) marked.push_back(&drawing);
  const std::string mark = MarkOf(marked);
  record.Keep(file, mark);
  if (record.IsFresh(file, mark)) return;
  record.Unsettle();
  Json places;
  for (const Drawing* drawing : marked) {
    try {
      places.Set(drawing->path, PlacesOf(drawing->svg));
    } catch (const ContentFault&) {}                 // named when it is rendered
  }
  if (!Files::Write((folders.output / file).string(), places.ToText(true))) throw std::runtime_error("could not write places.json");
}

void BakeArt(const BakeFolders& folders, const BakeSettings& settings, BakeRecord& record, BakeResult& result) {
  fs::path art = folders.content / "art";
  if (!fs::exists(art)) return;
  std::map<std::string, Drawing> drawings = ListDrawings(art, result.faults);

  BakePlaces(drawings, folders, record);

  std::map<std::string, std::vector<Drawing*>> atlases;
  for (auto& [path, drawing] : drawings) {
    auto rule = settings.For(path);
    // Has to come before MarkOf, which hashes the scale: a new scale in the settings then makes
    // the atlas stale.
    drawing.scale = rule.scale;
    atlases[rule.atlas].push_back(&drawing);
  }
  std::vector<StaleAtlas> stale;
  std::vector<Drawing*> work;
  std::string marks;
  for (const auto& [name, members] : atlases) {
    std::string file = AtlasFile(name), mark = MarkOf({members.begin(), members.end()});
    record.Keep(file, mark);
    marks += file + mark;
    if (record.IsFresh(file, mark)) continue;
    stale.push_back({name, members});
    work.insert(work.end(), members.begin(), members.end());
  }
  // The index has a mark of its own, over all atlases. When one disappears, none of the others
  // need be stale, yet its pictures have to leave the index.
  std::string mark = std::to_string(std::hash<std::string>()(marks));
  record.Keep("atlas/index", mark);
  if (stale.empty() && record.IsFresh("atlas/index", mark)) return;

  record.Unsettle();
  // All drawings are rendered before the first atlas is written. Each belongs to one atlas, so no
  // two threads share one.
  ForAll(work.size(), [&](size_t i) { Render(*work[i]); });
  ForAll(stale.size(), [&](size_t i) { stale[i].written = WriteAtlas(stale[i], folders); });
  for (const StaleAtlas& atlas : stale) {
    if (!atlas.written) throw std::runtime_error("could not write " + AtlasFile(atlas.name));
    for (const Drawing* drawing : atlas.drawings) {
      if (drawing->fault.empty()) continue;
      result.faults.push_back(drawing->fault);
      // Replaces the mark kept above. No real mark is empty, so the next run bakes this atlas
      // again and names the fault again, even if nothing has changed.
      record.Keep(AtlasFile(atlas.name), "");
    }
  }
  // Read back from the files, because fresh atlases were not laid out in this run. One whose table
  // cannot be read adds nothing.
  AtlasTable index;
  for (const auto& [name, members] : atlases)
    if (auto table = ReadTable(folders.output / AtlasFile(name))) index.Add(*table);
  std::sort(index.pictures.begin(), index.pictures.end(), [](const AtlasPicture& a, const AtlasPicture& b) { return a.path < b.path; });
  if (!Files::Write((folders.output / "atlas/index").string(), index.Encode())) throw std::runtime_error("could not write atlas/index");
  result.atlases = int(stale.size());
}

void CopyRest(const BakeFolders& folders, BakeRecord& record, BakeResult& result) {
  // The iterator is held by hand, since only it can be told not to enter a folder.
  for (auto entry = fs::recursive_directory_iterator(folders.content); entry != fs::recursive_directory_iterator(); ++entry) {
    std::string file = entry->path().lexically_relative(folders.content).string();
    if (entry->is_directory()) {
      // Compared with the whole relative path, so only these two at the top are left out; a folder
      // toys/art would be copied.
      if (file == "art" || file == "sounds") entry.disable_recursion_pending();
      continue;
    }
    // Size and time stand for the content, so an unchanged file need not be opened.
    std::string mark = std::to_string(entry->file_size()) + "-" + std::to_string(entry->last_write_time().time_since_epoch().count());
    record.Keep(file, mark);
    if (record.IsFresh(file, mark)) continue;

    record.Unsettle();
    std::string text = ReadFile(entry->path()), error;
    if (entry->path().extension() == ".json") Json::Parse(text, &error);
    // A damaged JSON file is copied all the same. Its empty mark brings it back in the next run,
    // until it parses.
    if (!error.empty()) {
      result.faults.push_back(entry->path().string() + ": " + error);
      record.Keep(file, "");
    }
    if (!Files::Write((folders.output / file).string(), text)) throw std::runtime_error("could not write " + file);
    ++result.files;
  }
}

}  // namespace

BakeResult Bake(const BakeFolders& folders) {
  BakeResult result;
  const BakeSettings settings = ReadSettings(folders.content / "art/bake.txt", result.faults);
  if (!result.faults.empty()) return result;             // by other scales all drawings would be baked anew
  BakeRecord record(folders.output);
  BakeArt(folders, settings, record, result);
  CopyRest(folders, record, result);
  record.Finish();
  return result;
}
