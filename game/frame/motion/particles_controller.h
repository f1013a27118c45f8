#pragma once
#include <vector>
#include "engine/render/particle_system.h"

/// Several particle systems that play together; its object goes to sleep when they have ended.
class ParticlesController : public Component {
 public:
  void Play();
  void Stop();
  bool IsAnyPlaying() const;
  const std::vector<Ref<ParticleSystem>>& Particles() const { return particles; }

  void FrameStep() override;

  std::vector<Ref<ParticleSystem>> particles;
  bool disableOnComplete = true;

  BOOST_DESCRIBE_CLASS(ParticlesController, (Component), (particles, disableOnComplete, Play, Stop), (), ())

 private:
  float duration = 0;                          // seconds left
};
