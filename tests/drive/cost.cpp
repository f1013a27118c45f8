/*
 * Measures drawn frames and files their costs by scene. FrameCosts::Frame reads the thread's
 * processor time and allocation count before and after a frame, then takes the renderer's figures,
 * which hold for the last drawn frame only. Report condenses what was gathered into text.
 */
#include "tests/drive/cost.h"
#include <time.h>
#include <cstdlib>
#include <fstream>
#include "engine/app/app.h"
#include "engine/base/text.h"
#include "engine/data/files.h"
#include "engine/render/renderer.h"
#include "engine/scene/scene.h"
#include "game/frame/scenes/scene_transition_controller.h"

namespace {

constexpr int FILL_EVERY = 10;             // frames: it takes longer than to draw one
constexpr size_t MOST_FILLERS = 20;

double Middle(std::vector<double> values) {
  if (values.empty()) return 0;
  std::nth_element(values.begin(), values.begin() + ptrdiff_t(values.size() / 2), values.end());
  // Of an even number it is the upper of the two in the middle: 1, 2, 3, 4 give 3.
  return values[values.size() / 2];
}

}  // namespace

double CpuSeconds() {
  timespec time;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}

double Megabytes(std::string_view which) {
  const std::string status = Files::Read("/proc/self/status").value_or("");
  const size_t at = status.find(which);
  // The kernel gives kB: 204800 becomes 200. A line that isn't found gives 0.
  return at == status.npos ? 0 : std::atof(status.c_str() + at + which.size()) / 1024;
}

void FrameCosts::Frame(double seconds) {
  const size_t allocated = Allocations();
  const double start = CpuSeconds();
  App::Frame(seconds, true);
  const double taken = (CpuSeconds() - start) * 1000;
  // Taken before the bookkeeping below, whose own allocations would otherwise count.
  const double made = double(Allocations() - allocated);
  if (SceneLoader::ActiveName() != lastScene) {
    lastScene = SceneLoader::ActiveName();
    // Without this, a scene would inherit the peak of the one before.
    std::ofstream("/proc/self/clear_refs") << 5;         // forgets the most memory that was in use
  }
  if (SceneTransitionController::HidesAll()) return;
  Scene& scene = scenes[lastScene];
  scene.longest = std::max(scene.longest, taken);
  scene.draws = std::max(scene.draws, Renderer::LastFrame().drawCalls);
  scene.allocations.push_back(made);
  // `frames` runs on across scenes, so one seen for fewer than ten frames may get no layers or
  // memory and report 0.
  if (++frames % FILL_EVERY) return;
  scene.memory = std::max(scene.memory, Megabytes("VmHWM:"));
  double layers = 0;
  for (const Renderer::Filled& filled : Renderer::LastFill()) layers += filled.layers;
  scene.layers.push_back(layers);
}

std::string FrameCosts::Report() const {
  std::string report;
  for (const auto& [name, scene] : scenes)
    report += Text(report.empty() ? "" : "\n", name, ": longest ", NumberText(scene.longest, 2), " ms, draws ", scene.draws, ", allocations ",
                   Middle(scene.allocations), ", layers ", NumberText(Middle(scene.layers), 2), ", memory ", NumberText(scene.memory, 0), " MB");
  return report;
}

std::string DescribeFill() {
  std::vector<std::pair<double, std::string>> fillers;
  double sum = 0;
  for (const Renderer::Filled& filled : Renderer::LastFill()) {
    fillers.push_back({filled.layers, filled.by ? filled.by->Path() : "background"});
    sum += filled.layers;
  }
  // Largest first. The sum is complete before the list is cut, so it can exceed the lines shown.
  std::sort(fillers.rbegin(), fillers.rend());
  fillers.resize(std::min(fillers.size(), MOST_FILLERS));
  std::string text = NumberText(sum, 2) + " in all";
  for (const auto& [layers, path] : fillers) text += Text("\n", NumberText(layers, 2), " ", path);
  return text;
}
