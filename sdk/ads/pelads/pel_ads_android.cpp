/*
 * Carries operations and message names over to the plugin's static Java methods. InitNativeBridge
 * fetches the activity, context and bridge object, then tells Java which scene object and method
 * names to send messages to. Call depends on those objects, and shapes the arguments and method
 * name to what the Java side takes.
 */
#include "sdk/ads/pelads/pel_ads_bridge.h"

void PelAdsAndroid::InitNativeBridge(const std::string& object_name) {
  JavaCalls* java = JavaCalls::instance.get();
  if (!java) return;
  activity = java->CurrentActivity();
  context = java->ApplicationContext(activity);
  nativeBridge = java->GetInstance(ANDROID_NATIVE_BRIDGE_CLASS, activity);
  if (!nativeBridge) return;

  using enum PelAdsEvent::eventId;
  // Each row is an unbroken range of event ids, so reordering the enum changes what Java receives.
  // For setPanelEvents that is the object's name followed by five names, from PANEL_LOADED to
  // PANEL_ERROR.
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
  // Without a bridge, capping is reported as enabled; the other operations have no answer.
  if (!nativeBridge) return operation == GetIsCappingEnabled ? NativeValue(true) : NativeValue();
  if (operation == InitSharedData || operation == TrackInstall) return {};          // the plugin for Android has neither
  if (operation == SetSpeedTestPacketUrl && !activity) return {};

  JavaCalls& java = *JavaCalls::instance;
  // The two numbers become one Java object: an id with 3 and -5 turns into the id and an AdOffset
  // of (3, -5).
  if (operation == ShowPanel) arguments = {arguments.at(0), java.New(AD_OFFSET_CLASS, {{"x", arguments.at(1)}, {"y", arguments.at(2)}})};
  const bool isOfPanel = operation >= LoadPanel;
  if (operation == Init || operation >= LoadInterstitial) {
    if (!context || (isOfPanel && !activity)) return {};
    // Context goes in first and the activity then in front of it, so a panel call begins with
    // activity, context. Init and the other ads get the context alone.
    arguments.insert(arguments.begin(), context);
    if (isOfPanel) arguments.insert(arguments.begin(), activity);
  }
  std::string method = operation == GetConversionModel ? "GetConversionModelJson" : EnumName(operation);
  // Lowers the first letter, which must be a capital: ShowPanel becomes showPanel.
  method[0] += 'a' - 'A';
  return java.CallStatic(ANDROID_NATIVE_BRIDGE_CLASS, method, arguments);
}
