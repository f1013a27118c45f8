/*
 * Fills the table with the tools of the chosen kind and slides the panel out of sight and back.
 * Init comes first, as it records the resting place that later slides are measured from and picks
 * a random kind. CurrentTool links the parts: while it is set, no other tool is reported as taken,
 * and ShowTools passes it over.
 */
#include "game/minigames/makeup/make_up_panel_controller.h"
#include "engine/scene/authored.h"
#include "game/creatures/skins/make_up_skins_manager.h"
#include "game/frame/util/extensions.h"

namespace {
constexpr float PANEL_MOVE_DURATION = 0.45f, SHOW_BUTTON_DELAY = 0.1f;
constexpr float PANEL_WAY = 1.5f;              // of its width: out of sight also where it keeps clear of a camera in the screen
}

void MakeUpPanelController::Init() {
  initPanelPosition = panelTransform->AnchoredPosition();
  for (const Ref<MakeUpTool>& tool : makeupTools)
    tool->OnToolClick.Add(this, [this](MakeUpTool* taken) {
      if (!CurrentTool) OnItemClick.Raise(taken);
    });
  for (const Ref<MakeUpTypeButton>& button : makeupTypeButtons) button->OnTypeButtonClick.Add(this, &MakeUpPanelController::SelectMakeupType);
  SelectMakeupType(Random::Pick(makeupTypeButtons)->makeUpType);
}

void MakeUpPanelController::SelectMakeupType(MakeUpType type) {
  // This is set before the buttons are refreshed, since their marks are compared with it.
  currentMakeUpType = type;
  SetUIButtonsInteractable(true);
  const auto tools = MakeUpSkinsCacheManager::Instance().LoadItemsDataByType(type);
  for (size_t i = 0; i < makeupTools.size(); ++i) {
    makeupTools[i]->Object()->SetActive(i < tools.size());
    // The third tool starts to grow after 0.2 seconds. Tools beyond the number of places are not
    // shown.
    if (i < tools.size()) makeupTools[i]->SetData(tools[i], SHOW_BUTTON_DELAY * float(i));
  }
}

void MakeUpPanelController::SetUIButtonsInteractable(bool enabled) {
  for (const Ref<MakeUpTypeButton>& one : makeupTypeButtons) {
    one->button->SetInteractable(enabled);
    one->chosenMark->SetActive(one->makeUpType == currentMakeUpType);
  }
}

void MakeUpPanelController::ShowTools(bool areEnabled) {
  for (const Ref<MakeUpTool>& tool : makeupTools)
    if (tool != CurrentTool) tool->Show(areEnabled);
}

void MakeUpPanelController::ShowMakeupSelectionPanel(bool isEnabled) {
  Tweens::Cancel(panelTransform->Object());
  SetUIButtonsInteractable(isEnabled);
  // Without this OnItemClick would stay silent after the first tool.
  if (isEnabled) CurrentTool = nullptr;
  panelTransform->MoveTo(initPanelPosition + Vec2(isEnabled ? 0 : panelTransform->Width() * PANEL_WAY, 0), PANEL_MOVE_DURATION)
      .SetEase(isEnabled ? Ease::OutSine : Ease::Linear);
}

REGISTER_COMPONENT(MakeUpTypeButton, MakeUpPanelController)
