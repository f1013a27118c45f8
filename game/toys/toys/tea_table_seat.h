#pragma once
#include "game/creatures/anim/animal_animations_data.h"
#include "game/frame/audio/lasting_sound.h"
#include "game/toys/toy_base.h"

class ToyTeaTable;

BOOST_DEFINE_ENUM_CLASS(TeaTableAnimalState, Empty, Drinking, Waiting, Interacting)

/// One seat of the tea table: its creature drinks a cup, then waits for company or chats with the others.
class TeaTableSeat : public ToyBase {
 public:
  void EndEquip() override;
  void BeginRemove() override;
  void EndRemove() override;
  void TryForceRemove() override;
  /// Somebody has sat down at the table.
  void OnOtherAnimalJoin();

  Ref<ToyTeaTable> teaTable;
  Direction sitDirection = Direction::Left;
  bool topPosition = false;                    // behind the table
  float unequipXOffset = 0, unequipZPos = 0;   // where it lands when it leaves, x from the seat
  TeaTableAnimalState interactionState = TeaTableAnimalState::Empty;

  BOOST_DESCRIBE_CLASS(TeaTableSeat, (ToyBase), (teaTable, sitDirection, topPosition, unequipXOffset, unequipZPos), (), ())

 private:
  void OnDrinkEnd();
  Routine HandleInteraction(float delay);
  void Interact();
  void Talk(float bubbleTime);
  void PlayDrinkSoundSequence();
  void Stop();                                 // whatever it does at the table
  void PlayAnimBasedOnDirection(const AnimalDirectionalAnimationData& animation, bool loop);

  SceneSounds drinkSequenceSounds;
};
