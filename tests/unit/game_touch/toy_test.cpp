/*
 * Takes creatures through a stay in a toy, from Empty over Equipping, Equipped and Removing back
 * to Empty. They come in through OnZoneEnter when they walk, or through EquipToy directly, and the
 * tests time the states with Until, which runs the frames itself. The fixture adds a swing with a
 * separate seat object to the TouchTest room. Saved data and the animal manager are shared between
 * tests, so SetUp clears both before the toy is made.
 */
#include "engine/skeleton/skeleton_renderer.h"
#include "game/frame/input/hover_feedback.h"
#include "game/frame/util/cool_down_timer.h"
#include "game/toys/toy_base.h"
#include "sdk/save/saved_data.h"
#include "tests/unit/creature.h"
#include "tests/unit/engine_data/temporary_folder.h"
#include "tests/unit/game_touch/touch_test.h"
#include "tests/unit/quiet_log.h"

namespace {

// Adds nothing to ToyBase, so the tests see the behaviour of the base alone.
class Swing : public ToyBase {
 public:
  BOOST_DESCRIBE_CLASS(Swing, (ToyBase), (), (), ())
};

/// A toy at x 4 with its seat one unit above the floor, and creatures.
class ToyTest : public TouchTest {
 protected:
  static void SetUpTestSuite() {
    // This static function hides the one in the base, which therefore has to be called by name.
    TouchTest::SetUpTestSuite();
    Files::SetContentFolder("content");
    RegisterSkeletons();
  }
  void SetUp() override {
    TouchTest::SetUp();
    SavedData::Init();
    SavedData::Clear();
    AnimalDataManager::Reset();
    SceneObject* object = Make("Swing", {4, 0, 0});
    toy = object->Add<Swing>();
    toy->toySnapPosition = Make("Seat", {4, 1, 0});
    toy->toySnapPosition->SetAngle(20);
    toy->smoothTime = 0.1f;
    toy->collideable = object->Add<Collideable>();
    toy->collideable->touchable = toy;
    toy->hoverFeedback = object->Add<HoverFeedback>();
    shape = object->Add<Collider2D>();
    // Comes last, when the seat, the collideable and the hover feedback are in place.
    toy->Init();
  }

  /// Seconds until the toy is in that state, or -1.
  float Until(ToyState state) {
    // The state is looked at before a frame is run, so a state already reached gives 0. The limit
    // is 1200 frames, 20 s, and -1 then fails the caller's comparison.
    for (int frame = 0; frame < 1200; ++frame) {
      if (toy->state == state) return float(frame) / 60;
      Frame();
    }
    return -1;
  }

  QuietLog quiet;                          // the pictures of creatures need no baking here
  TemporaryFolder folder;
  Swing* toy = nullptr;
  Collider2D* shape = nullptr;
};

TEST_F(ToyTest, CreatureThatWalksInSquatsJumpsStaysAndReturns) {
  AnimalBehaviour* cat = MakeCreature(AnimalTypes::StrawberryCat, {2, 1, 3});
  toy->OnZoneEnter(cat->sphereCollider.Get());
  ASSERT_EQ(toy->state, ToyState::Equipping);
  EXPECT_EQ(cat->State(), AnimalState::InToy);
  // A creature that walks in squats for 0.34 s and then jumps for 0.67 s; a dropped one, in the
  // next test, needs the jump alone.
  EXPECT_NEAR(Until(ToyState::Equipped), 0.34f + 0.67f, 0.07f);
  EXPECT_LT(Distance(cat->Position(), {4, 1, 0}), 1e-3f);
  EXPECT_NEAR(cat->Object()->Angle(), 20, 1);
  EXPECT_FALSE(shape->IsEnabled());
  EXPECT_FALSE(toy->hoverFeedback->CanHover);
  toy->toySnapPosition->SetPosition({5, 2, 0});
  toy->toySnapPosition->SetAngle(10);
  Frame(2);
  EXPECT_LT(Distance(cat->Position(), {5, 2, 0}), 1e-3f) << "its seat may move";
  EXPECT_NEAR(cat->Object()->Angle(), 10, 1e-3f);

  AnimalBehaviour* fox = MakeCreature(AnimalTypes::OrangeFox, {4, 0, 0});
  toy->OnZoneEnter(fox->sphereCollider.Get());
  // An occupied toy ignores the second creature and keeps its first.
  EXPECT_EQ(toy->animal, cat);

  EXPECT_NEAR(Until(ToyState::Removing), 5, 0.05f);
  EXPECT_NEAR(Until(ToyState::Empty), 0.34f + 0.67f, 0.09f);
  EXPECT_NEAR(cat->Position().x, 2, 0.1f);
  EXPECT_NEAR(cat->Position().z, 1.5f, 0.1f);              // creatures walk no further back
  // The height follows from the depth, 1.5 / 2.7475 = 0.546, the ratio by which shadows lie on the
  // floor.
  EXPECT_NEAR(cat->Position().y, 0.546f, 0.1f);
  EXPECT_EQ(cat->State(), AnimalState::Walking);
  EXPECT_FALSE(cat->toy);
  EXPECT_TRUE(shape->IsEnabled());

  EXPECT_FALSE(toy->EquipToy(cat, true));                  // not again so soon
  // With its cool-down cleared the creature is accepted again.
  cat->coolDownTimer->Reset();
  EXPECT_TRUE(toy->EquipToy(cat, false));
}

TEST_F(ToyTest, DroppedCreatureJumpsAtOnceAndLeavesByASwipe) {
  AnimalBehaviour* cat = MakeCreature(AnimalTypes::StrawberryCat, {4, 2, 0});
  cat->SetState(AnimalState::GetBackUp);
  ASSERT_TRUE(toy->EquipToy(cat, false));
  EXPECT_EQ(toy->equipType, EquipType::Force);
  EXPECT_NEAR(Until(ToyState::Equipped), 0.67f, 0.07f);

  toy->OnTouch(std::make_shared<PelTouch>(Vec2{}, camera));
  // A plain touch on the toy starts the count of idle time afresh.
  EXPECT_EQ(toy->inactivityTimer, 0);
  PelTouchPtr swipe = std::make_shared<PelTouch>(Vec2{}, camera);
  swipe->gesture = TouchGesture::Swipe;
  // The swipe is given to the creature, not to the toy, and still makes the toy let it go.
  cat->OnTouch(swipe);
  Frame();
  EXPECT_EQ(toy->state, ToyState::Removing);
  EXPECT_NEAR(Until(ToyState::Empty), 0.67f, 0.07f);
}

TEST_F(ToyTest, RefusesThrownAndBusyCreatures) {
  AnimalBehaviour* cat = MakeCreature(AnimalTypes::StrawberryCat, {4, 0, 0});
  for (AnimalState state : {AnimalState::Talking, AnimalState::InPod, AnimalState::ShowAffection, AnimalState::WaitingForFood}) {
    cat->SetState(state);
    toy->OnZoneEnter(cat->sphereCollider.Get());
    EXPECT_EQ(toy->state, ToyState::Empty) << int(state);
  }
  cat->SetState(AnimalState::Walking);
  // Walking is a state the toy accepts, so here the strong swipe alone is the reason for refusal.
  cat->interact_type = InteractionTypes::StrongSwipe;
  toy->OnZoneEnter(cat->sphereCollider.Get());
  EXPECT_EQ(toy->state, ToyState::Empty);
}

TEST_F(ToyTest, CarriedCreaturesAreLetGoTogether) {
  AnimalBehaviour* carried[] = {MakeCreature(AnimalTypes::StrawberryCat, {-3, 0, 0}), MakeCreature(AnimalTypes::OrangeFox, {-6, 0, 0})};
  int letGo = 0;
  router->onAnimalDragEnd.Add([&] { ++letGo; });
  auto pickUp = [&] {
    // The camera is at x 0, so room positions serve as finger positions; one unit up from the feet
    // hits the body.
    for (int finger : {0, 1}) Press(carried[finger]->Position().XY() + Vec2(0, 1), finger);
    EXPECT_EQ(router->DraggingAnimals().size(), 2u);
  };
  pickUp();
  Stage::Pause(true);
  Stage::Pause(false);
  EXPECT_FALSE(router->IsDraggingAnimal());
  // The event is raised once for each creature.
  EXPECT_EQ(letGo, 2);
  for (AnimalBehaviour* animal : carried) EXPECT_NE(animal->State(), AnimalState::Dragging);

  // Both fingers are still down from before the pause and have to lift, or the next Press wouldn't
  // be a new touch.
  for (int finger : {0, 1}) Lift({}, finger);
  pickUp();
  toy->dropOtherDraggingAnimalsOnEquip = true;
  ASSERT_TRUE(toy->EquipToy(MakeCreature(AnimalTypes::KiwiKoala, {4, 0, 0}), false));
  // EquipToy itself leaves the carried creatures in hand; they are let go in the frames after it.
  EXPECT_TRUE(router->IsDraggingAnimal());
  Frame(2);
  EXPECT_FALSE(router->IsDraggingAnimal());
}

TEST_F(ToyTest, IsFreeAgainWhenItsCreatureIsTakenAway) {
  AnimalBehaviour* cat = MakeCreature(AnimalTypes::StrawberryCat, {4, 0, 0});
  ASSERT_TRUE(toy->EquipToy(cat, false));
  Frame(5);
  // Five frames are far less than the 0.67 s of the jump, so the creature vanishes in mid-air, and
  // the toy has to notice by itself.
  cat->Object()->DestroyNow();
  Frame(2);
  EXPECT_EQ(toy->state, ToyState::Empty);
  EXPECT_TRUE(toy->hoverFeedback->CanHover);
}

}  // namespace
