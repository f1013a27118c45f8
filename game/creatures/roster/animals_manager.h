#pragma once
#include <algorithm>
#include <vector>
#include "engine/scene/template.h"
#include "game/creatures/baby/animal_baby_behaviour.h"
#include "game/creatures/roster/egg_spawn_positions_data.h"

class AnimalBehaviour;
class AnimalToy;
class LockedEggController;

BOOST_DEFINE_ENUM_CLASS(CameraMoveTypesOnSpawn, None, Instant, Animated)

/// The creatures that are in the loaded room: puts them there, lays eggs, calls absent ones over and lets others go.
/// Who belongs in the room is decided by the AnimalBalancer.
///
/// animals_manager.cpp: who is here; animal_spawning.cpp: placing them; animal_moving.cpp: calling over and replacing.
class AnimalsManager : public Component {
 public:
  static inline Ref<AnimalsManager> instance;

  // ---- Who is here ----
  const std::vector<Ref<AnimalBehaviour>>& Animals() const { return animals; }                 // grown ones
  const std::vector<Ref<AnimalBabyBehaviour>>& BabyAnimals() const { return babyAnimals; }     // eggs and newborns
  std::vector<Ref<LockedEggController>>& LockedNewborns() { return lockedNewborns; }           // whoever places one adds it
  int SpawnedAnimalCount() const { return int(animals.size()); }
  int SpawnedBabyAnimalsCount() const { return int(babyAnimals.size()); }
  bool HasNewborns() const;
  AnimalBehaviour* FindAnimalByType(AnimalTypes type) const;             // null when it isn't here
  AnimalBabyBehaviour* FindBabyAnimalByType(AnimalTypes type) const;
  Vec2 GetBabyMinMax() const;                // of x over eggs and newborns; 0 always included
  bool CanAnimalBeSpawnedInThisRoom(AnimalTypes type) const;
  Event<> onAnimalAdded;                     // an egg, a newborn or an adult
  int GetTrashCount() const;                 // that they left while the player was away
  static int GetTrashCount(int animals, double secondsAway);

  // ---- Eggs ----
  static int NextSpawnId();                  // for a new one; never given again
  static int GetSpecialSpawnId(AnimalTypes type) { return int(type) - 1; }
  static float GetHatchTime(AnimalTypes type, int spawnId);              // seconds
  /// The first egg of a new player: a record only.
  void InitFirstAnimal();
  /// Lays a new egg. Special ones are won, the others bought.
  void SpawnNewAnimal(AnimalTypes type, bool specialSpawn, CameraMoveTypesOnSpawn cameraMoveType);
  /// With stars and a sound, once that egg lies in view.
  Routine Welcome(AnimalTypes type);
  Vec3 GetEggSpawnPosition() const;
  Vec3 GetSpecialSpawnPosition() const;
  float GetEggXPos(bool isSpecial) const;    // of the first free spot; 0 when none is
  bool IsEggSpaceEmpty(float x) const;
  const EggSpawnPositionsData& SpecialSpawnPositions() const { return *specialEggPositions; }
  void RemoveSpecialEggPositions();

  // ---- Placing those that have a record ----
  /// At the place where it was, as the egg, newborn or adult that it is. False when it wasn't placed.
  bool SpawnExistingAnimal(AnimalTypes type, bool forceSpawn, bool isSpawnOrderIncremented, float initialScale);
  bool SpawnExistingAnimal(AnimalTypes type, const Vec3& customPos);
  void ResetSpawnedAnimalOrder() { spawnedAnimalOrder = 1; }
  AnimalBabyBehaviour* InstantiateBabyAnimal(const AnimalData& record, const Vec3& position, float initialScale);
  void AddNewAnimal(AnimalBehaviour* animal);
  /// Makes an adult there, whoever belongs in the room.
  AnimalBehaviour* SpawnAdult(AnimalTypes type, const Vec3& position);
  void SaveAllAnimalPositions();

  // ---- Calling over and replacing ----
  /// Brings a grown creature into view, from wherever it is. False when it is an egg or newborn, or kept where it is.
  bool MoveAnimalOnscreen(AnimalTypes type, bool playParticles);
  bool MoveAnimalOnscreen(AnimalTypes type, const Vec3& position, bool playParticles);
  void MoveAnimalToPos(AnimalBehaviour* animal, Vec3 position, bool playParticles);
  void SpawnInAvailableAnimal(AnimalTypes type, const Vec3& position, bool playSpawnParticles, AnimalTypes replacedAnimal);
  void ReplaceAnimalInBalancer(AnimalTypes type, AnimalTypes replacedAnimal);
  bool DespawnAnimal(AnimalTypes type);
  /// Every two minutes a creature that isn't here takes the place of one out of view.
  void TryBeginAnimalReplacement();
  void StopAnimalReplacement() { animalReplacementRoutine.Stop(); }

  // ---- All of them ----
  void ToggleBabyAnimals(bool active);       // locked eggs too
  void ToggleBabyColliders(bool active);     // for physics
  void SetBabyCollidersActive(bool value);   // for fingers and care items
  void ReinitializeAnimalSpineOptimisers();
  void RefreshAnimalSkeletonSlots();
  void TryInitSkins();
  void HideAllAnimalClothesOfType(ClothType type);
  void RemoveAllMakeupOfType(MakeUpType type);
  void AddBallReferences(const Ref<AnimalToy>& newBall);
  const Ref<AnimalToy>& Ball() const { return ball; }                    // none until the player has earned it
  void SetAnimalToKeepLoaded(AnimalTypes type);
  const std::vector<AnimalTypes>& AnimalsToKeepLoaded() const { return animalsToKeepLoaded; }
  /// Releases the pictures of all but those to keep, once.
  void UnloadAnimalAssets();

  void Created() override;

  // ---- Authored ----
  Template babyTemplate{"creatures/baby"};
  Template adultTemplate{"creatures/adult"};
  TableAsset<EggSpawnPositionsData> eggPositions{"EggSpawnPositionsData/Regular"};
  TableAsset<EggSpawnPositionsData> specialEggPositions{"EggSpawnPositionsData/Special"};

  static constexpr float BIMBLY_AUTO_REPLACEMENT_TIME = 120;             // seconds
  static constexpr float SPAWN_POS_RIGHT_BOUND_OFFSET = 1;               // units that adults keep from the right end

  BOOST_DESCRIBE_CLASS(AnimalsManager, (Component), (babyTemplate, adultTemplate, eggPositions, specialEggPositions), (), ())

 private:
  template <class Action> void ForEachAnimal(Action&& action);
  Vec3 FirstPosition(AnimalTypes type) const;
  Vec3 GetAnimalPosition(AnimalTypes type, AnimalLifeTypes lifeType) const;
  bool Place(AnimalTypes type, AnimalLifeTypes lifeType, Vec3 position, bool forceSpawn, float initialScale);
  void ForgetBaby(AnimalBabyBehaviour* baby);
  static void MoveCameraTo(float x, CameraMoveTypesOnSpawn cameraMoveType);
  bool MoveAnimal(AnimalTypes type, const Vec3& target, bool playParticles);
  void ReplaceOneOutOfView();
  Routine ReplaceAnimals();

  std::vector<Ref<AnimalBehaviour>> animals;           // in the order in which they came
  std::vector<Ref<AnimalBabyBehaviour>> babyAnimals;
  std::vector<Ref<LockedEggController>> lockedNewborns;
  std::vector<AnimalTypes> animalsToKeepLoaded;
  Ref<AnimalToy> ball;
  int spawnedAnimalOrder = 1;                          // of the next one placed when the room loads
  RoutineHandle animalReplacementRoutine;
};

/// The creatures of the loaded room; empty where there is none.
Ref<AnimalsManager> Roster();
