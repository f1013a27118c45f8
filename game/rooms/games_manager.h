#pragma once
#include <vector>
#include "engine/render/picture.h"
#include "game/rooms/games_popup.h"

class NewItemNotification;
class PopupsManager;

/// One mini-game, as a room offers it.
struct LockedGames {
  Ref<GameListGame> gameListGame;              // its button
  GamesList game = GamesList::Jumper;
  AnimalTypes lockItem = AnimalTypes::None;    // a grown one of these opens it
  PictureAsset displaySprite;                  // shown on the badge of the games button
  bool isEnabled = true;                       // is offered here at all
  bool isPlayed = false;                       // or was seen in the menu; in memory only
};
BOOST_DESCRIBE_STRUCT(LockedGames, (), (gameListGame, game, lockItem, displaySprite, isEnabled))

/// Opens the menu of mini-games, knows which of them can be played, and takes the player there.
class GamesManager : public Component {
 public:
  void ShowGames();
  void ShowGames(GamesList focus);             // and draws attention to one
  void PlayGame(GamesList game);
  AnimalTypes GetGameAnimalLockType(GamesList game) const;
  bool CanBePlayed(GamesList game) const;      // the room offers it, and it is unlocked
  static bool IsGamePlayed(GamesList game);
  /// The badge of the games button: a game that has just been unlocked.
  void TryShowNotification();
  void RefreshGameList();

  void Enabled() override;
  void Disabled() override;
  void FrameStep() override;

  std::vector<LockedGames> lockData;
  Ref<NewItemNotification> gamesNotification, shopNotification;
  Ref<PopupsManager> popupsManager;

  BOOST_DESCRIBE_CLASS(GamesManager, (Component), (popupsManager, gamesNotification, shopNotification, lockData), (), ())

 private:
  const LockedGames* Row(GamesList game) const;
  void KeepAnimalsLoaded(GamesList game);
  static void AnimateGameButton(const LockedGames& row);
  bool IsShopBadgeShowing() const;

  Ref<GamesPopup> popup;
};
