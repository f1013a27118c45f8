#pragma once
#include "engine/render/camera.h"
#include "engine/skeleton/skeleton_renderer.h"
#include "game/creatures/anim/popup_friends.h"
#include "game/creatures/skins/cloth_skins_manager.h"
#include "game/frame/progress/portal_data.h"
#include "game/frame/progress/rewards_data.h"
#include "game/minigames/basketball/basketball_cannon.h"
#include "game/minigames/basketball/basketball_clothes_data.h"
#include "game/minigames/basketball/run_rules.h"

class BasketballCrowd;
class BasketballFan;
class BasketballPlayer;
class BasketballProgress;
class BasketballReward;
class BasketballScoreboard;
class CoinsBar;
class PopupController;
class SimpleAdPopup;

/// The court: a line of creatures, the cannon that throws them, and the basket that moves about.
///
/// basketball_game_controller.cpp: the run, the line and the basket; basketball_ends.cpp: prizes, popups and leaving.
class BasketballGameController : public Component {
 public:
  static bool IsTrophyOwned(int level);

  // ---- For its buttons ----
  void ExitGame() { if (!HasEnded()) LoadHome(); }            // else the popup that comes leads home, with what was won
  void LoadHome();
  void Restart();

  void DebugEndLevel();                        // wins the next trophy, with the coins up to it

  void Created() override;
  void FirstFrame() override;
  void FrameStep() override;
  void Destroyed() override { UnloadAnimalSkins(); }       // whichever way the player leaves

  float coinAppearanceDelay = 0.5f;            // seconds into the change of levels
  Ref<Camera> gameCamera;
  Ref<SceneObject> leftWall, rightWall;        // not seen
  Template coinHitFX, starHitFX;
  Template giftHitFX{"fx/ribbons"};            // besides the coins'
  Template poppers{"fx/poppers"};              // for the last basket
  Ref<SceneObject> basketLarge;                // slides sideways
  Ref<SceneObject> basketFrame;                // below it, moves up and down
  Ref<SceneObject> net;
  Ref<BasketballCannon> cannon;
  Ref<BasketballReward> reward;
  std::vector<Ref<SceneObject>> waitingSpots;  // the first is next to the cannon
  std::vector<Ref<BasketballPlayer>> players;
  std::vector<Ref<SkeletonRenderer>> cheerleaders;             // beside the court, as the referee is
  Ref<BasketballFan> referee;
  Ref<BasketballCrowd> crowd;
  Ref<BasketballScoreboard> scoreboard;
  Ref<ClothSkinsManager> clothManager;
  std::vector<LevelData> levelData;
  std::vector<int> trophieLevels;
  Ref<CoinsBar> coinsBar;
  Ref<BasketballProgress> progress;
  Ref<PopupFriends> popupFriends;
  Ref<PopupController> popupWin, popupLose;
  Ref<SimpleAdPopup> popupWatchAd;
  float slowSpeed = 2, fastSpeed = 4, amplitude = 1;
  float levelTransitionTime = 0.6f;            // seconds for each of its two ways

  BOOST_DESCRIBE_CLASS(BasketballGameController, (Component),
                       (ExitGame, LoadHome, Restart, coinAppearanceDelay, gameCamera, leftWall, rightWall, coinHitFX,
                        starHitFX, giftHitFX, poppers, basketLarge, basketFrame, net, cannon, reward, waitingSpots, players, cheerleaders, referee, crowd,
                        scoreboard, clothManager, levelData, trophieLevels, coinsBar, progress,
                        popupFriends, popupWin, popupLose, popupWatchAd, slowSpeed, fastSpeed, amplitude, levelTransitionTime), (), ())

 private:
  // ---- The run ----
  void SetState(BasketballGameState next);
  bool HasEnded() const { return state >= BasketballGameState::Win; }
  const LevelData& Level() const { return levelData[size_t(rules.currentLevel)]; }
  void InitLevel();
  void InitNewLevel(BasketballPlayer* player);
  void CheckGameState();

  // ---- The line ----
  void FitScreen();
  void GetAvailableSkins();
  void SetAnimalsSkins();
  void SetSkin(AnimalTypes type, AnimatedSkeleton& skeleton, const std::vector<TableAsset<ClothData>>& clothes);
  void UnloadAnimalSkins();
  void InitBasketballPlayers();
  void BeginIntro();
  void TryCannonEquipAnimal();
  void MountNextAnimal(BasketballPlayer* shot);
  void RemoveGamePlayAnimal(BasketballPlayer* player);

  // ---- The basket ----
  void SetBasketPosition();
  void SlideBasket();
  void MoveBasket();

  // ---- How it ends ----
  void TakeLevelReward(Vec3 position);
  void LetAllWatch(const char* crowdState, const char* animation);
  void TakeTrophy(RunRules::Next what);
  void GameComplete();
  void GameLose();
  void GameLost();
  void OnFinishAd(bool success);
  void HideWatchAdPopUp();
  void UserCancelWatchAdPopUp();
  void PartialRestart();
  void SaveHighscore();
  RewardData CreateRewardData();
  void LoadScene();

  TableAsset<RewardsData> rewardsData{"RewardsData"};
  TableAsset<PortalData> portalData{"PortalData"};
  TableAsset<BasketballClothesData> clothData{"BasketballClothesData"};
  RunRules rules;
  BasketballGameState state = BasketballGameState::Init;
  std::vector<Ref<BasketballPlayer>> gamePlayAnimals;          // still in play; the first is thrown next
  std::vector<AnimalTypes> skinNames, crowdNames;

  Vec3 basketTo, frameFrom, frameTo;           // of the change of levels
  bool isBasketPlaced = false;
  float posXTimer = 0, posYTimer = 0, lerpTimer = 0;

  int initialCoinValue = 0;
  bool isLevelRewardTaken = false;
  bool isTrophyCollected = false;
  double startTime = 0;
};
