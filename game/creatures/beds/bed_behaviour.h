#pragma once
#include "engine/physics/contact.h"
#include "game/creatures/adult/creature_jump.h"
#include "game/creatures/adult/release_target.h"
#include "game/creatures/beds/bed_data_manager.h"
#include "game/frame/audio/lasting_sound.h"
#include "game/frame/input/unlockable_item.h"

class AnimalBehaviour;
class Timer;

/// A bed with one or two seats. A creature that walks into it, or that the player drops on it, jumps in, sleeps while a
/// countdown runs above it, jumps out again and leaves that bed alone for a minute. Sleepers are saved: the room puts them
/// back into their seats with `TryInitBedWithAnimal`.
class BedBehaviour : public UnlockableItem, public ContactHandler, public ReleaseTarget {
 public:
  void OnTouch(const PelTouchPtr& touch) override;
  void OnTouchEnd() override;
  void Created() override;
  void Init() override;
  /// After the room's creatures have been placed: whoever still sleeps lies down at once.
  virtual void TryInitBedWithAnimal();
  /// Takes the creature into the seat named by its `bedData`, if both are free for it. With `equipLoad` it lies there already.
  virtual void BeginEquip(AnimalBehaviour* animal, bool equipLoad);
  /// The bed swells under a finger only while nobody lies in it.
  virtual void TryEnableHoverFeedback();

  int SeatCount() const { return int(std::min(timers.size(), animalPositions.size())); }
  bool IsSeatEmpty(int seat) const;
  bool BedIsEmpty() const;
  /// Seconds: the more creatures there are in the room, the longer one sleeps.
  static int GetSleepTime();
  static int SleepTimeAmong(int animals) { return animals * animals / 10 * 10 + 10; }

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
  /// The seats. What lies below one shows while somebody sleeps there.
  std::vector<Ref<SceneObject>> animalPositions;
  float jumpHeight = 2;                        // units above the straight way
  float smoothTime = 0.1f;                     // of turning upright in the air, seconds

  BOOST_DESCRIBE_CLASS(BedBehaviour, (UnlockableItem),
                       (bedType, shouldRemoveHat, animalRotWhileSleeping, disembarkZPos, timers, animalPositions, jumpHeight, smoothTime), (), ())

 protected:
  bool isInitialized = false;

 private:
  struct Seat : CreatureJump {
    bool isTaken = false;
    Ref<AnimalBehaviour> animal;               // empty while taken: it was removed from the room
    Ref<SceneObject> home;                     // its parent before
    LastingSound snoring;
  };

  Seat& SeatAt(int index);
  int FirstEmptySeat() const;
  Vec3 PlaceInFront() const;
  void UpdateSeat(int index);
  /// One step of a jump into the seat or out of it. True when it has come to its end.
  bool Jump(Seat& seat, AnimalBehaviour& animal, const Vec3& to);
  void LieDown(int index);
  void WakeUp(int index);
  void FinalizeEquip(int index);
  void SaveSleeper(int index);
  void BeginRemove(int index);
  void FinalizeRemove(int index);
  void Leave(int index);
  /// False when nobody sleeps there any more.
  bool RestoreSleeper(int index);

  std::vector<Seat> seats;
};
