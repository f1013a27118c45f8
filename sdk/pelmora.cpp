/*
 * Ties the services to the engine's callbacks: creation starts them, each frame steps them,
 * pausing and quitting save. The configuration arrives through an event, and two of the reporting
 * services start only in its handler, `StartReports`. The overlay is looked up once at creation
 * and then follows the state of the ads.
 */
#include "sdk/pelmora.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/device/device.h"
#include "engine/scene/authored.h"
#include "engine/scene/scene_object.h"
#include "sdk/ads/ad_services.h"
#include "sdk/analytics/firebase_wrapper.h"
#include "sdk/analytics/google_analytics.h"
#include "sdk/analytics/murvane_wrapper.h"
#include "sdk/analytics/sdk_debug.h"
#include "sdk/analytics/singular_wrapper.h"
#include "sdk/config/ab_testing.h"
#include "sdk/config/app_config.h"
#include "sdk/save/saved_data.h"
#include "sdk/util/single_instance.h"
#include "sdk/util/system_utils.h"

void Pelmora::Created() {
  if (!KeepSingle(this, instance)) return;
  adOverlay = Object()->FindChild(AD_OVERLAY_NAME);
  SetOverlay(false);
  Init();
}

// The order matters: everything reads the save store, and the configuration decides on tests, ads and analytics.

void Pelmora::Init() {
  LogInfo(Text("Bundle ID: ", SystemUtils::GetBundleID(), ", platform: ", Device::SystemName(), ", package version: ", AppConfig::PACKAGE_VERSION));
  // The handler comes first, since `SavedData::Init` raises `onRecovered` while it runs and a
  // later one would miss it.
  SavedData::onRecovered.Add(this, FirebaseWrapper::TrackRecovery);
  SavedData::Init();
  AppConfig::onLoaded.Add(this, &Pelmora::StartReports);
  AppConfig::Init();
  ABTesting::Init();
  AdServices::Init();
  GoogleAnalytics::Init();
  GoogleAnalytics::TrackPageview("Loader");
  SDKDebug::InitDebugService(SDKDebug::ServiceName::StatsTracker);
}

/// The configuration says to whom the kit reports, and of how many players.
void Pelmora::StartReports(const std::string& configSource, double configSeconds) {
  MurvaneWrapper::Init();
  SingularWrapper::Init(AppConfig::settings.singular_api_key, AppConfig::settings.singular_api_secret);
  MurvaneWrapper::Log(MurvaneWrapper::LOG_CATEGORY_APP_CONFIG, MurvaneWrapper::LOG_OBJECT_NONE, MurvaneWrapper::LOG_TYPE_CONFIG_LOADED,
                      "source " + configSource, configSeconds);
  GoogleAnalytics::TrackEvent("Config Loaded", configSource);
}

void Pelmora::FrameStep() {
  SavedData::Update();
  AppConfig::Update();
  ABTesting::Update();
  AdServices::Update();
  GoogleAnalytics::Update();
  fps_tracker.Update();
  // This comes after `AdServices::Update` to show the state of the same frame. It also overrules
  // whatever an earlier `SetOverlay` asked for.
  SetOverlay(AdServices::state == AdServices::STATE_SHOWING_AD);
}

void Pelmora::Paused(bool paused) {
  if (paused) SavedData::Save();               // phones end a game that was put aside without another word
  AdServices::OnApllicationPause(paused);
}

// The worker may still be writing the file when this returns. Unless the store is locked, `Save`
// has flushed the preferences by then, and the next start takes those if their number is higher
// than the file's.
void Pelmora::Quitting() { SavedData::Save(); }

void Pelmora::SetOverlay(bool show) {
  if (adOverlay && adOverlay->IsActiveSelf() != show) adOverlay->SetActive(show);
}

REGISTER_COMPONENT(Pelmora)
