#include "sdk/config/app_config.h"
#include <set>
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/data/files.h"
#include "engine/device/settings.h"
#include "engine/net/http.h"
#include "engine/net/network_state.h"
#include "sdk/save/file_wrapper.h"
#include "sdk/util/log_text.h"
#include "sdk/util/system_utils.h"
#include "sdk/util/time_utils.h"

namespace {

struct AppConfigData {
  AppConfigInfo info;
  std::vector<AppConfigLocation> ads;
  AppConfigSettings settings;
  std::vector<AppConfigAdNetwork> ad_networks;
};
BOOST_DESCRIBE_STRUCT(AppConfigData, (), (info, ads, settings, ad_networks))

AppConfig::Account AccountOf(const std::string& bundle_id) {
  constexpr std::pair<const char*, AppConfig::Account> MAKERS[] = {{"com.pelmora.app", AppConfig::ACCOUNT_PELMORA},
                                                                   {"com.zoffle", AppConfig::ACCOUNT_ZOFFLE},
                                                                   {"com.harvolt", AppConfig::ACCOUNT_HARVOLT},
                                                                   {"games.quorvel", AppConfig::ACCOUNT_QUORVEL}};
  for (auto& [prefix, account] : MAKERS)
    if (bundle_id.starts_with(prefix)) return account;
  return AppConfig::ACCOUNT_PELMORA;
}

constexpr size_t LARGEST_CONFIG = 4 << 20;       // bytes; it is read again at every start

}  // namespace

void AppConfig::Init() {
  platform_name = PlatformUtils::GetCurrentPlatformName("android");
  std::string bundle_id = SystemUtils::GetBundleID();
  account = AccountOf(bundle_id);
  if (size_t point = bundle_id.rfind('.'); point != bundle_id.npos) {
    bundle_id_postfix = bundle_id.substr(point);
    LogInfo("Bundle ID postfix: " + bundle_id_postfix);
  }
  config_urls.clear();
  for (const char* mirror : {"config_url_1", "config_url_2"}) {
    std::string base = Settings::Text(mirror);
    if (base.empty()) continue;
    std::string url = Text(base, bundle_id, ".", platform_name, ".json?lang=", SystemUtils::GetSystemLanguageISOCode());
    if (production_app_id != "0") url += "&production_app_id=" + production_app_id;
    config_urls.push_back(std::move(url));
  }
  using_embeded_config = false;
  url_index = 0;
  LoadConfig();
}

void AppConfig::LoadConfig() {
  state = STATE_LOADING;
  load_time = 0;
  config_loader = nullptr;
  if (url_index >= config_urls.size()) return;
  LogInfo("Loading config: " + config_urls[url_index]);
  config_loader = Http::Get(config_urls[url_index], {.timeOut = CONFIG_LOAD_TIMEOUT, .largestBody = LARGEST_CONFIG});
}

void AppConfig::Update() {
  double time = TimeUtils::capped_unscaled_delta_time();
  if (state == STATE_FAILED) {
    retry_timeout -= time;
    if (retry_timeout <= 0) LoadConfig();
    return;
  }
  if (state != STATE_LOADING) return;
  load_time += time;
  if (!config_loader) return FailedToLoad();
  const std::string& url = config_urls[url_index];
  if (config_loader->HasSucceeded()) {
    if (!InitData(config_loader->Body())) return FailedToLoad();
    WriteConfigToFile(config_loader->Body());
    LogInfo("Config loaded from: " + url);
    onLoaded.Raise(GetURLSubdomain(url), load_time);
    config_loader = nullptr;
  } else if (config_loader->HasEnded() || load_time >= CONFIG_LOAD_TIMEOUT || !CanReach(IsOnThisDevice(url))) {
    FailedToLoad();
  }
}

/// The next mirror, then the copy from the last time, then the one built in, then all of it again after a while.
void AppConfig::FailedToLoad() {
  LogInfo("Config failed to load");
  // Or a late answer of this mirror would be taken for the next one's.
  if (config_loader) config_loader->Abort();
  config_loader = nullptr;
  if (++url_index < config_urls.size()) return LoadConfig();

  std::string cached = Files::DataPath(CONFIG_FILE_NAME_JSON), embedded = Files::ContentPath(Text("resources/", CONFIG_FILE_NAME_ANDROID, ".json"));
  if (Files::Exists(cached) && InitData(Files::Read(cached).value_or(""))) {
    LogInfo("Config loaded from: cached");
    onLoaded.Raise("cached", load_time);
  } else if (Files::Exists(embedded) && InitData(Files::Read(embedded).value_or(""))) {
    LogInfo("Config loaded from: embedded");
    info.country = "XX";
    using_embeded_config = true;
    onLoaded.Raise("embedded", load_time);
  } else {
    state = STATE_FAILED;
    url_index = 0;
    retry_timeout = CONFIG_LOAD_TIMEOUT;
  }
}

bool AppConfig::InitData(const std::string& text) {
  if (!text.starts_with('{')) return false;
  std::string error;
  Json json = Json::Parse(text, &error);
  // An error message of a server is an object too.
  if (error.empty() && (!json["info"].IsObject() || !json["settings"].IsObject())) error = "it has no info or no settings";
  if (!error.empty()) {
    LogInfo("AppConfig: Failed to initialize AppConfig with error: " + error);
    return false;
  }
  AppConfigData data;
  if (!FromJson(json, data, &error)) LogWarning("the configuration has a wrong value, which is left out: " + error);
  info = std::move(data.info);
  ads = std::move(data.ads);
  settings = std::move(data.settings);
  ad_networks = std::move(data.ad_networks);
  production_app_id = info.production_app_id;
  TimeUtils::unscaled_delta_time_cap = settings.unscaled_delta_time_cap;
  LogInfo("Config loaded: " + info.bundle_id);
  LogInfo(Text("App config rewarded_ads_enabled: ", YesNo(settings.rewarded_ads_enabled)));
  LogInfo(Text("App config interstitial_ads_enabled: ", YesNo(settings.interstitial_ads_enabled)));
  state = STATE_LOADED;
  return true;
}

void AppConfig::WriteConfigToFile(const std::string& text) {
  FileWrapper::WriteFileAsync(Files::DataPath(CONFIG_FILE_NAME_JSON), text);
  FileWrapper::WriteFileAsync(Files::DataPath(CONFIG_FILE_NAME_XML), GenerateAppConfigXML(production_app_id));
}

std::string AppConfig::GenerateAppConfigXML(const std::string& production_app_id) {
  std::string id = Replace(Replace(Replace(production_app_id, "&", "&amp;"), "<", "&lt;"), ">", "&gt;");
  return Text("<?xml version=\"1.0\" encoding=\"utf-8\"?><data><settings><production_app_id>", id, "</production_app_id></settings></data>");
}

std::string AppConfig::GetURLSubdomain(const std::string& url) {
  size_t start = url.find("//");
  if (start == url.npos) return "undefined";
  start += 2;
  size_t end = url.find_first_not_of("abcdefghijklmnopqrstuvwxyz0123456789", start);
  bool isLabel = end != url.npos && end > start && (url[end] == '.' || url[end] == '/');
  return isLabel ? url.substr(start, end - start) : "undefined";
}

void AppConfig::UpdatePlafromNameFromUDP() {
  std::string path = Files::DataPath(Text("Engine/", Settings::Text("cloud_project_id"), "/udp/udp.json")), error;
  if (!Files::Exists(path)) return;
  if (!FromJson(Json::Parse(Files::Read(path).value_or("")), udp_store_data, &error)) LogWarning(Text(path, ": ", error));
  static const std::set<std::string> STORES = {"Huawei", "Tpay", "JioGamesStore", "OneStore", "QooApp", "XiaomiStore", "SamsungGalaxyStore", "Htc",
                                               "Uptodown", "Apptutti"};
  const std::string& store = udp_store_data.udpStore;
  if (store == "UdpSandbox") platform_name = "udp";
  else if (STORES.contains(store)) platform_name = ToLower(store);
}
