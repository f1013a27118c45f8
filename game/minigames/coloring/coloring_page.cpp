/*
 * Paints pictures on one surface, made once and divided into parts anew for each picture opened. A
 * fill spreads as a growing dot until it completes or something cuts it short.
 */
#include "game/minigames/coloring/coloring_page.h"
#include "engine/scene/authored.h"
#include "engine/scene/tween.h"

namespace {
constexpr int PAGE_WIDTH = 1152, PAGE_HEIGHT = 864;          // pixels, of every page
constexpr float SPREAD_TIME = 0.25f;           // seconds
}  // namespace

/// Before a page is chosen: so much new memory takes longer than a frame.
void ColoringPage::Created() {
  surface.emplace(PAGE_WIDTH, PAGE_HEIGHT);
  paper->sprite = PictureAsset(surface->GetPicture());
}

void ColoringPage::Open(const PictureAsset& drawing) {
  surface->Divide(PictureAsset(drawing.Path() + "#parts")->ToImage());
  lines->sprite = PictureAsset(drawing.Path() + "#lines");
}

void ColoringPage::Fill(Vec2 from, const PaintSurface::Paint& paint) {
  FinishFill();
  spreading = paint;
  const Vec2 at = PixelAt(from), size(PAGE_WIDTH, PAGE_HEIGHT);
  // The page's diagonal is 1440 pixels, so a dot 2880 wide reaches every corner from any start.
  Tweens::Value(Object(), 0, 2 * size.Length(), SPREAD_TIME, [this, at](float width) { surface->Stroke(at, at, width, *spreading); })
      .OnComplete([this] { FinishFill(); });
}

void ColoringPage::FinishFill() {
  // Cancelled before the paint is taken out, as each step of the spread reads it. A second call
  // finds none and fills nothing.
  Tweens::Cancel(Object());
  if (spreading) surface->Fill(*std::exchange(spreading, std::nullopt));
}

REGISTER_COMPONENT(ColoringPage)
