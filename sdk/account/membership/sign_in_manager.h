/*
 * Declares the sign-in screen, whose controls come from the scene and whose handlers are wired
 * when it is created. One button starts the sign-in, two toggles hold the consents, and a banner
 * reports failures.
 */
#pragma once
#include <string>
#include "engine/ui/ui_button.h"

struct UserData;

/// The sign-in screen. Its button works once the privacy policy is accepted.
class SignInManager : public Component {
 public:
  // Pulses the given button, then starts the sign-in unless the visible privacy toggle is off. The
  // platform's name has no influence.
  void SignIn(const std::string& platform, UiButton* pulsateBtn);
  void ToggleButtons();
  void OnToggleEmailValueChanged();
  void NotConfirmedPolicyClick();
  void ShowWarning(const std::string& text);
  // Does nothing if the banner is not showing.
  void HideWarning();
  void CloseLoginPopup();
  void ShowMoreSignInOptions() {}
  void OpenURL(const std::string& url);

  void Created() override;
  void FirstFrame() override;

  BOOST_DESCRIBE_CLASS(SignInManager, (Component), (OpenURL, CloseLoginPopup, HideWarning), (),
                       (btnClose, moreSignInOption, wrongCredentials, toggle, toggleEmail, toggleBg, warning, signInGoogle, signInApple, signInFacebook))

 private:
  void UserSignedInSuccessfully(const std::string& message, const UserData* data);
  void UserSignedInFailed(const std::string& message);
  void UnloadScene();
  void SetBusy(bool isBusy);
  void SlideWarning(float below);                // its home, in units

  Ref<UiButton> btnClose, moreSignInOption;
  Ref<SceneObject> wrongCredentials;
  // The first unlocks the sign-in button; the second is sent on as the contact consent after
  // success.
  Ref<UiToggle> toggle, toggleEmail;
  Ref<SceneObject> toggleBg;
  Ref<UiButton> warning;                         // hidden above the edge; interactable while it shows
  Ref<UiButton> signInGoogle, signInApple, signInFacebook;
  Ref<UiButton> btnSignIn;                       // the platform's
  Ref<SceneObject> loadingIndicator;             // its first child
  bool wrongAnimationIsPlaying = false;
  // Recorded at creation, before any slide; both slides are measured from it.
  Vec2 warningHome;
  RoutineHandle hideWarningCoroutine;
};
