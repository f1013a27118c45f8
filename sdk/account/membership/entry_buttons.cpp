/*
 * Leads from buttons and a prompt into the membership. A tap goes to the
 * SubscriptionLoadingController, which opens the membership screen or the gate; without a
 * controller neither opens. The round buttons first hide the panel advertisement. The login button
 * follows the sign-in events by scaling itself to zero and back, while the prompt hides its canvas
 * until the controller calls back.
 */
#include "sdk/account/membership/entry_buttons.h"
#include "engine/scene/authored.h"
#include "engine/scene/scene.h"
#include "engine/ui/ui_image.h"
#include "sdk/account/authentication.h"
#include "sdk/account/authentication_data.h"
#include "sdk/account/membership/subscription_loading_controller.h"
#include "sdk/account/membership/subscription_manager.h"
#include "sdk/ads/ad_services.h"

using Loading = SubscriptionLoadingController;

// ---- Round buttons ----

void MembershipEntryButton::Created() {
  UiPart::Created();
  // Taken before any tween has run, as the shrink, the spring and the login button's return are
  // measured from it.
  originalScale = Object()->LocalScale();
}

void MembershipEntryButton::OnPointerDown(const PointerEvent&) {
  // A tween left from the last touch would pull at the same scale. A button of scale 1.5 shrinks
  // to 1.2.
  Tweens::Cancel(Object());
  Tweens::Scale(Object(), originalScale * 0.8f, 0.15f);
}

void MembershipEntryButton::OnPointerUp(const PointerEvent&) {
  Tweens::Cancel(Object());
  Tweens::Scale(Object(), originalScale, 0.55f).SetEase(Ease::OutElastic).SetDelay(0.1f);
}

void SubscribedInfoButton::OnPointerClick(const PointerEvent&) {
  // Hiding through the login button's controller also disables that controller, so it does not
  // bring the panel back on the next frame; the direct call serves where none was found.
  if (SubscriptionLoginButton* login = SubscriptionLoginButton::instance.Get(); login && login->PanelAd()) login->PanelAd()->Hide();
  else AdServices::HidePanelAd(true);
  if (Loading* loading = Loading::GetController()) loading->TryToOpenSubscriptionScene(false);
}

void SubscriptionLoginButton::Created() {
  MembershipEntryButton::Created();
  instance = this;
  if (UiImage* image = Find<UiImage>()) image->SetColor(Color::CLEAR);       // it still catches touches
  Authentication::UserSignedInSuccessfully.Add(this, [this](const std::string&, const UserData*) { OnSceneEnd(); });
  for (auto* signedOut : {&Authentication::UserSignedOutSuccessfully, &Authentication::UserSignedOutFailed})
    signedOut->Add(this, [this](const std::string&) {
      // A failed sign-out can leave the player signed in, and then the button has to stay away.
      if (!AuthenticationData::signed_in) Tweens::Scale(Object(), originalScale, 0.25f);
    });
}

void SubscriptionLoginButton::Enabled() {
  MembershipEntryButton::Enabled();
  Object()->SetLocalScale(AuthenticationData::signed_in ? Vec3() : originalScale);
}

void SubscriptionLoginButton::FirstFrame() { StartRoutine(FindPanelAd()); }

Routine SubscriptionLoginButton::FindPanelAd() {
  co_await NextFrame();
  co_await EndOfFrame();
  panelAdController = FindComponent<PanelAdController>();
}

void SubscriptionLoginButton::ShowParentsGate() {
  if (panelAdController) panelAdController->Hide();
  if (Loading* loading = Loading::GetController()) loading->TryToOpenParentGateScene();
}

void SubscriptionLoginButton::OnSceneEnd() {
  Tweens::Scale(Object(), 0, 0.25f);
  if (subscribedInfo) subscribedInfo->MoveTo({subscribedInfo->AnchoredPosition().x, subscribedInfoHiddenY}, 0.25f).SetEase(Ease::OutSine);
}

// ---- The prompt ----

void SubscriptionLoginPopUp::Created() {
  if (canvasScaler) canvasScaler->matchHeight = SubscriptionManager::IsPortrait() ? 0 : 1;
  is_opened = true;
}

void SubscriptionLoginPopUp::ClosePopUp() {
  // Cleared before the callback, so that whatever runs there already finds the prompt closed.
  is_opened = false;
  if (on_clicked_continue) on_clicked_continue();
  Object()->Destroy();
}

void SubscriptionLoginPopUp::OnCLickLogin() {
  Loading* loading = Loading::GetController();
  if (!loading) return;
  // The prompt may be gone when the controller calls back, hence the checked reference. Only the
  // canvas is hidden below, as the object must live on to receive the call.
  loading->TryToOpenParentGateScene([self = Ref<SubscriptionLoginPopUp>(this)] { if (self) self->OnSceneClosed(); });
  if (mainCanvas) mainCanvas->SetActive(false);
}

void SubscriptionLoginPopUp::OnSceneClosed() {
  if (mainCanvas) mainCanvas->SetActive(true);
  if (AuthenticationData::signed_in) ClosePopUp();
}

// ---- Places ----

void SubscriptionGridController::Created() {
  constexpr float ASIDE = 200;
  if (subscriptionLoginUI) subscriptionLoginUI->SetAnchoredPosition(subscriptionLoginUI->AnchoredPosition() + Vec2{ASIDE, 0});
}

void StartSceneController::FirstFrame() {
  const Template panel("SubscriptionPanel");
  SceneObject* copy = panel.Exists() ? panel.Instantiate(Object()->Parent()) : nullptr;
  SceneObject* button = copy ? copy->FindChild("SubscriptionButton") : nullptr;
  // The flag only spares the button's activation; the panel itself is added either way.
  if (button && !disable_default_subscription_panel) button->SetActive(true);
}

REGISTER_COMPONENT(SubscribedInfoButton, SubscriptionLoginButton, SubscriptionLoginPopUp, SubscriptionGridController, LoginButton, StartSceneController)
