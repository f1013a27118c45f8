/*
 * Keeps the state that ad network adapters share: the loading of units, the running show and the
 * reports about both. An adapter passes its network's news to `Follow`, which updates the show
 * first, then tracks the event and last marks the units. `AdData` turns those marks into waiting
 * times for the next load. `Update` is the way out for a show whose end isn't reported.
 */
#include "sdk/ads/ad_service.h"
#include "engine/net/http.h"
#include "engine/scene/clock.h"
#include "sdk/ads/ad_services.h"
#include "sdk/analytics/analytics_helper.h"
#include "sdk/analytics/murvane_wrapper.h"
#include "sdk/analytics/stats_tracker.h"
#include "sdk/config/app_config.h"
#include "sdk/util/time_utils.h"

// ---- A unit ----

void AdData::SetAdService(AdService& service) {
  // The limits are copied by value, so the service needs its settings from `SetData` before this.
  // Types not listed, such as "static" or "playable", keep their limit, by default -1 for none.
  ad_service = &service;
  const AppConfigAdNetworkSettings& limits = service.settings;
  if (type == TYPE_INTERSTITIAL) max_attempts = limits.max_interstitial_attempts;
  else if (type == TYPE_INTERSTITIAL_VIDEO) max_attempts = limits.max_interstitial_video_attempts;
  else if (type == TYPE_VIDEO) max_attempts = limits.max_rewarded_video_attempts;
  else if (type == TYPE_PANEL) max_attempts = limits.max_panel_attempts;
  else if (type == TYPE_BANNER) max_attempts = limits.max_banner_attempts;
}

void AdData::SetStartedLoading() {
  start_load_time = Clock::UnscaledTime();
  state = STATE_LOADING;
  preload_timeout = LOAD_TIMEOUT;
}

void AdData::SetLoaded() {
  MurvaneWrapper::Log(MurvaneWrapper::LOG_CATEGORY_ADS, MurvaneWrapper::GetAdNetworkObjectByServiceID(ad_network_id), MurvaneWrapper::LOG_TYPE_AD_LOADED,
                      type, Clock::UnscaledTime() - start_load_time);
  state = STATE_LOADED;
  // The next `SetEmpty` raises this to 0, which means no wait: a unit that was shown may load
  // again at once.
  attempt = -1;
}

void AdData::SetEmpty() {
  state = STATE_EMPTY;
  // Failures in a row give waits of 3, 6, 12 and 24 seconds, starting from an attempt of 0.
  preload_timeout = GetTimeoutLenght(++attempt);
}

int AdData::GetTimeoutLenght(int iteration) {
  constexpr int MOST_DOUBLINGS = 28;                           // 25 years
  // The cap keeps the shift within an int: 3 << 28 is 805306368, while 3 << 30 would no longer
  // fit. Longer runs of failures stay at that wait.
  return iteration <= 0 ? 0 : DEFAULT_TIMEOUT_LENGHT << std::min(iteration - 1, MOST_DOUBLINGS);
}

// ---- A show ----

void AdService::SetData(const AppConfigAdNetwork& data) {
  title = data.title;
  settings = data.settings;
}

bool AdService::ShowAd(AdData& ad) {
  // Notes for the show that begins. `state` isn't touched here, and `Update` counts down only in
  // STATE_SHOWING_AD. The unit's `ad_location` must be set by now, since reports about the show
  // use it.
  ad_failed_timeout = AD_FAILED_TIMEOUT_ANDROID;
  ad_showing = &ad;
  ad_show_start = DateTime::Now();
  location_showing = ad.ad_location;
  completed = false;
  return true;
}

void AdService::Update() {
  if (state != STATE_SHOWING_AD) return;
  ad_failed_timeout -= TimeUtils::capped_unscaled_delta_time();
  if (ad_failed_timeout > 0) return;
  MurvaneWrapper::LogError(MurvaneWrapper::LOG_CATEGORY_ADS, MurvaneWrapper::GetAdNetworkObjectByServiceID(service_id),
                           MurvaneWrapper::LOG_TYPE_ADS_REMOVED_SHOW_LOCK, "");
  // Counts as completed, though the network told of no end. It also leaves STATE_SHOWING_AD, so
  // this happens once for a show.
  AdCompleted(true);
}

void AdService::AdCompleted(bool completed) {
  state = STATE_ENABLED;
  // The parameter hides the member of the same name. A show also counts when it lasted longer than
  // the reward time: with 20 seconds set, one closed after 25 counts even if `completed` is false.
  ad_completed = completed || (DateTime::Now() - ad_show_start).TotalSeconds() > AppConfig::settings.ad_reward_time;
  if (!title.empty() && ad_showing) SDKDebug::onAdCompleted.Raise(title, ad_showing->type, ad_completed);
}

// ---- What a network tells ----

void AdService::Follow(const NetworkEvent& event, std::string_view more) {
  // An event that reports a failure, changes units or is tracked must name its type, as null can't
  // be made a string or compared with one.
  Log(Text(event.line, more));
  if (event.show == NetworkEvent::STARTED || event.show == NetworkEvent::STARTED_COMPLETE) {
    AdStarted();
    // A plain start clears the flag until REWARDED sets it; STARTED_COMPLETE has it set from the
    // beginning. ENDED then passes it on, so the reward has to be told before the end.
    completed = event.show == NetworkEvent::STARTED_COMPLETE;
  }
  if (event.show == NetworkEvent::REWARDED) completed = true;
  if (event.show == NetworkEvent::ENDED) AdCompleted(completed);
  // Loads may fail with the same event: that says nothing of an ad of another kind, or of one that has just ended.
  if (event.show == NetworkEvent::FAILED && state == STATE_SHOWING_AD && ad_showing->type == event.type) AdCompleted(false);
  // `location_showing` outlives the show, so an event that ends it can still be tracked with its
  // place.
  if (event.tracked) TrackEvent(event.tracked, location_showing, event.type);
  if (event.units == NetworkEvent::LOADED) SetAdLoaded(event.type);
  if (event.units == NetworkEvent::EMPTY) SetAdEmpty(event.type);
}

namespace {
// Without a key the type alone decides, which lets one event mark several units.
bool Matches(const AdData& ad, std::string_view type, const std::string* key) { return ad.type == type && (!key || ad.key == *key); }
}  // namespace

void AdService::SetAdLoaded(std::string_view type, const std::string* key) {
  for (AdData* ad : ads)
    if (Matches(*ad, type, key)) ad->SetLoaded();
}

void AdService::SetAdEmpty(std::string_view type, const std::string* key) {
  for (AdData* ad : ads)
    if (Matches(*ad, type, key)) ad->SetEmpty();
}

int AdService::GetAdState(std::string_view type, const std::string* key) const {
  for (const AdData* ad : ads)
    if (Matches(*ad, type, key)) return ad->state;
  return -1;
}

const std::string& AdService::KeyOfPlayer(const std::string& key, const std::string& key_no_comp) {
  // Returns a reference to one of the arguments, so both must outlive the use of the result.
  return AdServices::age_over_kids_protection_limit ? key_no_comp : key;
}

// ---- What the maker hears of it ----

void AdService::UpdateSessionAdStats(std::string_view event_type, std::string_view ad_type) {
  if (event_type != EVENT_SHOW) return;
  int* shown = ad_type == AdData::TYPE_INTERSTITIAL         ? &AdServices::interstitials_shown
               : ad_type == AdData::TYPE_INTERSTITIAL_VIDEO ? &AdServices::interstitial_videos_shown
               : ad_type == AdData::TYPE_VIDEO              ? &AdServices::rewarded_videos_shown
                                                            : nullptr;
  if (!shown) return;
  ++*shown;
  // Rises along with whichever of the three counters was raised: two interstitials and one
  // rewarded video make 3. Banners and other types reach neither.
  ++AdServices::total_shown;
}

void AdService::TrackEvent(const std::string& event_type, const AdLocation* location, const std::string& ad_type, const ImpressionData* impression_data) const {
  if (event_type.empty() || ad_type.empty() || title.empty()) return;
  if (event_type == EVENT_REQUEST && !AppConfig::settings.ad_requests_tracker_enabled) return;
  // Comes before the address is built, so the count sent with a show includes that show: the first
  // one sends 1.
  UpdateSessionAdStats(event_type, ad_type);
  AnalyticsHelper::TrackAdImpressions(title, event_type, location, ad_type, impression_data);

  // The query is appended directly, so the configured link must not bring one of its own. Names
  // are escaped as they may hold characters with a meaning in addresses.
  std::string url = Text(AppConfig::settings.ad_tracker_link, "?action=", Http::Escape(event_type), "&ad_network=", Http::Escape(title),
                         "&ad_type=", Http::Escape(ad_type));
  // The same three types that `UpdateSessionAdStats` counts; the two lists have to stay in step. A
  // shown banner sends 0.
  const bool isCounted = ad_type == AdData::TYPE_VIDEO || ad_type == AdData::TYPE_INTERSTITIAL_VIDEO || ad_type == AdData::TYPE_INTERSTITIAL;
  if (event_type == EVENT_SHOW) url += Text("&ad_count=", isCounted ? AdServices::total_shown : 0);
  // A location passed in must have its `ad` set, as the key is read from it. Without a location
  // these fields are left out.
  if (location) url += Text("&ad_id=", location->ad_id, "&ad_key=", Http::Escape(location->ad->key), "&ad_location=", Http::Escape(location->keyword),
                            "&ad_campaign_id=", location->campaign_id);
  StatsTracker::CallUrl(std::move(url));
}
