#pragma once
#include "engine/ui/ui_list.h"
#include "game/minigames/masks/mask_cells.h"

class PostcardController;

/// Base of what the two lists show.
class MaskItemDataHolder : public Component, public UiListSource {
 public:
  void InitScroll();                           // later it only fills the list anew
  int GetItemCount() override { return int(Rows().size()); }

  Ref<PostcardController> controller;
  Ref<UiList> recyclableScroll;

  BOOST_DESCRIBE_CLASS(MaskItemDataHolder, (Component), (controller, recyclableScroll), (), ())

 protected:
  virtual const std::vector<MaskItemData>& Rows() const = 0;
};

class MaskDataHolder : public MaskItemDataHolder {
 public:
  void ShowWorn(const MaskItemData* worn);     // marks it
  float SetCell(SceneObject* cell, int index) override;
  BOOST_DESCRIBE_CLASS(MaskDataHolder, (MaskItemDataHolder), (), (), ())

 private:
  const std::vector<MaskItemData>& Rows() const override;
};

class StickerDataHolder : public MaskItemDataHolder {
 public:
  void FlipStickers();                         // those that are placed from now on are mirrored, or no longer
  bool Flipped() const { return flipped; }
  float SetCell(SceneObject* cell, int index) override;
  BOOST_DESCRIBE_CLASS(StickerDataHolder, (MaskItemDataHolder), (), (), ())

 private:
  const std::vector<MaskItemData>& Rows() const override;
  static inline bool flipped = false;          // as long as the game runs
};
