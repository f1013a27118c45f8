#pragma once
#include <memory>
#include "engine/render/picture.h"

/// How surfaces look, shared by all who hold it. With no picture, what it covers isn't drawn. A renderer that wants to
/// differ makes a copy of its own: see MeshRenderer::OwnMaterial.
struct Material {
  std::shared_ptr<const Picture> mainPicture;
  Color color;
};
