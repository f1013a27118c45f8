/*
 * Draws a picture as its rectangle or on triangles of its own, tinted by the material if there is
 * one. SetMesh switches between the two by whether vertices are given.
 */
#include "engine/render/mesh_renderer.h"
#include "engine/base/extent.h"
#include "engine/render/bounds.h"

Material& MeshRenderer::OwnMaterial() {
  if (owned) return *material;
  owned = true;
  const std::shared_ptr<Material> shared = material;
  material = shared ? std::make_shared<Material>(*shared) : std::make_shared<Material>();
  // From now on Shown reads the material and no longer `picture`, so the new material has to take
  // the picture over.
  if (!shared) material->mainPicture = picture.Shared();
  return *material;
}

void MeshRenderer::SetMesh(std::vector<Vertex> newVertices, std::vector<uint16_t> newIndices) {
  vertices = std::move(newVertices);
  indices = std::move(newIndices);
}

Rect MeshRenderer::Bounds() const {
  Rect local;
  if (vertices.empty()) {
    if (const Picture* shown = Shown()) local = LocalBounds(*shown);
  } else {
    Extent extent;
    for (const Vertex& vertex : vertices) extent.Add(vertex.position.XY());
    local = extent.Area();
  }
  return BoundsOf(local, Object()->World());
}

void MeshRenderer::Draw(Painter& painter) {
  if (!Shown()) return;
  const Picture& shown = *Shown();
  const Color tint = material ? color * material->color : color;
  if (vertices.empty()) return painter.Draw(shown, Object()->World(), {tint});

  placed = vertices;
  for (Vertex& vertex : placed) {
    vertex.position = Object()->ToWorld(vertex.position);
    // Maps uv from the picture into its texture: 0.5 in a picture that starts at 0.25 and is 0.5
    // wide becomes 0.5.
    vertex.uv = {shown.uv.x + vertex.uv.x * shown.uv.width, shown.uv.y + vertex.uv.y * shown.uv.height};
    vertex.light = tint.Packed();
  }
  painter.Mesh(shown.texture.get(), placed, indices);
}
