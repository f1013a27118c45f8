#pragma once
#include "engine/render/drawable.h"

/// A frame on a room's wall that shows a picture which the player has coloured. Without one it removes itself.
class Painting : public Component {
 public:
  void Init();
  int PictureIndex() const { return pictureIndex; }
  bool IsDestroyed = false;

  Ref<SpriteRenderer> rend;                    // shows the picture
  int pictureIndex = 0;
  float scale = 1;

  BOOST_DESCRIBE_CLASS(Painting, (Component), (rend, pictureIndex, scale), (), ())
};
