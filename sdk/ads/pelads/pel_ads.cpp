/*
 * Stands between the game and the ad plugin: picks the bridge, passes operations to it, and brings
 * the plugin's messages to onEvent. Messages arrive either by name, as operations registered on
 * this component, or through callbacks given to the bridge, and both ways end in Receive. Requests
 * that need a started plugin queue in waiting until Init succeeds and runs them in order.
 */
#include "sdk/ads/pelads/pel_ads.h"
#include "engine/scene/authored.h"
#include "engine/scene/messages.h"
#include "sdk/util/single_instance.h"

void PelAds::Created() {
  // The bridge is replaced only for the instance that is kept, and only with a Java side;
  // otherwise the dummy stays.
  if (KeepSingle(this, instance) && JavaCalls::instance) pelAds = std::make_unique<PelAdsAndroid>();
}

namespace {
void Receive(int id, const std::string& message) {
  if (PelAds::onEvent) PelAds::onEvent({PelAdsEvent::eventId(id), message});
}
}  // namespace

void PelAds::InitNativeBridge() {
  pelAds->InitNativeBridge(instance->Name());
  for (size_t id = 0; id < PelAdsEvent::METHOD_NAMES.size(); ++id) {
    // This request gets no receiver here, nor in AddReceivers; the two must agree.
    if (id == PelAdsEvent::PODUCTION_APP_ID_REQUEST) continue;
    AcceptMessages(instance->Name(), PelAdsEvent::METHOD_NAMES[id]);
    pelAds->SetEventCallback(PelAdsEvent::eventId(id), [id](const std::string& message) { Receive(int(id), message); });
  }
}

void PelAds::Init() {
  if (is_initialized) return;
  pelAds->Call(PelAdsOperation::Init);
  // Set after the plugin's call, so an exception leaves Init free to be tried again, and before
  // the queue runs, so that AfterInit calls instead of queueing anew. The exchange empties the
  // queue first, so a request is not run twice.
  is_initialized = true;
  for (const auto& call : std::exchange(waiting, {})) AfterInit(call);
}

NativeValue PelAds::Call(PelAdsOperation operation, NativeValues arguments) {
  // Relies on the enum's order: the operations from LoadInterstitial to the end need Init.
  if (operation >= PelAdsOperation::LoadInterstitial && !is_initialized) return {};
  // The offset goes behind the caller's argument, where the Android bridge reads it as arguments 1
  // and 2.
  if (operation == PelAdsOperation::ShowPanel) arguments.insert(arguments.end(), {panel_offset.x, panel_offset.y});
  return pelAds->Call(operation, std::move(arguments));
}

std::optional<ConversionModel> PelAds::GetConversionModel() {
  const NativeValue answer = Call(PelAdsOperation::GetConversionModel);
  const std::string* text = std::get_if<std::string>(&answer);
  const Json json = text ? Json::Parse(*text) : Json();
  // No answer, an answer that is not text, and JSON that is not an object all end as no model.
  if (!json.IsObject()) return std::nullopt;
  ConversionModel model;
  FromJson(json, model);
  return model;
}

// ---- After its start ----

void PelAds::AfterInit(std::function<void()> call) {
  if (!is_initialized) return waiting.push_back(std::move(call));
  Guarded("what waits for the ad plugin", call);
}

void PelAds::GetFilters(std::function<void(const std::vector<std::string>&)> done) {
  AfterInit([=] {
    const NativeValue answer = Call(PelAdsOperation::GetFilters);
    // An answer of another kind, or none, still reaches done, as an empty list.
    const auto* filters = std::get_if<std::vector<std::string>>(&answer);
    done(filters ? *filters : std::vector<std::string>());
  });
}

void PelAds::GetTargetAdCampaign(std::function<void(const std::string&)> done) {
  AfterInit([=] {
    const NativeValue answer = Call(PelAdsOperation::GetTargetAdCampaign);
    const std::string* campaign = std::get_if<std::string>(&answer);
    done(campaign ? *campaign : "");
  });
}

// ---- The plugin's messages: operations of this component, by the names that it uses ----

namespace {
// The id is a template argument because the receiver is a plain function pointer, to which a
// lambda with captures would not convert.
template <size_t... ID>
void AddReceivers(std::index_sequence<ID...>) {
  ClassRegistry::Add<PelAds>();
  auto add = [](size_t id, void (*receive)(Component&, const std::string&)) {
    if (id != PelAdsEvent::PODUCTION_APP_ID_REQUEST) ComponentType::Of<PelAds>().AddOperation({PelAdsEvent::METHOD_NAMES[id], receive});
  };
  (add(ID, [](Component&, const std::string& message) { Receive(ID, message); }), ...);
}
[[maybe_unused]] const bool isRegistered = ClassRegistry::AddLater([] { AddReceivers(std::make_index_sequence<PelAdsEvent::METHOD_NAMES.size()>()); });
}  // namespace
