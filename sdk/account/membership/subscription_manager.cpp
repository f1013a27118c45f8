/*
 * Runs the membership screen: it slides the screen in, shows who is signed in and drops a banner
 * for errors. The sign-in state is static and outlives a screen, while the widgets are reached
 * through `instance`, so the static methods can be called with no screen open. `SetSignedIn` and
 * `SignOut` both end in `UpdateSignedInWarning`, which reads `signedInAccount`; the name must
 * therefore be set or cleared before they refresh the screen.
 */
#include "sdk/account/membership/subscription_manager.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/device/device.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "sdk/account/authentication.h"
#include "sdk/account/membership/account_popups.h"
#include "sdk/account/membership/games_carousel.h"
#include "sdk/account/membership/membership_scenes.h"
#include "sdk/account/membership/screen_fitting.h"
#include "sdk/account/membership/subscription_firebase_analytics.h"
#include "sdk/account/membership/subscription_localization.h"
#include "sdk/ads/ad_services.h"
#include "sdk/util/time_utils.h"

namespace {
constexpr float ERROR_TIME = 3;                  // seconds
const Translations& Texts() { return SubscriptionLocalizationManager::Instance().current_translations; }
void Show(const Ref<SceneObject>& object, bool isShown) {
  if (object) object->SetActive(isShown);
}
}  // namespace

bool SubscriptionManager::SubscriptionScenesOpened() {
  // The names depend on `use_portrait`. If that changed while a scene was open, this would ask for
  // the other layout's names and miss it.
  return MembershipScenes::IsOpen(SUBSCRIPTION_SCENE_NAME()) || MembershipScenes::IsOpen(PARENTAL_GATE_SCENE()) ||
         MembershipScenes::IsOpen(SIGN_IN_SCREEN_SCENE());
}

void SubscriptionManager::Created() {
  // Set before the calls below, as the static methods find the screen's widgets through it.
  instance = this;
  AdServices::HidePanelAd(false);
  if (btnClose) btnClose->onClick.Add(this, &SubscriptionManager::CloseSubscriptionScene);
  Authentication::SignInFake();
  if (subscribeGames) subscribeGames->Init();
  if (btnLogOut) btnLogOut->onClick.Add(this, [] { SignOut(); });
  if (btnDeleteAccount) btnDeleteAccount->onClick.Add(this, &SubscriptionManager::DeleteAccount);
  TitleSize::SetTitleSize();
}

void SubscriptionManager::FirstFrame() { StartRoutine(MoveScreen()); }

Routine SubscriptionManager::MoveScreen() {
  float moveToY = 0;
  if (use_portrait) {
    const Rect safe = Device::SafeArea();
    // The part of the screen above the safe area, as a negative number and in canvas units. If the
    // safe area ends at 2300 of 2400 pixels and the scale is 2, it is -50: the target becomes -35,
    // the lower offset rises by 50 and the black bar is 50 high.
    const float inset = (safe.y + safe.height - float(Device::ScreenHeight())) / (canvasScaler ? canvasScaler->ScaleFactor() : 1);
    moveToY = inset / 2 - 10;
    main_screen_obj->SetOffsets(main_screen_obj->OffsetMin() - Vec2{0, inset}, main_screen_obj->OffsetMax());
    if (blackBarOnTop) blackBarOnTop->SetHeight(-inset);
  }
  SceneObject* screen = main_screen_obj->Object();
  auto moveTo = [screen](float y) { screen->SetLocalPosition({screen->LocalPosition().x, y, screen->LocalPosition().z}); };
  // Slides up to the target, at 90 units in a frame of a sixtieth of a second by default. Unscaled
  // time keeps it moving while the game's clock is stopped. A screen that starts above the target
  // skips the loop and is put there at once.
  while (screen->LocalPosition().y < moveToY) {
    moveTo(screen->LocalPosition().y + animation_speed * Clock::UnscaledDeltaTime() * 60);
    co_await NextFrame();
  }
  // Takes back what the last step went too far, so the notch is dealt with at the final position.
  moveTo(moveToY);
  if (cutoutDetectionUI) cutoutDetectionUI->CarryFromNotch();
}

void SubscriptionManager::FrameStep() {
  if (!tFailMessage) return;
  const float time = TimeUtils::capped_unscaled_delta_time();
  Vec2 target{0, tFailMessage->Height()};        // above the screen
  // While time is left the banner hangs just below the black bar, at -50 if that is 50 high, or at
  // the top edge without one. `errorVel` carries the speed from frame to frame, so a change of
  // target turns the motion smoothly.
  if (showingErrorTimer > 0) {
    showingErrorTimer -= time;
    target.y = blackBarOnTop ? -blackBarOnTop->Height() : 0;
  }
  tFailMessage->SetAnchoredPosition(SmoothDamp(tFailMessage->AnchoredPosition(), target, errorVel, errorST, time));
}

void SubscriptionManager::DisplayError(const std::string& text) {
  if (!instance || !instance->txtFailMessage) return;
  instance->txtFailMessage->SetText(text);
  // A new message during an old one replaces its text and starts the three seconds afresh. Without
  // an open screen the message is dropped, not kept for later.
  instance->showingErrorTimer = ERROR_TIME;
}

// ---- Signed in or not ----

void SubscriptionManager::SetSignedIn(bool loggedIn) {
  // Stored before the check for a screen, so the state is right even when none is open.
  signedIn = loggedIn;
  LogInfo("SubscriptionManager.SetSignedIn");
  if (!instance) return;
  Show(instance->signInButton, !loggedIn);
  Show(instance->goSignedIn, loggedIn);
  if (loggedIn && instance->subscribeHeader) instance->subscribeHeader->GetConsentState();       // signing out changes no consent
  UpdateUISubscribed();
  if (loggedIn && instance->btnLogOut) instance->btnLogOut->Object()->SetActive(true);
}

void SubscriptionManager::UpdateSignedInWarning() {
  if (!instance || !instance->txtSignedIn) return;
  // A name the fonts can't write is treated like no name, which gives the sentence without one.
  const bool hasName = !signedInAccount.empty() && Font::CanWrite(signedInAccount);
  // Just the name has its tags disarmed: the line goes to a text that reads tags, as the sprite in
  // front of it shows.
  const std::string line = hasName ? Replace(Texts().singed_as, KEYWORD_USERNAME, WithoutTags(signedInAccount)) : Texts().singed_as_no_user;
  instance->txtSignedIn->SetText("<sprite index=0>" + line);
}

void SubscriptionManager::UpdateUISubscribed() {
  if (!instance) return;
  Show(instance->goVideo, false);
  Show(instance->goSubscription, false);
  Show(instance->goSubscribedHeader, true);
  UpdateSignedInWarning();
}

void SubscriptionManager::ShowSignInButton() {
  signedIn = false;
  if (instance) Show(instance->signInButton, true);
}

void SubscriptionManager::SignOut() {
  SubscriptionFirebaseAnalytics::SignOutClick();
  signedIn = false;
  Authentication::SignOut(false);
  // Cleared before `SetSignedIn`, which rewrites the line with the account's name.
  signedInAccount.clear();
  SetSignedIn(false);
  if (!instance) return;
  // `SetSignedIn` shows this button but doesn't hide it, so that is done here.
  if (instance->btnLogOut) instance->btnLogOut->Object()->SetActive(false);
  Show(instance->goSignedIn, false);
  UpdateSignedInWarning();
  ShowSignInButton();
}

void SubscriptionManager::SignIn() { MembershipScenes::Open(PARENTAL_GATE_SCENE()); }

void SubscriptionManager::DeleteAccount() {
  // Opens the pop-up; nothing is deleted by this call itself.
  if (popUpDeleteAccount) popUpDeleteAccount->Show();
}

void SubscriptionManager::CloseSubscriptionScene() {
  SubscriptionFirebaseAnalytics::ClosedSubscriptionPanel();
  // With the gate still open, the screen and the sign-in state stay as they are.
  if (MembershipScenes::IsOpen(PARENTAL_GATE_SCENE())) return;
  signedIn = false;
  MembershipScenes::Close(SUBSCRIPTION_SCENE_NAME());
}

REGISTER_COMPONENT(SubscriptionManager)
