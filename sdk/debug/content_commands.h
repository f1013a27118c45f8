#pragma once
#include "engine/scene/template.h"

/// The console tab for one hand: a tap on a command writes it into the command line.
class ContentCommands : public Component {
 public:
  void Enabled() override;

  Ref<SceneObject> rows;
  Template row;                                  // a button with the texts "Word" and "About"

  BOOST_DESCRIBE_CLASS(ContentCommands, (Component), (rows, row), (), ())

 private:
  size_t made = 0;
};
