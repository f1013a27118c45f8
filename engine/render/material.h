#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>
#include "engine/render/picture.h"

/// How surfaces look, shared by all who hold it: one picture and some named colours and numbers. With no picture, what it
/// covers isn't drawn. A renderer that wants to differ makes a copy of its own: see MeshRenderer::OwnMaterial.
class Material {
 public:
  std::shared_ptr<const Picture> mainPicture;
  Color color;

  /// A value that nobody has set reads as white, or 0.
  Color GetColor(std::string_view name) const;
  void SetColor(std::string_view name, const Color& value);
  float GetNumber(std::string_view name) const;
  void SetNumber(std::string_view name, float value);

 private:
  struct Value {
    std::string name;
    Color value;               // numbers lie in its red
  };
  std::vector<Value> values;
  Value* Find(std::string_view name);
};
