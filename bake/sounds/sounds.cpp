/*
 * Gathers one Job for each file to be made, keyed by its path, then makes those whose mark the
 * BakeRecord doesn't know yet. Effects, music and recordings are read in this order, so a
 * recording takes the place of what would be synthesized. Rendering happens inside the jobs, on
 * several threads; the record and the result are touched only before and after, on the calling
 * thread.
 */
#include "bake/sounds/sounds.h"
#include <algorithm>
#include <functional>
#include <map>
#include <sstream>
#include "bake/parallel.h"
#include "bake/read_file.h"
#include "bake/record.h"
#include "bake/sounds/effect.h"
#include "bake/sounds/sound_file.h"
#include "bake/sounds/tune.h"
#include "engine/base/text.h"
#include "engine/data/files.h"

namespace fs = std::filesystem;

namespace {
struct Job {
  std::string source;                  // "effects/ui.txt:12", to name it when something is wrong
  std::string mark;                    // of all that it is made from
  // Runs later and on another thread, so it holds copies of what it needs.
  std::function<std::string()> make = {};   // the file's bytes
  std::string fault = {};
};
using Jobs = std::map<std::string, Job>;   // by the file below resources/

// Covers the text alone: a change to the code that renders it leaves the mark as it was.
std::string MarkOf(std::string_view text) { return std::to_string(std::hash<std::string_view>()(text)); }

// The number is that of the line where the effect starts, whatever the lines after it add.
struct Line { std::string name, options, layers; int number = 0; };

// "Name options : layers" is an effect, which goes on in indented lines.
std::vector<Line> ReadEffects(const fs::path& file, std::vector<std::string>& faults) {
  std::vector<Line> effects;
  std::istringstream lines(ReadFile(file));
  int number = 0;
  for (std::string line; std::getline(lines, line);) {
    ++number;
    std::string text(Trim(line));
    if (text.empty() || text[0] == '#') continue;
    size_t colon = text.find(" :");
    // Looks at the untrimmed line, as the indent is what tells a continuation from a new effect.
    if (std::isspace(uint8_t(line[0])) && !effects.empty()) effects.back().layers += " " + text;
    else if (colon == std::string::npos) faults.push_back(file.string() + ":" + std::to_string(number) + ": an effect is written 'name : layers'");
    else {
      std::string head = text.substr(0, colon);
      size_t end = std::min(head.find(' '), head.size());
      // "Step loud : a b" gives the name "Step", the options " loud" and the layers " a b".
      // Without options the middle one is empty.
      effects.push_back({head.substr(0, end), head.substr(end), text.substr(colon + 2), number});
    }
  }
  return effects;
}

using Clips = std::map<std::string, std::map<std::string, std::vector<std::string>>>;     // of each folder's effects

// The maps are sorted, so the same clips give the same text and with it the same mark.
std::string ClipList(const Clips& clips) {
  std::string text = "{\"groups\": {";
  for (const auto& [folder, effects] : clips) {
    text += (text.back() == '{' ? "\n" : ",\n") + ("\"" + folder + "\": {");
    const char* between = "\n";
    for (const auto& [name, paths] : effects) {
      text += between + ("  \"" + name + "\": [");
      for (const std::string& path : paths) text += (&path == &paths[0] ? "\"" : ", \"") + path + "\"";
      text += "]";
      between = ",\n";
    }
    text += "}";
  }
  return text + "\n}}\n";
}

// A fault costs only its own effect; the lines after it are still read.
void AddEffects(const fs::path& file, Clips& clips, Jobs& jobs, std::vector<std::string>& faults) {
  const std::string folder = file.stem().string();
  for (const Line& line : ReadEffects(file, faults)) {
    std::string source = file.string() + ":" + std::to_string(line.number);
    try {
      Effect effect = Effect::Read(line.name, line.options, line.layers);
      // After Effect::Read, so that an effect with a fault doesn't get into the list. Of two with
      // the same name the first stays.
      if (!clips[folder].try_emplace(line.name).second) throw std::invalid_argument("a second '" + line.name + "'");
      for (int i = 0; i < effect.Variants(); ++i) {
        // One variant makes "sounds/ui/Click", three make "sounds/ui/Click_1" to
        // "sounds/ui/Click_3".
        std::string path = "sounds/" + folder + "/" + line.name + (effect.Variants() > 1 ? "_" + std::to_string(i + 1) : "");
        clips[folder][line.name].push_back(path);
        jobs[path + ".wav"] = {source, MarkOf(line.name + line.options + ":" + line.layers), [=] { return EncodeWave(effect.Render(i)); }};
      }
    } catch (const std::exception& failure) {
      faults.push_back(source + ": " + failure.what());
    }
  }
}
}  // namespace

SoundBake BakeSounds(const fs::path& sounds, const fs::path& output) {
  SoundBake result;
  Jobs jobs;
  Clips clips;
  for (const std::string_view folder : {"effects", "music", "recorded"}) {
    if (!fs::exists(sounds / folder)) continue;
    for (const auto& entry : fs::recursive_directory_iterator(sounds / folder)) {
      fs::path file = entry.path(), below = file.lexically_relative(sounds / folder), ending = file.extension();
      if (file.filename() == "README.txt") continue;
      if (ending == ".txt" && folder == "effects") {
        AddEffects(file, clips, jobs, result.faults);
      } else if (ending == ".txt" && folder == "music") {
        std::string text = ReadFile(file);
        // The tune is parsed only within the job, so its faults turn up there and an unchanged one
        // isn't parsed at all.
        jobs["Audio/Music/" + fs::path(below).replace_extension(".ogg").string()] = {
          file.string(), MarkOf(text), [=] { return EncodeMusic(Tune::Read(text).Render()); }};
      } else if (ending == ".wav" || ending == ".ogg") {
        // Both endings go, or a recorded .ogg would lie beside the .wav made for the same clip.
        for (const char* made : {".wav", ".ogg"}) jobs.erase(fs::path(below).replace_extension(made).string());
        std::string text = ReadFile(file);
        jobs[below.string()] = {file.string(), MarkOf(text), [=] { return text; }};
      }
    }
  }

  // The clips are listed without an ending, so a recording of the other kind leaves the list true.
  std::string list = ClipList(clips);
  jobs["sounds/clips.json"] = {(sounds / "effects").string(), MarkOf(list), [=] { return list; }};

  fs::path resources = output / "resources";
  Files::MakeFolder(resources.string());
  BakeRecord record(resources);
  // Pointers into the map stay good, because nothing is added to it or erased from here on.
  std::vector<std::pair<const std::string, Job>*> stale;
  for (auto& job : jobs)
    if (record.IsFresh(job.first, job.second.mark)) record.Keep(job.first, job.second.mark);
    else stale.push_back(&job);
  if (!stale.empty()) record.Unsettle();
  // The longest first, or the last core works alone at the end.
  std::stable_partition(stale.begin(), stale.end(), [](const auto* job) { return job->first.ends_with(".ogg"); });
  ForAll(stale.size(), [&](size_t i) {
    // Each call touches only its own job, so no lock is needed.
    auto& [file, job] = *stale[i];
    try {
      if (!Files::Write((resources / file).string(), job.make())) job.fault = ": can't write " + (resources / file).string();
    } catch (const std::exception& failure) {
      // A tune begins what it says with the line.
      job.fault = (file.ends_with(".ogg") ? ":" : ": ") + std::string(failure.what());
    }
  });
  for (const auto* job : stale) {
    if (job->second.fault.empty()) {
      // A job that failed isn't kept in the record, and its fault is reported instead.
      record.Keep(job->first, job->second.mark);
      ++result.written;
    } else {
      // For a tune "song.txt" and ":12: no such note" join into one place to look; an effect's
      // source has its line already.
      result.faults.push_back(job->second.source + job->second.fault);
    }
  }
  record.Finish();
  return result;
}
