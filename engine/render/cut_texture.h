#pragma once
#include <functional>
#include "engine/render/atlas_file.h"
#include "engine/render/card_texture.h"
#include "engine/render/painter.h"

/// A large page of baked pictures, such as a background. Its pieces come to the card one by one, and only those in view.
class CutTexture final : public CardTexture {
 public:
  CutTexture(int width, int height, std::vector<std::shared_ptr<CardTexture>> pieces);
  Image Pixels() const override;
  Image PixelsIn(int x, int y, int width, int height) const override;

  using Draw = std::function<void(const Texture*, std::span<const Vertex>, std::span<const uint16_t>)>;
  /// The same triangles in the same order, cut along the pieces' edges, as meshes of one piece each.
  void Cut(std::span<const Vertex> points, std::span<const uint16_t> triangles, const Draw& draw) const;

 protected:
  bool Send(int, int) override { return true; }

 private:
  void CutRectangle(std::span<const Vertex> points, std::span<const uint16_t> triangles, const Draw& draw) const;

  std::vector<std::shared_ptr<CardTexture>> pieces;        // row by row
};
