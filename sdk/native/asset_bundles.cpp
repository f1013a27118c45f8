#include "sdk/native/asset_bundles.h"
#include <memory>
#include "engine/base/log.h"
#include "engine/data/files.h"
#include "engine/data/task_queue.h"
#include "engine/device/device.h"

void AssetBundlesWrapper::LoadAssetBundle(const std::string& name, Receiver receiver) {
  std::string platform = Device::SystemName();
  if (platform == "Android") return GetAssetBundle("CustomPlatform", name, std::move(receiver));
  if (platform == "iOS") return GetAssetBundle("iOS", name, std::move(receiver));
  LogInfo("Platform not supported: " + platform);
  receiver(std::nullopt);
}

void AssetBundlesWrapper::GetAssetBundle(const std::string& folder, const std::string& name, Receiver receiver) {
  std::string path = Files::ContentPath("AssetBundles/" + folder + "/" + name);
  auto bundle = std::make_shared<std::optional<std::string>>();
  TaskQueue::Run(path, [=] { *bundle = Files::Read(path); }, [=] { receiver(std::move(*bundle)); });
}
