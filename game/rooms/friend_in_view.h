#pragma once
#include "game/frame/input/camera_movement.h"

/// A player's only friend, who may sit in a toy, sleep elsewhere or still be an egg, isn't lost: once nobody has touched the
/// screen for a while, the view goes there, unless a gift, a newborn or an egg about to hatch is in it. A room never opens on
/// an empty floor either: where nobody is in view it begins at the nearest creature or gift.
class FriendInView : public Component {
 public:
  void FrameStep() override;

  Ref<CameraMovement> camera;

  BOOST_DESCRIBE_CLASS(FriendInView, (Component), (camera), (), ())

 private:
  void LookWhoIsHere();
  void Open();

  Ref<Component> only;
  float untilLook = 0, untouched = 0;          // seconds
  float speed = 0;
  bool isOpen = false;
  bool isBusy = false;                         // something else is in view
};
