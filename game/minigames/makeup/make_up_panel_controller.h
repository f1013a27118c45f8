#pragma once
#include "engine/ui/ui_button.h"
#include "game/minigames/makeup/make_up_tool.h"

/// Chooses a kind of make-up.
class MakeUpTypeButton : public Component {
 public:
  void Click() { OnTypeButtonClick.Raise(makeUpType); }
  Event<MakeUpType> OnTypeButtonClick;

  MakeUpType makeUpType = MakeUpType::Eyelids;
  Ref<UiButton> button;
  Ref<SceneObject> chosenMark;

  BOOST_DESCRIBE_CLASS(MakeUpTypeButton, (Component), (Click, makeUpType, button, chosenMark), (), ())
};

/// The kinds of make-up and the tools of the chosen one. It slides away while the player paints.
class MakeUpPanelController : public Component {
 public:
  void Init();                                 // some kind
  void SelectMakeupType(MakeUpType type);
  void ShowTools(bool areEnabled);             // all but the one in use
  void ShowMakeupSelectionPanel(bool isEnabled);
  Event<MakeUpTool*> OnItemClick;              // a tool is taken from the table

  Ref<MakeUpTool> CurrentTool;                 // in use
  std::vector<Ref<MakeUpTool>> makeupTools;
  std::vector<Ref<MakeUpTypeButton>> makeupTypeButtons;
  Ref<UiRect> panelTransform;

  BOOST_DESCRIBE_CLASS(MakeUpPanelController, (Component), (makeupTools, makeupTypeButtons, panelTransform), (), ())

 private:
  void SetUIButtonsInteractable(bool enabled);

  MakeUpType currentMakeUpType = MakeUpType::Eyelids;
  Vec2 initPanelPosition;
};
