#pragma once
#include "engine/render/drawable.h"
#include "engine/scene/template.h"
#include "engine/ui/pointer.h"
#include "game/frame/food/ingredient_splash_particles_controller.h"
#include "game/minigames/restaurant/dish_layout.h"

/// The plate on the counter. What is put on it lies on what was there before; drinks stand beside it.
class TableController : public Component, public PointerClickHandler {
 public:
  void SetConfiguration(const FoodData* recipe);         // of all dishes to come
  void ResetItems();
  void PutItem(const IngredientData& ingredient);
  /// What doesn't belong there: it wobbles on top and hops off.
  void DropItem(const IngredientData& ingredient);
  Vec3 GetNextItemWorldPosition(const IngredientData& ingredient) const;
  bool IsOnTable(const Vec3& world) const;
  /// The finished dish leaves the plate's place, where an empty one stands at once.
  SceneObject* TakeDish();
  void OnPointerClick(const PointerEvent&) override { OnTap.Raise(); }
  Event<> OnTap;

  Ref<SceneObject> foodPlace, drinkPlace;
  Template platePrefab{"restaurant/plate"}, placeParticles{"fx/ingredient_splash"};

  BOOST_DESCRIBE_CLASS(TableController, (Component), (foodPlace, drinkPlace, platePrefab, placeParticles), (), ())

 private:
  SceneObject* Lay(const IngredientData& ingredient);
  void Splash(const SpriteRenderer& item, const IngredientData& ingredient);

  Ref<SceneObject> dish;                       // all that was put on the plate, and the plate
  const FoodData* recipe = nullptr;
  DishLayout layout;
  std::vector<Ref<IngredientSplashParticlesController>> particlesPool;
};
