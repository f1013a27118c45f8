#pragma once
#include "engine/ui/ui_button.h"
#include "engine/ui/ui_image.h"
#include "game/minigames/masks/masks_data.h"

/// A sticker to choose: a tap puts it on the face, a drag takes it there.
class StickerButton : public Component, public PointerClickHandler, public PointerDragHandler {
 public:
  void SetFlip(bool flipped) { img->Object()->SetLocalScale({flipped ? -1.0f : 1.0f, 1, 1}); }
  void OnPointerClick(const PointerEvent&) override { OnTap.Raise(data); }
  void OnDragBegin(const PointerEvent& event) override { OnTakenOut.Raise(data, event); }
  void OnDrag(const PointerEvent& event) override { OnCarried.Raise(event.position); }
  void OnDragEnd(const PointerEvent&) override { OnLetGo.Raise(); }

  Event<const MaskItemData*> OnTap;
  Event<const MaskItemData*, const PointerEvent&> OnTakenOut;
  Event<Vec2> OnCarried;
  Event<> OnLetGo;

  Ref<UiImage> img;
  const MaskItemData* data = nullptr;          // its row; the table stays while the scene does

  BOOST_DESCRIBE_CLASS(StickerButton, (Component), (img), (), ())
};
