/*
 * Gives a room one handle on its overlay: switches for the whole of it or for single buttons, and
 * the click events of three buttons, handed out by reference so that handlers attach to the
 * button's own event.
 */
#pragma once
#include "engine/ui/ui_button.h"
#include "engine/ui/ui_canvas.h"

class CoinsBar;
class FoodItemsManager;

/// What lies on the screen over a room: the coins, the care items and the round buttons.
class RoomUIManager : public Component {
 public:
  void ToggleUI(bool isShown) { ui->SetActive(isShown); }
  void ToggleAllButtons(bool isShown);
  // Sets the same state as ToggleAllButtons, so whichever is called last wins. The tutorial relies
  // on this when it hides all buttons and then brings back only the shop's.
  void ToggleGamesButton(bool isShown) { gamesButton->Object()->SetActive(isShown); }
  void ToggleShopButton(bool isShown) { shopButton->Object()->SetActive(isShown); }
  Event<>& OnShopButtonClick() { return shopButton->onClick; }
  Event<>& OnGamesButtonClick() { return gamesButton->onClick; }
  Event<>& OnBackButtonClick() { return backButton->onClick; }
  SceneObject* TopUIBar() const { return topBar.Get(); }
  Vec2 CanvasReferenceSize() const { return canvas->referenceSize; }

  Ref<CoinsBar> coinsBar;
  Ref<SceneObject> ui;                         // all of it
  Ref<FoodItemsManager> foodItemsManager;
  Ref<SceneObject> topBar;
  Ref<UiCanvas> canvas;
  Ref<UiButton> gamesButton, backButton, shopButton, settingsButton;

  BOOST_DESCRIBE_CLASS(RoomUIManager, (Component), (coinsBar, foodItemsManager, ui, topBar, canvas, gamesButton, backButton, shopButton, settingsButton), (), ())
};
