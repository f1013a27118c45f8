/*
 * Fills the cells of clothes, sets and tabs from their data and passes taps on to the owner's
 * OnClick. Cells are reused, so each SetData must overwrite whatever the previous entry left:
 * pictures, lock, badge and data. The base hooks the button to the virtual Clicked and keeps
 * isChosen, which mutes taps on a chosen piece or tab.
 */
#include "game/minigames/dressup/cloth_buttons.h"
#include "engine/scene/authored.h"
#include "engine/scene/tween.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/audio/ui_sounds.h"

namespace {
constexpr float WARNING_SCALE = 1.2f, WARNING_TIME = 0.8f;     // seconds each way
constexpr float RATTLE = 14, RATTLE_TIME = 0.07f;              // degrees; seconds each way
}

void DressUpCell::Created() {
  button->onClick.Add(this, [this] { Clicked(); });
}

void DressUpCell::MarkChosen(bool value) {
  isChosen = value;
  if (chosenMark) chosenMark->SetActive(value);
}

/// `place`: from the button's middle; none: where it is authored.
void DressUpCell::ShowBadge(NotificationLocation location, const std::string& thing, const Vec2* place) {
  // The badge is moved before it is initialised; without a place it stays where it is.
  if (place) notification->Find<UiRect>()->SetAnchoredPosition(*place);
  notification->InitNotification(NotificationKey(location, thing), NotificationType::Clothes, !thing.empty());
}

// ---- Clothes ----

void ClothButton::SetData(const Item& data, bool unlocked) {
  Data = data;
  isUnlocked = unlocked;
  image->pictures = {data->icon};
  image->Box()->SetAnchoredPosition({0, data->iconOffsetY});
  // Set for both cases, since the last entry in this cell may have been locked.
  LockIcon->Object()->SetActive(!isUnlocked);
  giftFade->SetActive(!isUnlocked);
  const Vec2 badge(data->notificationX, data->notificationY);
  ShowBadge(NotificationLocation::ClothesItems, data->Name(), &badge);
}

void ClothButton::Clicked() {
  notification->TryRemoveNotification();
  SoundController::PlayUISound(UISounds::Pop);
  SceneObject* lock = LockIcon->Object();
  // A lock that still rattles is left alone, so quick taps don't start a second turn from a tilted
  // angle.
  if (!isUnlocked && !Tweens::IsRunning(lock)) Tweens::Rotate(lock, RATTLE, RATTLE_TIME).SetEase(Ease::InOutSine).SetThereAndBack(6);
  // A locked piece is reported too, and the owner decides. The copy keeps the argument valid if
  // SetData replaces Data during the call.
  if (OnClick && !isChosen) OnClick(Item(Data), isUnlocked);          // the list may fill this cell anew meanwhile
}

// ---- Sets ----

void ClothSetButton::SetData(const Item& data) {
  Data = data;
  // The figure comes first and the parts follow, so three parts make four pictures; a set without
  // parts shows its own icon instead.
  image->pictures = {figure};
  for (const TableAsset<ClothData>& part : data->setParts) image->pictures.push_back(part->icon);
  if (data->setParts.empty()) image->pictures = {data->icon};
  // Only the height comes from the data; the badge keeps its present x.
  const Vec2 badge(notification->Find<UiRect>()->AnchoredPosition().x, data->notificationY);
  ShowBadge(NotificationLocation::ClothesSets, data->itemName, &badge);
}

void ClothSetButton::Clicked() {
  notification->TryRemoveNotification();
  SoundController::PlayUISound(UISounds::Pop);
  // No check of isChosen here: the same set can be applied again and again.
  if (OnClick) OnClick(Item(Data));
}

// ---- Tabs ----

void ClothTypeButton::SetData(const ClothTypeButtonData& data, bool maskIconState, const std::string& dressupId) {
  Types = data.types;
  image->pictures = {data.buttonSprite};
  // No types means the tab of sets, which shows the figure before its own picture.
  if (Types.empty()) image->pictures.insert(image->pictures.begin(), figure);
  ToggleMaskRemoveIcon(maskIconState);
  // The scene's id is part of the key, so each scene has its own badge for a tab. The panel builds
  // the same key when it clears the badge of a tab without a cell.
  ShowBadge(NotificationLocation::ClothesTypes, Text(dressupId, "_", data.id), nullptr);
}

void ClothTypeButton::ToggleMaskRemoveIcon(bool isEnabled) {
  // Stopped and reset first, or a pulse cut off midway would leave the icon too large.
  Tweens::Cancel(maskRemoveIcon.Get());
  maskRemoveIcon->SetLocalScale(1);
  maskRemoveIcon->SetActive(isEnabled);
  if (isEnabled) Tweens::Scale(maskRemoveIcon.Get(), WARNING_SCALE, WARNING_TIME).SetEase(Ease::InOutBack).SetThereAndBack();
}

void ClothTypeButton::Clicked() {
  SoundController::PlayUISound(UISounds::ButtonClick);
  if (OnClick && !isChosen) OnClick(std::vector<ClothType>(Types));
}

REGISTER_COMPONENT(ClothButton, ClothSetButton, ClothTypeButton)
