/*
 * Runs the signed-in header with its e-mail switch, and the popups that show the player's id and
 * delete the account. Deleting leads from the confirming popup through the parental gate to an
 * Apple token and on to DatabaseConnector; the steps behind the gate are static, so they need no
 * popup to be alive. The popups share two flags in AccountPopUp: isOpen is what is wanted,
 * isVisible whether the panel still has to be stepped.
 */
#include "sdk/account/membership/account_popups.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "sdk/account/apple_sign_in.h"
#include "sdk/account/authentication_data.h"
#include "sdk/account/database_connector.h"
#include "sdk/account/membership/age_gate.h"
#include "sdk/account/membership/subscription_firebase_analytics.h"
#include "sdk/account/membership/subscription_localization.h"
#include "sdk/account/membership/subscription_manager.h"
#include "sdk/save/saved_data.h"

using Analytics = SubscriptionFirebaseAnalytics;

namespace {
constexpr const char* CONSENT_KEY = "consent_email";     // save key: what the player chose last
const Translations& Texts() { return SubscriptionLocalizationManager::Instance().current_translations; }
}  // namespace

// ---- The header ----

void SubscribedHeader::Created() {
  UiPart::Created();
  goExpand->SetHeight(0);
  GetConsentState();
  btnExpand->onClick.Add(this, &SubscribedHeader::ExpandPanel);
  btnShrink->onClick.Add(this, &SubscribedHeader::ShrinkPanel);
  btnShrink->Object()->SetActive(false);
  toggle->onChanged.Add(this, &SubscribedHeader::OnToggleEmailValueChanged);
  // What unfolding adds to the collapsed height: in portrait the header goes from 200 to 1200,
  // otherwise from 102 to 637.
  heightExpanded = SubscriptionManager::use_portrait ? 1000 : 535;
  heightCollapsed = SubscriptionManager::use_portrait ? 200 : 102;
}

// The expand button being active is what marks the header as folded, so exactly one of the two
// shows after each switch.
void SubscribedHeader::SwitchButtons() {
  const bool wasFolded = btnExpand->Object()->IsActiveSelf();
  btnShrink->Object()->SetActive(wasFolded);
  btnExpand->Object()->SetActive(!wasFolded);
}

// Only the direction changes and size stays, so turning round halfway goes on from the height
// reached.
void SubscribedHeader::ShrinkPanel() {
  state = HeaderState::shrinking;
  SwitchButtons();
}

void SubscribedHeader::ExpandPanel() {
  state = HeaderState::expanding;
  SwitchButtons();
}

// Two parabolas that meet at 0.5: 0.25 gives 0.125, 0.5 gives 0.5 and 0.75 gives 0.875.
float SubscribedHeader::EaseInFunction(float t) { return t <= 0.5f ? 2 * t * t : -2 * t * t + 4 * t - 1; }

void SubscribedHeader::FrameStep() {
  if (state == HeaderState::none) return;
  // One unit a second, so a full turn takes a second. Halfway in portrait the box is 200 + 1000 *
  // 0.5 = 700 high.
  size += Clock::UnscaledDeltaTime() * (state == HeaderState::expanding ? 1 : -1);
  if (size <= 0 || size >= 1) state = HeaderState::none;
  size = std::clamp(size, 0.0f, 1.0f);
  const float unfolded = heightExpanded * EaseInFunction(size);
  goExpand->SetHeight(unfolded);
  Box()->SetHeight(heightCollapsed + unfolded);
}

/// Shows it, which is no tap: only the player gives or withdraws one.
void SubscribedHeader::GetConsentState() { toggle->SetOnSilently(AuthenticationData::email_consent); }

void SubscribedHeader::OnToggleEmailValueChanged(bool isOn) {
  Analytics::ChangedConsentContactViaEmail();
  // Saved before the servers answer, so the choice is kept whatever becomes of the request.
  SavedData::SetInt(CONSENT_KEY, isOn);
  if (!isOn) return DatabaseConnector::SetConsentContactByEmail(false);
  // The answer may come after the header is gone or another account has signed in; then it must
  // not touch the switch.
  DatabaseConnector::SetConsentContactByEmail(true, [self = Ref<SubscribedHeader>(this), account = std::string(AuthenticationData::pseudo_id)](bool success) {
    if (self && std::string(AuthenticationData::pseudo_id) == account) self->OnRequestDone(success);
  });
}

/// Off again when the servers don't know of it. It may have been switched off meanwhile; that stays.
void SubscribedHeader::OnRequestDone(bool success) {
  if (!success) toggle->SetOn(false);
}

// ---- Popups ----

void AccountPopUp::Created() { panel.Show(false); }

// A popup that is still on its way out counts as closed, so it can be opened again and turns
// round.
bool AccountPopUp::Open() {
  if (isOpen) return false;
  isOpen = isVisible = true;
  panel.Show(true);
  return true;
}

// Leaves the panel showing; RealFixedStep plays the closing and then hides it.
void AccountPopUp::ClosePopUp() { isOpen = false; }

// Once Step returns true the panel is hidden and no longer stepped until the next Open. Unscaled
// time keeps it moving while the game's time stands still.
void AccountPopUp::RealFixedStep() {
  if (!isVisible || !panel.Step(isOpen, Clock::UnscaledDeltaTime())) return;
  isVisible = false;
  panel.Show(false);
}

void UserSettingsPopUp::Show() {
  if (Open() && pseudo_id) pseudo_id->SetText(Texts().user_settings_pseudo_id + " " + WithoutTags(AuthenticationData::pseudo_id));
}

void UserSettingsPopUp::OnClickDelete() {
  ClosePopUp();
  if (delete_account_pop_up) delete_account_pop_up->Show();
}

void DeleteAccountPopUp::Show() {
  if (Open()) Analytics::DeleteAccountPopUpOpened();
}

void DeleteAccountPopUp::OnClickCancel() {
  Analytics::DeleteAccountPopUpClosed();
  ClosePopUp();
}

// RequestToken is handed to the gate as what to do once passed; if the player fails or closes it,
// nothing is deleted.
void DeleteAccountPopUp::OnClickConfirm() {
  ClosePopUp();
  ParentalGateAge::ParentalGate::OpenParentalGate(&RequestToken);
}

void DeleteAccountPopUp::RequestToken() {
  SignInWithAppleWrapper::RequestToken([](const std::string& token) {
    if (token.empty()) SubscriptionManager::DisplayError(Texts().delete_account_failed);
    else DatabaseConnector::DeleteAccount(token, &OnDeleted);
  });
}

// Signs out only after a confirmed deletion; a failed one leaves the player signed in. Both
// outcomes are told through DisplayError.
void DeleteAccountPopUp::OnDeleted(bool successfully_deleted) {
  if (successfully_deleted) {
    SubscriptionManager::SignOut();
    Analytics::DeleteAccountPopUpAccountDeleted();
  }
  SubscriptionManager::DisplayError(successfully_deleted ? Texts().delete_account_success : Texts().delete_account_failed);
}

REGISTER_COMPONENT(SubscribedHeader, DeleteAccountPopUp, UserSettingsPopUp)
