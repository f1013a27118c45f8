/*
 * Moves a board with two seats in physics steps and places the riders on it. The board picks its
 * mode from HasRider of the seats: empty it eases to the side in down, with one rider it stands
 * still, with both it turns until one is thrown, waits for the landing and turns back. down is the
 * resting side, direction the rising end. The seats must be stored left first, then right, since
 * direction picks an index.
 */
#include "game/toys/toys/toy_seesaw.h"
#include "engine/base/random.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/main_room_toys_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/util/extensions.h"
#include "game/toys/rider_pivot.h"

namespace {
constexpr float LONGER_STAY = 1;               // seconds: after a tap the stay begins anew, at most so far on
constexpr float SINK = 7;                      // share of the way in a second, at first
}

// ---- An end ----

void ToySeesawBase::OnTouch(const PelTouchPtr& touch) {
  // Goes past ToyBase::OnTouch: the board takes the tap for both ends.
  UnlockableItem::OnTouch(touch);
  seesaw->OnTouch(touch);
}

void ToySeesawBase::Nudge() {
  // The sound belongs to a move of the board; when this end is down already, or somebody sits on
  // the seesaw, the usual nudge runs instead.
  if (!seesaw->Tip(side)) return ToyBase::Nudge();
  SoundController::PlayMainRoomToySound(MainRoomToysSounds::SeesawSwings, {.spatial = true, .x = Position().x});
}

void ToySeesawBase::BeginEquip(AnimalBehaviour* creature) {
  seesaw->Tip(side);                           // else it would sit up there, with nobody below
  ToyBase::BeginEquip(creature);
}

void ToySeesawBase::EndEquip() {
  ToyBase::EndEquip();
  RiderPivot::Raise(*animal);
  Swing();
  ShowOwnFace();
}

void ToySeesawBase::Swing() {
  const AnimalDirectionalAnimationData& swing = animal->Animations().swing;
  animal->PlayAnimation(side >= 1 ? swing.left : swing.right, true);
}

void ToySeesawBase::EquipedUpdate() {
  if (!animal) return BeginRemove();
  // direction equals side while this end rises or its rider is in the air, so the base update
  // waits until the other end is the rising one.
  if (seesaw->Side() != side) ToyBase::EquipedUpdate();
}

void ToySeesawBase::BeginRemove() {
  if (movedAnimal) RiderPivot::Lower(*movedAnimal);
  ToyBase::BeginRemove();
}

void ToySeesawBase::EndRemove() {
  if (movedAnimal) RiderPivot::Lower(*movedAnimal);
  ToyBase::EndRemove();
}

// ---- The board ----

void ToySeesaw::Init() {
  UnlockableItem::Init();
  for (const auto& seat : seats) seat->Init();
  rot = -rotationLimit;
  pivotTransform->SetLocalAngle(rot);
}

void ToySeesaw::OnTouch(const PelTouchPtr& touch) {
  UnlockableItem::OnTouch(touch);
  for (const auto& seat : seats)
    if (seat->HasRider()) seat->equipedTimer = Random::Range(0.0f, LONGER_STAY);
  if (ToySeesawBase* seat = GetClosestFreeSeat(*touch)) {
    if (seat->hoverFeedback) seat->hoverFeedback->HoverUnder(touch);
  } else if (!trickRotations.empty()) {
    // Throw swaps this for 0, so a trick serves one throw; another one queued before then replaces
    // it.
    queuedTrickRotation = Random::Pick(trickRotations);
  }
}

ToySeesawBase* ToySeesaw::GetClosestFreeSeat(const PelTouch& touch) const {
  const auto distance = [&](const ToySeesawBase* seat) { return Distance(seat->toySnapPosition->Position().XY(), touch.startPos.XY()); };
  ToySeesawBase* closest = seats.front().Get();
  for (const auto& seat : seats)
    if (!seat->HasRider() && distance(seat.Get()) < distance(closest)) closest = seat.Get();
  return closest->HasRider() ? nullptr : closest;
}

bool ToySeesaw::AreSeatsFull() const {
  return std::ranges::all_of(seats, [](const auto& seat) { return seat->HasRider(); });
}

bool ToySeesaw::IsEmpty() const {
  return std::ranges::none_of(seats, [](const auto& seat) { return seat->HasRider(); });
}

// IsEmpty comes first, so with a rider on board down stays as it was.
bool ToySeesaw::Tip(int side) { return IsEmpty() && std::exchange(down, side) != side; }

void ToySeesaw::Rest() {
  resting = true;
  jumpInProgress = false;
  midairY = animalRotation = 0;
  // A step covers the same share of what is left, so the board slows as it nears its rest. With
  // down at 1 and a limit of 12 it heads for -12, the right end below.
  rot = Lerp(rot, -rotationLimit * float(down), Clock::PHYSICS_STEP_TIME * SINK);
  pivotTransform->SetLocalAngle(rot);
}

void ToySeesaw::PhysicsStep() {
  if (IsEmpty()) return Rest();
  // resting is set while the board is empty, so direction is taken from down once when both seats
  // fill, and not again after a landing.
  if (AreSeatsFull() && std::exchange(resting, false)) direction = down;         // who waited rises first
  ToySeesawBase& seat = *seats[direction > 0 ? 1 : 0];           // the end that rises
  if (jumpInProgress && !seat.HasRider()) {    // it was taken out of the air
    jumpInProgress = false;
    midairY = animalRotation = 0;
  }
  if (jumpInProgress) {
    jumpTimer += Clock::PHYSICS_STEP_TIME;
    midairY = MathHelper::ParabolaHelper(jumpTimer, jumpHeight);
    animalRotation = trickRotation * jumpTimer;
    if (jumpTimer >= 1) SwingTheOtherWay(seat);
  } else if (AreSeatsFull()) {
    // Shown before it is advanced: a step past the limit goes to Throw, which clamps rot, so the
    // board isn't drawn beyond it.
    pivotTransform->SetLocalAngle(rot);
    rot += Clock::PHYSICS_STEP_TIME * speedMultiplier * float(direction);
    if (std::abs(rot) > rotationLimit) Throw();
  }
  PlaceRiders(seat);
}

void ToySeesaw::PlaceRiders(const ToySeesawBase& thrown) const {
  for (const auto& seat : seats) {
    if (!seat->HasRider()) continue;
    const bool isThrown = seat.Get() == &thrown;
    seat->animal->SetPosition(seat->toySnapPosition->Position() + Vec3(0, RiderPivot::HEIGHT + (isThrown ? midairY : 0), 0));
    seat->animal->Object()->SetAngle(isThrown ? animalRotation : 0);
  }
}

void ToySeesaw::Throw() {
  trickRotation = std::exchange(queuedTrickRotation, 0);
  jumpInProgress = true;
  jumpTimer = midairY = 0;
  rot = rotationLimit * float(direction);
  const SoundOptions here{.volume = 2, .spatial = true, .x = Position().x};
  SoundController::PlayAnimalSound(AnimalSounds::AnimalJump, here);
  SoundController::PlayMainRoomToySound(MainRoomToysSounds::SeesawSwings, here);
  AnimalBehaviour& thrown = *seats[direction > 0 ? 1 : 0]->animal;
  thrown.PlayAnimation(thrown.Animations().inTheAir, true);
}

void ToySeesaw::SwingTheOtherWay(ToySeesawBase& seat) {
  animalRotation = midairY = 0;
  jumpInProgress = false;
  // The end that was thrown now sinks and the other rises: from 12 to -12 degrees at 40 a second
  // takes 0.6 seconds.
  direction = -direction;
  seat.Swing();
}

REGISTER_COMPONENT(ToySeesawBase, ToySeesaw)
