/*
 * Keeps make-up as surfaces that strokes fill in, and measures how much of a side is done.
 * Pictures are added first; then StartSide lists the pixels of the first one that matter on that
 * side. Strokes go to each layer, but progress is read from the first alone. A kind that fades in
 * has no layers and counts swipes instead.
 */
#include "game/minigames/makeup/make_up_paint_area.h"
#include <algorithm>

namespace {
constexpr Vec2 DRAWING{600, 820};
constexpr float LEFT_OPEN = 0.15f;             // share that may stay unpainted
constexpr uint32_t PAINTED = 245;              // alpha
constexpr uint32_t SEEN = 24;
constexpr float FIRST_OPACITY = 0.35f;
constexpr int SWIPES = 4;
}  // namespace

std::shared_ptr<const Picture> MakeUpPaintArea::Add(const Picture& makeUp) {
  Picture shown = makeUp;                      // without the empty drawing around it
  shown.size = makeUp.trim.Size();
  shown.trim = {0, 0, shown.size.x, shown.size.y};
  Image image = shown.ToImage();
  // An image 300 wide for a trim of 200 gives a scale of 1.5. The lower bound of 1 keeps an empty
  // trim from dividing by zero.
  const Place place{makeUp.trim.Min(), float(image.width) / std::max(makeUp.trim.width, 1.0f)};
  if (counted.IsEmpty()) {
    counted = image;
    countedPlace = place;
  }
  if (mode == MakeUpApplyMode::FadeIn) return nullptr;           // it shows as it is
  layers.push_back({std::make_unique<PaintSurface>(std::move(image)), place});
  shown = makeUp;
  shown.texture = layers.back().surface->GetPicture()->texture;
  shown.uv = {0, 0, 1, 1};
  return std::make_shared<Picture>(std::move(shown));
}

void MakeUpPaintArea::StartSide(FaceDirection newSide) {
  side = newSide;
  swipeCount = mostLeft = 0;
  visible.clear();
  const int middle = std::clamp(int(countedPlace.Pixels({DRAWING.x / 2, 0}).x), 0, counted.width);
  const int from = side == FaceDirection::Right ? middle : 0, to = side == FaceDirection::Left ? middle : counted.width;
  // The box starts inside out, so that the first visible pixel sets its edges.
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
  const float scale = countedPlace.scale;
  const Vec2 corner = countedPlace.corner + Vec2(float(left), float(top)) / scale;
  area = visible.empty() ? Rect() : Rect{corner.x, corner.y, float(right - left) / scale, float(bottom - top) / scale};
}

void MakeUpPaintArea::Stroke(Vec2 from, Vec2 to, float width) {
  for (const Layer& layer : layers) layer.surface->Stroke(layer.place.Pixels(from), layer.place.Pixels(to), width * layer.place.scale, {});
}

uint32_t MakeUpPaintArea::PaintedAt(Vec2 drawing) const {
  const Vec2 at = layers.front().place.Pixels(drawing);
  return layers.front().surface->Pixels().At(int(at.x), int(at.y));
}

float MakeUpPaintArea::Opacity() const {
  if (mode != MakeUpApplyMode::FadeIn) return 1;
  // One swipe gives 0.57, three give 0.9, and the fourth is capped at 1, just when the side counts
  // as complete.
  return swipeCount == 0 ? FIRST_OPACITY : std::min(float(swipeCount) / 6 + 0.4f, 1.0f);
}

int MakeUpPaintArea::CountUnpainted() const {
  const std::vector<uint32_t>& painted = layers.front().surface->Pixels().pixels;
  return int(std::ranges::count_if(visible, [&](int at) { return painted[size_t(at)] >> 24 < PAINTED; }));
}

bool MakeUpPaintArea::IsDrawn() const {
  return mode != MakeUpApplyMode::FadeIn && !layers.empty() && (isAnySideDone || CountUnpainted() < int(visible.size()));
}

bool MakeUpPaintArea::CheckIfAreaIsCompleted() {
  if (mode == MakeUpApplyMode::FadeIn) return swipeCount >= SWIPES;
  if (layers.empty()) return true;
  // Of 1000 visible pixels 150 may be left, but not 151. A side with nothing visible passes at
  // once.
  if (float(CountUnpainted()) > float(visible.size()) * LEFT_OPEN) return false;
  isAnySideDone = true;
  const float half = DRAWING.x / 2, middle = side == FaceDirection::Front ? half : side == FaceDirection::Left ? half / 2 : half * 1.5f;
  const float width = side == FaceDirection::Front ? DRAWING.x : half;
  // The left side gets a stroke 300 wide around 150, the right one around 450.
  Stroke({middle, -width}, {middle, DRAWING.y + width}, width);          // as broad as the side; its round ends lie outside
  return true;
}

bool MakeUpPaintArea::IsStuck() {
  if (mode == MakeUpApplyMode::FadeIn || layers.empty()) return true;
  const int left = CountUnpainted();
  // Asking moves the mark: 1000 left sets it to 900, so 950 at the next call is stuck and 850 is
  // not. The first call after StartSide finds 0 there and answers true.
  return std::exchange(mostLeft, int(float(left) * 0.9f)) <= left;
}
