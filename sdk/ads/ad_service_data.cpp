/*
 * Shows one ad unit as a console row whose text and button follow the ad's state frame by frame.
 * Init binds the ad and the widgets, FrameStep repaints them, and ShowAd starts the ad directly at
 * its service and, once that accepts, records service and place for AdServices.
 */
#include "sdk/ads/ad_service_data.h"
#include "engine/scene/authored.h"
#include "sdk/ads/ad_services.h"

void AdServiceData::Init(std::shared_ptr<AdData> ad) {
  ad_data = std::move(ad);
  title = Object()->FindChild("title_obj")->FindInChildren<UiText>();
  const SceneObject* button = Object()->FindChild("button_obj");
  button_image = button->Find<UiImage>();
  button_text = button->FindInChildren<UiText>();
  title->SetText(Title());
}

std::string AdServiceData::Title() const {
  const AdData& ad = *ad_data;
  const bool isLimited = ad.max_attempts >= 0;
  // A negative max_attempts means no limit. With 5 allowed and attempt at 2, three loads are left;
  // an attempt below zero counts as 0, so all 5 are.
  const std::string most = isLimited ? Text(ad.max_attempts) : "unlimited", left = isLimited ? Text(ad.max_attempts - std::max(ad.attempt, 0)) : "unlimited";
  std::string next = "0.00s";
  if (ad.state == AdData::STATE_EMPTY) next = ad.CanLoadAd() ? Text(std::round(ad.preload_timeout * 100) / 100, "s") : "next session";
  return Text(ad.ad_service->title, ", type: ", ad.type, ", max load attempts: ", most, ", loads left: ", left, ", next load: ", next, ".");
}

void AdServiceData::FrameStep() {
  // Frames may come before Init has bound the ad and the button.
  if (!ad_data || !button_text || !button_image) return;
  title->SetText(Title());
  const bool isEmpty = ad_data->state == AdData::STATE_EMPTY, isLoading = ad_data->state == AdData::STATE_LOADING;
  button_text->SetText(isEmpty ? "Empty" : isLoading ? "Loading" : "Loaded");
  button_image->color = isEmpty ? Color{1, 1, 1, 1} : isLoading ? Color{1, 0.92f, 0.016f, 1} : Color{0, 1, 0, 1};
}

void AdServiceData::ShowAd() {
  if (!ad_data || ad_data->state != AdData::STATE_LOADED || !ad_data->ad_service->ShowAd(*ad_data)) return;
  AdServices::active_service = ad_data->ad_service;
  ad_data->ad_service->location_showing = ad_data->ad_location;
}

REGISTER_COMPONENT(AdServiceData)
