#include "game/frame/input/unlockable_item.h"
#include "engine/device/device.h"
#include "engine/physics/collider_2d.h"
#include "game/frame/input/collideable.h"
#include "game/frame/input/hover_feedback.h"
#include "game/frame/scenes/room.h"

namespace {
constexpr float SWIPE_DELTA = 30, COARSE_DPI = 96;       // pixels on a coarse screen
}

float UnlockableItem::SwipeDelta() { return SWIPE_DELTA * std::max(1.0f, Device::Dpi() / COARSE_DPI); }

void UnlockableItem::Created() {
  const std::vector<HoverFeedback*> below = Object()->FindAllInChildren<HoverFeedback>();
  if (!hoverFeedback && below.size() == 1) hoverFeedback = below.front();            // else each seat has its own
  if (!collideable && hoverFeedback) collideable = hoverFeedback->Find<Collideable>();
}

void UnlockableItem::CheckForTouchEnd() {
  if (!activeTouch || !activeTouch->HasEnded()) return;
  // Judged once: a swipe would otherwise count as a tap as soon as nothing lies over its end any more.
  if (activeTouch->touch.phase == TouchPhase::Ended && !HasSwipedOnItem()) OnTouchEnd();
  else Touchable::OnTouchEnd();
}

bool UnlockableItem::HasSwipedOnItem() const {
  const Camera* camera = Room::View();
  if (!activeTouch || !collideable || !camera) return true;
  const Vec2 finger = activeTouch->touch.position;
  const Collider2D* lifted = Physics2D::FindAt(camera->ToWorld(finger).XY());
  if (!lifted || lifted->Object() != collideable->Object()) return true;
  const Vec2 way = finger - firstTouchPos;
  return std::max(std::abs(way.x), std::abs(way.y)) > SwipeDelta();
}
