/*
 * Lets a care item be dragged onto a grown creature and handed over by GiveTo, which the cake
 * replaces with the start of a party. Newborns lose their touch areas when the drag begins, and
 * both ways out of it, letting go and cancelling, give them back. A box that was accepted stays
 * Hidden until FrameStep sees that its eater has stopped eating.
 */
#include "game/creatures/care/item_food_box.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "engine/scene/tween.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/roster/animals_manager.h"
#include "game/frame/audio/interaction_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/audio/ui_sounds.h"
#include "game/frame/scenes/room.h"

namespace {
constexpr float HELD_LOWER = 170, LOWERING_TIME = 0.15f;     // canvas units, seconds

bool CanEat(const AnimalBehaviour& animal) { return animal.CanEat(); }
}

void ItemFoodBox::OnTouch(const PelTouchPtr& touch) {
  if (JoinsHand(touch)) return;
  EnableNewborns(false);                     // they don't stand in its way
  if (picture) StopShowingTheWay(picture->Object());
  SoundController::PlayUISound(UISounds::Pop);
  ItemBehaviour::OnTouch(touch);
}

void ItemFoodBox::CancelInteraction() {
  ItemBehaviour::CancelInteraction();
  EnableNewborns(true);
}

void ItemFoodBox::FrameStep() {
  ItemBehaviour::FrameStep();
  // Moves by a share of the way per frame: at 0.03 s a frame the step is 0.03 / 0.15 = 0.2, so the
  // picture sinks 34 units a frame and is 170 down after five. Letting go reverses it, whatever
  // isOverEater still says.
  const float before = std::exchange(lowered, MoveTowards(lowered, state == ItemState::Dragging && isOverEater, Clock::DeltaTime() / LOWERING_TIME));
  if (picture && lowered != before) picture->SetAnchoredPosition({0, -HELD_LOWER * lowered});
  if (state == ItemState::Hidden && (!animal || animal->State() != AnimalState::Eating)) state = ItemState::None;
}

void ItemFoodBox::UpdateDraggingLogic() {
  AnimalBehaviour* below = CreatureUnder(&AnimalBehaviour::touchCollider, CanEat);
  // CreatureUnder falls back to a creature that doesn't want the food, so the answer has to be
  // tested again.
  if (below && !below->CanEat()) below = nullptr;
  isOverEater = below;
  if (!activeTouch->HasEnded()) {
    if (below && below->State() == AnimalState::Walking) below->SetState(AnimalState::StopForFood);
    return;
  }
  activeTouch = nullptr;
  EnableNewborns(true);
  // A refusal, as from the cake over a creature that isn't grounded, falls through to the glide
  // back.
  if (below && GiveTo(below)) return PutIntoSlot();
  if (picture && WasTapped()) ShowTheWay(picture->Object(), Eaters());
  Return();
}

std::vector<Collider2D*> ItemFoodBox::Eaters() const {
  std::vector<Collider2D*> eaters;
  if (!Roster()) return eaters;
  for (const Ref<AnimalBehaviour>& friendHere : Roster()->Animals())
    if (friendHere && friendHere->CanEat()) eaters.push_back(friendHere->touchCollider.Get());
  return eaters;
}

bool ItemFoodBox::GiveTo(AnimalBehaviour* eater) {
  animal = eater;
  eater->SetState(AnimalState::Eating);
  state = ItemState::Hidden;
  return true;
}

// ---- The cake ----

void ItemBirthdayCake::Show() {
  ItemBehaviour::Show();
  Tweens::Pulse(Object(), 1.45f, 0.85f).SetEase(Ease::InBounce).SetDelay(0.15f).OnStart([this] { PlayAttentionEffect(); });
  SoundController::PlayInteractionSound(InteractionSounds::BoxOpen, {.evenDuringTransition = true});
}

void ItemBirthdayCake::OnTouch(const PelTouchPtr& touch) {
  // The pulse from Show may be caught midway, so the scale has to be put back to 1 by hand.
  Tweens::Cancel(Object());
  Object()->SetLocalScale(1);
  ItemFoodBox::OnTouch(touch);
}

bool ItemBirthdayCake::GiveTo(AnimalBehaviour* eater) {
  if (!eater->isGrounded) return false;
  if (Room::current) Room::current->StartBirthday(eater->Object());
  // Unlike the box it waits for no eater, so it doesn't stay Hidden.
  state = ItemState::None;
  Hide();
  return true;
}

REGISTER_COMPONENT(ItemFoodBox, ItemBirthdayCake)
