#pragma once
#include "engine/render/drawable.h"
#include "engine/render/material.h"

/// Shows the picture of its material, which may be shared with others: drawn masks, balls, bubbles.
/// Without a material it shows `picture`.
class MeshRenderer : public Drawable {
 public:
  void Draw(Painter& painter) override;
  Rect Bounds() const override;

  const std::shared_ptr<Material>& SharedMaterial() const { return material; }
  void SetMaterial(std::shared_ptr<Material> shared) { material = std::move(shared); owned = false; }
  /// A copy that only this renderer uses, made at the first call.
  Material& OwnMaterial();
  /// Any triangles instead of the picture's rectangle; positions and uv within its object and picture. Empty: the rectangle.
  void SetMesh(std::vector<Vertex> vertices, std::vector<uint16_t> indices);

  PictureAsset picture;        // the material's at first

  BOOST_DESCRIBE_CLASS(MeshRenderer, (Drawable), (picture), (), ())

 private:
  const Picture* Shown() const { return material ? material->mainPicture.get() : picture.Get(); }
  std::shared_ptr<Material> material;
  bool owned = false;
  std::vector<Vertex> vertices, placed;
  std::vector<uint16_t> indices;
};
