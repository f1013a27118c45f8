#include "sdk/native/deep_linking_manager.h"
#include "engine/base/find.h"
#include "engine/device/device.h"
#include "engine/net/http.h"
#include "engine/scene/authored.h"
#include "sdk/analytics/sdk_debug.h"
#include "sdk/util/single_instance.h"
#include "sdk/util/system_utils.h"
#include <algorithm>
#include <cctype>
#include <optional>

namespace {

struct Link {
  std::string scheme, authority, path, query;
};

std::optional<Link> ParseLink(std::string_view url) {
  size_t schemeEnd = url.find("://");
  if (schemeEnd == url.npos) return std::nullopt;
  Link link{ToLower(url.substr(0, schemeEnd))};
  url = url.substr(schemeEnd + 3);
  url = url.substr(0, url.find('#'));
  size_t queryStart = std::min(url.find('?'), url.size());
  link.query = url.substr(queryStart);
  url = url.substr(0, queryStart);
  size_t pathStart = std::min(url.find('/'), url.size());
  link.authority = ToLower(url.substr(0, pathStart));
  link.path = url.substr(pathStart);
  return link;
}

std::string_view WithoutSlashes(std::string_view route) {
  while (route.starts_with('/')) route.remove_prefix(1);
  while (route.ends_with('/')) route.remove_suffix(1);
  return route;
}

bool IsName(std::string_view name) {
  return !name.empty() && name.front() != '.' &&
         std::ranges::all_of(name, [](unsigned char c) { return std::isalnum(c) || c == '_' || c == '.'; });
}

/// Nothing when a name comes twice: such a link is not to be trusted.
std::optional<LinkQuery> ParseQueryString(const std::string& query) {
  LinkQuery values;
  for (const std::string& part : Split(Replace(query, "?", "&"), '&')) {
    size_t sign = part.find('=');
    if (sign == part.npos || sign + 1 == part.size() || !IsName(part.substr(0, sign))) continue;
    if (!values.emplace(part.substr(0, sign), part.substr(sign + 1)).second) return std::nullopt;
  }
  return values;
}

void Log(const std::string& message) { SDKDebug::Log(SDKDebug::ServiceName::DeepLinking, "[DeepLinking] " + message); }

}  // namespace

std::string DeepLinkController::Decode(const std::string& value) { return Http::Unescape(value); }

void DeepLinkController::LogFailure(const char* name, const std::string& kind, const std::string& error) {
  Log(Text("Error! Provided parameter ", name, " cannot be converted to ", kind, ". \nFull message: ", error));
}

void DeepLinkingManager::Created() {
  if (!KeepSingle(this, instance)) return;
  SDKDebug::InitDebugService(SDKDebug::ServiceName::DeepLinking);
  std::string current_platform = PlatformUtils::GetCurrentPlatformName("unknown");
  if (deep_link_config) {
    for (const PlatformDeepLinkData& platform : deep_link_config->platform_deep_link_data) {
      if (!platform.enabled || platform.platform != current_platform) continue;
      std::copy_if(platform.deep_links.begin(), platform.deep_links.end(), std::back_inserter(enabled_deep_links),
                   [](const DeepLinkData& link) { return link.enabled; });
    }
  }
  for (const Ref<DeepLinkController>& controller : controllers) RegisterController(controller.Get());
  Device::SetLinkReceiver([](const std::string& url) {
    if (instance) instance->OnDeepLinkActivated(url);
  });
  if (!Device::LaunchLink().empty()) OnDeepLinkActivated(Device::LaunchLink());
}

void DeepLinkingManager::RegisterController(DeepLinkController* controller) {
  auto& known = deep_link_controller_instances;
  if (!controller) return Log("Error! Cannot register a null controller");
  if (Contains(known, controller))
    return Log(Text("Warning! Deep link controller of type '", controller->Type().name, "' already registered"));
  known.push_back(controller);
}

void DeepLinkingManager::OnDeepLinkActivated(const std::string& url) {
  std::optional<Link> link = ParseLink(url);
  if (!link) return;
  std::string_view route = WithoutSlashes(link->path);
  auto isMeant = [&](const auto& other) { return other.scheme == link->scheme && other.authority == link->authority; };
  if (std::ranges::none_of(enabled_deep_links,
                           [&](const DeepLinkData& enabled) { return isMeant(enabled) && WithoutSlashes(enabled.route) == route; }))
    return;
  std::optional<LinkQuery> query = ParseQueryString(link->query);
  if (!query) return;
  for (const Ref<DeepLinkController>& controller : deep_link_controller_instances) {
    if (!controller || !isMeant(*controller)) continue;
    for (const DeepLinkController::RouteMethodInstance& method : controller->routes)
      if (WithoutSlashes(method.route) == route) return method.call(*query);
  }
}

REGISTER_COMPONENT(DeepLinkingManager)
