/*
 * Keeps named values in one list, where setting a known name replaces its value and unknown names
 * read as white or 0.
 */
#include "engine/render/material.h"
#include "engine/base/find.h"

Material::Value* Material::Find(std::string_view name) { return FindBy(values, &Value::name, name); }

Color Material::GetColor(std::string_view name) const {
  const Value* value = const_cast<Material*>(this)->Find(name);
  return value ? value->value : Color::WHITE;
}

void Material::SetColor(std::string_view name, const Color& value) {
  if (Value* known = Find(name)) known->value = value;
  else values.push_back({std::string(name), value});
}

float Material::GetNumber(std::string_view name) const {
  const Value* value = const_cast<Material*>(this)->Find(name);
  return value ? value->value.r : 0;
}

// Numbers share the list with colours: GetNumber reads red, and GetColor of the same name gives a
// grey.
void Material::SetNumber(std::string_view name, float value) { SetColor(name, {value, value, value, 1}); }
