/*
 * Loads and shows SuperAwesome ads, whose units may each have several placements, and reports the
 * plugin's events to the shared ad bookkeeping. A load asks for one placement and a show searches
 * the whole list, since the ad does not record which was picked. Events come back with a placement
 * and a video flag, from which the type is filled in before they are followed.
 */
#include "sdk/ads/networks/super_awesome_wrapper.h"
#include "engine/base/random.h"
#include "sdk/ads/ad_services.h"
#include "sdk/config/app_config.h"

void SuperAwesomeWrapper::Init() {
  SDKDebug::InitDebugService(debug_service);
  Log("Init");
  // This key merely decides whether the network starts; it is not passed to the plugin, which gets
  // its options alone.
  if (KeyOfPlayer(settings.key1, settings.key1_no_comp).empty()) return;
  SuperAwesomePlugin::instance->Init({.hasCloseButton = AppConfig::settings.super_awesome_skipable_ads});
  SuperAwesomePlugin::instance->onEvent = [](bool is_video, int placement_id, SAEvent event) {
    if (auto* adapter = static_cast<SuperAwesomeWrapper*>(AdServices::FindService(SERVICE_SUPER_AWESOME))) adapter->OnEvent(is_video, placement_id, event);
  };
  state = STATE_ENABLED;
}

std::vector<int> SuperAwesomeWrapper::Placements(const AdData& ad) {
  std::vector<int> placements;
  // A piece that is no number becomes 0 and keeps its place, so "11;x" gives 11 and 0.
  for (const std::string& id : Split(KeyOfPlayer(ad.key, ad.key_no_comp), ';')) placements.push_back(ParseInt(id).value_or(0));
  return placements;
}

bool SuperAwesomeWrapper::LoadAd(AdData& ad, const AdPreferences*) {
  const bool isVideo = ad.type == AdData::TYPE_VIDEO;
  if (ad.state != AdData::STATE_EMPTY || (!isVideo && ad.type != AdData::TYPE_INTERSTITIAL)) return false;
  return OrFalse("SuperAwesome: LoadAd", [&] {
    std::vector<int> placements = Placements(ad);
    const int id = Random::Pick(placements);
    Log(Text("Load ", isVideo ? "Video" : "Interstitial", " ad with key: ", id));
    ad.SetStartedLoading();
    SuperAwesomePlugin::instance->Load(isVideo, id);
    return true;
  });
}

bool SuperAwesomeWrapper::ShowAd(AdData& ad) {
  AdService::ShowAd(ad);
  const bool isVideo = ad.type == AdData::TYPE_VIDEO;
  if (!isVideo && ad.type != AdData::TYPE_INTERSTITIAL) return false;
  return OrFalse("SuperAwesome: ShowAd", [&] {
    SuperAwesomePlugin& plugin = *SuperAwesomePlugin::instance;
    // With "11;22" and only 22 loaded, 11 is skipped and 22 plays. The ad is not emptied on this
    // path; the row for adClosed does that.
    for (int id : Placements(ad)) {
      if (!plugin.HasAdAvailable(isVideo, id)) continue;
      Log(Text("Show ", isVideo ? "Video" : "Interstitial", " ad with key: ", id));
      plugin.Play(isVideo, id);
      state = STATE_SHOWING_AD;
      return true;
    }
    // No placement was ready, so the ad is emptied and LoadAd will accept it again.
    ad.SetEmpty();
    return false;
  });
}

void SuperAwesomeWrapper::OnEvent(bool is_video, int placement_id, SAEvent event) {
  using E = NetworkEvent;
  // Indexed by SAEvent, so the rows must keep its order. The type is null here because one row
  // serves both videos and interstitials.
  static constexpr E EVENTS[] = {{"loaded", nullptr, E::NOTHING, E::LOADED, EVENT_LOADED},
                                 {"empty", nullptr, E::NOTHING, E::EMPTY},
                                 {"failed to load", nullptr, E::NOTHING, E::EMPTY},
                                 {"already loaded", nullptr, E::NOTHING, E::LOADED},
                                 {"shown", nullptr, E::STARTED, E::AS_THEY_ARE, EVENT_SHOW},
                                 {"failed to show", nullptr, E::FAILED},
                                 {"clicked", nullptr, E::NOTHING, E::AS_THEY_ARE, EVENT_CLICK},
                                 {"ended", nullptr, E::REWARDED},
                                 {"closed", nullptr, E::ENDED, E::EMPTY, EVENT_FINISHED}};
  const bool isOfShow = event == SAEvent::adFailedToShow || event == SAEvent::adEnded || event == SAEvent::adClosed;
  // The range check comes before the table is read. Failure to show, end and close count only
  // while an ad of this network is showing, so a stray one cannot end or reward a show that is not
  // running.
  if (size_t(event) >= std::size(EVENTS) || (isOfShow && state != STATE_SHOWING_AD)) return;
  // A copy, because the table is constant and the text, type and show step are changed below.
  NetworkEvent here = EVENTS[int(event)];
  // Built before the line is replaced, while it still holds the row's own text: closing placement
  // 22 gives "closed with placement id: 22".
  const std::string more = Text(here.line, " with placement id: ", placement_id);
  here.line = is_video ? "Event Video ad " : "Event Interstitial ad ";
  here.type = is_video ? AdData::TYPE_VIDEO : AdData::TYPE_INTERSTITIAL;
  // An interstitial is complete as soon as it starts, while a video has its reward from adEnded.
  if (!is_video && here.show == E::STARTED) here.show = E::STARTED_COMPLETE;
  Follow(here, more);
}
