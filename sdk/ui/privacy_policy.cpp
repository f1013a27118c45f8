/*
 * Opens the policy in the in-app browser, and wires up a popup that offers another try. The
 * address decides the page: without one the built-in page opens, and without a network the offline
 * page does. Two browser handlers stay subscribed until a page that isn't a local file has loaded,
 * so that a failed load can be replaced by the offline page. In the popup a button's click starts
 * its animation, and the end of that runs the button's action.
 */
#include "sdk/ui/privacy_policy.h"
#include "engine/base/find.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/device/settings.h"
#include "engine/net/http.h"
#include "engine/scene/authored.h"
#include "sdk/config/app_config.h"
#include "sdk/native/in_app_browser.h"

namespace {

constexpr const char* OFFLINE_PAGE = "PrivacyPolicy/PrivacyPolicyNoWifi.html";
constexpr const char* BUILT_IN_PAGE = "PrivacyPolicy/PrivacyPolicy.html";
constexpr DisplayOptions options_navigation_enabled{.navigation_enabled = true}, options_navigation_disabled;
constexpr const char* PRESS = "press";         // the buttons' animation

// Empty when no host is configured, which makes `Show` fall back to the built-in page rather than
// open a bare path.
std::string Page(std::string_view publisher, std::string_view path) {
  std::string host = Settings::Text(Text("privacy_hosts.", publisher));
  return host.empty() ? "" : Text("https://", host, path);
}

}  // namespace

void PrivacyPolicyController::Show() {
  PelInAppBrowser& browser = PelInAppBrowser::Instance();
  std::string url = GetPrivacyPolicyURL();
  if (url.empty()) return browser.OpenLocalFile(BUILT_IN_PAGE, options_navigation_enabled);
  // Both are added before the page opens, so that its outcome can't arrive unheard. The built-in
  // page needs neither and has returned by now.
  browser.BrowserFinishedLoadingWithErrorEvent.Add(&OnBrowserFinishedLoadingWithError);
  browser.BrowserFinishedLoadingEvent.Add(&OnBrowserFinishedLoading);
  if (Http::GetReachability() != Reachability::None) browser.OpenURL(url);
  else browser.OpenLocalFile(OFFLINE_PAGE, options_navigation_enabled);
}

std::string PrivacyPolicyController::GetPrivacyPolicyURL() {
  // A configured text that is no web address is passed over, and the account picks the page.
  if (IsWebAddress(AppConfig::settings.privacy_policy_link)) return AppConfig::settings.privacy_policy_link;
  switch (AppConfig::account) {
    case AppConfig::ACCOUNT_ZOFFLE: return Page("zoffle", "/privacy_policy/embedded");
    case AppConfig::ACCOUNT_HARVOLT: return Page("harvolt", "");              // an article of its help centre
    case AppConfig::ACCOUNT_QUORVEL: return Page("quorvel", "/privacy.html");
    default: return Page("pelmora", "/privacy_policy/embeded");
  }
}

void PrivacyPolicyController::OnBrowserFinishedLoading(const std::string& url) {
  // The offline page arrives here too. It leaves the handlers subscribed and navigation enabled.
  if (url.find("file:///") != url.npos) return;
  PelInAppBrowser& browser = PelInAppBrowser::Instance();
  browser.BrowserFinishedLoadingWithErrorEvent.Remove(&OnBrowserFinishedLoadingWithError);
  browser.BrowserFinishedLoadingEvent.Remove(&OnBrowserFinishedLoading);
  browser.SetDisplayOptions(options_navigation_disabled);
}

void PrivacyPolicyController::OnBrowserFinishedLoadingWithError(const std::string&, const std::string& error) {
  constexpr std::string_view NO_NETWORK[] = {"net::ERR_INTERNET_DISCONNECTED", "net::ERR_NAME_NOT_RESOLVED", "net::ERR_CONNECTION_TIMED_OUT",
                                             "net::ERR_CONNECTION_ABORTED"};
  // Other errors leave the browser as it is.
  if (!Contains(NO_NETWORK, error)) return;
  PelInAppBrowser& browser = PelInAppBrowser::Instance();
  browser.CloseBrowser();
  browser.OpenLocalFile(OFFLINE_PAGE, options_navigation_enabled);
}

// ---- The popup ----

void PrivacyPolicyPopupController::FirstFrame() {
  Object()->KeepAcrossScenes();
  auto close = [this] { Object()->Destroy(); };
  auto tryAgain = [close] {
    PrivacyPolicyController::Show();
    // Closing comes last, as it destroys the object that these callbacks belong to.
    close();
  };
  SetUp("PrivacyPolicyPopupBackground", close);
  SetUp("PrivacyPolicyPopupMain", {});               // catches the taps that aren't beside the panel
  SetUpButton("PrivacyPolicyPopupBtnClose", close);
  SetUpButton("PrivacyPolicyPopupBtnTryAgain", tryAgain);
}

// Null when the part is missing: that is logged, and the other parts are still set up.
PrivacyPolicyCallbacks* PrivacyPolicyPopupController::SetUp(const char* name, std::function<void()> onClick) {
  SceneObject* part = Object()->FindBelow(name);
  if (!part) {
    LogError(Text("the privacy popup has no part '", name, "'"));
    return nullptr;
  }
  auto* callbacks = part->Add<PrivacyPolicyCallbacks>();
  callbacks->action_callback = std::move(onClick);
  return callbacks;
}

// Splits a press in two: the click only plays the button, and `onPressed` waits for the end of the
// animation.
void PrivacyPolicyPopupController::SetUpButton(const char* name, std::function<void()> onPressed) {
  PrivacyPolicyCallbacks* button = SetUp(name, {});
  if (!button) return;
  // The callback is stored in the very button it points to, so the plain pointer is valid whenever
  // a click calls it.
  button->action_callback = [button] { button->Play(); };
  button->anim_completed_callback = std::move(onPressed);
}

void PrivacyPolicyCallbacks::Created() {
  anim = Find<Animator>();
  if (!anim) return;
  anim->onStateComplete.Add(this, [this](const std::string& state) {
    // The animator reports the end of its other states as well, and those must not run the
    // button's action.
    if (state == PRESS) OnAnimationEnd();
  });
}

void PrivacyPolicyCallbacks::Play() {
  if (AudioSource* sound = Find<AudioSource>()) sound->Play();
  // With no animation to wait for, the end is reported here. Otherwise the button's action would
  // never run.
  if (!anim || !anim->Play(PRESS)) OnAnimationEnd();
}

void PrivacyPolicyCallbacks::OnPointerClick(const PointerEvent&) {
  // Empty for the main panel, and calling an empty std::function throws.
  if (action_callback) action_callback();
}

void PrivacyPolicyCallbacks::OnAnimationEnd() {
  if (anim_completed_callback) anim_completed_callback();
}

REGISTER_COMPONENT(PrivacyPolicyPopupController, PrivacyPolicyCallbacks)
