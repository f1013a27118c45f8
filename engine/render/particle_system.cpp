/*
 * Keeps a list of the enabled particle systems, moves their particles each step and draws them
 * from their present state. `StepAll` first steps every listed system, then tells which have
 * ended, because an end depends on the systems below as well. A step ages and moves what flies,
 * drops what is too old and then sends out new particles through `SendOut` and `Add`. Play, Stop
 * and Clear reach through the whole tree of objects below. Particles are held in world space or in
 * the object's own, as `inWorld` says, and `Add`, `Bounds` and `Draw` must agree on that.
 */
#include "engine/render/particle_system.h"
#include "engine/base/extent.h"
#include "engine/base/random.h"
#include "engine/data/picture_file.h"
#include "engine/render/bounds.h"
#include "engine/render/line_renderer.h"

namespace {

constexpr float GRAVITY = 9.81f;           // units/s²
constexpr float DOT_SIZE = 0.2f;           // units, of the soft dot for systems without pictures

std::vector<Ref<ParticleSystem>>& Systems() {
  static std::vector<Ref<ParticleSystem>> systems;
  return systems;
}

// Equal ends give the value itself and use up no random number.
float Pick(Vec2 range) { return range.x == range.y ? range.x : Random::Range(range.x, range.y); }

const Picture& SoftDot() {
  static const std::shared_ptr<const Picture> dot = [] {
    constexpr int SIZE = 32;
    Image image(SIZE, SIZE);
    for (int y = 0; y < SIZE; ++y)
      for (int x = 0; x < SIZE; ++x) {
        // Measured from pixel centres, 0 in the middle and 1 at the rim. The dot is fully opaque
        // up to 0.6, half at 0.8 and clear from 1 on.
        const float distance = Vec2{x + 0.5f - SIZE / 2, y + 0.5f - SIZE / 2}.Length() / (SIZE / 2);
        image.At(x, y) = Color{1, 1, 1, Clamp01((1 - distance) * 2.5f)}.Packed();
      }
    // 32 pixels at 160 to the unit make the dot 0.2 units wide.
    return Picture::FromTexture(Texture::FromImage(image), SIZE / DOT_SIZE);
  }();
  return *dot;
}

}  // namespace

// ---- Playing ----

/// `call` changes no objects: this is done every frame, so no list of them is made.
template <class Call>
static void ForSystemsBelow(const SceneObject& object, Call& call) {
  for (Component* component : object.Components())
    if (auto* system = dynamic_cast<ParticleSystem*>(component)) call(*system);
  for (const SceneObject* child : object.Children()) ForSystemsBelow(*child, call);
}

template <class Call>
void ParticleSystem::WithChildren(Call call) const { ForSystemsBelow(*Object(), call); }

void ParticleSystem::Play() {
  WithChildren([](ParticleSystem& system) {
    // One that is still sending goes on undisturbed; one that was stopped starts over, and its
    // flying particles stay.
    if (system.sending) return;
    system.sending = true;
    system.ended = false;
    // The delay is time below zero, for which `SendOut` sends nothing.
    system.time = -system.startDelay;
    system.owed = 0;
  });
}

void ParticleSystem::Stop() {
  WithChildren([](ParticleSystem& system) { system.sending = false; });
}

void ParticleSystem::Clear() {
  WithChildren([](ParticleSystem& system) { system.particles.clear(); });
}

bool ParticleSystem::IsPlaying() const {
  bool playing = false;
  WithChildren([&](const ParticleSystem& system) {
    // Play also marks disabled systems below as sending, yet they are never stepped. Without this
    // check they would keep the whole tree playing.
    playing |= system.IsActiveAndEnabled() && (system.sending || !system.particles.empty());
  });
  return playing;
}

void ParticleSystem::Enabled() {
  Drawable::Enabled();
  Systems().push_back(this);
  // A system around this one starts all of them.
  const SceneObject* outer = Object()->Parent();
  if (playAtStart && !(outer && outer->FindInParents<ParticleSystem>())) Play();
}

void ParticleSystem::Disabled() {
  Drawable::Disabled();
  // Resetting `sending` matters: Play skips a system that still has it set, so it would not start
  // afresh when enabled again.
  std::erase(Systems(), this);
  particles.clear();
  sending = false;
}

void ParticleSystem::StepAll(float deltaTime) {
  static std::vector<Ref<ParticleSystem>> now;                 // a system's end may start or end others
  now = Systems();
  for (const Ref<ParticleSystem>& system : now)
    if (system) system->Step(deltaTime);
  for (const Ref<ParticleSystem>& system : now) {
    if (!system || system->ended || system->IsPlaying()) continue;
    // Set before the event, so that a listener who calls Play can clear it again.
    system->ended = true;
    // Read beforehand, since a listener may destroy the system; hence also the second check after
    // the event.
    const WhenStopped then = system->whenStopped;
    system->onStopped.Raise();
    if (!system) continue;
    if (then == WhenStopped::Deactivate) system->Object()->SetActive(false);
    if (then == WhenStopped::Destroy) system->Object()->Destroy();
  }
}

// Acts in the space of the particles: without `inWorld`, down is the object's own down.
Vec2 ParticleSystem::Pull() const { return force + Vec2{0, -GRAVITY * gravity}; }

void ParticleSystem::Step(float deltaTime) {
  const Vec2 pull = Pull();
  // A power of the time, so the loss doesn't depend on the frame rate: with drag 0.5, two steps of
  // half a second keep 0.707 each, together 0.5.
  const float keep = std::pow(1 - Clamp01(drag), deltaTime);
  for (Particle& particle : particles) {
    particle.age += deltaTime;
    particle.velocity = (particle.velocity + pull * deltaTime) * keep;
    particle.position += Vec3(particle.velocity * deltaTime);
    particle.angle += particle.spin * deltaTime;
  }
  // Old ones go before new ones come, which makes room below `most`.
  std::erase_if(particles, [](const Particle& particle) { return particle.age >= particle.life; });
  if (!sending) return;

  const float before = time;
  time += deltaTime;
  // Keeps `fmod` from dividing by zero.
  const float length = std::max(duration, 1e-3f);
  if (time < length || !looping) {
    SendOut(before, std::min(time, length));
    if (time >= length) sending = false;
    return;
  }
  // The step crosses the end of a round. With duration 1, a step of 0.2 from 0.9 sends for 0.9 to
  // 1 and then for 0 to 0.1. The start delay doesn't come again.
  SendOut(before, length);
  time = std::fmod(time, length);
  SendOut(0, time);
}

/// What leaves between two moments of the system's own time; the end is excluded, so that no burst comes twice.
void ParticleSystem::SendOut(float from, float to) {
  if (to <= 0) return;
  const float perSecond = std::max(rate * rateMultiplier, 0.0f);
  // Fractions carry over to the next step. At 10 a second, 0.25 seconds owe 2.5: two particles
  // leave, 0.15 and 0.05 seconds ago, and 0.5 stays owed. At a rate of 0 the loop isn't entered,
  // so nothing divides by it.
  owed += perSecond * (to - std::max(from, 0.0f));
  while (owed >= 1) Add(--owed / perSecond);
  for (const ParticleBurst& burst : bursts) {
    // Without a number of cycles, enough to fill the duration: 1 second at intervals of 0.25 gives
    // 5, the last of which falls on the excluded end.
    const int cycles = burst.cycles > 0 ? burst.cycles : 1 + int(duration / std::max(burst.interval, 0.01f));
    for (int cycle = 0; cycle < cycles; ++cycle) {
      const float at = burst.time + float(cycle) * burst.interval;
      if (at >= to) break;
      // The chance is drawn only for a cycle whose moment has come, once for each.
      if (at < from || !Random::Chance(burst.probability)) continue;
      Emit(int(std::lround(Pick(burst.count))));
    }
  }
}

void ParticleSystem::Emit(int count) {
  // Works without Play too; the end is then told once these particles are gone.
  ended = false;
  for (int i = 0; i < count; ++i) Add();
}

void ParticleSystem::Add(float ago) {
  // At the limit the new particle is dropped, not an old one, and it isn't made up for later.
  if (int(particles.size()) >= most) return;
  Particle particle{};
  Vec2 direction;
  switch (shape) {
    case ParticleShape::Circle: {
      const float angle = Random::Range(0.0f, 2 * PI);
      direction = {std::cos(angle), std::sin(angle)};
      // The root spreads them evenly over the disc: a random 0.25 gives half the radius, within
      // which a quarter of the area lies.
      particle.position = direction * (shapeSize.x * std::sqrt(Random::Value()));
      break;
    }
    case ParticleShape::Box: {
      particle.position = Vec2{Random::Range(-0.5f, 0.5f) * shapeSize.x, Random::Range(-0.5f, 0.5f) * shapeSize.y};
      direction = {0, 1};
      break;
    }
    case ParticleShape::Cone: {
      // Measured from straight up, so sine gives x and cosine y.
      const float tilt = Random::Range(-angle, angle) * DEG_TO_RAD;
      particle.position = Vec2{Random::Range(-0.5f, 0.5f) * shapeSize.x, 0};
      direction = {std::sin(tilt), std::cos(tilt)};
      break;
    }
  }
  particle.velocity = direction * Pick(startSpeed);
  // `Draw` divides by the life.
  particle.life = std::max(Pick(lifetime), 1e-3f);
  particle.size = Pick(startSize);
  particle.angle = Pick(startAngle);
  particle.spin = Pick(spin);
  particle.color = startColor == startColorTo ? startColor : Lerp(startColor, startColorTo, Random::Value());
  // The index stays for the particle's life, so `sprites` must not get shorter while particles
  // fly.
  particle.sprite = uint16_t(sprites.size() > 1 ? Random::Range(0, int(sprites.size())) : 0);
  particle.trails = trailShare > 0 && Random::Chance(trailShare);
  // From here on the object no longer matters to the particle, so its place, turn and scale go in
  // now; the scale also changes the speed.
  if (inWorld) {
    const Mat34& world = Object()->World();
    particle.position = world.Point(particle.position);
    particle.velocity = world.Direction(particle.velocity).XY();
    particle.size *= world.y.Length();
    particle.angle += Object()->Angle();
  }
  // In a long frame some left before others: they don't fly in clumps.
  particle.age = ago;
  particle.position += Vec3(particle.velocity * ago);
  particles.push_back(particle);
}

// ---- Drawing ----

const Picture& ParticleSystem::PictureOf(const Particle& particle) const {
  return sprites.empty() || !sprites[particle.sprite] ? SoftDot() : *sprites[particle.sprite];
}

Rect ParticleSystem::Bounds() const {
  if (particles.empty()) return {Position().x, Position().y, 0, 0};
  Extent extent;
  float growth = 1, largest = 0;
  for (const Vec2& point : sizeOverLife.points) growth = std::max(growth, point.y);
  for (const Particle& particle : particles) {
    extent.Add(particle.position.XY());
    const Picture& picture = PictureOf(particle);
    // The whole diagonal reaches any corner at any angle, as long as the pivot lies within the
    // drawing.
    largest = std::max(largest, particle.size * growth * picture.size.Length() / picture.pixelsPerUnit);
    // Ample for a trail: the way back under the pull is at most half of what is counted here.
    if (particle.trails) largest = std::max(largest, (particle.velocity.Length() + Pull().Length() * trailTime) * trailTime);
  }
  return inWorld ? extent.Area(largest) : BoundsOf(extent.Area(largest), Object()->World());
}

void ParticleSystem::Draw(Painter& painter) {
  const Mat34 space = inWorld ? Mat34{} : Object()->World();
  for (const Particle& particle : particles) {
    const float share = particle.age / particle.life;
    const float scale = particle.size * sizeOverLife.At(share);
    // Size and rotation go into the matrix together.
    const float c = std::cos(particle.angle * DEG_TO_RAD) * scale, s = std::sin(particle.angle * DEG_TO_RAD) * scale;
    const Mat34 place{{c, s, 0}, {-s, c, 0}, {0, 0, 1}, particle.position};
    const Picture& picture = PictureOf(particle);
    const Color tint = color * particle.color * colorOverLife.At(share);
    // Drawn first, so the trail lies beneath its own particle.
    if (particle.trails) DrawTrail(painter, space, particle, scale * picture.size.x / picture.pixelsPerUnit * 0.6f, tint);
    painter.Draw(picture, space * place, {tint, Color::BLACK, additive});
  }
}

/// Back along the way that it has come, as far as force and gravity say it.
void ParticleSystem::DrawTrail(Painter& painter, const Mat34& space, const Particle& particle, float width, const Color& tint) const {
  constexpr int STEPS = 5;
  std::array<Vec3, STEPS> points;
  std::array<float, STEPS> widths;
  std::array<Color, STEPS> colors;
  const Vec2 pull = Pull();
  // A young particle's trail ends where it set out.
  const float length = std::min(trailTime, particle.age);
  for (int i = 0; i < STEPS; ++i) {
    const float share = float(i) / (STEPS - 1), ago = share * length;
    // The motion run backwards, leaving out drag. At rest now under a pull of -10, it was 10 * 0.2
    // * 0.2 / 2 = 0.2 units lower 0.2 seconds ago.
    points[i] = space.Point(particle.position - Vec3(particle.velocity * ago - pull * (ago * ago / 2)));
    widths[i] = width * (1 - share);
    colors[i] = tint.WithAlpha(tint.a * (1 - share));
  }
  DrawBand(painter, points, widths, colors);
}
