#pragma once
#include "engine/ui/ui_button.h"
#include "engine/ui/ui_scroll_view.h"
#include "game/frame/ui/item_button.h"
#include "game/frame/ui/notification_controller.h"
#include "game/frame/ui/ui_close_up.h"
#include "game/minigames/masks/masks_data.h"
#include "game/minigames/masks/postcard_stamp.h"

// The cells of the two lists. A cell is filled anew for each row that it shows.

/// A mask to put on.
class MaskButton : public ItemButton {
 public:
  void Initialize(const MaskItemData& row, bool isWorn);
  void SetWorn(bool isWorn) { chosenMark->SetActive(isWorn); }
  void TryEquip();                             // for its button

  std::function<void(MaskButton&)> OnEquip;
  const MaskItemData* MaskData = nullptr;      // the table stays while the scene does

  Ref<UiCloseUp> img;
  Ref<NotificationController> notification;
  Ref<SceneObject> chosenMark;

  BOOST_DESCRIBE_CLASS(MaskButton, (ItemButton), (TryEquip, img, notification, chosenMark), (), ())
};

/// A sticker: a tap puts it on the face, a drag upwards takes it there; sideways the list moves.
class StickerButton : public ItemButton, public PointerClickHandler, public PointerDragHandler {
 public:
  void Initialize(const MaskItemData& row, bool flipped, UiScrollView* list);
  void SetFlip(bool flipped) { img->Object()->SetLocalScale({flipped ? -1.0f : 1.0f, 1, 1}); }

  void OnPointerClick(const PointerEvent&) override;
  void OnDragPossible(const PointerEvent& event) override { scrollRect->OnDragPossible(event); }
  bool TakesDrag(const PointerEvent& event) const override { return scrollRect->TakesDrag(event); }        // up once it is no slip
  bool RunsFast() const override { return scrollRect->RunsFast(); }
  void OnDragBegin(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnDragEnd(const PointerEvent& event) override;

  std::function<void(const MaskItemData&)> OnTap;
  std::function<PostcardStamp*(const MaskItemData&, Vec2 pixels)> OnTakenOut;
  const MaskItemData* StickerData = nullptr;

  Ref<UiImage> img;
  Ref<NotificationController> notification;

  BOOST_DESCRIBE_CLASS(StickerButton, (ItemButton), (img, notification), (), ())

 private:
  Ref<UiScrollView> scrollRect;
  std::map<int, Ref<PostcardStamp>> carried;   // by the finger that took it out
};
