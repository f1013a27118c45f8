#pragma once
#include <deque>
#include <functional>
#include <map>
#include "sdk/ads/ad_service.h"

struct AppConfigAd;
struct AppConfigLocation;

/// The game's way to ads: loads them ahead from the networks that the configuration names, and chooses one for a place. The game
/// ships with the setting "show_ads" off. Then nothing of all this is ever made, loaded or shown, whatever a configuration says,
/// and every feature takes its way without ads. Only a developer can switch it on, in the console.
class AdServices {
 public:
  enum State { STATE_DISABLED, STATE_LOADING_CONFIG, STATE_WAITING_FOR_PRIVACY_SETTINGS, STATE_ENABLED, STATE_SHOWING_AD };
  using OnAdFinished = std::function<void(bool completed)>;

  static void Init();
  static void Update();
  static void OnApllicationPause(bool paused);

  static bool CanShowAd(std::string_view keyword);
  /// False when nothing was shown; `callback` is then never called. Else it is, once, in a later frame.
  static bool ShowAd(std::string_view keyword, OnAdFinished callback = {});
  static bool RewardedAdsEnabled();
  static inline bool allowedByMembership = true;           // rewarded ads; the membership tells, where it is on offer
  static void HidePanelAd(bool animated);
  static void HideBannerAd();
  static void SetAdLoadPreferences(const AdPreferences& preferences) { ad_load_preferences = preferences; }

  // ---- For games that ask for the player's age and consent. This comes before `Init`; without it the setters do nothing ----
  /// The configuration isn't read before `PrivacySettingsCollected`, and with the lock not before `UnlockPrivacyInit`.
  static void WaitForPrivacySettings(bool lock_privacy_init);
  static void UnlockPrivacyInit() { is_privacy_init_locked = false; }
  static void SetAgeOverKidsProtectionLimit(bool value);
  static void SetUserAge(int age);
  static void SetDataCollectionConsent(bool value);
  static void PrivacySettingsCollected();

  // ---- For the developers' console: a mark for each ad of a place ----
  static std::string GetAdsLog() { return GetAdsLogForLocation(AdLocation::KEYWORD_BETWEEN_SCENES) + GetAdsLogForLocation(AdLocation::KEYWORD_MOVIE_THEATER); }
  static std::string GetAdsLogForLocation(std::string_view keyword);

  static AdService* FindService(int id);                       // null when there is none
  /// How the adapter of a network is made, by its id. Networks that aren't here are left out.
  static std::map<int, std::unique_ptr<AdService> (*)()> adapters;

  static inline State state = STATE_DISABLED;                  // the game, the membership and the console set it too
  static inline std::vector<std::shared_ptr<AdData>> unique_ads;             // one for each network, key and type
  static inline std::vector<std::unique_ptr<AdService>> ad_services;
  static inline std::deque<AdLocation> ad_locations;           // in the configuration's order; others point into it
  static inline AdService* active_service = nullptr;           // whose ad shows
  static inline double forced_ads_timeout = 0, forced_location_branch_end_timeout = 0;       // seconds until one may come unasked
  static inline int interstitials_shown = 0, interstitial_videos_shown = 0, rewarded_videos_shown = 0, total_shown = 0;      // in this run
  static inline bool age_over_kids_protection_limit = false, consent_to_collect_data = false;
  static inline int user_age = 1;                              // 1: unknown
  static inline bool ad_services_initialized = false;          // the configuration has been read
  static inline bool allow_to_change_privacy_settings = false;

 private:
  static void ReadAppConfig();
  static void AddNetwork(const AppConfigAdNetwork& network);
  static void AddAd(const AppConfigLocation& place, const AppConfigAd& entry);
  static void Preload(float time);
  static void HandleAudio();
  static void EndShow();
  static bool CanShowForcedAd(std::string_view keyword);
  static std::vector<AdLocation*> SelectLocations(std::string_view keyword);

  static inline std::optional<AdPreferences> ad_load_preferences;
  static inline int next_ad_delay = 0, forced_location_delay = 0;            // seconds
  static inline bool ad_completed = false;                                   // the last show
  static inline bool is_privacy_settings_collected = false, is_privacy_init_locked = false;
  static inline float adShowingStateTimer = 0;
  static inline DateTime start_show_ad;
  static inline OnAdFinished m_onAdFinishedCallback;
};
