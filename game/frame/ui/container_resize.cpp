#include "game/frame/ui/container_resize.h"

void ContainerResize::FirstFrame() {
  Vec2 size = rTransform->Size();
  startSize = size.x;
  aspect = size.x > 0 ? size.y / size.x : 1;
}

void ContainerResize::FrameStep() {
  if (aspectRatio) {
    if (startSize <= 0) return;
    float share = std::clamp((aspectTarget2->Width() + aspectTarget->Width() - aspectPadding) / startSize, aspectLimit.x, aspectLimit.y);
    return rTransform->SetSize(Vec2(1, aspect) * (startSize * share));
  }
  float height = padding;
  for (const Ref<UiRect>& part : rtList)
    if (part && part->Object()->IsActive()) height += part->Height();
  rTransform->SetHeight(height);
}

void CanvasContainerResize::FirstFrame() {
  float lowest = 0, highest = 0;
  for (const SceneObject* child : contentTransform->Object()->Children()) {
    const UiRect* part = child->Find<UiRect>();
    if (!part) continue;
    lowest = std::min(lowest, part->AnchoredPosition().y);
    highest = std::max(highest, part->AnchoredPosition().y);
  }
  if (UiRect* own = Find<UiRect>()) own->SetHeight(highest - lowest);
}

void ScalerUI::Scale() {
  if (float width = rectTransform->Width(); width > 0) Object()->SetLocalScale(canvasTransform->Width() / width);
}

void MatchSizeDelta::LateStep() {
  UiRect* own = Find<UiRect>();
  if (own && transformToMatch) own->SetSize(transformToMatch->Size() * sizeMultiplier);
}
