#pragma once
#include <deque>
#include <functional>
#include <map>
#include <string>
#include <vector>
#include "engine/scene/component.h"
#include "sdk/native/pel_tools_bridge.h"

/// The plugin's answer to an operation on the shared storage.
struct PelToolsAsyncData {
  std::string operation;               // "get", "set" or "remove"
  std::string key, value;              // as stored: cipher texts
};

/// How a read of the shared storage ended. After `Failed` nobody knows what it holds.
enum class SharedValue { Found, Absent, Failed };

/// The game's side of the native tools plugin, one for the whole run. Keys and values go through the shared storage
/// encrypted. Without the component, or on a device without the plugin, every read gives its default at once and every
/// write answers false.
class PelTools : public Component {
 public:
  static inline Ref<PelTools> instance;
  static inline std::unique_ptr<IPelToolsNativeBridge> pelTools;       // made with the first component, unless there is one
  /// Gets the device's app-set id some time after `RequestDeviceId`.
  static inline std::function<void(const std::string&)> onReceivedDeviceAppSetId;

  // ---- Shared storage. What is asked for one key happens in the order of asking ----
  /// The text is empty unless the value was found.
  static void ReadValueAsync(std::string key, std::function<void(SharedValue, const std::string&)> callback);
  static void GetValueAsync(std::string key, std::function<void(const std::string&)> callback, std::string default_value = {});
  /// `callback` hears whether the value is kept.
  static void SetValueAsync(std::string key, std::string value, std::function<void(bool)> callback = {});
  // Waiting for the disk:
  static void SetValue(const std::string& key, const std::string& value);
  static std::string GetValue(const std::string& key, const std::string& default_value = {});
  static void RemoveValue(const std::string& key);

  // ---- Other services of the plugin ----
  static bool ContainsDataInPackage(const std::string& data) { return pelTools && pelTools->ContainsDataInPackage(data); }
  static void RequestDeviceId();
  static void TrackSubscriptionInstall(const std::string& tracking_url);
  static void TrackSubscriptionClick(const std::string& ad_bundle_id, const std::string& referrer);
  static void SetProductionAppId(const std::string& app_id);
  static void SetPlatformName(const std::string& platform_name);
  static void SetDebugMode(bool enabled);

  /// Called by the plugin: {"key": EVENT, "value": TEXT}.
  void OnReceiveNativeEvent(const std::string& key_value_pair);

  void Created() override;
  void FirstFrame() override;

  BOOST_DESCRIBE_CLASS(PelTools, (Component), (OnReceiveNativeEvent), (), ())

 private:
  Routine SetValuesFromAppConfig();
  Routine Read(std::string key, std::function<void(SharedValue, const std::string&)> callback);
  Routine Write(std::string key, std::string value, std::function<void(bool)> callback);
  void AddRoutineToList(const std::string& key, Routine routine);
  void OnOperationEnded(const std::string& key);
  const PelToolsAsyncData* FindAnswer(const char* operation, const std::string& key) const;
  void DropAnswers(const char* operation, const std::string& key);
  void TryInvokeEvent(const std::string& key, const std::string& value);

  std::map<std::string, std::deque<Routine>> pending_operations;       // by plain key: what waits behind the one that runs
  std::vector<PelToolsAsyncData> receivedAsyncValues;                  // not yet taken
};
