#include "sdk/ads/pelads/pel_ads_bridge.h"

void PelAdsAndroid::InitNativeBridge(const std::string& object_name) {
  if (!java) return;
  activity = java->CurrentActivity();
  context = java->ApplicationContext(activity);
  const NativeValue bridge = java->CallStatic(ANDROID_NATIVE_BRIDGE_CLASS, "getInstance", {activity});
  if (const JavaObject* object = std::get_if<JavaObject>(&bridge)) nativeBridge = *object;
  if (!nativeBridge) return;

  using enum PelAdsEvent::eventId;
  constexpr struct { const char* method; int first, last; } RECEIVERS[] = {
      {"setStaticEvents", INTERSTITIAL_LOADED, INTERSTITIAL_ERROR},
      {"setVideoInterstitialEvents", INTERSTITIAL_VIDEO_LOADED, INTERSTITIAL_VIDEO_ERROR},
      {"setVideoEvents", REWARDED_VIDEO_LOADED, REWARDED_VIDEO_ERROR},
      {"setPlayableEvents", PLAYABLE_LOADED, PLAYABLE_ERROR},
      {"setPanelEvents", PANEL_LOADED, PANEL_ERROR},
      {"setProductionAppIdRequest", PODUCTION_APP_ID_REQUEST, PODUCTION_APP_ID_REQUEST},
      {"setConversionModelUpdate", CONVERSION_MODEL_UPDATE, CONVERSION_MODEL_UPDATE}};
  for (const auto& [method, first, last] : RECEIVERS) {
    NativeValues arguments = {object_name};
    for (int id = first; id <= last; ++id) arguments.push_back(PelAdsEvent::METHOD_NAMES[id]);
    java->CallStatic(ANDROID_NATIVE_BRIDGE_CLASS, method, arguments);
  }
}

NativeValue PelAdsAndroid::Call(PelAdsOperation operation, NativeValues arguments) {
  using enum PelAdsOperation;
  if (!nativeBridge) return operation == GetIsCappingEnabled ? NativeValue(true) : NativeValue();
  if (operation == InitSharedData || operation == TrackInstall) return {};          // the plugin for Android has neither
  if (operation == SetSpeedTestPacketUrl && !activity) return {};

  const bool isOfPanel = operation >= LoadPanel;
  if (operation == Init || operation >= LoadInterstitial) {
    if (!context || (isOfPanel && !activity)) return {};
    arguments.insert(arguments.begin(), context);
    if (isOfPanel) arguments.insert(arguments.begin(), activity);
  }
  for (NativeValue& argument : arguments)
    if (const AdOffset* offset = std::get_if<AdOffset>(&argument)) argument = java->New(AD_OFFSET_CLASS, {{"x", offset->x}, {"y", offset->y}});
  std::string method = operation == GetConversionModel ? "GetConversionModelJson" : EnumName(operation);
  method[0] += 'a' - 'A';
  return java->CallStatic(ANDROID_NATIVE_BRIDGE_CLASS, method, arguments);
}
