/*
 * Places two particle systems on either side of a landing ingredient, colours the whole set and
 * starts it.
 */
#include "game/frame/food/ingredient_splash_particles_controller.h"
#include "engine/scene/authored.h"

void IngredientSplashParticlesController::Play(const Vec3& offset, const Color& color1, const Color& color2) {
  // Mirrors x only: an offset of 0.5 puts them at -0.5 and 0.5.
  particles.at(size_t(leftParticleIndex))->Object()->SetLocalPosition({-offset.x, offset.y, 0});
  particles.at(size_t(rightParticleIndex))->Object()->SetLocalPosition(offset);
  for (const Ref<ParticleSystem>& system : particles) {
    system->startColor = color1;
    system->startColorTo = color2;
  }
  ParticlesController::Play();
}

REGISTER_COMPONENT(IngredientSplashParticlesController)
