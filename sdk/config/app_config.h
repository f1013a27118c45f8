#pragma once
#include <memory>
#include <string>
#include <vector>
#include "engine/scene/event.h"
#include "sdk/config/app_config_settings.h"

class HttpRequest;

/// What the store that delivered the game left beside it, on platforms with many stores.
struct UDPData {
  std::string key, udpStore, udpClientId, CloudProjectId;
};
BOOST_DESCRIBE_STRUCT(UDPData, (), (key, udpStore, udpClientId, CloudProjectId))

/// The configuration that the maker keeps for this game: from the first of two mirrors that answers well, else the copy
/// kept from the last time, else the one built in. Read `info`, `settings`, `ads` and `ad_networks` only once `state` is
/// STATE_LOADED; with nothing to load from (no addresses, no network) that is in the first frame.
class AppConfig {
 public:
  enum State { STATE_LOADING, STATE_LOADED, STATE_FAILED, STATE_DISABLED };
  enum Account : int { ACCOUNT_PELMORA, ACCOUNT_ZOFFLE, ACCOUNT_HARVOLT, ACCOUNT_QUORVEL };
  static constexpr const char *BUNDLE_ID_POSTFIX_FREE = ".free", *BUNDLE_ID_POSTFIX_FULL = ".full";
  static constexpr const char *CONFIG_FILE_NAME_JSON = "app_config.json", *CONFIG_FILE_NAME_XML = "app_config.xml";      // in the player's folder
  static constexpr const char* CONFIG_FILE_NAME_ANDROID = "app_config.android";                                         // built in
  static constexpr const char* PACKAGE_VERSION = "2021-02-25";
  static constexpr double CONFIG_LOAD_TIMEOUT = 30;      // seconds, for each mirror and before all is tried again

  static void Init();
  static void Update();
  /// For builds that several stores deliver: `platform_name` becomes that of the store which left its file.
  static void UpdatePlafromNameFromUDP();

  /// Whenever one is taken into use: where it came from, and after how many seconds.
  static inline Event<const std::string&, double> onLoaded;

  static inline State state = STATE_LOADING;
  static inline AppConfigInfo info;
  static inline std::vector<AppConfigLocation> ads;
  static inline AppConfigSettings settings;
  static inline std::vector<AppConfigAdNetwork> ad_networks;

  static inline std::string platform_name = "android";
  static inline std::string production_app_id = "1620";
  static inline std::string bundle_id_postfix = BUNDLE_ID_POSTFIX_FREE;
  static inline Account account = ACCOUNT_PELMORA;       // whose privacy page and shops these are
  static inline bool using_embeded_config = false;
  static inline UDPData udp_store_data;

  /// The first label of the host: "config" for https://config.example.com/; "undefined" when there is none.
  static std::string GetURLSubdomain(const std::string& url);
  /// What other programs on the device read of the configuration.
  static std::string GenerateAppConfigXML(const std::string& production_app_id);

 private:
  static void LoadConfig();
  static void FailedToLoad();
  static bool InitData(const std::string& text);
  static void WriteConfigToFile(const std::string& text);

  static inline std::vector<std::string> config_urls;
  static inline size_t url_index = 0;
  static inline std::shared_ptr<HttpRequest> config_loader;
  static inline double load_time = 0, retry_timeout = 0;      // seconds
};
