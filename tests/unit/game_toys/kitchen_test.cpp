/*
 * Plays visits to the kitchen toy: a guest is dropped on it, asks for a food, is fed through the
 * menu or from the pot, and is sent away again. Most tests begin with SitDown, which brings the
 * toy to its Equipped state, and then call the kitchen's parts directly. BeginRemove starts the
 * way back, during which doors close, bystanders get their colliders back and the kitchen rests.
 */
#include "game/frame/scenes/room.h"
#include "game/toys/kitchen/kitchen_food_item.h"
#include "game/toys/kitchen/kitchen_pot_manager.h"
#include "game/toys/kitchen/kitchen_toy_ui_manager.h"
#include "game/toys/kitchen/toy_kitchen.h"
#include "tests/unit/toy_fixture.h"

namespace {

class KitchenTest : public ToyTest {
 protected:
  void SetUp() override {
    ToyTest::SetUp();
    kitchen = Place<ToyKitchen>("kitchen");
    guest = Rider();
  }
  // An ASSERT in a helper leaves only the helper, so after a failure here the calling test still
  // runs on. The task results are delivered by hand before the wait for Equipped.
  void SitDown() {
    Drop(kitchen, guest);
    TaskQueue::DeliverResults();                     // the foods
    ASSERT_TRUE(RunUntilIn(kitchen, ToyState::Equipped));
    Run(1);
  }
  // Raises the event itself, so no finger has to hit the part and its collider has no say.
  static void Touch(const InteractableKitchenPart& part) { part.touchable->TouchStartEvent.Raise(); }

  ToyKitchen* kitchen = nullptr;
  AnimalBehaviour* guest = nullptr;
};

TEST_F(KitchenTest, CameraShowsItWholeOnEveryScreen) {
  const struct { float aspect, raise, size; } cases[] = {{1.2f, 0.6f, 3.3f}, {4 / 3.0f, 0.6f, 3.3f}, {16 / 9.0f, 0.4f, 3.3f}, {2, 0, 3}, {2.4f, 0, 2.5f}, {3, 0, 2.45f}};
  for (const auto& [aspect, raise, size] : cases) {
    // The offset starts from {1, 1} and the size from 3. At an aspect of 1.2, x is 1 - (0.6 - 1) *
    // 0.4 = 1.16 and y is 1.6; at 2 both stay at 1, and at 3 x falls to 0.8.
    const KitchenView view = KitchenView::For(aspect, {1, 1}, 3);
    EXPECT_NEAR(view.offset.y, 1 + raise, 0.01f) << aspect;
    EXPECT_NEAR(view.offset.x, 1 - (aspect / 2 - 1) * 0.4f, 0.01f) << aspect;
    EXPECT_NEAR(view.size, size, 0.01f) << aspect;
  }
}

TEST_F(KitchenTest, WhoWalksByGetsHungryAndStaysOutside) {
  // Switches the collider on before each meeting, since a creature that turns hungry leaves it
  // off. Whether it stays on afterwards is part of what is checked.
  const auto meet = [this](AnimalState state) {
    guest->SetState(state);
    kitchen->toyCollider->SetEnabled(true);
    kitchen->OnZoneEnter(guest->sphereCollider.Get());
    return guest->State();
  };
  EXPECT_EQ(meet(AnimalState::Eating), AnimalState::Eating);
  EXPECT_EQ(meet(AnimalState::Dragging), AnimalState::Dragging);           // it isn't torn out of the player's hand
  EXPECT_EQ(meet(AnimalState::Walking), AnimalState::Hungry);
  EXPECT_FALSE(kitchen->toyCollider->IsEnabled());
  SitDown();                                         // dropped onto it, it enters all the same
  // Longer than the rest of 12 seconds measured below, so the collider can't come back while the
  // guest is still there.
  Run(13);
  EXPECT_FALSE(kitchen->toyCollider->IsEnabled());
  kitchen->BeginRemove();
  // The rest counts from BeginRemove: the collider is still off after 11.9 seconds and on again
  // after 12.1.
  Run(11.9f);
  EXPECT_FALSE(kitchen->toyCollider->IsEnabled());
  Run(0.2f);
  EXPECT_TRUE(kitchen->toyCollider->IsEnabled());
}

TEST_F(KitchenTest, HeartsFlyForTheFoodThatWasAskedForOnly) {
  SitDown();
  ASSERT_TRUE(kitchen->WantedFood());
  const KitchenFoodTypeData wish = *kitchen->WantedFood();
  KitchenFoodTypeData other = wish;
  // Differs from the wish in its tier alone, so a comparison that ignored the tier would let the
  // hearts fly.
  other.tier = wish.tier == KitchenFoodTier::Basic ? KitchenFoodTier::Special : KitchenFoodTier::Basic;
  const auto feed = [this](const KitchenFoodTypeData& food) {
    kitchen->EatSequence(food);
    return RunUntil(9, [this] { return kitchen->heartParticles->IsPlaying(); });
  };
  // The wrong food goes first, because the right one fulfils the wish and leaves nothing to
  // compare with. The hearts must stay away for the full nine seconds.
  EXPECT_FALSE(feed(other));
  EXPECT_TRUE(feed(wish));
  EXPECT_FALSE(kitchen->WantedFood());
  EXPECT_TRUE(RunUntil(11, [this] { return bool(kitchen->WantedFood()); }));       // it asks again
}

TEST_F(KitchenTest, ADoorRestsWhileItMovesAndIsClosedAtTheEnd) {
  SitDown();
  Touch(kitchen->oven);
  // IsOpen changes at the end of the movement, not at the touch. The collider is off meanwhile, so
  // a second touch can't turn the door around halfway.
  EXPECT_FALSE(kitchen->oven.partCollider->IsEnabled());
  EXPECT_FALSE(kitchen->oven.IsOpen);
  Run(0.8f);
  EXPECT_TRUE(kitchen->oven.partCollider->IsEnabled());
  EXPECT_TRUE(kitchen->oven.IsOpen);
  Touch(kitchen->cabinetRight);                      // it is still opening when the visit ends
  kitchen->BeginRemove();
  Run(2);
  EXPECT_FALSE(kitchen->oven.IsOpen);
  EXPECT_FALSE(kitchen->cabinetRight.IsOpen);
  EXPECT_FALSE(kitchen->oven.partCollider->IsEnabled());
}

TEST_F(KitchenTest, OthersCannotBePickedUpAndNeverEndOnAnEgg) {
  // The second pass puts an egg in the way. Its body is kinematic, so it stays at x = 1.5 instead
  // of being pushed aside.
  for (bool isEggThere : {false, true}) {
    AnimalBehaviour* other = Add(AnimalTypes::OrangeFox, -1, -1);
    if (isEggThere) {
      SceneObject* egg = AddSolid<SphereCollider>("AnimalBaby", {1.5f, 0, 0});
      egg->Add<Body>()->isKinematic = true;
    }
    SitDown();
    EXPECT_FALSE(other->touchCollider->IsEnabled());
    EXPECT_TRUE(guest->touchCollider->IsEnabled());
    kitchen->BeginRemove();
    // Read before another frame runs, so the bystander has its place as soon as BeginRemove
    // returns. Comparing two truth values covers both passes: beyond x = 3 with the egg, not
    // beyond it without.
    EXPECT_EQ(other->Position().x > 3, isEggThere);         // at the room's right end
    ASSERT_TRUE(RunUntilIn(kitchen, ToyState::Empty));
    EXPECT_TRUE(other->touchCollider->IsEnabled());
    other->Object()->DestroyNow();
  }
}

TEST_F(KitchenTest, NobodySlipsInBeforeItFromTheSide) {
  const AnimalBehaviour* other = Add(AnimalTypes::OrangeFox, 5, 0);
  SitDown();
  Run(1);
  // The velocity is set again and again during the run, so braking once isn't enough. Unhindered,
  // three seconds at 3 would carry the creature nine units to the left, far past x = 3.
  Run(3, [&] { other->rb->SetVelocity({-3, 0, 0}); });
  EXPECT_GT(other->Position().x, 3);
}

TEST_F(KitchenTest, IsFreeAgainWhenItsGuestVanishes) {
  // The guest is destroyed soon after the drop and then well into the visit. Each pass needs a new
  // rider, as the pointer to the old one is no longer valid.
  for (float seconds : {0.2f, 3.0f}) {
    Drop(kitchen, guest);
    Run(seconds);
    guest->Object()->Destroy();
    ASSERT_TRUE(RunUntilIn(kitchen, ToyState::Empty)) << seconds;
    EXPECT_FALSE(kitchen->activityTrigger->IsEnabled()) << seconds;
    guest = Rider();
  }
  SitDown();
}

TEST_F(KitchenTest, MenuTurnsItsPagesAroundBothEnds) {
  SitDown();
  auto* menu = kitchen->ui.Get();
  // Both clicks come before a frame runs, and the 0.6 seconds let the slide finish. If the second
  // click counted, a turn from the last page would end on 1 instead of 0.
  const auto turn = [&](const Ref<UiButton>& button) {
    button->Click();
    button->Click();                                 // a second click during the slide counts for nothing
    Run(0.6f);
    return menu->CurrentPageIndex();
  };
  Run(2);
  EXPECT_GT(turn(menu->btnPrevFood), 1) << "the last page";
  EXPECT_EQ(turn(menu->btnNextFood), 0);
  EXPECT_EQ(turn(menu->btnNextFood), 1);
}

/// Another finger may turn the pages meanwhile, until the button holds another food.
TEST_F(KitchenTest, WhatIsPickedUpIsWhatIsEaten) {
  SitDown();
  Run(2);
  KitchenFoodItem* food = kitchen->ui->MainPage()->foodButtons.front().Get();
  const KitchenFoodTypeData picked = food->FoodData();
  // Taking hold 60 below the item's position gives the drag an offset: the food stays above the
  // finger, which matters where it is let go.
  const Vec2 lowerEnd = food->item->Position().XY() - Vec2{0, 60};
  PointerEvent finger{.position = lowerEnd, .pressPosition = lowerEnd};
  food->OnDragBegin(finger);
  for (int i = 0; i < 2; ++i) {
    kitchen->ui->btnNextFood->Click();
    Run(0.6f);
  }
  // Without another food on the button the colour at the end would prove nothing, since both ways
  // of looking it up would agree.
  ASSERT_FALSE(food->FoodData().IsSameAs(picked));
  const Rect body = guest->touchCollider->Bounds();
  finger.position = Room::View()->ToScreen({body.Center().x, body.Top() - 0.15f, 0});        // the food's middle is above the head
  food->OnDrag(finger);
  food->OnDragEnd(finger);
  EXPECT_EQ(kitchen->foodParticles->Particles().front()->startColor, picked.mainColor);
}

TEST_F(KitchenTest, PotStacksADish) {
  const auto make = [](FoodIngredientType type, float thickness) {
    auto data = std::make_shared<Table<IngredientData>>();
    data->type = type;
    data->visualThickness = thickness;
    return Ingredient(std::shared_ptr<const Table<IngredientData>>(data));
  };
  using enum FoodIngredientType;
  const Ingredient fill1 = make(Fill, 1), top = make(Top, 1), bottom = make(Bottom, 2), base = make(Base, 1), fill2 = make(Fill, 1);
  // Sorting has to bring the bottom first, then the base, the fillings and the top, whatever order
  // they were dropped in.
  Ingredients dish{fill1, top, bottom, base, fill2};
  KitchenPotManager::SortForDish(dish);
  EXPECT_EQ(dish, (Ingredients{bottom, base, fill1, fill2, top}));

  auto* pot = kitchen->FindInChildren<KitchenPotManager>();
  int filled = 0;
  pot->OnPotFilled.Add(pot, [&] { ++filled; });
  // Four pieces without the base fill the pot, and the event must come once, not again for each
  // piece.
  for (const Ingredient& one : {fill1, bottom, top, fill2}) pot->DropToPot(one);
  EXPECT_EQ(filled, 1);
  Run(1);
  EXPECT_FALSE(pot->IsEmpty());
  pot->MakeFoodFromIngredients();
  EXPECT_TRUE(pot->IsEmpty());
  std::vector<float> heights;
  for (const SceneObject* piece : pot->Food()->Children())
    if (piece->IsActiveSelf()) heights.push_back(piece->LocalPosition().y);
  std::ranges::sort(heights);
  // The bottom with thickness 2 puts the next piece at 3, and the pieces with thickness 1 follow 2
  // apart: 0, 3, 5, 7. Inactive children were left out above.
  EXPECT_EQ(heights, (std::vector<float>{0, 3, 5, 7}));
  pot->Clear();
  for (const SceneObject* piece : pot->Food()->Children()) EXPECT_FALSE(piece->IsActiveSelf());
}

}  // namespace
