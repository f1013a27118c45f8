/*
 * Runs one platform through its life: it flies in, stands and sinks, shakes, falls, and is hidden
 * again for another turn. Two values steer this, motion for where it is on that way and state for
 * what it carries; Enter and SetState change them and set the collider anew. Init has to come
 * first, since it records the rest positions and listens to the egg, coin, obstacle and power-up.
 * Taps and drags arrive through those listeners and through the creature, and go on to the board
 * as events of the platform. ResetReferences ends a fall and makes the platform free.
 */
#include "game/minigames/merge/merge_platform.h"
#include "engine/scene/authored.h"
#include "game/frame/audio/interaction_sounds.h"
#include "game/frame/audio/minigame_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/util/extensions.h"
#include "game/minigames/merge/merge_game_sounds.h"
#include "game/minigames/merge/merge_giftbox.h"

namespace {
constexpr float FLY_IN_FROM = -14, FLY_IN_TIME = 1;
constexpr float SHADOW = 0.3f;                 // opacity
constexpr float PLATFORM_SHAKE_IMPACT = 0.34f, SHAKE_TIME = 0.5f;
constexpr int MIN_BREAK_LOOP_COUNT_WITH_ANIMAL = 3;
constexpr float PARTS_FALL = -9, FALL_TIME = 1.3f;
constexpr float PART_DELAY = 0.3f;             // seconds between pieces, for each shake
constexpr float SUDDEN = 0.4f;                 // stands for the shakes where it falls at once
constexpr float STAR_ON_LANDING = 1.05f;       // its size when the gift lands
}  // namespace

void MergePlatform::Init(const MergeAnimationsData* data, int loops) {
  animations = data;
  breakingPlatformLoops = loops;
  initialPosition = Position();
  movePosition = {initialPosition.x, initialYPosition, initialPosition.z};
  if (Object()->IsActive()) motion = Motion::Standing;   // the first one
  // Mend puts the pieces back by index, so the children of partsParent must keep this order and
  // number.
  for (SceneObject* part : partsParent->Children()) breakingPartsInitPos.push_back(part->LocalPosition());
  egg->OnHatch.Add(this, &MergePlatform::OnEggHatch);
  coin->OnCoinTap.Add(this, &MergePlatform::TakeCoin);
  obstacle->OnObstacleBreak.Add(this, &MergePlatform::BreakObstacle);
  powerUp->OnPowerUpTap.Add(this, [this] { OnMoveAnimalToPowerUp.Raise(this); });
}

void MergePlatform::SetColor(const PlatformColor& newColor) {
  // Keeps the address, not a copy, so the colour must live as long as the platform uses it.
  color = &newColor;
  platformStarRenderer->sprite = newColor.platformSprite;
  obstacle->SetColor(newColor.obstacleSprite, newColor.particlesGradient);
  for (SceneObject* piece : partsParent->Children()) piece->Find<SpriteRenderer>()->color = newColor.particleColor;
  obstacle->maxTapCount = newColor.tapCount;
}

void MergePlatform::FadeInShadow(float share) {
  if (shadowRenderer->color.a != share * SHADOW) Tweens::Fade(shadowRenderer->Object(), share * SHADOW, 1);
}

bool MergePlatform::HasFreeSpaceAround() const {
  // Neighbours that are hidden, shaking or falling don't count; two steady ones leave no space.
  return std::ranges::count_if(neighbours, &MergePlatform::IsSteady) < 2;
}

// ---- Its way ----

void MergePlatform::Enter(Motion next) {
  // The collider is worked out last, because TakesAnimal reads the new motion.
  motion = next;
  Object()->SetActive(!IsAway());
  UpdateCollider();
}

void MergePlatform::Spawn(PlatformState startState, float y) {
  Enter(Motion::FlyingIn);
  SetState(startState);
  // A height of -4 becomes initialYPosition, and 2 is cut to 1.5. From here on movePosition holds
  // the goal, so the board can plan with it while the platform is still far below.
  if (y <= MIN_PLATFORM_POSITION) y = initialYPosition;
  movePosition = {initialPosition.x, std::min(y, PLATFORM_SPAWN_Y_POS_BOUNDS), initialPosition.z};
  SetPosition({initialPosition.x * 1.25f, FLY_IN_FROM, initialPosition.z});
  trailParticles->Play();
  Tweens::Move(Object(), movePosition, FLY_IN_TIME).SetEase(Ease::OutQuart).OnComplete([this] {
    // A collapse may begin during the flight, and it shakes the pivot without stopping this tween.
    // The check keeps the landing from turning Shaking back into Standing.
    if (motion == Motion::FlyingIn) Enter(Motion::Standing);
    trailParticles->Stop();
  });
  if (startState == PlatformState::Blocked) {
    obstacle->Spawn();
  } else if (startState == PlatformState::PoweredUp) {
    powerUp->Spawn();
    SoundController::Play(MergeGameSounds::PowerUpAppear, {.volume = 0.7f, .pitch = 1});
  } else if (startState == PlatformState::CoinSpawned) {
    coin->Object()->SetActive(true);
  }
  SoundController::PlaySpatialOnce(MergeGameSounds::PlatformFlyIn, {.volume = 0.8f, .x = initialPosition.x});
}

void MergePlatform::MovePositionY(float by, float seconds) {
  // In flight the goal stays as it is. For a standing platform the goal changes at once and the
  // tween follows: from 0.5 by -1, MovePosition gives -0.5 right away.
  if (motion != Motion::Standing) return;
  movePosition = {initialPosition.x, movePosition.y + by, initialPosition.z};
  Tweens::MoveY(Object(), movePosition.y, seconds);
}

// ---- What is on it ----

void MergePlatform::SpawnNewEgg(AnimalTypes type, int level) {
  SetState(PlatformState::EggSpawned);
  egg->Spawn(type, level);
  PlayParticles();
}

void MergePlatform::OnEggHatch() {
  const int level = egg->MergeLevel;
  // The creature is put in place before the events go out, as listeners get its position and find
  // the platform in AnimalSpawned.
  SpawnAnimalWithEntranceAnimation(egg->AnimalType, level);
  egg->Object()->SetActive(false);
  OnAnimalSpawnFromEgg.Raise(level, animal->Position());
  OnStateChange.Raise();
}

void MergePlatform::SpawnAnimal(AnimalTypes type, int level) {
  SetState(PlatformState::AnimalSpawned);
  animal->Spawn(type, level);
  FollowAnimal(true);
}

void MergePlatform::SpawnAnimalWithEntranceAnimation(AnimalTypes type, int level) {
  SpawnAnimal(type, level);
  animal->SpringUp();
  animal->PlayMovementAnimation(GetRandomItemFromList(animations->entranceAnimations));
  PlayParticles();
}

void MergePlatform::FollowAnimal(bool follow) {
  // Clearing first keeps one listener for each event, however often a creature is spawned here.
  // OnAnimalRelease is a plain function because its result matters: it tells whether the platform
  // has dealt with the release.
  animal->OnAnimalMerge.Clear();
  animal->OnPlatformSlotChange.Clear();
  animal->OnShowHint.Clear();
  animal->OnAnimalRelease = nullptr;
  if (!follow) return;
  animal->OnAnimalMerge.Add(this, [this](MergeAnimal* other) { OnAnimalMerge.Raise(this, other); });
  animal->OnPlatformSlotChange.Add(this, [this](MergePlatform* other) { OnPlatformSwap.Raise(this, other); });
  animal->OnShowHint.Add(this, [this](MergeAnimal* one, bool shown) { OnShowHint.Raise(one, shown); });
  animal->OnAnimalRelease = [this] { return TryDespawnAnimalOnRelease(); };
}

void MergePlatform::DespawnAnimal() {
  FollowAnimal(false);
  Tweens::Cancel(animal->Object());
  animal->Object()->SetActive(false);
  animal->Reset();
  SetState(PlatformState::Empty);
  // A collapsing platform that loses its creature has nothing left to wait for. If it already
  // rests below, it is reset at once. If it still shakes or falls, it falls from where it is, with
  // ResetReferences at the end and no word to the game.
  if (!IsCollapsing()) return;
  if (IsFalling() && !Tweens::IsRunning(Object())) return ResetReferences();             // it waits below
  DestroyPlatform(false);
  PlayBreakPartsAnimation(SUDDEN);
}

void MergePlatform::TakeCoin() {
  if (state != PlatformState::CoinSpawned) return;
  OnCoinsCollect.Raise(1, coin->Position());
  HideCoin();
}

void MergePlatform::HideCoin() {
  coin->Object()->SetActive(false);
  SetState(PlatformState::Empty);
}

void MergePlatform::BreakObstacle() {
  if (state != PlatformState::Blocked) return;
  SetState(PlatformState::Empty);
  OnCoinsCollect.Raise(2, obstacle->Position());
}

void MergePlatform::HideObstacle() {
  obstacle->Object()->SetActive(false);
  SetState(PlatformState::Empty);
}

void MergePlatform::MoveAnimalToInitialPosition(const Vec3& start, std::function<void()> onLanded) {
  // Marked before the jump; MoveAnimalToPowerUp calls PlayPowerUpUseAnimation, which marks it too,
  // no sooner than on landing.
  powerUp->IsPowerUpUsed = true;
  animal->JumpToInitialPosition(start, std::move(onLanded));
}

void MergePlatform::PlayPowerUpUseAnimation() {
  powerUp->IsPowerUpUsed = true;
  powerUp->PlayUseAnimation();
  PlayParticles();
  SoundController::Play(MergeGameSounds::PowerUpUse, {.volume = 0.6f, .pitch = 1});
}

void MergePlatform::PlayParticles() { mergeParticles.Instantiate(nullptr, animalParent->Position()); }

void MergePlatform::SpawnGift(const Template& gift, std::function<void()> onOpened) {
  // Read before SetState, which overwrites EggSpawned. Blocked then turns the collider off, so no
  // creature can be dropped under the box.
  const bool isEgg = HasEgg();
  SetState(PlatformState::Blocked);
  powerUp->ResetReferences();                  // its light would outshine the box
  winnerCloud->SetActive(true);
  winnerCloud->Find<SpriteRenderer>()->color.a = 0;
  Tweens::Fade(winnerCloud.Get(), 1, 1);
  if (isEgg) egg->Object()->SetActive(false);
  else animal->PlayWinAnimation(winnerCloud.Get(), GetRandomItemFromList(animations->mergeAnimations));
  if (auto* box = gift.Instantiate<MergeGiftbox>(animalParent.Get())) box->Spawn(std::move(onOpened), animations->fallAnimation);
  Tweens::Delay(Object(), 1.58f, [this] {
    Tweens::Scale(platformStarRenderer->Object(), STAR_ON_LANDING, 0.6f).SetEase(Ease::OutBounce).SetThereAndBack(2);
    PlayParticles();
    SoundController::PlayInteractionSound(InteractionSounds::BoxOpen, {.volume = 0.6f});
  });
}

// ---- Its end ----

void MergePlatform::StartCollapse() {
  if (IsCollapsing()) return;
  int loops = 1;
  if (HasAdultAnimal()) {
    animal->SetDraggable(true);
    animal->PlaySadAnimation();
    animal->ShowDanger(true);
    SoundController::PlaySpatialOnce(MergeGameSounds::InDanger, {.volume = 0.8f, .x = Position().x, .pitch = 1});
    // With 0 or less it shakes without a set end, until the creature leaves or the collapse is
    // stopped. Otherwise there are at least three shakes: 1 becomes 3, and 5 stays 5.
    loops = breakingPlatformLoops <= 0 ? -1 : std::max(breakingPlatformLoops, MIN_BREAK_LOOP_COUNT_WITH_ANIMAL);
  }
  Enter(Motion::Shaking);
  // One shake is a way down and a way back, so three shakes make six passes. HasAdultAnimal is
  // asked when the shaking ends, so an egg that hatches meanwhile counts as a creature.
  Tweens::MoveLocalY(pivot.Get(), -PLATFORM_SHAKE_IMPACT, SHAKE_TIME).SetEase(Ease::OutBounce).SetThereAndBack(loops < 0 ? -1 : loops * 2)
      .OnComplete([this] { DestroyPlatform(HasAdultAnimal()); });
  if (loops > 0) PlayBreakPartsAnimation(float(loops));
}

// Drops the pieces one after another, loops * 0.3 seconds apart: three shakes give starts at 0,
// 0.9 and 1.8 seconds, SUDDEN gives 0, 0.12 and 0.24. Each piece's tween is cancelled first, since
// DespawnAnimal can call this while a slower break is under way.
void MergePlatform::PlayBreakPartsAnimation(float loops) {
  partsParent->SetActive(true);
  cloud->SetActive(false);
  float delay = 0;
  for (SceneObject* part : partsParent->Children()) {
    Tweens::Cancel(part);
    Tweens::MoveLocalY(part, PARTS_FALL, 1).SetEase(Ease::InQuad).SetDelay(delay).OnStart([this, part] {
      cloudParticles.Instantiate(nullptr, part->Position());
      SoundController::PlayMinigameSpatialSoundOnce(MinigameSounds::GroundBreak, {.volume = 0.75f, .x = Position().x});
    });
    delay += loops * PART_DELAY;
  }
}

void MergePlatform::Mend() {
  // Tweens go before anything is put back, or a running one would carry it off again. The shake
  // must go too, as its end calls DestroyPlatform.
  Tweens::Cancel(Object());
  Tweens::Cancel(pivot.Get());
  pivot->SetLocalPosition({});
  const std::vector<SceneObject*>& parts = partsParent->Children();
  for (size_t i = 0; i < parts.size(); ++i) {
    Tweens::Cancel(parts[i]);
    parts[i]->SetLocalPosition(breakingPartsInitPos[i]);
  }
  partsParent->SetActive(false);
  cloud->SetActive(true);
}

void MergePlatform::DestroyPlatform(bool updateGameState) {
  // Destroyed means that the last fall is under way already; a second call would start it again.
  if (state == PlatformState::Destroyed) return;
  Tweens::Cancel(Object());
  Tweens::Cancel(pivot.Get());
  // A creature in the player's hand moves up to the platform's parent, so it doesn't fall along.
  // The state stays AnimalSpawned and nothing follows the fall: the platform waits until
  // DespawnAnimal or TryDespawnAnimalOnRelease ends it.
  if (HasAdultAnimal() && animal->IsBeingDragged() && updateGameState) {
    animal->Object()->SetParent(Object()->Parent());
    return PlayCollapseAnimation([] {});
  }
  if (HasAdultAnimal()) {
    FollowAnimal(false);
    animal->CollapseWithPlatform(animations->fallAnimation, IsFalling(), nullptr);       // already: it hangs in the air
  }
  SetState(PlatformState::Destroyed);
  PlayCollapseAnimation([this, updateGameState] { updateGameState ? OnPlatformDestroyed() : ResetReferences(); });
}

void MergePlatform::PlayCollapseAnimation(std::function<void()> onFallen) {
  Enter(Motion::Falling);
  cloudParticles.Instantiate(nullptr, Position());
  // MovePosition now gives a place out of view, which code that measures the board has to allow
  // for, as PlatformsManager::Area does.
  movePosition.y = MergeAnimal::OUT_OF_VIEW;
  Tweens::MoveY(Object(), movePosition.y, FALL_TIME).SetEase(Ease::InQuad).OnComplete(std::move(onFallen));
}

/// Let go over nothing while its platform is gone: it falls too.
bool MergePlatform::TryDespawnAnimalOnRelease() {
  // False leaves the release to the creature. Otherwise the creature falls by itself, and the end
  // of its fall, not the platform's, leads to OnPlatformDestroyed.
  if (!IsFalling()) return false;
  FollowAnimal(false);
  SetState(PlatformState::Destroyed);
  animal->CollapseWithPlatform(animations->fallAnimation, true, [this] { OnPlatformDestroyed(); });
  return true;
}

void MergePlatform::OnPlatformDestroyed() {
  // Raised while the state is still Destroyed; ResetReferences makes it Empty, and listeners could
  // no longer tell.
  OnStateChange.Raise();                       // the game finds who fell
  ResetReferences();
}

void MergePlatform::ResetReferences() {
  // Mend goes first, because a tween still running on the platform would undo SetPosition. The
  // creature is hung back under animalParent, as DestroyPlatform may have moved it out. Enter
  // comes last and makes the platform free for Spawn.
  Mend();
  Tweens::Cancel(animal->Object());
  animal->Object()->SetParent(animalParent.Get());
  animal->Object()->SetLocalPosition({});
  for (PlatformAnimalBase* one : {static_cast<PlatformAnimalBase*>(egg.Get()), static_cast<PlatformAnimalBase*>(animal.Get())}) {
    one->Reset();
    one->Object()->SetActive(false);
  }
  obstacle->Object()->SetActive(false);
  coin->Object()->SetActive(false);
  powerUp->ResetReferences();
  SetPosition(initialPosition);
  SetState(PlatformState::Empty);
  Enter(Motion::Away);
}

void MergePlatform::StopCollapsing() {
  // An empty platform goes on to its fall, and so does one that is falling already; an egg is
  // enough to save a shaking one.
  if (motion != Motion::Shaking || !IsAnimalSpawned()) return;
  animal->ShowDanger(false);
  Mend();
  Enter(Motion::Standing);
}

REGISTER_COMPONENT(MergePlatform)
