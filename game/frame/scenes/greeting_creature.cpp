/*
 * Animates a creature that waves on a timer and jumps when touched or when somebody wins. Gestures
 * play on a track above the standing pose, so they end without disturbing it, while the jump moves
 * the creature's box.
 */
#include "game/frame/scenes/greeting_creature.h"
#include "engine/scene/authored.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/util/extensions.h"

namespace {

constexpr int FEELINGS_TRACK = 1;            // over the one that keeps it standing
constexpr float JUMP_HEIGHT = 70;            // canvas units: below the title
constexpr float JUMP_TIME = 0.24f;           // seconds for each way
constexpr float FADE_TIME = 0.25f;
const std::vector<const char*> JOYS = {"happy", "laugh", "fawnRight"};

}  // namespace

void GreetingCreature::FirstFrame() { StartRoutine(WaveNowAndThen()); }

Routine GreetingCreature::WaveNowAndThen() {
  // The first wait is firstWave, later ones are pause: with the defaults, 1 second and then 9
  // between waves.
  for (float wait = firstWave;; wait = pause) {
    co_await Seconds(wait);
    Feel("waveRight");
  }
}

void GreetingCreature::Feel(const char* animation) {
  creature->Animations().Set(FEELINGS_TRACK, animation, false);
  // Without the empty entry, the gesture's last pose could stay over the standing one.
  creature->Animations().QueueEmpty(FEELINGS_TRACK, FADE_TIME);
}

void GreetingCreature::Cheer() {
  SoundController::PlayAnimalSound(AnimalSounds::AnimalHappy);
  JumpForJoy();
}

void GreetingCreature::JumpForJoy() {
  Feel(GetRandomItemFromList(JOYS));
  // The jump starts from the present position, so one begun in the air would also end there, above
  // the seat.
  if (Tweens::IsRunning(Object())) return;   // in the air already
  UiRect* place = creature->Box();
  // Two legs, up and back, take 0.48 seconds in all.
  place->MoveTo(place->AnchoredPosition() + Vec2(0, JUMP_HEIGHT), JUMP_TIME).SetEase(Ease::OutQuad).SetThereAndBack(2);
}

void GreetingCreature::CheerFor(const SceneObject& winner) {
  // Track 0 loops, so the creature stays turned to the winner after the gesture ends.
  creature->Animations().Set(0, winner.Position().x < Position().x ? "sitLeft" : "sitRight", true);
  JumpForJoy();
}

REGISTER_COMPONENT(GreetingCreature)
