/*
 * Sets up the court and leads a run from basket to basket. FirstFrame() fills the rules, connects
 * the players' events, dresses everybody and lines the players up; after that the events drive the
 * run. A basket marks its reward as taken, the landing raises the level, and InitLevel() either
 * ends the run or chooses the basket's next place. FrameStep() slides it there, and Gameplay
 * begins once it has arrived. gamePlayAnimals is the line: its front goes into the cannon, the one
 * just shot goes to its back, and an empty line ends the run.
 */
#include "game/minigames/basketball/basketball_game_controller.h"
#include "engine/base/find.h"
#include "engine/base/random.h"
#include "engine/physics/physics.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "game/coins/ad_popups.h"
#include "game/coins/coins_bar.h"
#include "game/creatures/skins/animal_skins_manager.h"
#include "game/frame/audio/minigame_sounds.h"
#include "game/frame/audio/music_controller.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/input/aspect_ratio.h"
#include "game/frame/progress/animal_data_manager.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/scenes/scene_transition_controller.h"
#include "game/minigames/basketball/basketball_crowd.h"
#include "game/minigames/basketball/basketball_fan.h"
#include "game/minigames/basketball/basketball_player.h"
#include "game/minigames/basketball/basketball_progress.h"
#include "game/minigames/basketball/basketball_reward.h"
#include "game/minigames/basketball/basketball_scoreboard.h"

namespace {

constexpr const char* SKIN = "basketball_player";
constexpr float BEHIND_WALL = 2;               // units from the edge of the view
constexpr float NEXT_AFTER = 1 / 1.4f;         // share of the slide after which the next creature may jump into the cannon
constexpr float NEAREST = 2, FARTHEST = 4;     // of baskets that don't move sideways, the hoop's own units left of where the others start
constexpr float SIDEWAYS = 1.5f;               // how much farther they go sideways than up and down

}  // namespace

// ---- The start ----

void BasketballGameController::Created() {
  startTime = Clock::UnscaledTime();
  popupWatchAd->Initialize([this](bool paid) { OnFinishAd(paid); }, rewardsData->rewindCost);
  popupWatchAd->OnPopupClose.Add(this, &BasketballGameController::UserCancelWatchAdPopUp);
}

void BasketballGameController::FirstFrame() {
  const PlayerDataManager& player = PlayerDataManager::Instance();
  FitScreen();
  AspectRatioListener::OnAspectRatioChanged.Add(this, [this](float) { FitScreen(); });
  initialCoinValue = player.Coins;

  rules.levels = int(levelData.size());
  rules.trophieLevels = trophieLevels;
  // The order counts: InitTrophy() gets the rules with their levels filled in, and endless mode
  // follows from whether progress is active afterwards.
  progress->InitTrophy(rules, portalData->spawnStarInBasketballLevel);
  rules.endlessMode = !progress->IsActive();
  // Levels count from 1, the data from 0: star level 5 is levelData[4]. A starLevel of 0 marks
  // none.
  if (rules.starLevel > 0) levelData.at(size_t(rules.starLevel) - 1).rewardType = RewardType::Star;
  // Cut down to whole coins: 1.5 * 5 becomes 7. It overwrites the data, so a second pass would
  // multiply twice.
  for (LevelData& level : levelData) level.coinValue = int(rewardsData->basketballCoinsMultiplier * float(level.coinValue));

  for (const Ref<BasketballPlayer>& one : players) {
    one->OnClearShot.Add(this, &BasketballGameController::TakeLevelReward);
    one->OnRemoveFromStage.Add(this, &BasketballGameController::RemoveGamePlayAnimal);
    one->OnMoveFromScreen.Add(this, &BasketballGameController::CheckGameState);
    one->OnLevelIncrease.Add(this, &BasketballGameController::InitNewLevel);
    one->OnNextAnimalMount.Add(this, &BasketballGameController::MountNextAnimal);
    // Creatures don't push each other: one in flight passes through those who wait.
    for (const Ref<BasketballPlayer>& other : players)
      if (one != other) Physics::IgnorePair(one->myCollider.Get(), other->myCollider.Get());
  }
  GetAvailableSkins();
  SetAnimalsSkins();
  InitBasketballPlayers();
  BeginIntro();
  MusicController::PlayMusic(Track::Basketball);
  if (SceneTransitionController::instance) SceneTransitionController::instance->HideLoadingScreen(0, true);
}

/// The walls stand out of sight. A screen that gets another shape moves the places of those who wait.
void BasketballGameController::FitScreen() {
  const float halfWidth = gameCamera->HalfWidth(), edge = halfWidth + BEHIND_WALL;
  leftWall->SetPosition({-edge, leftWall->Position().y, leftWall->Position().z});
  rightWall->SetPosition({edge, leftWall->Position().y, leftWall->Position().z});
  // The number counts down: of five players the first gets 5 and the last 1.
  int index = int(players.size());
  for (const Ref<BasketballPlayer>& player : players) player->SetEdges(index--, halfWidth);
  // While the cannon is taken, the front of the line leaps into it or sits in it and must not be
  // sent back to its spot.
  for (size_t i = cannon->IsEmpty() ? 0 : 1; i < gamePlayAnimals.size(); ++i)
    if (gamePlayAnimals[i]->IsInLine()) gamePlayAnimals[i]->GoToTarget();
}

void BasketballGameController::GetAvailableSkins() {
  std::vector<AnimalTypes> friends;
  for (int type = 1; type <= ANIMAL_TYPE_COUNT; ++type)
    if (AnimalDataManager::Instance().AnimalExists(AnimalTypes(type), AnimalLifeTypes::Adult) && AnimalTypes(type) != AnimalTypes::RaspberrySheep)
      friends.push_back(AnimalTypes(type));
  // SetAnimalsSkins() reads one name for each player and the first two for the popup, so the list
  // must hold that many.
  skinNames = RunRules::PickRandomSkins(friends, players.size());
  progress->SetAnimal(skinNames.front());
}

void BasketballGameController::SetAnimalsSkins() {
  for (size_t i = 0; i < players.size(); ++i) {
    const auto& all = clothData->basketballPlayersClothes;
    players[i]->animalType = skinNames[i];
    SetSkin(skinNames[i], *players[i]->skeleton, i < all.size() ? all[i].playerClothes : std::vector<TableAsset<ClothData>>());
  }
  popupFriends->Choose(skinNames[0], skinNames[1]);
  // Whoever doesn't play may watch.
  for (int type = int(AnimalTypes::StrawberryCat); type <= ANIMAL_TYPE_COUNT; ++type)
    if (!Contains(skinNames, AnimalTypes(type))) crowdNames.push_back(AnimalTypes(type));
  // Shuffled before it is cut, so that chance decides who watches. Each cheerleader gets one name
  // and the referee the last; the players' own types were left out above.
  Random::Shuffle(crowdNames);
  crowdNames.resize(cheerleaders.size() + 1);
  for (size_t i = 0; i < cheerleaders.size(); ++i) SetSkin(crowdNames[i], *cheerleaders[i], clothData->cheerleadersClothes);
  SetSkin(crowdNames.back(), *referee->skeleton, clothData->refereeClothes);
}

// The clothes go on the type's custom skin before the skeleton gets it. Where no such skin is
// made, they are skipped.
void BasketballGameController::SetSkin(AnimalTypes type, AnimatedSkeleton& skeleton, const std::vector<TableAsset<ClothData>>& clothes) {
  AnimalSkinsManager& skins = AnimalSkinsManager::Instance();
  skins.TrySetDataAsset(skeleton.skeleton);
  if (auto skin = skins.CreateAndPreLoadCustomSkin(type, SKIN))
    for (const TableAsset<ClothData>& cloth : clothes) clothManager->AddClothToCustomSkin(*skin, *cloth);
  skins.TrySetCustomSkin(type, skeleton);
}

/// Everybody around the court takes part in a hit or a miss.
void BasketballGameController::LetAllWatch(const char* crowdState, const char* animation) {
  crowd->Watch(crowdState);
  // A copy, so that the referee can join without becoming a cheerleader for good.
  std::vector<Ref<SkeletonRenderer>> all = cheerleaders;
  all.push_back(referee->skeleton);
  for (const Ref<SkeletonRenderer>& one : all) {
    one->Animations().Set(0, animation, false);
    one->Animations().Queue(0, "idle", true);
  }
}

/// Elsewhere they wear their own clothes.
void BasketballGameController::UnloadAnimalSkins() {
  for (const auto* names : {&skinNames, &crowdNames})
    for (AnimalTypes type : *names) AnimalSkinsManager::Instance().RemoveCustomSkinFromCache(type);
}

// ---- The run ----

void BasketballGameController::SetState(BasketballGameState next) {
  // The cannon takes a finger only in Gameplay and has to hear of each change, so set the state
  // through here.
  state = next;
  cannon->SetCurrentGameState(next);
}

void BasketballGameController::InitLevel() {
  if (HasEnded()) return;
  // Asked before anything is set up: a run that ends here leaves the basket where it is.
  switch (const RunRules::Next next = rules.WhatComes(gamePlayAnimals.size(), IsTrophyOwned)) {
    case RunRules::Next::Trophy:
    case RunRules::Next::Star:
      TakeTrophy(next);
      return GameComplete();
    case RunRules::Next::Complete: return GameComplete();
    case RunRules::Next::Lose: return GameLose();
    case RunRules::Next::Play: break;
  }
  scoreboard->Show(rules.Score(), gamePlayAnimals.size());
  // Leaves at most one reward waiting to appear. Its call reads Level() when it runs.
  CancelCalls();
  CallLater(coinAppearanceDelay, [this] { reward->InitReward(Level()); });      // cancelled when the run ends
  SetBasketPosition();
  SetState(BasketballGameState::LevelTransition);
}

void BasketballGameController::InitNewLevel(BasketballPlayer*) {
  if (HasEnded()) return;
  rules.IncreaseLevel();
  progress->MoveToNewPos();
  InitLevel();
}

void BasketballGameController::CheckGameState() {
  if (HasEnded()) return;
  // The last basket is checked first: whoever scores it with the last creature wins, though the
  // line is empty.
  if (rules.currentLevel >= rules.levels) GameComplete();
  else if (gamePlayAnimals.empty()) GameLose();
}

void BasketballGameController::FrameStep() {
  if (state == BasketballGameState::LevelTransition) return SlideBasket();
  if (state != BasketballGameState::Gameplay) return;
  if (!isLevelRewardTaken) TryCannonEquipAnimal();
  MoveBasket();
}

// ---- The line ----

void BasketballGameController::InitBasketballPlayers() {
  // Copied from players, so that those who dropped out come back.
  gamePlayAnimals = players;
  for (const Ref<BasketballPlayer>& player : players) player->InitOffSreenPosition();
}

void BasketballGameController::BeginIntro() {
  for (size_t i = 0; i < gamePlayAnimals.size(); ++i) {
    gamePlayAnimals[i]->SetTarget(waitingSpots.at(i).Get());
    gamePlayAnimals[i]->GoToTarget();
  }
  // InitLevel() does nothing after an end, so Win or Lose must be left first.
  SetState(BasketballGameState::Intro);
  InitLevel();
}

void BasketballGameController::TryCannonEquipAnimal() {
  // The one shot last stands at the back of the line, so the next one waits until it is down.
  if (!cannon->IsEmpty() || gamePlayAnimals.empty() || gamePlayAnimals.back()->Is(BasketballAnimalState::InAir)) return;
  if (gamePlayAnimals.front()->Is(BasketballAnimalState::Ready)) cannon->BeginEquip(gamePlayAnimals.front().Get());
}

/// The one that flies off goes to the end of the line, and all others move up.
void BasketballGameController::MountNextAnimal(BasketballPlayer* shot) {
  // A, B, C becomes B, C, A. The shot one gets its new spot but isn't sent there yet, as it flies.
  std::erase(gamePlayAnimals, Ref<BasketballPlayer>(shot));
  gamePlayAnimals.push_back(shot);
  for (size_t i = 0; i < gamePlayAnimals.size(); ++i) {
    gamePlayAnimals[i]->SetTarget(waitingSpots.at(i).Get());
    if (gamePlayAnimals[i] != shot) gamePlayAnimals[i]->GoToTarget();
  }
}

void BasketballGameController::RemoveGamePlayAnimal(BasketballPlayer* player) {
  // Taken out first, because CheckGameState() tells a loss by the empty line.
  std::erase(gamePlayAnimals, Ref<BasketballPlayer>(player));
  scoreboard->Show(rules.Score(), gamePlayAnimals.size());
  SoundController::PlayMinigameSound(MinigameSounds::BasketballSigh);
  LetAllWatch("miss", "sigh");
  CheckGameState();
}

// ---- The basket ----

/// Where it goes for this level: first sideways, then up or down. The very first one stays where it was put.
void BasketballGameController::SetBasketPosition() {
  const Vec3 here = basketLarge->LocalPosition();
  const float left = isBasketPlaced && !Level().IsHorizontal() ? Random::Range(NEAREST, FARTHEST) : 0;
  basketTo = {-left, here.y, here.z};
  // If the basket is there already, the sideways part is skipped, and SlideBasket() begins with up
  // or down.
  posXTimer = here == basketTo ? levelTransitionTime : 0;
  isBasketPlaced = true;

  frameFrom = basketFrame->LocalPosition();
  // A basketPosition of 0 puts the frame at 1, and one of 2 puts it at -1.
  frameTo = {0, 1 - float(Level().basketPosition), 0};
  posYTimer = 0;
}

/// Sideways, each frame leaves a smaller share of the way that is left.
void BasketballGameController::SlideBasket() {
  if (posXTimer < levelTransitionTime) {
    posXTimer += Clock::DeltaTime();
    // At 60 frames a second the exponent is 1: halfway through, half of the rest is left after a
    // frame. At 30 it is 2, and 0.5 * 0.5 = 0.25 matches two short frames. At the end the base is
    // 0, which puts the basket exactly on its place.
    const float left = std::pow(1 - Clamp01(posXTimer / levelTransitionTime), 60 * Clock::DeltaTime());
    basketLarge->SetLocalPosition(Lerp(basketTo, basketLarge->LocalPosition(), left));
    // Only after a hit: if the slide takes 1 second, the next creature may go from about 0.71
    // seconds on.
    if (isLevelRewardTaken && posXTimer >= levelTransitionTime * NEXT_AFTER) TryCannonEquipAnimal();
    return;
  }
  posYTimer += Clock::DeltaTime();
  basketFrame->SetLocalPosition(Lerp(frameFrom, frameTo, posYTimer / levelTransitionTime));
  if (posYTimer < levelTransitionTime) return;
  // From 0 the movement starts where the slide ended, without a jump.
  lerpTimer = 0;
  isLevelRewardTaken = false;
  SetState(BasketballGameState::Gameplay);
}

void BasketballGameController::MoveBasket() {
  if (Level().basketMovement == BasketMovement::None) return;
  // At speed 1 each way takes 2 seconds. With an amplitude of 2 the basket goes 3 units to the
  // left, or 2 down, and back.
  lerpTimer += Clock::DeltaTime() * (Level().IsFast() ? fastSpeed : slowSpeed) / 2;
  const float way = amplitude * PingPong(lerpTimer, 1);
  if (Level().IsHorizontal()) basketLarge->SetLocalPosition(basketTo - Vec3(SIDEWAYS * way, 0, 0));
  else basketFrame->SetLocalPosition(frameTo - Vec3(0, way, 0));
}

REGISTER_COMPONENT(BasketballGameController)
