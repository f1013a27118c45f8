/*
 * Fills the cells of the mask and sticker lists from table rows and passes touches on through
 * callbacks. What a drag on a sticker means is settled once, at its start: it either scrolls the
 * list or takes a sticker out. An entry in carried keeps that choice for each finger, so its later
 * events go to the same receiver.
 */
#include "game/minigames/masks/mask_cells.h"
#include "engine/scene/authored.h"

namespace {

void ShowBadge(NotificationController& badge, NotificationLocation location, int id) {
  badge.InitNotification(NotificationKey(location, std::to_string(id)), NotificationType::Masks, true);
}

}  // namespace

void MaskButton::Initialize(const MaskItemData& row, bool isWorn) {
  MaskData = &row;
  img->pictures = {row.sprite};
  SetWorn(isWorn);
  ShowBadge(*notification, NotificationLocation::Mask, row.id);
}

void MaskButton::TryEquip() {
  notification->TryRemoveNotification();
  if (OnEquip) OnEquip(*this);
}

void StickerButton::Initialize(const MaskItemData& row, bool flipped, UiScrollView* list) {
  StickerData = &row;
  scrollRect = list;
  img->picture = row.sprite;
  SetFlip(flipped);
  ShowBadge(*notification, NotificationLocation::MaskSticker, row.id);
}

void StickerButton::OnPointerClick(const PointerEvent&) {
  notification->TryRemoveNotification();
  OnTap(*StickerData);
}

void StickerButton::OnDragBegin(const PointerEvent& event) {
  const Vec2 way = event.position - event.pressPosition;
  // Up by 50 and aside by 30 takes a sticker out; up by 30 and aside by 50 scrolls, as does an
  // exact diagonal.
  if (way.y <= std::abs(way.x)) return scrollRect->OnDragBegin(event);
  notification->TryRemoveNotification();
  // A null result is stored too: this finger then moves neither a sticker nor the list.
  carried[event.finger] = OnTakenOut(*StickerData, event.position);
}

void StickerButton::OnDrag(const PointerEvent& event) {
  const auto taken = carried.find(event.finger);
  if (taken == carried.end()) scrollRect->OnDrag(event);
  else if (taken->second) taken->second->Hold(event.position);
}

void StickerButton::OnDragEnd(const PointerEvent& event) {
  const auto taken = carried.extract(event.finger);
  if (taken.empty()) scrollRect->OnDragEnd(event);
  else if (taken.mapped()) taken.mapped()->Release();
}

REGISTER_COMPONENT(MaskButton, StickerButton)
