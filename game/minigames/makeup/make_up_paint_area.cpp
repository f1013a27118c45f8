#include "game/minigames/makeup/make_up_paint_area.h"
#include <algorithm>

namespace {
constexpr float DRAWING_WIDTH = 600;
constexpr float BRUSH = 120;                   // pixels of the drawing
constexpr float LEFT_OPEN = 0.15f;             // share that may stay unpainted
constexpr uint32_t PAINTED = 245;              // alpha
constexpr uint32_t SEEN = 24;
constexpr float FIRST_OPACITY = 0.35f;
constexpr int SWIPES = 4;
}  // namespace

std::shared_ptr<const Picture> MakeUpPaintArea::Add(Image makeUp) {
  if (surfaces.empty()) counted = makeUp;
  surfaces.push_back(std::make_unique<PaintSurface>(std::move(makeUp)));
  return surfaces.back()->GetPicture();
}

float MakeUpPaintArea::PixelsPerDrawing() const { return float(counted.width) / DRAWING_WIDTH; }

void MakeUpPaintArea::StartSide(FaceDirection newSide) {
  side = newSide;
  swipeCount = 0;
  visible.clear();
  const int from = side == FaceDirection::Right ? counted.width / 2 : 0, to = side == FaceDirection::Left ? counted.width / 2 : counted.width;
  int left = to, right = from, top = counted.height, bottom = 0;
  for (int y = 0; y < counted.height; ++y)
    for (int x = from; x < to; ++x) {
      if (counted.At(x, y) >> 24 < SEEN) continue;
      visible.push_back(y * counted.width + x);
      left = std::min(left, x);
      right = std::max(right, x);
      top = std::min(top, y);
      bottom = std::max(bottom, y);
    }
  const float scale = 1 / std::max(PixelsPerDrawing(), 1e-3f);
  area = visible.empty() ? Rect() : Rect{float(left) * scale, float(top) * scale, float(right - left) * scale, float(bottom - top) * scale};
}

void MakeUpPaintArea::Stroke(Vec2 from, Vec2 to) {
  const float scale = PixelsPerDrawing();
  for (const auto& surface : surfaces) surface->Stroke(from * scale, to * scale, BRUSH * scale, {});
}

float MakeUpPaintArea::Opacity() const {
  if (mode != MakeUpApplyMode::FadeIn) return 1;
  return swipeCount == 0 ? FIRST_OPACITY : std::min(float(swipeCount) / 6 + 0.4f, 1.0f);
}

int MakeUpPaintArea::CountUnpainted() const {
  const std::vector<uint32_t>& painted = surfaces.front()->Pixels().pixels;
  return int(std::count_if(visible.begin(), visible.end(), [&](int at) { return painted[size_t(at)] >> 24 < PAINTED; }));
}

bool MakeUpPaintArea::IsDrawn() const {
  return mode != MakeUpApplyMode::FadeIn && !surfaces.empty() && (isAnySideDone || CountUnpainted() < int(visible.size()));
}

bool MakeUpPaintArea::CheckIfAreaIsCompleted() {
  if (mode == MakeUpApplyMode::FadeIn) return swipeCount >= SWIPES;
  if (surfaces.empty()) return true;
  if (float(CountUnpainted()) > float(visible.size()) * LEFT_OPEN) return false;
  isAnySideDone = true;
  const float half = DRAWING_WIDTH / 2, height = float(counted.height) / PixelsPerDrawing();
  const float middle = side == FaceDirection::Front ? half : side == FaceDirection::Left ? half / 2 : half * 1.5f;
  const float width = side == FaceDirection::Front ? DRAWING_WIDTH : half, scale = PixelsPerDrawing();
  for (const auto& surface : surfaces)         // a stroke as broad as the side, whose round ends lie outside
    surface->Stroke(Vec2(middle, -width) * scale, Vec2(middle, height + width) * scale, width * scale, {});
  return true;
}
