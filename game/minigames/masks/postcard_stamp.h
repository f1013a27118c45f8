#pragma once
#include <optional>
#include "engine/render/drawable.h"
#include "engine/ui/pointer.h"

/// A sticker on a mask. It can be dragged about; let go beside the mask, it is gone.
class PostcardStamp : public Component, public PointerDragHandler {
 public:
  void Init(const PictureAsset& picture, float scale, bool flip);
  void MoveTo(Vec2 pixels);
  void Hold(Vec2 pixels);                      // there, however the face below it moves, until it is let go
  void Release();
  void Stick() { isStuck = true; }             // for good, whoever holds it
  void OnDragPossible(const PointerEvent&) override { OnStickerSort.Raise(this); }
  void OnDragBegin(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnDragEnd(const PointerEvent& event) override;
  void LateStep() override;

  Event<PostcardStamp*> OnStickerSort;         // it is touched: to the front
  Event<const Vec3&> OnStickerTouch;           // where it is dragged now
  Event<PostcardStamp*> OnStickerRelease;

  Ref<SpriteRenderer> picture;

  BOOST_DESCRIBE_CLASS(PostcardStamp, (Component), (picture), (), ())

 private:
  std::optional<Vec2> held;                    // pixels
  bool isStuck = false;
};
