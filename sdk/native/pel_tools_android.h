#pragma once
#include "engine/base/log.h"
#include "sdk/native/java_calls.h"
#include "sdk/native/pel_tools_bridge.h"

/// Calls the plugin's Java class. Until `Init` has found it, nothing happens. What fails there is logged and has no answer.
class PelToolsAndroid : public IPelToolsNativeBridge {
 public:
  static constexpr const char* ANDROID_NATIVE_BRIDGE_CLASS = "com.pelmora.tools.game.GameBridge";

  bool IsAvailable() const override { return nativeBridge && activity; }

  void Init(const std::string& event_object_name) override {
    JavaCalls& java = *JavaCalls::instance;
    if (!nativeBridge) {
      activity = java.CurrentActivity();
      context = java.ApplicationContext(activity);
      nativeBridge = java.GetInstance(ANDROID_NATIVE_BRIDGE_CLASS, activity);
      Call("setEventObjectName", {event_object_name});
    }
    Call("init", {activity, context});
  }
  void SetDebugMode(bool enabled) override { Call("setDebugMode", {enabled}); }
  void SetValue(const std::string& key, const std::string& value) override { Call("setValue", {key, value}); }
  std::string GetValue(const std::string& key, const std::string& default_value) override {
    const NativeValue answer = Call("getValue", {key, default_value});
    const std::string* value = std::get_if<std::string>(&answer);
    return value && !value->empty() ? *value : default_value;
  }
  void RemoveValue(const std::string& key) override { Call("removeValue", {key}); }
  bool ContainsDataInPackage(const std::string& data) override { return Call("containsDataInPackage", {data}) == NativeValue(true); }
  void RequestDeviceId() override { Call("requestDeviceId"); }
  void TrackSubscriptionInstall(const std::string& tracking_url) override { Call("trackSubscriptionInstall", {tracking_url}); }
  void TrackSubscriptionClick(const std::string& ad_bundle_id, const std::string& referrer) override {
    Call("trackSubscriptionClick", {ad_bundle_id, referrer});
  }
  void SetProductionAppId(const std::string& production_app_id) override { Call("setProductionAppId", {production_app_id}); }
  void SetPlatformName(const std::string& platform_name) override { Call("setPlatformName", {platform_name}); }
  void GetValueAsync(const std::string& key, const std::string& default_value) override { Call("getValueAsync", {key, default_value}); }
  void SetValueAsync(const std::string& key, const std::string& value) override { Call("setValueAsync", {key, value}); }
  void RemoveValueAsync(const std::string& key) override { Call("removeValueAsync", {key}); }

 private:
  NativeValue Call(const char* method, const NativeValues& arguments = {}) {
    NativeValue answer;
    if (IsAvailable()) Guarded("the native tools", [&] { answer = JavaCalls::instance->CallStatic(ANDROID_NATIVE_BRIDGE_CLASS, method, arguments); });
    return answer;
  }

  JavaObject activity, context, nativeBridge;
};
