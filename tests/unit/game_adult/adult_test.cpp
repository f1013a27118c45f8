/*
 * Puts animals into a simulated room and checks how they walk, eat, grow, play and react to a
 * finger. The tests change states directly or feed touches, let simulated time pass with Run or
 * RunUntil, and then look at state, position and speed. Many of them look shortly before and
 * shortly after a moment, which pins a duration from both sides. Baskets and a small pod machine
 * built here stand for the places an animal can be dropped into. A press has to be followed by
 * simulated frames before its effect can be seen.
 */
#include "engine/scene/scene.h"
#include "game/creatures/adult/machine_toy.h"
#include "game/creatures/adult/release_target.h"
#include "game/creatures/talk/mind_bubble.h"
#include "game/frame/input/camera_movement.h"
#include "game/frame/input/collideable.h"
#include "game/frame/scenes/room.h"
#include "game/toys/toy_base.h"
#include "game/toys/toys/toy_ball.h"
#include "tests/unit/room_fixture.h"

using enum AnimalState;

class AdultTest : public RoomTest {
 protected:
  /// Takes in whatever is let go over it.
  ToyBase* AddBasket(float x, float y) {
    SceneObject* object = SceneObject::Create("Basket");
    ToyBase* basket = object->Add<ToyBase>();
    object->SetPosition({x, y, 0});
    object->Add<Collider2D>();
    object->Add<Collideable>()->touchable = basket;
    // The basket is its own snapping place, so an animal inside it can be expected at exactly the
    // basket's position.
    basket->toySnapPosition = object;
    basket->Init();
    return basket;
  }
  /// The finger takes it at its belly and goes to the place in half a second.
  void Carry(AnimalBehaviour* animal, const Vec3& to) {
    const Vec3 from = animal->Position() + Vec3(0, 0.5f, 0);
    Press(from);
    for (int i = 1; i <= 30; ++i) {
      Run(1 / 60.0f);
      Move(Lerp(from, to, i / 30.0f));
    }
    // The finger rests before the caller lifts it, so that the speed of the way here doesn't turn
    // into a throw. Lifting is left to the caller.
    Run(0.3f);
  }
  /// When something is held at the screen's edge.
  void LetRoomMoveAlong() {
    auto* movement = camera->Object()->Add<CameraMovement>();
    movement->cameraToMove = camera;
    input->camMov = movement;
  }
  void Feed(AnimalBehaviour* animal) {
    // No food is needed, as the state is set directly. The meal counts once the animal leaves
    // Eating by itself.
    animal->SetState(Eating);
    EXPECT_TRUE(RunUntil(10, [&] { return animal->State() != Eating; }));
  }
};

TEST_F(AdultTest, ShowsItsLoveOnlyAtItsFirstAppearance) {
  // With false as the fourth argument the fox begins in ShowAffection, while the dog below, added
  // with the default, begins in Waiting.
  AnimalBehaviour* animal = Add(AnimalTypes::OrangeFox, 0, 0, false);
  EXPECT_EQ(animal->State(), ShowAffection);
  // The appearance is noted at once and not after the show, so it counts even if the show is cut
  // short.
  EXPECT_TRUE(AnimalDataManager::Instance().GetAnimalData(AnimalTypes::OrangeFox)->HasAdultAppeared);
  // Still showing after 1.9 seconds and finished after 2.1: the show takes about 2 seconds.
  Run(1.9f);
  EXPECT_EQ(animal->State(), ShowAffection);
  Run(0.2f);
  EXPECT_EQ(animal->State(), Waiting);
  EXPECT_EQ(Add(AnimalTypes::GrapeDog, 3, 0)->State(), Waiting);
}

TEST_F(AdultTest, EndsItsMealWhereNobodySeesIt) {
  AnimalBehaviour* animal = Add(AnimalTypes::OrangeFox, 0, 0);
  animal->SetState(Eating);
  animal->skeletonAnimation->SetEnabled(false);              // as its animation stands still out of view
  // With the animation switched off, its end can't be what finishes the meal, so the state has to
  // change in another way.
  EXPECT_TRUE(RunUntil(10, [&] { return animal->State() == Walking; }));
}

TEST_F(AdultTest, WalksFarAndStaysOnTheFloor) {
  AnimalBehaviour* animal = Add(AnimalTypes::OrangeFox, 0, 0);
  float way = 0;
  Vec3 last = animal->Position();
  Run(60, [&] {
    // Adds up the way frame by frame, since the distance between start and end would be small for
    // an animal that walks to and fro.
    way += Distance(animal->Position(), last);
    last = animal->Position();
    // A failed ASSERT leaves only this lambda, so the remaining frames still run and may report
    // again.
    ASSERT_LT(std::abs(Height(animal)), 0.1f);
    ASSERT_LT(std::abs(last.x), 7);
  });
  EXPECT_GT(way, 30);
}

TEST_F(AdultTest, DoesntSlideToTheFrontOnALongWay) {
  // Removed at once, before the first frame, so that the walls can't shorten the long ways that
  // this test is about.
  for (BoxCollider* wall : FindComponents<BoxCollider>()) wall->Object()->DestroyNow();
  Room* room = SceneObject::Create("Room")->Add<Room>();
  Room::current = room;
  room->RoomWidthLeftWithoutExt = room->RoomWidthRightWithoutExt = 40;
  AnimalBehaviour* animal = Add(AnimalTypes::OrangeFox, 0, 0);
  int inFront = 0, frames = 0;
  Run(120, [&] {
    ++frames;
    if (animal->Position().z < -2.2f) ++inFront;
  });
  // At 60 frames a second the run has 7200 frames, of which fewer than 360 may be spent at the
  // front.
  EXPECT_LT(inFront, frames / 20);
}

TEST_F(AdultTest, HemmedInItStandsInsteadOfTurningToAndFro) {
  for (const Vec3& side : {Vec3(-1.2f, 0, 0), Vec3(1.2f, 0, 0), Vec3(0, 0, -1.2f), Vec3(0, 0, 1.2f)}) {
    SceneObject* block = AddSolid<BoxCollider>("Block", side);
    // The blocks stand 1.2 away and are 1 wide, which leaves the fox about 0.7 to each side.
    block->Find<BoxCollider>()->size = {1, 4, 1};
    block->layer = 1;
  }
  AnimalBehaviour* animal = Add(AnimalTypes::OrangeFox, 0, 0);
  int turns = 0;
  TrackEntry walk;
  Run(10, [&] {
    // Counts a turn when the walking animal has another track entry than in the frame before, as a
    // new entry means that a walk was begun anew.
    turns += animal->State() == Walking && animal->animList->TrackMovement->track != walk;
    walk = animal->animList->TrackMovement->track;
  });
  EXPECT_LT(turns, 15);
}

TEST_F(AdultTest, RunsAfterABallThatWasTouchedLately) {
  AnimalBehaviour* animal = Add(AnimalTypes::OrangeFox, 0, 0);
  ToyBall* ball = SceneObject::Create("Ball")->Add<ToyBall>();
  ball->SetPosition({3, 0, 0});
  animal->SetBallReference(ball);
  ball->interestTimer = 60;
  ASSERT_TRUE(RunUntil(8, [&] { return Distance(animal->Position(), ball->Position()) < 0.7f; }));
  // The fox is now near x = 3, at least 2.3 from the ball's new place. The second wait can't
  // succeed before it has turned round and run back.
  ball->SetPosition({0, 0, 0});
  EXPECT_TRUE(RunUntil(8, [&] { return Distance(animal->Position(), ball->Position()) < 0.7f; }));
  ball->interestTimer = 0;
  Run(0.1f);
  EXPECT_FALSE(animal->interestedInBall);
}

TEST_F(AdultTest, HungerIsShownOnceItIsFree) {
  AnimalBehaviour* animal = Add(AnimalTypes::OrangeFox, 0, 0);
  ToyBase* basket = AddBasket(0, 3);
  // Longer than it takes to get hungry, so that hunger comes up while the fox is still inside.
  basket->timeInToy = 200;
  ASSERT_TRUE(basket->EquipToy(animal, false));
  Run(190);
  EXPECT_EQ(animal->State(), InToy);
  EXPECT_FALSE(animal->mindBubble->IsShowing());
  ASSERT_TRUE(RunUntil(20, [&] { return animal->State() != InToy; }));
  // A single frame after leaving the toy is enough, which shows that the hunger was kept and
  // didn't start counting anew.
  Run(1 / 60.0f);
  EXPECT_EQ(animal->State(), WaitingForFood);
  EXPECT_TRUE(animal->mindBubble->IsShowing());
  Run(9.9f);
  EXPECT_EQ(animal->State(), WaitingForFood);
  // Together with the line before, this is 14.1 seconds after the wait began. It therefore gives
  // up somewhere between 9.9 and 14.1 seconds.
  Run(4.2f);
  EXPECT_NE(animal->State(), WaitingForFood);
}

TEST_F(AdultTest, EveryThirdMealComesOutAgain) {
  AnimalBehaviour* animal = Add(AnimalTypes::OrangeFox, 0, 0);
  for (int meal = 1; meal <= 6; ++meal) {
    Feed(animal);
    // Meals 3 and 6 leave no remainder and lead to Pooping, the others to Walking. Going up to 6
    // shows that the count starts again.
    EXPECT_EQ(animal->State(), meal % 3 ? Walking : Pooping) << meal;
    const Vec3 place = animal->Position();
    Run(1.9f);
    // It has to stay on the spot for these 1.9 seconds after a third meal, and to have moved after
    // the others.
    EXPECT_EQ(animal->Position() == place, meal % 3 == 0);
    EXPECT_FALSE(RunUntil(40, [&] { return animal->State() == WaitingForFood; })) << "it was just fed";
  }
}

TEST_F(AdultTest, ToyKeepsWhatItTookFromItsThirdMeal) {
  AnimalBehaviour* animal = Add(AnimalTypes::OrangeFox, 0, 0);
  Feed(animal);
  Feed(animal);
  // The third meal is only begun here; the toy interrupts it. It has to count all the same, so
  // Pooping follows on leaving the toy.
  animal->SetState(Eating);
  ToyBase* basket = AddBasket(0, 3);
  // A bubble can keep an animal from being taken, as LandsInTheToyUnderTheFinger shows, so it is
  // put away first.
  animal->mindBubble->Hide();
  ASSERT_TRUE(basket->EquipToy(animal, false));
  EXPECT_EQ(animal->State(), InToy);
  ASSERT_TRUE(RunUntil(20, [&] { return animal->State() != InToy; }));
  EXPECT_EQ(animal->State(), Pooping);
}

TEST_F(AdultTest, ThreeMealsAndATapMakeABabyGrow) {
  AnimalBehaviour* animal = Add(AnimalTypes::OrangeFox, 0, 0, true, AnimalLifeTypes::Baby);
  EXPECT_FLOAT_EQ(animal->Object()->LocalScale().x, 0.8f);
  for (int meal = 0; meal < 3; ++meal) Feed(animal);
  ASSERT_TRUE(animal->mindBubble->IsShowing() && animal->mindBubble->CanGrowUp());
  // On an animal that can grow up, a short press answers the bubble and may not begin a drag,
  // although it hits the same spot that other tests use for picking up.
  Press(animal->Position() + Vec3(0, 0.5f, 0));
  Run(0.1f);
  Lift(animal->Position());
  EXPECT_NE(animal->State(), Dragging);
  EXPECT_FALSE(animal->mindBubble->IsShowing());
  Run(2.1f);
  EXPECT_EQ(animal->LifeType(), AnimalLifeTypes::Adult);
  EXPECT_FLOAT_EQ(animal->Object()->LocalScale().x, 1);
  // The new age has to reach the stored data as well as the animal on the stage.
  EXPECT_EQ(AnimalDataManager::Instance().GetAnimalLifeType(AnimalTypes::OrangeFox), AnimalLifeTypes::Adult);
  EXPECT_EQ(SavedData::GetInt("GamesUnlocked"), 1);
}

TEST_F(AdultTest, FollowsTheFingerAtOnceAndFallsWhereItIsLetGo) {
  AnimalBehaviour* animal = Add(AnimalTypes::OrangeFox, -3, 0);
  Run(0.2f);
  Press(animal->Position() + Vec3(0, 0.5f, 0));
  Run(1 / 60.0f);
  EXPECT_EQ(animal->State(), Dragging);
  EXPECT_TRUE(input->IsDraggingAnimal());
  Move({2, 3, 0});
  Run(0.3f);
  // It hangs half a unit below the finger, hence 2.5 for a finger at 3.
  EXPECT_LT(Distance(animal->Position(), {2, 2.5f, 0}), 0.1f);
  // After resting there is no speed left to throw it with, so it has to come down within 0.05 of x
  // = 2.
  Run(2);                                            // held quite still
  Lift({2, 3, 0});
  Run(2 / 60.0f);
  EXPECT_FALSE(input->IsDraggingAnimal());
  EXPECT_EQ(animal->State(), GetBackUp);
  ASSERT_TRUE(RunUntil(2, [&] { return animal->State() != GetBackUp; }));
  EXPECT_LT(std::abs(animal->Position().x - 2), 0.05f);
  EXPECT_LT(std::abs(Height(animal)), 0.2f);
}

TEST_F(AdultTest, TheRoomMovesAlongWhenItIsHeldAtTheEdge) {
  for (BoxCollider* wall : FindComponents<BoxCollider>()) wall->Object()->DestroyNow();
  AnimalBehaviour* animal = Add(AnimalTypes::OrangeFox, 0, 0);
  LetRoomMoveAlong();
  Run(0.2f);
  Press(animal->Position() + Vec3(0, 0.5f, 0));
  // The speeds fit 16 * (1 - d / 128) for a distance d from the edge: 0 at 128 pixels, 8 at 64 and
  // 16 at the edge itself. The pixel at 1216 mirrors the one at 64 and moves the room to the left.
  for (auto [pixelsFromRight, speed] : {std::pair{640, 0}, {128, 0}, {64, 8}, {1216, -8}, {0, 16}}) {
    // Fed in pixels, because the distance from the screen's edge is what counts here.
    Touches::Feed(0, {float(WIDTH - pixelsFromRight), HEIGHT / 2}, TouchPhase::Moved);
    Run(0.1f);
    const float before = camera->Position().x;
    Run(0.5f);
    EXPECT_NEAR(camera->Position().x - before, float(speed) * 0.5f, 0.01f) << pixelsFromRight;
  }
  input->CamMovement()->SetAllowMovement(false);     // somebody sits in the kitchen
  const float kitchen = camera->Position().x;
  Run(0.5f);
  EXPECT_EQ(camera->Position().x, kitchen);
  input->CamMovement()->SetAllowMovement(true);
  // At 16 units a second, 0.3 seconds can shift the view by 4.8 units in a single step. That jump
  // may not be taken for the finger's own speed when it lifts two steps later.
  Stage::RunFrame(0.3, false);                       // a slow phone stalls just before
  Run(1 / 60.0f);
  Touches::Feed(0, {float(WIDTH), HEIGHT / 2}, TouchPhase::Ended);
  Run(2 / 60.0f);
  EXPECT_LT(std::abs(animal->rb->Velocity().x), 1) << "it isn't thrown out of view";
}

TEST_F(AdultTest, ItCanBeTossedUpWhereTheRoomMovesAlong) {
  for (BoxCollider* wall : FindComponents<BoxCollider>()) wall->Object()->DestroyNow();
  AnimalBehaviour* animal = Add(AnimalTypes::OrangeFox, 0, 0);
  LetRoomMoveAlong();
  Run(0.2f);
  Press(animal->Position() + Vec3(0, 0.5f, 0));
  Run(0.1f);
  Vec2 finger(WIDTH, HEIGHT / 2);
  Touches::Feed(0, finger, TouchPhase::Moved);
  Run(0.5f);
  for (int i = 0; i < 5; ++i) {
    // Only the height changes, so any sideways speed after the lift could come from nothing but
    // the moving room.
    Touches::Feed(0, finger += Vec2(0, 50), TouchPhase::Moved);
    Run(1 / 60.0f);
  }
  Touches::Feed(0, finger, TouchPhase::Ended);
  Run(2 / 60.0f);
  EXPECT_GT(animal->rb->Velocity().y, 6);
  EXPECT_LT(std::abs(animal->rb->Velocity().x), 1) << "the room's speed isn't its own";
}

TEST_F(AdultTest, ThrowIsLimitedAndKeepsItsDirection) {
  AnimalBehaviour* animal = Add(AnimalTypes::OrangeFox, -6, 0);
  Vec3 finger = animal->Position() + Vec3(0, 0.5f, 0);
  Press(finger);
  for (int i = 0; i < 10; ++i) {
    Run(1 / 60.0f);
    // These steps are 36 and 18 units a second, about 40 in all. The throw has to be cut to 12
    // while its slope of 0.5 stays, so both parts must be scaled alike.
    Move(finger = finger + Vec3(0.6f, 0.3f, 0));
  }
  Lift(finger);
  Run(2 / 60.0f);
  const Vec3 velocity = animal->rb->Velocity();
  EXPECT_NEAR(velocity.Length(), 12, 0.3f);
  EXPECT_NEAR(velocity.y / velocity.x, 0.5f, 0.1f);
  EXPECT_TRUE(RunUntil(4, [&] { return animal->State() == Walking; }));
}

TEST_F(AdultTest, FliesOnThoughTheFingerRestsForAFrameBeforeItLifts) {
  AnimalBehaviour* animal = Add(AnimalTypes::OrangeFox, -4, 0);
  Vec3 finger = animal->Position() + Vec3(0, 2, 0);
  Carry(animal, finger);
  for (int i = 0; i < 10; ++i) {
    Move(finger = finger + Vec3(0.12f, 0, 0));         // 7.2 units a second
    Run(1 / 60.0f);
  }
  // The frame of rest. A speed taken from the last frame alone would be 0 here, yet three quarters
  // of the 7.2 have to remain.
  Run(1 / 60.0f);
  Lift(finger);
  Run(2 / 60.0f);
  EXPECT_GT(animal->rb->Velocity().x, 5.4f);
}

TEST_F(AdultTest, ATapOnItsEarDoesntThrowIt) {
  LetRoomMoveAlong();
  for (float view : {0.0f, -8.5f}) {                 // the second time it stands where the room moves along
    camera->SetPosition({view, 0, -10});
    AnimalBehaviour* animal = Add(AnimalTypes::OrangeFox, 0, 0);
    Run(0.2f);
    // Well above the belly that other tests press. However the grip shifts the animal towards the
    // finger, that shift may not become a throw.
    const Vec3 ear = animal->Position() + Vec3(0.3f, 1.7f, 0);
    // Press takes places as seen by a camera at the origin, so the camera's own x is subtracted.
    // With the view at -8.5 the ear appears at 8.8, close to the right edge.
    Press(ear - Vec3(view, 0, 0));
    Run(2 / 60.0f);
    EXPECT_EQ(animal->State(), Dragging);
    Lift(ear - Vec3(view, 0, 0));
    Run(2 / 60.0f);
    EXPECT_LT(animal->rb->Velocity().Length(), 4) << view;
    animal->Object()->Destroy();
    Run(0.1f);
  }
}

TEST_F(AdultTest, LandsInTheToyUnderTheFinger) {
  AnimalBehaviour* animal = Add(AnimalTypes::OrangeFox, -3, 0);
  ToyBase* basket = AddBasket(2, 2);
  Run(0.2f);

  Carry(animal, {2, 2, 0});
  // The first of three releases over the same basket. Only the third, with no bubble showing and
  // the game in focus, may end inside.
  animal->mindBubble->ShowRandomEmoji(1);            // busy with its thoughts
  Lift({2, 2, 0});
  Run(0.1f);
  EXPECT_EQ(animal->State(), GetBackUp);
  Run(3);

  Carry(animal, {2, 2, 0});
  // Losing the focus lets go of the animal although the finger is still down, and such a release
  // may not put it into the toy.
  Stage::Focus(false);                               // the game is put aside
  Run(0.1f);
  EXPECT_EQ(animal->State(), GetBackUp);
  Stage::Focus(true);
  Lift({2, 2, 0});
  Run(3);

  Carry(animal, {2, 2, 0});
  Lift({2, 2, 0});
  Run(0.1f);
  EXPECT_EQ(animal->State(), InToy);
  EXPECT_EQ(animal->toy.Get(), basket);
  Run(2);
  EXPECT_LT(Distance(animal->Position(), basket->Position()), 0.01f);
  EXPECT_TRUE(RunUntil(8, [&] { return animal->State() == Walking; }));

  const Rect shape = basket->FindInChildren<Collider2D>()->Bounds();
  // The toy also takes what is let go a little beside its shape: 0.4 from the edge is near enough,
  // 0.8 is not.
  for (const auto& [beside, isMeant] : {std::pair{0.4f, true}, {0.8f, false}}) {
    const Vec3 there(shape.Right() + beside, shape.Center().y, 0);
    Carry(animal, there);
    Lift(there);
    Run(0.1f);
    EXPECT_EQ(animal->State() == InToy, isMeant) << beside;
    EXPECT_TRUE(RunUntil(10, [&] { return animal->State() == Walking; }));
  }
}

/// Takes what is let go over its only pod.
class PodMachine : public MachineToy, public ReleaseTarget {
 public:
  // While the machine works, the animal in its pod reports that it can't be teleported, and a
  // press doesn't get it out.
  bool AnimalCanBeTeleportedOut() const override { return !isWorking; }
  void TryForceRemove(AnimalBehaviour* animal) override { animal->RemovedFromPod(); }
  // Takes whoever is handed over without asking for its age. That the baby in the test below is
  // refused is thus decided outside this class.
  void AnimalReleased(AnimalBehaviour* animal, SceneObject* place) override {
    animal->PutInsidePod({place->Find<Collider2D>(), place, this, animal});
  }
  bool isWorking = false;
  BOOST_DESCRIBE_CLASS(PodMachine, (MachineToy), (), (), ())
};

TEST_F(AdultTest, MachineTakesOnlyAdultsAndKeepsThemWhileItWorks) {
  PodMachine* machine = SceneObject::Create("Machine")->Add<PodMachine>();
  SceneObject* pod = SceneObject::Create("pod_snap", machine->Object());
  // The tag and the collider mark the child as a pod; the machine's own object has neither.
  pod->tag = "MachinePod";
  pod->SetPosition({2, 2, 0});
  pod->Add<Collider2D>();

  AnimalBehaviour* baby = Add(AnimalTypes::GrapeDog, -5, 0, true, AnimalLifeTypes::Baby);
  Carry(baby, {2, 2, 0});
  Lift({2, 2, 0});
  Run(0.1f);
  EXPECT_EQ(baby->State(), GetBackUp);
  baby->Object()->DestroyNow();

  AnimalBehaviour* adult = Add(AnimalTypes::OrangeFox, -3, 0);
  // Outside a pod there is nothing to remove it from, so the answer is false.
  EXPECT_FALSE(adult->TryForceRemove());
  Carry(adult, {2, 2, 0});
  Lift({2, 2, 0});
  Run(1);
  ASSERT_EQ(adult->State(), InPod);
  EXPECT_LT(Distance(adult->Position(), {2, 2, 0}), 0.01f);

  machine->isWorking = true;
  EXPECT_FALSE(adult->CanBeTeleported());
  // Presses the animal in the pod while the machine works: it has to stay InPod instead of
  // starting a drag.
  Press({2, 2.5f, 0});
  Run(0.1f);
  Lift({2, 2.5f, 0});
  Run(0.1f);
  EXPECT_EQ(adult->State(), InPod);
  machine->isWorking = false;
  EXPECT_TRUE(adult->TryForceRemove());
  Run(2);
  EXPECT_LT(std::abs(Height(adult)), 0.1f);

  // Once the player has taken it out, it is free, whatever the machine does with others.
  adult->PutInsidePod({pod->Find<Collider2D>(), pod, machine, adult});
  Run(0.1f);
  Carry(adult, {-2, 2, 0});
  Lift({-2, 2, 0});
  machine->isWorking = true;
  Run(2);
  // The machine is working again, but the animal was carried out before and may no longer ask it.
  // A leftover link to the pod would make this false.
  EXPECT_TRUE(adult->CanBeTeleported());
  Carry(adult, {-3, 2, 0});
  EXPECT_EQ(adult->State(), Dragging);
}

TEST_F(AdultTest, ComesBackWhenItFellOutOfTheRoom) {
  AnimalBehaviour* animal = Add(AnimalTypes::OrangeFox, 0, 0);
  animal->SetState(Walking);
  animal->SetPosition({3, -101, 0});
  // With this speed kept, it would fall another 4 units in the 0.1 seconds below. Being near the
  // middle then means that its speed was taken away along with its old position.
  animal->rb->SetVelocity({0, -40, 0});
  Run(0.1f);
  EXPECT_LT(Distance(animal->Position(), {0, 0.364f, 1}), 0.3f);
  Run(5);
  EXPECT_LT(std::abs(Height(animal)), 0.1f);
}

TEST_F(AdultTest, StopsForFoodOnlyBrieflyAfterItWasHungry) {
  AnimalBehaviour* animal = Add(AnimalTypes::OrangeFox, 0, 0);
  animal->SetHungryState();
  Run(7.9f);
  EXPECT_EQ(animal->State(), Hungry);
  // Hungry at 7.9 seconds and Walking at 8.1: the state lasts about 8 seconds.
  Run(0.2f);
  ASSERT_EQ(animal->State(), Walking);
  // Its time of hunger is over, so a stop for food lasts no longer than until the next frame,
  // though it could still eat.
  animal->SetState(StopForFood);
  EXPECT_TRUE(animal->CanEat());
  Run(1 / 60.0f);
  EXPECT_EQ(animal->State(), Walking);
}

TEST_F(AdultTest, NobodyIsLeftHangingAfterWildPlay) {
  std::vector<AnimalBehaviour*> all;
  // Eight animals in a row, from x = -6 to 5.9, with rows 1.5 apart. The whole-number division i /
  // 8 picks the row, and types count from 1.
  for (int i = 0; i < ANIMAL_TYPE_COUNT; ++i) all.push_back(Add(AnimalTypes(i + 1), -6.0f + float(i % 8) * 1.7f, -2.0f + float(i / 8) * 1.5f));
  std::vector<int> framesAstray(all.size());
  Vec3 finger, aim;
  int framesHeld = 0;
  Run(180, [&] {
    // framesHeld steers the finger: at 0 it is up and presses with a chance of 3 in 100 a frame,
    // above 1 it moves and counts down, and at 1 it lifts.
    if (framesHeld == 0 && Random::Chance(0.03f)) {
      finger = Random::Pick(all)->Position() + Vec3(0, 0.5f, 0);
      Press(finger);
      framesHeld = Random::Range(5, 120);
    } else if (framesHeld == 1) {
      Lift(finger);
      framesHeld = 0;
    } else if (framesHeld > 1) {
      // Picks a new goal every 20 frames. The finger covers a random part of the way in each
      // frame, which mixes jerks with near standstill.
      if (framesHeld % 20 == 0) aim = {Random::Range(-8.5f, 8.5f), Random::Range(-4.9f, 4.9f), 0};
      Move(finger = Lerp(finger, aim, Random::Range(0.0f, 0.4f)));
      --framesHeld;
    }
    for (size_t i = 0; i < all.size(); ++i) {
      const Vec3 at = all[i]->Position();
      const bool mayFly = all[i]->State() == Dragging || all[i]->State() == GetBackUp;
      const bool isInRoom = std::abs(at.x) < 9.1f && at.z > -5.3f && at.z < 3.3f && Height(all[i]) > -0.4f;
      // Counts frames in a row. One good frame sets it back to 0, so a short slip outside or a
      // brief hop is allowed, but 30 frames, half a second, are not.
      framesAstray[i] = isInRoom && (mayFly || Height(all[i]) < 0.5f) ? 0 : framesAstray[i] + 1;
      ASSERT_LT(framesAstray[i], 30) << EnumName(all[i]->State()) << " at " << at.x << " " << at.y << " " << at.z;
    }
  });
  // Lets go of an animal that may still be held when the time runs out, as it would otherwise hang
  // in the air at the last check.
  Lift(finger);
  Run(5);
  for (const AnimalBehaviour* animal : all) EXPECT_LT(std::abs(Height(animal)), 0.3f) << EnumName(animal->State());
}
