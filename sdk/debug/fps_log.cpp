/*
 * Takes the rate of each frame while the overlay is shown and writes the figures in the same step;
 * while it is hidden, nothing is measured. A frame goes through Measure before Write, so the
 * average has at least one frame to divide by, even straight after ResetLog.
 */
#include "sdk/debug/fps_log.h"
#include <numeric>
#include "engine/base/text.h"
#include "engine/device/device.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "sdk/util/log_text.h"

REGISTER_COMPONENT(FPSLog)

namespace {

float Mean(const std::vector<float>& values) { return std::accumulate(values.begin(), values.end(), 0.0f) / float(values.size()); }

std::string DeviceInfo() {
  return Text("App version: ", Device::Version(), "\nScreen: ", Device::ScreenWidth(), " x ", Device::ScreenHeight(), "\nGPU: ", Device::GraphicsName(),
              "\nGPU memory: ", Device::GraphicsMegabytes(), "MB\nMultithreaded rendering support: ", YesNo(false),
              "\nAcive graphics API: ", Device::GraphicsInterface(), "\nRAM size: ", Device::MemoryMegabytes(), "MB\nProcessor: ", Device::ProcessorName(),
              "\nThreads: ", Device::ProcessorCount(), "\n");
}

// NaN fails both comparisons and so comes out red.
const char* Colour(float rate, float good, float fair) { return rate >= good ? "green" : rate >= fair ? "yellow" : "red"; }

}  // namespace

void FPSLog::Created() {
  if (!instance) instance = this;
  lastUsedMemory = Device::UsedMemoryKilobytes();
  panelButton->SetActive(false);
  debugOverlay->SetActive(false);
}

void FPSLog::EnableConsole() {
  panelButton->SetActive(true);
  ToggleOverlay();
}

void FPSLog::ResetLog() {
  fpsSum = 0;
  fpsIndex = 0;
  activeMinFpsList.clear();
  minFpsRecord.clear();
}

float FPSLog::PercentLows() const { return Mean(minFpsRecord); }

void FPSLog::FrameStep() {
  if (!debugOverlay->IsActiveSelf()) return;
  if (deviceInfo.empty()) deviceInfo = DeviceInfo();       // the graphics have started by now
  const float fps = 1 / Clock::UnscaledDeltaTime();
  Measure(fps);
  Write(fps);
}

void FPSLog::Measure(float fps) {
  fpsSum += fps;
  ++fpsIndex;
  // A full hundred is worked off when the next frame comes: its ten lowest rates become one mean
  // in minFpsRecord. The low figure thus first appears with frame 101 after a reset; until then
  // Mean divides zero by zero and gives NaN, which Write prints as such.
  if (activeMinFpsList.size() == MIN_ARRAY_SIZE) {
    std::ranges::sort(activeMinFpsList);
    activeMinFpsList.resize(MIN_ARRAY_SIZE / 10);
    // Ten means cover 1000 frames. The eleventh starts the record afresh instead of pushing out
    // the oldest, so for the next hundred frames the low figure rests on that one mean.
    if (minFpsRecord.size() == MIN_RECORD_SIZE) minFpsRecord.clear();
    minFpsRecord.push_back(Mean(activeMinFpsList));
    activeMinFpsList.clear();
  }
  activeMinFpsList.push_back(fps);
}

void FPSLog::Write(float fps) {
  auto line = [](const char* colour, const char* name, float value, const char* unit = "") {
    return Text("<color=", colour, ">", name, std::isnan(value) ? "NaN" : NumberText(value, 2), unit, " \n</color>");
  };
  const char* now = Colour(fps, 50, 30);
  display->SetText(Text(deviceInfo, std::string(39, '-'), " \nUsed memory: ", lastUsedMemory, "KB \n",
                        line(now, "Frametime: ", Clock::UnscaledDeltaTime() * 1000, "ms"), line(now, "FPS Cur: ", fps),
                        line(Colour(AvgFPS(), 50, 30), "FPS Avg: ", AvgFPS()), line(Colour(PercentLows(), 30, 10), "1% low:   ", PercentLows())));
}
