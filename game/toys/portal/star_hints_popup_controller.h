#pragma once
#include "engine/ui/ui_button.h"
#include "game/frame/ui/popup_controller.h"

/// Helps to find the stars that are missing: shows one in the room, or leads to a game that holds one.
class StarHintsPopupController : public PopupController {
 public:
  void ToggleMiniGamesButton(bool on) { miniGameHintsButton->Object()->SetActive(on); }
  void ToggleMapButton(bool on) { mapHintsButton->Object()->SetActive(on); }
  Event<>& OnMiniGameHintClick() { return miniGameHintsButton->onClick; }
  Event<>& OnMapHintClick() { return mapHintsButton->onClick; }

  Ref<UiButton> miniGameHintsButton, mapHintsButton;

  BOOST_DESCRIBE_CLASS(StarHintsPopupController, (PopupController), (miniGameHintsButton, mapHintsButton), (), ())
};
