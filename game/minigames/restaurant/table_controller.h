#pragma once
#include "engine/render/drawable.h"
#include "engine/scene/template.h"
#include "engine/ui/pointer.h"
#include "game/minigames/restaurant/food_data.h"

/// The plate on the counter. What is put on it lies on what was there before; drinks stand beside it.
class TableController : public Component, public PointerClickHandler {
 public:
  void ResetItems();
  void PutItem(const IngredientData& ingredient);
  Vec3 GetNextItemWorldPosition(const IngredientData& ingredient) const;
  bool IsOnTable(const Vec3& world) const;
  /// The dish goes to the customer, and the plate is empty again.
  void ServeTo(SceneObject* hands);
  void OnPointerClick(const PointerEvent&) override { OnTap.Raise(); }
  Event<> OnTap;

  Ref<SceneObject> foodPlace, drinkPlace;
  Template platePrefab{"restaurant/plate"}, placeParticles;

  BOOST_DESCRIBE_CLASS(TableController, (Component), (foodPlace, drinkPlace, platePrefab, placeParticles), (), ())

 private:
  Ref<SceneObject> dish;                       // all that was put on the plate, and the plate
  int itemsPut = 0;
  float currentHeight = 0;                     // of the stack, units
};
