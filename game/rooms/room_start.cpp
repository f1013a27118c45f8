#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/base/wall_clock.h"
#include "engine/scene/clock.h"
#include "game/creatures/reward_eggs/egg_rewards_controller.h"
#include "game/creatures/roster/animal_balancer.h"
#include "game/creatures/roster/animals_manager.h"
#include "game/creatures/skins/cloth_skins_manager.h"
#include "game/creatures/skins/make_up_skins_manager.h"
#include "game/creatures/trash/trash_manager.h"
#include "game/frame/audio/music_controller.h"
#include "game/frame/motion/reveal.h"
#include "game/frame/motion/scale_by_z.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/progress/save_keys.h"
#include "game/frame/progress/temp_data_manager.h"
#include "game/frame/scenes/scene_transition_controller.h"
#include "game/frame/ui/popups_manager.h"
#include "game/rooms/painting.h"
#include "game/rooms/room_base.h"
#include "game/rooms/room_door.h"
#include "game/rooms/room_shop.h"
#include "game/rooms/room_ui_manager.h"
#include "game/toys/gifts/giftbox.h"
#include "game/toys/gifts/gifts_manager.h"
#include "game/toys/items/items_display_base.h"
#include "game/toys/party/birthday_controller.h"
#include "sdk/save/saved_data.h"

// How a room comes to life behind the covered screen. The order matters: how wide the room is says how many creatures it
// admits, things must stand before creatures go to them, and what the save keeps for good widens it only at the end.

namespace {

constexpr int COIN_REWARD_AFTER_TIME = 3600;                 // seconds away
constexpr float STARS_DELAY = 1.3f;                          // after the camera has gone there, seconds

}  // namespace

void RoomBase::FirstFrame() try {
  Clock::SetTargetFrameRate(60);
  if (itemsDisplay) itemsDisplay->Init();
  if (popupsManager) popupsManager->Init();
  ++TempDataManager::Instance().RoomVisitCounter;
  ScaleByZ::offs = 0;
  TimeInRoom = 0;
  GameStarted();
} catch (...) {
  // Something that it needs is missing. Nobody is left behind the cover, and half a room saves nothing.
  if (gameParent) gameParent->SetActive(false);
  if (SceneTransitionController::instance) SceneTransitionController::instance->StartSceneLoad(Scenes::IntroScene);
  throw;
}

void RoomBase::GameStarted() {
  StartBeforeAnimalSpawn();
  LoadItems();
  SetMaxAnimalCount();
  AnimalBalancer::Instance().OnMovedToNewRoom();
  LoadAnimals();
  eggRewardsController->Init();
  StartAfterAnimalSpawn();
}

void RoomBase::StartBeforeAnimalSpawn() {
  if (TempDataManager::Instance().ReturnedFromMinigame) AnimalBalancer::Instance().LetOthersCome();
  uiManager->ToggleUI(true);
  animalsManager->InitFirstAnimal();
}

void RoomBase::LoadItems() {
  bdayController->Initialize();
  trashManager->Load(TrashLoadName());
  itemsDisplay->DisplayItems();
  float lastGiftX = 0;
  if (!giftsManager->TryInitGifts(itemsDisplay.Get(), lastGiftX)) return;
  ExtendRoom(false);
  SetCameraX(lastGiftX, true);
}

int RoomBase::CreatureCap(float shareOfFullWidth, int now, int most) {
  return std::clamp(int(shareOfFullWidth * float(most)), std::min(now, most), most);
}

void RoomBase::SetMaxAnimalCount() {
  ExtendRoom(false);
  const float share = (RoomWidthLeft + RoomWidthRight) / (maxRoomSizeLeft + maxRoomSizeRight);
  LogInfo(Text("Unlocked room amount: ", share));
  activeMaxAnimalCount = CreatureCap(share, activeMaxAnimalCount, maxAnimalCount);
  LogInfo(Text("Max animals allowed by room: ", activeMaxAnimalCount));
  AnimalBalancer::Instance().FirstTimeAnimalsInit();
}

void RoomBase::LoadAnimals() {
  std::vector<AnimalTypes> here;
  std::ranges::copy_if(EnumValues<AnimalTypes>(), std::back_inserter(here),
                       [this](AnimalTypes type) { return animalsManager->CanAnimalBeSpawnedInThisRoom(type); });
  clothSkinsController->InitializeAnimalsItemSkins(here);
  makeUpSkinsManager->InitializeAnimalsItemSkins(here);
  shopController->Initialize();
  for (AnimalTypes type : EnumValues<AnimalTypes>())
    if (type != AnimalTypes::None) animalsManager->SpawnExistingAnimal(type, false, true, 0);
  animalsManager->ResetSpawnedAnimalOrder();
  itemsDisplay->TryInitBeds();
  animalsManager->TryBeginAnimalReplacement();
  trashManager->SpawnRandomTrash(animalsManager->GetTrashCount());
  PlayerDataManager::Instance().LastTime = DateTime::Now();
  itemsDisplay->TryGiveAnimalItems();
  ExtendRoom(true);
}

void RoomBase::StartAfterAnimalSpawn() {
  TryCreateCoinRewardGift();
  TryActivateFoodUI();
  MusicController::PlayMusic(Track::Main);
  const bool changedRooms = SceneTransitionController::SceneToLoad != SceneTransitionController::SceneToUnload;
  TempDataManager& session = TempDataManager::Instance();
  const bool broughtAnimal = std::exchange(session.UsedAnimalToMoveBetweenRooms, false);
  if (roomDoor && !session.ReturnedFromMinigame && roomDoor->State != RoomDoorState::Locked && broughtAnimal && changedRooms)
    SetCameraX(roomDoor->Position().x, true);
  session.ReturnedFromMinigame = false;
}

/// Who was away for an hour finds some coins. There is one such gift at a time.
void RoomBase::TryCreateCoinRewardGift() {
  for (const GiftboxBase* box : gameParent->FindAllInChildren<GiftboxBase>())
    if (box->type == GiftboxType::Coins) SavedData::SetInt(SaveKeys::COIN_GIFT_ACTIVE, 1);
  const int64_t now = int(GetTime());          // as it is saved: from 2038 on, both begin anew
  if (now - SavedData::GetInt(EXIT_TIME_KEY, int(now)) < COIN_REWARD_AFTER_TIME || SavedData::GetInt(SaveKeys::COIN_GIFT_ACTIVE) == 1) return;
  giftsManager->CreateGiftWithDailyReward(true);
  SavedData::SetInt(EXIT_TIME_KEY, int(now));
}

// ---- Something new to look at ----

void RoomBase::ShowWithStars(SceneObject* thing, std::function<void()> unseen) {
  SetCameraX(thing->Position().x, true);
  CallLater(STARS_DELAY, [this, thing = Ref<SceneObject>(thing), unseen = std::move(unseen)] {
    if (!thing) return;
    if (!ObjIsInCameraArea(thing.Get())) return unseen();
    SpawnStarParticles(thing->Position());
    Reveal(thing.Get(), {.middle = 0, .restScale = thing->LocalScale().x});
  });
}

/// One that hangs in the other room stays unshown: the player will go there for something else. Where an egg or won clothes take the
/// view, it is shown next time.
void RoomBase::TryScrollToPaintings() {
  const int finished = std::exchange(TempDataManager::Instance().NewPaintingIndex, -1);
  for (const Ref<Painting>& painting : paintings)
    if (painting && !painting->IsDestroyed && painting->PictureIndex() == finished)
      return ShowWithStars(painting->Object(), [finished] { TempDataManager::Instance().NewPaintingIndex = finished; });
}
