#pragma once
#include <map>
#include "game/frame/motion/particles_controller.h"
#include "game/frame/progress/animal_types.h"

/// Sparkles where clothes are put on or taken off.
class DressUpParticlesController : public Component {
 public:
  void PlayClothParticles(ClothType type);

  std::map<ClothType, Ref<ParticlesController>> controllers;

  BOOST_DESCRIBE_CLASS(DressUpParticlesController, (Component), (controllers), (), ())
};
