#pragma once
#include <memory>
#include "engine/ui/ui_text.h"
#include "game/coins/ad_popups.h"
#include "game/creatures/anim/popup_friends.h"
#include "game/frame/progress/rewards_data.h"
#include "game/frame/scenes/scenes.h"
#include "game/minigames/merge/merge_background_controller.h"
#include "game/minigames/merge/merge_hud.h"
#include "game/minigames/merge/merge_rules.h"
#include "game/minigames/merge/platforms_manager.h"

class Camera;
class CoinsBar;

/// A visit to the merge game: taps hatch eggs, two equal creatures become the next one, and enough steps win.
///
/// merge_game_controller.cpp: the play and the tutorial; merge_ends.cpp: how a level ends, and leaving.
class MergeGameController : public Component {
 public:
  enum class MergeGameModes { Normal, Tutorial, Endless };
  enum class TutorialStates { FirstHatch, FirstMerge, ObstacleSpawned, ObstacleDestroyed, PowerUpSpawned };

  // ---- For its buttons ----
  void RestartLevel();
  void OnHomeButtonClick();
  void ReturnToRoom();
  void DebugWinLevel();

  void Created() override;
  void FirstFrame() override;
  void LateStep() override;                    // the camera comes nearer while few platforms are there

  TableAsset<MergeGameData> data{"MergeGameData"};
  Template giftboxPrefab{"merge/giftbox"};
  Ref<Camera> gameCamera;
  Ref<PlatformsManager> platformsManager;
  Ref<MergeBackgroundController> backgroundController;
  Ref<MergePowerUpBackgroundEffect> powerUpEffect;
  Ref<MergeProgressBarController> progressBar;
  Ref<MergeTutorialHints> mergeTutorialHints;
  Ref<CoinsBar> coinsBar;
  Ref<UiText> score;                           // of the endless game
  AnimalTypes popupAnimal = AnimalTypes::StrawberryCat;
  Ref<PopupFriends> popupFriends;
  Ref<PopupController> winPopup, losePopup;
  Ref<SimpleAdPopup> watchAdPopup;             // sells the way on

  BOOST_DESCRIBE_CLASS(MergeGameController, (Component),
                       (RestartLevel, OnHomeButtonClick, ReturnToRoom, data, giftboxPrefab, gameCamera, platformsManager, backgroundController,
                        powerUpEffect, progressBar, mergeTutorialHints, coinsBar, score, popupAnimal, popupFriends, winPopup, losePopup, watchAdPopup), (), ())

 private:
  // ---- The play ----
  bool IsTutorialEnabled() const { return currentMode == MergeGameModes::Tutorial; }
  bool IsGameEndless() const { return currentMode == MergeGameModes::Endless; }
  const MergeLevelData& Level() const { return IsGameEndless() ? data->endlessModeData : data->levelsData[size_t(mergeLevel)]; }
  void SetCameraSize();
  void FollowPlatforms(bool atOnce);
  void ShowWayOnWhenIdle();
  void OnGameStateUpdate();
  bool TryEndLevel();
  void UpdateGameState();
  void UpdateTutorialSequence();
  bool UpdateTutorialState();
  MergePlatform* LonelyAnimal(AnimalTypes type) const;
  bool TryAddLostAnimals();
  Vec3 SpawnNewEgg(bool increaseCamHeightOnSpawn);
  MergePlatform* SpawnPlatformWithPowerUp();
  void UpdateCurrentStepsCount(int newAnimalIndex, PowerUpTypes how, bool increaseMergeBonus, const Vec3& place);
  void OnObstacleBreakOrCoinsGain(int coins, const Vec3& place);
  void IncreaseCameraHeight(int collapsingOccupiedPlatforms);

  // ---- The end ----
  void SpawnGiftBox();
  void SetLevelAsComplete();
  void GiveClothReward();
  void ShowEndGamePopup(bool hasWon);
  RewardData GetRewardData();
  int GetAndSaveHighscore();
  void LoseLevel();
  void ContinueLevel();
  void TrackProgress(const char* action) const;
  void Leave(Scenes scene);

  TableAsset<RewardsData> rewardsData{"RewardsData"};
  std::unique_ptr<MergeRules> rules;
  MergeGameModes currentMode = MergeGameModes::Normal;
  TutorialStates tutorialState = TutorialStates::FirstHatch;
  int mergeLevel = 0;                          // being played
  AnimalTypes neededToWin = AnimalTypes::None; // whose birth wins
  float currentStepsCount = 0;
  float widestView = 0;                        // the camera's size when the board is full
  int mergeBonusCount = 0;                     // merges since the last egg or power-up
  int cameraHeight = 0;                        // rises so far
  int collectedCoins = 0;
  bool hasGameEnded = false;
  const MergePlatform* giftPlatform = nullptr; // on which the gift lands; null until then
  bool hasContinued = false;                   // an egg that comes now comes without a rise
  std::vector<int> lostAnimals;                // who fell, by merge level
  float idleTime = 0;                          // seconds since the last touch
  float hintAfter = 4.5f;                      // of these, until the next step is shown; more each time
  bool isHelped = false;                       // sees what can be done
  const MergePlatform* helpedFor = nullptr;    // whose friend is about to fall
  double startTime = 0, screenTime = 0;        // real time, and game time, which stands still while the game is put aside
};
