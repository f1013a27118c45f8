/*
 * Runs the sign-in screen: consent, the sign-in itself and a banner for failures. The privacy
 * toggle decides whether the button can be used; a tap locks both while Authentication works, and
 * its events either close the scene or unlock the controls and show the banner. A tap on the
 * disabled button wobbles the toggle's background instead. The banner's interactable flag doubles
 * as its shown state, which showing and hiding both rely on.
 */
#include "sdk/account/membership/sign_in_manager.h"
#include "engine/scene/authored.h"
#include "engine/scene/scene.h"
#include "engine/ui/ui_text.h"
#include "sdk/account/authentication.h"
#include "sdk/account/authentication_data.h"
#include "sdk/account/login_plugins.h"
#include "sdk/account/membership/links.h"
#include "sdk/account/membership/membership_scenes.h"
#include "sdk/account/membership/panel_ad_controller.h"
#include "sdk/account/membership/subscription_data_config.h"
#include "sdk/account/membership/subscription_firebase_analytics.h"
#include "sdk/account/membership/subscription_localization.h"
#include "sdk/account/membership/subscription_manager.h"
#include "sdk/save/saved_data.h"

namespace {
constexpr double WARNING_TIME = 4;               // seconds
constexpr float SLIDE_TIME = 0.15f, WOBBLE_TIME = 0.225f;
}  // namespace

void SignInManager::Created() {
  Authentication::UserSignedInSuccessfully.Add(this, &SignInManager::UserSignedInSuccessfully);
  Authentication::UserSignedInFailed.Add(this, &SignInManager::UserSignedInFailed);
  btnSignIn = signInGoogle;
  btnSignIn->Object()->SetActive(true);
  // Must precede any SetBusy, which switches this child on while a sign-in runs.
  if (!btnSignIn->Object()->Children().empty()) loadingIndicator = btnSignIn->Object()->Children()[0];
  btnSignIn->onClick.Add(this, [this] { SignIn("Google", btnSignIn.Get()); });
  btnClose->onClick.Add(this, &SignInManager::CloseLoginPopup);
  if (moreSignInOption) moreSignInOption->onClick.Add(this, &SignInManager::ShowMoreSignInOptions);
  toggle->onChanged.Add(this, [this](bool) { ToggleButtons(); });
  toggleEmail->onChanged.Add(this, [this](bool) { OnToggleEmailValueChanged(); });
  // The toggle's starting state counts as well, since its change event has not reported it. The
  // buttons may be absent, hence the test.
  for (UiButton* button : {signInApple.Get(), signInFacebook.Get(), btnSignIn.Get()})
    if (button) button->SetInteractable(toggle->IsOn());
  // Listens to the raw pointer beside onClick, to notice taps made while the button is not
  // interactable.
  btnSignIn->Object()->Add<UiPointerEvents>()->onUp.Add(this, [this](const PointerEvent&) { NotConfirmedPolicyClick(); });
  // What follows concerns the banner alone; the screen works without one.
  if (!warning) return;
  warning->onClick.Add(this, &SignInManager::HideWarning);
  warningHome = warning->Box()->AnchoredPosition();
}

/// The text names Google.
void SignInManager::FirstFrame() {
  UiText* label = btnSignIn->FindInChildren<UiText>();
  if (label && LoginPlugins::Platform() != LoginPlatform::Android) label->SetText(SubscriptionLocalizationManager::Instance().GetUIValue("btn_sign_in"));
}

// ---- Signing in ----

void SignInManager::SignIn(const std::string&, UiButton* pulsateBtn) {
  Tweens::Pulse(pulsateBtn->Object(), 0.9f, 0.15f).SetUnscaled();
  // The button still pulses on a refused tap. An unticked toggle refuses here only while its own
  // object is active.
  if (!toggle->IsOn() && toggle->Object()->IsActiveSelf()) return;
  // Before the call, so that a failure reported during it would still unlock the controls last.
  SetBusy(true);
  Authentication::SignIn();
}

void SignInManager::SetBusy(bool isBusy) {
  // The consent can't be changed while a sign-in is under way.
  toggle->SetInteractable(!isBusy);
  btnSignIn->SetInteractable(!isBusy && toggle->IsOn());         // it may have been a closed screen's sign-in that ended
  if (loadingIndicator) loadingIndicator->SetActive(isBusy);
}

void SignInManager::UserSignedInFailed(const std::string& message) {
  SetBusy(false);
  ShowWarning(message);
}

void SignInManager::UserSignedInSuccessfully(const std::string&, const UserData*) {
  // The choice is read from the toggle before the scene that holds it is closed.
  DatabaseConnector::SetConsentContactByEmail(toggleEmail->IsOn());
  UnloadScene();
}

void SignInManager::UnloadScene() { MembershipScenes::Close(SubscriptionManager::SIGN_IN_SCREEN_SCENE()); }

void SignInManager::CloseLoginPopup() {
  UnloadScene();
  // Where the membership is not offered, closing this screen brings the panel ad back.
  if (SubscriptionDataConfig::subscriptionEnabledOnPlatform) return;
  if (auto* panelAd = FindComponent<PanelAdController>()) panelAd->Show();
}

void SignInManager::OpenURL(const std::string& url) { URLLink::Open(url, true); }

// ---- Toggles ----

void SignInManager::ToggleButtons() {
  SubscriptionFirebaseAnalytics::SignedInCheckedPrivacy();
  for (UiButton* button : {signInApple.Get(), signInFacebook.Get(), btnSignIn.Get()})
    if (button) button->SetInteractable(toggle->IsOn());
  if (wrongCredentials) wrongCredentials->SetActive(false);
}

void SignInManager::OnToggleEmailValueChanged() { SubscriptionFirebaseAnalytics::SignedInCheckedEmailConsent(); }

/// Points at what is still missing.
void SignInManager::NotConfirmedPolicyClick() {
  // Three cases need no hint: the button works, the toggle is locked because a sign-in is running,
  // or a wobble has just begun.
  if (btnSignIn->interactable || !toggle->interactable || wrongAnimationIsPlaying) return;
  auto tilt = [object = toggleBg.Get()](float scale, float angle, float time) {
    Tweens::Scale(object, scale, time).SetUnscaled();
    Tweens::Rotate(object, angle, time).SetUnscaled();
  };
  // Three tilts in turn: smaller and to -10 degrees at once, larger and to 15 after 0.15 seconds,
  // back to rest after 0.45, done at 0.6.
  tilt(0.9f, -10, 0.075f);
  Tweens::Delay(toggleBg.Get(), 0.15f, [=] { tilt(1.1f, 15, 0.15f); });
  Tweens::Delay(toggleBg.Get(), 0.45f, [=] { tilt(1, 0, 0.15f); });
  wrongAnimationIsPlaying = true;
  CallLater(WOBBLE_TIME, [this] { wrongAnimationIsPlaying = false; });
}

// ---- The banner ----

void SignInManager::ShowWarning(const std::string& text) {
  // The given text is only stored; the banner takes its words from the translations, and keeps its
  // own label if that entry is empty.
  SavedData::SetString("warning", text);
  if (!warning) return;
  const std::string& shown = SubscriptionLocalizationManager::Instance().current_translations.no_internet_connection_warning;
  UiText* label = warning->FindInChildren<UiText>();
  if (label && !shown.empty()) label->SetText(shown);
  // Already showing: the running timer goes on, so repeated failures don't prolong the banner.
  if (warning->interactable) return;
  warning->SetInteractable(true);
  SlideWarning(warning->Box()->Height());
  // The pointer is passed as a parameter because the routine outlives this temporary lambda; a
  // captured one would be gone after the first wait.
  hideWarningCoroutine = StartRoutine([](SignInManager* self) -> Routine {
    co_await RealSeconds(WARNING_TIME);
    // Cleared first, as HideWarning stops whatever the handle holds and that would be this very
    // routine.
    self->hideWarningCoroutine = {};
    self->HideWarning();
  }(this));
}

void SignInManager::SlideWarning(float below) {
  // A slide still running is cancelled, or two would pull the banner to different places. Targets
  // count from its home, so an interrupted slide causes no drift.
  Tweens::Cancel(warning->Object());
  warning->Box()->MoveTo(warningHome - Vec2{0, below}, SLIDE_TIME).SetEase(Ease::OutQuad).SetUnscaled();
}

void SignInManager::HideWarning() {
  // Reached by tap or by timer. Stopping the timer keeps an old one from cutting the next banner
  // short.
  hideWarningCoroutine.Stop();
  if (!warning || !warning->interactable) return;
  warning->SetInteractable(false);
  SlideWarning(0);
}

REGISTER_COMPONENT(SignInManager)
