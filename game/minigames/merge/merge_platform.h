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
  bool IsAway() const { return motion == Motion::Away; }
  bool IsSteady() const { return motion == Motion::FlyingIn || motion == Motion::Standing; }
  bool IsAboutToCollapse() const { return Position().y <= -3; }
  bool IsCollapsing() const { return motion == Motion::Shaking || motion == Motion::Falling; }
  bool IsFalling() const { return motion == Motion::Falling; }
  void StartCollapse();                        // with a creature it shakes for a while
  void StopCollapsing();
  void DestroyPlatform(bool updateGameState);  // it falls now
  bool HasFreeSpaceAround() const;
  std::vector<MergePlatform*> neighbours;      // above and below it

  // ---- What is on it ----
  PlatformState State() const { return state; }
  bool HasEmptySpot() const { return state == PlatformState::Empty && !IsCollapsing() && !IsAboutToCollapse(); }
  /// One that is dropped on it.
  bool TakesAnimal() const { return isColliderEnabled && IsSteady() && !IsAnimalSpawned() && state != PlatformState::Blocked; }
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
  void SetColliderEnabled(bool on) { isColliderEnabled = on, UpdateCollider(); }         // off: it takes no creature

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
  /// One that has fallen and still has its creature waits below: the player holds it.
  enum class Motion { Away, FlyingIn, Standing, Shaking, Falling };

  void Enter(Motion next);
  void SetState(PlatformState next) { state = next, UpdateCollider(); }
  void UpdateCollider() { platformCollider->SetEnabled(TakesAnimal()); }
  void OnEggHatch();
  void BreakObstacle();
  bool TryDespawnAnimalOnRelease();
  void FollowAnimal(bool follow);
  void PlayBreakPartsAnimation(float loops);
  void Mend();                                 // it is whole and still again
  void PlayCollapseAnimation(std::function<void()> onFallen);
  void OnPlatformDestroyed();
  void ResetReferences();

  PlatformState state = PlatformState::Empty;
  Motion motion = Motion::Away;
  bool isColliderEnabled = true;
  Vec3 initialPosition, movePosition;
  int breakingPlatformLoops = 0;
  const MergeAnimationsData* animations = nullptr;
  const PlatformColor* color = nullptr;
  std::vector<Vec3> breakingPartsInitPos;
};
