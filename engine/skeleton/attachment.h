#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>
#include "engine/base/math.h"
#include "engine/render/material.h"
#include "engine/render/picture.h"

/// How the pictures of one slot are moved: by its bone, or as a grid whose corners follow several bones.
struct SlotShape {
  static constexpr size_t MOST_BONES = 16;
  struct Bone {
    int index = 0;
    Vec2 rest;                             // in the drawing, pixels, y down
  };
  std::vector<Bone> bones;                 // one: a stiff rectangle
  int columns = 1, rows = 1;
  Vec2 origin;                             // of the skeleton, in the drawing
};

/// A picture that a slot can show, with its place on the bones. It takes the picture's own size: a part of a drawing
/// ("clothes/Hat/Straw#hat") lies where it was drawn, any other picture lies with its pivot on `center`.
///
/// To dress a skeleton, clone a template's attachment onto a new picture and put the clone into a skin:
///
///     skin->Set(entry.slot, entry.name, entry.attachment->CloneWith(material));
class Attachment {
 public:
  explicit Attachment(std::shared_ptr<const SlotShape> shape) : shape(std::move(shape)) {
    if (this->shape) center = this->shape->bones[0].rest;
  }

  /// An independent copy that shows another picture.
  std::shared_ptr<Attachment> CloneWith(std::shared_ptr<const Picture> picture) const;
  /// The same through a material: its main picture may be taken away, which shows nothing, and given back later.
  std::shared_ptr<Attachment> CloneWith(std::shared_ptr<Material> material) const;

  /// What it shows now; null shows nothing.
  const Picture* GetPicture() const;
  /// The picture that was set; not the material's.
  void SetPicture(std::shared_ptr<const Picture> value) { picture = std::move(value); }

  /// For pictures that are no part of a drawing: the place of their pivot in the skeleton's drawing, pixels, y down.
  /// By default the rest position of the slot's bone.
  Vec2 center;
  float scale = 1;                         // of such a picture
  /// The drawing whose part it shows, for loading by skin; empty for what was made at run time.
  std::string page;
  std::string path;                        // of the picture: "creatures/StrawberryCat#body"

 private:
  friend class Skeleton;

  /// The picture's corners and how much each follows which bone, for one picture.
  struct Geometry {
    const Picture* picture = nullptr;      // for which it was made
    Rect pictureUv, pictureTrim;
    std::vector<Vec2> corners;             // at rest, in units from the skeleton's origin
    std::vector<Vec2> uv;
    std::vector<float> weights;            // for each corner, one for each bone
    std::vector<uint16_t> indices;
  };
  const Geometry& GetGeometry(const Picture& shown) const;
  Rect PlaceInDrawing(const Picture& shown) const;

  std::shared_ptr<const SlotShape> shape;
  mutable std::shared_ptr<const Picture> picture;
  std::shared_ptr<Material> material;
  mutable Geometry geometry;
};
