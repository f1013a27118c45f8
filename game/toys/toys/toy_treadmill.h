#pragma once
#include "game/frame/audio/lasting_sound.h"
#include "game/toys/toy_base.h"

/// Each tap lets its belt and the runner go faster. One tap too many, and it smokes and flings the runner off.
class ToyTreadmill : public ToyBase {
 public:
  void Init() override;
  void OnTouch(const PelTouchPtr& touch) override;
  void BeginToyAnimation() override;
  void StopToyAnimation() override;
  void BeginEquip(AnimalBehaviour* creature) override;
  void EndEquip() override;
  void EquipedUpdate() override;
  void BeginRemove() override;
  void EndRemove() override;
  void Disabled() override;

  int clickLimit = 4;                          // tempers the second step
  Template smoke;                              // at top speed

  BOOST_DESCRIBE_CLASS(ToyTreadmill, (ToyBase), (clickLimit, smoke), (), ())

 private:
  void StartRunning();
  void IncreaseSpeed();
  void RemoveWithForce();
  void LandDizzy();
  void Calm();
  int BeltRounds() const;

  bool isMaxSpeed = false;                     // the next tap is one too many
  float flightTimer = 0;                       // seconds until the one that it flung off comes down
  TrackEntry belt;                             // while it runs
  int beltRounds = 0;                          // of the belt, in the last frame
  Ref<SceneObject> smokeObj;
  LastingSound treadmillIdle, preLoop;         // of the running belt, and of its start
};
