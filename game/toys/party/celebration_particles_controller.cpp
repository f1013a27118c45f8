/*
 * Plays the confetti of a party and the puffs around hats. Initialize notes the authored values of
 * the confetti systems and has to run first, since PlayConfettiParticles and Intensify scale from
 * these notes. Confetti begins slow and sparse, Intensify makes it denser and starts a routine
 * that keeps raising the rate, and StopConfettiParticles ends both through currentState.
 */
#include "game/toys/party/celebration_particles_controller.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "game/creatures/adult/animal_behaviour.h"

namespace {

constexpr float GROWTH = 0.2f;                 // particles a second more after each 1/60 s, for the first system; twice that for the second

void MoveToX(const ParticleSystem& system, float x) {
  const Vec3 position = system.Position();
  system.Object()->SetPosition({x, position.y, position.z});
}

}  // namespace

void CelebrationParticlesController::Initialize() {
  particlesData.clear();
  for (const Ref<ParticleSystem>& system : confetti) particlesData.push_back({system->startSpeed, system->lifetime, system->rateMultiplier});
}

// Scales the noted values, not the current ones, so repeated calls don't add up and any growth of
// the rate is undone.
void CelebrationParticlesController::SetParticleData(ParticleSystem& system, const ParticleData& data, float speed, float time, float rate) {
  system.startSpeed = data.initialSpeed * speed;
  system.lifetime = data.startTime * time;
  system.rateMultiplier = data.emissionRate * rate;
}

void CelebrationParticlesController::PlayConfettiParticles(float xOffset) {
  for (size_t i = 0; i < particlesData.size(); ++i) {
    ParticleSystem& system = *confetti[i];
    system.Object()->SetActive(true);
    MoveToX(system, xOffset);
    SetParticleData(system, particlesData[i], 0.5f, 1.9f, 0.5f);
    system.Play();
  }
  MoveToX(*intensifyConfetti, xOffset);
  currentState = ParticleState::Running;
}

void CelebrationParticlesController::Intensify() {
  if (currentState != ParticleState::Running) return;
  for (size_t i = 0; i < particlesData.size(); ++i) SetParticleData(*confetti[i], particlesData[i], 1, 1, 2);
  // Two growth routines at once would raise the rate twice as fast.
  growth.Stop();
  growth = StartRoutine(IncreaseCofettiCount());
  intensifyConfetti->Object()->SetActive(true);
  intensifyConfetti->Play();
}

Routine CelebrationParticlesController::IncreaseCofettiCount() {
  while (currentState == ParticleState::Running) {
    co_await NextFrame();
    // Over one second the first system gains 0.2 * 60 = 12 and the second 24, whatever the frame
    // rate.
    for (size_t i = 0; i < confetti.size(); ++i) confetti[i]->rateMultiplier += GROWTH * float(i + 1) * Clock::FrameShare();
  }
}

void CelebrationParticlesController::StopConfettiParticles() {
  for (const Ref<ParticleSystem>& system : confetti) system->Stop();
  intensifyConfetti->Stop();
  currentState = ParticleState::Stopped;
}

void CelebrationParticlesController::PlayClothParticles(const AnimalBehaviour* animal, float yOffset) {
  // An effect that has finished and is inactive is used again; a new one is made only when all are
  // busy.
  auto free = std::ranges::find_if(hatParticles, [](const Ref<ParticlesController>& one) { return one && !one->IsActiveAndEnabled(); });
  ParticlesController* effect = free != hatParticles.end() ? free->Get() : nullptr;
  if (!effect) {
    effect = hatParticlesTemplate.Instantiate<ParticlesController>(hatParticlesContainer.Get());
    if (!effect) return;
    hatParticles.emplace_back(effect);
  }
  effect->SetPosition(animal->Position() + Vec3(0, yOffset, 0));
  effect->Play();
}

REGISTER_COMPONENT(CelebrationParticlesController)
