/*
 * Runs one seat through its states: Drinking after EndEquip, then Waiting if nobody else sits
 * there, or Interacting at once if somebody does. A waiting seat starts to chat when
 * OnOtherAnimalJoin is called. The chat is a routine that takes a turn every few seconds, and the
 * seats agree through the table's TalkingAnimal, which holds the one seat that has the word.
 * Leaving stops sounds, routine and pending calls first, then gives the word back.
 */
#include "game/toys/toys/tea_table_seat.h"
#include "engine/base/random.h"
#include "engine/scene/authored.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/talk/mind_bubble.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/second_room_toys_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/scenes/room.h"
#include "game/toys/toys/toy_tea_table.h"

namespace {

// Seconds.
constexpr float MIN_EQUIP_TIME = 15, MAX_EQUIP_TIME = 30;
constexpr float DRINK_TIME = 5;
constexpr float IN_LOVE_TIME = 3;              // with whoever joins, before they chat
constexpr Vec2 TURN{2, 4};
constexpr float TALK_BUBBLE = 5, REMARK_BUBBLE = 1;

// Shares of those who listen.
constexpr float NODS = 0.2f, LOOKS = 0.6f;     // the others make a remark

}  // namespace

void TeaTableSeat::PlayAnimBasedOnDirection(const AnimalDirectionalAnimationData& animation, bool loop) {
  animal->PlayAnimation(animation.GetDirectionAnimation(sitDirection), loop);
}

void TeaTableSeat::EndEquip() {
  ToyBase::EndEquip();
  SetUsualPace();
  ShowOwnFace();                               // or its arms would leave the cup in the air
  timeInToy = Random::Range(MIN_EQUIP_TIME, MAX_EQUIP_TIME);
  PlayAnimBasedOnDirection(topPosition ? animal->Animations().sittingDrink02 : animal->Animations().sittingDrink01, false);
  animal->QueueAnimation(animal->Animations().sitDirectional.GetDirectionAnimation(sitDirection), true);
  PlayDrinkSoundSequence();
  interactionState = TeaTableAnimalState::Drinking;
  CallLater(DRINK_TIME, [this] { OnDrinkEnd(); });
  // Comes after the state is set to Drinking: OnOtherAnimalJoin answers only in Waiting, so a call
  // that reaches this same seat changes nothing.
  teaTable->OnAnimalSit();
}

void TeaTableSeat::OnDrinkEnd() {
  if (!animal) return;
  PlayAnimBasedOnDirection(animal->Animations().sitDirectional, true);
  if (teaTable->OcuppiedSeats() > 1) StartRoutine(HandleInteraction(0));
  else interactionState = TeaTableAnimalState::Waiting;
}

void TeaTableSeat::OnOtherAnimalJoin() {
  if (state == ToyState::Removing || interactionState != TeaTableAnimalState::Waiting || !animal) return;
  animal->PlayAnimation(animal->Animations().inLove, false);
  StartRoutine(HandleInteraction(IN_LOVE_TIME));
}

// ---- The chat ----

Routine TeaTableSeat::HandleInteraction(float delay) {
  // Set before the wait, so that another creature sitting down meanwhile doesn't find the seat
  // Waiting and start a second chat beside this one.
  interactionState = TeaTableAnimalState::Interacting;
  co_await Seconds(delay);
  // Goes on when the company leaves, as Interact has a turn for being alone, and ends once the
  // time drawn in EndEquip is used up.
  while (animal && equipedTimer < timeInToy) {
    Interact();
    co_await Seconds(Random::Range(TURN.x, TURN.y));
  }
}

/// One turn: alone it looks about; who has talked listens; nobody talks while another one does, but for a remark.
void TeaTableSeat::Interact() {
  const AnimalAnimationsList& list = *animal->animList;
  if (teaTable->OcuppiedSeats() == 1) {
    animal->PlayAnimation(animal->Animations().neutral, true);
  } else if (teaTable->TalkingAnimal == this) {
    // The word is held for one turn of 2 to 4 seconds. The bubble was asked for 5, so it has to be
    // hidden here.
    teaTable->TalkingAnimal = nullptr;
    animal->mindBubble->Hide();
    animal->PlayRandomAnimation(list.RegularSitEmotionAnims);
  } else if (!teaTable->TalkingAnimal) {
    teaTable->TalkingAnimal = this;
    Talk(TALK_BUBBLE);
  } else if (Random::Chance(NODS)) {
    // The second chance is drawn only if the first fails: 20% nod, 0.8 * 0.6 = 48% look at
    // somebody, and the remaining 32% make a remark without taking the word.
    animal->PlayRandomAnimation(list.RegularSitEmotionAnims);
  } else if (Random::Chance(LOOKS)) {
    PlayAnimBasedOnDirection(Random::Pick(list.DirectionalSitEmotionAnims), true);
  } else {
    Talk(REMARK_BUBBLE);
  }
}

void TeaTableSeat::Talk(float bubbleTime) {
  animal->PlayAnimation(animal->Animations().talk, true);
  SoundController::PlayAnimalSound(AnimalSounds::AnimalConversation, {.spatial = true, .x = Position().x});
  animal->mindBubble->ShowRandomEmoji(bubbleTime);
}

// ---- The cup ----

void TeaTableSeat::PlayDrinkSoundSequence() {
  // All three are requested at once with their delays, and the last begins at 3.3 seconds, within
  // the 5 of DRINK_TIME. Keeping them in drinkSequenceSounds lets Stop end them together.
  constexpr std::pair<SecondRoomToysSounds, float> SEQUENCE[] = {
      {SecondRoomToysSounds::TeaTablePickUpCup, 0}, {SecondRoomToysSounds::TeaTableDrink, 0.6f}, {SecondRoomToysSounds::TeaTablePutDownCup, 3.3f}};
  for (const auto& [sound, delay] : SEQUENCE)
    drinkSequenceSounds.Add(
        SoundController::PlaySecondRoomToySound(sound, {.spatial = true, .x = Position().x, .delay = delay, .evenDuringTransition = true}));
}

// ---- Out ----

void TeaTableSeat::Stop() {
  drinkSequenceSounds.Stop();
  StopRoutines();
  // Drops a pending OnDrinkEnd, which could otherwise start a chat for a creature that is already
  // leaving.
  CancelCalls();
}

void TeaTableSeat::BeginRemove() {
  Stop();
  beginPos = Room::OnFloor(toySnapPosition->Position().x + unequipXOffset, unequipZPos);
  ToyBase::BeginRemove();
}

void TeaTableSeat::EndRemove() {
  // In Interact a seat gives up only its own word. If it left while holding it, the others would
  // find somebody talking at each turn and never get beyond nods, looks and remarks.
  if (teaTable->TalkingAnimal == this) teaTable->TalkingAnimal = nullptr;
  if (animal) animal->mindBubble->Hide();
  ToyBase::EndRemove();
  interactionState = TeaTableAnimalState::Empty;
}

void TeaTableSeat::TryForceRemove() {
  Stop();
  EndRemove();
}

REGISTER_COMPONENT(TeaTableSeat)
