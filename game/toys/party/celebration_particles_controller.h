#pragma once
#include "engine/render/particle_system.h"
#include "engine/scene/template.h"
#include "game/frame/motion/particles_controller.h"

class AnimalBehaviour;

BOOST_DEFINE_ENUM_CLASS(ParticleState, Running, Stopped)

/// The confetti of a party, and the sparkles around whoever gets or loses a hat.
class CelebrationParticlesController : public Component {
 public:
  void Initialize();
  void PlayConfettiParticles(float xOffset);   // thin at first
  void Intensify();                            // dense, and ever denser; while it runs only
  void StopConfettiParticles();
  void PlayHatParticles(const AnimalBehaviour* animal) { PlayClothParticles(animal, 2.1f); }
  void PlayMaskParticles(const AnimalBehaviour* animal) { PlayClothParticles(animal, 1.1f); }
  ParticleState State() const { return currentState; }

  std::vector<Ref<ParticleSystem>> confetti;   // their `rate` is 1, so that `rateMultiplier` counts particles a second
  Ref<ParticleSystem> intensifyConfetti;
  Template hatParticlesTemplate;
  Ref<SceneObject> hatParticlesContainer;

  BOOST_DESCRIBE_CLASS(CelebrationParticlesController, (Component), (confetti, intensifyConfetti, hatParticlesTemplate, hatParticlesContainer), (), ())

 private:
  /// How a system is authored.
  struct ParticleData {
    Vec2 initialSpeed, startTime;
    float emissionRate = 0;
  };
  static void SetParticleData(ParticleSystem& system, const ParticleData& data, float speed, float time, float rate);      // in shares of it
  void PlayClothParticles(const AnimalBehaviour* animal, float yOffset);
  Routine IncreaseCofettiCount();

  std::vector<ParticleData> particlesData;
  std::vector<Ref<ParticlesController>> hatParticles;    // a pool; those that have ended are free
  ParticleState currentState = ParticleState::Stopped;
  RoutineHandle growth;
};
