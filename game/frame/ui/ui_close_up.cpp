#include "game/frame/ui/ui_close_up.h"
#include "engine/scene/authored.h"

void UiCloseUp::Draw(Painter& painter, const Mat34& world, const Color& tint) {
  Vec2 low(1e9f, 1e9f), high(-1e9f, -1e9f);    // of what is painted; in the drawing, y down
  for (const PictureAsset& picture : pictures) {
    if (!picture) continue;
    const Rect& trim = picture->trim;
    low = {std::min(low.x, trim.x), std::min(low.y, trim.y)};
    high = {std::max(high.x, trim.Right()), std::max(high.y, trim.Top())};
  }
  if (low.x >= high.x || low.y >= high.y) return;
  const Rect area = Box()->LocalArea();
  const float scale = std::min({area.width / (high.x - low.x), area.height / (high.y - low.y), largest});
  const Vec2 middle = area.Min() + area.Size() * 0.5f, painted = (low + high) * 0.5f;
  for (const PictureAsset& picture : pictures) {
    if (!picture) continue;
    const Vec2 size = picture->size * scale;
    painter.Stretch(*picture, {middle.x - painted.x * scale, middle.y + painted.y * scale - size.y, size.x, size.y}, world, {color * tint});
  }
}

REGISTER_COMPONENT(UiCloseUp)
