#include "game/frame/input/unlockable_item.h"
#include "engine/physics/collider_2d.h"
#include "game/frame/input/collideable.h"
#include "game/frame/input/hover_feedback.h"
#include "game/frame/scenes/room.h"

void UnlockableItem::Created() {
  const std::vector<HoverFeedback*> below = Object()->FindAllInChildren<HoverFeedback>();
  if (!hoverFeedback && below.size() == 1) hoverFeedback = below.front();            // else each seat has its own
  if (!collideable && hoverFeedback) collideable = hoverFeedback->Find<Collideable>();
}

void UnlockableItem::CheckForTouchEnd() {
  if (!activeTouch || !activeTouch->HasEnded()) return;
  // Judged once: a swipe would otherwise count as a tap as soon as nothing lies over its end any more.
  if (activeTouch->touch.phase == TouchPhase::Ended && !HasSwipedOnItem()) OnTouchEnd();
  else ForgetTouch();
}

bool UnlockableItem::HasSwipedOnItem() const {
  const Camera* camera = Room::View();
  if (!activeTouch || !collideable || !camera) return true;
  const Collider2D* lifted = Physics2D::FindAt(camera->ToWorld(activeTouch->touch.position).XY());
  return !lifted || lifted->Object() != collideable->Object() || HasStrayed();
}
