/*
 * Hands the kit's component classes to the engine's `ClassRegistry` in a single call.
 */
#include "sdk/register.h"
#include "engine/scene/authored.h"
#include "sdk/analytics/analytics_wrapper.h"
#include "sdk/analytics/firebase_wrapper.h"
#include "sdk/analytics/scene_fps_tracker.h"
#include "sdk/analytics/singular_wrapper.h"
#include "sdk/analytics/tracking_manager.h"
#include "sdk/native/deep_linking_manager.h"
#include "sdk/native/pel_tools.h"
#include "sdk/pelmora.h"
#include "sdk/save/file_wrapper.h"
#include "sdk/ui/device_orientation_change.h"
#include "sdk/ui/privacy_policy.h"
#include "sdk/ui/scene_object_optimiser.h"

// A new component that is to be registered with the kit needs its type in one of these lists and
// its header above. The grouping into three calls has no effect on what each class gets.
void RegisterKit() {
  ClassRegistry::Add<Pelmora, FileWrapper, TrackingManager, AnalyticsWrapper, FirebaseWrapper, SingularWrapper, SceneFPSTracker>();
  ClassRegistry::Add<PelTools, DeepLinkingManager, PrivacyPolicyPopupController, PrivacyPolicyCallbacks>();
  ClassRegistry::Add<DeviceOrientationChange, SpineObjectOptimiser, ParticleSystemOptimiser>();
}
