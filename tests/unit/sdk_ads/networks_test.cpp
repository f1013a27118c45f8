/*
 * Drives the wrappers of four ad networks against recorded plugins instead of their libraries. A
 * wrapper's calls go into the shared list calls, and the test answers as the library would, by
 * events or by messages sent to a scene object by name. What counts is the state of each unit and
 * the answer that the player's show gets, in orders of events that are easy to get wrong: late
 * rewards, errors from another ad, closing without a start. Each test installs its plugin before
 * StartNetwork, which already makes the wrapper call it.
 */
#include "engine/scene/action.h"
#include "sdk/account/membership/subscription_firebase_analytics.h"
#include "sdk/account/membership/subscription_pel_ads_analytics.h"
#include "sdk/ads/networks/iron_source_wrapper.h"
#include "sdk/ads/networks/kidoz_wrapper.h"
#include "sdk/ads/networks/super_awesome_wrapper.h"
#include "sdk/ads/pelads/pel_ads.h"
#include "sdk/ads/pelads/pel_ads_wrapper.h"
#include "tests/unit/java.h"
#include "tests/unit/sdk_ads/ads_fixture.h"

namespace {

constexpr const char *VIDEO = AdData::TYPE_VIDEO, *INTERSTITIAL = AdData::TYPE_INTERSTITIAL, *INTERSTITIAL_VIDEO = AdData::TYPE_INTERSTITIAL_VIDEO;
constexpr std::string_view COINS = AdLocation::KEYWORD_REWARD_COINS, START = AdLocation::KEYWORD_MAP_PANEL;

Texts calls;                                     // that a network's library got
// Takes the list and leaves it empty, so each check sees only what came since the last one.
Texts Calls() { return std::exchange(calls, {}); }

/// A network with one place for each of its ads.
class Networks : public AdsTest {
 protected:
  // The first type goes to the place for rewards and the others to the map panel. Since the units
  // keep this order, StateOf(1) is the second type. Further settings have to be in more
  // beforehand.
  void StartNetwork(int id, const Texts& types, const std::string& settings = R"(,"key1":"one","key2":"two")") {
    Texts ads;
    // The key is a list of placements with one that isn't a number, and "key_no_comp" is a
    // separate key for players who are over the age limit.
    for (const std::string& type : types) ads.push_back(Ad(id, "11;x;33", type, R"(,"key_no_comp":"44")"));
    StartAds({Network(id, settings)}, {Place(COINS, {ads[0]}), Place(START, Texts(ads.begin() + 1, ads.end()))}, more);
    Frame();
  }
  AdService& Net() { return *AdServices::ad_services.at(0); }
  AdData::State StateOf(size_t ad) { return AdServices::unique_ads.at(ad)->state; }
  bool Ask(std::string_view keyword = COINS) {
    return AdServices::ShowAd(keyword, [this](bool completed) { answers += completed ? "+" : "-"; });
  }
  // The frame comes first, because an answer may be handed over only then.
  std::string Answers() {
    Frame();
    return std::exchange(answers, "");
  }
  std::string answers, more;
  Networks() { calls.clear(); }
};

// ---- The maker's own ----

struct RecordingBridge : InterfaceNativeBridge {
  void InitNativeBridge(const std::string& object) override { calls.push_back("InitNativeBridge " + object); }
  // Notes every call, even those that it answers. The model can be changed by a test later, since
  // it is static and the bridge itself belongs to PelAds.
  NativeValue Call(PelAdsOperation operation, NativeValues values) override {
    calls.push_back(Written(EnumName(operation), values));
    if (operation == PelAdsOperation::GetFilters) return Texts{"f"};
    if (operation == PelAdsOperation::GetConversionModel) return model;
    return {};
  }
  static inline std::string model;
};

class OwnNetwork : public Networks {
 protected:
  // The bridge is in place and the initialized mark cleared before the component is added, so its
  // first call is recorded. The object's name matters: messages find it as "Plugin".
  OwnNetwork() {
    PelAds::pelAds = std::make_unique<RecordingBridge>();
    PelAds::is_initialized = false;
    SceneObject::Create("Plugin")->Add<PelAds>();
  }
  ~OwnNetwork() override {
    PelAds::pelAds = std::make_unique<PelAdsDummy>();
    PelAds::onEvent = {};
  }
  /// As the plugin does it.
  void Send(const char* method, const std::string& message = "") {
    // The frame lets AdServices act on the message before the test looks.
    SendByName("Plugin", method, message);
    Frame();
  }
};

TEST_F(OwnNetwork, IsSetUpInOrderAndWhatWaitedComesLast) {
  Texts filters;
  // Both calls come before anything is initialized. GetFilters is kept and answered after Init,
  // while ShowInterstitial isn't among the calls that follow Init.
  PelAds::GetFilters([&](const Texts& list) { filters = list; });
  PelAds::Call(PelAdsOperation::ShowInterstitial);
  more = R"("pel_ads_cache_idle_timeout":5,"pel_ads_singular_enabled":true,"pel_ads_vast_url":"file:///etc/passwd","pel_ads_install_tracking_url":"https://t/")";
  StartNetwork(AdService::SERVICE_PELADS, {VIDEO});
  EXPECT_EQ(filters, Texts{"f"});
  const Texts all = Calls();
  // The tail starts at 37 and has 7 entries, which makes 44. Settings have to reach the library
  // before Init, and loading may begin only after it.
  ASSERT_EQ(all.size(), 44u);
  EXPECT_EQ(Texts(all.begin(), all.begin() + 3), (Texts{"InitNativeBridge Plugin", "SetDebugMode false", "SetCacheIdleTimeout 5"}));
  EXPECT_EQ(all[9], "SetVastUrl ") << "no web address";
  EXPECT_EQ(all[16], "SetInstallTrackingUrl https://t/");
  EXPECT_EQ(all[19], "SetSingularEnabled true");
  EXPECT_EQ(Texts(all.begin() + 37, all.end()), (Texts{"SetCappingPerGame 0", "InitSharedData group.com.pelmora.shared", "Init", "GetFilters",
                                                       "AddFilter pelmora_subscription", "TrackInstall", "LoadRewardedVideo"}));
  // A second Init must not repeat any of this.
  PelAds::Init();
  EXPECT_EQ(Calls(), Texts());
}

TEST_F(OwnNetwork, BothKindsOfVideoShareOneStore) {
  StartNetwork(AdService::SERVICE_PELADS, {VIDEO, INTERSTITIAL_VIDEO, INTERSTITIAL, AdData::TYPE_PANEL, AdData::TYPE_BANNER});
  EXPECT_EQ(StateOf(4), AdData::STATE_EMPTY);
  // The loaded interstitial video also fills the rewarded unit, and using that one empties both.
  // The plain interstitial has its own store and stays loaded.
  for (const char* method : {"OnInterstitialVideoLoadedCallback", "OnInterstitialLoadedCallback", "RequestProductionAppId"}) Send(method);
  EXPECT_EQ(StateOf(0), AdData::STATE_LOADED);
  ASSERT_TRUE(Ask());
  EXPECT_EQ(StateOf(1), AdData::STATE_EMPTY);
  EXPECT_EQ(StateOf(2), AdData::STATE_LOADED);
  Send("OnRewardedVideoOpenedCallback");
  // Neither a timeout nor the error of a playable ends the rewarded video that is open, so there
  // is no answer yet.
  Send("OnRewardedVideoErrorCallback", "a TIMEOUT_ERROR came");
  Send("OnPlayableErrorCallback", "couldn't be loaded");
  EXPECT_EQ(Answers(), "");
  Send("OnRewardedVideoCompletedCallback");
  // Sent without a frame, so the closing and the foreign error arrive together. The show must
  // still count as completed, and only once.
  SendByName("Plugin", "OnRewardedVideoClosedCallback", "");
  Send("OnPlayableErrorCallback", "couldn't be loaded");
  EXPECT_EQ(Answers(), "+");
  EXPECT_EQ(AdServices::total_shown, 1);

  Send("OnRewardedVideoLoadedCallback");
  ASSERT_TRUE(Ask());
  Send("OnRewardedVideoErrorCallback", "no window");
  EXPECT_EQ(Answers(), "-");

  // A panel stays beside the game.
  Send("OnPanelLoadedCallback");
  // With the videos and the interstitial empty, the panel is all that the map place can offer.
  AdServices::unique_ads[1]->SetEmpty();
  AdServices::unique_ads[2]->SetEmpty();
  Calls();
  PelAds::SetPanelOffset({0, 80});
  // False although the panel is shown: it doesn't cover the game, so no show begins, no answer is
  // due and the state stays enabled.
  EXPECT_FALSE(Ask(START));
  EXPECT_EQ(AdServices::state, AdServices::STATE_ENABLED);
  AdServices::HidePanelAd(false);
  EXPECT_EQ(Calls(), (Texts{"ShowPanel true 0 80", "HidePanel false"}));
}

TEST_F(OwnNetwork, PlayersWhoCameByAnAdAreFollowedToTheMembership) {
  StartNetwork(AdService::SERVICE_PELADS, {VIDEO});
  SubscriptionPelAdsAnalytics::Init();
  auto& model = SubscriptionPelAdsAnalytics::conversion_model;
  // Text that isn't JSON and a model with another keyword are both passed over.
  for (const char* other : {"no model", R"({"keyword":"other"})"}) {
    RecordingBridge::model = other;
    Send("OnConversionModelUpdateCallback");
    EXPECT_FALSE(model);
  }
  RecordingBridge::model = Text(R"({"keyword":"pelmora_subscription","new":1,"levels":[{"keyword":"signed_in","link":")", server.Url("/signed"),
                                R"("},{"keyword":"parental_gate_completed","link":"file:///etc/passwd"}]})");
  Send("OnConversionModelUpdateCallback");
  ASSERT_TRUE(model);
  // Two levels are reached, but only one has a web address, so just one request may be added.
  const size_t before = server.Requests().size();
  SubscriptionFirebaseAnalytics::ParentalGateSuccess();
  SubscriptionFirebaseAnalytics::SignInSuccess();
  Answer();
  EXPECT_EQ(server.Requests().size(), before + 1);
  EXPECT_TRUE(server.Requests().back().line.starts_with("GET /signed "));
  // Static, so it is cleared for the tests that follow.
  model.reset();
}

// ---- Others ----

struct Kidoz : KidozPlugin {
  void Init(const std::string& id, const std::string& token) override { calls.push_back("init " + id + " " + token); }
  // The event comes from inside the load call, so the wrapper must be ready for an answer before
  // the call returns.
  void LoadRewarded(bool) override { onEvent(Event::RewardedReady); }
  bool IsRewardedLoaded() override { return true; }
};

TEST_F(Networks, KidozAnswersByItsEvents) {
  using enum KidozPlugin::Event;
  KidozPlugin::instance = std::make_unique<Kidoz>();
  KidozPlugin& plugin = *KidozPlugin::instance;
  StartNetwork(AdService::SERVICE_KIDOZ, {VIDEO, INTERSTITIAL});
  EXPECT_EQ(Calls(), Texts{"init one two"});
  EXPECT_EQ(StateOf(1), AdData::STATE_LOADING);
  plugin.onEvent(InterstitialNoOffers);
  EXPECT_EQ(StateOf(1), AdData::STATE_EMPTY);
  plugin.onEvent(InterstitialReady);
  // The event promised an interstitial, but this plugin doesn't override the question for one. The
  // failed show must leave the unit empty and no show begun.
  EXPECT_FALSE(Ask(START)) << "its library has none after all";
  EXPECT_EQ(StateOf(1), AdData::STATE_EMPTY) << "the next can be loaded";
  EXPECT_FALSE(Net().ad_started);
  // Closing decides the answer: "+" only if RewardedDone came first. The watched round is the
  // second, so its reward would wrongly serve the third show if it weren't cleared.
  for (bool isWatched : {false, true}) {
    ASSERT_TRUE(Ask());
    plugin.onEvent(RewardedVideoStarted);
    EXPECT_TRUE(Net().ad_started);
    if (isWatched) plugin.onEvent(RewardedDone);
    plugin.onEvent(RewardedClose);
    EXPECT_EQ(Answers(), isWatched ? "+" : "-");
    Frame();
  }
  ASSERT_TRUE(Ask());
  plugin.onEvent(RewardedClose);
  EXPECT_EQ(Answers(), "-") << "it never began, and the one before doesn't count";
  KidozPlugin::instance = std::make_unique<KidozPlugin>();
  Quit();
  Forget();
  StartNetwork(AdService::SERVICE_KIDOZ, {VIDEO}, R"(,"key1":"one")");
  EXPECT_EQ(Net().state, AdService::STATE_DISABLED) << "without its token";
}

struct SuperAwesome : SuperAwesomePlugin {
  void Init(const Options& options) override { calls.push_back(Text("init ", options.hasCloseButton)); }
  // Just one placement is ready at a time, so the id that is played shows how far the wrapper went
  // through "11;x;33".
  bool HasAdAvailable(bool, int id) override { return id == ready; }
  void Play(bool isVideo, int id) override { calls.push_back(Text("play ", isVideo, " ", id)); }
  int ready = 33;
};

TEST_F(Networks, SuperAwesomeShowsTheFirstPlacementThatIsReady) {
  using enum SAEvent;
  // The instance owns the plugin; this pointer holds until the last line replaces it.
  auto* plugin = new SuperAwesome;
  SuperAwesomePlugin::instance.reset(plugin);
  more = R"("super_awesome_skipable_ads":true)";
  StartNetwork(AdService::SERVICE_SUPER_AWESOME, {VIDEO, INTERSTITIAL});
  EXPECT_EQ(StateOf(0), AdData::STATE_LOADING);
  // "Already loaded" counts like a fresh load. 11 isn't available and 33 is, so 33 is played.
  plugin->onEvent(true, 33, adAlreadyLoaded);
  ASSERT_TRUE(Ask());
  EXPECT_EQ(Calls(), (Texts{"init true", "play true 33"}));
  plugin->onEvent(true, 33, adShown);
  plugin->onEvent(true, 33, adEnded);
  plugin->onEvent(true, 33, adClosed);
  EXPECT_EQ(Answers(), "+");
  // Closing a second time must not bring the used unit back.
  plugin->onEvent(true, 33, adClosed);
  EXPECT_NE(StateOf(0), AdData::STATE_LOADED);
  plugin->onEvent(true, 11, adLoaded);
  plugin->ready = 0;                       // "x" is no number
  ASSERT_TRUE(Ask());
  plugin->onEvent(true, 0, adFailedToShow);
  EXPECT_EQ(Answers(), "-");
  // 44 is the key for grown-ups, which this player doesn't get. None of the others is ready, so
  // the show is refused and the unit emptied for the next load.
  plugin->ready = 44;
  plugin->onEvent(true, 11, adLoaded);
  EXPECT_FALSE(Ask());
  EXPECT_EQ(StateOf(0), AdData::STATE_EMPTY);
  SuperAwesomePlugin::instance = std::make_unique<SuperAwesomePlugin>();
}

struct IronSource : IronSourcePlugin {
  static void Note(const std::string& call) { calls.push_back(call); }
  void SetConsent(bool value) override { Note(Text("consent ", value)); }
  void SetMetaData(const std::string& key, const std::string& value) override { Note(key + " " + value); }
  void Init(const std::string& key) override { Note("init " + key); }
  void LoadBanner(AdPreferences::BannerSize size, AdPreferences::BannerPosition position) override { Note(Text("banner ", int(size), " ", int(position))); }
  bool IsInterstitialReady() override { return true; }
  bool IsRewardedVideoAvailable() override { return hasVideo; }
  // Static, so a test can change it while the plugin is known only by its base.
  static inline bool hasVideo = true;
};

TEST_F(Networks, IronSourceIsToldOfTheChild) {
  IronSourcePlugin::instance = std::make_unique<IronSource>();
  struct Case { bool isOverAge, hasConsent; const char *consent, *isChild, *optOut, *pangle, *key; };
  for (const Case& player : {Case{false, true, "consent false", "is_child_directed true", "is_deviceid_optout true", "Pangle_COPPA 1", "init one"},
                             {true, false, "consent false", "is_child_directed false", "is_deviceid_optout true", "Pangle_COPPA 0", "init grown"},
                             {true, true, "consent true", "is_child_directed false", "is_deviceid_optout false", "Pangle_COPPA 0", "init grown"}}) {
    // Set for each round after Forget has cleared them, and before the start that passes them on.
    AdServices::age_over_kids_protection_limit = player.isOverAge;
    AdServices::consent_to_collect_data = player.hasConsent;
    StartNetwork(AdService::SERVICE_IRONSOURCE, {VIDEO}, R"(,"key1":"one","key1_no_comp":"grown","allow_no_comp":true)");
    const Texts all = Calls();
    // Consent comes first and init last, since the library has to know the player before it
    // starts. Consent counts only together with the age, as the first player shows, while the key
    // depends on the age alone.
    ASSERT_EQ(all.size(), 15u);
    EXPECT_EQ((Texts{all[0], all[1], all[2], all[3], all[8], all[14]}),
              (Texts{player.consent, "do_not_sell true", player.isChild, player.optOut, player.pangle, player.key}));
    Quit();
    Forget();
  }
  IronSourcePlugin::instance = std::make_unique<IronSourcePlugin>();
}

TEST_F(Networks, IronSourcesRewardMayComeLate) {
  using enum IronSourcePlugin::Event;
  IronSourcePlugin::instance = std::make_unique<IronSource>();
  IronSourcePlugin& plugin = *IronSourcePlugin::instance;
  // Given before the start, because the banner is loaded during it.
  AdServices::SetAdLoadPreferences({AdPreferences::BannerSize::LARGE, AdPreferences::BannerPosition::BOTTOM});
  StartNetwork(AdService::SERVICE_IRONSOURCE, {VIDEO, INTERSTITIAL, AdData::TYPE_BANNER, AdData::TYPE_PANEL});
  EXPECT_EQ(Calls().back(), "banner 1 1");
  EXPECT_EQ(StateOf(0), AdData::STATE_LOADED) << "it had one";
  EXPECT_EQ(StateOf(3), AdData::STATE_EMPTY);
  // With the reward in frame 2 the answer is there after the third. In the other round the wrapper
  // gives up after 5 frames, so the reward planned for frame 9 is never sent and the answer is
  // "-".
  for (int rewardAfter : {2, 9}) {
    ASSERT_TRUE(Ask());
    plugin.onEvent(VideoOpened, "");
    plugin.onEvent(VideoClosed, "");
    int frames = 0;
    for (; answers.empty(); ++frames) {
      if (frames == rewardAfter) plugin.onEvent(VideoRewarded, "");
      Frame();
    }
    EXPECT_EQ(frames, rewardAfter == 2 ? 3 : 5);
    EXPECT_EQ(Answers(), rewardAfter == 2 ? "+" : "-");
    Frame();
  }
  // What a show earned comes within a second, or the show is counted without it.
  EXPECT_EQ(AdServices::rewarded_videos_shown, 0);
  // The report counts the show at once, and the two seconds after it must not count it again.
  plugin.onImpression({"net", "name", "unit", 0.5});
  EXPECT_EQ(AdServices::rewarded_videos_shown, 1);
  Play(2);
  EXPECT_EQ(AdServices::rewarded_videos_shown, 1);
  plugin.onEvent(InterstitialReady, "");
  // The show has to work for a unit that has lost its location.
  AdServices::ad_locations[1].ad->ad_location = nullptr;
  ASSERT_TRUE(Ask(START));
  plugin.onEvent(InterstitialOpened, "");
  // Closing the interstitial makes the wrapper look at the videos again, so the loaded one is
  // dropped as soon as the library has none.
  IronSource::hasVideo = false;
  plugin.onEvent(InterstitialClosed, "");
  EXPECT_EQ(Answers(), "+");
  EXPECT_NE(StateOf(0), AdData::STATE_LOADED) << "used up together";
  Play(2);
  EXPECT_EQ(AdServices::interstitials_shown, 1);
  // Static, so it goes back to its usual value for other tests.
  IronSource::hasVideo = true;
  IronSourcePlugin::instance = std::make_unique<IronSourcePlugin>();
}

}  // namespace
