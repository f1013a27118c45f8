#pragma once
#include <vector>
#include "engine/scene/component.h"
#include "game/frame/progress/animal_types.h"

class AnimalBehaviour;
class RoomTutorialShop;

/// The first visit to the second room: a creature comes through the door, is lonely, and asks for its friends. So the player
/// learns to call them over in the shop. Nothing of it is saved before its end.
class TeleportTutorial : public Component {
 public:
  /// Unless it was completed, or there is nobody to ask for. `delay` in seconds.
  void TryStartTeleportingTutorial(float delay);
  bool IsRunning() const { return neededAnimalType != AnimalTypes::None; }
  Vec3 GetSpawnPosition() const;               // of the next friend: one on each side of the door
  void ShowShop();
  void CloseShop();

  Ref<RoomTutorialShop> tutorialShop;
  AnimalTypes spawnedTypeAtFinish = AnimalTypes::PomegranadeElephant;          // its egg is the reward

  BOOST_DESCRIBE_CLASS(TeleportTutorial, (Component), (tutorialShop, spawnedTypeAtFinish), (), ())

 private:
  static AnimalTypes WalkingInAnimal();
  static AnimalTypes FindAvailableAnimal(AnimalTypes busy1, AnimalTypes busy2);
  void ShowControls(bool shown);
  Routine Play(AnimalTypes main, AnimalTypes optionalAnimalType, float delay);
  Routine WalkIn();
  Routine CallFriend(AnimalTypes type);
  Routine Cheer();
  Routine SpawnRemainingAnimals();
  void EndTutorial();

  AnimalTypes neededAnimalType = AnimalTypes::None;        // asked for now
  Ref<AnimalBehaviour> mainAnimal;             // that asks
  std::vector<Ref<AnimalBehaviour>> friends;   // that were brought over
};
