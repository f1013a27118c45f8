#pragma once
#include <array>
#include <optional>
#include <vector>
#include "engine/data/asset.h"
#include "engine/physics/collider_2d.h"
#include "engine/render/particle_system.h"
#include "game/creatures/anim/animal_food_reaction.h"
#include "game/frame/audio/lasting_sound.h"
#include "game/frame/input/sight.h"
#include "game/frame/input/touchable.h"
#include "game/frame/motion/particles_controller.h"
#include "game/toys/kitchen/kitchen_foods_data.h"
#include "game/toys/toy_base.h"

class KitchenAreaTrigger;
class KitchenFoodItem;
class KitchenToyAnimationController;
class KitchenToyUiManager;
enum class AnimalSounds;
enum class SecondRoomToysSounds;
struct KitchenAnimation;

/// A part of the kitchen that answers taps. It rests while its animation plays.
struct InteractableKitchenPart {
  Ref<Collider2D> partCollider;
  Ref<TouchableEvent> touchable;

  bool IsOpen = false;
  RoutineHandle interaction;                   // until it has opened or closed
};
BOOST_DESCRIBE_STRUCT(InteractableKitchenPart, (), (partCollider, touchable))

/// How the camera shows the kitchen on a screen of that aspect.
struct KitchenView {
  Vec2 offset;                                 // from the kitchen, units
  float size = 0;

  static KitchenView For(float aspect, Vec2 offset, float size);
};

/// Here the player cooks for a creature. It asks for a food, is fed by hand and answers each taste, until the player ends
/// the visit. Others that walk by only get hungry.
///
/// toy_kitchen.cpp: the visit; toy_kitchen_meal.cpp: wishes and eating; toy_kitchen_parts.cpp: pot, oven and cabinets.
class ToyKitchen : public ToyBase {
 public:
  void Created() override;
  void OnZoneEnter(Collider* other) override;
  void BeginEquip(AnimalBehaviour* creature) override;
  void EndEquip() override;
  void EquipedUpdate() override {}             // no visit ends by itself
  void BeginRemove() override;
  void EndRemove() override;
  void TryForceRemove() override;
  void FrameStep() override;
  void Disabled() override;

  // ---- For the menu ----
  SceneObject* EatTarget() const { return eatTarget.Get(); }
  const std::optional<KitchenFoodTypeData>& WantedFood() const { return wantedFood; }        // the last wish, until it is served
  void OnFoodPickUp();
  void StopWaitingAnims();                     // nothing is held any more
  void ResetToWaiting();                       // it was let go elsewhere
  void EatSequence(const KitchenFoodTypeData& food);
  void LookAt(const Vec3& food);
  void LookAtTable(float time);
  Ref<KitchenFoodItem> ActiveDraggableItem;    // in the player's hand: one at most

  Vec2 cameraZoomOffset{0, 1.5f};
  float cameraZoomTime = 0.8f;                 // seconds
  float cameraZoomSize = 3.3f;
  Ref<KitchenToyUiManager> ui;
  Ref<KitchenToyAnimationController> animationController;
  Ref<SceneObject> eatTarget;                  // the creature's mouth
  InteractableKitchenPart oven, cabinetLeft, cabinetRight, pot;
  Ref<ParticlesController> foodParticles;      // crumbs: its first two take the food's colours
  Ref<ParticleSystem> steamParticles, heartParticles;
  Ref<Collider> activityCollider;              // comes forward during a visit and clears the view
  Ref<Collider> activityTrigger;               // of the area
  Ref<KitchenAreaTrigger> kitchenArea;
  std::vector<AnimalFoodReaction> wantedFoodReactions, animalFoodReactions;      // to what it asked for, and to all else

  BOOST_DESCRIBE_CLASS(ToyKitchen, (ToyBase),
                       (cameraZoomOffset, cameraZoomTime, cameraZoomSize, ui, animationController, eatTarget, oven, cabinetLeft, cabinetRight, pot,
                        foodParticles, steamParticles, heartParticles, activityCollider, activityTrigger, kitchenArea, wantedFoodReactions,
                        animalFoodReactions), (), ())

 private:
  // The visit
  void EnableToyColliderLater();
  void SetAreaActive(bool active);
  void SetSpecialItemVisibility();
  void LoadFoods();
  void ForgetFoods();
  void ShowCloseUp();
  void CloseKitchen();
  // Wishes and eating
  void TryShowSuggestion();
  Routine HandleFoodWaitAnims();
  void Hear(AnimalSounds sound, float delay = 0);
  void QueueTaste(KitchenFoodReactionType taste);
  void QueueReaction(const AnimalFoodReaction& reaction);
  void QueueWantedFoodReaction();
  void QueueOrdinaryReaction();
  void QueueCleaning(std::function<void()> then = {});
  // Pot, oven and cabinets
  std::array<InteractableKitchenPart*, 4> KitchenParts() { return {&oven, &cabinetLeft, &cabinetRight, &pot}; }
  void StartPotCooking();
  void ToggleOven();
  void ToggleCabinetLeft();
  void ToggleCabinetRight();
  void ToggleDoor(InteractableKitchenPart& door, const KitchenAnimation& open, const KitchenAnimation& close);
  void Creak(bool opens);
  void PartInteraction(InteractableKitchenPart& part, float duration);
  Routine DelayedColliderEnable(float delay, InteractableKitchenPart& part);
  Routine AnimalReactionToPot(float delay);
  void TogglePartColliders(bool on);
  void SettleParts();
  void CloseOpenDoors();

  std::shared_ptr<AssetLoad<Table<KitchenFoodsData>>> loadFood;
  TableAsset<KitchenFoodsData> foods;          // for the time of a visit
  std::optional<KitchenFoodTypeData> wantedFood;
  std::optional<Sight> visit;                  // from the drop to the landing outside: nothing else takes the view
  float closeUpAspect = 0;                     // the screen for which the camera came close
  float askForFoodTimer = 0;                   // seconds to the next wish
  bool showOvenItem = false, showCabinetItem = false;       // this time there is something in them
  bool canReactToPot = true;
  float initialActivityColliderZ = 0;
  RoutineHandle foodWaitRoutine;
  LastingSound potSound;
  SceneSounds queuedReactionSounds;            // of the meal
};
