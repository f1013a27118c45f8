#pragma once
#include "game/minigames/merge/merge_animal.h"

/// A cloud of the merge game, with one thing on it at most. It flies in from below, sinks row by row, and in the end shakes,
/// breaks up and falls with what it carries; then it waits, hidden, until the board needs it again.
///
/// Its collider is on only while a creature may be dropped on it.
class MergePlatform : public Component {
 public:
  enum class PlatformState { Empty, EggSpawned, AnimalSpawned, Destroyed, Blocked, CoinSpawned, PoweredUp };
  static constexpr float MIN_PLATFORM_POSITION = -3.5f, PLATFORM_SPAWN_Y_POS_BOUNDS = 1.5f;

  void Init(const MergeAnimationsData* animations, int breakingPlatformLoops);

  // ---- Where it is ----
  /// Flies in. A height of -3.5 or less stands for its own.
  void Spawn(PlatformState startState, float yPosition);
  void MovePositionY(float by, float seconds);
  const Vec3& MovePosition() const { return movePosition; }  // where it is, or will be after its way
  bool IsShown() const { return Object()->IsActive(); }
  bool IsAboutToCollapse() const { return Position().y <= -3; }
  bool IsCollapsing() const { return isCollapsing; }
  bool HasFallen() const { return movePosition.y <= MergeAnimal::OUT_OF_VIEW; }            // or is falling
  void StartCollapse();                        // with a creature it shakes for a while
  void StopCollapsing();
  void DestroyPlatform(bool updateGameState);  // it falls now
  bool HasFreeSpaceAround() const;
  std::vector<MergePlatform*> neighbours;      // above and below it

  // ---- What is on it ----
  PlatformState State() const { return state; }
  bool HasEmptySpot() const { return state == PlatformState::Empty && !isCollapsing && !IsAboutToCollapse(); }
  bool TakesAnimal() const { return platformCollider->IsEnabled(); }     // one that is dropped on it
  bool HasEgg() const { return state == PlatformState::EggSpawned; }
  bool HasAdultAnimal() const { return state == PlatformState::AnimalSpawned; }
  bool IsAnimalSpawned() const { return HasEgg() || HasAdultAnimal(); }
  MergeAnimal* Animal() const { return animal.Get(); }

  void SpawnNewEgg(AnimalTypes type, int level);
  void SpawnAnimal(AnimalTypes type, int level);
  void SpawnAnimalWithEntranceAnimation(AnimalTypes type, int level);
  void DespawnAnimal();                        // it has moved or merged away
  void MoveAnimalToInitialPosition(const Vec3& start, std::function<void()> onLanded);
  void PlayPowerUpUseAnimation();
  void TakeCoin();
  void HideCoin();
  void HideObstacle();
  void SpawnGift(const Template& gift, std::function<void()> onOpened);
  void PlayParticles();
  void SetColor(const PlatformColor& color);
  void FadeInShadow(float share);              // on the wall behind it; 0: there is none
  const PlatformColor* Color() const { return color; }
  void SetColliderEnabled(bool on);

  // ---- For the board ----
  Event<> OnStateChange;
  Event<MergePlatform*, MergePlatform*> OnPlatformSwap;
  Event<MergeAnimal*, bool> OnShowHint;
  Event<int, const Vec3&> OnCoinsCollect;
  Event<MergePlatform*, MergeAnimal*> OnAnimalMerge;
  Event<int, const Vec3&> OnAnimalSpawnFromEgg;
  Event<MergePlatform*> OnMoveAnimalToPowerUp;

  Ref<MergeEgg> egg;
  Ref<MergeAnimal> animal;
  Ref<MergeObstacle> obstacle;
  Ref<MergeCoin> coin;
  Ref<MergePowerUp> powerUp;
  Ref<SceneObject> partsParent, pivot, animalParent, cloud, winnerCloud;
  Ref<SpriteRenderer> platformStarRenderer, shadowRenderer;
  Ref<ParticleSystem> trailParticles;
  Template cloudParticles, mergeParticles;
  Ref<Collider2D> platformCollider;
  float initialYPosition = -2;                 // its height where no neighbour decides it

  BOOST_DESCRIBE_CLASS(MergePlatform, (Component),
                       (egg, animal, obstacle, coin, powerUp, partsParent, pivot, animalParent, cloud, winnerCloud, platformStarRenderer, shadowRenderer, trailParticles,
                        cloudParticles, mergeParticles, platformCollider, initialYPosition), (), ())

 private:
  void OnEggHatch();
  void BreakObstacle();
  void Free();                                 // nothing is on it any more
  bool TryDespawnAnimalOnRelease();
  void FollowAnimal(bool follow);
  void UpdateCollider() { platformCollider->SetEnabled(!isCollapsing && isColliderEnabled); }
  void PlayBreakPartsAnimation(float loops);
  void HideParts();
  void PlayCollapseAnimation(std::function<void()> onFallen);
  void OnPlatformDestroyed();
  void ResetReferences();

  PlatformState state = PlatformState::Empty;
  bool isCollapsing = false, isMoving = false, isColliderEnabled = true;
  bool isAnimalDraggedAfterCollapse = false;   // the platform fell while the player held its creature
  Vec3 initialPosition, movePosition;
  int breakingPlatformLoops = 0;
  int fall = 0;                                // the tween
  const MergeAnimationsData* animations = nullptr;
  const PlatformColor* color = nullptr;
  std::vector<Vec3> breakingPartsInitPos;
};
