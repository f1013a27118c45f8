/*
 * Runs a level from its setup to the decision that it has ended. Created chooses the mode and
 * subscribes to the platforms' events, and FirstFrame builds the rules, the board and the first
 * platform. After that OnGameStateUpdate is the hub: it checks for a win, then for fallen
 * creatures, then shows a pair to merge or spawns something new, with the tutorial taking its own
 * branch. Other events feed the step, bonus, coin and height counters that those decisions read.
 * LateStep moves the camera and offers hints to an idle player.
 */
#include "game/minigames/merge/merge_game_controller.h"
#include <iterator>
#include "engine/device/touch.h"
#include "engine/render/camera.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "game/coins/coins_bar.h"
#include "game/frame/audio/music_controller.h"
#include "game/frame/input/aspect_ratio.h"
#include "game/frame/progress/merge_data_manager.h"
#include "game/frame/scenes/scene_transition_controller.h"

namespace {
struct SizeForAspect {
  float aspect, size;
};
// Sorted from the widest aspect to the narrowest: SetCameraSize takes the first entry that fits
// and treats the last as the narrowest.
constexpr SizeForAspect SIZES[] = {{16 / 9.0f, 5.82f}, {5 / 3.0f, 6.3f}, {1.6f, 6.5f}, {4 / 3.0f, 8}};
constexpr float ASPECT_RATIO_OFFSET = 0.05f, TUTORIAL_CAMERA_ZOOM = 1;
constexpr float NEAREST_VIEW = 3.1f;           // a creature is a third of the screen's height
constexpr float HUD = 0.13f;                   // share of the screen's height, above the board
constexpr float AWAY_SPEED = 3, NEARER_SPEED = 0.8f;                       // shares of the way in a second
constexpr float HELP_AFTER = 0.7f, LATEST_HINT = 18;       // seconds without a touch
constexpr float BESIDE_GIFT = 4, BELOW_GIFT = 1.4f, GIFT_VIEW = 5.6f;     // so that the friends beside it are seen, and how it falls
constexpr Vec2 RAINBOW_FROM{1.05f, 0.45f}, RAINBOW_TO{-0.05f, 0.45f};      // of the screen
}  // namespace

using PlatformState = MergePlatform::PlatformState;

void MergeGameController::Created() {
  startTime = Clock::UnscaledTime();
  mergeLevel = std::max(0, MergeDataManager::Instance().MergeGameLevel());
  // Checked first, so a level number past the last one means endless play. A level that is neither
  // past the end nor 0 keeps the mode it already has.
  if (mergeLevel >= int(data->levelsData.size())) currentMode = MergeGameModes::Endless;
  else if (mergeLevel == 0) currentMode = MergeGameModes::Tutorial;
  mergeTutorialHints->Object()->SetActive(IsTutorialEnabled());
  mergeTutorialHints->dims = IsTutorialEnabled();

  watchAdPopup->Initialize([this](bool isPaid) { isPaid ? ContinueLevel() : watchAdPopup->ForceClose(); }, rewardsData->rewindCost);
  watchAdPopup->OnPopupClose.Add(this, [this] {
    // After a paid continue hasGameEnded is false, so closing the offer then does not bring up the
    // losing popup.
    if (hasGameEnded) ShowEndGamePopup(false);
  });
  platformsManager->OnGameStateUpdate.Add(this, &MergeGameController::OnGameStateUpdate);
  platformsManager->OnCoinsCollect.Add(this, &MergeGameController::OnObstacleBreakOrCoinsGain);
  platformsManager->OnMergeLevelIncrease.Add(this, &MergeGameController::UpdateCurrentStepsCount);
  platformsManager->OnCameraHeightIncrease.Add(this, &MergeGameController::IncreaseCameraHeight);
}

void MergeGameController::FirstFrame() {
  screenTime = Clock::Time();
  if (SceneTransitionController::instance) SceneTransitionController::instance->HideLoadingScreen(0.5f, true);
  SetCameraSize();
  AspectRatioListener::OnAspectRatioChanged.Add(this, [this](float) {
    SetCameraSize();
    FollowPlatforms(true);
  });
  // The order matters from here: the rules need the wanted creature, the progress bar needs the
  // rules' total, and the camera is placed only once the first platform gives it an area.
  neededToWin = IsGameEndless() ? data->animalsMergeOrder.back() : Level().animalType;
  rules = std::make_unique<MergeRules>(int(data->animalsMergeOrder.size()), data->AnimalsOrderIndexOf(neededToWin), Level().spawnedTypeModifier);
  progressBar->Init(rules->TotalStepsCount(), IsGameEndless());
  platformsManager->Init(&*data, neededToWin, IsGameEndless(), Level().collapsingPlatformLoops);
  backgroundController->Init(&*data);
  const MergePlatform* first = platformsManager->SpawnFirstPlatform();
  FollowPlatforms(true);
  if (IsTutorialEnabled()) mergeTutorialHints->ShowTapHint(first->egg->Position());
  MusicController::PlayMusic(Track::Merge);
}

void MergeGameController::SetCameraSize() {
  const SizeForAspect& narrowest = *std::rbegin(SIZES);
  // Used when no entry fits. At aspect 1.2 the size is 8 * 1.333 / 1.2, about 8.9, which shows the
  // same width as 4:3.
  widestView = narrowest.size * narrowest.aspect / gameCamera->Aspect();   // in a narrower window the board stays as wide
  for (const SizeForAspect& one : SIZES) {
    // At aspect 1.5 the limit is 1.55, so 1.6 is passed over and 4:3 with size 8 is taken.
    if (one.aspect > gameCamera->Aspect() + ASPECT_RATIO_OFFSET) continue;
    widestView = one.size;
    break;
  }
  if (IsTutorialEnabled()) widestView -= TUTORIAL_CAMERA_ZOOM;
}

/// The board stays in the middle; the gift is seen from near.
void MergeGameController::FollowPlatforms(bool atOnce) {
  Rect area = platformsManager->Area();
  // The farther side counts for both: a board from -2 to 5 is framed from -5 to 5.
  const float side = std::max(-area.x, area.Right());
  if (giftPlatform) area = {giftPlatform->MovePosition().x - BESIDE_GIFT, giftPlatform->MovePosition().y - BELOW_GIFT, 2 * BESIDE_GIFT, GIFT_VIEW};
  else area = {-side, area.y, 2 * side, area.height};
  // Adds room at the top, as the lower edge stays: a height of 8.7 becomes 10, of which the HUD's
  // 13 percent is free.
  area.height /= 1 - HUD;

  const float aspect = gameCamera->Aspect();
  // The orthographic size is half the view's height, so the width is first divided by the aspect.
  // The inner min keeps the lower bound from passing the upper one, which std::clamp does not
  // allow.
  const float size = std::clamp(std::max(area.width / aspect, area.height) / 2, std::min(NEAREST_VIEW, widestView), widestView);
  // With a widest view of 5.82 and a size of 4 the centre may move 1.82 up or down, and that times
  // the aspect sideways.
  const float spare = widestView - size;       // it never shows more than the widest view does
  const float speed = size > gameCamera->orthographicSize ? AWAY_SPEED : NEARER_SPEED;
  // Moves by a share of what is left, so it slows as it nears the goal. The clamp keeps a long
  // frame from overshooting.
  const float share = atOnce ? 1 : Clamp01(Clock::DeltaTime() * speed);
  const Vec3 at = gameCamera->Object()->LocalPosition();
  const Vec3 to{std::clamp(area.Center().x, -spare * aspect, spare * aspect), std::clamp(area.Center().y, -spare, spare), at.z};
  gameCamera->Object()->SetLocalPosition(Lerp(at, to, share));
  gameCamera->orthographicSize = Lerp(gameCamera->orthographicSize, size, share);
}

void MergeGameController::LateStep() {
  // The rules are made in FirstFrame; until then there is no board to follow.
  if (!rules) return;
  FollowPlatforms(false);
  if (!IsTutorialEnabled()) ShowWayOnWhenIdle();
}

/// Whoever does nothing for a while sees what can be done: soon when a friend is about to fall.
void MergeGameController::ShowWayOnWhenIdle() {
  // Any touch, or the end of the game, starts the count again.
  idleTime = hasGameEnded || !Touches::All().empty() ? 0 : idleTime + Clock::DeltaTime();
  const MergePlatform* falling = platformsManager->FindShown([](const MergePlatform& one) { return one.IsCollapsing() && one.HasAdultAnimal(); });
  const bool needsHelp = idleTime > (falling ? HELP_AFTER : hintAfter);
  // Nothing to do while the hint stays off, or stays on for the same platform. A different
  // platform starting to fall gets through and replaces the hint.
  if (needsHelp == isHelped && (!needsHelp || falling == helpedFor)) return;
  // Reads the old isHelped and helpedFor, so it must stand before they are overwritten. Each
  // ordinary hint that ends doubles the next wait: 5 seconds would become 10, then 18.
  if (isHelped && !helpedFor) hintAfter = std::min(2 * hintAfter, LATEST_HINT);          // the player may only be thinking
  isHelped = needsHelp;
  helpedFor = falling;
  mergeTutorialHints->SetActive(needsHelp);
  if (!needsHelp) return;
  // The rescue comes first: drag the falling creature to a platform that takes it. Without a fall
  // a pair to merge is shown. Failing these, the player is told to tap a blocked platform during a
  // fall or an egg otherwise, and last a powered-up one.
  const MergePlatform* free = falling ? platformsManager->FindShown(&MergePlatform::TakesAnimal) : nullptr;
  if (free) return mergeTutorialHints->ShowDragHint(falling->Animal()->Position(), free->MovePosition());
  const std::vector<Ref<MergeAnimal>>& pair = platformsManager->AnimalsWithHint();
  if (!falling && !pair.empty()) return mergeTutorialHints->ShowDragHint(pair[0]->Position(), pair[1]->Position());
  for (PlatformState state : {falling ? PlatformState::Blocked : PlatformState::EggSpawned, PlatformState::PoweredUp}) {
    const MergePlatform* next = platformsManager->FindShown([=](const MergePlatform& one) { return one.State() == state && !one.IsCollapsing(); });
    if (next) return mergeTutorialHints->ShowTapHint(next->MovePosition());
  }
}

// ---- After every change on the board ----

void MergeGameController::OnGameStateUpdate() {
  if (TryEndLevel()) return;
  IsTutorialEnabled() ? UpdateTutorialSequence() : UpdateGameState();
}

bool MergeGameController::TryEndLevel() {
  // An ended game also answers true, which stops OnGameStateUpdate from spawning anything more.
  if (hasGameEnded) return true;
  if (IsGameEndless() || currentStepsCount < rules->TotalStepsCount()) return false;
  SpawnGiftBox();
  return true;
}

void MergeGameController::UpdateGameState() {
  if (IsGameEndless()) {
    score->Object()->SetActive(true);
    score->SetText(Text(currentStepsCount));
  }
  // Losses come before hints and eggs, so nothing new appears on a lost board.
  if (TryAddLostAnimals()) return LoseLevel();
  if (!platformsManager->TryShowMergeHints() && !platformsManager->IsEggOrPowerUpSpawned()) {
    // With a mergeComboCount of 3 the fourth counted merge earns a power-up, provided at most one
    // platform is still occupied.
    const bool isCombo = mergeBonusCount > Level().mergeComboCount && platformsManager->platformsWithAnimals.size() <= 1;
    if (isCombo) SpawnPlatformWithPowerUp();
    else SpawnNewEgg(!hasContinued);
  }
}

bool MergeGameController::TryAddLostAnimals() {
  // The predicate also records: each platform it removes leaves its creature's level in
  // lostAnimals.
  std::erase_if(platformsManager->platformsWithAnimals, [this](const MergePlatform* one) {
    const bool isLost = one->State() == PlatformState::Destroyed || one->State() == PlatformState::Empty;
    if (isLost) lostAnimals.push_back(one->Animal()->MergeLevel);
    return isLost;
  });
  // Looks at the whole list, not just at what this call added.
  return !lostAnimals.empty();
}

Vec3 MergeGameController::SpawnNewEgg(bool increaseCamHeightOnSpawn) {
  const auto [lowest, highest] = platformsManager->LowestAndHighestLevel();
  // A platform out of view will do whenever it has an empty spot; one in view only if the manager
  // allows it at the moment.
  MergePlatform* platform = platformsManager->FindOrSpawnNewPlatform([this](const MergePlatform& one) {
    return one.HasEmptySpot() && (one.IsAway() || platformsManager->IsAbleToAppearOnActivePlatform());
  }, increaseCamHeightOnSpawn, PlatformState::Empty);
  // While nothing above level 0 is on the board, the egg is of level 0 and the rules are not
  // asked.
  int level = highest < 1 ? 0 : rules->GetNextAnimalIndex(highest, lowest);
  level = std::min(level, int(data->animalsMergeOrder.size()) - 1);
  platformsManager->SpawnEggOnEmptyPlatform(platform, level);
  // A new egg ends the run of merges, so a combo must be earned again from zero.
  mergeBonusCount = 0;
  return platform->MovePosition();
}

MergePlatform* MergeGameController::SpawnPlatformWithPowerUp() {
  mergeBonusCount = 0;
  return platformsManager->FindOrSpawnNewPlatform(&MergePlatform::IsAway, true, PlatformState::PoweredUp);
}

// ---- Steps and coins ----

void MergeGameController::UpdateCurrentStepsCount(int newAnimalIndex, PowerUpTypes how, bool increaseMergeBonus, const Vec3& place) {
  // An ordinary merge is one step. A power-up adds as many as the rules give for the creature it
  // made, and plays its effect across the screen.
  if (how == PowerUpTypes::None) {
    ++currentStepsCount;
  } else {
    currentStepsCount += rules->ProgressStepsCount(newAnimalIndex);
    powerUpEffect->Play(gameCamera->FromViewport(RAINBOW_FROM, 3), gameCamera->FromViewport(RAINBOW_TO, 3));
  }
  progressBar->SpawnParticlesAndUpdateBar(currentStepsCount, place);
  mergeBonusCount += increaseMergeBonus;
}

void MergeGameController::OnObstacleBreakOrCoinsGain(int coins, const Vec3& place) {
  if (IsTutorialEnabled() && tutorialState == TutorialStates::ObstacleSpawned && !platformsManager->platformsWithAnimals.empty())
    mergeTutorialHints->ShowDragHint(platformsManager->platformsWithAnimals.front()->Position(), place);
  // The multiplier is the least that is paid: with 5, a gain of 2 becomes 5 and a gain of 8 stays
  // 8.
  coins = std::max(coins, int(rewardsData->mergeCoinsMultiplier));
  if (coinsBar) coinsBar->AddCoins(coins, gameCamera->ToScreen(place));
  collectedCoins += coins;
}

void MergeGameController::IncreaseCameraHeight(int collapsingOccupiedPlatforms) {
  backgroundController->SetHeight(++cameraHeight);
  // Occupied platforms that collapse on the rise cost the player the combo.
  if (collapsingOccupiedPlatforms > 0) mergeBonusCount = 0;
}

// ---- The tutorial ----

MergePlatform* MergeGameController::LonelyAnimal(AnimalTypes type) const {
  // The tutorial moves on only when a single occupied platform is left and holds a grown creature
  // of the asked type; otherwise this is null.
  const std::vector<MergePlatform*>& all = platformsManager->platformsWithAnimals;
  return all.size() == 1 && all[0]->HasAdultAnimal() && all[0]->Animal()->AnimalType == type ? all[0] : nullptr;
}

void MergeGameController::UpdateTutorialSequence() {
  if (TryAddLostAnimals()) {                   // whoever falls while it learns comes back
    // Calls OnGameStateUpdate itself and so comes back here with an empty list; the return keeps
    // the rest from running twice.
    ContinueLevel();
    return;
  }
  if (platformsManager->TryShowMergeHints()) {
    const std::vector<Ref<MergeAnimal>>& pair = platformsManager->AnimalsWithHint();
    return mergeTutorialHints->ShowDragHint(pair[0]->Position(), pair[1]->Position());
  }
  // UpdateTutorialState is asked first, as it must move its state on even when an egg is already
  // waiting.
  if (UpdateTutorialState() || platformsManager->IsEggOrPowerUpSpawned()) return;
  const Vec3 egg = SpawnNewEgg(true);
  if (tutorialState == TutorialStates::FirstHatch) {
    // Relies on the first creature having hatched by now, as front() needs an entry.
    platformsManager->platformsWithAnimals.front()->Animal()->SetDraggable(false);       // the second one is dragged to it
    tutorialState = TutorialStates::FirstMerge;
  }
  mergeTutorialHints->ShowTapHint(egg);
}

/// True: it has shown the next thing to do.
bool MergeGameController::UpdateTutorialState() {
  // At most one state is passed in a call, in the order FirstMerge, ObstacleSpawned,
  // ObstacleDestroyed, PowerUpSpawned. Until the awaited creature is alone it returns false, and
  // the caller goes on with eggs.
  if (tutorialState == TutorialStates::FirstMerge) {
    MergePlatform* shaking = LonelyAnimal(data->animalsMergeOrder[1]);
    if (!shaking) return false;
    shaking->StartCollapse();
    const MergePlatform* blocked = platformsManager->SpawnPlatformWithObstacle();
    platformsManager->SetEmptyPlatformsColliderEnabled(false);           // it can only go where the sweets were
    mergeTutorialHints->ShowTapHint(blocked->MovePosition());
    tutorialState = TutorialStates::ObstacleSpawned;
    return true;
  }
  if (tutorialState == TutorialStates::ObstacleSpawned) {
    // Undoes the restriction made with the obstacle. This branch shows nothing itself and falls
    // through to false, so the caller can spawn the next egg.
    platformsManager->SetEmptyPlatformsColliderEnabled(true);
    tutorialState = TutorialStates::ObstacleDestroyed;
  } else if (tutorialState == TutorialStates::ObstacleDestroyed) {
    const MergePlatform* lonely = LonelyAnimal(data->animalsMergeOrder[2]);
    if (!lonely) return false;
    const MergePlatform* powerUp = SpawnPlatformWithPowerUp();
    // With the empty platforms switched off, the power-up is the place left for the creature to be
    // dragged to.
    platformsManager->SetEmptyPlatformsColliderEnabled(false);
    mergeTutorialHints->ShowDragHint(lonely->MovePosition(), powerUp->MovePosition());
    tutorialState = TutorialStates::PowerUpSpawned;
    return true;
  }
  return false;
}

REGISTER_COMPONENT(MergeGameController)
