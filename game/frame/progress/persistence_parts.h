#pragma once
#include <string>
#include "engine/scene/clock.h"
#include "engine/scene/scene_object.h"

// For scenes to use, though none does yet.

/// Keeps its object when the scene changes.
class DontDestroy : public Component {
 public:
  void FirstFrame() override { Object()->KeepAcrossScenes(); }

  BOOST_DESCRIBE_CLASS(DontDestroy, (Component), (), (), ())
};

/// Holds one counter for the whole run.
class GlobalVariables : public Component {
 public:
  static inline int animalCount = 0;

  void Created() override { animalCount = 0; }

  BOOST_DESCRIBE_CLASS(GlobalVariables, (Component), (), (), ())
};

/// Carries a save key and counts the seconds.
class Saveable : public Component {
 public:
  void FrameStep() override {
    timer += Clock::DeltaTime();
    if (timer >= 1) timer = 0;
  }

  std::string key;

  BOOST_DESCRIBE_CLASS(Saveable, (Component), (key), (), ())

 private:
  float timer = 0;                           // seconds
};
