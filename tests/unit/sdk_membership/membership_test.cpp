/*
 * Tests what the membership's screens rest on: choosing and keeping the configuration, waiting for
 * it, opening pages behind the gate, fetching pictures, turning the carousel, and filling in texts
 * and colors. The tests set replies on the fixture's server, start the membership, move time on
 * with Play, and read the outcome from static state, objects on the stage and the recorded
 * requests. Way adds a counter of closed visits. Static state and singletons outlive a test, so
 * several tests put back by hand what they changed.
 */
#include "engine/data/picture_file.h"
#include "engine/device/device.h"
#include "engine/ui/ui_text.h"
#include "sdk/account/membership/engagement_id.h"
#include "sdk/account/membership/links.h"
#include "sdk/account/membership/question_gate.h"
#include "sdk/account/membership/screen_fitting.h"
#include "sdk/account/membership/subscription_firebase_analytics.h"
#include "sdk/account/membership/subscription_loading_controller.h"
#include "sdk/account/membership/subscription_localization.h"
#include "sdk/ads/ad_services.h"
#include "tests/unit/sdk_membership/membership_fixture.h"

namespace {

using Texts = std::vector<std::string>;

// ---- The configuration ----

TEST_F(MembershipTest, PicksTheNewerConfigurationAndBearsAnyOther) {
  // Without the server's address nothing is downloaded, so the data changes only through the
  // InitData calls below.
  StartMembership(false);
  SubscriptionDataConfig& config = *SubscriptionDataConfig::instance;
  auto game = [](const char* version) { return Text(R"({"version":")", version, R"(","games":[{"bundle":"from the server"}]})"); };
  // A text is taken when its version is at least that of the built-in configuration. Fewer parts
  // count as older, so "1" loses where "1.0" and "1.0.0" win. A version that can't be read, or a
  // text that isn't a whole document, loses too.
  struct { std::string text; bool isTaken; } cases[] = {
      {game("1.0"), true}, {game("1.0.0"), true}, {game("2.0"), true}, {game("0.9"), false}, {game("1"), false}, {game(""), false}, {game("1.x"), false},
      {game("-1.0"), false}, {"", false}, {"[]", false}, {R"({"version":"1.0","games":)", false}};
  int loads = 0;
  SubscriptionDataConfig::onLoad.Add(&config, [&] { ++loads; });
  for (auto& [text, isTaken] : cases) {
    // A refused text is no failure: the call still returns true, the built-in games fill the list,
    // and onLoad is raised. Eleven cases therefore give eleven loads.
    EXPECT_TRUE(config.InitData(text));
    ASSERT_FALSE(SubscriptionDataConfig::gamesData.empty()) << text;
    EXPECT_EQ(SubscriptionDataConfig::gamesData[0].bundle == "from the server", isTaken) << text;
  }
  EXPECT_EQ(loads, int(std::size(cases)));
  EXPECT_TRUE(IsOlderVersion("1.2", "1.2.0"));

  auto entry = [](const char* values) { return Text(R"({"bundle":"com.pelmora.app.test.free")", values, "}"); };
  // An entry offers the membership only if it is active and its store is switched on. Offered
  // without promo_panel, it turns off the panel and the ads' state; not offered, it leaves both as
  // they were. In the last row an inactive entry follows an active one for the same bundle, and
  // the membership is not offered.
  struct { std::string games; bool isOffered, hasPanel; AdServices::State ads; } entries[] = {
      {entry(R"(,"active":true,"android":true,"promo_panel":true)"), true, true, AdServices::STATE_ENABLED},
      {entry(R"(,"active":true,"android":true)"), true, false, AdServices::STATE_DISABLED},
      {entry(R"(,"active":false,"android":true)"), false, true, AdServices::STATE_ENABLED},
      {entry(R"(,"active":true,"android":true)") + "," + entry(R"(,"active":false)"), false, true, AdServices::STATE_ENABLED}};
  for (auto& [games, isOffered, hasPanel, ads] : entries) {
    // Both are set again for each row, so a changed value can only come from the InitData call
    // below.
    AdServices::state = AdServices::STATE_ENABLED;
    SubscriptionDataConfig::showPromoPanel = true;
    config.InitData(Text(R"({"version":"1.0","games":[)", games, "]}"));
    EXPECT_EQ(SubscriptionDataConfig::subscriptionEnabledOnPlatform, isOffered) << games;
    EXPECT_EQ(SubscriptionDataConfig::showPromoPanel, hasPanel) << games;
    EXPECT_EQ(AdServices::state, ads) << games;
  }

  // Each store has a switch of its own.
  for (const auto& [platform, store] : {std::pair("", "android"), {"amazon", "amazon"}, {"apple", "ios"}}) {
    Settings::Set("logins.platform", platform);
    // Nine pairs in all, of which only the store's own switch may open the membership. An empty
    // platform counts as android.
    for (std::string open : {"android", "amazon", "ios"}) {
      config.InitData(Text(R"({"version":"1.0","games":[)", entry(Text(R"(,"active":true,")", open, "\":true").c_str()), "]}"));
      EXPECT_EQ(SubscriptionDataConfig::subscriptionEnabledOnPlatform, open == store) << open << " for " << store;
    }
  }
  AdServices::state = AdServices::STATE_DISABLED;
}

TEST_F(MembershipTest, KeepsWhatItsServerSaid) {
  // The version rule against the built-in configuration doesn't keep a downloaded document from
  // being saved: 0.1 is older and is still written to disk word for word.
  Reply("/games", Games("0.1"));
  StartMembership();
  EXPECT_TRUE(SubscriptionDataConfig::isLoadedFromServer);
  EXPECT_EQ(*Files::Read(Files::DataPath("games_data.json")), Games("0.1")) << "though the built-in one is newer";
  EXPECT_EQ(Count("/games"), 1);

  Reply("/games", Games("2.0"));
  // The second call finds the first download under way and must not start another, so the count
  // goes from 1 to 2 and not to 3.
  SubscriptionDataConfig::ReloadServerConfig();
  SubscriptionDataConfig::ReloadServerConfig();
  Settle();
  EXPECT_EQ(Count("/games"), 2) << "one at a time";
  // A copy, compared as JSON below to show that a bad reply leaves the games in memory as they
  // were.
  const std::vector<GameData> kept = SubscriptionDataConfig::gamesData;

  // What is no document doesn't count as an answer, so that the next visit asks again.
  for (const std::string& bad : {std::string("<html>Welcome to our hotel</html>"), std::string(), std::string(R"({"error":1})"), Games("3.0").substr(0, 200)}) {
    Reply("/games", bad);
    SubscriptionDataConfig::ReloadServerConfig();
    Settle();
    EXPECT_FALSE(SubscriptionDataConfig::isLoadedFromServer) << bad;
    EXPECT_EQ(*Files::Read(Files::DataPath("games_data.json")), Games("2.0")) << bad;
    EXPECT_EQ(ToJson(SubscriptionDataConfig::gamesData), ToJson(kept)) << bad;
  }
}

// ---- The way to the screens ----

struct Way : MembershipTest {
  ~Way() override { Stage::Reset(); }          // what is still open closes now, while it can be counted
  int closed = 0;
  // Each call starts another visit; its callback adds to closed when the visit ends, whether from
  // the loading panel or from the screen.
  SubscriptionLoadingController* Ask() {
    SubscriptionLoadingController* loading = SubscriptionLoadingController::GetController();
    loading->TryToOpenSubscriptionScene(true, [this] { ++closed; });
    return loading;
  }
};

TEST_F(Way, WaitsForTheServerAndOffersAnotherTry) {
  StartMembership(false);
  SubscriptionLoadingController* loading = Ask();
  // Checked before any frame runs, so the zero size and the clear shade must be set in the call
  // itself and not by the first step of the animation.
  EXPECT_EQ(FindObject("SubscriptionLoadingPanel/Panel")->LocalScale().x, 0) << "a frame may be drawn before it begins to grow";
  EXPECT_EQ(FindObject("SubscriptionLoadingPanel/Shade")->Find<UiImage>()->GetColor().a, 0);
  Settle();
  // The panel waits three seconds: at 2.5 it is still loading, at 3.5 it offers the retry, as no
  // server is configured.
  Play(2.5);
  EXPECT_EQ(loading->State(), LoadingPanelState::showing_loading);
  Play(1);
  EXPECT_EQ(loading->State(), LoadingPanelState::showing_retry);
  EXPECT_TRUE(loading->IsBusy());
  // Closing ends the visit at once, with the callback run and the controller free, while the state
  // becomes disabled only after the panel has gone.
  Click("SubscriptionLoadingPanel/Panel/Close");
  EXPECT_FALSE(loading->IsBusy()) << "the title's picture answers while the panel goes away";
  EXPECT_EQ(closed, 1);
  Play(2);
  EXPECT_EQ(loading->State(), LoadingPanelState::disabled);
  EXPECT_FALSE(IsOpen("Subscription_Screen"));

  // The server is back: the panel stays its three seconds, then the screen opens over the running scene.
  AppConfig::settings.subscription_data_url = server.Url("/games");
  Ask();
  Settle();
  EXPECT_TRUE(SubscriptionDataConfig::isLoadedFromServer);
  // The configuration is already there, but the screen must not open before the three seconds are
  // over.
  Play(2.5);
  EXPECT_FALSE(IsOpen("Subscription_Screen"));
  Play(1);
  Settle();
  EXPECT_TRUE(IsOpen("Subscription_Screen"));
  EXPECT_EQ(closed, 1);

  // All that follows belongs to the visit.
  Open("Parental_Gate_Screen");
  // With another of the visit's scenes open, the close button does nothing, and closed stays at 1
  // until the screen itself goes.
  Click("Club/Screen/Close");
  Settle();
  EXPECT_TRUE(IsOpen("Subscription_Screen")) << "not while the gate is open";
  SceneLoader::Unload("Parental_Gate_Screen");
  Settle();
  Click("Club/Screen/Close");
  Settle();
  EXPECT_FALSE(IsOpen("Subscription_Screen"));
  EXPECT_EQ(closed, 2);
  Ask();
  Settle();
  EXPECT_TRUE(IsOpen("Subscription_Screen")) << "at once, as the configuration is there";
}

TEST_F(Way, ALeftTitleDoesNotBlockTheNextDownload) {
  StartMembership(false);
  // An empty reply doesn't count as loaded, so the second Ask really has to download again.
  Reply("/games", "");
  AppConfig::settings.subscription_data_url = server.Url("/games");
  SubscriptionLoadingController* loading = Ask();
  // One frame gets the visit going before its controller is destroyed in the middle of it. A flag
  // left at true would make the next request wait for a download that nobody finishes.
  Frame();
  loading->Object()->DestroyNow();
  Settle();
  EXPECT_FALSE(SubscriptionDataConfig::isCurrentlyLoading);
  Reply("/games", Games());
  Ask();
  Settle();
  Play(3.5);
  Settle();
  EXPECT_TRUE(IsOpen("Subscription_Screen"));
}

TEST_F(Way, PagesWaitForThePassedGateAndAreWebPages) {
  StartMembership();
  Texts opened;
  Device::SetBrowser([&](const std::string& address) { return opened.push_back(address), true; });
  URLLink::OpenBehindGate("https://a/");
  Settle();
  ASSERT_TRUE(IsOpen("Parental_Gate_Screen"));
  EXPECT_TRUE(opened.empty());
  // Called by hand in place of a passed gate: it opens the address that OpenBehindGate kept.
  URLLink::OpenAfterGate();
  SceneLoader::Unload("Parental_Gate_Screen");
  Settle();
  EXPECT_EQ(opened, Texts{"https://a/"});
  // Other schemes and an empty address are refused on both ways, and the gate doesn't even open
  // for them.
  for (const char* bad : {"file:///etc/passwd", "market://x", "javascript:x", ""}) {
    URLLink::Open(bad, false);
    URLLink::OpenBehindGate(bad);
  }
  Settle();
  EXPECT_EQ(opened.size(), 1u);
  EXPECT_FALSE(IsOpen("Parental_Gate_Screen"));
  // The browser's function refers to the local vector, which ends with this test.
  Device::SetBrowser({});
}

// ---- Pictures and the carousel ----

std::string Png() { return EncodePng(Image(8, 4, 0xFF8080FF)); }

TEST_F(MembershipTest, FetchesAPictureOnce) {
  using Subscription::ImageLoader;
  // The names are pinned because saved pictures are found by them: if the same address gave
  // another number, files already on disk would no longer be found.
  EXPECT_EQ(ImageLoader::GetFileName(""), "0.png");
  EXPECT_EQ(ImageLoader::GetFileName("abc"), "-173450430466873266.png");
  Reply("/a.png", Png());
  StartMembership();
  const std::string address = server.Url("/a.png"), path = Files::DataPath("icons/" + ImageLoader::GetFileName(address));
  int pictures = 0, none = 0;
  auto ask = [&](const std::string& from, bool anew = false) {
    ImageLoader::GetTextureAsync(from, [&](std::shared_ptr<const Picture> picture) { ++(picture ? pictures : none); }, "icons", anew);
  };
  // Two requests for one address before the first is answered share a single download, but both
  // callbacks get the picture.
  ask(address);
  ask(address);
  Settle();
  EXPECT_EQ(pictures, 2);
  EXPECT_EQ(Count("/a.png"), 1);
  // Broken bytes in the saved file must lead to a new download and not to an error. That is the
  // second GET; the forced one below is the third.
  ASSERT_TRUE(Files::Write(path, "torn"));
  ask(address);
  ask(address, true);
  Settle();
  EXPECT_EQ(pictures, 4);
  EXPECT_EQ(Count("/a.png"), 3) << "the damaged one again, and when it is asked for anew";
  EXPECT_TRUE(ImageLoader::GetCachedImage(address, "icons"));

  Reply("/b.png", "no picture");
  // One address answers with something that is no picture, the other with 404. Neither may leave a
  // file, or later requests would find it in place of a picture.
  for (const char* bad : {"/b.png", "/none.png"}) {
    ask(server.Url(bad));
    Settle();
    EXPECT_FALSE(Files::Exists(Files::DataPath("icons/" + ImageLoader::GetFileName(server.Url(bad)))));
  }
  // An empty address is answered within the call, as no settle follows; with the two failures
  // above that makes three.
  ask("");
  EXPECT_EQ(none, 3);
}

TEST_F(MembershipTest, TheCarouselGoesRoundAndCountsWhatWasSeen) {
  for (int count : {3, 1}) {
    std::string apps;
    for (int i = 0; i < count; ++i) {
      const std::string name(1, char('a' + i));
      Reply("/" + name + ".png", Png());
      // The impression's address carries the count, as in /i3a or /i1a. The server's record goes
      // on over the restart, so the second run could not be told from the first without it.
      apps += Text(i ? "," : "", R"({"bundle_id":")", name, R"(","store_link":"https://store/","creatives":[{"creative":")", server.Url("/" + name + ".png"),
                   R"(","impression":")", server.Url(Text("/i", count, name)), "\"}]}");
    }
    Reply("/games", Games("1.0", Text(R"(,"advertising_apps":[)", apps, "]")));
    StartMembership();
    Open("Subscription_Screen");
    // With three apps the 31 seconds show six pictures, the first and one more for each stretch,
    // which makes two full rounds. A single app is counted twice.
    for (int i = 0; i < 5; ++i) {
      Play(6.2, 0.1);
      Settle();
    }
    Texts seen;
    // In "GET /i3a" the app's letter stands at index 7, which holds as long as the count has one
    // digit.
    for (const LocalServer::Request& request : server.Requests())
      if (request.line.starts_with(Text("GET /i", count))) seen.push_back(request.line.substr(7, 1));
    ASSERT_EQ(seen.size(), count == 3 ? 6u : 2u);
    // The first round must hold each app once, in whatever order; the second must then repeat that
    // order.
    EXPECT_EQ(std::set<std::string>(seen.begin(), seen.begin() + count).size(), size_t(count)) << "in the order in which the pictures came";
    EXPECT_TRUE(std::equal(seen.begin() + count, seen.end(), seen.begin()));
    Quit();
    PelTools::pelTools.reset();
  }
}

// ---- Texts, events and places ----

TEST_F(MembershipTest, TextsAreFilledInAndNamesStayNames) {
  auto& texts = SubscriptionLocalizationManager::Instance();
  Translations given;
  given.btn_sign_out = "Bye";
  // A name between double asterisks stands for another translation, which is put in as a bold
  // link. The link of terms_of_use is called "terms".
  given.privacy_policy_and_terms = "**privacy_policy** + **terms_of_use**";
  given.privacy_policy = "P";
  given.terms_of_use = "T";
  // The translation holds a backslash and an n as two characters, which must become a real line
  // break.
  given.delete_account_success = "Gone.\\nBye!";
  given.btn_show_more = "Ещё 🎈";
  given.btn_show_less = "閉じる";
  given.btn_sign_in = "התחברות 1";
  texts.SetUIBindings(given);
  EXPECT_EQ(texts.current_translations.delete_account_success, "Gone.\nBye!") << "a banner shows it as it is";
  EXPECT_EQ(texts.GetUIValue("btn_sign_out"), "Bye  <sprite index=0 tint=1>");
  EXPECT_EQ(texts.GetUIValue("privacy_policy_and_terms"), "<link=\"privacy_policy\"><b>P</b></link> + <link=\"terms\"><b>T</b></link>");
  EXPECT_EQ(texts.GetUIValue("btn_learn_more"), "Learn more") << "the game's own where none was given";
  EXPECT_EQ(texts.GetUIValue("btn_show_more"), "Ещё 🎈");
  EXPECT_EQ(texts.GetUIValue("btn_show_less"), "Less") << "no font has those letters";
  EXPECT_EQ(texts.GetUIValue("btn_sign_in"), "Sign in") << "lines run from left to right";
  // An empty translation counts as not given, also where it is only named inside another text.
  given.privacy_policy = "";
  texts.SetUIBindings(given);
  EXPECT_EQ(texts.GetUIValue("privacy_policy_and_terms"), "<link=\"privacy_policy\"><b>Privacy policy</b></link> + <link=\"terms\"><b>T</b></link>");
  EXPECT_EQ(texts.current_translations.delete_account_failed, "The account couldn't be deleted.\nPlease try again later.");
  EXPECT_EQ(texts.GetUIValue("no key"), "");
  EXPECT_TRUE(Contains(SubscriptionLocalizationManager::GetUIBindingKeys(), "btn_sign_out"));
  texts.SetUIBindings(SubscriptionLocalizationSettings::Instance().default_translations);

  StartMembership();
  // The account name holds a markup tag, which must not reach the line as one, while the readable
  // part stays.
  SubscriptionManager::signedInAccount = "<size=900>Eve";
  Open("Subscription_Screen");
  SubscriptionManager::SetSignedIn(true);
  const UiText* line = FindObject("Club/Screen/Account/Name")->Find<UiText>();
  EXPECT_EQ(line->text.find("<size"), line->text.npos) << line->text;
  EXPECT_NE(line->text.find("Eve"), line->text.npos);
}

TEST_F(MembershipTest, ColorsComeAsOnWebPagesAndAnythingElseChangesNothing) {
  // The translation of subscription_title is used here as the line's color. The template's own
  // #010203 shows when a value was not accepted.
  ASSERT_TRUE(Files::Write(folder.path + "/resources/line.json", R"({"name":"Line","components":[{"class":"UiCanvas"},{"class":"UiText","color":"#010203"},
    {"class":"SubscriptionUIBinding","bindings":[{"object_type":"TextColor","binding":"subscription_title"}]}]})"));
  auto& texts = SubscriptionLocalizationManager::Instance();
  // Short forms double each digit, so #f808 becomes ff 88 00 88 with the last pair as alpha, and
  // names are read in any case. "face" has only hex digits but no #, and "#12" has the wrong
  // length, so both change nothing.
  struct { const char *given, *color; } cases[] = {{"#ff8000", "#ff8000ff"}, {"#f80", "#ff8800ff"}, {"#f808", "#ff880088"}, {"Navy", "#000080ff"},
                                                   {"face", "#010203ff"}, {"Club", "#010203ff"}, {"#12", "#010203ff"}};
  for (auto& [given, color] : cases) {
    Translations translations;
    translations.subscription_title = given;
    texts.SetUIBindings(translations);
    Files::SetContentFolder(folder.path);
    // The bindings are set before the line is created, so each round needs a new one.
    auto* line = Template("line").Instantiate<UiText>();
    Files::SetContentFolder("content");
    ASSERT_TRUE(line);
    EXPECT_EQ(ColorText(line->color), color) << given;
    line->Object()->DestroyNow();
  }
  texts.SetUIBindings(SubscriptionLocalizationSettings::Instance().default_translations);
}

struct Events : FirebaseService {
  // Static, so the test can still read the events after the object has been handed over as the
  // running service.
  static inline std::vector<EventParameters> sent;
  void LogEvent(const std::string& name, const EventParameters& parameters) override {
    if (name == "subscription") sent.push_back(parameters);
  }
};

TEST_F(MembershipTest, NumbersTheStepsOfAVisit) {
  OutsideServices::firebase = std::make_unique<Events>();
  StartMembership();
  // The step's number is the parameter at index 6. A change in the order of the parameters breaks
  // this, and get throws if no int stands there.
  auto number = [] { return std::get<int>(Events::sent.back().at(6).second); };
  EngagementID::GenerateID();
  for (int i = 0; i < 3; ++i) {
    // The place is sent only when it isn't empty, so the third event has ten parameters and the
    // first nine.
    SubscriptionFirebaseAnalytics::SubscriptionButtonClick(i == 2 ? "room" : "");
    EXPECT_EQ(number(), i);
  }
  EXPECT_EQ(Events::sent[0].size(), 9u);
  EXPECT_EQ(Events::sent[2].size(), 10u);
  // A step that isn't sent must not use up a number: after 0, 1 and 2 the next event sent is 3. A
  // new id begins at 0 again.
  SubscriptionDataConfig::settings[0].ui_tracking_enabled = false;
  SubscriptionFirebaseAnalytics::LearnMoreClick();
  SubscriptionDataConfig::settings[0].ui_tracking_enabled = true;
  SubscriptionFirebaseAnalytics::LearnMoreClick();
  EXPECT_EQ(number(), 3);
  EngagementID::GenerateID();
  SubscriptionFirebaseAnalytics::LearnMoreClick();
  EXPECT_EQ(number(), 0);
  OutsideServices::firebase = std::make_unique<FirebaseService>();
}

TEST_F(MembershipTest, ButtonsLeaveTheScreensCutouts) {
  StartMembership();
  Open("Subscription_Screen");
  Play(3);                                       // it has slid in
  UiRect* close = FindObject("Club/Screen/Close")->Find<UiRect>();
  const Rect at = close->WorldBounds();
  auto* cutouts = close->Find<CutoutDetectionUI>();
  // The cutout covers the button from its middle on, so the button's right edge has to end at at.x
  // + at.width / 2. The second round shows that the shift is worked out from the resting place and
  // doesn't add up.
  for (int round = 0; round < 2; ++round) {
    Device::SetCutouts({{at.x + at.width / 2, at.y, 200, at.height}});
    cutouts->CarryFromNotch();
    Frame();
    EXPECT_NEAR(close->WorldBounds().x + at.width, at.x + at.width / 2, 1.5f);
  }
  Device::SetCutouts({});
  cutouts->CarryFromNotch();
  Frame();
  EXPECT_NEAR(close->WorldBounds().x, at.x, 0.5f);
}

TEST(QuestionGate, OffersSumsThatCanBeAndTheRightOne) {
  for (int result = 2; result <= 16; ++result)
    for (int count : {1, 4, 15, 20}) {
      // The 1 and 9 act as a range without its end: two numbers from 1 to 8 give sums from 2 to
      // 16, which are fifteen. Asking for 20 answers therefore yields 15, and asking for one
      // leaves just the right one.
      std::vector<int> answers = ParentalGate::GenerateAnswerValues(result, count, 1, 9);
      EXPECT_EQ(int(answers.size()), std::min(count, 15));
      EXPECT_TRUE(std::ranges::is_sorted(answers) && std::ranges::count(answers, result) == 1);
      EXPECT_TRUE(answers.front() >= 2 && answers.back() <= 16);
    }
}

}  // namespace
