#pragma once
#include <vector>
#include "engine/render/drawable.h"
#include "engine/scene/event.h"
#include "engine/scene/template.h"
#include "game/frame/food/ingredient_data.h"
#include "game/frame/food/ingredient_splash_particles_controller.h"

class KitchenFoodItem;

/// A pot that takes ingredients and turns them into a dish: a stack with its bottom piece below, its base next, and its top
/// piece above all that was dropped between.
class KitchenPotManager : public Component {
 public:
  void AddIngredient(KitchenFoodItem* /*item*/, const Ingredient& /*ingredient*/) {}       // nobody feeds it yet
  void DropToPot(const Ingredient& ingredient);
  /// Whoever shows the dish grows it: its scale is 0.
  void MakeFoodFromIngredients();
  void Clear();
  SceneObject* Food() const { return ingredientsContainer.Get(); }
  bool IsEmpty() const { return usedIngredients.empty(); }
  Event<> OnPotFilled;

  /// In the order in which they are stacked.
  static void SortForDish(Ingredients& ingredients);

  void Created() override;

  Template fallingIngredientPrefab;            // of one picture
  Ref<IngredientSplashParticlesController> splashParticles;      // where they land
  int potIngredientsAmount = 3;                // that fill it
  float ingredientDropTime = 0.5f;             // seconds
  float ingredientDropScale = 0.5f;            // to which a falling one shrinks
  Ref<SceneObject> ingredientsContainer;       // of all pictures, and the dish

  BOOST_DESCRIBE_CLASS(KitchenPotManager, (Component),
                       (fallingIngredientPrefab, splashParticles, potIngredientsAmount, ingredientDropTime, ingredientDropScale,
                        ingredientsContainer), (), ())

 private:
  SpriteRenderer* ShowPicture(const Ingredient& ingredient);
  void OnCompleteItemDrop(const Ingredient& ingredient, SpriteRenderer* picture);
  void PutAway(SpriteRenderer* picture);
  void SetInitialFoodPosition();

  std::vector<Ref<SpriteRenderer>> ingredientsPool, shownIngredients;      // not in use; falling or in the dish
  Ingredients usedIngredients;                 // in the pot, as they were dropped
  float fallEndY = 0;                          // in the world
  float currentHeight = 0;                     // of the stack, until `Clear`
};
