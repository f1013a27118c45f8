#pragma once
#include <vector>
#include "engine/render/drawable.h"
#include "engine/render/gradient.h"
#include "engine/scene/event.h"

BOOST_DEFINE_ENUM_CLASS(ParticleShape, Circle, Box, Cone)
BOOST_DEFINE_ENUM_CLASS(WhenStopped, Stay, Deactivate, Destroy)

/// Many particles at once: `count` of them (from, to), `cycles` times every `interval` seconds.
struct ParticleBurst {
  float time = 0;
  Vec2 count{10, 10};
  int cycles = 1;              // 0: again and again
  float interval = 0.1f;
  float probability = 1;
};
BOOST_DESCRIBE_STRUCT(ParticleBurst, (), (time, count, cycles, interval, probability))

/// Sends out small pictures that fly and fade. Ranges are [least, most], at random for each particle. Particle systems on
/// its object's children play, stop and end together with it.
class ParticleSystem : public Drawable {
 public:
  void Play();                           // with its children; from the start when it had ended
  void Stop();                           // sends out no more; what flies goes on
  void Clear();                          // takes away what flies
  bool IsPlaying() const;                // it or a child still sends out or shows particles
  int ParticleCount() const { return int(particles.size()); }
  void Emit(int count);
  /// All particles are gone, also the children's.
  Event<> onStopped;

  void Enabled() override;
  void Disabled() override;
  void Draw(Painter& painter) override;
  Rect Bounds() const override;
  static void StepAll(float deltaTime);

  // ---- When ----
  float duration = 1;                    // seconds of sending out
  bool looping = false;
  bool playAtStart = true;               // whenever it becomes active
  float startDelay = 0;
  WhenStopped whenStopped = WhenStopped::Stay;
  // ---- How many ----
  float rate = 10;                       // particles a second
  float rateMultiplier = 1;
  std::vector<ParticleBurst> bursts;
  int most = 1000;
  // ---- Where ----
  ParticleShape shape = ParticleShape::Circle;
  Vec2 shapeSize{0.1f, 0.1f};            // units: the circle's radius, the box, or the cone's base
  float angle = 25;                      // half of the cone's opening, degrees around its object's up
  bool inWorld = true;                   // particles stay behind when the object moves
  // ---- What ----
  std::vector<PictureAsset> sprites;     // one of them each, at random; none: soft dots
  Vec2 lifetime{1, 1};                   // seconds
  Vec2 startSpeed{1, 1};                 // units a second, away from the middle or along the cone
  Vec2 startSize{1, 1};                  // share of the picture's own size
  Vec2 startAngle;                       // degrees
  Vec2 spin;                             // degrees a second
  Color startColor, startColorTo;        // at random between the two
  float gravity = 0;                     // share of 9.81 units/s²
  float drag = 0;                        // share of the speed lost in a second
  Vec2 force;                            // units/s²
  Curve sizeOverLife;                    // empty: 1
  Gradient colorOverLife;                // empty: white
  bool additive = false;
  float trailShare = 0;                  // of the particles draw a fading trail
  float trailTime = 0.25f;               // seconds of flight that it shows

  BOOST_DESCRIBE_CLASS(ParticleSystem, (Drawable),
                       (duration, looping, playAtStart, startDelay, whenStopped, rate, rateMultiplier, bursts, most, shape, shapeSize, angle,
                        inWorld, sprites, lifetime, startSpeed, startSize, startAngle, spin, startColor, startColorTo, gravity, drag, force,
                        sizeOverLife, colorOverLife, additive, trailShare, trailTime), (), ())

 private:
  struct Particle {
    Vec3 position;
    Vec2 velocity;
    float age, life, size, angle, spin;
    Color color;
    uint16_t sprite;
    bool trails;
  };
  void Step(float deltaTime);
  void SendOut(float from, float to);    // of the system's own time
  void DrawTrail(Painter& painter, const Mat34& space, const Particle& particle, float width, const Color& color) const;
  void Add(float ago = 0);               // seconds
  Vec2 Pull() const;                     // units/s²
  const Picture& PictureOf(const Particle& particle) const;
  template <class Call> void WithChildren(Call call) const;

  std::vector<Particle> particles;
  float time = 0;                        // since it began to play, within one duration
  float owed = 0;                        // parts of particles
  bool sending = false;
  bool ended = true;                     // its end was told
};
