/*
 * Checks which privacy page is chosen, when a local page replaces one that cannot be loaded, and
 * how the popup reacts to taps. A fake browser turns each call into a line of text and stores it
 * in the fixture, so the tests compare lists of strings. Events travel the other way through the
 * browser singleton's listener, as if the platform had sent them. Reachability and the AppConfig
 * fields are global, so the fixture's destructor puts them back for the tests that follow.
 */
#include "engine/device/touch.h"
#include "engine/render/renderer.h"
#include "engine/scene/animator.h"
#include "engine/scene/template.h"
#include "engine/text/text_renderer.h"
#include "engine/ui/register.h"
#include "sdk/native/in_app_browser.h"
#include "sdk/ui/privacy_policy.h"
#include "tests/unit/sdk_online/kit_fixture.h"

struct FakeBrowser : IPelInAppBrowser {
  explicit FakeBrowser(std::vector<std::string>& calls) : calls(calls) {}
  void OpenURL(const std::string& url, const DisplayOptions& options) override { calls.push_back(Text("open ", url, ' ', options.navigation_enabled)); }
  void OpenLocalFile(const std::string& file, const DisplayOptions& options) override { calls.push_back(Text("page ", file, ' ', options.navigation_enabled)); }
  void CloseBrowser() override { calls.push_back("close"); }
  void SetDisplayOptions(const DisplayOptions& options) override { calls.push_back(Text("navigation ", options.navigation_enabled)); }
  std::vector<std::string>& calls;
};

struct Privacy : KitTest {
  Privacy() {
    PelInAppBrowser::Instance().SetBrowser(std::make_unique<FakeBrowser>(calls));
    // The harvolt entry already holds a path and becomes the page as it is, while the other hosts
    // get a path appended that depends on the account.
    Settings::Set("privacy_hosts", JsonObject{{"pelmora", "p.example"}, {"zoffle", "z.example"}, {"harvolt", "h.example/articles/7"}, {"quorvel", "q.example"}});
  }
  ~Privacy() override {
    Http::SetReachability({});
    AppConfig::account = AppConfig::ACCOUNT_PELMORA;
    AppConfig::settings = {};
  }
  // Empties the list while handing it out, so each expectation sees just the calls made since the
  // previous one.
  std::vector<std::string> Calls() { return std::exchange(calls, {}); }
  std::vector<std::string> calls;
  IPelInAppBrowserListener& plugin = PelInAppBrowser::Instance().Listener();
};

using Lines = std::vector<std::string>;

TEST_F(Privacy, EachPublisherHasItsPage) {
  // Account 9 matches no publisher and falls back to the page of account 0. The two spellings
  // "embeded" and "embedded" belong to different sites and must both stay as they are.
  const std::pair<int, std::string> pages[] = {{0, "https://p.example/privacy_policy/embeded"}, {1, "https://z.example/privacy_policy/embedded"},
                                               {2, "https://h.example/articles/7"}, {3, "https://q.example/privacy.html"},
                                               {9, "https://p.example/privacy_policy/embeded"}};
  for (const auto& [account, page] : pages) {
    AppConfig::account = AppConfig::Account(account);
    EXPECT_EQ(PrivacyPolicyController::GetPrivacyPolicyURL(), page);
  }
  AppConfig::settings.privacy_policy_link = "https://configured.example/";
  EXPECT_EQ(PrivacyPolicyController::GetPrivacyPolicyURL(), "https://configured.example/");
  // A configured link counts when it is a web address; a file address is ignored. The loop above
  // left the account at 9, hence the fallback to p.example.
  AppConfig::settings.privacy_policy_link = "file:///data/saved_data.json";
  EXPECT_EQ(PrivacyPolicyController::GetPrivacyPolicyURL(), "https://p.example/privacy_policy/embeded");

  AppConfig::settings = {};
  // Without hosts no address can be formed, so the local page opens, this time with navigation
  // enabled.
  Settings::Set("privacy_hosts", JsonObject());
  PrivacyPolicyController::Show();
  EXPECT_EQ(Calls(), Lines{"page PrivacyPolicy/PrivacyPolicy.html true"});
}

TEST_F(Privacy, AnOwnPageStandsInWithoutNetwork) {
  const std::string offline = "page PrivacyPolicy/PrivacyPolicyNoWifi.html true";
  Http::SetReachability(Reachability::None);
  PrivacyPolicyController::Show();
  EXPECT_EQ(Calls(), Lines{offline});
  plugin.OnBrowserFinishedLoading("file:///android_asset/PrivacyPolicy/PrivacyPolicyNoWifi.html");
  EXPECT_EQ(Calls(), Lines{});

  Http::SetReachability(Reachability::Wifi);
  PrivacyPolicyController::Show();
  EXPECT_EQ(Calls(), Lines{"open https://p.example/privacy_policy/embeded false"});
  // A certificate error neither closes the browser nor brings up the offline page, unlike the
  // failed name lookup further down.
  plugin.OnBrowserFinishedLoadingWithError("https://p.example/", "net::ERR_CERT_INVALID");
  EXPECT_EQ(Calls(), Lines{});
  plugin.OnBrowserFinishedLoading("https://p.example/");
  EXPECT_EQ(Calls(), (Lines{"navigation false", "navigation false"}));      // it was shown twice
  plugin.OnBrowserFinishedLoadingWithError("https://p.example/", "net::ERR_NAME_NOT_RESOLVED");
  EXPECT_EQ(Calls(), Lines{});                                              // nobody listens any more

  PrivacyPolicyController::Show();
  Calls();
  plugin.OnBrowserFinishedLoadingWithError("https://p.example/", "net::ERR_NAME_NOT_RESOLVED");
  EXPECT_EQ(Calls(), (Lines{"close", offline}));
  // The finished page releases the listener, as seen above, so none is left over for another test.
  plugin.OnBrowserFinishedLoading("https://p.example/");
}

TEST_F(Privacy, ItsPopupClosesBesideThePanelOrByAButton) {
  RegisterRendering();
  RegisterText();
  RegisterAnimators();
  RegisterInterface();
  Renderer::BeginFrame(1280, 720);
  Settings::Set("privacy_hosts", JsonObject());
  // Positions are in the 1280x720 frame. A tap beside the panel closes the popup within 0.1
  // seconds; a button still shows it then, but not after another 0.5. With no hosts set, "try
  // again" opens the local page, which makes one browser call.
  struct { const char* place; Vec2 at; bool isOpenAfterwards, isOpenInTheEnd; size_t pages; } taps[] = {
      {"panel", {640, 360}, true, true, 0}, {"beside it", {20, 20}, false, false, 0}, {"close", {909, 570}, true, false, 0}, {"try again", {640, 198}, true, false, 1}};
  for (const auto& [place, at, isOpenAfterwards, isOpenInTheEnd, pages] : taps) {
    Ref<SceneObject> popup = Template("Prefabs/PrivacyPolicyPopup").Instantiate();
    ASSERT_TRUE(popup);
    Play(0.1, 0.02);
    // Began and Ended get a frame each, so that the interface sees a press and then a release.
    for (TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
      Touches::Feed(0, at, phase);
      Frame();
    }
    Play(0.1, 0.02);                                                        // the button's animation takes longer
    EXPECT_EQ(bool(popup), isOpenAfterwards) << place;
    Play(0.5, 0.02);
    EXPECT_EQ(bool(popup), isOpenInTheEnd) << place;
    EXPECT_EQ(Calls().size(), pages) << place;
    // The tap on the panel leaves the popup open; it has to go before the next round, or two
    // popups would share the screen.
    if (popup) popup->DestroyNow();
  }
}
