/*
 * Keeps drawables in the DrawList while they are enabled, asks whether any camera sees them, and
 * draws sprites. LocalBounds and LocalArea give a picture's rectangle in units around its pivot;
 * BoundsOf turns such a rectangle into an upright one in the world. SpriteRenderer draws the plain
 * picture when it has no size of its own, otherwise nine parts or repeated tiles.
 */
#include "engine/render/drawable.h"
#include "engine/render/bounds.h"
#include "engine/render/camera.h"
#include "engine/render/draw_list.h"

void Drawable::Enabled() { DrawList::Add(this); }
void Drawable::Disabled() { DrawList::Remove(this); }
Drawable::~Drawable() { DrawList::Remove(this); }

bool Drawable::IsVisible() const {
  if (place < 0) return false;
  for (const Camera* camera : Camera::All())
    if (camera->IsActiveAndEnabled() && DrawList::Sees(*camera, *this)) return true;
  return false;
}

void ViewWatcher::LateStep() {
  const Drawable* shown = Find<Drawable>();
  const bool now = shown && shown->IsVisible();
  // The exchange stores the new state and yields the old one, so the event is raised on changes
  // alone. Since `inView` starts false, an object that is never seen raises nothing.
  if (std::exchange(inView, now) != now) onChanged.Raise(now);
}

Rect BoundsOf(const Rect& local, const Mat34& world) {
  const Vec3 middle = world.Point({local.x + local.width * 0.5f, local.y + local.height * 0.5f});
  // Half the extent is the sum of what both turned sides reach along the axis: 2 x 1 turned by 90
  // degrees gives wide 0.5 and high 1, so 1 x 2.
  const float wide = (std::abs(world.x.x) * local.width + std::abs(world.y.x) * local.height) * 0.5f;
  const float high = (std::abs(world.x.y) * local.width + std::abs(world.y.y) * local.height) * 0.5f;
  return {middle.x - wide, middle.y - high, wide * 2, high * 2};
}

Rect LocalBounds(const Picture& picture, bool flipX, bool flipY) {
  const float unit = 1 / picture.pixelsPerUnit;
  Rect area{-picture.pivot.x * picture.size.x * unit, -picture.pivot.y * picture.size.y * unit, picture.size.x * unit, picture.size.y * unit};
  if (flipX) area.x = -area.Right();
  if (flipY) area.y = -area.Top();
  return area;
}

// ---- SpriteRenderer ----

Rect SpriteRenderer::Bounds() const {
  return sprite ? BoundsOf(LocalArea(), Object()->World()) : Rect{Position().x, Position().y, 0, 0};
}

Rect SpriteRenderer::LocalArea() const {
  if (!sprite) return {};
  if (size == Vec2{}) return LocalBounds(*sprite, flipX, flipY);
  const Vec2 units = size / sprite->pixelsPerUnit;
  return {-sprite->pivot.x * units.x, -sprite->pivot.y * units.y, units.x, units.y};
}

void SpriteRenderer::Draw(Painter& painter) {
  if (!sprite || color.a <= 0) return;
  const Tint tint{color, Color::BLACK, additive};
  Mat34 world = Object()->World();
  if (size == Vec2{}) return painter.Draw(*sprite, world, tint, flipX, flipY);

  // NineParts and Part take no flips, so the axes of this copy are mirrored instead.
  if (flipX) world.x = -world.x;
  if (flipY) world.y = -world.y;
  const Rect area = LocalArea();
  if (!tiled) return painter.NineParts(*sprite, area, world, tint, 1 / sprite->pixelsPerUnit);

  // Whole pictures from the lower left; the last ones are cut by shortening the area of the texture.
  const Vec2 step = sprite->size / sprite->pixelsPerUnit;
  if (step.x <= 0 || step.y <= 0) return;
  for (float y = 0; y < area.height - 1e-4f; y += step.y)
    for (float x = 0; x < area.width - 1e-4f; x += step.x) {
      // With an area 2.5 wide and a step of 1, the third tile starts at 2 and gets a share of 0.5:
      // half the texture on half the width.
      const Vec2 share = {std::min(1.0f, (area.width - x) / step.x), std::min(1.0f, (area.height - y) / step.y)};
      painter.Part(*sprite, {0, 0, share.x, share.y}, {area.x + x, area.y + y, step.x * share.x, step.y * share.y}, world, tint);
    }
}
