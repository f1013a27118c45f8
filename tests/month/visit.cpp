#include "tests/month/visit.h"
#include "engine/base/text.h"
#include "engine/scene/clock.h"
#include "engine/scene/scene.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/roster/animals_manager.h"
#include "game/creatures/trash/trash_behaviour.h"
#include "game/frame/progress/animal_data_manager.h"
#include "game/frame/progress/egg_rewards_data.h"
#include "game/frame/progress/merge_data_manager.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/minigames/basketball/basketball_game_controller.h"
#include "game/minigames/coloring/coloring_controller.h"
#include "game/minigames/jumper/jumper_controller_v2.h"
#include "game/minigames/merge/merge_game_controller.h"
#include "game/rooms/games_manager.h"
#include "game/rooms/room_base.h"
#include "game/toys/machines/machine.h"
#include "game/toys/portal/portal_controller.h"

namespace {

constexpr int MOST = 100;                      // of anything in one visit: nothing goes on for ever
constexpr int STARS_A_VISIT = 3;
constexpr int TROPHIES = 6, MERGE_LEVELS = 7;  // that can be won

bool IsGrown(AnimalTypes type) { return AnimalDataManager::Instance().AnimalExists(type, AnimalLifeTypes::Adult); }

}  // namespace

// ---- A visit ----

Progress Visit::Play(int number) {
  Do("until active Title/Start 20");
  Do("wait 1");
  start = Clock::Time();
  Do("room");
  LookAfterRoom();
  PlayGame(number);
  LookAfterRoom();
  if (winsGames) SeekStars();
  LookAfterSecondRoom();

  Progress now = Progress::Read();
  now.seconds = int(Clock::Time() - start);
  now.firstFriendAfter = firstFriendAfter;
  return now;
}

// ---- In a room ----

void Visit::LookAfterRoom() {
  for (int i = 0; i < MOST; ++i) {
    OpenGifts();
    Tidy();
    Raise();
    if (!BuyEgg() && !Breed()) return;
  }
}

void Visit::OpenGifts() {
  for (int i = 0; i < MOST && Is("active @NoAdsGiftBox"); ++i) {
    Do("show @NoAdsGiftBox");
    Do("tap @NoAdsGiftBox");
    if (Do("until active BonusCoins 5")) Do("wait 1"), Do("tap BonusCoins/Panel/Take"), Do("wait 1");
  }
  for (int i = 0; i < MOST && Is("active @Giftbox"); ++i) {
    Do("show @Giftbox");
    Do("tap @Giftbox");
    Do("wait 1");
  }
}

/// Without walking from piece to piece, as the vacuum cleaner does it.
void Visit::Tidy() {
  for (TrashBehaviour* piece : FindComponents<TrashBehaviour>()) piece->OnTouch(nullptr);
}

/// Eggs are tapped open; who hatched gets milk until it can grow up.
void Visit::Raise() {
  for (int i = 0; i < MOST && Is("active @AnimalBabyBehaviour"); ++i) {
    const Ref<AnimalBabyBehaviour> baby = FindComponent<AnimalBabyBehaviour>();
    if (!Do("show Baby")) Do("wait 2");        // the hen's egg is still on its way
    else if (baby->LifeType() == AnimalLifeTypes::Egg || baby->State() == AnimalBabyState::CanGrow) {
      Do(i % 5 < 4 ? "tap Baby/Visual" : "drag Baby/Visual to 150 560 in 0.4");        // whoever stands before it is put aside
      Do("wait 0.7");
      if (!firstFriendAfter && Roster()->SpawnedAnimalCount() == 1) firstFriendAfter = int(Clock::Time() - start);
    } else if (baby->Status() == AnimalBabyStatus::Hungry) {
      Do("press MilkBottle/Picture");
      Do("wait 0.1");
      Do("move Baby/Visual");
      Do("wait 1");
      Do("release");
    } else {
      Do("wait 3");
    }
  }
}

bool Visit::BuyEgg() {
  auto friends = FriendsForCoins();
  std::erase_if(friends, [](const auto& row) { return row->purchaseType != PurchaseTypes::Shop || row->price > PlayerDataManager::Instance().Coins; });
  if (friends.empty()) return false;
  Do("tap HUD/Shop");
  Do("wait 1");
  const bool isSold = Do("tap Shop/" + EnumName(friends[0]->animalType) + "/Price");
  Do("wait 1");
  return isSold;
}

bool Visit::Breed() {
  Machine* machine = FindComponent<Machine>();
  if (!machine) return false;
  for (const AnimalCombination& pair : MatchingSchemeData::Load()->combinations) {
    if (AnimalDataManager::Instance().AnimalExists(pair.resultType) || !IsGrown(pair.type1) || !IsGrown(pair.type2)) continue;
    int pod = 0;
    for (AnimalTypes parent : {pair.type1, pair.type2}) {
      Roster()->MoveAnimalOnscreen(parent, true);
      if (AnimalBehaviour* animal = Roster()->FindAnimalByType(parent)) machine->TryPutAnimalInPod(animal, pod++);
    }
    machine->BeginMatching();
    return Do("until active @AnimalBabyBehaviour 10");
  }
  return false;
}

/// Through the door, at the end of the visit; the first time, two friends are called over there.
void Visit::LookAfterSecondRoom() {
  if (PlayerDataManager::Instance().KitchenDoorState == RoomDoorState::Locked) return;
  Do("show Door");
  Do("tap Door/Visual");
  if (!Do("until scene SecondRoom 15")) return;
  Do("room 60");
  for (int i = 0; i < MOST && !PlayerDataManager::Instance().CompletedTeleportingTutorial; ++i) Do("wait 1"), Do("room 60");
  OpenGifts();
  if (Is("active Shell") && !AnimalDataManager::Instance().AnimalExists(AnimalTypes::MelonPanda)) {
    Do("show Shell");
    Do("tap Shell/Visual");                    // opens it, and later buys what is in there
    Do("wait 2.5");
  }
  Raise();
}

// ---- Games ----

/// One a visit. Every third time it is one in which there is a prize left to be won, else a star that is sought, or just fun.
void Visit::PlayGame(int number) {
  using enum GamesList;
  const PlayerDataManager& player = PlayerDataManager::Instance();
  const bool isStarInJumper = player.PortalState == PortalStates::SpawnStar, isStarInBasketball = player.SpawnStarInBasketball();
  std::vector<GamesList> prizes, fun{Drawing, Food};
  if (!isStarInJumper) prizes.push_back(Jumper);
  if (!isStarInBasketball && player.TrophieLevel < TROPHIES) prizes.push_back(Basketball);
  if (MergeDataManager::Instance().MergeGameLevel() < MERGE_LEVELS) prizes.push_back(Merge);
  if (isStarInJumper) fun = {Jumper};
  else if (isStarInBasketball) fun = {Basketball};

  const bool isForPrize = number % 3 == 0;
  if (isForPrize && !winsGames) return;        // it was lost
  std::vector<GamesList>& choice = isForPrize ? prizes : fun;
  std::erase_if(choice, [](GamesList game) { return !RoomBase::instance->gamesManager->CanBePlayed(game); });
  if (choice.empty()) return;
  const GamesList game = choice[size_t(isForPrize ? number / 3 : number - number / 3 - 1) % choice.size()];
  if (game == Food) return TakeEggFromStreet();
  Do("tap HUD/Games");
  Do("wait 1");
  Do("tap Popups/Games/Buttons/" + EnumName(game));
  if (!Do("until gone @GamesManager 15")) return;
  Do("wait 4");
  switch (game) {
    case Jumper: FindComponent<JumperControllerV2>()->DebugEndLevel(); break;
    case Basketball: FindComponent<BasketballGameController>()->DebugEndLevel(); break;
    case Merge: FindComponent<MergeGameController>()->DebugWinLevel(); break;
    default: Paint(number % 2);
  }
  Do("wait 3");
  if (game == Merge) UnpackClothes();
  Do("room 60");
}

/// They are shown at home.
void Visit::UnpackClothes() {
  Do("tap Win/Panel/Home");
  if (!Do("until active ClothesGift 15")) return;
  Do("wait 3");
  for (const char* box : {"Box0", "Box1", "Box2"}) Do(Text("tap ClothesGift/", box)), Do("wait 1");
  Do("until gone ClothesGift 10");
}

/// One of the two pages that hang in this room, and the star before it.
void Visit::Paint(int page) {
  FindComponent<ColoringController>()->OpenPicture(page);
  Do("wait 1.5");
  if (Is("active HUD/Area/Game/Star")) Do("tap HUD/Area/Game/Star/Button"), Do("wait 1");
  Do("tap HUD/Area/Game/Bucket");
  Do("tap 900 200");
  Do("tap HUD/Area/Game/Done");
}

/// The next egg that waits there, with its stickers.
void Visit::TakeEggFromStreet() {
  PlayerDataManager& player = PlayerDataManager::Instance();
  for (const LockedEggRewardAnimal& egg : EggRewardsData::Load()->lockedAnimals) {
    if (player.GetUnlockedStickersCount(egg.animalType) > 0) continue;
    player.SetEggRewardAnimalUnlocked(egg.animalType);
    for (int i = 0; i < egg.requiredStickersCount; ++i) player.SetEggRewardsStickerUnlocked(egg.animalType, i, egg.requiredStickersCount);
    return;
  }
}

// ---- The portal ----

/// Its egg is won in its jumper, and opens once all stars are found: some a visit.
void Visit::SeekStars() {
  if (Is("active PortalBox")) {
    Do("show PortalBox");
    Do("tap PortalBox/Visual");
    Do("wait 3");
  }
  if (PlayerDataManager::Instance().PortalState == PortalStates::SpawnEgg) {
    AnimalBehaviour* animal = Roster()->Animals().front().Get();
    FindComponent<PortalController>()->AnimalReleased(animal, nullptr);
    Do("until scene JumperPortal 15");
    Do("wait 3");
    FindComponent<JumperControllerV2>()->DebugEndLevel();
    Do("wait 3");
    Do("room 60");
  }
  for (int i = 0; i < STARS_A_VISIT && Is("active @CollectableStar"); ++i) {
    Do("show @CollectableStar");
    Do("tap @CollectableStar");
    Do("wait 1.5");
  }
}
