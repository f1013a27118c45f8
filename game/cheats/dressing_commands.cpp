/*
 * Dresses or paints all unlocked animals by chance, or takes everything off again. The choice for
 * each animal is collected in a map from type to item name and handed to PlayerDataManager, which
 * works with or without an open room. Only where a room is open are the animals on the screen
 * changed too, through the roster and the room's skin managers. For clothes the order is: hide the
 * old ones, store the new ones, show them, reload the scene.
 */
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "game/cheats/commands.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/roster/animal_balancer.h"
#include "game/creatures/roster/animals_manager.h"
#include "game/creatures/skins/cloth_skins_manager.h"
#include "game/creatures/skins/make_up_skins_manager.h"
#include "game/frame/progress/animal_data_manager.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/rooms/room_base.h"

namespace {

using enum ClothType;
using Clothing = PlayerDataManager::WornByType<ClothType>;

/// One of these stays, by chance.
ClothType KeepOne(Clothing& clothing, const std::vector<ClothType>& types) {
  // The pick is made from the list, not from what is worn. If Tiara is picked and the animal has
  // only a Hat, the Hat goes and nothing of this group stays. The result is thus the type picked,
  // worn or not.
  const ClothType kept = Random::Pick(types);
  for (const ClothType type : types)
    if (type != kept) clothing.erase(type);
  return kept;
}

/// What goes together, and not all of it.
void Thin(Clothing& clothing) {
  KeepOne(clothing, {Bow, Clipper, Tiara, Hat, Bow2});
  // A dress takes the place of both trousers and skirt; with either shirt one of the two may stay.
  if (KeepOne(clothing, {TankShirt, Shirt, Dress}) == Dress) {
    clothing.erase(Pants);
    clothing.erase(Skirt);
  } else {
    KeepOne(clothing, {Pants, Skirt});
  }
  // Every piece that is left gets its own roll, so an animal can also end up with nothing on.
  std::erase_if(clothing, [](const auto&) { return Random::Value() > 0.7f; });
}

template <class Type, class Items>
void PutOne(const Items& items, PlayerDataManager::WornByType<Type>& worn) {
  // A type without items gets no entry in the map, and there is nothing to pick from.
  if (items.empty()) return;
  const auto& item = Random::Pick(items);
  worn[item->Type()] = item->Name();
}

void HideClothes() {
  if (!RoomBase::instance) return;
  Roster()->TryInitSkins();
  for (const ClothType type : EnumValues<ClothType>()) Roster()->HideAllAnimalClothesOfType(type);
}

template <class Skins>
void ShowWorn(const Ref<Skins>& skins) {
  skins->InitializeAnimalsItemSkins(AnimalBalancer::Instance().AnimalsInRoom());
  Roster()->RefreshAnimalSkeletonSlots();
}

}  // namespace

void DressUpAll(const std::string& entered) {
  const bool isFull = EqualIgnoringCase(Argument(entered).value_or(""), "full");
  // One list for each type, because PutOne takes a single item from a list. One list of all
  // clothes would give each animal just one piece. Loading happens once, before the loop over the
  // animals.
  std::vector<ClothSkinsCacheManager::Clothes> wardrobe;
  for (const ClothType type : EnumValues<ClothType>()) wardrobe.push_back(ClothSkinsCacheManager::Instance().LoadRegularClothesByTypes({type}));
  HideClothes();
  for (const AnimalTypes animal : AnimalDataManager::Instance().GetUnlockedAnimals()) {
    Clothing clothing;
    for (const ClothSkinsCacheManager::Clothes& clothes : wardrobe) PutOne(clothes, clothing);
    // With "full" nothing is thinned, so an animal may wear a dress, trousers and a skirt at once.
    if (!isFull) {
      AnimalBehaviour::ClearMask(animal);
      Thin(clothing);
    }
    PlayerDataManager::Instance().SetAnimalClothing(animal, clothing);
  }
  if (!RoomBase::instance) return;
  ShowWorn(RoomBase::instance->clothSkinsController);
  ReloadScene();
}

void ApplyMakeupToAll(const std::string&) {
  std::vector<std::vector<MakeUpSkinsCacheManager::Item>> tools;
  for (const MakeUpType type : EnumValues<MakeUpType>()) tools.push_back(MakeUpSkinsCacheManager::Instance().LoadItemsDataByType(type));
  for (const AnimalTypes animal : AnimalDataManager::Instance().GetUnlockedAnimals()) {
    PlayerDataManager::WornByType<MakeUpType> paint;
    for (const auto& ofType : tools) PutOne(ofType, paint);
    PlayerDataManager::Instance().SetAnimalFacePaint(animal, paint);
  }
  // Without a room the make-up is only stored.
  if (!RoomBase::instance) return;
  Roster()->TryInitSkins();
  ShowWorn(RoomBase::instance->makeUpSkinsManager);
}

void ClearDressup(const std::string&) {
  // Hiding needs a room and does nothing without one; the stored clothes are cleared in either
  // case.
  HideClothes();
  PlayerDataManager::Instance().ClearClothingData();
}

void ClearMakeUp(const std::string&) {
  if (RoomBase::instance)
    for (const MakeUpType type : EnumValues<MakeUpType>()) Roster()->RemoveAllMakeupOfType(type);
  PlayerDataManager::Instance().ClearAnimalFacepaintData();
}
