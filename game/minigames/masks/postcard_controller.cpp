#include "game/minigames/masks/postcard_controller.h"
#include "engine/scene/authored.h"
#include "engine/scene/tween.h"
#include "engine/ui/ui_skeleton.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/skins/animal_skins_manager.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/interaction_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/audio/ui_sounds.h"
#include "game/frame/motion/reveal.h"
#include "game/frame/progress/animal_data_manager.h"
#include "game/frame/progress/gifts_data_manager.h"
#include "game/frame/progress/temp_data_manager.h"
#include "game/frame/scenes/scene_transition_controller.h"
#include "game/minigames/masks/mask_cells.h"

namespace {

constexpr float PANEL_OFFSET = 560, IN_TIME = 0.5f, OUT_TIME = 0.4f;   // canvas units, seconds
constexpr float DONE_TIME = 1.3f;                                      // in which the friend is glad

std::shared_ptr<const Picture> WornMask(AnimalTypes type) {
  const std::shared_ptr<Material> material = AnimalBehaviour::TryLoadMask(type);
  return material ? material->mainPicture : nullptr;
}

}  // namespace

// ---- The steps ----

void PostcardController::FirstFrame() {
  ShowFriends();
  for (const MaskItemData& row : data->masks) {
    SceneObject* cell = maskCell.Instantiate(maskPanel->FindChild("Content"));
    cell->FindChild("Picture")->Find<UiImage>()->picture = row.sprite;
    cell->Find<UiButton>()->onClick.Add(this, [this, &row] { EquipMask(row); });
  }
  FillStickers();
  SetStep(Step::Friend);
  if (SceneTransitionController::instance) SceneTransitionController::instance->HideLoadingScreen(0, true);
}

void PostcardController::SetStep(Step next) {
  step = next;
  selection->SetActive(step == Step::Friend);
  hero->Object()->SetActive(step != Step::Friend);
  homeButton->Object()->SetActive(step == Step::Friend);
  backButton->Object()->SetActive(step == Step::Mask || step == Step::Stickers);
  doneButton->Object()->SetActive(step == Step::Stickers || (step == Step::Mask && mask->sprite));
  Slide(maskPanel.Get(), step == Step::Mask);
  Slide(stickerPanel.Get(), step == Step::Stickers);
}

void PostcardController::Slide(SceneObject* panel, bool in) {
  Tweens::Cancel(panel);
  panel->Find<UiRect>()->MoveTo({0, in ? 0 : -PANEL_OFFSET}, in ? IN_TIME : OUT_TIME).SetEase(in ? Ease::OutSine : Ease::InSine);
}

void PostcardController::ShowFriends() {
  for (AnimalTypes type : EnumValues<AnimalTypes>()) {
    if (type == AnimalTypes::None || AnimalDataManager::Instance().GetAnimalLifeType(type) != AnimalLifeTypes::Adult) continue;
    SceneObject* cell = friendCell.Instantiate(selectionContent.Get());
    AnimalSkinsManager::Instance().SetSkin(type, *cell->FindInChildren<UiSkeleton>());
    cell->Find<UiButton>()->onClick.Add(this, [this, type] { ChooseFriend(type); });
    SceneObject* worn = cell->FindChild("Mask");
    const std::shared_ptr<const Picture> picture = WornMask(type);
    worn->SetActive(picture != nullptr);
    if (picture) worn->Find<UiImage>()->picture = PictureAsset(picture);
  }
}

void PostcardController::ChooseFriend(AnimalTypes type) {
  who = type;
  SoundController::PlayUISound(UISounds::ButtonClick);
  SoundController::PlayAnimalSound(AnimalSounds::AnimalHappy);
  AnimalSkinsManager::Instance().SetSkin(type, *hero);
  mask->sprite = {};
  SetStep(Step::Mask);
  Play("jump", false);
}

void PostcardController::EquipMask(const MaskItemData& row) {
  SoundController::PlayUISound(UISounds::ButtonClick);
  SoundController::PlayAnimalSound(AnimalSounds::AnimalHappy);
  mask->sprite = row.sprite;
  doneButton->Object()->SetActive(true);
  Play("youWon", false);
}

void PostcardController::Play(const char* animation, bool loop) {
  hero->Animations().Set(0, animation, loop);
  if (!loop) hero->Animations().Queue(0, "idle", true);
}

void PostcardController::Back() {
  SoundController::PlayUISound(UISounds::ButtonClick);
  ClearStickers();
  SetStep(step == Step::Stickers ? Step::Mask : Step::Friend);
}

void PostcardController::Done() {
  SoundController::PlayUISound(UISounds::ButtonClick);
  if (step == Step::Mask) SetStep(Step::Stickers);
  else if (step == Step::Stickers) Complete();
}

void PostcardController::Complete() {
  if (!SaveHat()) return LeaveScene(TempDataManager::Instance().PreviousRoomScene());
  TakeOffWhatHidesIt();
  TempDataManager::Instance().HatRecipientAnimal = who;
  GiftsDataManager::Instance().TryAddMaskBonusCoins(rewardsData->firstMaskCreateBonusCoins);
  SetStep(Step::Leaving);
  Play("youWon", true);
  CallLater(DONE_TIME, [this] { LeaveScene(Scenes::MainRoom); });
}

void PostcardController::ReturnHome() {
  SoundController::PlayUISound(UISounds::ButtonClick);
  LeaveScene(TempDataManager::Instance().PreviousRoomScene());
}

void PostcardController::LeaveScene(Scenes scene) {
  homeButton->SetInteractable(false);
  SceneTransitionController::instance->CoverThen(this, [scene] { SceneTransitionController::instance->StartSceneLoad(scene); });
}

REGISTER_COMPONENT(PostcardController)
