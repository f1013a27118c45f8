/*
 * Takes a masked creature into the pod, lets the mask fly up to the frog's mouth, and leaves a
 * coin when the creature is out. PutAnimalInPod starts EatMask, which moves the mask frame by
 * frame and then hands the creature to LeaveMachine. The flag working is true from the moment the
 * creature goes in until MaskEaten, which settles mask, coin and save in one go. A creature that
 * leaves early gets there through TryForceRemove or FrameStep instead, and EatMask then ends by
 * itself.
 */
#include "game/toys/machines/demasking_machine.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "engine/scene/tween.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/trash/trash_manager.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/main_room_toys_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/input/collideable.h"
#include "game/frame/input/hover_feedback.h"
#include "game/frame/input/input_manager.h"
#include "game/frame/motion/squash.h"
#include "game/frame/progress/save_keys.h"
#include "game/frame/scenes/room.h"
#include "game/toys/items/items_display_base.h"
#include "game/toys/machines/leave_machine.h"
#include "sdk/save/saved_data.h"
#include "sdk/save/saved_data_helper.h"

namespace {

constexpr float WORKING_TIME = 3;              // seconds
constexpr float MASK_FLIES = 0.6f;             // share of that; then it is chewed
constexpr float GLAD_TIME = 2;                 // before the creature hops out, seconds

}  // namespace

void DemaskingMachine::PlacedIn(Room&) { ItemsDisplayBase::instance->DemaskingMachine = this; }

void DemaskingMachine::Init() {
  SavedDataHelper::SetBool(SaveKeys::CLOTHES_RACK_CLAIMED, true);
  // The pod doesn't answer to hovering until CheckIfMasked finds a masked creature in the player's
  // hand.
  pod.boxCol->Find<HoverFeedback>()->CanHover = false;
  InputManager* input = InputManager::instance.Get();
  if (!input) return;
  input->onAnimalDragStart.Add(this, &DemaskingMachine::CheckIfMasked);
  input->onAnimalDragEnd.Add(this, &DemaskingMachine::CheckIfMasked);
}

void DemaskingMachine::CheckIfMasked() {
  const auto& carried = InputManager::instance->DraggingAnimals();
  // Only the first one carried counts. An empty list or something other than an AnimalBehaviour
  // gives null, which turns hovering off.
  const auto* first = carried.empty() ? nullptr : dynamic_cast<const AnimalBehaviour*>(carried.front().Get());
  pod.boxCol->Find<HoverFeedback>()->CanHover = first && first->DoesMaskExist() && !IsPodOcupied();
}

/// The frog has nothing to eat, and looks forward to it.
void DemaskingMachine::OnTouch(const PelTouchPtr& touch) {
  UnlockableItem::OnTouch(touch);
  if (IsPodOcupied()) return;
  Wiggle(frog->Object());
  SoundController::PlayMainRoomToySound(MainRoomToysSounds::MachineClick, {.spatial = true, .x = Position().x});
}

void DemaskingMachine::PutAnimalInPod(AnimalBehaviour* animal) {
  if (IsPodOcupied() || !animal->DoesMaskExist()) return;
  const SoundOptions here{.spatial = true, .x = Position().x};
  pod.Animal = animal;
  animal->PutInsidePod(pod);
  animal->PlayAnimation(animal->Animations().eyesClose, true);
  animal->touchCollider->SetEnabled(false);
  // Stays off while the pod is taken; FreeIfLeft switches it on again.
  pod.boxCol->SetEnabled(false);
  SoundController::PlayAnimalSound(AnimalSounds::AnimalDrop, here);
  SoundController::PlayMainRoomToySound(MainRoomToysSounds::MachineClick, here);
  SoundController::PlayMainRoomToySound(MainRoomToysSounds::DemaskingMachine, here);
  frog->Animations().Set(0, "active", false);
  steam->Play();
  working = true;
  StartRoutine(EatMask());
}

Routine DemaskingMachine::EatMask() {
  co_await NextFrame();                        // the creature's mask is at its place in the pod only then
  SceneObject* mask = hat->Object();
  // The creature may have been taken out during that frame.
  if (!IsPodOcupied()) co_return;
  const SceneObject* worn = pod.Animal->maskMesh->Object();
  const Vec3 from = worn->Position() - Vec3(0, 0, 0.1f);
  // The local scale is multiplied by the parent's, so that is divided out: a mask of 0.6 under a
  // parent of 1.5 needs 0.4. The lower bound keeps a parent of scale 0 from dividing by zero.
  const float size = worn->Scale().x / std::max(mask->Parent()->Scale().x, 0.01f);
  hat->SetMaterial(pod.Animal->maskMesh->SharedMaterial());
  pod.Animal->ToggleMask(false);
  mask->SetActive(true);
  for (float t = 0; t < WORKING_TIME; t += Clock::DeltaTime()) {
    // The flight takes 0.6 of 3 seconds, so 1.8. At 0.9 seconds the share is 0.5, eased to 0.25: a
    // quarter of the way, at three quarters of the size. After 1.8 seconds it stays at 1, and the
    // mask is at the mouth with size 0.
    const float way = Eased(Ease::InQuad, Clamp01(t / WORKING_TIME / MASK_FLIES));
    mask->SetPosition(Lerp(from, mouth->Position(), way));
    mask->SetLocalScale(size * (1 - way));
    co_await NextFrame();
    // Somebody has called MaskEaten meanwhile; going on would make a second coin.
    if (!working) co_return;
  }
  MaskEaten(pod.Animal);
  co_await LeaveMachine(pod.Animal, GLAD_TIME, [this] {
    if (!coin) return;
    coin->SetActive(true);
    Room::ShowPoof(coin->Position());
  });
}

/// The coin is there from now on, and saved as soon as the mask is gone: whoever ends the game finds it next time.
void DemaskingMachine::MaskEaten(const Ref<AnimalBehaviour>& animal) {
  // Ends the loop in EatMask at its next check, so this has to be set whoever calls.
  working = false;
  steam->Stop();
  frog->Animations().Set(0, "idle", true);
  hat->SetMaterial(nullptr);
  hat->Object()->SetActive(false);
  if (animal) animal->RemoveHat();
  TrashManager* floor = TrashManager::instance.Get();
  TrashBehaviour* lying = floor ? floor->CreateCoinTrash(coinSpot->Position()) : nullptr;
  coin = lying ? lying->Object() : nullptr;
  if (coin) coin->SetActive(false);
  SavedData::SaveSoon();
}

void DemaskingMachine::TryForceRemove(AnimalBehaviour* animal) {
  // The mask is eaten before the creature is let go, so taking it out early saves neither the mask
  // nor loses the coin.
  if (working) MaskEaten(animal);
  ReleaseFromMachine(*animal);
}

void DemaskingMachine::FrameStep() {
  CheckForTouchEnd();
  // Kept because FreeIfLeft empties pod.Animal, and MaskEaten still needs the creature to take its
  // mask off.
  const Ref<AnimalBehaviour> inside = pod.Animal;
  if (!FreeIfLeft(pod)) return;
  if (working) MaskEaten(inside);
  // For a creature that was taken out without the hop, which would have shown the coin. After a
  // hop this changes nothing.
  if (coin) coin->SetActive(true);
  coin = nullptr;
}

REGISTER_COMPONENT(DemaskingMachine)
