/*
 * Plays the kit's Android bridges against a Java side that records calls as text. The tests call
 * the C++ interface, compare the recorded texts with the Java calls expected, and then send
 * answers back the way Java would: as a named message to a scene object, through a listener, or as
 * the return value set in java.answer. java.Calls() hands over what was recorded since it was last
 * asked, so the order of the checks matters. The bridges sit in statics that outlive a test, which
 * is why the tests and the fixture's destructor put them back.
 */
#include "engine/scene/action.h"
#include "sdk/account/amazon_sign_in.h"
#include "sdk/account/login_plugins.h"
#include "sdk/ads/pelads/pel_ads.h"
#include "sdk/native/aes.h"
#include "sdk/native/in_app_browser.h"
#include "sdk/native/pel_tools.h"
#include "tests/unit/java.h"
#include "tests/unit/sdk_online/kit_fixture.h"

using Texts = std::vector<std::string>;

/// The kit on a device with a Java side.
struct Android : KitTest {
  // AES takes its password, salt and iv from these settings. They stay the same during a test, so
  // equal texts give equal ciphers and the tests can compare encrypted keys directly.
  Android() {
    Settings::Set("aes", JsonObject{{"password", std::string(50, 'p')}, {"salt", std::string(50, 's')}, {"iv", std::string(16, 'i')}});
    JavaCalls::instance.reset(&java);
  }
  // Frees the recorder, after which java refers to nothing, and drops the tools' bridge so that it
  // isn't left behind for the next test.
  ~Android() override {
    JavaCalls::instance.reset();
    PelTools::pelTools.reset();
  }
  // Made before the constructor's body runs, where JavaCalls::instance takes it over; this
  // reference doesn't own it.
  Java& java = *new Java;
};

TEST_F(Android, TheToolsAnswerByMessages) {
  SceneObject::Create("Tools")->Add<PelTools>();
  EXPECT_EQ(java.calledClass, "com.pelmora.tools.game.GameBridge");
  EXPECT_EQ(java.Calls(), (Texts{"getInstance activity", "setEventObjectName Tools", "init activity context", "setPlatformName android"}));

  const std::string key = AES::Encrypt("name"), value = AES::Encrypt("Ada");
  std::string found;
  PelTools::GetValueAsync("name", [&](const std::string& text) { found = text; });
  TaskQueue::Wait();
  Frame();
  // The text ends in a space because the default value, left out in the call, goes along empty.
  EXPECT_EQ(java.Calls(), Texts{"getValueAsync " + key + " "});
  // The inner data travels as text inside the outer message, so the receiver has to parse twice.
  const Json data(JsonObject{{"operation", "get"}, {"key", key}, {"value", value}});
  SendByName("Tools", "OnReceiveNativeEvent", Json(JsonObject{{"key", "receivedAsyncValue"}, {"value", data.ToText()}}).ToText());
  for (int i = 0; i < 4; ++i) {
    Frame();
    TaskQueue::Wait();
  }
  EXPECT_EQ(found, "Ada");

  // With no answer set, GetValue returns the default. Once Java returns the cipher, it comes back
  // decrypted as "Ada".
  EXPECT_EQ(PelTools::GetValue("name", "nobody"), "nobody");
  java.answer = value;
  EXPECT_EQ(PelTools::GetValue("name", "nobody"), "Ada");
  java.answer = true;
  EXPECT_TRUE(PelTools::ContainsDataInPackage("android.permission.INTERNET"));
  PelTools::TrackSubscriptionClick("com.example", "from=game");
  EXPECT_EQ(java.Calls(), (Texts{"getValue " + key + " nobody", "getValue " + key + " nobody", "containsDataInPackage android.permission.INTERNET",
                                 "trackSubscriptionClick com.example from=game"}));
}

TEST_F(Android, AdsAreAskedThere) {
  using enum PelAdsOperation;
  // Before binding, a call reaches no Java at all, and the question about capping is answered with
  // true.
  PelAdsAndroid bridge;
  bridge.Call(Init);
  EXPECT_EQ(std::get<bool>(bridge.Call(GetIsCappingEnabled)), true);
  EXPECT_EQ(java.Calls(), Texts()) << "not bound yet";

  SceneObject::Create("Ads")->Add<PelAds>();
  PelAds::InitNativeBridge();
  EXPECT_EQ(java.calledClass, "com.pelmora.game.GameBridge");
  const Texts binding = java.Calls();
  // Stops the test here if the count is wrong, as the indexes 1 and 7 below would otherwise run
  // past the end.
  ASSERT_EQ(binding.size(), 8u);
  EXPECT_EQ(binding[1], "setStaticEvents Ads OnInterstitialLoadedCallback OnInterstitialOpenedCallback OnInterstitialClickedCallback "
                        "OnInterstitialClosedCallback OnInterstitialNoFillCallback OnInterstitialErrorCallback");
  EXPECT_EQ(binding[7], "setConversionModelUpdate Ads OnConversionModelUpdateCallback");
  PelAds::Init();
  // The offset makes no Java call of its own; it is kept and goes out with showPanel as x 0, y 80.
  // InitSharedData leaves no trace in the list either.
  PelAds::SetPanelOffset({0, 80});
  PelAds::Call(InitSharedData, {"x"});
  PelAds::Call(SetVastUrl, {"u"});
  PelAds::Call(GetConversionModel);
  PelAds::Call(LoadPanel);
  PelAds::Call(ShowPanel, {true});
  EXPECT_EQ(java.Calls(), (Texts{"init context", "setVastUrl u", "getConversionModelJson", "loadPanel activity context",
                                 "showPanel activity context true (AdOffset,x 0,y 80)"}));
  // Both statics go back to their state without Android, since the recorder behind this bridge is
  // deleted with the fixture.
  PelAds::pelAds = std::make_unique<PelAdsDummy>();
  PelAds::is_initialized = false;
}

TEST_F(Android, TheBrowserTellsOfItsPages) {
  PelInAppBrowser& browser = PelInAppBrowser::Instance();
  browser.SetBrowser(MakeInAppBrowser(&browser.Listener()));
  EXPECT_EQ(java.calledClass, "com.pelmora.inappbrowser.game.GameBridge");
  EXPECT_EQ(java.Calls().back(), "setDelegate com.pelmora.inappbrowser.game.IPelBrowserEventListener");
  browser.OpenURL("https://a/");
  browser.OpenLocalFile("PrivacyPolicy/PrivacyPolicyNoWifi.html", {.navigation_enabled = true});
  browser.ExecuteJS("go()");
  EXPECT_FALSE(browser.IsInAppBrowserOpened());
  java.answer = true;
  EXPECT_TRUE(browser.IsInAppBrowserOpened());
  EXPECT_EQ(java.Calls(), (Texts{"openURL https://a/ (DisplayOptions,navigation_enabled false,input_html_tags_enabled false)",
                                 "openURL file:///android_asset/PrivacyPolicy/PrivacyPolicyNoWifi.html "
                                 "(DisplayOptions,navigation_enabled true,input_html_tags_enabled false)",
                                 "executeJS go()", "isInAppBrowserOpened", "isInAppBrowserOpened"}));

  // Static because the handler stays registered on the shared browser when the test ends; a
  // captured local would be gone by then.
  static Texts heard;
  browser.BrowserFinishedLoadingWithErrorEvent.Add([](const std::string& url, const std::string& error) { heard = {url, error}; });
  java.call("onBrowserFinishedLoadingWithError", {"https://a/", "net::ERR_ABORTED"});
  EXPECT_EQ(heard, (Texts{"https://a/", "net::ERR_ABORTED"}));
  browser.SetBrowser(std::make_unique<IPelInAppBrowser>());
}

TEST_F(Android, AmazonSignsIn) {
  SceneObject::Create("AmazonLogin")->Add<AmazonLoginBridge>();
  AmazonLoginBridge::Init();
  EXPECT_EQ(java.calledClass, "com.pelmora.amazon.AmazonLoginWrapper");
  std::string name;
  AmazonLoginBridge::Login([&](const AuthorizationResult& result) { name = result.user.user_name; }, {}, {});
  AmazonLoginBridge::Logout({}, {});
  // The object's name and the callbacks' names go to Java before the login, because the answer
  // comes back as a message addressed by them.
  EXPECT_EQ(java.Calls(), (Texts{"initWrapper context AmazonLogin", "setLoginCallbackNames OnAmazonLoginSuccess OnAmazonLoginCancel OnAmazonLoginError",
                                 "setLogoutCallbackNames OnAmazonLogoutSuccess OnAmazonLogoutError", "login", "logout"}));
  SendByName("AmazonLogin", "OnAmazonLoginSuccess", R"({"access_token":"key","user":{"user_name":"Eve"}})");
  Frame();
  EXPECT_EQ(name, "Eve");
  LoginPlugins::amazon = std::make_unique<AmazonLoginPlugin>();
}
