#include "sdk/register.h"
#include "engine/scene/authored.h"
#include "sdk/analytics/analytics_wrapper.h"
#include "sdk/analytics/firebase_wrapper.h"
#include "sdk/analytics/scene_fps_tracker.h"
#include "sdk/analytics/singular_wrapper.h"
#include "sdk/analytics/tracking_manager.h"
#include "sdk/pelmora.h"
#include "sdk/save/file_wrapper.h"

void RegisterKit() {
  ClassRegistry::Add<Pelmora, FileWrapper, TrackingManager, AnalyticsWrapper, FirebaseWrapper, SingularWrapper, SceneFPSTracker>();
}
