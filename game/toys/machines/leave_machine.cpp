/*
 * Brings a creature out of a machine's pod and tells the machine when the pod is free.
 * LeaveMachine plays the farewell and the hop, and ends in ReleaseFromMachine; it doesn't touch
 * the pod itself. The machine learns of it by asking FreeIfLeft in its frame step, which goes by
 * the creature's state.
 */
#include "game/toys/machines/leave_machine.h"
#include "engine/base/random.h"
#include "engine/scene/clock.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/adult/machine_toy.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/scenes/room.h"
#include "game/frame/util/extensions.h"

namespace {

constexpr float HOP_TIME = 1, HOP_HEIGHT = 1;
constexpr float HOP_ASIDE = 2;                 // units, at most
constexpr Vec2 LANDING_DEPTH{-3, 0};

bool IsInside(const Ref<AnimalBehaviour>& animal) { return animal && animal->State() == AnimalState::InPod; }

}  // namespace

Routine LeaveMachine(Ref<AnimalBehaviour> animal, float gladSeconds, std::function<void()> takesOff) {
  if (!IsInside(animal)) co_return;
  const Vec3 start = animal->Position();
  // Lands up to 2 units to either side, with the depth held between -3 and 0: a pod at 1.5 gives
  // 0.
  const Vec3 end = Room::OnFloor(start.x + Random::Range(-HOP_ASIDE, HOP_ASIDE), std::clamp(start.z, LANDING_DEPTH.x, LANDING_DEPTH.y));
  animal->ResetTrack(animal->animList->TrackEmotion);
  animal->ResetTrack(animal->animList->TrackMovement);
  animal->PlayAnimation(animal->Animations().idle, true);
  animal->PlayRandomAnimation(animal->animList->ActionClickEmotions);
  co_await Seconds(gladSeconds);

  // Checked after each wait, since the creature may be gone or taken by then.
  if (!IsInside(animal)) co_return;
  animal->ResetTrack(animal->animList->TrackEmotion);
  const TrackEntry squat = animal->PlayAnimation(animal->Animations().squat, false);
  co_await Seconds(squat.Duration());

  if (!IsInside(animal)) co_return;
  animal->PlayAnimation(animal->Animations().inTheAir, true);
  SoundController::PlayAnimalSound(AnimalSounds::AnimalJump, {.volume = 2, .spatial = true, .x = start.x});
  if (takesOff) takesOff();
  for (float t = 0; t < 1;) {
    // The cap makes the last step exactly 1, so the hop ends on the landing spot.
    t = std::min(t + Clock::DeltaTime() / HOP_TIME, 1.0f);
    animal->SetPosition(MathHelper::Parabola(start, end, HOP_HEIGHT, t));
    co_await NextFrame();
    if (!IsInside(animal)) co_return;
  }
  ReleaseFromMachine(*animal);
}

void ReleaseFromMachine(AnimalBehaviour& animal) {
  animal.RemovedFromPod();
  Room::UpdateTeleportStatus(animal.AnimalType());
}

bool FreeIfLeft(MachinePod& pod) {
  // A creature that no longer exists leaves an empty reference but a disabled collider, so the pod
  // still counts as just left.
  const bool wasFree = !pod.Animal && pod.boxCol->IsEnabled();
  if (wasFree || IsInside(pod.Animal)) return false;
  pod.Animal = nullptr;
  pod.boxCol->SetEnabled(true);
  return true;
}
