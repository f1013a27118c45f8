#pragma once
#include <functional>
#include "game/minigames/merge/merge_background_controller.h"
#include "game/minigames/merge/merge_platform.h"

/// What raised a creature: a step of its own, or a power-up.
enum class PowerUpTypes { None, Basic };

/// An arrow from the creature in the player's hand to its equal.
class MergeHint : public Component {
 public:
  void ShowMergeHint(SceneObject* draggedAnimal, SceneObject* target);
  void HideMergeHint();
  void LateStep() override;

  Ref<SpriteRenderer> hintRenderer;

  BOOST_DESCRIBE_CLASS(MergeHint, (Component), (hintRenderer), (), ())

 private:
  Ref<SceneObject> dragged, targetObject;
};

/// The board of the merge game: it brings platforms in from below, lets the others sink, and carries out moves and merges.
/// What this means for the level is up to the MergeGameController.
class PlatformsManager : public Component {
 public:
  using PlatformState = MergePlatform::PlatformState;
  using Predicate = std::function<bool(const MergePlatform&)>;

  void Init(const MergeGameData* gameData, AnimalTypes neededToWin, bool isEndless, int collapsingPlatformLoops);

  // ---- Platforms ----
  /// The first one that fits, preferably with room above and below. A hidden one flies in, with what the state says on it; all
  /// others sink a row before, when asked.
  MergePlatform* FindOrSpawnNewPlatform(const Predicate& fits, bool increaseCamHeight, PlatformState state);
  MergePlatform* SpawnFirstPlatform();         // already there, with the first egg
  void SpawnEggOnEmptyPlatform(MergePlatform* platform, int level);
  void SpawnAnimalOnEmptyPlatform(MergePlatform* platform, int level);
  MergePlatform* SpawnPlatformWithObstacle();
  void StopCollapsingPlatforms();
  void SetEmptyPlatformsColliderEnabled(bool isEnabled);
  void ClearBlockedPlatforms();
  /// Few eggs in a row may come on a platform that is there already.
  bool IsAbleToAppearOnActivePlatform() const { return staticBackgroundCounter < 2; }

  // ---- What is on the board ----
  const std::vector<MergePlatform*>& All() const { return pool; }
  MergePlatform* FindShown(const Predicate& fits) const;       // null when there is none
  /// What has to be seen: all platforms, and who stands on them.
  Rect Area() const;
  std::vector<MergePlatform*> platformsWithAnimals;      // also with eggs, in the order in which they got them
  std::pair<int, int> LowestAndHighestLevel() const;     // eggs count as the first creature; -1: there is nobody
  bool IsEggOrPowerUpSpawned() const;          // something waits for the player, or is about to fall
  /// Marks two equal creatures.
  bool TryShowMergeHints();
  const std::vector<Ref<MergeAnimal>>& AnimalsWithHint() const { return animalsWithHint; }

  Event<> OnGameStateUpdate;
  Event<int, const Vec3&> OnCoinsCollect;
  Event<int, PowerUpTypes, bool, const Vec3&> OnMergeLevelIncrease;      // who it is now, how, by a merge, where
  Event<int> OnCameraHeightIncrease;           // platforms with creatures that begin to fall

  std::vector<Ref<MergePlatform>> mergePlatforms;        // the first one is there at the start
  std::vector<PlatformColor> platformColors;   // from the start up
  Template platformPrefab{"merge/platform"};
  Ref<MergeHint> mergeHint;
  Ref<MergeBackgroundController> background;
  TableAsset<MergeAnimationsData> mergeAnimationData;

  BOOST_DESCRIBE_CLASS(PlatformsManager, (Component), (mergePlatforms, platformColors, platformPrefab, mergeHint, background, mergeAnimationData), (), ())

 private:
  void Adopt(MergePlatform* platform);
  void SetNeighbours();
  MergePlatform* CreatePlatform();
  void SpawnPlatformWithCoinOrRock();
  int ReducePlatformsHeight();
  float SpawnHeight(const MergePlatform& platform) const;
  void SetColor(MergePlatform* platform) const;
  void UpdateShadows() const;
  int GetEmptyPlatformsCount() const;
  void MergeAnimals(MergePlatform* from, MergeAnimal* merged);
  void ChangeAnimalPosition(MergePlatform* from, MergePlatform* to);
  void MoveAnimalToPowerUp(MergePlatform* platform);
  int IncreaseMaxLevel(int level) const;
  void Leave(MergePlatform* platform) { std::erase(platformsWithAnimals, platform); }
  void PlayAnimalAnimation(MergePlatform* platform, bool hasLeveledUp);
  void ShowArrowHint(MergeAnimal* dragged, bool isEnabled);
  void UpdatePlatformsState();

  const MergeGameData* data = nullptr;
  AnimalTypes neededToWin = AnimalTypes::None;
  bool isGameEndless = false, isPowerUpAnimInProgress = false;
  int collapsingPlatformLoops = 0;
  int cameraHeight = 0;                        // rises so far
  int staticBackgroundCounter = 0;             // times in a row that a platform was used that was there already
  std::vector<MergePlatform*> pool, spawnedPlatforms;    // all, for as long as the scene; those that stand
  std::vector<Ref<MergeAnimal>> animalsWithHint;
};
