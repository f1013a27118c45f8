#pragma once
#include <string>
#include <vector>
#include "engine/scene/action.h"
#include "engine/ui/ui_text.h"

/// A button that opens a web page. Behind the gate, the page waits until the gate was passed and has gone.
class URLLink : public UiPart, public PointerClickHandler {
 public:
  /// Keeps the page for the next passed gate, and opens one.
  static void OpenBehindGate(const std::string& address, bool inAppBrowser = false);
  /// A gate was passed: the page opens once that scene is gone.
  static void OpenAfterGate();
  /// Only http and https pages open at all.
  static void Open(const std::string& address, bool inAppBrowser);

  void OnClickURLLink();
  void OnPointerClick(const PointerEvent&) override { OnClickURLLink(); }

  static inline std::string urlToOpenAfterParentGate;
  static inline bool openInAppBrowserAfterParentalGate = false;

  BOOST_DESCRIBE_CLASS(URLLink, (UiPart), (OnClickURLLink), (),
                       (url, apple_url, google_url, amazon_url, openInBrowser, parentalGateCheck, trackManageAccount))

 private:
  static bool IsPage(const std::string& address);

  std::string url, apple_url, google_url, amazon_url;      // google_url comes first on this platform
  bool openInBrowser = false;                    // the platform's own, not the one within the game
  bool parentalGateCheck = true;                 // also while a parent is signed in: a child may hold the device
  bool trackManageAccount = false;
};

struct TextURLLinkData {
  std::string id;                                // as the text's link has it
  Action on_pointer_click_event;
};
BOOST_DESCRIBE_STRUCT(TextURLLinkData, (), (id, on_pointer_click_event))

/// Lets words within a text do something.
class TextURLLink : public UiPart {
 public:
  void Created() override;

  BOOST_DESCRIBE_CLASS(TextURLLink, (UiPart), (), (), (links))

 private:
  void TryInvokeOnPointerClickEvent(const std::string& id);

  std::vector<TextURLLinkData> links;
};

/// The buttons of the privacy policies, which lead through the gate.
class HandlePrivacyPolicy : public Component {
 public:
  void ShowPrivacyPolicy();                      // the game's
  void ShowPrivoPrivacyPolicy();                 // the membership's, or the game's where it has none of its own

  BOOST_DESCRIBE_CLASS(HandlePrivacyPolicy, (Component), (ShowPrivacyPolicy, ShowPrivoPrivacyPolicy), (), (privo_privacy_policy_link, url_android, parentalGateCheck))

 private:
  void Check(std::function<void()> show) const;
  static void OfferAnotherTry();                 // there is no network

  std::string privo_privacy_policy_link, url_android;
  bool parentalGateCheck = true;                 // false on screens that only open behind the gate
};

/// The button "learn more": the membership's landing page, always behind the gate. Hidden where there is none.
class OpenParentalGate : public Component {
 public:
  void OnClick();
  void Created() override;
  void FrameStep() override;

  BOOST_DESCRIBE_CLASS(OpenParentalGate, (Component), (OnClick), (), (reference, openInBrowser))

 private:
  Ref<SceneObject> reference;                    // stays above or below this one
  bool openInBrowser = true;                     // the one within the game
};
