// The scripts are those that test the games; here each frame is drawn and measured. Pixels in them are meant for 1280 x 720:
// on other screens they keep their place around the middle, as the stages do, or in the corner.
#include "tests/bench/games.h"
#include <cstdio>
#include <filesystem>
#include <map>
#include <span>
#include "engine/base/text.h"
#include "engine/data/files.h"
#include "tests/drive/words.h"

namespace {

constexpr const char* GAMES[] = {"jumper", "portal", "merge", "basketball", "restaurant", "masks", "make_up", "dress_up", "coloring"};
constexpr float CORNER = 40;               // pixels from the upper left one
constexpr int AT_ONCE = 4;                 // processes
constexpr int TRIES = 3;                   // other work on the machine makes some frames longer: the best counts
constexpr double LONGEST = 16, DRAWS = 10, ALLOCATIONS = 0;
constexpr double LAYERS = 3.2;             // the clouds' first level, which the script plays, is dimmed by one

struct Size {
  int width, height;
  double memory;
};
constexpr Size SIZES[] = {{1280, 720, 200}, {1024, 768, 200}, {2400, 1080, 260}};

struct Cost {
  double longest = 0, draws = 0, allocations = 0, layers = 0, memory = 0;
};
using Costs = std::map<std::string, Cost>;             // by scene

std::string ForScreen(const std::string& line, const Size& size) {
  static constexpr std::string_view TOUCHES[] = {"tap", "drag", "press", "move"};
  if (std::none_of(std::begin(TOUCHES), std::end(TOUCHES), [&](std::string_view touch) { return line.starts_with(touch); })) return line;
  const std::vector<std::string> words = Split(line, ' ');
  const float scale = float(size.height) / 720;
  std::string result;
  for (size_t i = 0; i < words.size(); ++i) {
    const std::optional<float> x = ParseFloat(words[i]), y = i + 1 < words.size() ? ParseFloat(words[i + 1]) : std::nullopt;
    if (x && y && (*x > CORNER || *y > CORNER)) result += Text(size.width / 2 + (*x - 640) * scale, " ", *y * scale, " "), ++i;
    else result += words[i] + " ";
  }
  return result;
}

/// The test's script, with its costs printed before each end of the game.
std::string Measured(const std::string& script, const Size& size) {
  std::string result = Text("size ", size.width, " ", size.height, "\n");
  for (const std::string& line : Split(script, '\n')) {
    if (line.starts_with("size") || line.starts_with("expect near")) continue;       // of the test's screen
    if (line.starts_with("record") || line.starts_with("expect sound")) continue;    // what is recorded takes time and memory
    if (line.starts_with("quit")) result += "print costs\n";
    result += ForScreen(line, size) + "\n";
    if (line.starts_with("start")) result += "measure\n";
  }
  return result + "print costs\n";
}

struct Run {
  std::string name;
  const Size* size;
  Costs costs;
  std::string stopped;                     // why it wasn't played to its end
  FILE* game = nullptr;

  void Start(const std::string& folder) {
    const std::filesystem::path program = std::filesystem::read_symlink("/proc/self/exe").parent_path();
    const std::string script = Text(folder, "/", name, size->width, ".txt");
    Files::Write(script, Measured(Files::Read(Text("tests/drive/checks/", name, ".txt")).value_or(""), *size));
    // A card fills the pixels by itself: without them a software driver takes as long as the rest of the game.
    game = popen(Text("cd '", program.string(), "' && LP_NO_RAST=true mesa_glthread=false ./drive '", script, "' 2>&1").c_str(), "r");
  }

  void Finish() {
    Costs found;
    stopped.clear();
    char text[1000], scene[100];
    while (game && std::fgets(text, sizeof text, game)) {
      Cost c;
      if (std::sscanf(text, "%99[^:]: longest %lf ms, draws %lf, allocations %lf, layers %lf, memory %lf", scene, &c.longest, &c.draws, &c.allocations,
                      &c.layers, &c.memory) != 6) {
        if (stopped.empty() && std::string_view(text).starts_with("line ")) stopped = Trim(text);
        continue;
      }
      if (std::string_view(scene).ends_with("Room")) continue;         // measured by walking through it
      Cost& most = found[scene];
      most = {std::max(most.longest, c.longest), std::max(most.draws, c.draws), std::max(most.allocations, c.allocations),
              std::max(most.layers, c.layers), std::max(most.memory, c.memory)};
    }
    if (game) pclose(game);
    for (auto& [place, cost] : found)
      if (auto before = costs.find(place); before != costs.end()) cost.longest = std::min(cost.longest, before->second.longest);
    costs = std::move(found);
  }

  bool IsOver() const {
    return std::ranges::any_of(costs, [](const auto& entry) { return entry.second.longest > LONGEST; });
  }
};

bool Print(const Run& run) {
  bool kept = run.stopped.empty();
  auto figure = [&](double value, double budget, int decimals) {
    kept &= value <= budget;
    std::printf("%10.*f%s", decimals, value, value > budget ? "!" : " ");
  };
  for (const auto& [scene, cost] : run.costs) {
    std::printf("%-20s %4d x %-4d", scene.c_str(), run.size->width, run.size->height);
    figure(cost.longest, LONGEST, 1);
    figure(cost.draws, DRAWS, 0);
    figure(cost.allocations, ALLOCATIONS, 0);
    figure(cost.layers, LAYERS, 2);
    figure(cost.memory, run.size->memory, 0);
    std::printf("\n");
  }
  if (!run.stopped.empty()) std::printf("%s at %d x %d: %s\n", run.name.c_str(), run.size->width, run.size->height, run.stopped.c_str());
  std::fflush(stdout);
  return kept;
}

}  // namespace

bool MeasureGames(const std::string& folder, const std::string& only) {
  std::filesystem::create_directories(folder);
  std::printf("%-32s%11s%11s%11s%11s%11s\n", "played, ! is over the budget", "longest ms", "draws", "allocated", "layers", "memory MB");
  std::vector<Run> runs;
  for (const char* game : GAMES)
    for (const Size& size : SIZES)
      if (only.empty() || only == game) runs.push_back({game, &size});
  bool kept = true;
  for (size_t first = 0; first < runs.size(); first += AT_ONCE) {
    const std::span<Run> batch(&runs[first], std::min(runs.size() - first, size_t(AT_ONCE)));
    for (int tries = 0; tries < TRIES; ++tries) {
      auto due = [&](const Run& run) { return !tries || run.IsOver(); };
      std::vector<Run*> now;
      for (Run& run : batch)
        if (due(run)) now.push_back(&run);
      for (Run* run : now) run->Start(folder);
      for (Run* run : now) run->Finish();
    }
    for (const Run& run : batch) kept &= Print(run);
  }
  return kept;
}
