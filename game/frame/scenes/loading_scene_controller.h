#pragma once
#include "engine/scene/component.h"

/// Runs in the small scene that stands between two others: ends the old one, frees what it used, and loads the new one.
class LoadingSceneController : public Component {
 public:
  void FirstFrame() override;

  BOOST_DESCRIBE_CLASS(LoadingSceneController, (Component), (), (), ())

 private:
  Routine ChangeScenes();
};
