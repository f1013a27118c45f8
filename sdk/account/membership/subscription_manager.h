#pragma once
#include <string>
#include "engine/ui/ui_button.h"
#include "engine/ui/ui_canvas.h"
#include "engine/ui/ui_text.h"

class CutoutDetectionUI;
class DeleteAccountPopUp;
class SubscribedHeader;
class SubscribeGamesList;

/// The membership screen: who is signed in, the maker's other games, and a banner that drops from the top edge with news.
/// It also names the three membership scenes, which lie over the running game.
class SubscriptionManager : public Component {
 public:
  static constexpr const char *SUBSCRIPTION_SCENE_NAME_LANDSCAPE = "Subscription_Screen", *SUBSCRIPTION_SCENE_NAME_PORTRAIT = "Subscription_Screen_Portrait";
  static constexpr const char *PARENTAL_GATE_SCENE_LANDSCAPE = "Parental_Gate_Screen", *PARENTAL_GATE_SCENE_PORTRAIT = "Parental_Gate_Screen_Portrait";
  static constexpr const char *SIGN_IN_SCREEN_SCENE_LANDSCAPE = "Signin_Screen", *SIGN_IN_SCREEN_SCENE_PORTRAIT = "Signin_Screen_Portrait";
  static const char* SUBSCRIPTION_SCENE_NAME() { return use_portrait ? SUBSCRIPTION_SCENE_NAME_PORTRAIT : SUBSCRIPTION_SCENE_NAME_LANDSCAPE; }
  static const char* PARENTAL_GATE_SCENE() { return use_portrait ? PARENTAL_GATE_SCENE_PORTRAIT : PARENTAL_GATE_SCENE_LANDSCAPE; }
  static const char* SIGN_IN_SCREEN_SCENE() { return use_portrait ? SIGN_IN_SCREEN_SCENE_PORTRAIT : SIGN_IN_SCREEN_SCENE_LANDSCAPE; }
  static void SetPortraitMode() { use_portrait = true; }
  static bool IsPortrait() { return use_portrait; }
  static bool SubscriptionScenesOpened();

  /// What the screens show; the account itself is in `AuthenticationData`.
  static void SetSignedIn(bool loggedIn);
  static void DisplayError(const std::string& text);
  static void UpdateSignedInWarning();
  static void UpdateUISubscribed();
  static void ShowSignInButton();
  static void SignOut();

  void SignIn();                                         // through the gate
  void DeleteAccount();
  void CloseSubscriptionScene();

  static inline bool use_portrait = false;
  static inline Ref<SubscriptionManager> instance;       // the screen that is open
  static inline bool signedIn = false;
  static inline std::string signedInAccount;             // the name shown; a provider may have written it
  static constexpr const char* KEYWORD_USERNAME = "**user_name**";

  void Created() override;
  void FirstFrame() override;
  void FrameStep() override;

 private:
  Routine MoveScreen();

  float animation_speed = 90;                            // units per sixtieth of a second
  Ref<UiRect> main_screen_obj;
  Ref<UiRect> tFailMessage;
  Ref<UiText> txtFailMessage;
  Ref<UiButton> btnClose;
  Ref<SceneObject> signInButton;
  Ref<UiButton> btnLogOut, btnDeleteAccount;
  Ref<DeleteAccountPopUp> popUpDeleteAccount;
  Ref<SceneObject> goSignedIn;
  Ref<UiText> txtSignedIn;
  Ref<SubscribedHeader> subscribeHeader;
  Ref<SubscribeGamesList> subscribeGames;
  Ref<SceneObject> goSubscription, goVideo, goSubscribedHeader;
  Ref<CutoutDetectionUI> cutoutDetectionUI;
  Ref<UiRect> blackBarOnTop;
  Ref<UiCanvas> canvasScaler;
  float errorST = 0.12f;                                 // seconds in which the banner comes and goes
  float showingErrorTimer = 0;                           // seconds that it stays
  Vec2 errorVel;

  BOOST_DESCRIBE_CLASS(SubscriptionManager, (Component), (SignIn, DeleteAccount, CloseSubscriptionScene), (),
                       (animation_speed, main_screen_obj, tFailMessage, txtFailMessage, btnClose, signInButton, btnLogOut, btnDeleteAccount,
                        popUpDeleteAccount, goSignedIn, txtSignedIn, subscribeHeader, subscribeGames, goSubscription, goVideo, goSubscribedHeader,
                        cutoutDetectionUI, blackBarOnTop, canvasScaler, errorST))
};
