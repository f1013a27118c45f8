#pragma once
#include "engine/scene/component.h"
#include "sdk/ads/pelads/pel_ads_bridge.h"

/// The game's side of the maker's own ad plugin, on the object "Pelmora", to which the plugin sends its messages. Nothing happens
/// before somebody calls `Init`.
class PelAds : public Component {
 public:
  static void InitNativeBridge();
  static void Init();                            // may fail, and then be tried again
  /// Ads are loaded and shown only after `Init`.
  static NativeValue Call(PelAdsOperation operation, NativeValues arguments = {});
  static std::optional<ConversionModel> GetConversionModel();
  static void SetPanelOffset(AdOffset offset) { panel_offset = offset; }      // from the next `ShowPanel` on

  // ---- These wait for `Init` ----
  static void AddFilter(const std::string& filter) { CallAfterInit(PelAdsOperation::AddFilter, filter); }
  static void RemoveFilter(const std::string& filter) { CallAfterInit(PelAdsOperation::RemoveFilter, filter); }
  static void GetFilters(std::function<void(const std::vector<std::string>&)> done);
  static void SetTargetAdCampaign(const std::string& campaign) { CallAfterInit(PelAdsOperation::SetTargetAdCampaign, campaign); }
  static void GetTargetAdCampaign(std::function<void(const std::string&)> done);

  void Created() override;

  static inline Ref<PelAds> instance;
  static inline std::unique_ptr<InterfaceNativeBridge> pelAds = std::make_unique<PelAdsDummy>();      // Android's where there is a Java side
  static inline std::function<void(const PelAdsEvent&)> onEvent;               // belongs to the network's adapter
  static inline bool is_initialized = false;

  BOOST_DESCRIBE_CLASS(PelAds, (Component), (), (), ())

 private:
  static void AfterInit(std::function<void()> call);
  static void CallAfterInit(PelAdsOperation operation, const std::string& argument) {
    AfterInit([=] { Call(operation, {argument}); });
  }

  static inline AdOffset panel_offset;
  static inline std::vector<std::function<void()>> waiting;
};
