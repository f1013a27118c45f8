#pragma once
#include <functional>
#include <optional>
#include <string>

/// Packs of further content that an app brings along, one file for each platform.
class AssetBundlesWrapper {
 public:
  /// The file's bytes; nothing when there is none.
  using Receiver = std::function<void(std::optional<std::string> bundle)>;

  /// Read by a worker; `receiver` is called on the main thread.
  static void LoadAssetBundle(const std::string& name, Receiver receiver);
  static void GetAssetBundle(const std::string& folder, const std::string& name, Receiver receiver);
};
