/*
 * Runs the dressing scene from black fade to exit. FirstFrame prepares creature, mask and button
 * while the fade is still black, and StartIntroAnimation hands over the controls once it has
 * lifted. The panel then calls the dressing methods, which change the items in the clothes
 * manager, renew the look with RefreshSkeleton and store the result with SaveClothes, in that
 * order. OnHomeClick locks the controls and leaves through JumpToExit and Exit. `type`, set in
 * ShowAnimal, decides whose clothes and mask are meant.
 */
#include "game/minigames/dressup/dress_up_controller.h"
#include "engine/render/mesh_renderer.h"
#include "engine/scene/authored.h"
#include "engine/scene/tween.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/skins/make_up_skins_manager.h"
#include "game/creatures/skins/selected_animal.h"
#include "game/frame/audio/main_room_toys_sounds.h"
#include "game/frame/audio/music_controller.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/audio/ui_sounds.h"
#include "game/frame/progress/gifts_data_manager.h"
#include "game/frame/scenes/scene_transition_controller.h"
#include "game/frame/ui/global_message.h"

namespace {

constexpr const char* FIRST_TIME_DRESS_UP_KEY = "FirstDressUp";
constexpr float FADE_IN_OUT_DURATION = 0.8f, DIP_DURATION = 0.15f, DIP_ALPHA = 0.1f;
constexpr float BUTTON_SHOW_TIME = 0.55f, BUTTON_HIDE_TIME = 0.25f, COVER_DELAY = 0.15f;

}  // namespace

// ---- The start ----

void DressUpController::FirstFrame() {
  MusicController::PlayMusic(Track::DressUp);
  if (SceneTransitionController::instance) SceneTransitionController::instance->HideLoadingScreen(0, true);
  GiftsDataManager::Instance().TryAddFirstVisitCoins(FIRST_TIME_DRESS_UP_KEY, rewards->firstDressUpBonusCoins);
  animalClickableArea->Object()->SetActive(false);
  // Opaque before the creature is loaded, so that nobody sees it being dressed.
  fade->SetColor({0, 0, 0, 1});
  fade->Object()->SetActive(true);
  // Must precede TryInitializeMask, which looks the mask up by the `type` set here.
  ShowAnimal();
  Tweens::Fade(fade->Object(), 0, FADE_IN_OUT_DURATION).OnComplete([this] { StartIntroAnimation(); });
  TryInitializeMask();
  ShowRemoveButton(!animalClothesManager->CurrentItems().empty());
}

void DressUpController::ShowAnimal() {
  type = ShowSelectedAnimal(*animal);
  animalClothesManager->LoadItemsData(type);
  // A link may come from where its clothes were off: the bath, a bed, the make-up table.
  animalClothesManager->RefreshSkinsFromCache(*AnimalSkinsManager::Instance().GetCustomizationSkin(type));
  animalController = animalAnimations->Init(animal.Get());
  animalController->PlayAnimation(dressUpAnimationsController->ByeAnimation(), 0, true);
  RefreshSkeleton();
}

void DressUpController::TryInitializeMask() {
  std::shared_ptr<Material> picture = AnimalBehaviour::TryLoadMask(type);
  if (!picture) return;
  maskRenderer->SetMaterial(std::move(picture));
  mask->SetActive(true);
  HasMask = true;
}

void DressUpController::StartIntroAnimation() {
  fade->Object()->SetActive(false);
  ToggleUI(true);
  SoundController::PlayMainRoomToySound(MainRoomToysSounds::RockingHorseForth, {.evenDuringTransition = true});
  dressUpAnimationsController->StartPlayIdles();
  animalClickableArea->Object()->SetActive(true);
  SoundController::PlayAnimalSound(AnimalSounds::AnimalHappy, {.evenDuringTransition = true});
}

void DressUpController::ToggleUI(bool state) {
  for (const Ref<SceneObject>& part : uiObjects) part->SetActive(state);
}

void DressUpController::ShowRemoveButton(bool isEnabled) {
  // Stores the new state and compares the old one, so repeated calls don't restart the animation.
  if (std::exchange(isRemoveButtonShown, isEnabled) == isEnabled) return;
  SceneObject* button = btnRemoveAllClothes->Object();
  // A hide still running would otherwise shrink the button and deactivate it while it is meant to
  // grow.
  Tweens::Cancel(button);
  if (isEnabled) {
    button->SetLocalScale(0);
    button->SetActive(true);
    Tweens::Scale(button, 1, BUTTON_SHOW_TIME).SetEase(Ease::OutBounce);
  } else {
    Tweens::Scale(button, 0, BUTTON_HIDE_TIME).OnComplete([button] { button->SetActive(false); });
  }
}

// ---- Dressing ----

void DressUpController::RefreshSkeleton() {
  // Slots return to the setup pose first, or attachments of clothes just taken off could stay;
  // Apply then lays the current animation over it.
  animal->Pose().SetSlotsToSetup();
  animal->Apply();
  clothesRail->Play("brushed");
}

/// What covers the mask takes it off for good.
void DressUpController::TryRemoveMask(ClothType coveredBy) {
  // A type without a row in the table leaves the mask on. The stored mask is cleared in
  // SaveClothes, which reads HasMask, so callers do this before they save.
  const SlotAttachment* row = animalClothesManager->AttachmentsData().Find(coveredBy);
  if (!HasMask || !row || !row->removesMask) return;
  HasMask = false;
  mask->SetActive(false);
  clothesPanel->ToggleMaskWarnings(false);
}

void DressUpController::ChangeCloth(const ClothData& data) {
  ShowRemoveButton(true);
  TryRemoveMask(data.Type());
  animalClothesManager->AddItem(data);
  RefreshSkeleton();
  SaveClothes();
  lastClothStyle = data.style;
  dressUpAnimationsController->PlayClothAnimation(lastClothStyle);
  particlesController->PlayClothParticles(data.Type());
}

void DressUpController::ApplySet(const ClothSetData& data) {
  // False keeps the button in place, since other clothes follow at once. The bare state is saved
  // in between; the save below stores the full set.
  RemoveAllClothes(false);
  for (const TableAsset<ClothData>& part : data.setParts) {
    particlesController->PlayClothParticles(part->Type());
    animalClothesManager->AddItem(*part);
    TryRemoveMask(part->Type());
  }
  RefreshSkeleton();
  SaveClothes();
  lastClothStyle = data.style;
  dressUpAnimationsController->PlayClothAnimation(lastClothStyle);
  ShowRemoveButton(true);
}

void DressUpController::RemoveCloth() {
  // When nothing came off, there is nothing to show or save.
  if (!animalClothesManager->TryRemoveItems(clothesPanel->CurrentTypes(), false)) return;
  for (ClothType each : clothesPanel->CurrentTypes()) particlesController->PlayClothParticles(each);
  RefreshSkeleton();
  SaveClothes();
  // Clothes of other tabs may still be on, so the button goes only with the last item.
  ShowRemoveButton(!animalClothesManager->CurrentItems().empty());
}

void DressUpController::RemoveAllClothes(bool hideRemoveButton) {
  animalClothesManager->RemoveAllItems(false);
  clothesPanel->UpdateClothesInteraction(ClothItemScroll::NO_CLOTH);
  RefreshSkeleton();
  SaveClothes();
  if (hideRemoveButton) ShowRemoveButton(false);
}

void DressUpController::OnRemoveAllClothesClick() {
  SoundController::PlayUISound(UISounds::ButtonClick);
  RemoveAllClothes(true);
}

void DressUpController::OnAnimalTap() { dressUpAnimationsController->PlayClothAnimation(lastClothStyle); }

std::string DressUpController::WornOf(const std::vector<ClothType>& types) const {
  // The order is that of the worn items, not of `types`: with several matches, the first worn one
  // found gives the name.
  for (const auto& [worn, name] : animalClothesManager->CurrentItems())
    if (Contains(types, worn)) return name;
  return "";
}

// ---- Another list ----

void DressUpController::BehindFade(std::function<void()> change) {
  SceneObject* cover = fade->Object();
  cover->SetActive(true);
  Tweens::Cancel(cover);
  // `change` moves into the closure because it runs after this method has returned. The lists swap
  // when the cover reaches an alpha of 0.1, and at the end it goes inactive so that touches get
  // through again.
  Tweens::Fade(cover, DIP_ALPHA, DIP_DURATION).OnComplete([cover, change = std::move(change)] {
    change();
    Tweens::Fade(cover, 0, DIP_DURATION).OnComplete([cover] { cover->SetActive(false); });
  });
}

void DressUpController::ChangeClothType() {
  // Types and worn item are read when the dip is deepest, not at the click, so a tab changed in
  // between is the one that loads.
  BehindFade([this] { clothesPanel->LoadClothType(WornOf(clothesPanel->CurrentTypes())); });
}

void DressUpController::OnSetButtonClick() {
  BehindFade([this] { clothesPanel->LoadClothSets(); });
}

void DressUpController::SaveClothes() const {
  hint->hasMade = !animalClothesManager->CurrentItems().empty();
  animalClothesManager->SaveSkinData();
  if (!HasMask) AnimalBehaviour::ClearMask(type);
}

// ---- Leaving ----

void DressUpController::OnHomeClick() {
  ToggleUI(false);
  // A second tap would start another JumpToExit beside the first.
  btnHome->SetInteractable(false);
  animalClickableArea->Object()->SetActive(false);
  SoundController::PlayUISound(UISounds::ButtonExit);
  fade->Object()->SetActive(true);             // clear, it catches all touches
  // Otherwise an approving sound still waiting could break into the goodbye.
  dressUpAnimationsController->CancelDelayedSound();
  if (GlobalMessage::IsActive()) GlobalMessage::instance->HideMessage();
  const TrackEntry bye = animalController->PlayAnimation(dressUpAnimationsController->ByeAnimation(), 0, false);
  StartRoutine(JumpToExit(bye.Duration()));
}

Routine DressUpController::JumpToExit(float byeTime) {
  // The goodbye plays out first; byeTime is the duration of the entry that OnHomeClick started.
  co_await Seconds(byeTime);
  animalController->PlayAnimation(animalAnimations->animationsData->happy, false);
  MusicController::StopCurrentTrack();
  co_await Seconds(COVER_DELAY);
  SceneTransitionController::instance->CoverThen(this, [this] { Exit(); });
}

void DressUpController::Exit() {
  ClothSkinsCacheManager::Instance().CleanUnusedItemSkinsCache();
  MakeUpSkinsManager::instance->TryRemoveNonMainSceneMakeUpAssets(type);
  SceneTransitionController::instance->StartSceneLoad(Scenes::MainRoom);
}

REGISTER_COMPONENT(DressUpController)
