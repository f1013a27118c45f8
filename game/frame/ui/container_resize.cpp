/*
 * Sizes rectangles by other rectangles. ContainerResize, ScalerUI and MatchSizeDelta measure again
 * in every frame and so follow changes, while CanvasContainerResize measures once, on its first
 * frame.
 */
#include "game/frame/ui/container_resize.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/scene/authored.h"

void ContainerResize::FirstFrame() {
  Vec2 size = rTransform->Size();
  startSize = size.x;
  aspect = size.x > 0 ? size.y / size.x : 1;
}

void ContainerResize::FrameStep() {
  if (aspectRatio) {
    if (startSize <= 0) return;
    // With a first width of 400, targets of 150 and 90 and a padding of 40, the share is 200 / 400
    // = 0.5: the width becomes 200 and the height keeps the first shape. The lower limit must not
    // exceed the upper.
    float share = std::clamp((aspectTarget2->Width() + aspectTarget->Width() - aspectPadding) / startSize, aspectLimit.x, aspectLimit.y);
    return rTransform->SetSize(Vec2(1, aspect) * (startSize * share));
  }
  float height = padding;
  for (const Ref<UiRect>& part : rtList)
    if (part && part->Object()->IsActive()) height += part->Height();
  rTransform->SetHeight(height);
}

void CanvasContainerResize::FirstFrame() {
  // Both start at zero, so the range includes it: positions of -50 and -250 give a height of 250.
  float lowest = 0, highest = 0;
  for (const SceneObject* child : contentTransform->Object()->Children()) {
    const UiRect* part = child->Find<UiRect>();
    if (!part) continue;
    lowest = std::min(lowest, part->AnchoredPosition().y);
    highest = std::max(highest, part->AnchoredPosition().y);
    LogInfo(Text("child.anchoredPosition.y ", part->AnchoredPosition().y));
  }
  if (UiRect* own = Find<UiRect>()) own->SetHeight(highest - lowest);
  LogInfo(Text("finalSize ", highest - lowest, " yMin ", lowest, " yMax ", highest));
}

void ScalerUI::Scale() {
  float whole = canvasTransform->Width();
  // A rectangle 800 wide on a canvas of 1000 leaves 0.2 free, so the scale is 1.2.
  if (whole > 0) Object()->SetLocalScale(1 + (whole - rectTransform->Width()) / whole);
}

void MatchSizeDelta::LateStep() {
  UiRect* own = Find<UiRect>();
  if (own && transformToMatch) own->SetSize(transformToMatch->Size() * sizeMultiplier);
}

REGISTER_COMPONENT(ContainerResize, CanvasContainerResize, ScalerUI, MatchSizeDelta)
