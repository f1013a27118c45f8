#include "game/creatures/adult/animal_behaviour.h"
#include "engine/render/mesh_renderer.h"
#include "engine/scene/authored.h"
#include "game/creatures/adult/surroundings.h"
#include "game/creatures/baby/animal_baby_behaviour.h"
#include "game/creatures/records/animal_data_manager.h"
#include "game/creatures/roster/animal_balancer.h"
#include "game/creatures/roster/animals_manager.h"
#include "game/creatures/talk/mind_bubble.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/motion/follow_object.h"
#include "game/frame/motion/particles_controller.h"
#include "game/frame/motion/squash.h"
#include "game/frame/util/cool_down_timer.h"
#include "game/rooms/main_room.h"
#include "game/rooms/room_ui_manager.h"
#include "game/toys/gifts/gifts_data_manager.h"
#include "game/toys/gifts/gifts_manager.h"
#include "game/toys/items/items_display_main_room.h"
#include "game/toys/machines/machine_toy.h"
#include "game/toys/toys/toy_ball.h"
#include "sdk/save/saved_data.h"

// A tap on the newborn that can grow: an adult stands where it was, and the room may get something for it.

namespace {

constexpr const char* GAMES_UNLOCKED = "GamesUnlocked";
constexpr const char* FIRST_GIFT_COINS = "FirstGiftCoins";
constexpr float GROWN_SQUASH = 0.5f;                 // share of the adult's height: it springs up

/// The first adult in the room finds a bed and a trampoline.
void GiveFirstToys(RoomBase& room) {
  GiftsDataManager::Instance().AddLevelItemGift(RoomID::Main, 0).AddLevelItemGift(RoomID::Main, 0).SaveGifts();
  for (UnlockableItemType toy : {UnlockableItemType::Bed1, UnlockableItemType::Trampoline}) room.CreateItemLevelGift(int(toy));
}

}  // namespace

void AnimalBabyBehaviour::GrowUp() {
  AnimalDataManager::Instance().SetAnimalLifeType(animalType, AnimalLifeTypes::Adult);
  Init(*AnimalDataManager::Instance().GetAnimalData(animalType));
  RoomBase* room = RoomBase::instance.Get();
  if (!room) return;
  if (SavedData::GetInt(FIRST_GIFT_COINS) == 0 && room->giftsManager) {
    room->giftsManager->CreateGiftWithDailyReward();
    SavedData::SetInt(FIRST_GIFT_COINS, 1);
  }
  room->TryActivateFoodUI();
}

void AnimalBabyBehaviour::BecomeAdult() {
  SavedData::SetInt(GAMES_UNLOCKED, 1);
  RoomBase* room = RoomBase::instance.Get();
  if (const Ref<AnimalsManager> roster = Roster()) {
    if (roster->SpawnedAnimalCount() == 0) GiveFirstToys(*room);
    if (room->uiManager) room->uiManager->ToggleGamesButton(true);
    AnimalBehaviour* adult = roster->SpawnAdult(animalType, Position());
    if (adult) Squash(adult->skeletonAnimation->Object(), GROWN_SQUASH);
    SoundController::PlayAnimalSound(AnimalSounds::AnimalBirthday);
    RefreshMilkBottle();
    Surroundings::ShowStars(Position());
    if (room->itemsDisplay) room->itemsDisplay->TryGiveAnimalItems();
    if (auto* mainRoom = dynamic_cast<MainRoom*>(room)) mainRoom->TryDoSecondRoomUnlockSequence();
    if (auto* items = dynamic_cast<ItemsDisplayMainRoom*>(room->itemsDisplay.Get())) items->TrySpawnPortalBox(adult);
  }
  AnimalBalancer::Instance().AddNewAvailableAnimal(animalType);
  Object()->Destroy();
}

REGISTER_COMPONENT(AnimalBehaviour)
