#pragma once
#include "engine/scene/component.h"
#include "game/frame/audio/tracks.h"

class AnimalBehaviour;

/// The room's birthday parties. They are switched off for now: a cake is eaten without one.
class BirthdayController : public Component {
 public:
  virtual void Initialize() {}
  void StartCelebration(AnimalBehaviour* /*animal*/, CelebrationTypes /*type*/) {}

  BOOST_DESCRIBE_CLASS(BirthdayController, (Component), (), (), ())
};
