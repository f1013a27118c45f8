#pragma once
#include "sdk/debug/switch_row.h"

/// In the membership's console tab: a value that replaces the one of its configuration while "override" is on.
class SubscriptionTabButtonScript : public SwitchRow {
 public:
  std::string setting_name, settings_value;      // title, and the end of the save key

  BOOST_DESCRIBE_CLASS(SubscriptionTabButtonScript, (SwitchRow), (setting_name, settings_value), (), ())

 private:
  std::string Title() const override { return setting_name; }
  std::string SaveKey() const override { return "subscription_" + settings_value; }
};

/// Says how the player is signed in.
class SubscriptionTabTextUpdate : public Component {
 public:
  void FrameStep() override;

  Ref<UiText> label;

  BOOST_DESCRIBE_CLASS(SubscriptionTabTextUpdate, (Component), (label), (), ())
};
