#pragma once
#include "engine/render/particle_system.h"
#include "engine/skeleton/skeleton_renderer.h"
#include "game/creatures/adult/release_target.h"
#include "game/frame/input/unlockable_item.h"

class TeaTableSeat;

/// A table where creatures drink tea and chat. Each seat is a toy; the table brings them together, and its pot hops.
class ToyTeaTable : public UnlockableItem, public ReleaseTarget {
 public:
  void OnAnimalSit();
  int OcuppiedSeats() const;

  void AnimalReleased(AnimalBehaviour* creature, SceneObject* place) override;       // over the pot: to the nearest free seat
  void OnTouchEnd() override;
  void FrameStep() override { CheckForTouchEnd(); }

  std::vector<Ref<TeaTableSeat>> tableSeats;
  Ref<SkeletonRenderer> table;                 // and what stands on it
  Ref<ParticleSystem> teapotParticlesBurst, teapotParticlesContinous;
  Ref<TeaTableSeat> TalkingAnimal;             // whose turn it is to talk, or none

  BOOST_DESCRIBE_CLASS(ToyTeaTable, (UnlockableItem), (tableSeats, table, teapotParticlesBurst, teapotParticlesContinous), (), ())

 private:
  Routine HopWhileSomebodySits();
  void Hop();

  RoutineHandle teapotAnimRoutine;
};
