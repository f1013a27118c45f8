/*
 * Takes a creature through a visit to the toilet: the door opens, closes behind it, and the house
 * rocks while it reads or sings. Most steps are delayed calls, so leaving early has to cancel
 * them. After the way out EndRemove does not finish at once: it sets isRelieved and holds the
 * creature for one relief animation, and only then lets the base end the visit. The other methods
 * check isRelieved to tell this phase from the stay inside, since state is Equipped in both.
 */
#include "game/toys/toys/toy_toilet.h"
#include "engine/base/random.h"
#include "engine/scene/authored.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/interaction_sounds.h"
#include "game/frame/audio/second_room_toys_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/scenes/room.h"

namespace {

constexpr float DISEMBARK_X_OFFSET = 1, DISEMBARK_Z = 2;
constexpr float EQUIP_ANIM_DELAY_MANUAL = 0.35f, EQUIP_ANIM_DELAY_AUTO = 0.65f;        // seconds, as all times here
constexpr float BUSY_DELAY = 0.35f, ROCK_DELAY = 1, KNOCK_TIME = 0.5f;
constexpr Vec2 USE_TIME{5, 7};
constexpr float SIGH_SOUND = 0.8f, RELIEF_SOUND = 1;
constexpr int DOOR = 0, BUSY = 1;              // tracks

}  // namespace

void ToyToilet::PlaySound(SecondRoomToysSounds sound) const {
  SoundController::PlaySecondRoomToySound(sound, {.spatial = true, .x = Position().x});
}

void ToyToilet::Init() {
  ToyBase::Init();
  isOpen = Random::Chance(0.5f);
  toilet->Animations().Set(DOOR, isOpen ? "openIdle" : "closedIdle", true);
}

void ToyToilet::OpenDoor() {
  isOpen = true;
  toilet->Animations().Set(DOOR, "open", false);
  toilet->Animations().Queue(DOOR, "openIdle", true);
  PlaySound(SecondRoomToysSounds::ToiletOpen);
}

void ToyToilet::CloseDoor() {
  isOpen = false;
  toilet->Animations().Set(DOOR, "close", false);
  toilet->Animations().Queue(DOOR, "closedIdle", true);
  PlaySound(SecondRoomToysSounds::ToiletClose);
}

void ToyToilet::Nudge() {
  toilet->Animations().Set(BUSY, "knock", false);
  if (isOpen) CloseDoor();
  else OpenDoor();
}

/// Somebody knocks at the door.
void ToyToilet::OnTouch(const PelTouchPtr& touch) {
  ToyBase::OnTouch(touch);
  if (state != ToyState::Equipped || isRelieved) return;
  SoundController::PlayInteractionSound(InteractionSounds::BoxRattle, {.spatial = true, .x = Position().x});
  toilet->Animations().Set(BUSY, "knock", false);
  // The knock replaces the looped rocking on the same track and plays once, so Rock has to start
  // the loop again.
  CallLater(KNOCK_TIME, [this] { Rock(); });
}

// ---- In ----

void ToyToilet::BeginEquip(AnimalBehaviour* creature) {
  if (!isOpen) OpenDoor();
  ToyBase::BeginEquip(creature);
  timeInToy = Random::Range(USE_TIME.x, USE_TIME.y);
  CallLater(equipType == EquipType::Auto ? EQUIP_ANIM_DELAY_AUTO : EQUIP_ANIM_DELAY_MANUAL, [this] { PlayEquipAnimations(); });
}

// Chooses reading or singing for this visit; Rock and StartBusyAnims both go by it. Dropped in by
// hand, the creature has the door closed behind it after 0.35 seconds, and the house rocks from
// 1.35 on; with Auto it is 0.65 and 1.65.
void ToyToilet::PlayEquipAnimations() {
  CloseDoor();
  read = Random::Chance(0.5f);
  CallLater(ROCK_DELAY, [this] { Rock(); });
}

void ToyToilet::Rock() { toilet->Animations().Set(BUSY, read ? "reading" : "singing", true); }

void ToyToilet::EndEquip() {
  ToyBase::EndEquip();
  SetUsualPace();
  animal->PlayAnimation(animal->Animations().sit, true);
  CallLater(BUSY_DELAY, [this] { StartBusyAnims(); });
}

void ToyToilet::StartBusyAnims() {
  // This runs 0.35 seconds after EndEquip, and the creature may be gone by then.
  if (!animal) return;
  const SoundOptions here{.x = Position().x, .pitch = 1, .loop = true, .evenDuringTransition = true};
  ShowOwnFace();
  animal->PlayAnimation(read ? animal->Animations().read : animal->Animations().sing, true);
  busySource.Start(read ? SoundController::PlaySecondRoomToySound(SecondRoomToysSounds::ToiletNewspaper, here)
                        : SoundController::PlayAnimalSound(AnimalSounds::AnimalSinging, here));
  if (!read) notes->Play();
}

void ToyToilet::StopBusy() {
  busySource.Stop();
  notes->Stop();
  // Without this, a pending call could still close the door or rock the house after the creature
  // has left.
  CancelCalls();
}

void ToyToilet::EquipedUpdate() {
  // The base's update rests while the creature sighs outside. If the creature vanishes meanwhile,
  // clearing the flag lets that update run again from the next frame.
  if (!isRelieved) ToyBase::EquipedUpdate();
  else if (!animal) isRelieved = false;        // the base forgets it next
}

// ---- Out ----

void ToyToilet::BeginRemove() {
  // A relieved creature is already outside; a second removal would flush and open the door again.
  if (isRelieved) return;
  StopBusy();
  toilet->Animations().SetEmpty(BUSY, 0.2f);
  OpenDoor();
  PlaySound(SecondRoomToysSounds::ToiletFlush);
  beginPos = Room::OnFloor(Position().x + DISEMBARK_X_OFFSET, DISEMBARK_Z);
  ToyBase::BeginRemove();
}

void ToyToilet::Sigh(float delay) {
  SoundController::PlayAnimalSound(AnimalSounds::AnimalSigh, {.spatial = true, .x = Position().x, .delay = delay});
}

void ToyToilet::EndRemove() {
  if (Random::Chance(0.5f)) CloseDoor();
  if (!animal) return ToyBase::EndRemove();
  const bool sighs = Random::Chance(0.5f);
  const TrackEntry relief = animal->PlayAnimation(sighs ? animal->Animations().sigh : animal->Animations().relief, true);
  Sigh(sighs ? SIGH_SOUND : RELIEF_SOUND);
  // Keeps the toy taken during the relief. The animation loops, but the call below ends the visit
  // after one round of it.
  state = ToyState::Equipped;
  isRelieved = true;
  CallLater(relief.Duration(), [this] {
    isRelieved = false;
    ToyBase::EndRemove();
  });
}

/// Called away, it sighs on its way: whoever calls it has it at once.
void ToyToilet::TryForceRemove() {
  // Has to come first: it also cancels the pending end of a relief, which would otherwise run the
  // base's EndRemove a second time, perhaps on the next visitor.
  StopBusy();
  // Clears the flag and sighs only if EndRemove has not already played a sound for this creature.
  if (!std::exchange(isRelieved, false)) Sigh(SIGH_SOUND);
  toilet->Animations().SetEmpty(BUSY);
  toilet->Animations().Set(DOOR, "openIdle", true);
  isOpen = true;
  ToyBase::EndRemove();
}

void ToyToilet::Disabled() {
  ToyBase::Disabled();
  StopBusy();
}

REGISTER_COMPONENT(ToyToilet)
