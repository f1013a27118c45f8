#pragma once
#include <memory>
#include "engine/physics/contact.h"
#include "game/creatures/adult/release_target.h"
#include "game/creatures/beds/bed_data_manager.h"
#include "game/frame/input/unlockable_item.h"

class AnimalBehaviour;
class AudioSource;
class Timer;
enum class AnimalBedState;

/// A bed with one or two seats. A creature that walks into it, or that the player drops on it, jumps in, sleeps while a
/// countdown runs above it, jumps out again and leaves that bed alone for a minute. Sleepers are saved: the room puts them
/// back into their seats with `TryInitBedWithAnimal`.
class BedBehaviour : public UnlockableItem, public ContactHandler, public ReleaseTarget {
 public:
  void OnTouch(const PelTouchPtr& touch) override;
  void Init() override;
  /// After the room's creatures have been placed: whoever still sleeps lies down at once.
  virtual void TryInitBedWithAnimal();
  /// Takes the creature into the seat named by its `bedData`, if both are free for it. With `equipLoad` it lies there already.
  virtual void BeginEquip(AnimalBehaviour* animal, bool equipLoad);
  /// The bed swells under a finger only while nobody lies in it.
  virtual void TryEnableHoverFeedback();

  int SeatCount() const { return int(timers.size()); }
  bool IsSeatEmpty(int seat) const;
  bool BedIsEmpty() const;
  static int GetSleepTime();                   // seconds: the more creatures, the longer

  void AnimalReleased(AnimalBehaviour* animal, SceneObject* place) override;
  void TriggerEntered(Collider* other) override;
  void ContactBegan(const Contact& contact) override { TriggerEntered(contact.other); }
  void FrameStep() override;
  void Disabled() override;

  // ---- Authored ----
  BedType bedType = BedType::JungleBed;
  bool shouldRemoveHat = false;                // while it lies there
  float animalRotWhileSleeping = 0;            // degrees
  float disembarkZPos = 0;                     // depth of the spot where it lands when it leaves
  std::vector<Ref<Timer>> timers;              // one for each seat
  std::vector<Ref<SceneObject>> animalPositions;       // the seats
  float jumpHeight = 2;                        // units above the straight way
  float smoothTime = 0.1f;                     // of turning upright in the air, seconds

  BOOST_DESCRIBE_CLASS(BedBehaviour, (UnlockableItem),
                       (bedType, shouldRemoveHat, animalRotWhileSleeping, disembarkZPos, timers, animalPositions, jumpHeight, smoothTime), (), ())

 protected:
  bool isInitialized = false;

 private:
  struct Seat {
    Ref<AnimalBehaviour> animal;
    Vec3 startPos;                             // outside: where its jump begins or ends
    float squatTimer = 0;                      // seconds
    float turnVelocity = 0;
    Ref<AudioSource> snoring;
  };

  Seat& SeatAt(int index);
  int FirstEmptySeat() const;
  void UpdateSeat(int index);
  /// One step of a jump between the floor and the seat. True when it has come to its end.
  bool Jump(Seat& seat, AnimalBehaviour* animal, const Vec3& from, const Vec3& to);
  bool HasSquatted(Seat& seat, AnimalBehaviour* animal) const;
  void LieDown(Seat& seat, AnimalBehaviour* animal);
  void FinalizeEquip(int index);
  void BeginRemove(int index);
  void FinalizeRemove(int index);
  void RestoreSeat(int index);
  void Forget(int index);                      // the creature was taken out of the room
  static void StopSnoring(Seat& seat);

  std::vector<Seat> seats;
};
