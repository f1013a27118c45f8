/*
 * Fills the cells of both lists from the controller's data and hands the player's choices back to
 * the controller. SetCell sets the callbacks again on each fill, as a cell may show another row by
 * then. ShowWorn and FlipStickers correct the cells that exist just then; the others get the
 * current state when SetCell fills them.
 */
#include "game/minigames/masks/mask_lists.h"
#include "engine/scene/authored.h"
#include "game/minigames/masks/postcard_controller.h"

void MaskItemDataHolder::InitScroll() {
  if (recyclableScroll->IsBuilt()) recyclableScroll->Rebuild();
  else recyclableScroll->Build(this);
}

// ---- Masks ----

const std::vector<MaskItemData>& MaskDataHolder::Rows() const { return controller->data->masks; }

float MaskDataHolder::SetCell(SceneObject* cell, int index) {
  auto* button = cell->Find<MaskButton>();
  button->OnEquip = [this](MaskButton& one) { controller->TryEquipMask(*one.MaskData); };
  // The worn mask is told by its address, so WornMask must point into this same vector, not at a
  // copy.
  button->Initialize(Rows()[size_t(index)], controller->WornMask() == &Rows()[size_t(index)]);
  return -1;
}

void MaskDataHolder::ShowWorn(const MaskItemData* worn) {
  for (const UiList::Cell& cell : recyclableScroll->Cells())
    if (auto* button = cell.object ? cell.object->Find<MaskButton>() : nullptr) button->SetWorn(button->MaskData == worn);
}

// ---- Stickers ----

const std::vector<MaskItemData>& StickerDataHolder::Rows() const { return controller->data->stickers; }

float StickerDataHolder::SetCell(SceneObject* cell, int index) {
  auto* button = cell->Find<StickerButton>();
  button->OnTap = [this](const MaskItemData& row) { controller->PlaceSticker(row); };
  // The stamp goes back to the cell, so that the finger that took it out can go on moving it.
  button->OnTakenOut = [this](const MaskItemData& row, Vec2 pixels) { return controller->CreateStamp(row, pixels); };
  button->Initialize(Rows()[size_t(index)], flipped, recyclableScroll.Get());
  return -1;
}

void StickerDataHolder::FlipStickers() {
  flipped = !flipped;
  for (const UiList::Cell& cell : recyclableScroll->Cells())
    if (auto* button = cell.object ? cell.object->Find<StickerButton>() : nullptr) button->SetFlip(flipped);
}

REGISTER_COMPONENT(MaskDataHolder, StickerDataHolder)
