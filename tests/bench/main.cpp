#include <malloc.h>
#include <time.h>
#include <unistd.h>
#include <filesystem>
#include <optional>
#include <sstream>
#include "engine/app/app.h"
#include "engine/base/text.h"
#include "engine/base/wall_clock.h"
#include "engine/data/describe.h"
#include "engine/data/files.h"
#include "engine/data/task_queue.h"
#include "engine/render/renderer.h"
#include "engine/scene/scene.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/roster/animals_manager.h"
#include "game/frame/progress/item_types.h"
#include "game/frame/scenes/scene_transition_controller.h"
#include "game/rooms/room_base.h"
#include "sdk/save/saved_data.h"
#include "tests/bench/bench.h"
#include "tests/bench/games.h"
#include "tests/drive/cost.h"
#include "tests/drive/player.h"

/// bench: every budget with its figure (`long`: with 1,000 scene changes). bench peers: the load that other engines play too.
/// bench games [NAME]: only the mini-games. bench start: only the milliseconds until the title and the room are seen.
/// bench walk WIDTH HEIGHT: only a walk through the room.

namespace {

constexpr double FRAME = 1.0 / 60;

double MegabytesInUse() { return Megabytes("VmRSS:"); }

bool allKept = true;
void Report(const char* what, double measured, double budget, const char* unit) {
  bool kept = measured <= budget;
  allKept &= kept;
  std::printf("%-52s %10.2f   %10.2f  %-8s %s\n", what, measured, budget, unit, kept ? "" : "OVER");
  std::fflush(stdout);
}

/// Of what several runs measure.
template <class Run>
double Middle(int runs, Run run) {
  std::vector<double> measured;
  for (int i = 0; i < runs; ++i) measured.push_back(run());
  std::nth_element(measured.begin(), measured.begin() + runs / 2, measured.end());
  return measured[size_t(runs) / 2];
}

template <class Run>
double MiddleMilliseconds(int runs, Run run) {
  return Middle(runs, [&] {
    const double start = CpuSeconds();
    run();
    return (CpuSeconds() - start) * 1000;
  });
}

/// A player who has every creature grown up, and all that furnishes the room: its width decides how many come.
std::vector<std::string> FullRoom() {
  std::vector<std::string> saved = {"IsAnimalDataConverted 1", "tutorialMode 1", "TeleportingTutorialComplete 1"};
  for (AnimalTypes type : EnumValues<AnimalTypes>()) {
    if (type == AnimalTypes::None) continue;
    saved.push_back(Text(EnumName(type), "Data {\"SpawnId\":", int(type) - 1, ",\"Type\":", int(type), ",\"LifeType\":3,\"HasAdultAppeared\":true}"));
    saved.push_back(Text(EnumName(type), "x ", NumberText(-8 + 0.7 * int(type), 2)));
    saved.push_back(Text(EnumName(type), "z ", NumberText(-(int(type) % 5) * 0.8, 2)));
  }
  for (size_t toy = 0; toy < EnumValues<UnlockableItemType>().size(); ++toy) saved.push_back(Text("SortedItemUnlocked", toy, " 1"));
  for (ToyUnlockedByAnimalType toy : EnumValues<ToyUnlockedByAnimalType>()) saved.push_back(Text(EnumName(toy), " 1"));
  return saved;
}

/// Brings all of them into view, also who found no place in the room. Out of view they rest and cost next to nothing.
void GatherCreatures() {
  AnimalsManager& animals = *RoomBase::instance->animalsManager;
  int count = 0;
  for (AnimalTypes type : EnumValues<AnimalTypes>()) {
    if (type == AnimalTypes::None) continue;
    if (!animals.FindAnimalByType(type)) animals.SpawnExistingAnimal(type, true, false, 0);
    const float z = -float(count % 4);
    animals.FindAnimalByType(type)->SetPosition({-7.5f + 0.7f * float(count++), RoomBase::GetYFromZ(z), z});
  }
  RoomBase::instance->SetCameraX(0, true);
}

void MeasureAutosave() {
  for (int i = 0; i < 1000; ++i) SavedData::SetString(Text("bench", i), Text("{\"value\":", i, ",\"name\":\"some creature\"}"));
  const double time = Middle(41, [] {
    const double start = CpuSeconds();
    SavedData::Save();
    const double taken = (CpuSeconds() - start) * 1000;
    TaskQueue::Wait();                     // the game doesn't
    return taken;
  });
  Report("autosave of 1,000 keys, main thread", time, 0.2, "ms");
  for (int i = 0; i < 1000; ++i) SavedData::DeleteKey(Text("bench", i));
}

/// With all that happened before `main` too.
double SecondsSinceStart() {
  std::string status = Files::Read("/proc/self/stat").value_or("");
  std::istringstream fields(status.substr(status.rfind(')') + 2));
  std::string field;
  for (int i = 3; i <= 22; ++i) fields >> field;           // the time of its start, in ticks since the machine's
  timespec now;
  clock_gettime(CLOCK_BOOTTIME, &now);
  return double(now.tv_sec) + double(now.tv_nsec) * 1e-9 - std::atof(field.c_str()) / double(sysconf(_SC_CLK_TCK));
}

/// The way the game goes, behind its cover; ends with the new scene's first picture.
void ChangeRoom(Scenes scene) {
  RoomBase::instance->ToScene(scene);
  for (int i = 0; i < 600 && SceneLoader::ActiveName() != EnumName(scene); ++i) App::Frame(FRAME, false);
  App::Frame(FRAME, true);
}

/// Milliseconds until their first pictures.
struct StartTimes {
  double title = 0, room = 0;
};

std::optional<StartTimes> StartGame(Player& player, const std::string& folder, const std::string& content, int width = 1280, int height = 720) {
  std::filesystem::remove_all(folder);
  if (!player.Begin({.dataFolder = folder, .contentFolder = content, .width = width, .height = height, .saved = FullRoom()})) return std::nullopt;
  StartTimes times;
  while (SceneLoader::ActiveName() != "IntroScene") App::Frame(FRAME, false);
  App::Frame(FRAME, true);
  times.title = SecondsSinceStart() * 1000;

  const double start = RealSeconds();
  SceneTransitionController::instance->StartSceneLoad(Scenes::MainRoom);
  while (SceneLoader::ActiveName() != "MainRoom") App::Frame(FRAME, true);
  times.room = (RealSeconds() - start) * 1000;
  return times;
}

/// A process starts but once, so others do it too. The best of them was least held up by other work on the machine.
void MeasureStart(const std::string& program) {
  StartTimes best{1e9, 1e9};
  for (int i = 0; i < 7; ++i) {
    FILE* other = popen(("'" + program + "' start 2>/dev/null").c_str(), "r");
    StartTimes times;
    if (other && std::fscanf(other, "%lf %lf", &times.title, &times.room) == 2)
      best = {std::min(best.title, times.title), std::min(best.room, times.room)};
    if (other) pclose(other);
  }
  Report("from the start to the title's picture", best.title, 500, "ms");
  Report("loading the room and its first picture", best.room, 300, "ms");
}

/// What a child's walk through the full room costs.
struct Walk {
  double longestFrame = 0, drawCalls = 0, memoryAfter = 0, memoryPeak = 0, longestInSwipes = 0, drawCallsAfterSwipes = 0;
};

/// Quickly, once and again, as a child does to see all there is; and what the room costs when it rests again.
void SwipeThroughRoom(Player& player, Walk& walk) {
  const int far = Screen::Width() * 7 / 8, near = Screen::Width() / 8, high = Screen::Height() / 4;
  player.Run("measure", {});
  for (int i = 0; i < 24; ++i) {
    const bool goesOn = i / 6 % 2 == 0;
    player.Run(Text("drag ", goesOn ? far : near, " ", high, " to ", goesOn ? near : far, " ", high, " in 0.12"), {});
    player.Run("wait 0.2", {});
  }
  player.Run("print costs", [&](const std::string& report) { std::sscanf(report.c_str(), "%*[^:]: longest %lf", &walk.longestInSwipes); });
  player.Run("wait 3", {});
  walk.drawCallsAfterSwipes = Renderer::LastFrame().drawCalls;
}

/// From the middle to both ends and back, a screen's width in a second and a half.
std::optional<Walk> WalkThroughRoom(const std::string& folder, const std::string& content, int width, int height) {
  Player player;
  if (!StartGame(player, folder, content, width, height)) return std::nullopt;
  Walk walk;
  for (int i = 0; i < 8 * 60; ++i) App::Frame(FRAME, false);
  GatherCreatures();
  for (int i = 0; i < 60; ++i) App::Frame(FRAME, true);
  const RoomBase& room = *RoomBase::instance;
  const float step = 10.0f * float(width) / float(height) / 90;
  float at = 0;
  for (float end : {-room.RoomWidthLeft, room.RoomWidthRight, 0.0f}) {
    const float way = end > at ? step : -step;
    for (; (end - at) * way > 0; at += way) {
      RoomBase::instance->SetCameraX(at, true);
      const double from = CpuSeconds();
      App::Frame(FRAME, true);
      walk.longestFrame = std::max(walk.longestFrame, (CpuSeconds() - from) * 1000);
      walk.drawCalls = std::max(walk.drawCalls, double(Renderer::LastFrame().drawCalls));
    }
  }
  walk.memoryAfter = MegabytesInUse();
  walk.memoryPeak = Megabytes("VmHWM:");
  SwipeThroughRoom(player, walk);
  player.End();
  return walk;
}

/// In processes of their own, so that each has a peak of its own. The best of some was least held up by others.
void MeasureWalks(const std::string& program) {
  struct Screen {
    const char* size;
    double memory;
  };
  for (const Screen& screen : {Screen{"1280 720", 200}, Screen{"2400 1080", 260}}) {
    Walk best{1e9, 1e9, 1e9, 1e9, 1e9, 1e9};
    for (int i = 0; i < 3; ++i) {
      FILE* other = popen(Text("'", program, "' walk ", screen.size, " 2>/dev/null").c_str(), "r");
      Walk walk;
      if (other && std::fscanf(other, "%lf %lf %lf %lf %lf %lf", &walk.longestFrame, &walk.drawCalls, &walk.memoryAfter, &walk.memoryPeak,
                               &walk.longestInSwipes, &walk.drawCallsAfterSwipes) == 6)
        best = {std::min(best.longestFrame, walk.longestFrame), std::min(best.drawCalls, walk.drawCalls),
                std::min(best.memoryAfter, walk.memoryAfter), std::min(best.memoryPeak, walk.memoryPeak),
                std::min(best.longestInSwipes, walk.longestInSwipes), std::min(best.drawCallsAfterSwipes, walk.drawCallsAfterSwipes)};
      if (other) pclose(other);
    }
    const std::string where = Text("walk at ", screen.size, ": ");
    Report((where + "longest frame").c_str(), best.longestFrame, 16, "ms");
    Report((where + "draw calls").c_str(), best.drawCalls, 10, "");
    Report((where + "longest frame in quick swipes").c_str(), best.longestInSwipes, 16, "ms");
    Report((where + "draw calls after quick swipes").c_str(), best.drawCallsAfterSwipes, 10, "");
    Report((where + "memory after it").c_str(), best.memoryAfter, screen.memory, "MB");
    Report((where + "most memory").c_str(), best.memoryPeak, screen.memory, "MB");
  }
}

/// What a room costs that is left alone, with all who move out of view: everything else should rest.
void MeasureRest() {
  RoomBase::instance->SetCameraX(RoomBase::instance->RoomWidthRight, true);
  for (int i = 0; i < 60; ++i) App::Frame(FRAME, true);
  Report("resting room: own work a second", 60 * MiddleMilliseconds(300, [] { App::Frame(FRAME, true); }), 40, "ms");
  RoomBase::instance->SetCameraX(0, true);
  for (int i = 0; i < 60; ++i) App::Frame(FRAME, true);
}

int MeasureBudgets(const std::string& folder, const std::string& content, int sceneChanges) {
  Player player;
  if (!StartGame(player, folder, content)) return 1;
  for (int i = 0; i < 8 * 60; ++i) App::Frame(FRAME, false);
  GatherCreatures();
  for (int i = 0; i < 60; ++i) App::Frame(FRAME, true);
  std::printf("%-52s %10d\n", "full room: creatures in view", RoomBase::instance->animalsManager->SpawnedAnimalCount());
  Report("full room: logic, skeletons and submission", MiddleMilliseconds(120, [] { App::Frame(FRAME, true); }), 2, "ms");
  Report("full room: draw calls", Renderer::LastFrame().drawCalls, 10, "");
  // The middle frame: in some, a creature begins to talk or to walk, which may cost memory.
  Report("full room: allocations a frame", Middle(121, [] {
    const size_t before = Allocations();
    App::Frame(FRAME, true);
    return double(Allocations() - before);
  }), 0, "");
  Report("full room: memory", MegabytesInUse(), 200, "MB");
  MeasureRest();
  MeasureAutosave();

  auto change = [](int count) {
    for (int i = 0; i < count; ++i) ChangeRoom(i % 2 ? Scenes::MainRoom : Scenes::SecondRoom);
    Player::ForgetLog();
    malloc_trim(0);
    return MegabytesInUse();
  };
  const double memory = change(10);
  Report(Text("memory gained over ", sceneChanges, " scene changes").c_str(), change(sceneChanges) - memory, 2, "MB");
  player.End();
  return allKept ? 0 : 1;
}

}  // namespace

int main(int count, char** arguments) {
  const std::string_view what = count > 1 ? arguments[1] : "";
  // A software driver's own work then runs on a thread of its own, as a card would do it, and isn't taken for ours. On a walk
  // it is: there we measure what is brought to the card.
  setenv("mesa_glthread", what == "walk" ? "false" : "true", 0);
  if (what == "peers") return RunPeers();

  const std::filesystem::path program = std::filesystem::read_symlink("/proc/self/exe");
  const std::string content = program.parent_path() / "content";
  const std::string folder = std::filesystem::temp_directory_path() / Text("bimblies-bench-", getpid());
  int result = 0;
  if (what == "start") {
    Player player;
    const std::optional<StartTimes> times = StartGame(player, folder, content);
    if (times) std::printf("%f %f\n", times->title, times->room);
    player.End();
  } else if (what == "walk" && count > 3) {
    const std::optional<Walk> w = WalkThroughRoom(folder, content, std::atoi(arguments[2]), std::atoi(arguments[3]));
    if (w) std::printf("%f %f %f %f %f %f\n", w->longestFrame, w->drawCalls, w->memoryAfter, w->memoryPeak, w->longestInSwipes, w->drawCallsAfterSwipes);
  } else if (what == "games") {
    result = MeasureGames(folder, count > 2 ? arguments[2] : "") ? 0 : 1;
  } else {
    std::printf("%-52s %10s   %10s\n", "", "measured", "budget");
    MeasureStart(program);
    MeasureWalks(program);
    result = MeasureBudgets(folder, content, what == "long" ? 1000 : 30);
    if (!MeasureGames(folder)) result = 1;
  }
  std::filesystem::remove_all(folder);
  return result;
}
