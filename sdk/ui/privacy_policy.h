#pragma once
#include <functional>
#include <string>
#include "engine/audio/audio_source.h"
#include "engine/scene/animator.h"
#include "engine/ui/pointer.h"

/// Shows the publisher's privacy policy, or a page of the game's own when there is no network.
class PrivacyPolicyController {
 public:
  static void Show();
  /// Of the configuration, else of the publisher; empty when the build names no host for it.
  static std::string GetPrivacyPolicyURL();

  // On the browser's thread:
  static void OnBrowserFinishedLoading(const std::string& url);
  static void OnBrowserFinishedLoadingWithError(const std::string& url, const std::string& error);
};

/// A part of the popup: tells of clicks, and of the end of its own animation.
class PrivacyPolicyCallbacks : public Component, public PointerClickHandler {
 public:
  std::function<void()> action_callback, anim_completed_callback;

  /// Its animation and its sound. Without an animation it has ended at once.
  void Play();

  void Created() override;
  void OnPointerClick(const PointerEvent&) override;
  void OnAnimationEnd();

  BOOST_DESCRIBE_CLASS(PrivacyPolicyCallbacks, (Component), (OnAnimationEnd), (), ())

 private:
  Ref<Animator> anim;                          // its own
};

/// Says that there is no connection. It goes away by its close button, by a tap beside its panel, or with another try.
class PrivacyPolicyPopupController : public Component {
 public:
  void FirstFrame() override;

  BOOST_DESCRIBE_CLASS(PrivacyPolicyPopupController, (Component), (), (), ())

 private:
  PrivacyPolicyCallbacks* SetUp(const char* part, std::function<void()> onClick);
  void SetUpButton(const char* part, std::function<void()> onPressed);
};
