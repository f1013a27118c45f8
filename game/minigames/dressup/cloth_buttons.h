#pragma once
#include "engine/ui/ui_button.h"
#include "game/creatures/skins/cloth_skins_cache_manager.h"
#include "game/frame/ui/item_button.h"
#include "game/frame/ui/notification_controller.h"
#include "game/frame/ui/notification_initializer.h"
#include "game/frame/ui/ui_close_up.h"

// The cells of the dressing room's lists. A cell is filled anew for each entry that it shows; its owner sets `OnClick` each time.

/// Base of the three.
class DressUpCell : public ItemButton {
 public:
  void Created() override;

  /// With a mark: it is worn, or open.
  void MarkChosen(bool value);

  Ref<UiButton> button;
  Ref<UiCloseUp> image;
  Ref<NotificationController> notification;
  Ref<SceneObject> contentParentTransform;     // what springs up when the list appears
  Ref<SceneObject> chosenMark;                 // may be none
  PictureAsset figure{"dressup/figure"};       // wears a whole set

  BOOST_DESCRIBE_CLASS(DressUpCell, (ItemButton), (button, image, notification, contentParentTransform, chosenMark, figure), (), ())

 protected:
  void ShowBadge(NotificationLocation location, const std::string& thing, const Vec2* place);
  virtual void Clicked() = 0;
};

/// A piece of clothing, or the empty hanger that takes off what is worn.
class ClothButton : public DressUpCell {
 public:
  using Item = TableAsset<ClothData>;

  void SetData(const Item& data, bool isUnlocked);
  bool IsThisClothButton(const ClothData& data) const { return Data && Data->Type() == data.Type() && Data->Name() == data.Name(); }

  Item Data;
  std::function<void(const Item&, bool isUnlocked)> OnClick;

  Ref<SceneObject> giftFade;                   // over a gift that the player hasn't got yet, below its lock

  BOOST_DESCRIBE_CLASS(ClothButton, (DressUpCell), (giftFade), (), ())

 private:
  void Clicked() override;

  bool isUnlocked = true;
};

/// Clothes that go together, all in one.
class ClothSetButton : public DressUpCell {
 public:
  using Item = TableAsset<ClothSetData>;

  void SetData(const Item& data);

  Item Data;
  std::function<void(const Item&)> OnClick;

  BOOST_DESCRIBE_CLASS(ClothSetButton, (DressUpCell), (), (), ())

 private:
  void Clicked() override;
};

/// A tab.
class ClothTypeButton : public DressUpCell {
 public:
  void SetData(const ClothTypeButtonData& data, bool maskIconState, const std::string& dressupId);
  /// It pulses while clothes of this tab would take off the creature's drawn mask.
  void ToggleMaskRemoveIcon(bool isEnabled);
  void ClearNotification() { notification->TryRemoveNotification(); }

  std::vector<ClothType> Types;                // none: the sets
  std::function<void(const std::vector<ClothType>&)> OnClick;

  Ref<SceneObject> maskRemoveIcon;

  BOOST_DESCRIBE_CLASS(ClothTypeButton, (DressUpCell), (maskRemoveIcon), (), ())

 private:
  void Clicked() override;
};
