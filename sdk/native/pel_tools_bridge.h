#pragma once
#include <memory>
#include <string>

/// The maker's native tools plugin: a key-value storage that all of the maker's apps on the device share, and what only the
/// system knows. This base is a device without the plugin, such as Apple's. Answers marked "later" come as events, by a call of the
/// operation `OnReceiveNativeEvent` on the scene object named in `Init`.
class IPelToolsNativeBridge {
 public:
  virtual ~IPelToolsNativeBridge() = default;
  /// Else nothing is ever answered.
  virtual bool IsAvailable() const { return false; }

  virtual void Init(const std::string& /*event_object_name*/) {}
  virtual void SetDebugMode(bool /*enabled*/) {}
  virtual void SetValue(const std::string& /*key*/, const std::string& /*value*/) {}
  virtual std::string GetValue(const std::string& /*key*/, const std::string& default_value) { return default_value; }
  virtual void RemoveValue(const std::string& /*key*/) {}
  /// The app package declares this entry, for instance a permission.
  virtual bool ContainsDataInPackage(const std::string& /*data*/) { return false; }
  virtual void RequestDeviceId() {}                                                             // later
  virtual void TrackSubscriptionInstall(const std::string& /*tracking_url*/) {}
  virtual void TrackSubscriptionClick(const std::string& /*ad_bundle_id*/, const std::string& /*referrer*/) {}
  virtual void SetProductionAppId(const std::string& /*production_app_id*/) {}
  virtual void SetPlatformName(const std::string& /*platform_name*/) {}
  virtual void GetValueAsync(const std::string& /*key*/, const std::string& /*default_value*/) {}     // later
  virtual void SetValueAsync(const std::string& /*key*/, const std::string& /*value*/) {}             // later
  virtual void RemoveValueAsync(const std::string& /*key*/) {}                                        // later
};

/// The one for the device at hand.
std::unique_ptr<IPelToolsNativeBridge> MakePelToolsBridge();
