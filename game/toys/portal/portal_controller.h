#pragma once
#include <string>
#include "game/frame/input/unlockable_item.h"

/// The portal in the main room, through which creatures go to find a rare egg.
class PortalController : public UnlockableItem {
 public:
  /// Whether that object is the portal, and it lets creatures in.
  bool CheckCollision(const std::string& objectName) const { return !isWaiting && objectName == Name(); }
  void PlacedIn(Room& room) override;
  void OnTouch(const PelTouchPtr&) override {}

  BOOST_DESCRIBE_CLASS(PortalController, (UnlockableItem), (), (), ())

 private:
  bool isWaiting = true;                       // closed for a while
};
