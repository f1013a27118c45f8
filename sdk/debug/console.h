#pragma once
#include "engine/base/log.h"
#include "engine/scene/template.h"
#include "engine/ui/ui_layout.h"

class ContentAds;
class ContentIntegrationTest;
class ContentText;

namespace Tools {

/// The console's window: a button for each tab, and the tab that was chosen. Without one the game can be seen and played.
class Console : public Component {
 public:
  /// Each tab once, in the order of their buttons.
  void AddDefaultTabs();
  SceneObject* AddTab(const std::string& name, const Template& content);
  void RemoveTab(const std::string& name);
  void ShowCustomTab(SceneObject* panel);
  void HideAllTabs();
  void ShowHideButtons();

  void LogVersion(std::string text);
  void HandleLog(const std::string& message, const std::string& stackTrace, LogType type);

  void FrameStep() override;

  Ref<UiLayout> navigation_menu_layout;          // a grid
  Template tabButton;
  Ref<ContentAds> content_ads;
  Ref<ContentText> content_versions, content_logs;
  Ref<ContentIntegrationTest> content_integration_tests;
  bool logsActive = true;                        // notes the game's log

  BOOST_DESCRIBE_CLASS(Console, (Component), (ShowHideButtons, navigation_menu_layout, tabButton, logsActive), (), ())

 private:
  struct Tab {
    std::string name;
    Ref<SceneObject> panel, button;
  };
  template <class Content> Content* ContentOf(std::string_view tab) const;
  void UpdateSizes();

  std::vector<Tab> tabs;
  bool buttons_enabled = false;
  float laidWidth = 0;
};

}  // namespace Tools
