#pragma once
#include "engine/render/picture.h"
#include "engine/scene/component.h"

class Painter;

/// What its object and the children show appears only within this region. A picture masks by its shape; without one it is
/// a rectangle. Masks lie within each other.
class SpriteMask : public Component {
 public:
  void Enabled() override;
  void Disabled() override;
  void Push(Painter& painter) const;

  PictureAsset sprite;
  Vec2 size{1, 1};             // units, around its object, when there is no picture
  bool outside = false;        // shows only what lies outside the picture

  BOOST_DESCRIBE_CLASS(SpriteMask, (Component), (sprite, size, outside), (), ())
};
