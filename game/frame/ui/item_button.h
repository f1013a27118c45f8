#pragma once
#include "engine/ui/ui_image.h"

/// Base of the buttons that choose a thing which may still be locked.
class ItemButton : public Component {
 public:
  /// For screens to be photographed: the sign of a lock stays, but isn't seen.
  void SetLockButtonVisibility(bool visible) {
    if (LockIcon) LockIcon->SetColor(LockIcon->GetColor().WithAlpha(visible ? 1 : 0));
  }

  bool IsLocked() const { return LockIcon && LockIcon->Object()->IsActiveSelf(); }

  Ref<UiImage> LockIcon;                       // none: it is always open
  bool isChosen = false;                       // worn or open: a tap changes nothing

  BOOST_DESCRIBE_CLASS(ItemButton, (Component), (LockIcon), (), ())
};
