/*
 * Carries a creature through a jump, one frame with each call. `BeginJump` notes the start and
 * chooses the first state, `SquatBeforeJump` leads from `Start` to `InAir`, and `Fly` from there
 * to `End`. The squats before take-off and after landing share `animationTrack` and `squatTimer`,
 * and `HasStoodUp` times both and clears them.
 */
#include "game/creatures/adult/creature_jump.h"
#include "engine/scene/clock.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/util/extensions.h"

void CreatureJump::BeginJump(AnimalBehaviour& animal, bool squats) {
  startPos = animal.Position();
  jumpTime = squatTimer = turnVelocity = 0;
  jumpState = squats ? AnimalJumpState::Start : AnimalJumpState::InAir;
  animationTrack = squats ? animal.PlayAnimation(animal.Animations().squat, false) : TrackEntry();
}

// With no squat playing it is true at once, so a landing without a squat costs no wait.
bool CreatureJump::HasStoodUp() {
  if (animationTrack && squatTimer < SQUAT_TIME) {
    squatTimer += Clock::DeltaTime();
    return false;
  }
  squatTimer = 0;
  animationTrack = {};
  return true;
}

void CreatureJump::SquatBeforeJump(AnimalBehaviour& animal) {
  if (!HasStoodUp()) return;
  animal.PlayAnimation(animal.Animations().inTheAir, true);
  jumpState = AnimalJumpState::InAir;
}

bool CreatureJump::Fly(AnimalBehaviour& animal, const Flight& flight) {
  const SoundOptions here{.spatial = true, .x = flight.heardAt};
  if (jumpTime <= 0) SoundController::PlayAnimalSound(AnimalSounds::AnimalJump, {.volume = 2, .spatial = true, .x = here.x});
  // The empty track shows that the landing squat hasn't begun, so it starts once. `HasStoodUp`
  // emptied it at take-off.
  if (flight.squatsToLand && !animationTrack && jumpTime >= LAND_TIME) animationTrack = animal.PlayAnimation(animal.Animations().squat, false);
  // At 1.5 jumps a second a flight lasts about 0.67 seconds, and the landing squat begins after
  // about 0.57. The cap at 1 makes the last step end at `flight.to`.
  jumpTime = std::min(jumpTime + Clock::DeltaTime() * SPEED, 1.0f);
  animal.SetPosition(MathHelper::Parabola(startPos, flight.to, flight.height, jumpTime));
  animal.Object()->SetAngle(SmoothDampAngle(animal.Object()->Angle(), flight.angle, turnVelocity, flight.smoothTime, Clock::DeltaTime()));
  if (jumpTime < 1) return false;
  SoundController::PlayAnimalSound(flight.landsSoftly ? AnimalSounds::AnimalDropOnBed : AnimalSounds::AnimalDrop, here);
  jumpState = AnimalJumpState::End;
  return true;
}

void KeepOnSeat(AnimalBehaviour& animal, const SceneObject& seat) {
  animal.SetPosition(seat.Position());
  animal.Object()->SetAngle(seat.Angle());
}
