/*
 * Lets creatures sleep in the seats of a bed and remembers them in the save. A creature that
 * touches the bed or is dropped on it gets the first empty seat through BeginEquip; from then on
 * UpdateSeat moves it along by its animalBedState: it jumps in, sleeps until the seat's timer is
 * done, jumps out and walks away. The seat, its timer, its place in animalPositions and its saved
 * row share one index. When the room is entered again, TryInitBedWithAnimal puts saved sleepers
 * back without the jump.
 */
#include "game/creatures/beds/bed_behaviour.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/scene/authored.h"
#include "engine/scene/scene.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/input/collideable.h"
#include "game/frame/input/hover_feedback.h"
#include "game/frame/input/hover_feedback_controller.h"
#include "game/frame/motion/squash.h"
#include "game/frame/progress/animal_data_manager.h"
#include "game/frame/scenes/room.h"
#include "game/frame/util/cool_down_timer.h"
#include "game/frame/util/timer.h"

namespace {

constexpr float BED_COOLDOWN = 60;             // seconds in which it doesn't go back to the same bed

// Null when no creature of this type is in the scene.
AnimalBehaviour* FindInRoom(AnimalTypes type) {
  for (AnimalBehaviour* animal : FindComponents<AnimalBehaviour>())
    if (animal->AnimalType() == type) return animal;
  return nullptr;
}

}  // namespace

void BedBehaviour::Created() {
  UnlockableItem::Created();
  // The seat is captured by value, so that each timer saves its own row. There must be a timer for
  // each seat.
  for (int seat = 0; seat < SeatCount(); ++seat) timers[size_t(seat)]->OnMoved.Add(this, [this, seat] { SaveSleeper(seat); });
}

// Before this or TryInitBedWithAnimal has run, TriggerEntered ignores whoever touches the bed.
void BedBehaviour::Init() {
  isInitialized = true;
  for (const Ref<Timer>& timer : timers) timer->Hide(false);
  TryEnableHoverFeedback();
}

// Depends on how many creatures are in the scene at this moment, the sleeper included.
int BedBehaviour::GetSleepTime() { return SleepTimeAmong(int(FindComponents<AnimalBehaviour>().size())); }

// ---- Seats ----

BedBehaviour::Seat& BedBehaviour::SeatAt(int index) {
  // Made at first use, so seats may be empty until somebody lies down; IsSeatEmpty counts an index
  // beyond its end as free.
  if (seats.empty()) seats.resize(size_t(SeatCount()));
  return seats[size_t(index)];
}

bool BedBehaviour::IsSeatEmpty(int seat) const { return size_t(seat) >= seats.size() || !seats[size_t(seat)].isTaken; }

int BedBehaviour::FirstEmptySeat() const {
  for (int seat = 0; seat < SeatCount(); ++seat)
    if (IsSeatEmpty(seat)) return seat;
  return -1;
}

bool BedBehaviour::BedIsEmpty() const {
  return std::ranges::none_of(seats, [](const Seat& seat) { return seat.isTaken; });
}

// ---- Fingers ----

void BedBehaviour::TryEnableHoverFeedback() {
  // One sleeper is enough to switch the hover off, even if other seats are free. Call this after
  // each change of a seat.
  if (hoverFeedback) hoverFeedback->CanHover = BedIsEmpty();
}

void BedBehaviour::OnTouch(const PelTouchPtr& touch) {
  UnlockableItem::OnTouch(touch);
  if (hoverFeedback && BedIsEmpty()) hoverFeedback->HoverUnder(touch);
}

void BedBehaviour::OnTouchEnd() {
  // Copied first, so that the sleepers get this touch whatever the base class does with
  // activeTouch.
  const PelTouchPtr tap = activeTouch;
  UnlockableItem::OnTouchEnd();
  for (const Seat& seat : seats)
    if (seat.animal) seat.animal->OnTouch(tap);        // whoever lies there feels it
  if (!hoverFeedback || !BedIsEmpty()) return;
  Wiggle(hoverFeedback->Object());
  SoundController::PlayAnimalSound(AnimalSounds::AnimalDropOnBed, {.spatial = true, .x = Position().x});
}

// ---- Going to bed ----

void BedBehaviour::TriggerEntered(Collider* other) {
  // The collider may be null or belong to something that is no creature; both end in the return
  // below.
  AnimalBehaviour* animal = isInitialized && other ? other->Find<AnimalBehaviour>() : nullptr;
  if (!animal || animal->interact_type == InteractionTypes::StrongSwipe) return;
  switch (animal->State()) {
    case AnimalState::Dragging:
    case AnimalState::InToy:
    case AnimalState::WaitingForFood: return;
    default: break;
  }
  const int seat = FirstEmptySeat();
  // The cooldown keeps a creature that has just got up, and lands close to the bed, from being
  // taken straight back.
  if (seat < 0 || !animal->coolDownTimer->IsCoolDownCompleteForObject(Object())) return;
  animal->InitBedSeatData(seat, true, true);
  BeginEquip(animal, false);
}

// Unlike TriggerEntered this does not ask for the cooldown here; the other conditions are left to
// BeginEquip.
void BedBehaviour::AnimalReleased(AnimalBehaviour* animal, SceneObject*) {
  const int seat = FirstEmptySeat();
  if (seat < 0) return;
  animal->InitBedSeatData(seat, true, false);
  BeginEquip(animal, false);
}

// Needs InitBedSeatData first, as the seat number comes from bedData. It refuses without a word,
// before anything is changed; a caller who must know looks at whether the seat is taken
// afterwards. With equipLoad the creature counts as asleep at once, and the caller has to place it
// and set the timer.
void BedBehaviour::BeginEquip(AnimalBehaviour* animal, bool equipLoad) {
  if (!animal || !animal->bedData || !animal->CanInteract() || !animal->CanUseObject(Object())) return;
  if (animal->State() == AnimalState::InToy || animal->State() == AnimalState::InBed || animal->animalBedState != AnimalBedState::Empty) return;
  const int index = animal->bedData->seat;
  if (index < 0 || index >= SeatCount() || !IsSeatEmpty(index)) return;

  animal->SetState(AnimalState::InBed);
  animal->animList->TrackMovement->setTimeScale(2);
  // From here to FinalizeRemove the seat's jump moves the creature, so physics must neither push
  // it nor carry on its old speed.
  animal->sphereCollider->isTrigger = true;
  animal->rb->SetVelocity({});
  animal->rb->isKinematic = true;
  animal->bedSeat = index;

  Seat& seat = SeatAt(index);
  // Clears what the last sleeper left, such as the state of its jump.
  seat = {};
  seat.isTaken = true;
  seat.animal = animal;
  // Taken before SetParent below, or the bed itself would be remembered as its home.
  seat.home = animal->Object()->Parent();
  seat.BeginJump(*animal, animal->bedData->enterOnCollision);
  animal->Object()->SetParent(Object());
  if (!animal->bedData->enterOnCollision && !equipLoad) animal->PlayAnimation(animal->Animations().inTheAir, false);
  animal->animalBedState = equipLoad ? AnimalBedState::Equipped : AnimalBedState::Equipping;
  if (shouldRemoveHat) animal->HideClothType(ClothType::Hat, true);
  TryEnableHoverFeedback();
  if (!equipLoad) HoverFeedbackController::StopHover();
}

// ---- Each frame ----

void BedBehaviour::FrameStep() {
  CheckForTouchEnd();
  for (int seat = 0; seat < int(seats.size()); ++seat) UpdateSeat(seat);
}

void BedBehaviour::UpdateSeat(int index) {
  Seat& seat = SeatAt(index);
  if (!seat.isTaken) return;
  AnimalBehaviour* animal = seat.animal.Get();
  // The creature was destroyed while it had the seat: free the seat, or nobody could use it again.
  if (!animal) return Leave(index);
  switch (animal->animalBedState) {
    case AnimalBedState::Equipping:
      if (Jump(seat, *animal, animalPositions[size_t(index)]->Position())) FinalizeEquip(index);
      break;
    case AnimalBedState::Equipped:
      if (timers[size_t(index)]->IsDone()) BeginRemove(index);
      break;
    case AnimalBedState::Removing:
      if (Jump(seat, *animal, PlaceInFront())) FinalizeRemove(index);
      break;
    default: break;
  }
}

// Called once a frame for both ways, into the seat and out of it. True only when the creature has
// landed and stood up again; until then the caller stays in its state.
bool BedBehaviour::Jump(Seat& seat, AnimalBehaviour& animal, const Vec3& to) {
  switch (seat.jumpState) {
    case AnimalJumpState::Start: seat.SquatBeforeJump(animal); break;
    case AnimalJumpState::InAir:
      seat.Fly(animal, {.to = to, .heardAt = Position().x, .height = jumpHeight, .smoothTime = smoothTime, .landsSoftly = true});
      break;
    case AnimalJumpState::End: return seat.HasStoodUp();
    case AnimalJumpState::Neutral: break;
  }
  return false;
}

// ---- Asleep ----

void BedBehaviour::LieDown(int index) {
  // Shared by a fresh sleeper and a restored one. WakeUp ends the snoring and the dreams,
  // BeginRemove brings back the shadow, and FinalizeRemove the rotation: whatever is added here
  // needs its counterpart there.
  Seat& seat = SeatAt(index);
  AnimalBehaviour& animal = *seat.animal;
  animal.animList->TrackMovement->setTimeScale(1);
  animal.PlayAnimation(animal.Animations().lay, true);
  animal.PlayAnimation(animal.Animations().eyesClose, false);
  animal.Object()->SetAngle(animalRotWhileSleeping);
  animal.ShowShadow(false);
  seat.snoring.Start(SoundController::PlayAnimalSound(AnimalSounds::AnimalSleeping,
                                                      {.x = animal.Position().x, .loop = true, .evenDuringTransition = true}));
  for (SceneObject* dream : animalPositions[size_t(index)]->Children()) dream->SetActive(true);
}

void BedBehaviour::WakeUp(int index) {
  // Runs twice when a creature gets up normally, from BeginRemove and again from Leave, so all of
  // it must bear repeating.
  SeatAt(index).snoring.Stop();
  for (SceneObject* dream : animalPositions[size_t(index)]->Children()) dream->SetActive(false);
  timers[size_t(index)]->Hide(false);
}

void BedBehaviour::FinalizeEquip(int index) {
  AnimalBehaviour& animal = *SeatAt(index).animal;
  animal.animalBedState = AnimalBedState::Equipped;
  animal.Sleep();
  LieDown(index);

  BedSeatSaveData& saved = *BedDataManager::Instance().GetSeat(bedType, index);
  // The row is filled before SaveSleeper, which looks up the room of saved.AnimalType to decide
  // whether to write.
  saved.IsActive = true;
  saved.IsSelfEquiped = animal.bedData->enterOnCollision;
  saved.AnimalType = animal.AnimalType();
  if (animal.bedData->showTimer) {
    const DateTime now = DateTime::Now();
    // Shown before the save below, because SaveSleeper copies the times only from a timer that is
    // showing.
    timers[size_t(index)]->Show();
    timers[size_t(index)]->SetTime(now.AddSeconds(GetSleepTime()), now);
  }
  SaveSleeper(index);
  TryEnableHoverFeedback();
}

void BedBehaviour::SaveSleeper(int index) {
  BedDataManager& beds = BedDataManager::Instance();
  BedSeatSaveData& saved = *beds.GetSeat(bedType, index);
  // A hidden timer has no sleep to tell of, so the times already in the row are kept.
  if (timers[size_t(index)]->IsShowing()) {
    saved.SleepStartTime = timers[size_t(index)]->StartTime().ToText();
    saved.SleepEndTime = timers[size_t(index)]->TargetTime().ToText();
  }
  // One that is only visiting goes back to its own room, not to this bed.
  if (AnimalDataManager::Instance().GetAnimalRoomID(saved.AnimalType) == AnimalDataManager::currentRoom) beds.SaveBedData(bedType);
}

// ---- Getting up ----

Vec3 BedBehaviour::PlaceInFront() const { return Room::OnFloor(Position().x, disembarkZPos); }

void BedBehaviour::BeginRemove(int index) {
  Seat& seat = SeatAt(index);
  AnimalBehaviour& animal = *seat.animal;
  WakeUp(index);
  animal.animalBedState = AnimalBedState::Removing;
  animal.ShowShadow(true);
  // Runs from the jump on; FinalizeRemove starts it once more after the landing.
  animal.coolDownTimer->StartTimer(Object(), BED_COOLDOWN);
  animal.animList->TrackMovement->setTimeScale(2);
  seat.BeginJump(animal, true);
  animal.PlayAnimation(animal.Animations().neutral, false);
}

void BedBehaviour::FinalizeRemove(int index) {
  AnimalBehaviour& animal = *SeatAt(index).animal;
  animal.animalBedState = AnimalBedState::Empty;
  // Home is read from the seat, so this must come before Leave empties it. The reference to the
  // creature itself stays good after that.
  animal.Object()->SetParent(SeatAt(index).home.Get());
  animal.Object()->SetRotation({});
  animal.sphereCollider->isTrigger = false;
  animal.EnableRagdoll();
  animal.coolDownTimer->StartTimer(Object(), BED_COOLDOWN);
  Leave(index);
  animal.SetState(AnimalState::Walking);
  if (shouldRemoveHat) animal.ShowHiddenClothType(ClothType::Hat, true);
  Room::UpdateTeleportStatus(animal.AnimalType());
}

void BedBehaviour::Leave(int index) {
  // Before the seat is cleared, as the snoring to be stopped is held in it.
  WakeUp(index);
  SeatAt(index) = {};
  // Otherwise the next visit to the room would try to put the creature back to bed.
  BedDataManager::Instance().SetIfBedSeatIsActive(bedType, index, false);
  TryEnableHoverFeedback();
}

void BedBehaviour::Disabled() {
  // The snoring is looped and plays even during a transition, so it would go on after the bed is
  // switched off.
  for (Seat& seat : seats) seat.snoring.Stop();
}

// ---- Back in the room ----

void BedBehaviour::TryInitBedWithAnimal() {
  isInitialized = true;
  for (int seat = 0; seat < SeatCount(); ++seat) {
    timers[size_t(seat)]->Hide(false);
    // A row that can't be restored is marked inactive: its dates are unreadable, its creature is
    // not here, its sleep is over, or BeginEquip refused.
    if (BedDataManager::Instance().GetSeat(bedType, seat)->IsActive && !RestoreSleeper(seat))
      BedDataManager::Instance().SetIfBedSeatIsActive(bedType, seat, false);
  }
  TryEnableHoverFeedback();
}

bool BedBehaviour::RestoreSleeper(int index) {
  BedDataManager& beds = BedDataManager::Instance();
  BedSeatSaveData& saved = *beds.GetSeat(bedType, index);
  DateTime start, end;
  if (!beds.TryGetBedStartAndEndTimes(bedType, index, start, end)) {
    LogError(Text("Error while getting bed seat times. Bed type: ", EnumName(bedType)));
    return false;
  }
  AnimalBehaviour* animal = FindInRoom(saved.AnimalType);
  if (!animal) return false;

  // The sleep ended while the player was away. The creature stays up, and the cooldown keeps it
  // from going back to bed at once.
  if (end <= DateTime::Now()) {
    animal->selfSleep = saved.IsSelfEquiped;
    animal->coolDownTimer->StartTimer(Object(), BED_COOLDOWN);
    return false;
  }

  animal->InitBedSeatData(index, true, false);
  BeginEquip(animal, true);
  // BeginEquip returns nothing, so a seat still empty is the sign that it refused.
  if (IsSeatEmpty(index)) return false;
  // There is no jump to bring it here, so it is put on its place directly.
  animal->SetPosition(animalPositions[size_t(index)]->Position());
  LieDown(index);
  timers[size_t(index)]->Show();
  // The saved times, not new ones: a sleep from 12:00 to 12:10 that is restored at 12:04 has 6
  // minutes left.
  timers[size_t(index)]->SetTime(end, start);
  return true;
}

REGISTER_COMPONENT(BedBehaviour)
