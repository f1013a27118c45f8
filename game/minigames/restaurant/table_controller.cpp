#include "game/minigames/restaurant/table_controller.h"
#include "engine/scene/authored.h"
#include "engine/scene/tween.h"

namespace {
constexpr float REACH = 2.4f;                  // units around the plate in which things are let go onto it
constexpr float PLATE_MOVE_TIME = 0.7f, PLATE_SCALE = 0.55f;
constexpr float ITEM_DEPTH = 0.01f;            // each lies a little before the one below
}  // namespace

void TableController::ResetItems() {
  if (dish) dish->Destroy();
  dish = platePrefab.Instantiate(Object(), foodPlace->Position());
  itemsPut = 0;
  currentHeight = 0;
}

Vec3 TableController::GetNextItemWorldPosition(const IngredientData& ingredient) const {
  if (ingredient.type == FoodIngredientType::Drink) return drinkPlace->Position();
  return foodPlace->Position() + Vec3(0, currentHeight + (itemsPut > 0 ? ingredient.visualThickness : 0), 0);
}

bool TableController::IsOnTable(const Vec3& world) const {
  const Vec3 apart = world - foodPlace->Position();
  return Vec2(apart.x, apart.y).Length() < REACH;
}

void TableController::PutItem(const IngredientData& ingredient) {
  const Vec3 place = GetNextItemWorldPosition(ingredient);
  SceneObject* item = SceneObject::Create("Item", dish.Get());
  item->SetPosition({place.x, place.y, dish->Position().z - ITEM_DEPTH * float(itemsPut + 1)});
  item->Add<SpriteRenderer>()->sprite = ingredient.sprite;
  item->SetLocalScale({1.15f, 0.7f, 1});
  Tweens::Scale(item, 1, 0.35f).SetEase(Ease::OutBack);
  if (ingredient.type == FoodIngredientType::Drink) return;
  currentHeight += ingredient.visualThickness * (itemsPut > 0 ? 2 : 1);
  if (itemsPut++ > 0 && placeParticles) placeParticles.Instantiate(nullptr, place);
}

void TableController::ServeTo(SceneObject* hands) {
  SceneObject* served = dish.Get();
  dish = nullptr;
  ResetItems();
  served->SetParent(hands);
  Tweens::MoveLocal(served, {}, PLATE_MOVE_TIME).SetEase(Ease::OutCubic);
  Tweens::Scale(served, PLATE_SCALE, PLATE_MOVE_TIME).SetEase(Ease::OutCubic);
}

REGISTER_COMPONENT(TableController)
