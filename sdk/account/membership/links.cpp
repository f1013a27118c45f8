/*
 * Opens web pages, at once or behind the gate. OpenBehindGate stores the page in static fields and
 * opens the gate's scene; once the gate is passed, OpenAfterGate waits for that scene to unload
 * and then calls Open. The privacy buttons instead hand a callback to ParentalGate, and links
 * within a text run the action listed under their id.
 */
#include "sdk/account/membership/links.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/device/device.h"
#include "engine/net/http.h"
#include "engine/scene/authored.h"
#include "engine/scene/scene.h"
#include "sdk/account/membership/age_gate.h"
#include "sdk/account/membership/membership_scenes.h"
#include "sdk/account/membership/subscription_firebase_analytics.h"
#include "sdk/account/membership/subscription_manager.h"
#include "sdk/config/app_config.h"
#include "sdk/native/in_app_browser.h"
#include "sdk/ui/privacy_policy.h"

// ---- Pages ----

bool URLLink::IsPage(const std::string& address) {
  const bool isPage = IsWebAddress(address);
  if (!isPage) LogWarning(Text("not opened, as it is no web page: '", address, "'"));
  return isPage;
}

void URLLink::Open(const std::string& address, bool inAppBrowser) {
  if (!IsPage(address)) return;
  if (inAppBrowser) PelInAppBrowser::Instance().OpenURL(address);
  else Device::OpenInBrowser(address);
}

void URLLink::OpenBehindGate(const std::string& address, bool inAppBrowser) {
  if (!IsPage(address)) return;
  // There is room for one waiting page, so a later call replaces it. It is stored before the gate
  // is asked for.
  urlToOpenAfterParentGate = address;
  if (inAppBrowser) openInAppBrowserAfterParentalGate = true;
  MembershipScenes::Open(SubscriptionManager::PARENTAL_GATE_SCENE());
}

void URLLink::OpenAfterGate() {
  static int handler = 0;
  // Passing a gate again before its scene has gone replaces the earlier handler, so that one page
  // opens and not two. The page and the choice of browser are copied now; later changes to the
  // static fields do not reach them.
  SceneLoader::onSceneUnloaded.Remove(handler);
  handler = SceneLoader::onSceneUnloaded.Add([page = urlToOpenAfterParentGate, inAppBrowser = openInAppBrowserAfterParentalGate](const std::string& scene) {
    if (scene != SubscriptionManager::PARENTAL_GATE_SCENE()) return;
    SceneLoader::onSceneUnloaded.Remove(handler);
    Open(page, inAppBrowser);
  });
}

void URLLink::OnClickURLLink() {
  if (trackManageAccount) SubscriptionFirebaseAnalytics::ClickedManageSubscription();
  const bool isSignedIn = SubscriptionManager::signedIn;
  if (!google_url.empty() && (isSignedIn || !parentalGateCheck)) url = google_url;
  // Behind the gate, the browser within the game is asked for only when somebody is signed in;
  // without the gate, openInBrowser alone decides.
  if (parentalGateCheck) OpenBehindGate(url, isSignedIn && !openInBrowser);
  else Open(url, !openInBrowser);
}

// ---- Words ----

void TextURLLink::Created() {
  UiPart::Created();
  if (UiText* text = Find<UiText>()) text->onLink.Add(this, [this](const std::string& id) { TryInvokeOnPointerClickEvent(id); });
}

void TextURLLink::TryInvokeOnPointerClickEvent(const std::string& id) {
  for (const TextURLLinkData& link : links)
    if (link.id == id) return link.on_pointer_click_event.Run();
}

// ---- Buttons ----

void HandlePrivacyPolicy::Check(std::function<void()> show) const {
  if (parentalGateCheck) ParentalGateAge::ParentalGate::OpenParentalGate(std::move(show));
  else show();
}

void HandlePrivacyPolicy::ShowPrivacyPolicy() { Check(&PrivacyPolicyController::Show); }

void HandlePrivacyPolicy::ShowPrivoPrivacyPolicy() {
  // Copied, because this button may be gone by the time the gate is passed. The membership's link
  // comes first, then url_android; with both empty the game's own policy is shown.
  Check([address = privo_privacy_policy_link.empty() ? url_android : privo_privacy_policy_link] {
    const bool needsNetwork = !address.empty() || !PrivacyPolicyController::GetPrivacyPolicyURL().empty();
    // With no address at all there is nothing to fetch, so the policy is shown even without a
    // network.
    if (needsNetwork && Http::GetReachability() == Reachability::None) return OfferAnotherTry();
    if (address.empty()) PrivacyPolicyController::Show();
    else URLLink::Open(address, true);
  });
}

void HandlePrivacyPolicy::OfferAnotherTry() {
  SceneObject* popup = Template("Prefabs/PrivacyPolicyPopup").Instantiate();
  SceneObject* kit = FindObject("Pelmora");
  if (popup && kit && kit->Parent()) popup->SetParent(kit->Parent());
}

void OpenParentalGate::Created() {
  if (AppConfig::settings.subscription_landing_page_link.empty()) Object()->SetActive(false);
}

void OpenParentalGate::FrameStep() {
  if (!reference) return;
  const Vec3 at = Position();
  SetPosition({reference->Position().x, at.y, at.z});
}

void OpenParentalGate::OnClick() {
  const std::string& page = AppConfig::settings.subscription_landing_page_link;
  if (page.empty()) return;
  SubscriptionFirebaseAnalytics::LearnMoreClick();
  // Assigned here because OpenBehindGate only raises this flag and would not pass on a false.
  URLLink::openInAppBrowserAfterParentalGate = openInBrowser;
  URLLink::OpenBehindGate(page + "&platform=" + Http::Escape(AppConfig::platform_name), openInBrowser);
}

REGISTER_COMPONENT(URLLink, TextURLLink, HandlePrivacyPolicy, OpenParentalGate)
