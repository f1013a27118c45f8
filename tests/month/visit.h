#pragma once
#include <string>
#include "tests/drive/player.h"
#include "tests/month/progress.h"

/// A child's visit to the real game. By touch it opens gifts, cracks eggs, feeds newborns, buys the next egg as soon as it can pay it,
/// goes through the door, seeks stars and paints. What would take long isn't played but has its true end: prizes of games, of which it
/// plays one a visit, eggs from the food street, whoever goes into the breeding machine or the portal, and trash.
class Visit {
 public:
  Visit(Player& player, bool winsGames) : player(player), winsGames(winsGames) {}
  /// The number of the visit says whose turn it is among the games.
  Progress Play(int number);

 private:
  /// As in a script for `drive`. False when it can't be done, as when somebody stands before a gift: the child tries again.
  bool Do(const std::string& command) { return player.Run(command, {}).empty(); }
  bool Is(const std::string& expectation) { return player.Run("expect " + expectation, {}).empty(); }

  void LookAfterRoom();
  void LookAfterSecondRoom();
  void OpenGifts();
  static void Tidy();
  void Raise();
  bool BuyEgg();
  bool Breed();

  void PlayGame(int number);
  void UnpackClothes();
  void Paint(int page);
  static void TakeEggFromStreet();
  void SeekStars();

  Player& player;
  const bool winsGames;
  double start = 0;
  int firstFriendAfter = 0;
};
