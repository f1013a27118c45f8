/*
 * Feeds the three lists of the dressing room, whose cells are filled on demand through
 * GetItemCount and SetCell. InitData stores the entries with the hanger in front and calls Fill,
 * which builds the list and raises OnDataReload a frame later; the panel then lets the buttons
 * spring up. Until then isReloading keeps newly filled cells at size zero.
 */
#include "game/minigames/dressup/cloth_scrolls.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/minigames/dressup/clothes_panel_controller.h"
#include "game/minigames/dressup/dress_up_controller.h"

namespace {
constexpr float SPEED_FACTOR = 1000;
}

void ClothPanelScrollController::Enabled() {
  next->WhilePointerDown = [this] { Move(1); };
  previous->WhilePointerDown = [this] { Move(-1); };
}

void ClothPanelScrollController::Disabled() {
  // The handlers hold this object, so they go when it is disabled; an arrow may already be gone.
  for (HoldButton* arrow : {next.Get(), previous.Get()})
    if (arrow) arrow->WhilePointerDown = nullptr;
}

void ClothPanelScrollController::Move(float direction) {
  // Scaled by the frame's time: at speed 1, a frame of 0.02 seconds moves the content by 20 units.
  scroll->content->SetAnchoredPosition(scroll->content->AnchoredPosition() + Vec2(0, direction * scrollSpeed * Clock::DeltaTime() * SPEED_FACTOR));
}

void ClothPanelScrollController::Fill() {
  // Must be set before the list is built, because SetCell reads it through PrepareToShow.
  isReloading = true;
  if (scroll->IsBuilt()) {
    scroll->Rebuild();
    scroll->JumpTo(0);
  } else {
    scroll->Build(this);
  }
  // The lambda captures nothing and takes the object as a parameter: parameters live on in the
  // coroutine, whereas captures would die with the temporary lambda.
  StartRoutine([](ClothPanelScrollController* self) -> Routine {
    co_await NextFrame();
    // Cleared before the event, so cells filled from now on appear at full size.
    self->isReloading = false;
    self->OnDataReload.Raise();
  }(this));
}

void ClothPanelScrollController::PrepareToShow(const DressUpCell& cell) const {
  SceneObject* content = cell.contentParentTransform.Get();
  // In a new list an old growth is stopped and the cell hidden. Otherwise a growth that still runs
  // may finish, and a resting cell is made whole.
  if (isReloading) Tweens::Cancel(content);
  if (isReloading || !Tweens::IsRunning(content)) content->SetLocalScale(isReloading ? 0 : 1);
}

// ---- Clothes ----

void ClothItemScroll::InitData(Clothes data, const std::string& wornName) {
  // An empty name is replaced, so that it can't match an entry whose own name is empty.
  itemName = wornName.empty() ? NO_CLOTH : wornName;
  buttonData = std::move(data);
  // The hanger takes index 0, so the first piece of clothing is at index 1.
  buttonData.insert(buttonData.begin(), removeButtonData);
  Fill();
}

float ClothItemScroll::SetCell(SceneObject* cell, int index) {
  const TableAsset<ClothData>& data = buttonData[size_t(index)];
  auto* button = cell->Find<ClothButton>();
  controller->AddClothButtonCallback(*button);
  button->MarkChosen(itemName == data->Name());
  button->SetData(data, IsClothUnlocked(*data));
  PrepareToShow(*button);
  // A height of zero or less is passed on as -1.
  return CellLength(data->cellHeightInScroll);
}

bool ClothItemScroll::IsClothUnlocked(const ClothData& data) {
  PlayerDataManager& player = PlayerDataManager::Instance();
  if (data.unlockType != ClothUnlockType::Gift || player.IsClothUnlocked(data.Type(), data.Name())) return true;
  // This check can also write: a gift found on a creature is unlocked for the player on the spot.
  for (const auto& [animal, worn] : player.GetAnimalsClothing())
    if (FindOr(worn, data.Type()) == data.Name()) {
      player.UnlockCloth(data.Type(), data.Name());
      return true;
    }
  return false;
}

// ---- Sets ----

void ClothSetScroll::InitData(Sets sets) {
  buttonData = std::move(sets);
  // The list holds sets, so the hanger's clothing entry is turned into a set of its own.
  auto nothing = std::make_shared<Table<ClothSetData>>();
  nothing->InitFromClothData(*removeButtonData);
  buttonData.insert(buttonData.begin(), TableAsset<ClothSetData>(nothing));
  Fill();
}

float ClothSetScroll::SetCell(SceneObject* cell, int index) {
  const TableAsset<ClothSetData>& data = buttonData[size_t(index)];
  auto* button = cell->Find<ClothSetButton>();
  controller->AddClothSetCallback(*button);
  button->SetData(data);
  PrepareToShow(*button);
  return CellLength(data->cellHeightInScroll);
}

// ---- Tabs ----

float ClothTypeScroll::SetCell(SceneObject* cell, int index) {
  const ClothTypeButtonData& row = ButtonData()[size_t(index)];
  auto* button = cell->Find<ClothTypeButton>();
  const DressUpController& scene = *controller->dressUpController;
  // A tab warns only if the scene has a mask and the tab's clothes would remove it.
  button->SetData(row, scene.HasMask && controller->RemovesMask(row.types), scene.dressupSceneId);
  button->MarkChosen(controller->IsSelected(row.types));
  controller->SetTypeButtonCallback(*button);
  PrepareToShow(*button);
  return -1;
}

REGISTER_COMPONENT(ClothItemScroll, ClothSetScroll, ClothTypeScroll)
