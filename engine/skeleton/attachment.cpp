/*
 * Lays a picture over its slot's shape as a grid of corners, each weighted between the shape's
 * bones. A clone shares the shape and placement of its template but gets a picture or material of
 * its own. The grid is built on first request and kept until another picture, or another place of
 * it, is asked for.
 */
#include "engine/skeleton/attachment.h"

std::shared_ptr<Attachment> Attachment::CloneWith(std::shared_ptr<const Picture> shown) const {
  // The path is not copied, so a clone given a null picture shows nothing instead of loading the
  // template's.
  auto clone = std::make_shared<Attachment>(shape);
  clone->center = center;
  clone->scale = scale;
  clone->picture = std::move(shown);
  return clone;
}

std::shared_ptr<Attachment> Attachment::CloneWith(std::shared_ptr<Material> shownMaterial) const {
  auto clone = CloneWith(std::shared_ptr<const Picture>());
  clone->material = std::move(shownMaterial);
  return clone;
}

const Picture* Attachment::GetPicture() const {
  if (material) return material->mainPicture.get();
  if (!picture && !path.empty()) picture = PictureAsset(path).Shared();
  return picture.get();
}

Rect Attachment::PlaceInDrawing(const Picture& shown) const {
  if (shown.isPart) return shown.trim;
  float size = scale * 100 / shown.pixelsPerUnit;
  // The pivot counts from the picture's bottom but the drawing's y runs down, hence 1 - y.
  Vec2 corner = center - Vec2{shown.pivot.x * shown.size.x, (1 - shown.pivot.y) * shown.size.y} * size;
  return {corner.x + shown.trim.x * size, corner.y + shown.trim.y * size, shown.trim.width * size, shown.trim.height * size};
}

const Attachment::Geometry& Attachment::GetGeometry(const Picture& shown) const {
  // The address alone is not enough: the same picture object may get a new uv or trim.
  if (geometry.picture == &shown && geometry.pictureUv == shown.uv && geometry.pictureTrim == shown.trim) return geometry;
  geometry = {&shown, shown.uv, shown.trim, {}, {}, {}, {}};

  // A corner follows near bones most. The distance is softened, so that no corner clings to a single one.
  constexpr float SOFTENING = 100;                   // pixels squared
  const Rect place = PlaceInDrawing(shown);
  const int columns = shape->columns, rows = shape->rows;
  for (int row = 0; row <= rows; ++row)
    for (int column = 0; column <= columns; ++column) {
      Vec2 share{float(column) / columns, float(row) / rows};
      Vec2 corner = Vec2{place.x, place.y} + place.Size() * share;
      geometry.corners.push_back((corner - shape->origin) * Vec2{0.01f, -0.01f});
      geometry.uv.push_back(Vec2{shown.uv.x, shown.uv.y} + shown.uv.Size() * share);
      float sum = 0;
      size_t first = geometry.weights.size();
      for (const SlotShape::Bone& bone : shape->bones) {
        float distance = (corner - bone.rest).LengthSquared() + SOFTENING;
        // Falls with the square of the softened squared distance: bones 0 and 10 pixels away give
        // 1/100² and 1/200², so 0.8 and 0.2 once divided by the sum.
        geometry.weights.push_back(1 / (distance * distance));
        sum += geometry.weights.back();
      }
      for (size_t i = first; i < geometry.weights.size(); ++i) geometry.weights[i] /= sum;
    }
  for (int row = 0; row < rows; ++row)
    for (int column = 0; column < columns; ++column) {
      auto at = uint16_t(row * (columns + 1) + column), below = uint16_t(at + columns + 1);
      // One cell gives 0 1 2 and 1 3 2.
      for (int index : {int(at), at + 1, int(below), at + 1, below + 1, int(below)}) geometry.indices.push_back(uint16_t(index));
    }
  return geometry;
}
