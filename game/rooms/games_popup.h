#pragma once
#include "engine/ui/ui_image.h"
#include "game/frame/progress/animal_types.h"
#include "game/frame/scenes/scenes.h"
#include "game/frame/ui/popup_controller.h"

class LerpColor;
class LerpScale;
class NotificationController;

/// A game's button in the menu: with its creature when it can be played, with an egg and a refusing shake before.
class GameListGame : public Component {
 public:
  void Enable() { SetPlayable(true); }
  void Disable() { SetPlayable(false); }
  void OnClickInactive();
  bool IsPlayable() const { return animal->interactable; }
  NotificationController* Notification() const { return notification.Get(); }

  void Enabled() override;

  GamesList gameId = GamesList::Jumper;
  Ref<UiGroup> animal, animalEgg;              // pictures: playable, locked
  Ref<UiGroup> play, background;
  Ref<LerpScale> inactiveScaleFeedback;
  Ref<LerpColor> inactiveColorFeedback;
  Ref<UiGroup> inactiveClickHandler;           // lies over a locked game
  Ref<NotificationController> notification;

  BOOST_DESCRIBE_CLASS(GameListGame, (Component),
                       (OnClickInactive, gameId, animal, animalEgg, play, background, inactiveScaleFeedback, inactiveColorFeedback,
                        inactiveClickHandler, notification), (), ())

 private:
  void SetPlayable(bool isPlayable);
};

/// The restaurants' button: shows a birthday cake while there is one to be won.
class GameListFoodGame : public GameListGame {
 public:
  void Enabled() override;
  void Disabled() override;

  Ref<UiImage> box;
  Ref<SceneObject> cake;
  Color disabledColor{0.75f, 0.75f, 0.8f, 1};  // of the box while the game is locked

  BOOST_DESCRIBE_CLASS(GameListFoodGame, (GameListGame), (box, cake, disabledColor), (), ())
};

/// The menu of mini-games.
class GamesPopup : public PopupController {
 public:
  // ---- For its buttons ----
  void PlayPostcard() { OnGameClick.Raise(GamesList::Postcard); }
  void PlayFood() { OnGameClick.Raise(GamesList::Food); }
  void PlayJumperV2() { OnGameClick.Raise(GamesList::Jumper); }
  void PlayDrawing() { OnGameClick.Raise(GamesList::Drawing); }
  void PlayBasketball() { OnGameClick.Raise(GamesList::Basketball); }
  void PlayMerge() { OnGameClick.Raise(GamesList::Merge); }
  Event<GamesList> OnGameClick;

  BOOST_DESCRIBE_CLASS(GamesPopup, (PopupController),
                       (PlayPostcard, PlayFood, PlayJumperV2, PlayDrawing, PlayBasketball, PlayMerge), (), ())
};
