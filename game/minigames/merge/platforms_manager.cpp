/*
 * Runs the board of the merge game: it picks or makes platforms, sinks them row by row, and
 * carries out merges, moves and power-ups. The pool holds every platform for good,
 * spawnedPlatforms those that have come in and not yet been dropped by the sinking, and
 * platformsWithAnimals those with an egg or creature, in order of arrival. Init must run before
 * anything else, as it fills the pool and hooks up the events. A platform's event leads to a
 * handler here, which changes both platforms and lists and ends in UpdatePlatformsState, so that
 * the game looks at the board again. MergeHint draws the arrow from a dragged creature to its
 * match.
 */
#include "game/minigames/merge/platforms_manager.h"
#include "engine/base/extent.h"
#include "engine/base/find.h"
#include "engine/base/random.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/util/extensions.h"
#include "game/minigames/merge/merge_game_sounds.h"

namespace {
constexpr float PLATFORM_HEIGHT_REDUCTION = 1, PLATFORM_SPAWN_Y_POS_OFFSET = 2.5f, PLATFORM_COLLAPSE_THRESHOLD = -5;
constexpr float PLATFORM_SPAWN_X_POS_MIN = -7.6f, PLATFORM_SPAWN_X_POS_MAX = 8.8f, MAX_DISTANCE_BETWEEN_NEIGHBOURS = 1.5f;
constexpr float RANDOM_SPAWN_OBSTACLE = 0.45f;
constexpr float ASIDE = 10;                    // depth of platforms on which nothing may be dropped
constexpr float MIN_DISTANCE = 4.5f, FULL_DISTANCE = 30;     // squares: from where the arrow is seen, and seen wholly
constexpr float ARROW_ROTATION_SPEED = 20;
constexpr float ASIDE_OF_PLATFORM = 1.6f, ABOVE_PLATFORM = 3.4f, BELOW_PLATFORM = 1.2f;    // with a creature and its hint
}  // namespace

// ---- The arrow ----

void MergeHint::ShowMergeHint(SceneObject* draggedAnimal, SceneObject* target) {
  dragged = draggedAnimal;
  targetObject = target;
  Object()->SetActive(true);
}

void MergeHint::HideMergeHint() {
  dragged = targetObject = nullptr;
  Object()->SetActive(false);
}

void MergeHint::LateStep() {
  if (!dragged || !targetObject) return;
  const Vec3 from = dragged->Position(), apart = targetObject->Position() - from;
  const float square = apart.x * apart.x + apart.y * apart.y;
  // Squares are compared, which saves a root: the arrow is hidden closer than about 2.1 units,
  // half seen at a square of 15, and full from 30 on.
  hintRenderer->color.a = square < MIN_DISTANCE ? 0 : Clamp01(square / FULL_DISTANCE);
  // A quarter of the way to the target and a little higher, so the arrow stays near the dragged
  // creature.
  SetPosition({from.x + apart.x / 4, from.y + apart.y / 4 + 0.9f, from.z + 0.1f});
  // The remainder gives the shorter way round, from -180 to 180: from 170 to -170 degrees the
  // arrow turns by 20, not by -340. Clamp01 below keeps a frame longer than 0.05 seconds from
  // turning it too far.
  const float turn = std::remainder(std::atan2(apart.y, apart.x) * RAD_TO_DEG - Object()->Angle(), 360.0f);
  Object()->SetAngle(Object()->Angle() + turn * Clamp01(Clock::DeltaTime() * ARROW_ROTATION_SPEED));
}

// ---- Platforms ----

void PlatformsManager::Init(const MergeGameData* gameData, AnimalTypes target, bool isEndless, int loops) {
  // The fields are set before Adopt, which hands collapsingPlatformLoops on to each platform.
  // Neighbours wait until the pool is full.
  data = gameData;
  neededToWin = target;
  isGameEndless = isEndless;
  collapsingPlatformLoops = loops;
  for (const Ref<MergePlatform>& platform : mergePlatforms) Adopt(platform.Get());
  SetNeighbours();
}

void PlatformsManager::Adopt(MergePlatform* platform) {
  pool.push_back(platform);
  platform->Init(&*mergeAnimationData, collapsingPlatformLoops);
  SetColor(platform);
  platform->OnStateChange.Add(this, &PlatformsManager::UpdatePlatformsState);
  platform->OnAnimalMerge.Add(this, &PlatformsManager::MergeAnimals);
  platform->OnPlatformSwap.Add(this, &PlatformsManager::ChangeAnimalPosition);
  platform->OnShowHint.Add(this, &PlatformsManager::ShowArrowHint);
  platform->OnMoveAnimalToPowerUp.Add(this, &PlatformsManager::MoveAnimalToPowerUp);
  platform->OnCoinsCollect.Add(this, [this](int coins, const Vec3& at) { OnCoinsCollect.Raise(coins, at); });
  // A hatch is reported like a merge, as a creature of a new level, with false to tell that it was
  // none.
  platform->OnAnimalSpawnFromEgg.Add(this, [this](int level, const Vec3& at) { OnMergeLevelIncrease.Raise(level, PowerUpTypes::None, false, at); });
}

// Neighbours share a column: only x is compared, whatever their heights. The lists are built anew
// for the whole pool, so a new platform also appears in those of the others.
void PlatformsManager::SetNeighbours() {
  for (MergePlatform* one : pool) {
    one->neighbours.clear();
    for (MergePlatform* other : pool)
      if (other != one && std::abs(other->Position().x - one->Position().x) <= MAX_DISTANCE_BETWEEN_NEIGHBOURS) one->neighbours.push_back(other);
  }
}

MergePlatform* PlatformsManager::FindOrSpawnNewPlatform(const Predicate& fits, bool increaseCamHeight, PlatformState state) {
  MergePlatform* chosen = nullptr;
  // The first fitting platform with free space around it wins. If all that fit are crowded, the
  // first of them is taken, and if none fits, a new one is made.
  for (MergePlatform* one : pool) {
    if (!fits(*one)) continue;
    if (!chosen) chosen = one;
    if (!one->HasFreeSpaceAround()) continue;
    chosen = one;
    break;
  }
  if (!chosen) chosen = CreatePlatform();

  int falling = 0;
  if (chosen->IsAway()) {
    if (increaseCamHeight) {
      staticBackgroundCounter = 0;
      ++cameraHeight;
      // Sinking comes before SpawnHeight, which has to see the new rows, and raising cameraHeight
      // comes before SetColor, which chooses by it.
      falling = ReducePlatformsHeight();
      OnCameraHeightIncrease.Raise(falling);
    }
    // The state given here is used by a hidden platform; one that is already on the board keeps
    // what it has.
    chosen->Spawn(state, SpawnHeight(*chosen));
    SetColor(chosen);
    spawnedPlatforms.push_back(chosen);
    UpdateShadows();
  } else {
    ++staticBackgroundCounter;
  }
  // Gives each creature on a collapsing platform a place to go: with three falling and one empty
  // platform, two more are sent. These calls don't raise the camera, so falling is 0 in them and
  // they go no deeper.
  for (int empty = GetEmptyPlatformsCount(); empty < falling; ++empty) SpawnPlatformWithCoinOrRock();
  return chosen;
}

MergePlatform* PlatformsManager::CreatePlatform() {
  // Looks for the spawned platform with the fewest neighbours, the first one on a tie, and puts
  // the new one within 1.5 of it, where a column has room. Without any it starts from the middle.
  const MergePlatform* lonely = nullptr;
  for (const MergePlatform* one : spawnedPlatforms)
    if (!lonely || one->neighbours.size() < lonely->neighbours.size()) lonely = one;
  const float x = (lonely ? lonely->Position().x : 0) + Random::Range(-MAX_DISTANCE_BETWEEN_NEIGHBOURS, MAX_DISTANCE_BETWEEN_NEIGHBOURS);
  auto* made = platformPrefab.Instantiate<MergePlatform>(Object(), {std::clamp(x, PLATFORM_SPAWN_X_POS_MIN, PLATFORM_SPAWN_X_POS_MAX), 0, Position().z});
  // Hidden before Adopt, because Init takes an active platform for a standing one, and
  // FindOrSpawnNewPlatform would then not let it fly in.
  made->Object()->SetActive(false);
  Adopt(made);
  SetNeighbours();
  return made;
}

void PlatformsManager::SpawnPlatformWithCoinOrRock() {
  const bool isObstacle = Random::Value() < RANDOM_SPAWN_OBSTACLE;
  FindOrSpawnNewPlatform(&MergePlatform::IsAway, false, isObstacle ? PlatformState::Blocked : PlatformState::CoinSpawned);
}

/// Everything sinks one row, and what would leave the lowest row begins to fall.
int PlatformsManager::ReducePlatformsHeight() {
  int occupied = 0;
  for (MergePlatform* one : pool) {
    if (!one->IsSteady()) continue;
    // A platform at -3 goes to -4 and stays. One at -4 goes to -5 and begins to collapse as it
    // gets there. One that stands at -5 already sinks no further but shakes again. The move must
    // come before StartCollapse, since MovePositionY ignores a shaking platform.
    if (std::abs(one->MovePosition().y - PLATFORM_COLLAPSE_THRESHOLD) >= 0.5f) one->MovePositionY(-PLATFORM_HEIGHT_REDUCTION, 1);
    if (one->MovePosition().y - PLATFORM_HEIGHT_REDUCTION >= PLATFORM_COLLAPSE_THRESHOLD) continue;
    one->StartCollapse();
    std::erase(spawnedPlatforms, one);
    // Eggs count too; the sum tells the caller how many places are needed.
    occupied += one->IsAnimalSpawned();
  }
  return occupied;
}

/// Above its highest neighbour, or below it where that would be too high.
float PlatformsManager::SpawnHeight(const MergePlatform& platform) const {
  int count = 0;
  float highest = 0;
  for (const MergePlatform* one : platform.neighbours) {
    if (!Contains(spawnedPlatforms, one)) continue;
    // A collapsing neighbour may have a goal out of view, so its usual height stands in for it.
    const float height = one->IsCollapsing() ? one->initialYPosition : one->MovePosition().y;
    // The first height replaces the 0 instead of being compared with it, or 0 would win over
    // heights below it.
    highest = count++ ? std::max(highest, height) : height;
  }
  // Spawn takes this value as a sign to use the platform's own height.
  if (!count) return MergePlatform::MIN_PLATFORM_POSITION;
  const float above = highest + PLATFORM_SPAWN_Y_POS_OFFSET;
  if (above <= MergePlatform::PLATFORM_SPAWN_Y_POS_BOUNDS) return above;
  // With the highest at -2 the new one goes to 0.5. With it at 0, 2.5 would be too high: beside
  // several neighbours it goes to 1.5, beside a single one below it, to -2.5.
  return count > 1 ? MergePlatform::PLATFORM_SPAWN_Y_POS_BOUNDS : highest - PLATFORM_SPAWN_Y_POS_OFFSET;
}

void PlatformsManager::SetColor(MergePlatform* platform) const {
  const PlatformColor* now = nullptr;
  // The last colour whose cameraHeight has been reached wins, so the list has to rise: with 0, 5
  // and 10, height 7 gives the second. The first one serves where none is reached.
  for (const PlatformColor& color : platformColors)
    if (!now || color.cameraHeight <= cameraHeight) now = &color;
  if (now) platform->SetColor(*now);
}

void PlatformsManager::UpdateShadows() const {
  for (MergePlatform* one : spawnedPlatforms) one->FadeInShadow(background->WallBehind(one->MovePosition().y));
}

int PlatformsManager::GetEmptyPlatformsCount() const {
  return int(std::ranges::count_if(spawnedPlatforms, [](const MergePlatform* one) {
    // Platforms with a coin, an obstacle or a power-up count as empty. One that has just been sent
    // on its way is still below -3 and doesn't count yet.
    return !one->IsCollapsing() && !one->IsAboutToCollapse() && !one->IsAnimalSpawned();
  }));
}

MergePlatform* PlatformsManager::SpawnFirstPlatform() {
  // Taken as it stands, without a flight, so the first platform in the pool must be active before
  // Init.
  MergePlatform* first = pool.front();
  SpawnEggOnEmptyPlatform(first, 0);
  spawnedPlatforms.push_back(first);
  UpdateShadows();
  return first;
}

void PlatformsManager::SpawnEggOnEmptyPlatform(MergePlatform* platform, int level) {
  // The level is an index into animalsMergeOrder and must lie within it.
  platform->SpawnNewEgg(data->animalsMergeOrder[size_t(level)], level);
  platformsWithAnimals.push_back(platform);
}

void PlatformsManager::SpawnAnimalOnEmptyPlatform(MergePlatform* platform, int level) {
  platform->SpawnAnimalWithEntranceAnimation(data->animalsMergeOrder[size_t(level)], level);
  platformsWithAnimals.push_back(platform);
}

MergePlatform* PlatformsManager::SpawnPlatformWithObstacle() {
  return FindOrSpawnNewPlatform(&MergePlatform::IsAway, false, PlatformState::Blocked);
}

void PlatformsManager::StopCollapsingPlatforms() {
  // Goes through the pool, as collapsing platforms have left spawnedPlatforms. With the collider
  // switched off first, StopCollapsing can't turn it on again.
  for (MergePlatform* one : pool) {
    one->SetColliderEnabled(false);
    one->StopCollapsing();
  }
}

void PlatformsManager::SetEmptyPlatformsColliderEnabled(bool isEnabled) {
  for (MergePlatform* one : spawnedPlatforms) {
    if (!one->HasEmptySpot()) continue;
    one->SetColliderEnabled(isEnabled);
    const Vec3 at = one->Object()->LocalPosition();
    // Only depth changes, so a sinking platform goes on sinking.
    one->Object()->SetLocalPosition({at.x, at.y, isEnabled ? 0 : ASIDE});
  }
}

void PlatformsManager::ClearBlockedPlatforms() {
  for (MergePlatform* one : spawnedPlatforms) {
    // Hiding pays no coins, unlike TakeCoin and BreakObstacle.
    if (one->State() == PlatformState::Blocked) one->HideObstacle();
    else if (one->State() == PlatformState::CoinSpawned) one->HideCoin();
    else continue;
    one->PlayParticles();
  }
}

// ---- What is on the board ----

MergePlatform* PlatformsManager::FindShown(const Predicate& fits) const {
  const auto found = std::ranges::find_if(pool, [&](const MergePlatform* one) { return !one->IsAway() && fits(*one); });
  return found == pool.end() ? nullptr : *found;
}

Rect PlatformsManager::Area() const {
  Extent extent;
  for (const MergePlatform* one : pool) {
    if (one->IsAway()) continue;
    // A falling platform's goal is out of view and would stretch the area, so it counts as -5. A
    // platform at 2, -2 takes x from 0.4 to 3.6 and y from -3.2 to 1.4.
    const float x = one->MovePosition().x, y = std::max(one->MovePosition().y, PLATFORM_COLLAPSE_THRESHOLD);
    extent.Add(Rect{x - ASIDE_OF_PLATFORM, y - BELOW_PLATFORM, 2 * ASIDE_OF_PLATFORM, BELOW_PLATFORM + ABOVE_PLATFORM});
  }
  return extent.Area();
}

std::pair<int, int> PlatformsManager::LowestAndHighestLevel() const {
  // The -1 for the lowest is what GetNextAnimalIndex takes for an empty board.
  if (platformsWithAnimals.empty()) return {-1, -1};
  auto level = [](const MergePlatform* one) { return one->Animal()->MergeLevel; };
  const auto [lowest, highest] = std::ranges::minmax_element(platformsWithAnimals, {}, level);
  return {level(*lowest), level(*highest)};
}

bool PlatformsManager::IsEggOrPowerUpSpawned() const {
  if (isPowerUpAnimInProgress) return true;
  for (const MergePlatform* one : platformsWithAnimals)
    if (one->HasEgg() || (one->IsCollapsing() && one->IsAnimalSpawned())) return true;
  return !platformsWithAnimals.empty() && std::ranges::any_of(spawnedPlatforms, [](const MergePlatform* one) {
    return one->State() == PlatformState::PoweredUp && !one->IsCollapsing();
  });
}

bool PlatformsManager::TryShowMergeHints() {
  for (MergePlatform* one : platformsWithAnimals) {
    if (!one->HasAdultAnimal()) continue;
    for (MergePlatform* other : platformsWithAnimals) {
      if (other == one || !other->HasAdultAnimal() || other->Animal()->AnimalType != one->Animal()->AnimalType) continue;
      // Marks the first pair of one kind and stops. ShowArrowHint looks for its target among these
      // marks, so without them no arrow appears.
      for (MergePlatform* marked : {other, one}) {
        marked->Animal()->ShowHint(true, marked->Color()->hintSprite);
        animalsWithHint.emplace_back(marked->Animal());
      }
      return true;
    }
  }
  return false;
}

void PlatformsManager::ShowArrowHint(MergeAnimal* dragged, bool isEnabled) {
  // Hiding first also serves the call that ends a drag, and leaves no old arrow where the dragged
  // creature has no marked match.
  mergeHint->HideMergeHint();
  if (!isEnabled) return;
  for (const Ref<MergeAnimal>& other : animalsWithHint)
    if (other.Get() != dragged && other->AnimalType == dragged->AnimalType) return mergeHint->ShowMergeHint(dragged->Object(), other->Object());
}

void PlatformsManager::UpdatePlatformsState() {
  for (const Ref<MergeAnimal>& one : animalsWithHint) one->ShowHint(false);
  // The marks may no longer fit the board. They are cleared before the event, so that those a
  // listener sets stay.
  animalsWithHint.clear();
  mergeHint->HideMergeHint();
  OnGameStateUpdate.Raise();
}

// ---- Moves and merges ----

/// In the endless game the last creature is never made: the way begins anew.
int PlatformsManager::IncreaseMaxLevel(int level) const {
  // The same level back means that there is no higher one. With five creatures, 4 stays 4; in an
  // endless game whose target is the fifth, 3 leads to 0.
  if (++level >= int(data->animalsMergeOrder.size())) return level - 1;
  return isGameEndless && data->animalsMergeOrder[size_t(level)] == neededToWin ? 0 : level;
}

void PlatformsManager::PlayAnimalAnimation(MergePlatform* platform, bool hasLeveledUp) {
  if (hasLeveledUp) platform->Animal()->SpringUp();
  // The creature that wins gets no movement here beyond the spring.
  if (platform->Animal()->AnimalType == neededToWin) return;
  if (hasLeveledUp) platform->Animal()->PlayMovementAnimation(GetRandomItemFromList(mergeAnimationData->mergeAnimations));
  else platform->Animal()->PlayIdleAnimation();
}

void PlatformsManager::MergeAnimals(MergePlatform* from, MergeAnimal* merged) {
  if (from->Animal()->AnimalType != merged->AnimalType) return;
  const int next = IncreaseMaxLevel(merged->MergeLevel);
  const auto to = std::ranges::find_if(platformsWithAnimals, [=](const MergePlatform* one) { return one->Animal() == merged; });
  // Two of the last creature don't merge, and both stay.
  if (next == merged->MergeLevel || to == platformsWithAnimals.end()) return;
  MergePlatform* platform = *to;
  merged->MergeLevel = next;
  merged->SetSkin(data->animalsMergeOrder[size_t(next)]);
  OnMergeLevelIncrease.Raise(next, PowerUpTypes::None, true, merged->Position());
  Leave(from);
  // The dragged creature goes and the other grows in its place. If the platform of the dragged one
  // had fallen, this also sets it free.
  from->DespawnAnimal();
  platform->PlayParticles();
  PlayAnimalAnimation(platform, true);
  SoundController::Play(MergeGameSounds::MergeSuccess, {.volume = 0.5f, .spatial = true, .x = Position().x, .pitch = 1});
  UpdatePlatformsState();
}

void PlatformsManager::ChangeAnimalPosition(MergePlatform* from, MergePlatform* to) {
  // A creature of type None has been despawned already.
  if (from == to || from->Animal()->AnimalType == AnimalTypes::None) return;
  int level = from->Animal()->MergeLevel;
  const bool isRaised = to->State() == PlatformState::PoweredUp;
  if (isRaised) {
    const int before = std::exchange(level, IncreaseMaxLevel(level));
    to->PlayPowerUpUseAnimation();
    // At the top level the power-up is spent, but no rise is reported.
    if (level != before) OnMergeLevelIncrease.Raise(level, PowerUpTypes::Basic, false, to->Animal()->Position());
  } else if (to->State() == PlatformState::CoinSpawned) {
    // Has to come before SpawnAnimal, since TakeCoin pays only in CoinSpawned and leaves the
    // platform Empty.
    to->TakeCoin();
  }
  // Level and position are read before DespawnAnimal, which resets the creature and may put it
  // back in its place.
  const Vec3 start = from->Animal()->Position();
  from->DespawnAnimal();
  to->SpawnAnimal(data->animalsMergeOrder[size_t(level)], level);
  to->Animal()->ComeFrom(start);
  PlayAnimalAnimation(to, isRaised);
  Leave(from);
  platformsWithAnimals.push_back(to);
  UpdatePlatformsState();
}

/// The creature that has been there longest jumps onto the power-up.
void PlatformsManager::MoveAnimalToPowerUp(MergePlatform* platform) {
  // New arrivals go to the end of the list, so the first match is the oldest. One in the player's
  // hand is passed over.
  const auto found = std::ranges::find_if(platformsWithAnimals, [](const MergePlatform* one) {
    return one->HasAdultAnimal() && !one->Animal()->IsBeingDragged();
  });
  if (found == platformsWithAnimals.end() || isPowerUpAnimInProgress) return;
  MergePlatform* from = *found;
  const int before = from->Animal()->MergeLevel, level = IncreaseMaxLevel(before);
  const Vec3 start = from->Animal()->Position();
  // Spawned with its old kind but the new level: it jumps looking as before and gets its new skin
  // on landing.
  platform->SpawnAnimal(from->Animal()->AnimalType, level);
  // Until the landing this refuses a second jump and makes IsEggOrPowerUpSpawned true.
  isPowerUpAnimInProgress = true;
  from->DespawnAnimal();
  Leave(from);
  platformsWithAnimals.push_back(platform);
  platform->MoveAnimalToInitialPosition(start, [=, this] {
    platform->PlayPowerUpUseAnimation();
    platform->Animal()->SetSkin(data->animalsMergeOrder[size_t(level)]);
    PlayAnimalAnimation(platform, true);
    // The rise and the new state of the board are reported on landing, once the creature has its
    // new look.
    if (level != before) OnMergeLevelIncrease.Raise(level, PowerUpTypes::Basic, false, platform->Animal()->Position());
    isPowerUpAnimInProgress = false;
    UpdatePlatformsState();
  });
}

REGISTER_COMPONENT(MergeHint, PlatformsManager)
