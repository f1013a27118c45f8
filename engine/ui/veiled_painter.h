#pragma once
#include <vector>
#include "engine/render/painter.h"

/// Draws everything as if a veil lay over it: mixed with one colour, by that colour's alpha.
class VeiledPainter final : public Painter {
 public:
  VeiledPainter(Painter& below, const Color& veil) : below(below), veil(veil) {}

  void Mesh(const Texture* texture, std::span<const Vertex> vertices, std::span<const uint16_t> indices) override {
    static std::vector<Vertex> veiled;
    veiled.assign(vertices.begin(), vertices.end());
    // A texel t becomes t * light + (1 - t) * dark: so black turns into the veil's part, white into what was there and it.
    const uint32_t dark = Color{veil.r * veil.a, veil.g * veil.a, veil.b * veil.a, 0}.Packed();
    for (Vertex& vertex : veiled) {
      auto mixed = [&](int shift, float with) { return (vertex.light >> shift & 255) / 255.0f * (1 - veil.a) + with * veil.a; };
      vertex.light = Color{mixed(0, veil.r), mixed(8, veil.g), mixed(16, veil.b), 0}.Packed() | (vertex.light & 0xff000000);
      vertex.dark = dark | (vertex.dark & 0xff000000);
    }
    below.Mesh(texture, veiled, indices);
  }
  void PushClip(const Rect& area, const Mat34& world) override { below.PushClip(area, world); }
  void PushMask(const Picture& mask, const Mat34& world, bool outside) override { below.PushMask(mask, world, outside); }
  void Pop() override { below.Pop(); }
  Rect View() const override { return below.View(); }
  float PixelsPerUnit() const override { return below.PixelsPerUnit(); }
  Vec2 ToPixels(const Vec3& world) const override { return below.ToPixels(world); }

 private:
  Painter& below;
  Color veil;
};
