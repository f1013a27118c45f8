#pragma once
#include <vector>
#include "engine/data/table.h"
#include "sdk/native/deep_link_controller.h"

/// One link that the game answers, on one platform.
struct DeepLinkData {
  bool enabled = false;
  std::string scheme, authority, route;
};
BOOST_DESCRIBE_STRUCT(DeepLinkData, (), (enabled, scheme, authority, route))

struct PlatformDeepLinkData {
  bool enabled = false;
  std::string platform;
  std::vector<DeepLinkData> deep_links;
};
BOOST_DESCRIBE_STRUCT(PlatformDeepLinkData, (), (enabled, platform, deep_links))

struct DeepLinkConfigObject {
  std::vector<PlatformDeepLinkData> platform_deep_link_data;
};
BOOST_DESCRIBE_STRUCT(DeepLinkConfigObject, (), (platform_deep_link_data))

/// Takes the links that open the game, or arrive while it runs, to the controller that serves them. Only the links that the
/// configuration allows on this platform count; all others are ignored.
class DeepLinkingManager : public Component {
 public:
  static inline Ref<DeepLinkingManager> instance;

  void RegisterController(DeepLinkController* controller);
  void OnDeepLinkActivated(const std::string& url);

  void Created() override;

 private:
  TableAsset<DeepLinkConfigObject> deep_link_config;
  std::vector<Ref<DeepLinkController>> controllers;
  std::vector<DeepLinkData> enabled_deep_links;                         // on this platform
  std::vector<Ref<DeepLinkController>> deep_link_controller_instances;  // in the order of registering

  BOOST_DESCRIBE_CLASS(DeepLinkingManager, (Component), (), (), (deep_link_config, controllers))
};
