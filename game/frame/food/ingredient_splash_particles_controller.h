#pragma once
#include "game/frame/motion/particles_controller.h"

/// What splashes to both sides when an ingredient lands, in its colours.
class IngredientSplashParticlesController : public ParticlesController {
 public:
  void Play(const Vec3& offset, const Color& color1, const Color& color2);

  int leftParticleIndex = 0, rightParticleIndex = 1;       // among the particles

  BOOST_DESCRIBE_CLASS(IngredientSplashParticlesController, (ParticlesController), (leftParticleIndex, rightParticleIndex), (), ())
};
