#pragma once
#include <map>
#include <optional>
#include "engine/render/camera.h"
#include "engine/skeleton/skeleton_renderer.h"
#include "game/frame/progress/portal_data.h"
#include "game/frame/progress/rewards_data.h"
#include "game/minigames/jumper/jumper_preset_controller.h"
#include "game/minigames/jumper/platform_grid.h"

class BackgroundChunk;
class BeanStalkController;
class CoinsBar;
class GradientQuad;
class JumperPlatformV2;
class JumperUIController;

/// A level of the jumper: the creature jumps from platform to platform up to the gift.
///
/// jumper_controller_v2.cpp: the climb; jumper_ends.cpp: falls, prizes, leaving. Rows are absolute; the world is lowered by
/// `SHIFT_ROWS` rows whenever the creature has climbed so far, which keeps every coordinate small.
class JumperControllerV2 : public Component {
 public:
  enum class JumperState { GAMEPLAY, WIN, FAILED, GAMEOVER, EXIT, INROCKET };
  static constexpr int SHIFT_ROWS = 10;

  /// -1 left, 1 right. Late in a jump it is kept for the landing.
  void GoInADirection(int direction);
  void OnLeftButtonClick();
  void OnRightButtonClick();
  void DebugEndLevel();                        // takes the gift
  void AddProgress(int rows);                  // up there at once, on a safe platform

  void Created() override;
  void Enabled() override;
  void Disabled() override;
  void FirstFrame() override;
  void FrameStep() override;

  JumperState jumperState = JumperState::GAMEPLAY;

  Ref<JumperUIController> uiController;
  Ref<JumperPresetController> presetController;
  Template starGiftPrefab, portalGiftPlatformPrefab;
  PictureAsset starGiftIcon;
  float gameOverPortalTime = 1.5f;             // seconds from a fall in the portal to the popup
  Ref<Camera> gameCamera;
  Ref<SkeletonRenderer> skelAnim;
  Ref<SceneObject> animal, animalShadow, gridPlatformParent, ground;
  Ref<GradientQuad> skyRenderer;
  std::vector<Ref<BackgroundChunk>> chunks;
  Ref<BeanStalkController> beanStalk;          // may be none
  Ref<CoinsBar> coinsBar;

  BOOST_DESCRIBE_NESTED_ENUM(JumperState, GAMEPLAY, WIN, FAILED, GAMEOVER, EXIT, INROCKET)
  BOOST_DESCRIBE_CLASS(JumperControllerV2, (Component),
                       (uiController, presetController, starGiftPrefab, portalGiftPlatformPrefab, starGiftIcon, gameOverPortalTime, gameCamera, skelAnim,
                        animal, animalShadow, gridPlatformParent, ground, skyRenderer, chunks, beanStalk, coinsBar), (), ())

 private:
  using Platforms = std::map<int, std::vector<Ref<JumperPlatformV2>>>;

  // ---- The climb ----
  const JumperPresetData& Preset() const { return presetController->CurrentPreset(); }
  bool IsPortal() const { return presetController->presetType == JumperPresetTypes::Portal; }
  void ChooseLevel();
  void UpdateAssets();
  float CoinSpawnChance() const {              // of a platform
    return PlatformGrid::CoinSpawnChance(rewardsData->jumperBonusCoinsSpawnFactor, jumperLevel, int(Preset().levelDistances.size()));
  }
  void GenerateRow();
  JumperPlatformV2* Place(const PlatformGrid::Cell& cell, int platformRow, int column);
  float GetXPosInGrid(int column) const { return Preset().platformWidth * float(column - PlatformGrid::MIDDLE); }
  float GetYPosInGrid(int gridRow) const { return Preset().platformSpacing * float(gridRow - SHIFT_ROWS * shifts) + Preset().firstOffset; }
  JumperPlatformV2* PlatformAt(int gridRow, int column) const;
  void RepositionUpdate();
  void StartJump();
  void Jump();
  void TryPlayLandingAnim(float previousHeight);
  void OnJumpEnd();
  void ReadTouches();
  void ShowWayOn();
  void PlaceShadow();
  void FollowCamera();
  float Aside() const;
  void ColorSky();
  void Fall();
  void Play(const char* animation, bool loop, const char* then = nullptr);

  // ---- How it ends ----
  void AddCoin();
  void TakeGift();
  void AddGift();
  void Failed(bool isFalling);
  void ShowGameOverPopup();
  void OnAdFinished(bool success);
  void PartialRestart();
  JumperPlatformV2* FindSafePlatform(int& onRow);
  void ResetToPlatform(JumperPlatformV2* platform, int onRow);
  void GameLost();
  RewardData CreateRewardData();
  void OnLevelRestart();
  void OnLevelExit() { OnDone(); }
  bool OnDone();
  void UpdatePortalGameData();
  void UpdatePortalLevel(bool isWon);
  void LoadScene();

  TableAsset<RewardsData> rewardsData{"RewardsData"};
  TableAsset<PortalData> portalData{"PortalData"};
  std::optional<PlatformGrid> grid;
  Platforms platforms;                         // by row
  int jumperLevel = 0;
  static constexpr int LONG_LEVEL = 270;       // the row of the gift once all toys are won
  int levelTopRow = 0;                         // of the gift; 0: none
  int row = 0, column = PlatformGrid::MIDDLE;  // of the creature, or to where it jumps; the row is the score
  int shifts = 0;                              // by which the world was lowered

  bool isJumping = false;
  float jumpTimer = 0;                         // 0..1
  Vec3 jumpStart, jumpEnd;
  int queuedInput = 0;
  float restTime = 0;                          // seconds that it has stood
  bool landingFromJump = false;
  bool fell = false;
  float velocityFall = 0;
  Ref<JumperPlatformV2> currentPlatform;
  float jumperY = 0;                           // the height that the camera follows
  float cameraVelocity = 0, sideVelocity = 0;

  int CoinsCollected = 0;
  bool isGiftCollected = false;
  bool retry = false;
  double startTime = 0;
};
