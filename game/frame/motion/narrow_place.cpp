/*
 * Blends an object's place and size between the authored values and those for narrow screens, at
 * its creation and whenever the aspect ratio changes.
 */
#include "game/frame/motion/narrow_place.h"
#include "engine/scene/authored.h"
#include "game/frame/input/aspect_ratio.h"

namespace {
constexpr float WIDE = 16.0f / 9, NARROW = 4.0f / 3;
}

void NarrowPlace::Created() {
  // Kept before the first `Put` overwrites them; each blend starts from these, so repeated changes
  // don't add up.
  widePosition = Object()->LocalPosition();
  wideScale = Object()->LocalScale().x;
  AspectRatioListener::OnAspectRatioChanged.Add(this, &NarrowPlace::Put);
  Put(Screen::Aspect());
}

void NarrowPlace::Put(float aspect) {
  // 0 at 16:9, 1 at 4:3; 3:2 gives 0.278 / 0.444 = 0.625 of the way.
  const float narrow = Clamp01((WIDE - aspect) / (WIDE - NARROW));
  if (position) Object()->SetLocalPosition(Lerp(widePosition, *position, narrow));
  if (scale) Object()->SetLocalScale(Lerp(wideScale, *scale, narrow));
}

REGISTER_COMPONENT(NarrowPlace)
