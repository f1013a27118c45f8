/*
 * Gives one part of a page its own paint surface, only as large as the part's trimmed shape, and
 * stacks it as mask, paint and lines. Points of the world are turned into pixels of that surface
 * before they are tested or painted. Creation must come first, since it makes the surface and the
 * table that hit tests read.
 */
#include "game/minigames/coloring/coloring_part.h"
#include "engine/render/drawable.h"
#include "engine/render/sprite_mask.h"
#include "engine/scene/authored.h"
#include "engine/scene/tween.h"

namespace {
constexpr float SPREAD_TIME = 0.25f;           // seconds
constexpr float IN_FRONT = -0.1f;              // each part lies before those that come earlier
}  // namespace

void ColoringPart::Created() {
  // The fourth sibling lies at -0.3, and its lines at -0.35, still behind the fifth at -0.4.
  Object()->SetLocalPosition({0, 0, IN_FRONT * float(Object()->SiblingIndex())});
  const Rect area = shape->trim;
  const Vec2 whole = shape->size;
  surface.emplace(int(area.width), int(area.height));

  SceneObject* mask = SceneObject::Create("Shape", Object());
  mask->Add<SpriteMask>()->sprite = shape;
  paper = SceneObject::Create("Paper", mask);
  // From the middle of the whole page to the middle of the trimmed area, at 100 pixels a unit and
  // with y turned upwards. An area 200 by 100 at (100, 50) of a page 1000 by 800 gets (-3, 3).
  paper->SetLocalPosition({(area.x + area.width / 2 - whole.x / 2) / 100, (whole.y / 2 - area.y - area.height / 2) / 100, 0});
  paper->Add<SpriteRenderer>()->sprite = PictureAsset(surface->GetPicture());
  SceneObject* above = SceneObject::Create("Lines", Object());
  above->SetLocalPosition({0, 0, IN_FRONT / 2});
  above->Add<SpriteRenderer>()->sprite = lines;

  Picture trimmed = *shape;                    // the rest of the page is none of it
  trimmed.size = {area.width, area.height};
  trimmed.trim = {0, 0, area.width, area.height};
  const Image image = trimmed.ToImage();
  const Image& pixels = surface->Pixels();
  inside.resize(size_t(pixels.width) * size_t(pixels.height));
  // The image and the surface may differ in size, so each surface pixel looks up the image pixel
  // at the same share of width and height. It counts as inside when the top byte is over 127.
  for (int y = 0; y < pixels.height; ++y) {
    const uint32_t* row = &image.pixels[size_t(y * image.height / pixels.height) * size_t(image.width)];
    for (int x = 0; x < pixels.width; ++x) inside[size_t(y * pixels.width + x)] = row[x * image.width / pixels.width] >> 24 > 127;
  }
}

Vec2 ColoringPart::PixelAt(Vec2 world) const { return surface->PixelAt(paper->World().Inverse().Point(Vec3(world)).XY()); }

bool ColoringPart::Contains(Vec2 world) const {
  const Vec2 at = PixelAt(world);
  const Image& pixels = surface->Pixels();
  // The bounds come first: the table has no entry beyond them, and -0.5 would be cut to pixel 0.
  return at.x >= 0 && at.y >= 0 && at.x < float(pixels.width) && at.y < float(pixels.height) && inside[size_t(int(at.y) * pixels.width + int(at.x))];
}

void ColoringPart::Stroke(Vec2 from, Vec2 to, float width, const PaintSurface::Paint& paint) { surface->Stroke(PixelAt(from), PixelAt(to), width, paint); }

void ColoringPart::Fill(Vec2 from, const PaintSurface::Paint& paint) {
  const Vec2 at = PixelAt(from);
  const Image& pixels = surface->Pixels();
  // Twice the diagonal, as a dot reaches only half its width to each side.
  const float reach = 2 * Vec2(float(pixels.width), float(pixels.height)).Length();
  Tweens::Cancel(Object());
  Tweens::Value(Object(), 0, reach, SPREAD_TIME, [this, at, paint](float width) { surface->Stroke(at, at, width, paint); })
      .OnComplete([this, paint] { surface->Fill(paint); });
}

void ColoringPart::Restore(const Image& earlier) {
  // A spread still running would paint over what is restored.
  Tweens::Cancel(Object());
  surface->Restore(earlier);
}

REGISTER_COMPONENT(ColoringPart)
