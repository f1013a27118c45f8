/*
 * Runs a wheel whose whole motion lives in one number, dragDistance: swipes add to it in
 * FrameStep, and LateStep turns it into an angle, damps it and hangs the gondolas upright again.
 * The gondolas report boarding and leaving to the wheel, which recounts its riders and starts or
 * ends the carousel music. Speed also acts on the riders: a fast wheel holds their ride timers at
 * zero, and having been fast makes those who leave dizzy.
 */
#include "game/toys/toys/toy_ferris_wheel.h"
#include "engine/base/random.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/frame/audio/main_game_music.h"
#include "game/frame/audio/main_room_toys_sounds.h"
#include "game/frame/audio/music_controller.h"

namespace {

constexpr float FAST = 20;                     // pixels above the speed of a full wheel
constexpr float LEAVE_WITHIN = 0.5f;           // seconds, once a fast ride is over
constexpr float FORGET_TIME = 2;               // seconds without riders, after which nobody gets dizzy any more
constexpr float SWAY = 0.12f, MOST_SWAY = 14;  // of the gondolas: degrees for each degree a second, and at most

}  // namespace

// ---- A gondola ----

bool FerrisWheelSeatBase::CameraMovementAllowed() const { return ferrisWheel->CameraMovementAllowed(); }

void FerrisWheelSeatBase::OnTouch(const PelTouchPtr& touch) {
  if (!animal) ToyBase::OnTouch(touch);        // a rider is only swiped out
}

void FerrisWheelSeatBase::BeginEquip(AnimalBehaviour* creature) {
  ToyBase::BeginEquip(creature);
  SetTouchable(false);                         // who is dropped here next is the wheel's: another gondola may be free
}

void FerrisWheelSeatBase::EndEquip() {
  ToyBase::EndEquip();
  animal->PlayAnimation(animal->Animations().sit, true);
  animal->PlayAnimation(animal->Animations().happy, true);
  ferrisWheel->SeatEquipped();
}

void FerrisWheelSeatBase::Hang(float angle) {
  Object()->SetAngle(angle);
  // LateStep calls this after turning the wheel, so the rider is put back on the seat in the same
  // frame and does not trail behind it.
  if (animal && state == ToyState::Equipped) KeepOnSeat(*animal, *toySnapPosition);
}

void FerrisWheelSeatBase::BeginRemove() {
  ToyBase::BeginRemove();
  ferrisWheel->SeatUnequipped();
}

void FerrisWheelSeatBase::EndRemove() {
  const Ref<AnimalBehaviour> leaving = movedAnimal;
  ToyBase::EndRemove();
  ferrisWheel->SeatUnequipped();
  if (leaving && ferrisWheel->MaxSpeedWasPassed()) leaving->SetState(AnimalState::Dizzy);
}

// ---- The wheel ----

void ToyFerrisWheel::Init() {
  UnlockableItem::Init();
  for (const auto& seat : seats) seat->Init();
}

void ToyFerrisWheel::OnTouch(const PelTouchPtr& touch) {
  UnlockableItem::OnTouch(touch);
  lastFinger = touch->touch.position;
}

/// A tap between the gondolas shakes one that is free.
void ToyFerrisWheel::OnTouchEnd() {
  UnlockableItem::OnTouchEnd();
  if (CurrentSpeed() > minFullySeatedSpeed) return;      // the finger has turned it, back to where it landed
  for (const auto& seat : seats)
    if (seat->state == ToyState::Empty) return seat->Nudge();
}

void ToyFerrisWheel::AnimalReleased(AnimalBehaviour* animal, SceneObject*) {
  const auto distance = [animal](const Ref<FerrisWheelSeatBase>& seat) {
    // A gondola that is not empty counts as infinitely far, so a free one wins however distant it
    // is.
    return seat->state == ToyState::Empty ? Distance(seat->toySnapPosition->Position().XY(), animal->Position().XY()) : INFINITY;
  };
  (*std::ranges::min_element(seats, {}, distance))->EquipToy(animal, false);
}

void ToyFerrisWheel::CountSeats() {
  seated = int(std::ranges::count_if(seats, [](const auto& seat) { return seat->HasAnimal(); }));
}

void ToyFerrisWheel::SeatEquipped() {
  CountSeats();
  if (!IsFull()) return;
  carousel.Start(SoundController::PlayMainRoomToySound(MainRoomToysSounds::ToyCarousel,
                                                       {.pitch = 1, .loop = true, .evenDuringTransition = true}));
  isMusicLow = true;
  if (MainGameMusic* music = MusicController::MainMusic()) music->DecreaseBeachMusicVolume();
}

void ToyFerrisWheel::SeatUnequipped() {
  CountSeats();
  if (!IsFull()) Quieten();
}

void ToyFerrisWheel::Quieten() {
  carousel.Stop();
  // Removal reports twice, from BeginRemove and from EndRemove, and Disabled may follow. The flag
  // lets the music volume be reset just once for each time it was lowered.
  if (!std::exchange(isMusicLow, false)) return;
  if (MainGameMusic* music = MusicController::MainMusic()) music->ResetBeachMusicVolume();
}

void ToyFerrisWheel::Disabled() { Quieten(); }

void ToyFerrisWheel::FrameStep() {
  CountSeats();
  HoldOrReleaseRiders();
  CheckForTouchEnd();
  FollowSwipe();
}

void ToyFerrisWheel::HoldOrReleaseRiders() {
  const bool isFast = CurrentSpeed() >= minFullySeatedSpeed + FAST;
  for (const auto& seat : seats) {
    // With the default values fast begins at 10 + 20 = 30 pixels. Once the wheel has slowed to
    // between 10 and 30, each timer is set at most half a second short of timeInToy, by a separate
    // random amount, so that the riders do not all get out at once.
    if (isFast) seat->equipedTimer = 0;
    else if (maxSpeedWasPassed && CurrentSpeed() >= minFullySeatedSpeed) seat->equipedTimer = seat->timeInToy - Random::Range(0.0f, LEAVE_WITHIN);
  }
  if (isFast) maxSpeedWasPassed = true;
  // Riders on their way out no longer count as seated, so this can start while the last one is
  // still leaving; the delay lets its EndRemove still find maxSpeedWasPassed set. Anyone seated
  // sets the time back to zero.
  resetTimer = maxSpeedWasPassed && seated == 0 ? resetTimer + Clock::DeltaTime() : 0;
  if (resetTimer >= FORGET_TIME) maxSpeedWasPassed = false;
}

void ToyFerrisWheel::FollowSwipe() {
  if (!activeTouch) return;
  const Vec2 finger = activeTouch->touch.position, way = lastFinger - finger;
  const Vec2 center = activeTouch->camSpace->ToScreen(transformToRotate->Position());
  // The side of the hub on which the finger was decides the sign, so circling adds up instead of
  // cancelling out. From (100, 300) to (90, 280) round a hub at (200, 200), way is (10, 20) and
  // the wheel gains 20 + 10 = 30.
  dragDistance += (lastFinger.x < center.x ? way.y : -way.y) + (lastFinger.y < center.y ? -way.x : way.x);
  lastFinger = finger;
}

void ToyFerrisWheel::LateStep() {
  const float least = IsFull() ? minFullySeatedSpeed : minDefaultSpeed;
  // Also brakes a clockwise spin: a negative value is pushed up through zero until the wheel
  // creeps counter-clockwise again. By default a full wheel settles near 10 pixels, which is 1
  // degree a second.
  if (dragDistance < least) dragDistance += least * Clock::DeltaTime();
  const float speed = dragDistance * swipingSpeed;       // degrees a second
  const float angle = std::fmod(speed * Clock::DeltaTime(), 360.0f);
  transformToRotate->SetLocalAngle(transformToRotate->LocalAngle() + angle);
  const float slower = dragDistance - angle * damping;
  // Damping may bring the speed to zero but not past it: a changed sign would make the product
  // negative, and the wheel stops instead of swinging back.
  dragDistance = slower * dragDistance > 0 ? slower : 0;
  for (const auto& seat : seats) seat->Hang(std::clamp(-speed * SWAY, -MOST_SWAY, MOST_SWAY));
}

REGISTER_COMPONENT(FerrisWheelSeatBase, ToyFerrisWheel)
