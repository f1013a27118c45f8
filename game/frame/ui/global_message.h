#pragma once
#include "engine/ui/ui_image.h"
#include "engine/ui/ui_text.h"

/// A short text over any scene for a few seconds. Behind it there may be a dimming layer with a caption of its own, which
/// comes and goes independently.
class GlobalMessage : public Component {
 public:
  static inline Ref<GlobalMessage> instance;
  static constexpr const char* AD_NOT_AVAILABLE_MESSAGE = "Ad not available";

  static bool IsActive() { return instance && instance->Object()->IsActive(); }
  void Show(const std::string& message);     // a blank one shows the last text again
  void HideMessage();
  void HideOnClick() { HideMessage(); }
  void ToggleFade(bool isEnabled);
  void HideFade();

  void Created() override;
  void FrameStep() override;

 private:
  Ref<UiText> label;
  Ref<UiImage> fade;
  Ref<UiText> fadeLabel;
  Ref<SceneObject> messagePanel;
  float visibleTime = 4;                     // seconds
  float currentTime = 0;

  BOOST_DESCRIBE_CLASS(GlobalMessage, (Component), (HideOnClick), (), (label, fade, fadeLabel, messagePanel, visibleTime))
};
