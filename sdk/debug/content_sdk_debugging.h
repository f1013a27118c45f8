#pragma once
#include "sdk/analytics/sdk_debug.h"
#include "sdk/debug/console_list.h"
#include "sdk/debug/switch_row.h"

/// Switches a service's test mode, and whether its reports are listed.
class SDKDebuggingEntry : public SwitchRow {
 public:
  void Init(SDKDebug::ServiceName service);

  BOOST_DESCRIBE_CLASS(SDKDebuggingEntry, (SwitchRow), (), (), ())

 private:
  std::string Title() const override { return EnumName(filter); }
  std::string SaveKey() const override { return SDKDebug::SwitchKey(filter); }
  void Changed() override;

  SDKDebug::ServiceName filter = SDKDebug::ServiceName::PelAds;
};

/// The console tab with a switch for each service that has made itself known.
class ContentSDKDebugging : public Component {
 public:
  void Enabled() override { AddRows(); }
  void FrameStep() override { AddRows(); }

  Ref<SceneObject> rows;
  Template row;

  BOOST_DESCRIBE_CLASS(ContentSDKDebugging, (Component), (rows, row), (), ())

 private:
  void AddRows();
  size_t made = 0;
};
