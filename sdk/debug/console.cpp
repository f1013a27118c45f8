#include "sdk/debug/console.h"
#include "engine/base/find.h"
#include "engine/base/text.h"
#include "engine/device/device.h"
#include "engine/scene/authored.h"
#include "engine/scene/scene.h"
#include "engine/ui/ui_button.h"
#include "engine/ui/ui_scroll_view.h"
#include "sdk/debug/content_ads.h"
#include "sdk/debug/content_integration_test.h"
#include "sdk/debug/content_text.h"
#include "sdk/util/log_text.h"

REGISTER_COMPONENT(Tools::Console)

namespace Tools {

namespace {
constexpr float CELL_HEIGHT = 40, GAP = 8.6f;    // of the menu
constexpr float ABOVE_TAB = 96, BELOW_TAB = 50;
}  // namespace

void Console::AddDefaultTabs() {
  constexpr std::pair<const char*, const char*> TABS[] = {{"Ads", "ads"}, {"Versions", "versions"}, {"Logs", "logs"}, {"Stats", "stats"},
                                                          {"SDK Debugging", "sdk_debugging"}, {"SDK Debugging Logs", "sdk_debugging_logs"},
                                                          {"Integration tests", "integration_tests"}, {"Saved Data", "saved_data"}};
  for (const auto& [name, file] : TABS) AddTab(name, Template(Text("console/", file)));
  content_ads = ContentOf<ContentAds>("Ads");
  content_versions = ContentOf<ContentText>("Versions");
  content_logs = ContentOf<ContentText>("Logs");
  content_integration_tests = ContentOf<ContentIntegrationTest>("Integration tests");
}

template <class Content>
Content* Console::ContentOf(std::string_view tab) const {
  const Tab* found = FindBy(tabs, &Tab::name, tab);
  return found ? found->panel->FindInChildren<Content>() : nullptr;
}

// ---- Tabs ----

SceneObject* Console::AddTab(const std::string& name, const Template& content) {
  SceneObject* panel = content.Instantiate(navigation_menu_layout->Object()->Parent());
  SceneObject* button = tabButton.Instantiate(navigation_menu_layout->Object());
  if (!panel || !button) return nullptr;
  panel->SetName("Tab-" + name);
  panel->SetActive(false);
  button->SetName("Button-" + name);
  button->SetActive(buttons_enabled);
  button->FindInChildren<UiText>()->SetText(name);
  button->Find<UiButton>()->onClick.Add(this, [this, panel = Ref(panel)] { ShowCustomTab(panel.Get()); });
  tabs.push_back({name, panel, button});
  UpdateSizes();
  return panel;
}

void Console::RemoveTab(const std::string& name) {
  const auto tab = std::ranges::find(tabs, name, &Tab::name);
  if (tab == tabs.end()) return;
  const Tab removed = *tab;
  tabs.erase(tab);
  removed.panel->DestroyNow();
  removed.button->DestroyNow();
  UpdateSizes();
}

void Console::ShowCustomTab(SceneObject* panel) {
  HideAllTabs();
  panel->SetActive(true);
  if (auto* view = panel->FindInChildren<UiScrollView>()) view->SetHorizontalPosition(0);
  for (const Tab& tab : tabs) tab.button->Find<UiButton>()->SetInteractable(tab.panel != panel);       // its looks say which one shows
}

void Console::HideAllTabs() {
  for (const Tab& tab : tabs) {
    tab.panel->SetActive(false);
    tab.button->Find<UiButton>()->SetInteractable(true);
  }
}

void Console::ShowHideButtons() {
  buttons_enabled = !buttons_enabled;
  for (const Tab& tab : tabs) tab.button->SetActive(buttons_enabled);
  if (!buttons_enabled) HideAllTabs();
}

void Console::FrameStep() {
  if (Object()->Find<UiRect>()->Width() != laidWidth) UpdateSizes();           // the screen has turned
}

/// One row of buttons, or four in each on an upright screen; the tabs get the room below.
void Console::UpdateSizes() {
  laidWidth = Object()->Find<UiRect>()->Width();
  const int count = int(tabs.size());
  if (!count) return;
  const bool isPortrait = Device::Orientation() == ScreenOrientation::Portrait;
  const int rows = isPortrait ? (count + 3) / 4 : 1, columns = isPortrait ? 4 : count;
  const UiRect* menu = navigation_menu_layout->Box();
  const float sides = std::abs(menu->OffsetMin().x) + std::abs(menu->OffsetMax().x);
  navigation_menu_layout->columns = columns;
  navigation_menu_layout->cell = {(laidWidth - sides - GAP * count / rows) / columns, CELL_HEIGHT};
  navigation_menu_layout->spacing = {GAP, GAP};
  for (const Tab& tab : tabs) {
    UiRect* panel = tab.panel->Find<UiRect>();
    panel->SetOffsets({0, BELOW_TAB}, {panel->OffsetMax().x, -(ABOVE_TAB + (CELL_HEIGHT + GAP) * (rows - 1))});
    if (auto* view = tab.panel->FindInChildren<UiScrollView>()) view->horizontal = isPortrait;
  }
}

// ---- The log ----

void Console::LogVersion(std::string text) { content_versions->AddLog(std::move(text), 0); }

void Console::HandleLog(const std::string& message, const std::string& stackTrace, LogType type) {
  if (logsActive) content_logs->AddLog(Text(message, "\n", stackTrace, SceneLoader::ActiveName(), "\n", ClockText(DateTime::Now()), "\n"), int(type));
}

}  // namespace Tools
