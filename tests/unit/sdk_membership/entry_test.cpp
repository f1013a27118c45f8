// The ways to the membership's screens, and what stands on the title and within them.
#include "engine/audio/mixer.h"
#include "engine/data/picture_file.h"
#include "engine/device/device.h"
#include "engine/ui/register.h"
#include "engine/ui/ui_text.h"
#include "sdk/account/membership/account_popups.h"
#include "sdk/account/membership/age_gate.h"
#include "sdk/account/membership/entry_buttons.h"
#include "sdk/account/membership/links.h"
#include "sdk/account/membership/promo.h"
#include "sdk/account/membership/subscription_firebase_analytics.h"
#include "sdk/account/membership/subscription_loading_controller.h"
#include "sdk/account/membership/subscription_pel_ads_analytics.h"
#include "sdk/ads/pelads/pel_ads_wrapper.h"
#include "tests/unit/engine_video/small_video.h"
#include "tests/unit/sdk_membership/membership_fixture.h"

namespace {

using Texts = std::vector<std::string>;

// Steps raised through TrackedEvent are kept in the order they came, so a test can count one step
// or compare a whole run. Tap, Leave and PassGate each settle before they return, so the line
// after them sees the finished result.
struct Entries : MembershipTest {
  Entries() {
    listener = SubscriptionFirebaseAnalytics::TrackedEvent.Add([this](const std::string& step) { steps.push_back(step); });
  }
  // The stage is emptied first, while the listener and steps still exist, so a scene that reports
  // something as it goes still finds them. The listener holds this, and the browser may hold a
  // test's local vector by reference, so both must be gone before the next test.
  ~Entries() override {
    Stage::Reset();
    SubscriptionFirebaseAnalytics::TrackedEvent.Remove(listener);
    Device::SetBrowser({});
  }
  // For objects that take clicks through PointerClickHandler; Click is for those with a UiButton.
  // A failed ASSERT leaves only this helper, and the test goes on after it.
  void Tap(const char* path) {
    PointerEvent event;
    SceneObject* object = FindObject(path);
    ASSERT_TRUE(object) << path;
    for (Component* component : object->Components())
      if (auto* handler = dynamic_cast<PointerClickHandler*>(component)) handler->OnPointerClick(event);
    Settle();
  }
  void Leave(const char* scene) {
    SceneLoader::Unload(scene);
    Settle();
  }
  /// A passed gate, but for the wheel.
  void PassGate() {
    // The gate must be open already. The wheel is put at a fixed position, so the outcome doesn't
    // hang on where it stood. The second of play gives the gate time to finish, and the last
    // settle lets what it then starts load.
    ASSERT_TRUE(IsOpen("Parental_Gate_Screen"));
    FindObject("Gate/Panel/Years")->Find<ParentalGateAge::ScrollView>()->wheel->JumpTo(0);
    FindObject("Gate")->Find<ParentalGateAge::ParentalGate>()->OnSubmit();
    Settle();
    Play(1);
    Settle();
  }

  Texts steps;                                   // that analytics heard of
  int listener = 0;
};

TEST_F(Entries, AVisitThatAnAdBeganIsFollowedUntilItsScreenCloses) {
  StartMembership();
  SubscriptionPelAdsAnalytics::Init();
  auto& model = SubscriptionPelAdsAnalytics::conversion_model;
  PelAdsWrapper::ConversionModelUpdatedEvent.Raise(ConversionModel{.keyword = "other"});
  Settle();
  EXPECT_FALSE(model || IsOpen("Subscription_Screen"));
  // Each level pairs a step of the visit with a link to be fetched when that step is reached. The
  // server has no reply for these two and answers 404, which doesn't matter, as Count looks at the
  // requests alone.
  PelAdsWrapper::ConversionModelUpdatedEvent.Raise(
      ConversionModel{.keyword = "pelmora_subscription", .levels = {{.keyword = "parental_gate_completed", .link = server.Url("/passed")},
                                                                    {.keyword = "signed_in", .link = server.Url("/signed")}}});
  Settle();
  ASSERT_TRUE(model && IsOpen("Subscription_Screen"));
  Click("Club/Screen/Buttons/SignIn");
  Settle();
  PassGate();
  EXPECT_EQ(Count("/passed"), 1);
  FindObject("SignIn/Panel/Policy/Box")->Find<UiToggle>()->SetOn(true);
  Click("SignIn/Panel/Google");
  Settle();
  EXPECT_TRUE(AuthenticationData::signed_in);
  EXPECT_EQ(Count("/signed"), 1);
  EXPECT_TRUE(model);
  Click("Club/Screen/Close");
  Settle();
  EXPECT_FALSE(model || IsOpen("Subscription_Screen"));
  // Raised by hand after the visit is over: with the model gone the step has no link to fetch, so
  // the count stays at 1.
  SubscriptionFirebaseAnalytics::SignInSuccess();
  Settle();
  EXPECT_EQ(Count("/signed"), 1);
}

TEST_F(Entries, ThePromoPanelShowsItsPictureAndOpensTheScreenOnce) {
  Reply("/promo.png", EncodePng(Image(8, 4, 0xFF8080FF)));
  // This has to stand before StartMembership, which already downloads the configuration.
  Reply("/games", Games("1.0", Text(R"(,"advert":[{"image":")", server.Url("/promo.png"), "\"}]")));
  StartMembership();
  SubscriptionDataConfig::isLoadedFromServer = false;      // as if kept from the last start, when the picture didn't come
  SceneObject* title = SceneObject::Create("Title");
  title->Add<UiCanvas>();
  SceneObject* entry = SceneObject::Create("Entry", title);
  entry->Add<UiRect>();
  entry->Add<StartSceneController>();
  Settle();
  ASSERT_TRUE(SubscriptionPanel::instance);
  EXPECT_FALSE(FindObject("SubscriptionPanel/Promo/Card")->IsActive());
  SubscriptionDataConfig::isLoadedFromServer = true;
  SubscriptionDataConfig::onLoad.Raise();
  Settle();
  EXPECT_TRUE(FindObject("SubscriptionPanel/Promo/Card")->IsActive());
  // Repeated loads must neither fetch the picture again nor count another impression.
  for (int i = 0; i < 3; ++i) SubscriptionDataConfig::onLoad.Raise();
  Settle();
  EXPECT_EQ(std::ranges::count(steps, "subscription_panel_imp"), 1);
  EXPECT_EQ(Count("/promo.png"), 1);
  Tap("SubscriptionPanel/Promo");
  // The screen is already open by now, so this tap must not count as a click.
  Tap("SubscriptionPanel/Promo");
  EXPECT_TRUE(IsOpen("Subscription_Screen"));
  EXPECT_EQ(std::ranges::count(steps, "subscription_panel_click"), 1);
  Click("Club/Screen/Close");
  Settle();
  Tap("SubscriptionPanel/Promo");
  EXPECT_TRUE(IsOpen("Subscription_Screen"));

  Leave("Subscription_Screen");
  SubscriptionDataConfig::subscriptionEnabledOnPlatform = false;
  // The second tap falls 0.05 seconds into the first one's animation. If that took the scale of
  // the moment as its resting size, the button would never get back to exactly 1.
  for (int i = 0; i < 2; ++i) {
    Tap("SubscriptionPanel/Promo");
    Play(0.05, 0.05);
  }
  Play(1);
  EXPECT_FALSE(IsOpen("Subscription_Screen"));
  EXPECT_EQ(FindObject("SubscriptionPanel/Promo")->LocalScale().x, 1) << "after quick taps, too";
  SubscriptionDataConfig::onLoad.Raise();
  EXPECT_FALSE(FindObject("SubscriptionPanel/Promo/Card")->IsActive()) << "it leads nowhere";
}

TEST_F(Entries, TheVideoHoldsTheGamesSoundAndTellsHowFarItWasSeen) {
  SmallVideo::Write(folder.path + "/film.mkv", 40, false);         // four seconds; with sound it would follow that
  Reply("/film.mkv", *Files::Read(folder.path + "/film.mkv"));
  StartMembership();
  Open("Subscription_Screen");
  FindObject("Club/Screen/Video")->SetActive(true);
  auto play = [this](double seconds) {
    // Steps of 0.05 seconds make 20 frames a second, so play(5) runs 100. Waiting for the
    // background work after each frame keeps it in step with the played time, however fast the
    // machine is.
    for (int frames = int(seconds * 20); frames > 0; --frames) {
      Frame(0.05);
      TaskQueue::Wait();
    }
  };
  // Picks the steps that mention video and then empties the whole list, so each call tells only of
  // what came since the one before.
  auto seen = [this] {
    Texts marks;
    std::ranges::copy_if(steps, std::back_inserter(marks), [](const std::string& step) { return step.find("video") != step.npos; });
    steps.clear();
    return marks;
  };
  auto isOn = [] { return FindObject("Club/Film")->IsActive(); };

  Click("Club/Screen/Video/Play");
  play(0.2);
  EXPECT_EQ(seen(), Texts()) << "there is none";
  SubscriptionDataConfig::subscriptionVideoURL = server.Url("/film.mkv");
  Click("Club/Screen/Video/Play");
  // 2.8 of 4 seconds is 70 percent: past the marks for 25 and 50, short of 75.
  play(2.8);
  EXPECT_TRUE(isOn() && Mixer::IsPaused());
  EXPECT_EQ(FindObject("Club/Film/Picture")->Find<UiRect>()->Size().y, 1536) << "4:3 on a wider screen";
  Click("Club/Film/Close");
  EXPECT_FALSE(isOn() || Mixer::IsPaused());
  EXPECT_EQ(seen(), (Texts{"clicked_video", "video_watched_25", "video_watched_50"}));

  Click("Club/Screen/Video/Play");
  // Five seconds outlast the film, which then closes itself and lets the sound go on. A second
  // showing reports its marks from the beginning.
  play(5);
  EXPECT_FALSE(isOn() || Mixer::IsPaused());
  EXPECT_EQ(seen(), (Texts{"clicked_video", "video_watched_25", "video_watched_50", "video_watched_75", "video_completed"}));

  Click("Club/Screen/Video/Play");
  play(1);
  ASSERT_TRUE(Mixer::IsPaused());
  // This way out passes by both the close button and the film's end, so the pause has to be lifted
  // here too, or the game would stay silent.
  Leave("Subscription_Screen");
  EXPECT_FALSE(Mixer::IsPaused()) << "the screen went while it played";
  SubscriptionDataConfig::subscriptionVideoURL.clear();
}

TEST_F(Entries, TheRoomsButtonsLeadToTheScreenAndToTheGate) {
  StartMembership();
  SceneObject* canvas = SceneObject::Create("Room");
  canvas->Add<UiCanvas>();
  ASSERT_TRUE(Template("membership/room_entry").Instantiate(canvas));
  Settle();
  Tap("GrownUps/Club");
  EXPECT_TRUE(IsOpen("Subscription_Screen"));
  Leave("Subscription_Screen");
  Tap("GrownUps/SignIn");
  EXPECT_TRUE(IsOpen("Parental_Gate_Screen") && !IsOpen("Signin_Screen"));
  PassGate();
  FindObject("SignIn/Panel/Policy/Box")->Find<UiToggle>()->SetOn(true);
  Click("SignIn/Panel/Google");
  Settle();
  // The button changes its size over time, so a second passes before the scale is checked, here
  // and after signing out.
  Play(1);
  EXPECT_EQ(FindObject("GrownUps/SignIn")->LocalScale().x, 0) << "somebody is signed in";
  SubscriptionManager::SignOut();
  Settle();
  Play(1);
  EXPECT_NEAR(FindObject("GrownUps/SignIn")->LocalScale().x, 1, 0.001);

  SceneObject* button = FindObject("GrownUps/Club");
  button->Find<SubscribedInfoButton>()->OnPointerDown({});
  Play(0.1, 0.02);
  button->Find<SubscribedInfoButton>()->OnPointerUp({});
  Play(1, 0.02);
  EXPECT_NEAR(button->LocalScale().x, 1, 0.001);
}

TEST_F(Entries, ThePromptStaysUntilSomebodyIsSignedIn) {
  StartMembership();
  int continued = 0;
  auto* prompt = Template("membership/sign_in_prompt").Instantiate<SubscriptionLoginPopUp>();
  ASSERT_TRUE(prompt);
  prompt->SetContinueMethod([&] { ++continued; });
  Settle();
  Click("SignInPrompt/Canvas/Panel/SignIn");
  Settle();
  EXPECT_FALSE(FindObject("SignInPrompt/Canvas")->IsActive());
  // Leaving the gate without passing it brings the hidden prompt back: still open, with nothing
  // continued.
  Leave("Parental_Gate_Screen");
  EXPECT_TRUE(FindObject("SignInPrompt/Canvas")->IsActive() && SubscriptionLoginPopUp::is_opened);
  EXPECT_EQ(continued, 0);

  Click("SignInPrompt/Canvas/Panel/SignIn");
  Settle();
  PassGate();
  FindObject("SignIn/Panel/Policy/Box")->Find<UiToggle>()->SetOn(true);
  Click("SignIn/Panel/Google");
  Settle();
  // Only a finished sign-in ends the prompt: it calls the method once, removes itself and clears
  // is_opened.
  EXPECT_EQ(continued, 1);
  EXPECT_FALSE(FindObject("SignInPrompt") || SubscriptionLoginPopUp::is_opened);
}

TEST_F(Entries, TheHeaderUnfoldsAndAFailedConsentIsTakenBack) {
  StartMembership();
  AuthenticationData::signed_in = true;
  AuthenticationData::pseudo_id = std::string("pseudo-1234567");
  Open("Subscription_Screen");
  const char* more = "Club/Screen/Account/More";
  UiRect* header = FindObject("Club/Screen/Account")->Find<UiRect>();
  Click(more);
  // Unfolding adds 535 to the folded 102. About half a second in, the header is halfway, at 102 +
  // 267.5 = 369.5. Less then turns it round in mid-movement, and it must come back to exactly 102.
  Play(0.48, 0.05);
  EXPECT_NEAR(header->Height(), 102 + 535 / 2.0, 1);
  Click("Club/Screen/Account/Less");
  Play(0.6, 0.05);
  EXPECT_EQ(header->Height(), 102);
  Click(more);
  Play(1.1, 0.05);
  EXPECT_EQ(header->Height(), 102 + 535);

  // A consent's form ends in consent=1 or consent=0, so the last characters of all posts so far,
  // put together, tell the whole history. The string only grows during the test.
  auto consents = [this] {
    std::string all;
    for (const std::string& form : Posts("/setContactByEmailConsent")) all += form.back();
    return all;
  };
  UiToggle* toggle = FindObject("Club/Screen/Account/Fold/News/Box")->Find<UiToggle>();
  Reply("/setContactByEmailConsent", "");
  toggle->SetOn(true);
  Settle();
  EXPECT_TRUE(toggle->IsOn()) << "an empty answer is one";
  EXPECT_EQ(consents(), "1");
  // This is the first 0. Each failure below adds a 1 and the 0 that takes it back, which makes
  // 101010.
  toggle->SetOn(false);
  for (const char* failure : {"500", "<html>Welcome to our hotel</html>"}) {
    Reply("/setContactByEmailConsent", failure);
    toggle->SetOn(true);
    Settle();
    EXPECT_FALSE(toggle->IsOn()) << failure;
  }
  EXPECT_EQ(consents(), "101010");
  toggle->SetOn(true);                           // and off again before the answer comes
  toggle->SetOn(false);
  Settle();
  EXPECT_FALSE(toggle->IsOn());
  EXPECT_EQ(consents(), "10101010");
  // The failing reply still stands. The posts go out as 1, 0, 1, the last one fails and a 0
  // follows, so the history gains 1010.
  for (bool isOn : {true, false, true}) toggle->SetOn(isOn);
  Settle();
  EXPECT_FALSE(toggle->IsOn());
  EXPECT_EQ(consents(), "101010101010") << "the servers hear last what is shown";

  AuthenticationData::email_consent = true;      // it was given with the sign-in
  toggle->SetOn(true);
  toggle->SetOn(false);
  Settle();
  // This 1 fails as well, but the sign-out comes before its answer, so no 0 follows: the twelve
  // digits so far and 1, 0, 1 make fifteen.
  toggle->SetOn(true);
  SubscriptionManager::SignOut();
  Settle();
  EXPECT_EQ(consents(), "101010101010101") << "after signing out nobody gives or withdraws any";
}

TEST_F(Entries, AWithdrawnConsentStaysWithdrawn) {
  StartMembership();
  AuthenticationData::signed_in = true;
  AuthenticationData::pseudo_id = std::string("pseudo-1234567");
  AuthenticationData::email_consent = true;
  Open("Subscription_Screen");
  // Looked up anew at each call, because the toggle goes with its screen when that is closed.
  auto toggle = [] { return FindObject("Club/Screen/Account/Fold/News/Box")->Find<UiToggle>(); };
  Authentication::SignInSilently();              // its answer still knows of the consent
  // The withdrawal comes while the silent sign-in is under way, whose reply says emailConsent is
  // true. That older word must not switch the toggle on again, neither now nor when the screen is
  // reopened, and must not cause a second post.
  toggle()->SetOn(false);
  Settle();
  EXPECT_FALSE(toggle()->IsOn());
  Click("Club/Screen/Close");
  Settle();
  Open("Subscription_Screen");
  EXPECT_FALSE(toggle()->IsOn());
  ASSERT_EQ(Posts("/setContactByEmailConsent").size(), 1u);
  EXPECT_TRUE(Posts("/setContactByEmailConsent")[0].ends_with("&consent=0"));

  // The servers may not hear of it until another day.
  toggle()->SetOn(true);
  // The posts so far are the 0 from above and a 1. The next 0 is refused with 500, so the
  // withdrawal has to be kept over a restart.
  Settle();
  Reply("/setContactByEmailConsent", "500");
  toggle()->SetOn(false);
  Settle();
  Reply("/setContactByEmailConsent", "{}");
  // The first start sends the kept 0 again as the fourth post and holds the consent at false,
  // though the silent sign-in says true. The second has nothing left to send, so the count stays
  // at 4 and the server's true is taken over.
  for (int start = 0; start < 2; ++start) {
    Quit();
    PelTools::pelTools.reset();
    StartMembership();
    EXPECT_EQ(bool(AuthenticationData::email_consent), start == 1) << "once they have, their word counts again";
    EXPECT_EQ(Posts("/setContactByEmailConsent").size(), 4u);
    EXPECT_TRUE(Posts("/setContactByEmailConsent").back().ends_with("&consent=0"));
  }

  Reply("/silentSignIn", R"({"status":"OK","canLogin":true,"emailConsent":false})");
  DatabaseConnector::SetConsentContactByEmail(true);
  Authentication::SignInSilently();              // may be answered before the consent arrives
  Settle();
  EXPECT_TRUE(AuthenticationData::email_consent);
}

TEST_F(Entries, AConsentAlwaysNamesItsAccount) {
  StartMembership();
  AuthenticationData::signed_in = true;
  AuthenticationData::pseudo_id = std::string("pseudo-1234567");
  AuthenticationData::shared = true;
  Open("Subscription_Screen");
  Reply("/silentSignIn", "500");
  Authentication::SignInSilently();
  Settle();
  UiToggle* toggle = FindObject("Club/Screen/Account/Fold/News/Box")->Find<UiToggle>();
  Authentication::SignedInFailedCallback(Authentication::AUTHENTICATED_WITH_GOOGLE, "an earlier try");
  // The device id is missing when the consent is given and comes back 0.1 seconds later; the post
  // must still go out.
  const std::string id = std::exchange(Authentication::device_id, "");
  toggle->SetOn(true);
  Play(0.1);
  Authentication::device_id = id;
  toggle->SetOn(false);                          // waits for the first one's answer
  // Signing out comes before the second post can leave, so that post has to carry the pseudo id
  // from the moment of the toggle.
  SubscriptionManager::SignOut();
  Settle();
  ASSERT_EQ(Posts("/setContactByEmailConsent").size(), 2u);
  EXPECT_TRUE(Posts("/setContactByEmailConsent")[0].ends_with("&pseudoId=pseudo-1234567&consent=1"));
  EXPECT_TRUE(Posts("/setContactByEmailConsent")[1].ends_with("&pseudoId=pseudo-1234567&consent=0"));
}

TEST_F(Entries, PagesOpenBehindTheGateOnly) {
  StartMembership();
  Texts opened;
  Device::SetBrowser([&](const std::string& address) { return opened.push_back(address), true; });
  // The address already has a query, so the platform is joined on with & and not with a second
  // question mark.
  AppConfig::settings.subscription_landing_page_link = "https://club/?x=1";
  Open("Subscription_Screen");
  Click("Club/Screen/Buttons/LearnMore");
  Settle();
  EXPECT_EQ(opened, Texts());
  PassGate();
  EXPECT_EQ(opened, Texts{"https://club/?x=1&platform=android"});
  // Passing the gate for a page uses up its flag and doesn't lead on to the sign-in, as it does
  // after the SignIn button.
  EXPECT_FALSE(URLLink::openInAppBrowserAfterParentalGate || IsOpen("Signin_Screen"));

  ASSERT_TRUE(Files::Write(folder.path + "/resources/link.json", R"({"name":"Link","components":[{"class":"UiCanvas"},
    {"class":"URLLink","url":"https://a/","google_url":"https://b/","openInBrowser":true}]})"));
  // The content folder points to the test's own only while this template is read. The gate's
  // screen is loaded later and needs the usual folder back.
  Files::SetContentFolder(folder.path);
  auto* link = Template("link").Instantiate<URLLink>();
  Files::SetContentFolder("content");
  ASSERT_TRUE(link);
  opened.clear();
  link->OnClickURLLink();
  Settle();
  EXPECT_EQ(opened, Texts());
  PassGate();
  EXPECT_EQ(opened, Texts{"https://a/"});
  // With somebody signed in the link takes google_url in place of url, but the gate still comes
  // first.
  SubscriptionManager::signedIn = true;
  link->OnClickURLLink();
  Settle();
  EXPECT_EQ(opened, Texts{"https://a/"}) << "the parent may have given the device to a child";
  PassGate();
  EXPECT_EQ(opened, (Texts{"https://a/", "https://b/"}));

  SceneObject* club = FindObject("Club");
  ASSERT_TRUE(club);
  auto* privacy = club->Find<HandlePrivacyPolicy>();
  for (auto show : {&HandlePrivacyPolicy::ShowPrivacyPolicy, &HandlePrivacyPolicy::ShowPrivoPrivacyPolicy}) {
    opened.clear();
    (privacy->*show)();
    Settle();
    EXPECT_EQ(opened, Texts());
    PassGate();
    EXPECT_EQ(opened.size(), 1u) << "the game's own, which needs no network";
  }
  // With a host configured and no connection, no page opens even after the gate, so the count
  // stays at the 1 from the loop.
  Settings::Set("privacy_hosts.pelmora", "p.example");
  Http::SetReachability(Reachability::None);
  privacy->ShowPrivoPrivacyPolicy();
  Settle();
  PassGate();
  EXPECT_EQ(opened.size(), 1u);
  EXPECT_TRUE(FindObject("PrivacyPolicyPopup")) << "offers another try";
  Http::SetReachability({});
  Settings::Set("privacy_hosts.pelmora", "");
}

}  // namespace
