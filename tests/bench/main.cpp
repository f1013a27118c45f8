#include <malloc.h>
#include <sys/resource.h>
#include <time.h>
#include <cstring>
#include <filesystem>
#include <iostream>
#include <new>
#include "engine/app/app.h"
#include "engine/base/text.h"
#include "engine/base/wall_clock.h"
#include "engine/data/describe.h"
#include "engine/data/files.h"
#include "engine/data/task_queue.h"
#include "engine/render/renderer.h"
#include "engine/scene/scene.h"
#include "game/creatures/types.h"
#include "sdk/save/saved_data.h"
#include "tests/bench/bench.h"
#include "tests/drive/player.h"

/// bench: every budget with its figure. bench peers: the load that other engines play too.

static size_t allocations = 0;
void* operator new(size_t size) {
  ++allocations;
  if (void* memory = std::malloc(size)) return memory;
  throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }

namespace {

constexpr double FRAME = 1.0 / 60;

/// Of this thread alone, so that other work on the machine counts little.
double CpuSeconds() {
  timespec time;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}

double MegabytesInUse() {
  std::string status = Files::Read("/proc/self/status").value_or("");
  size_t at = status.find("VmRSS:");
  return at == status.npos ? 0 : std::atof(status.c_str() + at + 6) / 1024;
}

bool allKept = true;
void Report(const char* what, double measured, double budget, const char* unit) {
  bool kept = measured <= budget;
  allKept &= kept;
  std::printf("%-52s %10.2f   %10.2f  %-8s %s\n", what, measured, budget, unit, kept ? "" : "OVER");
  std::fflush(stdout);
}

/// The middle of several runs, in milliseconds.
template <class Run>
double Median(int runs, Run run) {
  std::vector<double> times;
  for (int i = 0; i < runs; ++i) {
    double start = CpuSeconds();
    run();
    times.push_back((CpuSeconds() - start) * 1000);
  }
  std::nth_element(times.begin(), times.begin() + runs / 2, times.end());
  return times[size_t(runs) / 2];
}

/// A player who has every creature grown up.
std::vector<std::string> FullRoom() {
  std::vector<std::string> saved = {"IsAnimalDataConverted 1", "tutorialMode 1", "TeleportingTutorialComplete 1"};
  for (AnimalTypes type : EnumValues<AnimalTypes>()) {
    if (type == AnimalTypes::None) continue;
    saved.push_back(Text(EnumName(type), "Data {\"SpawnId\":", int(type) - 1, ",\"Type\":", int(type), ",\"LifeType\":3,\"HasAdultAppeared\":true}"));
    saved.push_back(Text(EnumName(type), "x ", NumberText(-10 + 0.9 * int(type), 2)));
    saved.push_back(Text(EnumName(type), "z ", NumberText(-(int(type) % 5) * 0.8, 2)));
  }
  return saved;
}

void MeasureAutosave() {
  for (int i = 0; i < 1000; ++i) SavedData::SetString(Text("bench", i), Text("{\"value\":", i, ",\"name\":\"some creature\"}"));
  double time = Median(21, [] {
    SavedData::Save();
    TaskQueue::Wait();
  });
  Report("autosave of 1,000 keys, main thread", time, 0.2, "ms");
  for (int i = 0; i < 1000; ++i) SavedData::DeleteKey(Text("bench", i));
}

int MeasureBudgets(const std::string& content) {
  std::string folder = std::filesystem::temp_directory_path() / "bimblies-bench";
  std::filesystem::remove_all(folder);
  std::printf("%-52s %10s   %10s\n", "", "measured", "budget");

  double start = RealSeconds();
  Player player;
  if (!player.Begin({.dataFolder = folder, .contentFolder = content, .saved = FullRoom()})) return 1;
  App::Frame(FRAME, true);
  Report("first picture off-screen", (RealSeconds() - start) * 1000, 500, "ms");

  auto run = [&](const std::string& command) {
    std::string failure = player.Run(command, [](const std::string&) {});
    if (!failure.empty()) std::cerr << command << ": " << failure << std::endl;
  };
  run("until scene IntroScene 20");
  start = RealSeconds();
  SceneLoader::Load("MainRoom");
  App::Frame(FRAME, true);
  Report("loading the room and its first picture", (RealSeconds() - start) * 1000, 300, "ms");

  run("wait 8");
  App::Frame(FRAME, true);
  double logic = Median(600, [] { App::Frame(FRAME, false); });
  double whole = Median(60, [] { App::Frame(FRAME, true); });
  Report("full room: logic and skeletons", logic, 2, "ms");
  std::printf("%-52s %10.2f\n", "full room: with drawing by this machine's processor", whole);
  Report("full room: draw calls", Renderer::LastFrame().drawCalls, 10, "");
  size_t before = allocations;
  for (int i = 0; i < 60; ++i) App::Frame(FRAME, false);
  Report("full room: allocations a frame", double(allocations - before) / 60, 0, "");
  Report("full room: memory", MegabytesInUse(), 200, "MB");
  MeasureAutosave();

  int changes = std::getenv("LONG") ? 1000 : 30;
  auto change = [](const char* scene) {
    SceneLoader::Load(scene);
    for (int i = 0; i < 5; ++i) App::Frame(FRAME, false);
    Assets::ReleaseUnused();
  };
  for (int i = 0; i < 10; ++i) change(i % 2 ? "MainRoom" : "SecondRoom");
  malloc_trim(0);
  double memory = MegabytesInUse();
  for (int i = 0; i < changes; ++i) change(i % 2 ? "MainRoom" : "SecondRoom");
  malloc_trim(0);
  Report(Text("memory gained over ", changes, " scene changes").c_str(), MegabytesInUse() - memory, 2, "MB");
  player.End();
  std::filesystem::remove_all(folder);
  return allKept ? 0 : 1;
}

}  // namespace

int main(int count, char** arguments) {
  if (count > 1 && !std::strcmp(arguments[1], "peers")) return RunPeers();
  return MeasureBudgets(std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content");
}
