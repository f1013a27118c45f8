/*
 * Checks how AdServices takes networks and ads from a configuration, loads them ahead, chooses one
 * for a place and sees a show through to its single answer. StartAds feeds the written
 * configuration, and the replaced adapters make ScriptedNetwork objects whose flags decide what
 * loads, fails or refuses. Play and Frame move the time on, so a delay can be checked shortly
 * before and shortly after it runs out. AdServices keeps its state in static members, which is why
 * the fixture resets it before and after each test.
 */
#include "engine/device/settings.h"
#include "sdk/account/membership/panel_ad_controller.h"
#include "sdk/account/membership/subscription_data_config.h"
#include "tests/unit/sdk_ads/ads_fixture.h"

namespace {

constexpr const char *VIDEO = AdData::TYPE_VIDEO, *INTERSTITIAL = AdData::TYPE_INTERSTITIAL;
constexpr std::string_view COINS = AdLocation::KEYWORD_REWARD_COINS, DOOR = AdLocation::KEYWORD_BETWEEN_SCENES;

// An adapter is called without arguments, so the network's number has to be part of the function
// itself.
template <int ID>
std::unique_ptr<AdService> Make() { return std::make_unique<ScriptedNetwork>(ID); }

// Replaces the adapters for the length of a test. Networks 1 to 3 exist here, and any other number
// in a configuration has nothing that could make it.
class Mediation : public AdsTest {
 protected:
  Mediation() { AdServices::adapters = {{1, Make<1>}, {2, Make<2>}, {3, Make<3>}}; }
  ~Mediation() override { AdServices::adapters = shipped; }
  // The cast is unchecked and the result of FindService is used at once, so ask only for a network
  // that has started from one of the test's adapters.
  static ScriptedNetwork& Net(int id) { return static_cast<ScriptedNetwork&>(*AdServices::FindService(id)); }
  // The result tells whether a show began; how it ended is added to answers later, "+" for
  // completed and "-" for not. The length of the text thus shows how often an answer came.
  bool Ask(std::string_view keyword) {
    return AdServices::ShowAd(keyword, [this](bool completed) { answers += completed ? "+" : "-"; });
  }
  std::string answers;

 private:
  // Initialized before the constructor's body runs, so it copies the adapters before they are
  // replaced.
  const decltype(AdServices::adapters) shipped = AdServices::adapters;
};

// ---- The configuration ----

TEST_F(Mediation, TheShippedGameNeverHasAds) {
  ASSERT_TRUE(Settings::Load());
  EXPECT_FALSE(Settings::Get("show_ads").Bool());
  StartAds({Network(1), Network(2)}, {Place(COINS, {Ad(1, "a", VIDEO)})}, R"("ad_tracker_enabled":true)", false);
  // Counted after the start, whose own requests are allowed. Nothing may be added to them,
  // although tracking is on in the configuration.
  const size_t requests = server.Requests().size();
  Play(100);
  EXPECT_EQ(AppConfig::ad_networks.size(), 2u) << "a configuration full of ads has come";
  EXPECT_EQ(AdServices::state, AdServices::STATE_DISABLED);
  EXPECT_FALSE(AdServices::RewardedAdsEnabled());
  // Ask runs whenever CanShowAd says no, so both ways are tried for each place.
  for (std::string_view keyword : {COINS, DOOR, AdLocation::KEYWORD_START_PANEL}) EXPECT_FALSE(AdServices::CanShowAd(keyword) || Ask(keyword));
  Play(100);
  EXPECT_TRUE(AdServices::ad_services.empty() && AdServices::unique_ads.empty() && answers.empty());
  EXPECT_EQ(server.Requests().size(), requests);
}

TEST_F(Mediation, TakesTheNetworksAndAdsThatItCanUse) {
  // Network 2 has no settings and 100 has no adapter, which leaves two services.
  StartAds({Network(1), R"({"ad_network_id":2,"title":"off"})", Network(100), Network(3, R"(,"max_rewarded_video_attempts":4)")},
           {Place(COINS, {Ad(1, "a", VIDEO), Ad(2, "a", VIDEO), Ad(3, "a", VIDEO), R"({"ad_network_id":1,"key":"b","type":"video"})"}),
            Place(DOOR, {Ad(1, "a", VIDEO), Ad(1, "a", INTERSTITIAL)})});
  EXPECT_EQ(AdServices::state, AdServices::STATE_ENABLED);
  EXPECT_EQ(AdServices::ad_services.size(), 2u);
  // Six ads are listed and five of them become locations. The units are fewer, because video "a"
  // of network 1 is listed at both places and is loaded only once.
  EXPECT_EQ(AdServices::ad_locations.size(), 5u);
  ASSERT_EQ(AdServices::unique_ads.size(), 3u);
  EXPECT_EQ(AdServices::unique_ads[0]->ad_location->keyword, DOOR) << "both places share one unit, which belongs to the later";
  // Network 1 names no number of attempts and gets -1, while network 3 has the 4 from its
  // settings.
  EXPECT_EQ(AdServices::unique_ads[0]->max_attempts, -1);
  EXPECT_EQ(AdServices::unique_ads[1]->max_attempts, 4);
  const std::string known = "a", other = "b";
  // A report about a key that the network doesn't have must leave the unit as it is. A type
  // without any unit gives -1 instead of a state.
  Net(1).SetAdEmpty(VIDEO);
  Net(1).SetAdLoaded(VIDEO, &other);
  EXPECT_EQ(Net(1).GetAdState(VIDEO), AdData::STATE_EMPTY);
  Net(1).SetAdLoaded(VIDEO, &known);
  EXPECT_EQ(Net(1).GetAdState(VIDEO, &known), AdData::STATE_LOADED);
  EXPECT_EQ(Net(1).GetAdState(AdData::TYPE_PANEL), -1);

  // This state makes the next frame read the configuration again. The services must survive that,
  // or network 1 would be made and introduced a second time.
  AdServices::state = AdServices::STATE_LOADING_CONFIG;
  Frame();
  EXPECT_EQ(AdServices::state, AdServices::STATE_ENABLED);
  EXPECT_EQ(AdServices::ad_locations.size(), 5u) << "reading it again adds nothing";
  EXPECT_EQ(Net(1).ads.size(), 2u);
  EXPECT_EQ(Net(1).introduced, 1) << "it logs its versions when it is made";
}

TEST_F(Mediation, IsOffWithoutAnythingToShow) {
  // Set before the start, because the network is made and initialized during it. The exception
  // from Init costs only that network, and with none left the ads are off.
  ScriptedNetwork::failsToStart = true;
  StartAds({Network(1)}, {Place(COINS, {Ad(1, "a", VIDEO)})});
  EXPECT_EQ(AdServices::state, AdServices::STATE_DISABLED);
  EXPECT_TRUE(AdServices::ad_services.empty());
}

TEST_F(Mediation, PrivacySettingsComeFirstWhereTheGameAsksForThem) {
  // Has to come before the start, as the last call of it below shows: once the ads are enabled it
  // changes nothing.
  AdServices::WaitForPrivacySettings(true);
  StartAds({Network(1), Network(2, R"(,"allow_no_comp":true)")}, {Place(COINS, {Ad(2, "a", VIDEO)})});
  AdServices::SetUserAge(30);
  AdServices::SetAgeOverKidsProtectionLimit(true);
  AdServices::SetDataCollectionConsent(true);
  Play(1);
  AdServices::PrivacySettingsCollected();
  Play(1);
  // The answers alone don't open the way; UnlockPrivacyInit has to be called as well.
  EXPECT_EQ(AdServices::state, AdServices::STATE_WAITING_FOR_PRIVACY_SETTINGS);
  EXPECT_TRUE(AdServices::RewardedAdsEnabled());
  AdServices::UnlockPrivacyInit();
  Frame();
  EXPECT_EQ(AdServices::state, AdServices::STATE_ENABLED);
  EXPECT_EQ(AdServices::ad_services.size(), 1u) << "only one network serves grown-ups";
  AdServices::WaitForPrivacySettings(true);
  EXPECT_EQ(AdServices::state, AdServices::STATE_ENABLED) << "too late";

  // The next start knows the answers. Without the age, no consent counts.
  AdServices::SetAgeOverKidsProtectionLimit(false);
  Quit();
  Forget();
  StartAds({Network(1)}, {Place(COINS, {Ad(1, "a", VIDEO)})});
  EXPECT_EQ(AdServices::user_age, 30);
  EXPECT_FALSE(AdServices::consent_to_collect_data);
}

// ---- Loading ahead ----

TEST_F(Mediation, WaitsLongerAfterEachFailedLoad) {
  // Without ads a load of network 1 stays in STATE_LOADING, as if its library never answered,
  // until AdServices gives it up. Network 2 fails inside LoadAd instead.
  ScriptedNetwork::hasAds = false;
  StartAds({Network(1, R"(,"max_rewarded_video_attempts":3)"), Network(2)}, {Place(COINS, {Ad(1, "a", VIDEO), Ad(2, "b", VIDEO)})});
  Net(2).failsToLoad = true;
  Play(1);
  const AdData& ad = *AdServices::unique_ads[0];
  EXPECT_EQ(ad.state, AdData::STATE_LOADING);
  EXPECT_EQ(Net(2).loads, 1) << "a load that fails at once waits too";
  // A load without an answer is given up after some ten seconds. The first is empty at 1 + 9.25 =
  // 10.25 seconds and then waits 3; the next ones, looked at 10.25 seconds after each wait, are
  // followed by 6 and 12.
  for (int wait : {3, 6, 12}) {
    Play(wait == 3 ? 9.25 : 10.25);
    EXPECT_EQ(ad.state, AdData::STATE_EMPTY);
    EXPECT_NEAR(ad.preload_timeout, wait, 1);
    Play(wait);
  }
  Play(200);
  EXPECT_EQ(Net(1).loads, 3) << "its attempts are used up";
  for (auto [iteration, seconds] : {std::pair(-1, 0), {0, 0}, {1, 3}, {2, 6}, {3, 12}}) EXPECT_EQ(AdData::GetTimeoutLenght(iteration), seconds);
  // Doubling a thousand times would overflow, so the wait must have a limit.
  EXPECT_GT(AdData::GetTimeoutLenght(1000), 0);
}

// ---- Choosing ----

TEST_F(Mediation, ForcedAdsLeaveThePlayerInPeaceForAWhile) {
  StartAds({Network(1)}, {Place("start", {Ad(1, "a", INTERSTITIAL)}), Place("forced", {Ad(1, "a", INTERSTITIAL)}), Place(COINS, {Ad(1, "b", VIDEO)})},
           R"("first_ad_delay":30,"next_ad_delay":60,"forced_video_ad_interval":120)");
  Frame();
  EXPECT_TRUE(AdServices::CanShowAd(COINS));
  // A rewarded video is free at once, but "start" waits for 30 seconds and "forced" for 120: at
  // 30.25 only the first is open, and 90 seconds later the second is too.
  Play(29.5);
  EXPECT_FALSE(AdServices::CanShowAd("start"));
  Play(0.75);
  EXPECT_TRUE(AdServices::CanShowAd("start"));
  EXPECT_FALSE(AdServices::CanShowAd("forced"));
  Play(90);
  ASSERT_TRUE(Ask("forced"));
  Net(1).AdCompleted(true);
  Frame();
  // A finished show starts both delays anew: "start" is closed at 59 seconds and open at 61,
  // "forced" opens at 121.
  Play(59);
  EXPECT_FALSE(AdServices::CanShowAd("start"));
  Play(2);
  EXPECT_TRUE(AdServices::CanShowAd("start"));
  EXPECT_FALSE(AdServices::CanShowAd("forced"));
  Play(60);
  EXPECT_TRUE(AdServices::CanShowAd("forced"));
  AppConfig::bundle_id_postfix = AppConfig::BUNDLE_ID_POSTFIX_FULL;
  EXPECT_FALSE(AdServices::CanShowAd(COINS)) << "a build that was paid for";
  AppConfig::bundle_id_postfix = AppConfig::BUNDLE_ID_POSTFIX_FREE;
  AppConfig::settings.rewarded_ads_enabled = false;
  EXPECT_FALSE(AdServices::CanShowAd(COINS) || AdServices::RewardedAdsEnabled());
}

TEST_F(Mediation, ChoosesByPriorityThenByWeightThenByNetwork) {
  StartAds({Network(1), Network(2), Network(3)},
           {Place("map", {Ad(1, "late", VIDEO, R"(,"priority":2)"), Ad(2, "first", VIDEO, R"(,"priority":1)"), Ad(3, "second", VIDEO, R"(,"priority":1)")}),
            Place(COINS, {Ad(1, "light", INTERSTITIAL), Ad(2, "heavy", INTERSTITIAL, R"(,"fill_rate":3)")})},
           R"("ad_priorities":[{"type":"video","ad_networks":[9,1,3]}])");
  auto firstOf = [&](std::string_view keyword) {
    Frame();
    ScriptedNetwork::shown.clear();
    EXPECT_TRUE(Ask(keyword));
    AdServices::active_service->AdCompleted(true);
    Frame();
    return ScriptedNetwork::shown.front();
  };
  // The list names networks 9, 1 and 3. Nothing serves 9, so network 1 goes first in spite of its
  // priority 2, then network 3. After that the priorities count again.
  EXPECT_EQ(firstOf("map"), "late") << "each network of the list has one turn";
  EXPECT_EQ(firstOf("map"), "second");
  // Multiplies the weights at "map" by 0 and the others by 1. "first" and "second" then have equal
  // priority and no weight, so the lower network number decides.
  for (const auto& ad : AdServices::ad_locations) const_cast<AdLocation&>(ad).fill_rate *= ad.keyword != "map";
  EXPECT_EQ(firstOf("map"), "first");

  // These are interstitials, which the list for videos doesn't touch. Weights of 1 and 3 give
  // "heavy" three quarters of 400 shows, and 40 is more than four standard deviations.
  int heavy = 0;
  for (int i = 0; i < 400; ++i) heavy += firstOf(COINS) == "heavy";
  EXPECT_NEAR(heavy, 300, 40);
}

// ---- Showing ----

TEST_F(Mediation, AShowIsAnsweredOnceAndSilencesTheGame) {
  StartAds({Network(1), Network(2), Network(3)}, {Place(COINS, {Ad(1, "a", VIDEO), Ad(2, "b", VIDEO, R"(,"priority":1)"), Ad(3, "c", VIDEO, R"(,"priority":2)")})});
  // Without weights nothing is drawn by chance, and the priorities fix the order a, b, c.
  for (auto& location : AdServices::ad_locations) location.fill_rate = 0;
  Frame();
  // Network 1 throws and network 2 returns false; either way the next one must get its turn within
  // the same call.
  Net(1).failsToShow = Net(2).refuses = true;
  ASSERT_TRUE(Ask(COINS));
  EXPECT_EQ(ScriptedNetwork::shown, (Texts{"a", "b", "c"}));
  EXPECT_FALSE(Ask(COINS)) << "one at a time";
  Frame();
  EXPECT_TRUE(Pelmora::adOverlay->IsActiveSelf());
  EXPECT_EQ(Mixer::ListenerVolume(), 0);
  EXPECT_EQ(answers, "");
  Net(3).AdCompleted(false);
  // The second frame would reveal an answer that is given twice.
  Frame();
  Frame();
  EXPECT_EQ(answers, "-");
  EXPECT_FALSE(Pelmora::adOverlay->IsActiveSelf());
  EXPECT_EQ(Mixer::ListenerVolume(), 1);

  // Nobody reports its end.
  ASSERT_TRUE(Ask(COINS));
  AdServices::state = AdServices::STATE_LOADING_CONFIG;        // a developer has the configuration read again
  // The base's Update ends a show that nobody reports and counts it as completed.
  Play(5.5);
  EXPECT_EQ(answers, "-+");
  // Switched off meanwhile,
  ASSERT_TRUE(Ask(COINS));
  AdServices::state = AdServices::STATE_DISABLED;
  Frame();
  Net(3).AdCompleted(false);
  Frame();
  EXPECT_EQ(answers, "-+-") << "how this one ended, not the one before";
  AdServices::state = AdServices::STATE_ENABLED;
  Frame();
  // and with an answer that fails.
  ASSERT_TRUE(AdServices::ShowAd(COINS, [](bool) { throw std::runtime_error("gone"); }));
  AdServices::state = AdServices::STATE_DISABLED;
  Play(1);
  EXPECT_EQ(AdServices::state, AdServices::STATE_DISABLED);
  EXPECT_FALSE(Ask(COINS));
  Play(100);
  EXPECT_EQ(answers, "-+-");
  EXPECT_EQ(Mixer::ListenerVolume(), 1);
}

/// Knows no end at all, not even that of its base.
struct Endless : ScriptedNetwork {
  using ScriptedNetwork::ScriptedNetwork;
  // Without the base's Update, only the limit in AdServices itself can end a show.
  void Update() override {}
};

TEST_F(Mediation, NoShowLastsForEver) {
  AdServices::adapters[1] = []() -> std::unique_ptr<AdService> { return std::make_unique<Endless>(1); };
  StartAds({Network(1)}, {Place(COINS, {Ad(1, "a", VIDEO)})}, R"("next_ad_delay":60)");
  Frame();
  ASSERT_TRUE(Ask(COINS));
  // The limit lies between 59 and 61 seconds, and the player gets the benefit of the doubt: "+".
  // The pause before the next forced ad starts then, so more than 50 of its 60 seconds are left.
  Play(59);
  EXPECT_EQ(answers, "");
  Play(2);
  EXPECT_EQ(answers, "+");
  EXPECT_EQ(AdServices::active_service, nullptr);
  EXPECT_GT(AdServices::forced_ads_timeout, 50);
  EXPECT_TRUE(Ask(COINS)) << "the network can serve again";
  AdServices::state = AdServices::STATE_DISABLED;
  Play(61);
  EXPECT_EQ(answers, "++") << "nor when ads are switched off";
}

TEST_F(Mediation, ThePanelComesWhenItMayAndGoesWhenItMayNot) {
  using Membership = SubscriptionDataConfig;
  StartAds({Network(1)}, {Place(AdLocation::KEYWORD_START_PANEL, {Ad(1, "a", AdData::TYPE_PANEL)})});
  Membership::isLoaded = false;
  Membership::showPromoPanel = true;
  auto* panel = SceneObject::Create("Panel")->Add<PanelAdController>();
  // The panel waits until it is known whether the player has a membership panel to see; wanting to
  // show it isn't enough.
  Play(1);
  EXPECT_EQ(panel->GetState(), PanelAdController::STATE_WAITING);
  Membership::isLoaded = true;
  Frame();
  EXPECT_EQ(ScriptedNetwork::shown, Texts{"a"});
  Play(6);
  EXPECT_EQ(panel->GetState(), PanelAdController::STATE_SHOWING);
  Membership::showPromoPanel = false;
  // The change is noticed within 5.25 seconds and not necessarily in the next frame.
  Play(5.25);
  EXPECT_EQ(panel->GetState(), PanelAdController::STATE_DISABLED);
  EXPECT_EQ(Net(1).hidden, 1);
  Membership::showPromoPanel = true;
  // Destroying the controller hides the panel once more, even though it is disabled already.
  panel->Object()->Destroy();
  Frame();
  EXPECT_EQ(Net(1).hidden, 2);
  EXPECT_EQ(ScriptedNetwork::shown.size(), 1u) << "once hidden, it waits for nothing more";
  // Static, so it would otherwise stay set for later tests.
  Membership::isLoaded = false;
}

TEST_F(Mediation, TheMakerHearsOfShows) {
  StartAds({Network(1)}, {Place(COINS, {Ad(1, "k&1", VIDEO, R"(,"campaign_id":7)")})},
           Text(R"("ad_tracker_enabled":true,"ad_tracker_link":")", server.Url("/ad"), "\""));
  const AdLocation& location = AdServices::ad_locations[0];
  for (const char* event : {"request", "show", "click"}) Net(1).TrackEvent(event, &location, VIDEO);
  // A show without a location is reported too, but its line has no ad fields and it isn't counted
  // in total_shown.
  Net(1).TrackEvent("show", nullptr, AdData::TYPE_PANEL);
  Answer();
  Texts lines;
  for (const auto& request : server.Requests())
    if (request.line.starts_with("GET /ad?")) lines.push_back(request.line.substr(8, request.line.find("&platform") - 8));
  const std::string where = "&ad_id=1&ad_key=k%261&ad_location=reward_coins&ad_campaign_id=7";
  // The requests may arrive in another order than they were sent. No line for "request" is among
  // them.
  std::ranges::sort(lines);
  EXPECT_EQ(lines, (Texts{"action=click&ad_network=Net%201&ad_type=video" + where, "action=show&ad_network=Net%201&ad_type=panel&ad_count=0",
                          "action=show&ad_network=Net%201&ad_type=video&ad_count=1" + where}));
  EXPECT_EQ(AdServices::rewarded_videos_shown, 1);
  EXPECT_EQ(AdServices::total_shown, 1);
}

}  // namespace
