/*
 * Drives the test ad network through the ad services and checks the panel it puts up, the answer
 * each button gives and the row that describes an ad. The fixture registers the network's adapter,
 * and StartTestAds then passes the network's own parameters as JSON to StartAds. An object with
 * TestAdsController must be in the scene before that call, or the services end up disabled.
 */
#include "engine/render/renderer.h"
#include "engine/scene/scene.h"
#include "engine/text/text_renderer.h"
#include "engine/ui/register.h"
#include "engine/ui/ui_button.h"
#include "sdk/ads/ad_service_data.h"
#include "sdk/ads/networks/test_ads.h"
#include "tests/unit/sdk_ads/ads_fixture.h"

namespace {

constexpr const char* VIDEO = AdData::TYPE_VIDEO;
constexpr std::string_view COINS = AdLocation::KEYWORD_REWARD_COINS;

class TestNetwork : public AdsTest {
 protected:
  static void SetUpTestSuite() {
    // The comma chain runs the three registrations in order and yields true. As a function-local
    // static it is evaluated once in a process, however often the suite is set up.
    static const bool once = (RegisterRendering(), RegisterText(), RegisterInterface(), true);
    (void)once;
  }
  TestNetwork() {
    AdServices::adapters[AdService::SERVICE_TEST_ADS] = []() -> std::unique_ptr<AdService> { return std::make_unique<TestAdsWrapper>(); };
    Renderer::BeginFrame(1280, 720);
  }
  // The adapter table is static and outlives the test, so the entry has to go before other tests
  // start their ads.
  ~TestNetwork() override { AdServices::adapters.erase(AdService::SERVICE_TEST_ADS); }
  void StartTestAds() {
    const AppConfigAdNetwork network = TestAdsWrapper::GetAdnetworkParameters();
    StartAds({ToJson(network).ToText()}, {Place(COINS, {Ad(network.ad_network_id, "a", VIDEO)}), Place("start", {Ad(network.ad_network_id, "b", VIDEO)})});
    Frame();
  }
  static std::string TextAt(const char* path) {
    const SceneObject* object = FindObject(path);
    return object ? object->Find<UiText>()->text : "nothing there";
  }
};

TEST_F(TestNetwork, ItsButtonsEndTheShow) {
  SceneObject::Create("Controller")->Add<TestAdsController>()->test_ad_prefab = Template("ads/test_ad");
  StartTestAds();
  for (const char* button : {"Watched", "BrokenOff"}) {
    // Answers are appended, so a callback that came twice would show as "++" or "--" and fail the
    // comparison.
    std::string answer;
    ASSERT_TRUE(AdServices::ShowAd(COINS, [&](bool completed) { answer += completed ? "+" : "-"; }));
    Play(7);
    EXPECT_EQ(answer, "") << "no fail-safe ends it";
    EXPECT_EQ(TextAt("TestAd/Panel/Place"), "reward_coins");
    EXPECT_EQ(TextAt("TestAd/Panel/Type"), "video");
    FindObject(button)->Find<UiButton>()->Click();
    Frame();
    Frame();
    EXPECT_FALSE(FindObject("TestAd"));
    EXPECT_EQ(answer, button == std::string("Watched") ? "+" : "-");
  }
  AdServices::ad_services[0]->SetAdLoaded(VIDEO);
  AdData& ad = *AdServices::unique_ads[0];
  // An ad without a location must still be shown, with "undefined" as its place. The panel comes
  // with a delay: it is absent after one frame and there after Play(2).
  ad.ad_location = nullptr;
  ASSERT_TRUE(ad.ad_service->ShowAd(ad));
  Frame();
  EXPECT_FALSE(FindObject("TestAd"));
  Play(2);
  EXPECT_EQ(TextAt("TestAd/Panel/Place"), "undefined");
}

TEST_F(TestNetwork, NeedsItsController) {
  StartTestAds();
  EXPECT_EQ(AdServices::state, AdServices::STATE_DISABLED);
}

TEST_F(TestNetwork, TheConsolesRowTellsHowAnAdDoes) {
  SceneObject::Create("Controller")->Add<TestAdsController>()->test_ad_prefab = Template("ads/test_ad");
  StartTestAds();
  SceneObject* row = SceneObject::Create("Row");
  SceneObject::Create("title_obj", row)->Add<UiText>();
  SceneObject* button = SceneObject::Create("button_obj", row);
  button->Add<UiImage>();
  SceneObject::Create("Label", button)->Add<UiText>();
  const std::shared_ptr<AdData> ad = AdServices::unique_ads[0];
  auto* data = row->Add<AdServiceData>();
  data->Init(ad);

  struct Case { AdData::State state; int most, attempt; double wait; const char *title, *button; };
  // Loads left are the limit less the attempts: 3 - 1 = 2, and 3 - 3 = 0, which turns the wait of
  // 9 into "next session". An attempt of -1 counts as none used, so 3 remain, and a limit of -1
  // reads as unlimited. A loading ad prints 0.00s despite its wait of 9.
  for (const Case& now : {Case{AdData::STATE_EMPTY, -1, 1, 2.5, "unlimited, loads left: unlimited, next load: 2.5s.", "Empty"},
                          {AdData::STATE_EMPTY, 3, 3, 9, "3, loads left: 0, next load: next session.", "Empty"},
                          {AdData::STATE_LOADING, 3, 1, 9, "3, loads left: 2, next load: 0.00s.", "Loading"},
                          {AdData::STATE_LOADED, 3, -1, 0, "3, loads left: 3, next load: 0.00s.", "Loaded"}}) {
    ad->state = now.state;
    ad->max_attempts = now.most;
    ad->attempt = now.attempt;
    ad->preload_timeout = now.wait;
    data->FrameStep();
    EXPECT_EQ(TextAt("Row/title_obj"), Text("Test Ads, type: video, max load attempts: ", now.title));
    EXPECT_EQ(TextAt("Row/button_obj/Label"), now.button);
  }
  data->ShowAd();
  EXPECT_EQ(AdServices::state, AdServices::STATE_ENABLED);
  EXPECT_TRUE(AdServices::active_service);
  Frame();
  EXPECT_EQ(Mixer::ListenerVolume(), 0);
  EXPECT_EQ(AdServices::GetAdsLogForLocation("start"), "start: Test Ads video (<b><color=green>+</color></b>)\n");
  EXPECT_EQ(AdServices::GetAdsLog(), "");
}

}  // namespace
