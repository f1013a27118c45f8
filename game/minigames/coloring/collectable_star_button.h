#pragma once
#include "engine/scene/template.h"
#include "engine/ui/ui_button.h"
#include "engine/ui/ui_image.h"

/// A star that waits before a coloring page. It shows itself when it becomes active; a tap takes it.
class CollectableStarButton : public Component {
 public:
  Event<> OnClick;

  void Enabled() override;
  void Disabled() override;

  Ref<UiButton> starButton;
  Ref<UiImage> glow, sunEffect;                // turn behind it
  Ref<UiImage> fade;                           // dims the page
  Template clickFxPrefab;

  BOOST_DESCRIBE_CLASS(CollectableStarButton, (Component), (starButton, glow, sunEffect, fade, clickFxPrefab), (), ())

 private:
  void Click();
};
