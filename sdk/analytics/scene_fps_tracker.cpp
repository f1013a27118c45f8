/*
 * Counts frames and adds up their times while a measurement runs, then reports frames divided by
 * seconds. StartMeasuring waits, BeginMeasuring looks in the save whether this place is done,
 * FrameStep counts until the time is full, and StopMeasuring hands over to TryTrackEvent and
 * resets. The key that TryTrackEvent writes is what makes BeginMeasuring refuse the next time.
 */
#include "sdk/analytics/scene_fps_tracker.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/scene/authored.h"
#include "engine/scene/scene.h"
#include "engine/ui/ui_canvas.h"
#include "engine/ui/ui_text.h"
#include "sdk/analytics/google_analytics.h"
#include "sdk/analytics/sdk_debug.h"
#include "sdk/save/saved_data.h"
#include "sdk/util/time_utils.h"
#include <cmath>

void SceneFPSTracker::Created() {
  if (!instance) {
    instance = this;
    return;
  }
  LogWarning("Found another SceneFPSTracker instance, destroying this script...");
  Destroy();
}

void SceneFPSTracker::FirstFrame() {
  if (autoStart) StartMeasuring();
}

void SceneFPSTracker::StartMeasuring(float delay) {
  CallLater(delay, [this] { BeginMeasuring(); });
}

void SceneFPSTracker::StartMeasuring(float delay, const std::string& location) {
  // The name changes at once, not after the delay, so a measurement that is still running would
  // end under the new one.
  locationName = location;
  StartMeasuring(delay);
}

void SceneFPSTracker::BeginMeasuring() {
  // Asked after the delay, so that "default" means the scene which is active by then.
  if (SavedData::HasKey(SaveKey())) return LogInfo(Text("FPS already tracked in '", Location(), "'"));
  LogInfo(Text("Started measuring FPS for '", Location(), "'"));
  measuringInProgress = true;
}

void SceneFPSTracker::StopMeasuring(bool shouldTrack) {
  if (!measuringInProgress) return;
  // The time is the divisor of the average, so a measurement stopped before its first frame isn't
  // reported.
  if (shouldTrack && measureTime > 0) TryTrackEvent();
  measuringInProgress = false;
  framesElapsed = 0;
  measureTime = 0;
}

void SceneFPSTracker::FrameStep() {
  if (!measuringInProgress) return;
  if (measureTime >= DEFAULT_MEASURE_DURATION) StopMeasuring(true);
  ++framesElapsed;                           // the frame that ends a measurement belongs to the next one
  measureTime += TimeUtils::capped_unscaled_delta_time();
}

void SceneFPSTracker::TryTrackEvent() {
  // Halves go to the even number in the usual rounding mode: 585 frames in 10 seconds are 58.5 and
  // give 58.
  int average = int(std::nearbyint(framesElapsed / measureTime));
  // This way leaves before the key is written, so a result shown on the screen doesn't use up the
  // one report of this place.
  if (SDKDebug::console_active) {
    return ShowDebugText(Text("'", Location(), "' average FPS: ", average, ". Measure duration: ", DEFAULT_MEASURE_DURATION, "s."));
  }
  if (SavedData::HasKey(SaveKey())) return LogInfo(Text("FPS already tracked in '", Location(), "'. This should never happen."));
  GoogleAnalytics::TrackEvent("FPS", ActionName(), Text(average), average);
  SavedData::SetInt(SaveKey(), 1);
  LogInfo(Text("FPS tracked successfully for '", Location(), "'"));
}

void SceneFPSTracker::ShowDebugText(const std::string& text) {
  LogInfo(text);
  // Built for the first result and reused for later ones, which only change the text and show it
  // again.
  if (!debugText) {
    SceneObject* canvas = SceneObject::Create("FPS measure container");
    canvas->Add<UiCanvas>()->catchesPointer = false;
    debugText = SceneObject::Create("Text", canvas);
    UiText* label = debugText->Add<UiText>();
    label->fontSize = 30;
    label->bold = true;
    label->raycastTarget = false;
    UiRect* rect = debugText->Find<UiRect>();
    rect->SetAnchors({1, 1}, {1, 1});
    rect->SetAnchoredPosition({-230, -200});
    rect->SetSize({440, 100});               // to the edge of the screen
  }
  debugText->Find<UiText>()->SetText(text);
  debugText->SetActive(true);
  // The text may be gone when the time is up, so the reference is checked again.
  CallLater(DEFAULT_TEXT_SHOW_DURATION, [this] { if (debugText) debugText->SetActive(false); });
}

std::string SceneFPSTracker::Location() const {
  // Capitals and blanks around "default" don't matter. Any other name is used exactly as it was
  // given.
  return EqualIgnoringCase(Trim(locationName), "default") ? SceneLoader::ActiveName() : locationName;
}

// Part of the event and of the save key: with another spelling, every save would measure and
// report its places once more.
std::string SceneFPSTracker::ActionName() const { return Location() + " (Android)"; }
std::string SceneFPSTracker::SaveKey() const { return "tracked FPS_" + ActionName(); }

REGISTER_COMPONENT(SceneFPSTracker)
