/*
 * Plays the particle effect assigned to a clothing type; missing or empty entries play nothing.
 */
#include "game/minigames/dressup/dress_up_particles_controller.h"
#include "engine/scene/authored.h"

void DressUpParticlesController::PlayClothParticles(ClothType type) {
  if (auto effect = controllers.find(type); effect != controllers.end() && effect->second) effect->second->Play();
}

REGISTER_COMPONENT(DressUpParticlesController)
