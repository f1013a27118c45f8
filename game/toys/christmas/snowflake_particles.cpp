/*
 * Lets a set of flakes fall over and over, each starting at a random moment so that they don't
 * come down in a row. Play only schedules, Fall starts the endless tweens of one flake, and Stop
 * ends them and puts the flake back on top. Play cancels nothing, so Stop belongs between two
 * Plays.
 */
#include "game/toys/christmas/snowflake_particles.h"
#include "engine/base/random.h"
#include "engine/scene/authored.h"

namespace {
constexpr float INITIAL_POSITION_Y = 120, MOVE_POSITION_Y = -85;
constexpr float RANDOM_SIZE_DELTA_RANGE = 10, MIN_SIZE_DELTA = 10, MAX_SIZE_DELTA = 60;
constexpr float MAX_DELAY = 18;                // seconds, as all times here
constexpr float SPIN_TIME = 20, SWAY_TIME = 2, FALL_TIME = 10;
constexpr float SWAY = 8;
}  // namespace

void SnowflakeParticles::Play() {
  for (const Ref<UiImage>& flake : snowflakes)
    Tweens::Delay(flake->Object(), Random::Range(0.0f, MAX_DELAY), [flake = flake.Get()] { Fall(*flake); });
}

void SnowflakeParticles::Fall(UiImage& flake) {
  SceneObject* object = flake.Object();
  object->SetActive(true);
  // Starts from the present width, so sizes wander from one Play to the next; the clamp keeps them
  // in range. 55 with +10 gives 65, cut to 60.
  const float size = std::clamp(flake.Box()->Width() + Random::Range(-RANDOM_SIZE_DELTA_RANGE, RANDOM_SIZE_DELTA_RANGE), MIN_SIZE_DELTA, MAX_SIZE_DELTA);
  flake.Box()->SetSize({size, size});
  Tweens::RotateAround(object, {0, 0, 1}, -360, SPIN_TIME).SetRepeat(-1);
  Tweens::MoveLocalX(object, object->LocalPosition().x + SWAY, SWAY_TIME).SetThereAndBack();
  Tweens::MoveLocalY(object, MOVE_POSITION_Y, FALL_TIME).SetRepeat(-1);
}

void SnowflakeParticles::Stop() {
  for (const Ref<UiImage>& flake : snowflakes) {
    SceneObject* object = flake->Object();
    // Also drops a delay still waiting, or the flake would appear after the stop.
    Tweens::Cancel(object);
    object->SetLocalPosition({object->LocalPosition().x, INITIAL_POSITION_Y, 0});
    object->SetActive(false);
  }
}

REGISTER_COMPONENT(SnowflakeParticles)
