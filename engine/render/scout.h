#pragma once
#include "engine/render/draw_recorder.h"

/// Has things draw that are about to come into view, only to learn which textures they will need, and how large.
class Scout final : public Painter {
 public:
  void LookThrough(const Projection& newProjection, const Rect& seen, float unitPixels);
  void SetView(const Rect& seen, float unitPixels) { view = seen; pixelsPerUnit = unitPixels; }

  void Mesh(const Texture* texture, std::span<const Vertex> vertices, std::span<const uint16_t> indices) override;
  void PushClip(const Rect&, const Mat34&) override {}
  void PushMask(const Picture& mask, const Mat34& world, bool) override { Draw(mask, world); }
  void Pop() override {}
  Rect View() const override { return view; }
  float PixelsPerUnit() const override { return pixelsPerUnit; }
  Vec2 ToPixels(const Vec3& world) const override;

 private:
  Projection projection;
  Rect view;
  float pixelsPerUnit = 1;
};
