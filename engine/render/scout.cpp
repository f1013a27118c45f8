#include "engine/render/scout.h"
#include "engine/render/camera.h"
#include "engine/render/card_texture.h"
#include "engine/render/texel_size.h"

void Scout::LookThrough(const Projection& newProjection, const Rect& seen, float unitPixels) {
  projection = newProjection;
  SetView(seen, unitPixels);
}

void Scout::Mesh(const Texture* texture, std::span<const Vertex> points, std::span<const uint16_t> triangles) {
  if (texture) static_cast<CardTexture&>(const_cast<Texture&>(*texture)).Approach(TexelsPerPixel(*this, *texture, points, triangles));
}

Vec2 Scout::ToPixels(const Vec3& world) const { return projection.ToPixels(world, Screen::Width(), Screen::Height()); }
