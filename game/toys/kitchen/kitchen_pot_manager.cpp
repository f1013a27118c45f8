/*
 * Drops pictures of ingredients into a pot and later stacks them as a dish. `DropToPot` records
 * each ingredient and lets its picture fall; `MakeFoodFromIngredients` sorts the record and shows
 * the pictures again, one above the other. Both take pictures from a shared pool, and `PutAway`
 * returns them. Call `Clear` before the next round: it resets the stack's height and moves the
 * container back to where drops begin.
 */
#include "game/toys/kitchen/kitchen_pot_manager.h"
#include "engine/scene/authored.h"
#include "engine/scene/tween.h"

namespace {

constexpr float LANDING_DEPTH = 0.1f;          // below the splash, units
constexpr float NEARER = 0.01f;                // each than the one below it

/// The first of that type goes to that place, as long as there is one and the place exists.
void TryMoveIngredientTypeToIndex(Ingredients& all, FoodIngredientType type, size_t index) {
  const auto found = std::ranges::find_if(all, [type](const Ingredient& one) { return one->type == type; });
  // Checked before the removal, so the index is at most the size that remains, and inserting there
  // is valid.
  if (found == all.end() || index >= all.size()) return;
  // Copied first, because erasing ends the iterator's use.
  const Ingredient moved = *found;
  all.erase(found);
  all.insert(all.begin() + ptrdiff_t(index), moved);
}

}  // namespace

void KitchenPotManager::SortForDish(Ingredients& ingredients) {
  // Top, X, Bottom, Base becomes Bottom, Top, X, Base, then Bottom, Base, Top, X, and at last
  // Bottom, Base, X, Top. The top goes last, so that no later move shifts it.
  TryMoveIngredientTypeToIndex(ingredients, FoodIngredientType::Bottom, 0);
  TryMoveIngredientTypeToIndex(ingredients, FoodIngredientType::Base, 1);
  if (!ingredients.empty()) TryMoveIngredientTypeToIndex(ingredients, FoodIngredientType::Top, ingredients.size() - 1);
}

void KitchenPotManager::Created() {
  fallEndY = splashParticles->Position().y - LANDING_DEPTH;
  SetInitialFoodPosition();
}

void KitchenPotManager::SetInitialFoodPosition() {
  Tweens::Cancel(Food());
  Food()->SetLocalScale(1);
  Food()->SetPosition(Position());
}

// ---- Pictures ----

SpriteRenderer* KitchenPotManager::ShowPicture(const Ingredient& ingredient) {
  SpriteRenderer* picture = nullptr;
  if (ingredientsPool.empty()) {
    picture = fallingIngredientPrefab.Instantiate<SpriteRenderer>(Food());
  } else {
    picture = ingredientsPool.back().Get();
    ingredientsPool.pop_back();
  }
  picture->Object()->SetActive(true);
  picture->sprite = ingredient->sprite;
  shownIngredients.push_back(picture);
  return picture;
}

void KitchenPotManager::PutAway(SpriteRenderer* picture) {
  Tweens::Cancel(picture->Object());
  picture->sprite = nullptr;
  picture->Object()->SetLocalPosition({});
  // A fall leaves the picture shrunk, and `ShowPicture` doesn't reset the scale when it takes one
  // from the pool.
  picture->Object()->SetLocalScale(1);
  picture->Object()->SetActive(false);
  std::erase(shownIngredients, Ref<SpriteRenderer>(picture));
  ingredientsPool.push_back(picture);
}

// ---- Into the pot ----

void KitchenPotManager::DropToPot(const Ingredient& ingredient) {
  SpriteRenderer* picture = ShowPicture(ingredient);
  usedIngredients.push_back(ingredient);
  SceneObject* object = picture->Object();
  object->SetLocalPosition({});
  Tweens::MoveY(object, fallEndY, ingredientDropTime).SetEase(Ease::InQuad);
  // The ingredient is captured by value, as the caller's reference may be gone when the fall ends.
  Tweens::Scale(object, ingredientDropScale, ingredientDropTime).SetEase(Ease::InQuad).OnComplete([=, this] {
    OnCompleteItemDrop(ingredient, picture);
  });
  // Raised when the last one starts to fall, not when it lands. With 3 needed, the third drop
  // raises it and a fourth would not.
  if (int(usedIngredients.size()) == potIngredientsAmount) OnPotFilled.Raise();
}

void KitchenPotManager::OnCompleteItemDrop(const Ingredient& ingredient, SpriteRenderer* picture) {
  splashParticles->Play({}, ingredient->splashColor1, ingredient->splashColor2);
  PutAway(picture);
}

// ---- Out of it ----

void KitchenPotManager::MakeFoodFromIngredients() {
  Food()->SetPosition({Position().x, fallEndY, Position().z});
  Food()->SetLocalScale(0);
  SortForDish(usedIngredients);
  for (size_t i = 0; i < usedIngredients.size(); ++i) {
    const Ingredient& ingredient = usedIngredients[i];
    SpriteRenderer* picture = ShowPicture(ingredient);
    // Thickness counts once below a picture's centre and once above. Bottom 0.2, base 0.1 and top
    // 0.3 stand at 0, 0.3 and 0.7, and the height ends at 1. The first picture stays at the
    // starting height.
    if (ingredient->type != FoodIngredientType::Bottom && i > 0) currentHeight += ingredient->visualThickness;
    picture->Object()->SetLocalPosition({0, currentHeight, -NEARER * float(i)});
    currentHeight += ingredient->visualThickness;
  }
  usedIngredients.clear();
}

void KitchenPotManager::Clear() {
  currentHeight = 0;
  SetInitialFoodPosition();
  usedIngredients.clear();
  while (!shownIngredients.empty()) PutAway(shownIngredients.back().Get());
}

REGISTER_COMPONENT(KitchenPotManager)
