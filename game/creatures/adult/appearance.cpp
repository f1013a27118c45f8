/*
 * Dresses a creature in layers that are changed apart from each other: the skin with its clothes
 * and make-up, and a mask that is read from a PNG file and shown on the object `hat`. Clothes that
 * come off for a while move from the skin into one of two lists, and `PutBackOn` moves them back.
 * `maskExists` decides whether the mask may be seen at all, whatever a caller asks for. Changes to
 * the slots of the skin end with `RefreshSkeletonSlots`, which brings them to the skeleton.
 */
#include "engine/data/describe.h"
#include "engine/data/files.h"
#include "engine/data/picture_file.h"
#include "engine/data/task_queue.h"
#include "engine/render/mesh_renderer.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/skins/cloth_skins_manager.h"
#include "game/creatures/skins/make_up_skins_manager.h"
#include "game/frame/audio/interaction_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/motion/particles_controller.h"
#include "game/frame/motion/shadow.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/scenes/scene_transition_controller.h"

namespace {

// A picture 700 pixels wide becomes 700 / 350 = 2 units wide.
constexpr float MASK_PIXELS_PER_UNIT = 350;          // in the space of its object

}  // namespace

// ---- Skin ----

void AnimalBehaviour::SetAnimalSkin() {
  const PlayerDataManager& player = PlayerDataManager::Instance();
  // Face paint alone counts as clothes here, since it needs the customization skin as well.
  HasClothes = !player.GetAnimalClothing(animalType).empty() || !player.GetAnimalFacePaint(animalType).empty();
  if (HasClothes) TryInitSkin();
  else AnimalSkinsManager::Instance().SetSkin(animalType, *skeletonAnimation);
}

void AnimalBehaviour::TryInitSkin() { AnimalSkinsManager::Instance().SetCustomizationSkin(animalType, *skeletonAnimation); }

// The order matters: the slots go back to their setup first, then the running animation is applied
// on top. The other way round, the reset would wipe out what the animation has just set in them.
void AnimalBehaviour::RefreshSkeletonSlots() {
  skeletonAnimation->Pose().SetSlotsToSetup();
  skeletonAnimation->Apply();
}

// ---- Clothes, off for a while ----

bool AnimalBehaviour::HideClothType(ClothType type, bool hideMask) {
  // This way of hiding the mask has particles and a sound, so it is taken only while the mask's
  // object is active.
  if (hideMask && hat && hat->IsActiveSelf()) ChangeMask(false);
  const size_t before = hiddenClothTypeItems.size();
  if (ClothSkinsManager* clothes = ClothSkinsManager::instance.Get())
    for (auto& item : clothes->RemoveAndGetSlotItems(animalType, type, true)) {
      // The list keeps one entry for each cloth type, the first that came, so that putting clothes
      // back doesn't add a type twice.
      auto same = [&](const auto& hidden) { return hidden.first == item.first; };
      if (std::ranges::none_of(hiddenClothTypeItems, same)) hiddenClothTypeItems.push_back(std::move(item));
    }
  RefreshSkeletonSlots();
  // True only when this call added something to the list: from 2 entries to 3 it is true, but a
  // type that was hidden before leaves 2 and gives false.
  return hiddenClothTypeItems.size() > before;
}

// `|=` doesn't stop at the first success, so each type is hidden. The types are called with
// `hideMask` false, and the mask goes once at the end, without particles or sound. The answer is
// about clothes alone: a mask that was hidden doesn't make it true.
bool AnimalBehaviour::HideAllClothes(bool hideMask) {
  bool any = false;
  for (ClothType type : EnumValues<ClothType>()) any |= HideClothType(type, false);
  if (hideMask) ToggleMask(false);
  return any;
}

// The particles and the sound of `ChangeMask` come only when there is a mask to show; the clothes
// come back in either case.
void AnimalBehaviour::ShowHiddenClothType(ClothType type, bool showMask) {
  if (showMask && maskExists && hat) ChangeMask(true);
  PutBackOn(hiddenClothTypeItems, [=](const auto& item) { return item.first == type; });
}

void AnimalBehaviour::ShowAllHiddenClothes(bool showMask) {
  PutBackOn(hiddenClothTypeItems, [](const auto&) { return true; });
  if (showMask) ToggleMask(true);
}

// Head pieces wait in a list of their own. `ShowAllHiddenClothes` therefore doesn't bring them
// back; only `ShowHeadGear` does.
void AnimalBehaviour::HideHeadGear() {
  ToggleMask(false);
  if (ClothSkinsManager* clothes = ClothSkinsManager::instance.Get())
    for (auto& item : clothes->RemoveAndGetSlotItems(animalType, ClothingSlot::Head, true)) hiddenClothSlotItems.push_back(std::move(item));
}

void AnimalBehaviour::ShowHeadGear() {
  ToggleMask(true);
  PutBackOn(hiddenClothSlotItems, [](const auto&) { return true; });
}

// `match` is called in two passes, once to put items on and once to drop them from the list, so it
// must answer the same for the same item both times. Items that don't match stay hidden for a
// later call.
template <class Match>
void AnimalBehaviour::PutBackOn(HiddenClothes& hidden, Match&& match) {
  if (auto skin = AnimalSkinsManager::Instance().GetCustomizationSkin(animalType))
    for (const auto& item : hidden)
      if (match(item)) ClothSkinsCacheManager::Instance().TryAddClothToCustomSkinFromCache(*skin, item.second);
  std::erase_if(hidden, match);
  RefreshSkeletonSlots();
}

// ---- Make-up ----

void AnimalBehaviour::RemoveMakeupOfType(MakeUpType type) {
  // What is worn is looked up in the player's data, not on the skin: a type that has no entry
  // there is left alone.
  const auto paint = PlayerDataManager::Instance().GetAnimalFacePaint(animalType);
  auto worn = paint.find(type);
  if (worn == paint.end() || !MakeUpSkinsManager::instance) return;
  MakeUpSkinsManager::instance->TryRemoveItemFromAnimalSkin(animalType, type, worn->second, false);
  RefreshSkeletonSlots();
}

// The stored paint is emptied last, because `RemoveMakeupOfType` reads from it which item to take
// off. Emptied first, it would leave nothing to find, and the paint would stay on the skin.
void AnimalBehaviour::RemoveAllMakeup() {
  for (MakeUpType type : EnumValues<MakeUpType>()) RemoveMakeupOfType(type);
  PlayerDataManager::Instance().SetAnimalFacePaint(animalType, {});
}

// ---- The drawn mask ----

std::string AnimalBehaviour::GetAnimalMaskPath(AnimalTypes type) { return Files::DataPath("Hat" + EnumName(type) + ".png"); }

// Null when there is no file or it can't be read as a picture. The wait comes before the look at
// the disk, so that a file still being written under this path is found whole.
std::shared_ptr<Material> AnimalBehaviour::TryLoadMask(AnimalTypes type) {
  const std::string path = GetAnimalMaskPath(type);
  TaskQueue::Wait(path);                       // it may just have been made
  std::optional<Image> image = Files::Exists(path) ? ReadPng(path) : std::nullopt;
  if (!image) return nullptr;
  auto material = std::make_shared<Material>();
  material->mainPicture = Picture::FromTexture(Texture::FromImage(*image), MASK_PIXELS_PER_UNIT);
  return material;
}

void AnimalBehaviour::ClearMask(AnimalTypes type) { Files::Remove(GetAnimalMaskPath(type)); }

void AnimalBehaviour::LoadMask() {
  std::shared_ptr<Material> mask = TryLoadMask(animalType);
  if (!mask) return;
  // Set before `ToggleMask`, which would otherwise keep the mask hidden.
  maskExists = true;
  maskMesh->SetMaterial(std::move(mask));
  ToggleMask(true);
}

void AnimalBehaviour::ToggleMask(bool visible) {
  if (hat) hat->SetActive(visible && maskExists);
}

// Particles and sound accompany hiding as well as showing. `ToggleMask` is the silent way.
void AnimalBehaviour::ChangeMask(bool visible) {
  ToggleMask(visible);
  if (maskParticles) {
    maskParticles->Object()->SetActive(true);
    maskParticles->Play();
  }
  SoundController::PlayInteractionSound(InteractionSounds::BoxOpen, {.volume = 0.4f, .spatial = true, .x = Position().x});
}

// Not for a while but for good: the picture's file goes too, so a later `LoadMask` has nothing to
// load.
void AnimalBehaviour::RemoveHat() {
  maskMesh->SetMaterial(nullptr);
  ToggleMask(false);
  if (!Files::Exists(GetAnimalMaskPath(animalType))) return;
  ClearMask(animalType);
  maskExists = false;
}

void AnimalBehaviour::ShowShadow(bool shown) {
  if (Shadow* shadow = FindInChildren<Shadow>()) shadow->Object()->SetActive(shown);
}

Routine AnimalBehaviour::ShowHatReceiveFX() {
  // The wait comes first, so that the state looked at below is the one the creature has once the
  // scene is open.
  co_await SceneTransitionController::UntilOpen();
  if (State() == AnimalState::InBed) ToggleMask(true);        // some beds have taken it off
  if (receiveHatFX) receiveHatFX->SetActive(true);
}
