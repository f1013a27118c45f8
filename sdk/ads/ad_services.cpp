/*
 * Runs the ad layer as a state machine that Update steps each frame. Once the configuration is
 * loaded, ReadAppConfig makes the network adapters, then the ads, and ties them together; Preload
 * fetches ads ahead while no show is on. ShowAd picks a ready ad for a keyword, makes its service
 * the active one and stores the callback; Update notices when that service has finished, and
 * EndShow answers the caller. A show can outlast the layer being switched off, so active_service,
 * not state alone, tells whether one is still running.
 */
#include "sdk/ads/ad_services.h"
#include "engine/audio/mixer.h"
#include "engine/base/random.h"
#include "engine/device/settings.h"
#include "sdk/ads/networks/iron_source_wrapper.h"
#include "sdk/ads/networks/kidoz_wrapper.h"
#include "sdk/ads/networks/super_awesome_wrapper.h"
#include "sdk/ads/pelads/pel_ads_wrapper.h"
#include "sdk/analytics/murvane_wrapper.h"
#include "sdk/config/app_config.h"
#include "sdk/save/saved_data.h"
#include "sdk/util/log_text.h"
#include "sdk/util/time_utils.h"

namespace {
template <class Adapter>
std::unique_ptr<AdService> Make() { return std::make_unique<Adapter>(); }
}  // namespace

std::map<int, std::unique_ptr<AdService> (*)()> AdServices::adapters = {{AdService::SERVICE_SUPER_AWESOME, Make<SuperAwesomeWrapper>},
                                                                        {AdService::SERVICE_KIDOZ, Make<KidozWrapper>},
                                                                        {AdService::SERVICE_IRONSOURCE, Make<IronSourceWrapper>},
                                                                        {AdService::SERVICE_PELADS, Make<PelAdsWrapper>}};

namespace {

constexpr const char *AGE_LIMIT_KEY = "age_over_kids_protection_limit", *CONSENT_KEY = "gave_consent_to_collect_data", *AGE_KEY = "age_privacy",
                     *COLLECTED_KEY = "privacy_settings_collected";
constexpr float LONGEST_SHOW = 60;               // seconds, while the game runs

void LogRemotely(int service_id, const char* type, const std::string& message, double value = 0) {
  MurvaneWrapper::Log(MurvaneWrapper::LOG_CATEGORY_ADS, MurvaneWrapper::GetAdNetworkObjectByServiceID(service_id), type, message, value);
}

/// False when the adapter fails: the log then says why, and the game goes on.
template <class Call>
bool Try(const AdService& service, const char* type, const char* doing, Call&& call) {
  try {
    return call();
  } catch (const std::exception& failure) {
    LogRemotely(service.service_id, type, failure.what());
    LogWarning(Text("Failed to ", doing, " ad service ID: ", service.title, " with error: ", failure.what()));
    return false;
  }
}

bool IsReady(const AdLocation& location, std::string_view keyword) {
  const AdData& ad = *location.ad;
  // An ad whose network has no service can stay in its location, so ad_service is tested before
  // CanShowAd is called on it.
  return location.keyword == keyword && ad.state == AdData::STATE_LOADED && ad.ad_service && ad.ad_service->CanShowAd();
}

bool IsTypeAllowed(const std::string& type) {
  const AppConfigSettings& config = AppConfig::settings;
  if (type == AdData::TYPE_VIDEO) return config.rewarded_ads_enabled;
  const bool isInterstitial = type == AdData::TYPE_INTERSTITIAL || type == AdData::TYPE_INTERSTITIAL_VIDEO || type == AdData::TYPE_STATIC;
  return !isInterstitial || config.interstitial_ads_enabled;
}

/// By the configuration: the networks that shall have their turn first, each once in a run.
std::vector<int>* Priorities(const std::string& type) {
  // The pointer leads into the live settings, so what SelectLocations strikes out stays struck
  // out. With several entries for one type the last one wins.
  std::vector<int>* networks = nullptr;
  for (AppConfigAdPriorities& entry : AppConfig::settings.ad_priorities)
    if (entry.type == type) networks = &entry.ad_networks;
  return networks;
}

}  // namespace

void AdServices::Init() {
  forced_ads_timeout = forced_location_branch_end_timeout = 0;
  next_ad_delay = 90;
  forced_location_delay = 600;
  // The current value is the fallback, so a run without saved answers keeps what the field already
  // held.
  age_over_kids_protection_limit = SavedData::GetInt(AGE_LIMIT_KEY, age_over_kids_protection_limit) > 0;
  consent_to_collect_data = SavedData::GetInt(CONSENT_KEY, consent_to_collect_data) > 0;
  user_age = SavedData::GetInt(AGE_KEY, user_age);
  is_privacy_settings_collected = SavedData::GetInt(COLLECTED_KEY, is_privacy_settings_collected) > 0;
  // A wait asked for by WaitForPrivacySettings survives Init, unless the setting switches ads off;
  // otherwise the configuration is read as soon as it is loaded.
  if (!Settings::Get("show_ads").Bool()) state = STATE_DISABLED;
  else if (state != STATE_WAITING_FOR_PRIVACY_SETTINGS) state = STATE_LOADING_CONFIG;
}

// ---- The configuration ----

void AdServices::ReadAppConfig() {
  ad_services_initialized = true;
  const AppConfigSettings& config = AppConfig::settings;
  if (config.override_privacy_comp && config.override_age_settings) {
    age_over_kids_protection_limit = false;
    user_age = 1;
  }
  if (config.override_privacy_comp && config.override_data_settings) consent_to_collect_data = false;
  if (!age_over_kids_protection_limit && consent_to_collect_data) {
    // The setter does nothing unless privacy settings may be changed, and leaves the field alone
    // under an override, so the field is cleared here first. Where the setter may act, it saves
    // the refusal for later runs.
    consent_to_collect_data = false;
    SetDataCollectionConsent(false);
  }
  LogInfo(Text("Initializing AdServices with age over ", YesNo(age_over_kids_protection_limit), ", age ", user_age, ", data ", YesNo(consent_to_collect_data)));
  if (!config.ads_enabled) {
    state = STATE_DISABLED;
    return;
  }
  for (const AppConfigAdNetwork& network : AppConfig::ad_networks) AddNetwork(network);
  for (const AppConfigLocation& place : AppConfig::ads)
    for (const AppConfigAd& entry : place.ad)
      if (entry.enabled) AddAd(place, entry);
  // An ad whose network was left out is dropped from preloading, so all networks must have been
  // added by now. On a second reading the service may already list the ad, hence the test before
  // it is added.
  std::erase_if(unique_ads, [](const std::shared_ptr<AdData>& ad) {
    AdService* service = FindService(ad->ad_network_id);
    if (!service) return true;
    ad->SetAdService(*service);
    if (!Contains(service->ads, ad.get())) service->ads.push_back(ad.get());
    return false;
  });
  forced_ads_timeout = config.first_ad_delay;
  next_ad_delay = config.next_ad_delay;
  forced_location_delay = config.forced_video_ad_interval;
  forced_location_branch_end_timeout = config.forced_video_ad_interval;
  if (ad_services.empty() || unique_ads.empty()) state = STATE_DISABLED;
  if (state == STATE_DISABLED) return;                         // an adapter's start may have switched it off, too
  LogInfo("AdServices.ReadAppConfig 3");
  state = active_service ? STATE_SHOWING_AD : STATE_ENABLED;   // read again during a show, whose end somebody waits for
}

void AdServices::AddNetwork(const AppConfigAdNetwork& network) {
  const auto make = adapters.find(network.ad_network_id);
  if (!network.settings.enabled || make == adapters.end()) return;
  AdService* known = FindService(network.ad_network_id);
  std::unique_ptr<AdService> service = known ? nullptr : make->second();       // brings its tab of the console, may it serve or not
  if (service) service->LogSDKVersions();
  // Above the age limit a network serves only if its settings allow that. One that is already
  // running doesn't get the new data either.
  if (age_over_kids_protection_limit && !network.settings.allow_no_comp) return;
  if (known) return known->SetData(network);
  service->SetData(network);
  // Init returns nothing, so the comma supplies the true that Try expects. A service whose Init
  // throws is never listed and is destroyed when this function returns.
  const bool isUsable = Try(*service, MurvaneWrapper::LOG_TYPE_ADS_FAILED_INIT, "add", [&] { return service->Init(), true; });
  if (isUsable) ad_services.push_back(std::move(service));
}

void AdServices::AddAd(const AppConfigLocation& place, const AppConfigAd& entry) {
  const auto isSameAd = [&](const std::shared_ptr<AdData>& ad) { return ad->ad_network_id == entry.ad_network_id && ad->key == entry.key && ad->type == entry.type; };
  // Places that name the same network, key and type share one AdData, so one load serves them all:
  // two places with the same video entry give two locations but one ad.
  const auto known = std::ranges::find_if(unique_ads, isSameAd);
  const std::shared_ptr<AdData> ad = known != unique_ads.end() ? *known : unique_ads.emplace_back(std::make_shared<AdData>(entry));
  // The console can have the configuration read again.
  const auto location = std::ranges::find_if(ad_locations, [&](const AdLocation& other) {
    return other.keyword == place.keyword && other.location_id == place.location_id && other.campaign_id == entry.campaign_id &&
           other.ad_id == entry.ad_id && isSameAd(other.ad);
  });
  // A deque keeps references to its elements valid when it grows at the end, which ad_location
  // relies on. A known location is overwritten in place, so pointers to it hold too.
  AdLocation& here = location == ad_locations.end() ? ad_locations.emplace_back() : *location;
  here = {place.keyword, place.location_id, entry.campaign_id, entry.ad_id, double(entry.fill_rate), entry.priority, ad};
  ad->ad_location = &here;
}

AdService* AdServices::FindService(int id) {
  const auto found = std::ranges::find(ad_services, id, [](const std::unique_ptr<AdService>& service) { return service->service_id; });
  return found == ad_services.end() ? nullptr : found->get();
}

// ---- Each frame ----

void AdServices::Update() {
  const float time = TimeUtils::capped_unscaled_delta_time();
  forced_ads_timeout -= time;
  forced_location_branch_end_timeout -= time;
  HandleAudio();
  const bool isOn = state != STATE_DISABLED && state != STATE_LOADING_CONFIG;
  for (auto& service : ad_services)                            // a show goes on when the layer is switched off, and must find its end
    if (isOn || service.get() == active_service) Guarded("an ad network's step", [&] { service->Update(); });

  // Watchdog for a show that doesn't report its end. The first frame of a show sets 60 seconds,
  // later frames take their time off, and at zero the service is told AdCompleted(true) and the
  // show is closed. Outside a show the timer is put back to 0, so the next one starts afresh.
  if (state != STATE_SHOWING_AD && (state != STATE_DISABLED || !active_service)) {
    adShowingStateTimer = 0;
  } else if (adShowingStateTimer <= 0) {
    adShowingStateTimer = LONGEST_SHOW;
  } else if ((adShowingStateTimer -= time) <= 0) {
    if (active_service) {
      active_service->AdCompleted(true);
      EndShow();
    } else {
      state = STATE_ENABLED;
    }
  }

  const bool isConfigLoaded = AppConfig::state == AppConfig::STATE_LOADED;
  switch (state) {
    case STATE_LOADING_CONFIG:
      if (isConfigLoaded) ReadAppConfig();
      break;
    case STATE_WAITING_FOR_PRIVACY_SETTINGS:
      if (isConfigLoaded && is_privacy_settings_collected && !is_privacy_init_locked) ReadAppConfig();
      break;
    case STATE_ENABLED: Preload(time); break;
    case STATE_DISABLED:                         // who waits for a show still hears how that one ends
    case STATE_SHOWING_AD:
      if (active_service && active_service->state != AdService::STATE_SHOWING_AD) EndShow();
      break;
  }
}

void AdServices::HandleAudio() { Mixer::SetListenerVolume(active_service && active_service->state == AdService::STATE_SHOWING_AD ? 0 : 1); }

void AdServices::Preload(float time) {
  for (const std::shared_ptr<AdData>& ad : unique_ads) {
    // One timer does two jobs: it limits how long a load may take and holds back the next attempt.
    // It stands still during a show, as Preload runs only in STATE_ENABLED.
    ad->preload_timeout -= time;
    if (ad->preload_timeout > 0) continue;
    if (ad->state == AdData::STATE_LOADING) {
      ad->SetEmpty();
    } else if (ad->CanLoadAd()) {
      const AdPreferences* preferences = ad_load_preferences ? &*ad_load_preferences : nullptr;
      // LoadAd's own answer is discarded by the comma: a refusal isn't logged as a failure, and
      // only an exception empties the ad here.
      const auto load = [&] { return ad->ad_service->LoadAd(*ad, preferences), true; };
      if (!Try(*ad->ad_service, MurvaneWrapper::LOG_TYPE_ADS_FAILED_LOAD, "load ad from", load)) ad->SetEmpty();
    }
  }
}

void AdServices::EndShow() {
  ad_completed = active_service->ad_completed;
  // A longer wait already running is kept: with 90 configured, 20 left becomes 90, while 200 left
  // stays 200.
  forced_ads_timeout = std::max(forced_ads_timeout, double(next_ad_delay));
  LogRemotely(active_service->service_id, MurvaneWrapper::LOG_TYPE_AD_SHOWN, Text("completed ", YesNo(ad_completed)),
              (DateTime::Now() - start_show_ad).TotalSeconds());
  // The answer may switch the layer off, but not ask for the next ad yet.
  if (OnAdFinished callback = std::exchange(m_onAdFinishedCallback, {})) Guarded("who waited for an ad", [&] { callback(ad_completed); });
  // Cleared only after the callback, which until here finds CanShowAd refusing, as that wants
  // STATE_ENABLED. The callback was moved out of its field before the call, so it can't run twice.
  // If it set STATE_DISABLED, the next line leaves that alone.
  active_service = nullptr;
  if (state == STATE_SHOWING_AD) state = STATE_ENABLED;
}

// ---- An ad for a place ----

bool AdServices::CanShowForcedAd(std::string_view keyword) {
  // The test is strict: with 90 set, a forced ad is refused until more than 90 seconds have
  // passed. The end of a branch has to wait for both timers.
  return forced_ads_timeout < 0 && (keyword != AdLocation::KEYWORD_BRANCH_END || forced_location_branch_end_timeout < 0);
}

bool AdServices::CanShowAd(std::string_view keyword) {
  if (state != STATE_ENABLED || (AdLocation::IsLocationForced(keyword) && !CanShowForcedAd(keyword))) return false;
  if (AppConfig::bundle_id_postfix == AppConfig::BUNDLE_ID_POSTFIX_FULL && !AdLocation::IsLocationSoft(keyword)) return false;
  return std::ranges::any_of(ad_locations, [&](const AdLocation& location) { return IsReady(location, keyword) && IsTypeAllowed(location.ad->type); });
}

std::vector<AdLocation*> AdServices::SelectLocations(std::string_view keyword) {
  std::vector<AdLocation*> candidates;
  for (AdLocation& location : ad_locations)
    if (IsReady(location, keyword)) candidates.push_back(&location);
  if (candidates.size() < 2) return candidates;
  // Stable, so places of equal priority keep the configuration's order. This order, changed only
  // by the swaps below, is the one in which ShowAd falls back.
  std::ranges::stable_sort(candidates, {}, &AdLocation::priority);

  double all = 0, passed = 0;
  for (const AdLocation* candidate : candidates) all += candidate->fill_rate;
  // Draws by weight. With fill rates 30, 50 and 20 the sum is 100; a draw of 60 passes 30 and
  // stops at 80, so the second is swapped to the front and the first takes its place. The factor
  // is below 1, so the draw stays below the sum.
  const double drawn = all * Random::Range(0, 65535) / 65536;
  for (AdLocation*& candidate : candidates)
    if ((passed += candidate->fill_rate) >= drawn) {
      std::swap(candidates[0], candidate);
      break;
    }

  std::vector<int>* networks = Priorities(candidates[0]->ad->type);
  if (!networks) return candidates;
  // The first listed network that has a candidate overrides the draw. With 7 and 4 listed and only
  // 4 among the candidates, 4 goes to the front and is erased from the list, while 7 keeps its
  // turn.
  for (size_t i = 0; i < networks->size(); ++i) {
    const auto first = std::ranges::find(candidates, (*networks)[i], [](const AdLocation* candidate) { return candidate->ad->ad_network_id; });
    if (first == candidates.end()) continue;
    std::swap(candidates[0], *first);
    networks->erase(networks->begin() + i);
    break;
  }
  return candidates;
}

bool AdServices::ShowAd(std::string_view keyword, OnAdFinished callback) {
  if (!CanShowAd(keyword)) return false;
  for (AdLocation* location : SelectLocations(keyword)) {
    AdData& ad = *location->ad;
    AdService& service = *ad.ad_service;
    // Set before the service is called, since a shared ad may still point to another of its
    // places.
    ad.ad_location = location;
    // A refusal or an exception passes on to the next candidate, for which the callback is still
    // unmoved.
    if (!Try(service, MurvaneWrapper::LOG_TYPE_ADS_FAILED_SHOW, "show ad from", [&] { return service.ShowAd(ad); })) continue;
    start_show_ad = DateTime::Now();
    LogInfo(Text("AdServices.ShowAd, service: ", service.service_id, ", no_comp: ", YesNo(age_over_kids_protection_limit), ", data: ",
                 YesNo(consent_to_collect_data)));
    active_service = &service;
    if (keyword == AdLocation::KEYWORD_BRANCH_END)
      forced_location_branch_end_timeout = std::max(forced_location_branch_end_timeout, double(forced_location_delay));
    m_onAdFinishedCallback = std::move(callback);
    state = STATE_SHOWING_AD;
    return true;
  }
  return false;
}

bool AdServices::RewardedAdsEnabled() {
  if (state == STATE_DISABLED || (AppConfig::state == AppConfig::STATE_LOADED && !AppConfig::settings.rewarded_ads_enabled)) return false;
  return allowedByMembership;
}

void AdServices::HidePanelAd(bool animated) {
  for (auto& service : ad_services) service->HidePanelAd(animated);
}

void AdServices::HideBannerAd() {
  for (auto& service : ad_services) service->HideBannerAd();
}

void AdServices::OnApllicationPause(bool paused) {
  for (auto& service : ad_services) service->OnApplicationPause(paused);
  // A pause while an ad shows is reported as quitting it; the show itself goes on until Update
  // finds its end.
  if (paused && active_service && active_service->state == AdService::STATE_SHOWING_AD)
    LogRemotely(active_service->service_id, MurvaneWrapper::LOG_TYPE_AD_QUIT, "none");
}

std::string AdServices::GetAdsLogForLocation(std::string_view keyword) {
  std::string text;
  for (const AdLocation& location : ad_locations) {
    const AdData& ad = *location.ad;
    if (location.keyword != keyword || !ad.ad_service) continue;
    const char* mark = ad.state == AdData::STATE_LOADING ? "?" : ad.state == AdData::STATE_LOADED ? "<color=green>+</color>" : "<color=red>-</color>";
    text += Text(keyword, ": ", ad.ad_service->title, " ", ad.type, " (<b>", mark, "</b>)\n");
  }
  return text;
}

// ---- The player's age and consent ----

void AdServices::WaitForPrivacySettings(bool lock_privacy_init) {
  // Accepted only while the layer is off and before any configuration was read. Success also opens
  // the setters below, and Init keeps the state set here while ads are switched on.
  if (ad_services_initialized || state != STATE_DISABLED) return LogInfo("AdServices.WaitForPrivacySettings: Failed to initialize.");
  is_privacy_init_locked = lock_privacy_init;
  allow_to_change_privacy_settings = true;
  state = STATE_WAITING_FOR_PRIVACY_SETTINGS;
  LogInfo("AdServices.WaitForPrivacySettings: Initialized successfully!");
}

void AdServices::SetAgeOverKidsProtectionLimit(bool value) {
  if (!allow_to_change_privacy_settings) return;
  const AppConfigSettings& config = AppConfig::settings;
  // Under both overrides the player's answer is saved but not applied, so it is there for a later
  // run without them.
  if (!config.override_privacy_comp || !config.override_age_settings) age_over_kids_protection_limit = value;
  SavedData::SetInt(AGE_LIMIT_KEY, value);
}

void AdServices::SetUserAge(int age) {
  if (!allow_to_change_privacy_settings) return;
  const AppConfigSettings& config = AppConfig::settings;
  if (!config.override_privacy_comp || !config.override_age_settings) user_age = age;
  SavedData::SetInt(AGE_KEY, age);
}

void AdServices::SetDataCollectionConsent(bool value) {
  if (!allow_to_change_privacy_settings) return;
  const AppConfigSettings& config = AppConfig::settings;
  if (!config.override_privacy_comp || !config.override_data_settings) consent_to_collect_data = value;
  SavedData::SetInt(CONSENT_KEY, value);
}

void AdServices::PrivacySettingsCollected() {
  if (!allow_to_change_privacy_settings) return;
  // Lets Update read the configuration; saved as well, so a later run that waits needs no new
  // answers.
  is_privacy_settings_collected = true;
  SavedData::SetInt(COLLECTED_KEY, 1);
}
