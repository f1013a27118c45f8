/*
 * Opens and closes the oven and the two cabinets, and takes the pot through its taps. A tap on a
 * door reads IsOpen to choose sound, item and animation; PartInteraction then switches the
 * collider off and flips IsOpen only when the animation is over. While a part moves, IsOpen
 * therefore still holds the state it is leaving. CloseOpenDoors goes by IsOpen alone, so moving
 * parts have to go through SettleParts first. The pot rests in the same way, but also starts a
 * looping sound that ends with the creature's reaction.
 */
#include "game/creatures/adult/animal_behaviour.h"
#include "game/frame/audio/main_room_toys_sounds.h"
#include "game/frame/audio/second_room_toys_sounds.h"
#include "game/toys/kitchen/kitchen_toy_animation_controller.h"
#include "game/toys/kitchen/kitchen_toy_ui_manager.h"
#include "game/toys/kitchen/toy_kitchen.h"

namespace {

constexpr float OVEN_ITEM_DELAY = 0.17f, CABINET_ITEM_DELAY = 0.25f;       // seconds
constexpr float COOKING_SOUND_DELAY = 0.15f;
constexpr float NEARLY_DONE = 0.9f;            // share of the cooking
constexpr float CREAK_OPEN = 1, CREAK_CLOSE = 1.25f;             // pitches

}  // namespace

// ---- A part rests while it moves ----

void ToyKitchen::PartInteraction(InteractableKitchenPart& part, float duration) {
  // The collider goes off first, so that taps don't start a second routine, whose extra flip would
  // turn IsOpen back.
  part.partCollider->SetEnabled(false);
  part.interaction = StartRoutine(DelayedColliderEnable(duration, part));
}

Routine ToyKitchen::DelayedColliderEnable(float delay, InteractableKitchenPart& part) {
  co_await Seconds(delay);
  part.partCollider->SetEnabled(true);
  part.IsOpen = !part.IsOpen;
}

void ToyKitchen::TogglePartColliders(bool on) {
  for (InteractableKitchenPart* part : KitchenParts()) part->partCollider->SetEnabled(on);
}

/// Those that move count as where they are going, so that what opens now will be closed again.
void ToyKitchen::SettleParts() {
  for (InteractableKitchenPart* part : KitchenParts()) {
    if (!part->interaction.IsRunning()) continue;
    // The stopped routine can't do its flip any more, so it is done here: an oven caught while
    // opening has IsOpen false and gets true. Its collider stays off until somebody switches it
    // on, as TogglePartColliders(true) does.
    part->interaction.Stop();
    part->IsOpen = !part->IsOpen;
  }
}

void ToyKitchen::CloseOpenDoors() {
  const auto close = [this](InteractableKitchenPart& door, const KitchenAnimation& animation) {
    // The exchange marks the door as closed at once and tells whether it was open, so a closed one
    // plays nothing.
    if (std::exchange(door.IsOpen, false)) animationController->PlayAnimationOnTrack(animation);
  };
  close(oven, animationController->closeOven);
  close(cabinetLeft, animationController->closeLeftCabinet);
  close(cabinetRight, animationController->closeRightCabinet);
}

// ---- Doors ----

void ToyKitchen::ToggleDoor(InteractableKitchenPart& door, const KitchenAnimation& open, const KitchenAnimation& close) {
  const KitchenAnimation& animation = door.IsOpen ? close : open;
  PartInteraction(door, animation.Duration());
  animationController->PlayAnimationOnTrack(animation);
}

void ToyKitchen::ToggleOven() {
  SoundController::Play(oven.IsOpen ? SecondRoomToysSounds::OvenClose : SecondRoomToysSounds::OvenOpen);
  // Closing hides the item whatever showOvenItem says; opening brings it only when that is set.
  if (oven.IsOpen) ui->HideOvenItem();
  else if (showOvenItem) ui->ShowOvenItem(OVEN_ITEM_DELAY);
  ToggleDoor(oven, animationController->openOven, animationController->closeOven);
}

void ToyKitchen::Creak(bool opens) {
  SoundController::Play(opens ? MainRoomToysSounds::RockingHorseForth : MainRoomToysSounds::RockingHorseBack,
                        {.pitch = opens ? CREAK_OPEN : CREAK_CLOSE});
}

void ToyKitchen::ToggleCabinetLeft() {
  SoundController::Play(cabinetLeft.IsOpen ? SecondRoomToysSounds::CabinetLeftClose : SecondRoomToysSounds::CabinetLeftOpen);
  // IsOpen is still the state before the tap, so its opposite tells where the door is going.
  Creak(!cabinetLeft.IsOpen);
  if (cabinetLeft.IsOpen) ui->HideCabinetItem();
  else if (showCabinetItem) ui->ShowCabinetItem(CABINET_ITEM_DELAY);
  ToggleDoor(cabinetLeft, animationController->openLeftCabinet, animationController->closeLeftCabinet);
}

void ToyKitchen::ToggleCabinetRight() {
  SoundController::Play(cabinetRight.IsOpen ? SecondRoomToysSounds::CabinetRightClose : SecondRoomToysSounds::CabinetRightOpen);
  Creak(!cabinetRight.IsOpen);
  ToggleDoor(cabinetRight, animationController->openRightCabinet, animationController->closeRightCabinet);
}

// ---- The pot ----

void ToyKitchen::StartPotCooking() {
  // Leaves before HandlePotTap, so a tap without a creature doesn't count as the first one.
  if (!animal) return;
  const KitchenToyAnimationController::PotTap tap = animationController->HandlePotTap();
  PartInteraction(pot, tap.duration);
  if (tap.isFirst) {
    SoundController::Play(SecondRoomToysSounds::KitchenLidOpen);
    steamParticles->Play();
    animal->PlayAnimation(animal->Animations().nodDirectional.left, false);
    animal->QueueAnimation(animal->Animations().idleDirectional.left, true);
    animal->QueueAnimation(animal->Animations().neutral, true);
    return;
  }
  // A tap of 2 seconds gives 1.8: smoke sound and reaction come then, 0.2 seconds before the pot
  // can be tapped again.
  const float nearlyDone = NEARLY_DONE * tap.duration;
  SoundController::Play(SecondRoomToysSounds::KitchenLidClose);
  potSound.Start(SoundController::Play(SecondRoomToysSounds::KitchenCooking, {.spatial = true, .delay = COOKING_SOUND_DELAY, .loop = true}));
  SoundController::Play(SecondRoomToysSounds::KitchenLidOpenSmoke, {.spatial = true, .delay = nearlyDone});
  StartRoutine(AnimalReactionToPot(nearlyDone));
}

Routine ToyKitchen::AnimalReactionToPot(float delay) {
  co_await Seconds(delay);
  // Comes before the check of the creature, or the cooking loop would go on when the creature has
  // left during the wait.
  potSound.Stop();
  if (!animal) co_return;
  steamParticles->Play();
  if (!canReactToPot) co_return;
  animal->PlayAnimation(animal->Animations().laugh, false);
  animal->QueueAnimation(animal->Animations().idleDirectional.left, true);
  animal->QueueAnimation(animal->Animations().neutral, true);
}
