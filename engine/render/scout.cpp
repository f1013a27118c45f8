/*
 * Takes meshes like a painter but draws none: for those that overlap the view sideways it works
 * out how many texels fall on a screen pixel and tells the texture.
 */
#include "engine/render/scout.h"
#include "engine/render/camera.h"
#include "engine/render/cut_texture.h"
#include "engine/render/texel_size.h"

void Scout::LookThrough(const Projection& newProjection, const Rect& seen, float unitPixels) {
  projection = newProjection;
  SetView(seen, unitPixels);
}

void Scout::Mesh(const Texture* texture, std::span<const Vertex> points, std::span<const uint16_t> triangles) {
  if (!texture || points.empty()) return;
  CardTexture& source = static_cast<CardTexture&>(const_cast<Texture&>(*texture));
  // Each piece comes back to this method with its own share of the triangles.
  if (source.IsCut())
    return static_cast<const CutTexture&>(source).Cut(points, triangles, [this](auto* piece, auto cut, auto corners) { Mesh(piece, cut, corners); });
  auto byX = [](const Vertex& a, const Vertex& b) { return a.position.x < b.position.x; };
  const auto [left, right] = std::minmax_element(points.begin(), points.end(), byX);
  // Only left and right are compared, so a mesh above or below the view counts too.
  if (right->position.x < view.x || left->position.x > view.Right()) return;
  const Vec2 size{float(source.Width()), float(source.Height())};
  source.Approach(TexelsPerPixel(size, points, triangles, [&](uint16_t corner) { return ToPixels(points[corner].position); }));
}

Vec2 Scout::ToPixels(const Vec3& world) const { return projection.ToPixels(world, Screen::Width(), Screen::Height()); }
