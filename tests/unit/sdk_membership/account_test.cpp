/*
 * Checks signing in and out, what is stored and sent on the way, and the age gate that stands
 * before sign-in, web pages and account deletion. Tests set the servers' answers with Reply and
 * compare the bodies that went out, as returned by Posts, with whole strings, so the order of form
 * fields counts. Quit, a reset of pelTools and another StartMembership act as a restart of the
 * app, over which saved data is kept. Settle lets pending requests and scene changes finish before
 * anything is checked.
 */
#include "sdk/account/authentication_config.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "sdk/account/membership/age_gate.h"
#include "sdk/account/membership/links.h"
#include "sdk/save/saved_data.h"
#include "tests/unit/sdk_membership/membership_fixture.h"

namespace {

using Texts = std::vector<std::string>;

struct Account : MembershipTest {
  void SignIn() {
    Open("Signin_Screen");
    // Without the accepted policy the sign-in button can't be used. The second box is the consent
    // to be contacted by email, which is sent once the sign-in has succeeded.
    FindObject("SignIn/Panel/Policy/Box")->Find<UiToggle>()->SetOn(true);
    FindObject("SignIn/Panel/News/Box")->Find<UiToggle>()->SetOn(true);
    Click("SignIn/Panel/Google");
    Settle();
  }
};

TEST_F(Account, SignsInOnTheWireAsAgreedAndTellsNoSecrets) {
  Texts log;
  // Collects all messages of the start and the sign-in, to be searched for secrets below. It
  // writes to a local vector and is removed as soon as the sign-in is over.
  int listener = AddLogListener([&](const LogEntry& entry) { log.push_back(entry.message); });
  StartMembership();
  SignIn();
  RemoveLogListener(listener);
  const std::string id = Authentication::device_id;
  ASSERT_FALSE(id.empty());
  // The requests build on each other: the code is exchanged for a token, the token signs in, and
  // the consent is sent with that same token.
  EXPECT_EQ(Posts("/refreshGoogleToken"), Texts{"code=code-1234567&project_id=project&deviceId=00000"});
  EXPECT_EQ(Posts("/signInWithGoogle"), Texts{Text("device_id_singular=", id, "&token=token-1234567&project_id=project&deviceId=00000&country=DE")});
  EXPECT_EQ(Posts("/setContactByEmailConsent"), Texts{Text("deviceId=00000&auth_provider=1&country=DE&platform=android&device_id_singular=", id,
                                                           "&token=token-1234567&project_id=project&consent=1")});
  EXPECT_FALSE(IsOpen("Signin_Screen"));
  EXPECT_TRUE(AuthenticationData::signed_in);
  EXPECT_EQ(std::string(AuthenticationData::pseudo_id), "pseudo-1234567");
  EXPECT_EQ(std::string(AuthenticationData::email), "Ada <b>L");
  EXPECT_TRUE(AuthenticationData::email_consent);
  for (const std::string& line : log)
    for (const std::string& secret : {std::string("token-1234567"), std::string("pseudo-1234567"), id}) EXPECT_EQ(line.find(secret), line.npos) << line;

  // The token is renewed in time, and a failed renewal doesn't end that.
  EXPECT_EQ(Posts("/refreshGoogleToken").size(), 1u);
  // Without a code the renewal due in this stretch fails and sends nothing, so the count is still
  // 1 after 485 + 470 = 955. The next try falls between 955 and 975 and finds the new code. If a
  // failure had stopped the timer, the second request would never come.
  Settings::Set("logins.google.code", "");
  Play(485);
  Settings::Set("logins.google.code", "code-7654321");
  Play(470);
  EXPECT_EQ(Posts("/refreshGoogleToken").size(), 1u);
  Play(20);
  Settle();
  EXPECT_EQ(Posts("/refreshGoogleToken").size(), 2u);
}

TEST_F(Account, AConsentIsNobodyElses) {
  StartMembership();
  Open("Subscription_Screen");
  SignIn();
  SubscriptionManager::SignOut();
  Settle();
  // Signing in directly, with no screen and so no ticked box, must neither take over the consent
  // given earlier nor send a request that would withdraw it.
  Authentication::SignIn();                      // its screen was closed before the answer
  Settle();
  EXPECT_TRUE(AuthenticationData::signed_in);
  EXPECT_FALSE(AuthenticationData::email_consent);
  EXPECT_EQ(Posts("/setContactByEmailConsent").size(), 1u) << "nobody has withdrawn it";

  // Nor is a withdrawal, of which the servers don't hear before another one signs in.
  Reply("/setContactByEmailConsent", "500");
  // The servers answer this withdrawal with an error, so it is still unsent when the player signs
  // out. The next sign-in has another pseudoId, and after a restart the old withdrawal must not be
  // applied to that account.
  DatabaseConnector::SetConsentContactByEmail(false);
  SubscriptionManager::SignOut();
  Reply("/signInWithGoogle", R"({"status":"OK","pseudoId":"pseudo-7654321"})");
  Authentication::SignIn();
  Settle();
  Quit();
  PelTools::pelTools.reset();
  StartMembership();
  EXPECT_TRUE(AuthenticationData::email_consent) << "as the servers say";
}

TEST_F(Account, InstallsAreCountedForNobodyAfterASignOut) {
  // Static because the member functions of a local class can't use the automatic variables around
  // it.
  static std::string user;
  struct Attribution : SingularService {
    void SetCustomUserId(const std::string& id) override { user = id; }
    void UnsetCustomUserId() override { user.clear(); }
  };
  struct WithoutNetwork : AmazonLoginPlugin {
    // A logout that never reports back: the user id has to be unset all the same, without waiting
    // for the login service.
    void Logout() override {}
  };
  OutsideServices::singular = std::make_unique<Attribution>();
  LoginPlugins::amazon = std::make_unique<WithoutNetwork>();
  Settings::Set("logins", JsonObject{{"platform", "amazon"}, {"amazon", JsonObject{{"token", "key-1234567"}, {"name", "Eve"}}}});
  StartMembership();
  SignIn();
  EXPECT_EQ(user, "amazon-1234567");
  SubscriptionManager::SignOut();
  EXPECT_EQ(user, "");
  // Both objects are global, so the plain ones are put back before other tests use them.
  OutsideServices::singular = std::make_unique<SingularService>();
  LoginPlugins::amazon = std::make_unique<AmazonLoginPlugin>();
}

TEST_F(Account, ARefusedSignInStoresNothing) {
  StartMembership();
  std::string log;
  const int listener = AddLogListener([&](const LogEntry& entry) { log += entry.message; });
  Open("Signin_Screen");
  FindObject("SignIn/Panel/Policy/Box")->Find<UiToggle>()->SetOn(true);
  UiButton *button = FindObject("SignIn/Panel/Google")->Find<UiButton>(), *warning = FindObject("SignIn/Warning")->Find<UiButton>();
  // A sign-in needs both a good status and a pseudoId. The replies in turn have a bad status, no
  // id, no status, no JSON at all, and a server error.
  for (const char* reply : {R"({"status":"INVALID_TOKEN","pseudoId":"somebody"})", R"({"status":"OK"})", R"({"pseudoId":"p"})", "rubbish", "500"}) {
    Reply("/signInWithGoogle", reply);
    button->Click();
    // The button is locked while the request is under way, so a second tap can't start another
    // sign-in.
    EXPECT_FALSE(button->interactable);
    Settle();
    EXPECT_FALSE(AuthenticationData::signed_in) << reply;
    EXPECT_EQ(std::string(AuthenticationData::pseudo_id), "") << reply;
    EXPECT_EQ(Authentication::access_token, "") << reply << ": requests would name it in place of whoever is signed in";
    EXPECT_TRUE(button->interactable && warning->interactable) << reply;
    Play(5);
    EXPECT_FALSE(warning->interactable) << "it goes away";
  }
  // The second failure comes while the button may still be moving from the first. Its scale must
  // return to 1 and not settle at a value caught halfway.
  for (int i = 0; i < 2; ++i) {
    button->Click();
    Settle();
    Play(0.05, 0.05);
  }
  Play(1);
  EXPECT_EQ(button->Object()->LocalScale().x, 1) << "after quick taps, too";
  EXPECT_TRUE(IsOpen("Signin_Screen"));
  RemoveLogListener(listener);
  EXPECT_NE(log.find("refused sign-in"), log.npos);
  EXPECT_EQ(log.find("somebody"), log.npos);

  UiToggle* policy = FindObject("SignIn/Panel/Policy/Box")->Find<UiToggle>();
  policy->SetOn(false);
  // A failure normally makes the button usable again. This one arrives with the policy unticked,
  // and the policy has to win.
  Authentication::SignedInFailedCallback(Authentication::AUTHENTICATED_WITH_GOOGLE, "late");
  EXPECT_FALSE(button->interactable) << "of a screen that was closed: the policy isn't accepted here yet";
  policy->SetOn(true);

  // A longer status for a new user counts as success too, so the status can't be compared with
  // "OK" alone.
  Reply("/signInWithGoogle", R"({"status":"200 OK_NEW_USER","pseudoId":"p"})");
  button->Click();
  Settle();
  EXPECT_TRUE(AuthenticationData::signed_in);
}

TEST_F(Account, OnlyAWholeAnswerSignsTheStoredPlayerOut) {
  // Errors, unreadable answers and an empty object say nothing about the account and must leave
  // the player signed in. Only a readable reply with canLogin false signs out.
  struct { const char* reply; bool staysSignedIn; } cases[] = {
      {"500", true}, {"rubbish", true}, {"{}", true}, {R"({"status":"FOUND","canLogin":true,"emailConsent":true})", true}, {R"({"status":"GONE","canLogin":false})", false}};
  for (auto& [reply, staysSignedIn] : cases) {
    // The first start gets an error from the silent sign-in, so it can't disturb the account that
    // is then written by hand. The restart below meets the reply under test with that account in
    // storage.
    Reply("/silentSignIn", "500");
    StartMembership();
    AuthenticationData::signed_in = true;
    AuthenticationData::pseudo_id = std::string("pseudo-1234567");
    AuthenticationData::email_consent = true;
    Settle();
    Quit();
    PelTools::pelTools.reset();

    Reply("/silentSignIn", reply);
    StartMembership();
    EXPECT_EQ(bool(AuthenticationData::signed_in), staysSignedIn) << reply;
    EXPECT_EQ(SavedData::GetString("subscription_pseudo_id"), staysSignedIn ? "pseudo-1234567" : "") << reply;
    EXPECT_EQ(SubscriptionManager::signedIn, staysSignedIn) << reply;
    // The consent stays as stored in all five cases, even when the player is signed out.
    EXPECT_TRUE(AuthenticationData::email_consent) << reply;
    Quit();
    PelTools::pelTools.reset();
  }
}

TEST_F(Account, AppleAndAmazonSignInWithTheirOwnForms) {
  struct { const char *platform, *path, *form, *pseudoId; JsonObject account; } makers[] = {
      {"apple", "/signInWithApple", "device_id_singular=DEVICE&token=key-1234567&deviceId=00000&country=DE", "apple-1234567",
       {{"id", "user 7"}, {"token", "key-1234567"}, {"name", "Eve"}}},
      {"amazon", "/signInWithAmazon", "token=key-1234567&deviceId=00000&country=DE", "amazon-1234567", {{"token", "key-1234567"}, {"name", "Eve"}}}};
  for (auto& maker : makers) {
    SCOPED_TRACE(maker.platform);
    Settings::Set("logins", JsonObject{{"platform", maker.platform}});
    StartMembership();
    // The number of account fields tells the makers apart here: Apple's has three, Amazon's two. A
    // field added to either table row would upset both checks.
    EXPECT_EQ(bool(SignInWithAppleWrapper::instance), maker.account.size() == 3) << "each is on its own maker's devices only";
    EXPECT_EQ(bool(LoginWithAmazonWrapper::instance), maker.account.size() == 2);

    // Nobody there: the screen can be used again.
    SignIn();
    UiButton* button = FindObject("SignIn/Panel/Google")->Find<UiButton>();
    EXPECT_TRUE(button->interactable);
    EXPECT_EQ(button->FindInChildren<UiText>()->text, "Sign in");
    EXPECT_FALSE(AuthenticationData::signed_in);
    EXPECT_TRUE(Posts(maker.path).empty());

    Settings::Set(Text("logins.", maker.platform), maker.account);
    // Both boxes are still ticked from the failed attempt, so the button alone is enough.
    button->Click();
    Settle();
    // The device id is known only at run time and is put in for DEVICE; Amazon's form has no such
    // field and stays as it is.
    EXPECT_EQ(Posts(maker.path), Texts{Replace(maker.form, "DEVICE", Authentication::device_id)});
    EXPECT_FALSE(IsOpen("Signin_Screen"));
    EXPECT_TRUE(AuthenticationData::signed_in);
    EXPECT_EQ(std::string(AuthenticationData::pseudo_id), maker.pseudoId);
    EXPECT_EQ(std::string(AuthenticationData::email), "Eve");
    EXPECT_TRUE(Posts("/setContactByEmailConsent").back().ends_with("&token=key-1234567&consent=1"));

    std::string farewell;
    Authentication::UserSignedOutSuccessfully.Add(Authentication::instance.Get(), [&](const std::string& message) { farewell = message; });
    SubscriptionManager::SignOut();
    Settle();
    EXPECT_FALSE(farewell.empty());
    EXPECT_FALSE(AuthenticationData::signed_in);
    EXPECT_EQ(SavedData::GetString("sign_in_with_apple_uuid"), "");
    Quit();
    PelTools::pelTools.reset();
  }
}

TEST_F(Account, TokensGoToSafeAddressesOnly) {
  std::string address = "https://old";
  // Plain http is accepted for the local machine only. A host that merely begins with 127 is not
  // local, and what stands before an @ is user information, so the last two addresses really lead
  // to example.com.
  for (const char* bad : {"", "http://example.com/x", "file:///etc/passwd", "ftp://127.0.0.1/", "javascript:alert(1)", "http://127.example.com/",
                          "http://127.0.0.1@example.com/", "http://localhost:1@example.com/"}) {
    AuthenticationConfig::Replace(address, bad);
    EXPECT_EQ(address, "https://old") << bad;
  }
  for (const char* good : {"https://new/x", "http://127.0.0.1:80/x"}) {
    AuthenticationConfig::Replace(address, good);
    EXPECT_EQ(address, good);
  }
}

// ---- The gate ----

struct Gate : MembershipTest {
  void Choose(int year, bool knowsTheSum = true) {
    auto* years = FindObject("Gate/Panel/Years")->Find<ParentalGateAge::ScrollView>();
    // The wheel's first row is 1922, that is 2021 - 99, so 1922 is row 0, 1980 is row 58 and 2021
    // is row 99.
    years->wheel->JumpTo(float(year - (2021 - 99)));
    // The sum is asked whatever the year was; the verdict comes only after the answer.
    Click("Gate/Panel/Submit");
    Play(0.6);                                   // until it can be read
    const std::string question = FindObject("Gate/Sum/Content/Panel/Question")->Find<UiText>()->text;      // "What is 3 + 5 = ?"
    // Characters 8 and 12 are the two numbers, so this works for single digits only: '3' and '5'
    // give 3 + 5 = 8, which is compared as the text "8".
    const std::string sum = Text(question[8] - '0' + question[12] - '0');
    for (int i = 0; i < 12; ++i) {
      const std::string answer = Text("Gate/Sum/Content/Panel/Answer", i);
      // Takes the first right answer, or the first wrong one if the sum shouldn't be known. If no
      // button fits, the loop runs out and the test fails with the question.
      if ((FindObject(answer + "/Text")->Find<UiText>()->text == sum) == knowsTheSum) return Answered(answer.c_str());
    }
    FAIL() << question;
  }
  void Answered(const char* button) {
    Click(button);
    Click(button);                               // a second tap doesn't answer the next question
    FindObject("Gate")->Find<ParentalGateAge::ParentalGate>()->OnSubmit();      // another verdict changes nothing
    Settle();
    Play(1);
    Settle();
  }
};

TEST_F(Gate, LetsGrownUpsPassToOneThing) {
  StartMembership();
  // With 2021 as the current year, 2003 gives an age of 18 and is refused, while 2002 gives 19 and
  // passes. The last case is old enough but gets the sum wrong.
  struct { int year; bool knowsTheSum, passes; } cases[] = {{2003, true, false}, {2018, true, false}, {2021, true, false},
                                                            {2002, true, true}, {1922, true, true}, {1980, false, false}};
  for (auto& [year, knowsTheSum, passes] : cases) {
    Open("Subscription_Screen");
    Open("Parental_Gate_Screen");
    Choose(year, knowsTheSum);
    EXPECT_FALSE(IsOpen("Parental_Gate_Screen")) << year;
    EXPECT_EQ(IsOpen("Signin_Screen"), passes) << year;
    // A refusal closes the screen beneath the gate as well, not just the gate.
    EXPECT_EQ(IsOpen("Subscription_Screen"), passes) << year;
    for (const char* scene : {"Signin_Screen", "Subscription_Screen"})
      if (IsOpen(scene)) SceneLoader::Unload(scene);
    Settle();
  }
}

TEST_F(Gate, ForgetsWhatItWasOpenedForWhenItEndsWithoutAPass) {
  StartMembership();
  // Ways is the number of endings. The loop runs 6 times: 0 to 2 open the gate for a deletion, 3
  // to 5 for a page, and i % Ways picks the ending, so 4 is a page with a failed answer.
  enum { Closed, Failed, WentWithItsScene, Ways };
  int deletions = 0;
  auto openForDeletion = [&] { ParentalGateAge::ParentalGate::OpenParentalGate([&] { ++deletions; }); };
  for (int i = 0; i < 2 * Ways; ++i) {
    SCOPED_TRACE(i);
    const bool isForPage = i >= Ways;
    if (isForPage) URLLink::OpenBehindGate("https://a/", true);
    else openForDeletion();
    Settle();
    switch (i % Ways) {
      case Closed:
        Play(0.5);                               // its cross comes a little later
        Click("Gate/Panel/Close");
        Play(1);
        break;
      case Failed: Choose(2020); break;
      case WentWithItsScene: SceneLoader::Unload("Parental_Gate_Screen"); break;
    }
    Settle();
    ASSERT_FALSE(IsOpen("Parental_Gate_Screen"));
    EXPECT_FALSE(URLLink::openInAppBrowserAfterParentalGate);
    // The gate is now opened for nothing in particular and passed. It has to lead to the sign-in;
    // a purpose left over from before would run the deletion or open the page instead.
    Open("Parental_Gate_Screen");
    Choose(1980);
    EXPECT_EQ(deletions, 0);
    EXPECT_TRUE(IsOpen("Signin_Screen"));
    SceneLoader::Unload("Signin_Screen");
    Settle();
  }
  // The counterpart: a pass straight after asking runs the deletion exactly once, and the sign-in
  // stays closed.
  openForDeletion();
  Settle();
  Choose(1980);
  EXPECT_EQ(deletions, 1);
  EXPECT_FALSE(IsOpen("Signin_Screen"));
}

TEST_F(Gate, ADeletionNeedsTheGateAndTheServersWord) {
  Settings::Set("logins", JsonObject{{"platform", "apple"}, {"apple", JsonObject{{"id", "7"}, {"token", "fresh-token"}}}});
  StartMembership();
  AuthenticationData::signed_in = true;
  AuthenticationData::pseudo_id = std::string("pseudo-1234567");
  Settle();
  auto remove = [this](int year) {
    Open("Subscription_Screen");
    EXPECT_TRUE(SubscriptionManager::signedIn);
    Click("Club/Screen/Account/Fold/Delete");
    Click("Club/DeleteAccount/Body/Delete");
    Settle();
    Choose(year);
    // A closed screen gives an empty text, which tells a refusal at the gate from a message about
    // the deletion.
    return IsOpen("Subscription_Screen") ? FindObject("Club/News/Text")->Find<UiText>()->text : "";
  };
  remove(2020);
  EXPECT_TRUE(Posts("/deleteAppleUser").empty());
  EXPECT_FALSE(IsOpen("Subscription_Screen"));

  // The status alone isn't enough: with successfullyDeleted false the player is told so and stays
  // signed in, ready for the next try.
  Reply("/deleteAppleUser", R"({"status":"OK","successfullyDeleted":false})");
  EXPECT_EQ(remove(1980), "The account couldn't be deleted.\nPlease try again later.");
  EXPECT_TRUE(AuthenticationData::signed_in);
  SceneLoader::Unload("Subscription_Screen");
  Settle();

  Reply("/deleteAppleUser", R"({"status":"DELETED","successfullyDeleted":true})");
  EXPECT_EQ(remove(1980), "Your account has been deleted.");
  // Two requests for three tries, as the one refused at the gate never reached the servers.
  EXPECT_EQ(Posts("/deleteAppleUser"), (Texts{"token=fresh-token", "token=fresh-token"}));
  EXPECT_FALSE(AuthenticationData::signed_in);
  EXPECT_FALSE(IsOpen("Signin_Screen")) << "the gate led to the deletion only";
}

}  // namespace
