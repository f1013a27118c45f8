/*
 * Checks how the milk bottle, the food box and the birthday cake are lined up in their slots,
 * dragged by a finger and given to creatures. SetUp() hangs the items on a canvas and gives the
 * room a camera that can move; a test then shows items, spawns creatures through the roster and
 * plays a drag as Grab(), Run() and Lift(). Items are placed in pixels and creatures in world
 * units, so Pixels() converts between them. The saved value Tutorial_show_milk_bottle makes the
 * bottle come at once, so tests that don't want the wait set it first.
 */
#include "engine/ui/ui_canvas.h"
#include "game/creatures/care/food_items_manager.h"
#include "game/creatures/care/item_food_box.h"
#include "game/creatures/care/item_milk_bottle.h"
#include "game/frame/input/camera_movement.h"
#include "tests/unit/game_roster/roster_fixture.h"

namespace {

using enum AnimalTypes;

class CareItemsTest : public RosterTest {
 protected:
  void SetUp() override {
    RosterTest::SetUp();
    room->camMovement = camera->Object()->Add<CameraMovement>();
    room->camMovement->cameraToMove = camera;
    room->starsFX = Template("fx/stars");
    items = Template("care/items").Instantiate<FoodItemsManager>(SceneObject::Create("Canvas")->Add<UiCanvas>()->Object());
    // These casts are unchecked and rely on the order in the template: bottle, food box, cake.
    bottle = static_cast<ItemMilkBottle*>(items->itemBehaviours[0].Get());
    food = static_cast<ItemFoodBox*>(items->itemBehaviours[1].Get());
    cake = static_cast<ItemBirthdayCake*>(items->itemBehaviours[2].Get());
    Run(0.05f);
  }
  /// The finger takes the item and is over that place at once.
  void Grab(ItemBehaviour* item, const Vec3& world) {
    // The touch begins on the item and is moved after OnTouch(), so the item is taken where it
    // lies and finds the finger at `world` in the next frame. The item shares this touch, which is
    // how later changes of phase and position reach it.
    finger = std::make_shared<PelTouch>(item->Position().XY(), camera);
    finger->touch.phase = TouchPhase::Moved;
    item->OnTouch(finger);
    finger->touch.position = Pixels(world);
  }
  // Just changes the phase; the item reacts in the next Run().
  void Lift() { finger->touch.phase = TouchPhase::Ended; }
  // Gives -1 for an item that is inactive or a pixel or more away from the slots, so one being
  // dragged or flying counts as having no slot.
  int SlotOf(const ItemBehaviour* item) const {
    for (int i = 0; i < int(items->uiSlots.size()); ++i)
      if (item->Object()->IsActive() && Distance(item->Position(), items->uiSlots[size_t(i)]->Position()) < 1) return i;
    return -1;
  }
  std::vector<int> Slots() const { return {SlotOf(bottle), SlotOf(food), SlotOf(cake)}; }
  // The status goes into the record before the spawn, because the creature starts from its record.
  // It stands at the origin.
  AnimalBabyBehaviour* AddNewborn(AnimalBabyStatus status) {
    AnimalData record(1, GrapeDog, AnimalLifeTypes::Newborn);
    record.BabyLifeType = AnimalLifeTypes::Newborn;
    record.BabyStatus = status;
    Records().AddNewAnimalData(GrapeDog, record);
    roster->SpawnExistingAnimal(GrapeDog, {0, 0, 0});
    Run(0.4f);
    return roster->FindBabyAnimalByType(GrapeDog);
  }

  FoodItemsManager* items = nullptr;
  ItemMilkBottle* bottle = nullptr;
  ItemFoodBox* food = nullptr;
  ItemBirthdayCake* cake = nullptr;
  PelTouchPtr finger;
};

TEST_F(CareItemsTest, LieSideBySide) {
  EXPECT_EQ(Slots(), (std::vector{-1, -1, -1}));
  items->ShowItem(ItemType::FoodBox);
  items->ShowItem(ItemType::BirthdayCake);
  // Shown items fill the slots from 0 without gaps, in the order bottle, food box, cake. When the
  // bottle comes, the other two move from 0 and 1 to 1 and 2.
  EXPECT_EQ(Slots(), (std::vector{-1, 0, 1}));
  SavedData::SetInt("Tutorial_show_milk_bottle", 1);
  items->ShowMilkBottleWithDelay();
  EXPECT_EQ(Slots(), (std::vector{0, 1, 2}));
  items->ActivateMilkBottleUI();                             // there is no newborn
  EXPECT_EQ(Slots(), (std::vector{-1, 0, 1}));

  Grab(food, {});
  Run(0.05f);
  const Vec3 held = food->Position();
  items->ShowMilkBottleWithDelay();
  EXPECT_EQ(food->Position(), held) << "it stays under the finger";
  // Hiding ends the hold although the touch still says Moved, so the box that is shown again goes
  // to slot 1, beside the bottle.
  items->HideItem(ItemType::FoodBox);
  items->ShowItem(ItemType::FoodBox);
  Run(0.05f);
  EXPECT_EQ(SlotOf(food), 1) << "the finger has lost it";
}

TEST_F(CareItemsTest, TheFoodBoxIsThereForAdults) {
  items->ActivateFoodBoxUI(false);
  EXPECT_EQ(SlotOf(food), -1);
  Own({AppleBear});
  roster->SpawnAdult(AppleBear, {});
  items->ActivateFoodBoxUI(false);
  EXPECT_EQ(SlotOf(food), 0);
  // Passing false brings the box once there is an adult, but doesn't undo somebody else's
  // HideItem(); passing true does.
  items->HideItem(ItemType::FoodBox);                        // somebody else hides it
  items->ActivateFoodBoxUI(false);
  EXPECT_EQ(SlotOf(food), -1);
  items->ActivateFoodBoxUI(true);
  EXPECT_EQ(SlotOf(food), 0);
}

TEST_F(CareItemsTest, TheFirstBottleTakesAMoment) {
  items->ShowMilkBottleWithDelay();
  // The first bottle comes after about 4 s: it is still invisible at 3.9 s and there at 4.1 s,
  // when the saved value is set as well.
  Run(3.9f);
  EXPECT_FALSE(bottle->image->IsEnabled());
  Grab(bottle, {});
  EXPECT_EQ(bottle->State(), ItemState::None) << "it can't be touched yet";
  Run(0.2f);
  EXPECT_TRUE(bottle->image->IsEnabled());
  EXPECT_EQ(SavedData::GetInt("Tutorial_show_milk_bottle"), 1);
  bottle->Hide();
  items->ShowMilkBottleWithDelay();
  EXPECT_TRUE(bottle->image->IsEnabled()) << "at once from now on";
}

TEST_F(CareItemsTest, HalfASecondOverAHungryNewbornFeedsIt) {
  SavedData::SetInt("Tutorial_show_milk_bottle", 1);
  AnimalBabyBehaviour* newborn = AddNewborn(AnimalBabyStatus::Sleep);
  items->ShowMilkBottleWithDelay();
  const Vec3 over = newborn->Position() + Vec3(0, 0.7f, 0);
  Grab(bottle, over);
  // The two checks lie on either side of the half second, at 0.45 s and 0.55 s. A sleeping newborn
  // doesn't take the bottle, which is back in its slot within another second.
  Run(0.45f);
  EXPECT_EQ(bottle->State(), ItemState::Dragging);
  Run(0.1f);
  EXPECT_EQ(bottle->State(), ItemState::Returning);
  EXPECT_EQ(newborn->Status(), AnimalBabyStatus::Sleep);
  Run(1);
  EXPECT_EQ(SlotOf(bottle), 0);

  newborn->ChangeStatus(AnimalBabyStatus::Hungry);
  items->ShowItem(ItemType::FoodBox);
  // The next Grab() puts a new touch into `finger`, so the food box stays with the first one while
  // the bottle follows the second.
  Grab(food, {5, 0, 0});                                     // with the other hand
  Grab(bottle, over);
  Run(0.55f);
  EXPECT_EQ(newborn->Status(), AnimalBabyStatus::Eat) << "the finger is still down";
  EXPECT_EQ(SlotOf(bottle), 0);
}

TEST_F(CareItemsTest, AnEggBesideTheNewbornDoesntHideIt) {
  SavedData::SetInt("Tutorial_show_milk_bottle", 1);
  AnimalBabyBehaviour* newborn = AddNewborn(AnimalBabyStatus::Hungry);
  Own({AppleBear}, AnimalLifeTypes::Egg);
  // The egg is half a unit to the side and, with its smaller z, nearer to the viewer, so it can
  // cover the point where the bottle is held. The newborn has to be found behind it.
  roster->SpawnExistingAnimal(AppleBear, {0.5f, -0.4f, -1});
  items->ShowMilkBottleWithDelay();
  Grab(bottle, newborn->Position() + Vec3(0.2f, 0.6f, 0));
  Run(0.6f);
  EXPECT_EQ(newborn->Status(), AnimalBabyStatus::Eat);
}

TEST_F(CareItemsTest, ATapShowsWhereItBelongs) {
  SavedData::SetInt("Tutorial_show_milk_bottle", 1);
  AnimalBabyBehaviour* newborn = AddNewborn(AnimalBabyStatus::Hungry);
  items->ShowMilkBottleWithDelay();
  Run(0.05f);
  const Vec3 home = bottle->Position();
  // Measures the image, which flies to the newborn and back, against a point half a unit above the
  // newborn, in pixels.
  auto distance = [&] { return Distance(bottle->image->Position().XY(), Pixels(newborn->Position() + Vec3(0, 0.5f, 0))); };
  const float before = distance();
  Grab(bottle, {});
  // With the finger back on the item and lifted after 0.05 s, this is a tap and not a drag.
  finger->touch.position = home.XY();
  Run(0.05f);
  Lift();
  Run(0.45f);
  EXPECT_LT(distance(), before / 2);
  EXPECT_EQ(newborn->Status(), AnimalBabyStatus::Hungry) << "it only shows";

  const Vec3 caught = bottle->image->Position();             // in flight it can be caught, and stays under the finger
  // The touch is placed on the flying image and not on the slot, since that is where a player
  // would catch it.
  finger = std::make_shared<PelTouch>(caught.XY(), camera);
  bottle->OnTouch(finger);
  Run(0.05f);
  EXPECT_LT(Distance(bottle->image->Position(), caught), 1);
  Lift();
  Run(2.5f);
  EXPECT_LT(Distance(bottle->image->Position(), home), 1);

  newborn->OnTouch(finger);                                  // it asks for the bottle
  Run(0.45f);
  EXPECT_LT(distance(), before / 2);
}

TEST_F(CareItemsTest, AWalkingCreatureStopsForFood) {
  items->ShowItem(ItemType::FoodBox);
  AnimalBabyBehaviour* newborn = AddNewborn(AnimalBabyStatus::Hungry);
  Own({AppleBear});
  AnimalBehaviour* bear = roster->SpawnAdult(AppleBear, {3, 0, 0});
  bear->SetState(AnimalState::Walking);
  Grab(food, bear->Position() + Vec3(0, 0.8f, 0));
  // The newborn's collider is off while the food box is dragged and has to come back however the
  // drag ends: below, first by the loss of focus and then by feeding the bear.
  EXPECT_FALSE(newborn->circleCollider->IsEnabled()) << "it doesn't stand in the way";
  Run(0.05f);
  // The touch still says Moved here, so the loss of focus itself has to end the drag.
  Stage::Focus(false);                                       // a call comes
  Run(0.05f);
  EXPECT_EQ(food->State(), ItemState::Returning);
  EXPECT_TRUE(newborn->circleCollider->IsEnabled());
  Stage::Focus(true);
  Grab(food, bear->Position() + Vec3(0, 0.8f, 0));
  Run(0.05f);
  // Holding the box over the bear just stops it; it starts to eat when the finger is lifted.
  EXPECT_EQ(bear->State(), AnimalState::StopForFood);
  Lift();
  Run(0.05f);
  EXPECT_EQ(bear->State(), AnimalState::Eating);
  EXPECT_EQ(food->State(), ItemState::Hidden);
  // The box is in state Hidden while the bear eats, yet its object stays active and keeps its
  // slot.
  EXPECT_EQ(SlotOf(food), 1) << "beside the bottle for the newborn";
  EXPECT_TRUE(newborn->circleCollider->IsEnabled());
  EXPECT_TRUE(RunUntil(20, [&] { return food->State() == ItemState::None; })) << "once it has eaten";

  // A sleeping bear takes nothing, so the box flies back and the bear sleeps on.
  bear->SetState(AnimalState::Sleeping);
  Grab(food, bear->Position() + Vec3(0, 0.8f, 0));
  Lift();
  Run(0.05f);
  EXPECT_EQ(food->State(), ItemState::Returning);
  EXPECT_EQ(bear->State(), AnimalState::Sleeping);
}

TEST_F(CareItemsTest, AtTheEdgeTheRoomMovesAlong) {
  // Wide enough that the walls don't stop the camera, which moves up to 8 units in a case.
  room->RoomWidthLeft = room->RoomWidthRight = 50;
  items->ShowItem(ItemType::FoodBox);
  struct Case {
    float fromRight, speed;                                  // share of the screen's width, units a second
  };
  // The speed grows from 0 at 2% of the width from an edge to 16 at the edge itself, so 1% gives
  // 8. A share of 0.99 is 1% from the left edge and gives -8. Half a second covers half of that:
  // 8, 4, 0 and -4 units.
  for (const Case& c : {Case{0, 16}, {0.01f, 8}, {0.02f, 0}, {0.99f, -8}}) {
    Grab(food, {});
    finger->touch.position = {WIDTH * (1 - c.fromRight), HEIGHT / 2};
    const float before = camera->Position().x;
    Run(0.5f);
    EXPECT_NEAR(camera->Position().x - before, c.speed / 2, 0.05f) << c.fromRight;
    // Lets go of the box, so the next case can take it with a new touch.
    food->CancelInteraction();
  }
}

}  // namespace
