/*
 * Plays and stops several particle systems as one. `Play` wakes the object and sets a countdown,
 * and the frame step puts it to sleep when that runs out; `Stop` leaves the countdown running.
 */
#include "game/frame/motion/particles_controller.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"

void ParticlesController::Play() {
  Object()->SetActive(true);
  for (const Ref<ParticleSystem>& system : particles) {
    if (!system) continue;
    system->Play();
    // The longest system decides: 2 seconds of emission with lifetimes up to 1.5 give 3.5. Playing
    // again during a run can't shorten what is left.
    duration = std::max(duration, system->duration + system->lifetime.y);      // what flies isn't cut off
  }
}

void ParticlesController::Stop() {
  for (const Ref<ParticleSystem>& system : particles)
    if (system) system->Stop();
}

bool ParticlesController::IsAnyPlaying() const {
  return std::ranges::any_of(particles, [](const Ref<ParticleSystem>& system) { return system && system->IsPlaying(); });
}

void ParticlesController::FrameStep() {
  if (!disableOnComplete) return;
  duration -= Clock::DeltaTime();
  if (duration <= 0) Object()->SetActive(false);
}

REGISTER_COMPONENT(ParticlesController)
