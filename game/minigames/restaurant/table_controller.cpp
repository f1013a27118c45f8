/*
 * Builds a dish piece by piece. The dish object holds the sprites and the layout works out where
 * the next piece goes; ResetItems renews both together, so they agree. SetConfiguration has to
 * come first, as the layout is made from its recipe. PutItem and DropItem both show a piece
 * through Lay, but only PutItem enters it in the layout, so a wrong piece leaves no gap.
 */
#include "game/minigames/restaurant/table_controller.h"
#include "engine/scene/authored.h"
#include "engine/scene/tween.h"
#include "game/frame/motion/squash.h"
#include "game/frame/util/extensions.h"

namespace {
constexpr float REACH = 2.4f;                  // units around the plate in which things are let go onto it
constexpr float ITEM_DEPTH = 0.01f;            // each lies a little before the one below
constexpr Vec3 SPLASH{0, -0.1f, -0.01f};       // from the middle of what lands
constexpr float RIM = 0.4f;                    // of its width from there: behind it nobody would see the drops
constexpr float LAND_TIME = 0.35f;
constexpr float WOBBLE = 18, WOBBLE_TIME = 0.4f;       // degrees
constexpr Vec3 HOP{-2.6f, -4.4f, -1};          // to where it falls, before the counter
constexpr float HOP_HEIGHT = 3.4f, HOP_TIME = 0.7f, HOP_TURN = 220;
}  // namespace

void TableController::SetConfiguration(const FoodData* newRecipe) {
  recipe = newRecipe;
  ResetItems();
}

void TableController::ResetItems() {
  if (dish) dish->Destroy();
  dish = platePrefab.Instantiate(Object(), foodPlace->Position());
  layout = DishLayout(recipe);
}

Vec3 TableController::GetNextItemWorldPosition(const IngredientData& ingredient) const {
  if (ingredient.type == FoodIngredientType::Drink) return drinkPlace->Position();
  // Put works on a copy, so asking for the place doesn't use it up.
  return foodPlace->Position() + Vec3(DishLayout(layout).Put(ingredient));
}

// Depth is ignored. 1.5 aside and 1.5 up is 2.12 away and counts; 2 and 2 is 2.83 and doesn't.
bool TableController::IsOnTable(const Vec3& world) const {
  const Vec3 apart = world - foodPlace->Position();
  return Vec2(apart.x, apart.y).Length() < REACH;
}

SceneObject* TableController::Lay(const IngredientData& ingredient) {
  const Vec3 place = GetNextItemWorldPosition(ingredient);
  SceneObject* item = SceneObject::Create("Item", dish.Get());
  // The first piece lies 0.01 before the plate, the third 0.03.
  item->SetPosition({place.x, place.y, dish->Position().z - ITEM_DEPTH * float(layout.Count() + 1)});
  item->Add<SpriteRenderer>()->sprite = ingredient.sprite;
  // It lands wide and flat, then springs to its full size.
  item->SetLocalScale(Vec3(1.15f, 0.7f, 1) * ingredient.inGameScale);
  Tweens::Scale(item, ingredient.inGameScale, LAND_TIME).SetEase(Ease::OutBack);
  return item;
}

// Lay comes before layout.Put: the other way round the piece would be shown one place too far on.
// Drinks return early and never count as part of the stack, and the first piece on a bare plate
// makes no splash.
void TableController::PutItem(const IngredientData& ingredient) {
  const SceneObject* item = Lay(ingredient);
  if (ingredient.type == FoodIngredientType::Drink) return;
  if (layout.Count() > 0) Splash(*item->Find<SpriteRenderer>(), ingredient);
  layout.Put(ingredient);
}

void TableController::DropItem(const IngredientData& ingredient) {
  SceneObject* item = Lay(ingredient);
  item->SetParent(Object());                   // the dish may be taken meanwhile
  Wiggle(item, WOBBLE, WOBBLE_TIME);
  Tweens::Delay(item, WOBBLE_TIME, [item] {
    const Vec3 from = item->Position();
    // Fading starts 0.35 seconds into the hop and is over at about 0.58, before the item is
    // destroyed at 0.7.
    Tweens::Fade(item, 0, HOP_TIME / 3).SetDelay(HOP_TIME / 2);
    Tweens::Value(item, 0, 1, HOP_TIME, [=](float t) {
      item->SetPosition(MathHelper::Parabola(from, from + HOP, HOP_HEIGHT, t));
      item->SetLocalAngle(t * HOP_TURN);
    }).OnComplete([item] { item->Destroy(); });
  });
}

void TableController::Splash(const SpriteRenderer& item, const IngredientData& ingredient) {
  // A splash whose object is inactive is used again; the pool grows only when all are busy. insert
  // returns the new element's iterator, as the old one may no longer hold.
  auto idle = std::ranges::find_if(particlesPool, [](const auto& splash) { return !splash->Object()->IsActive(); });
  if (idle == particlesPool.end()) {
    auto* splash = placeParticles.Instantiate<IngredientSplashParticlesController>(Object());
    if (!splash) return;
    idle = particlesPool.insert(idle, splash);
  }
  // No offset given means to the right by 0.4 of the width: 0.8 for an item 2 wide.
  Vec2 aside = ingredient.splashOffset;
  if (aside == Vec2()) aside.x = item.Bounds().width * RIM;
  (*idle)->SetPosition(item.Position() + SPLASH);
  (*idle)->Play({aside.x, aside.y, 0}, ingredient.splashColor1, ingredient.splashColor2);
}

SceneObject* TableController::TakeDish() {
  SceneObject* taken = dish.Get();
  // Let go before ResetItems, which would otherwise destroy the dish just taken.
  dish = nullptr;
  ResetItems();
  return taken;
}

REGISTER_COMPONENT(TableController)
