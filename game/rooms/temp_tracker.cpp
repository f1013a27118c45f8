/*
 * Sorts a device by its memory and reports three analytics events: the memory size, the graphics
 * API and a predicted creature count. FirstFrame reads the memory once and feeds it to both static
 * helpers, which keep no state.
 */
#include "game/rooms/temp_tracker.h"
#include "engine/base/text.h"
#include "engine/data/describe.h"
#include "engine/device/device.h"
#include "engine/scene/authored.h"
#include "game/frame/progress/animal_types.h"
#include "sdk/analytics/analytics_wrapper.h"

namespace {

constexpr int LOW_MEMORY_THRESHOLD = 1500, MED_MEMORY_THRESHOLD = 2500, HIGH_MEMORY_THRESHOLD = 3500;      // megabytes
constexpr int MIN_BIMBLY_COUNT = 8, MED_BIMBLY_COUNT = 12, MED_HIGH_BIMBLY_COUNT = 16, HIGH_BIMBLY_COUNT = 20;
constexpr const char* TRACKING_CATEGORY = "Experimental";
constexpr const char* GRAPHICS_API = "OpenGLES3";            // with which the game draws

}  // namespace

int TempTracker::PredictAnimals(int memory, const std::string& graphics) {
  if (memory < LOW_MEMORY_THRESHOLD) return MIN_BIMBLY_COUNT;
  // Graphics matters only in this band: 2000 MB gives 16 with Vulkan or Metal and 12 otherwise.
  // Each bound belongs to the band above, so 2500 already gives 20.
  if (memory < MED_MEMORY_THRESHOLD) return graphics == "Vulkan" || graphics == "Metal" ? MED_HIGH_BIMBLY_COUNT : MED_BIMBLY_COUNT;
  if (memory < HIGH_MEMORY_THRESHOLD) return HIGH_BIMBLY_COUNT;
  return int(EnumValues<AnimalTypes>().size()) - 1;          // all but None
}

std::string TempTracker::MemoryRange(int megabytes) {
  if (megabytes <= 1000) return "<=1000";
  if (megabytes > 4000) return ">4000";
  // Subtracting one keeps round thousands in the lower range: 2000 gives 1001-2000, and 2001 gives
  // 2001-3000.
  const int from = (megabytes - 1) / 1000 * 1000;
  return Text(from + 1, "-", from + 1000);
}

void TempTracker::FirstFrame() {
  const int memory = Device::MemoryMegabytes();
  AnalyticsWrapper::TryTrackEventOnce(TRACKING_CATEGORY, "MemorySize", MemoryRange(memory), memory);
  AnalyticsWrapper::TryTrackEventOnce(TRACKING_CATEGORY, "GraphicsAPI", GRAPHICS_API);
  AnalyticsWrapper::TryTrackEventOnce(TRACKING_CATEGORY, "PredictedBimbliesCount", std::to_string(PredictAnimals(memory, GRAPHICS_API)));
}

REGISTER_COMPONENT(TempTracker)
