/*
 * Scales its object in every frame to cover the parent both ways, never below the authored scale:
 * 1000 by 500 in 1200 by 1000 gets 2.
 */
#include "game/frame/ui/cover_parent.h"
#include "engine/scene/authored.h"
#include "engine/ui/ui_rect.h"

void CoverParent::Created() {
  authoredScale = Object()->LocalScale().x;
  Scale();
}

void CoverParent::Scale() {
  const Vec2 own = Find<UiRect>()->Size(), whole = Find<UiRect>()->ParentRect()->Size();
  const float scale = std::max({authoredScale, whole.x / own.x, whole.y / own.y});
  Object()->SetLocalScale(scale);
  // The inverse factor cancels the growth: at scale 2 it is half the authored scale.
  if (steady) steady->SetLocalScale(authoredScale / scale);
}

REGISTER_COMPONENT(CoverParent)
