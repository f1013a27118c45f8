/*
 * Runs small 3D scenes through Stage frames and checks where bodies end up and what their handlers
 * hear. Make, Ball and Floor build the objects, Run advances time by about one physics step a
 * frame, and Listener turns the callbacks into text and counters that the tests compare. Numbers
 * of callbacks therefore depend on the number of frames run. Physics is registered once for the
 * suite, while the Stage is reset after each test.
 */
#include <gtest/gtest.h>
#include "engine/physics/physics.h"
#include "engine/scene/clock.h"
#include "engine/scene/scene.h"
#include "engine/scene/stage.h"

namespace {

constexpr float SLOPE = 2.7475f;           // the floor of a room rises by one unit over so many in depth

/// Writes down what it hears.
class Listener : public Component, public ContactHandler {
 public:
  void ContactBegan(const Contact& contact) override { began.push_back(contact); Note("began", contact.other); }
  void ContactStays(const Contact&) override { ++stays; }
  void ContactEnded(Collider* other) override { Note("ended", other); }
  void TriggerEntered(Collider* other) override { Note("entered", other); }
  void TriggerStays(Collider*) override { ++triggerStays; }
  void TriggerExited(Collider* other) override { Note("exited", other); }
  void Note(const std::string& what, Collider* other) { heard += what + " " + other->Name() + ", "; }

  std::string heard;
  std::vector<Contact> began;
  int stays = 0, triggerStays = 0;
  BOOST_DESCRIBE_CLASS(Listener, (Component), (), (), ())
};

// Destroys the other object at once, from within the contact callback, so the physics code loses a
// collider while it is still reporting contacts.
class Mouth : public Component, public ContactHandler {
 public:
  void ContactBegan(const Contact& contact) override {
    if (contact.other->Name() == "Food") contact.other->Object()->DestroyNow();
  }
  BOOST_DESCRIBE_CLASS(Mouth, (Component), (), (), ())
};

class PhysicsTest : public testing::Test {
 protected:
  static void SetUpTestSuite() { RegisterPhysics(); }
  void TearDown() override { Stage::Reset(); }

  template <class T>
  T* Make(const char* name, Vec3 position, bool isTrigger = false) {
    SceneObject* object = SceneObject::Create(name);
    object->SetPosition(position);
    T* collider = object->Add<T>();
    collider->isTrigger = isTrigger;
    return collider;
  }
  Body* Ball(const char* name, Vec3 position, float radius = 0.5f) {
    SphereCollider* collider = Make<SphereCollider>(name, position);
    collider->radius = radius;
    return collider->Object()->Add<Body>();
  }
  PlaneCollider* Floor(float degrees = 0) {
    PlaneCollider* floor = Make<PlaneCollider>("Floor", {});
    floor->Object()->SetRotation(Quat::FromAxis({1, 0, 0}, degrees));
    return floor;
  }
  // A step lasts 0.02 seconds. The frame is a trace longer, so that rounding can't leave a frame
  // without its step; the surplus adds up to an extra step only after some 2000 frames. Adding 0.5
  // rounds the count: 0.1 seconds give 5 frames.
  static void Run(float seconds) {
    for (int i = 0; i < int(seconds * 50 + 0.5f); ++i) Stage::RunFrame(0.02001);
  }
};

}  // namespace

// A creature on the floor must get going from rest in every direction: its next walk begins whenever it is slower than 0.1.
TEST_F(PhysicsTest, AWalkingForceGetsGoingUphillAndDownhill) {
  // The arc tangent of 1 / 2.7475 is 20 degrees. The negative turn makes the floor rise towards
  // positive z, which matches the normal (0, SLOPE, -1) used below.
  PlaneCollider* floor = Floor(-std::atan(1 / SLOPE) * RAD_TO_DEG);
  floor->material.friction = 0;
  for (const Vec3& way : {Vec3(0, 0, 1), Vec3(0, 0, -1), Vec3(1, 0, 0)}) {
    Vec3 up = Vec3(0, SLOPE, -1).Normalized();
    Body* creature = Ball("Creature", up * 0.5f);
    creature->drag = 5;
    creature->FreezeRotation(true);
    Run(0.1f);
    // Without friction the creature slides while it settles, so it is stopped here to make the
    // push start from rest.
    creature->SetVelocity({});

    // Adding z / SLOPE to the height keeps the push parallel to the floor: its product with the
    // normal is zero, so it neither lifts the creature nor presses it down.
    Vec3 push = Vec3(way.x, way.z / SLOPE, way.z).Normalized() * 10;
    creature->AddForce(push);
    Run(0.02f);
    // For a mass of one, gravity pulls downhill with 9.81 * sin(20°) = 3.36. Uphill that leaves
    // 6.64 of the push, or about 0.13 after one step, less a little drag. Drag 5 later limits the
    // speed to about 1.3 uphill and 2.7 downhill, within the bounds checked after the loop.
    EXPECT_GT(creature->Velocity().Length(), 0.1f);
    for (int i = 0; i < 100; ++i) {
      creature->AddForce(push);
      Run(0.02f);
    }
    EXPECT_GT(creature->Velocity().Dot(push / 10), 1);
    EXPECT_LT(creature->Velocity().Length(), 4.5f);
    EXPECT_NEAR(creature->Position().Dot(up), 0.5f, 0.03f) << "it stays on the floor";
    creature->Object()->DestroyNow();
  }
}

TEST_F(PhysicsTest, ABallFallsBouncesAndRests) {
  Floor();
  Body* ball = Ball("Ball", {0, 3, 0});
  Listener* listener = ball->Object()->Add<Listener>();
  ball->Find<SphereCollider>()->material.bounce = 0.8f;
  Run(0.5f);
  EXPECT_NEAR(ball->Position().y, 3 - 9.81f * 0.25f / 2, 0.1f);
  // The centre falls 2.5 units before the ball touches, which takes 0.71 seconds and ends at a
  // speed of 7. At 0.8 seconds it is on its way up again: 7 * 0.8 = 5.6, less what gravity took
  // since, is about 4.8.
  Run(0.3f);
  EXPECT_GT(ball->Velocity().y, 4);
  ASSERT_EQ(listener->heard, "began Floor, ended Floor, ");
  EXPECT_NEAR(listener->began[0].RelativeSpeed(), std::sqrt(2 * 9.81f * 2.5f), 0.4f);
  EXPECT_NEAR(listener->began[0].normal.y, 1, 0.01f);
  Run(10);
  EXPECT_NEAR(ball->Position().y, 0.5f, 0.02f);
  const int before = listener->stays;
  Run(1);
  EXPECT_EQ(listener->stays, before + 50) << "also while nothing moves";
}

TEST_F(PhysicsTest, AWaitingCreatureIsBumpedByAWalkingOne) {
  Body* waiting = Ball("Waiting", {3, 0, 0});
  waiting->isKinematic = true;
  Listener* listener = waiting->Object()->Add<Listener>();
  Body* walking = Ball("Walking", {0, 0, 0});
  walking->useGravity = false;
  walking->SetVelocity({4, 0, 0});
  Run(1);
  // Just the first 15 characters are compared, so whatever is heard after the first contact
  // doesn't matter.
  EXPECT_EQ(listener->heard.substr(0, 15), "began Walking, ");
  // Seen from the listener, the relative velocity is that of the other body, and the normal points
  // from the other body towards its own.
  EXPECT_NEAR(listener->began[0].relativeVelocity.x, 4, 0.01f);
  EXPECT_GT(listener->began[0].normal.x, 0.99f);
  EXPECT_EQ(waiting->Position(), Vec3(3, 0, 0));

  // Set free and thrown in the same frame, it flies from where it was put.
  waiting->SetPosition({0, 10, 0});
  waiting->isKinematic = false;
  waiting->SetVelocity({0, 5, 0});
  Run(0.1f);
  // Half a unit up from the throw, less 0.05 for gravity, gives 10.45.
  EXPECT_NEAR(waiting->Position().y, 10.45f, 0.1f);
}

TEST_F(PhysicsTest, TriggersReportBodiesOfEveryKindAndForgetWhatIsGone) {
  SphereCollider* bed = Make<SphereCollider>("Bed", {0, 0, 0}, true);
  Listener* listener = bed->Object()->Add<Listener>();
  // This collider overlaps the bed but has no Body, so the bed must not report it.
  Make<SphereCollider>("Wall", {0.2f, 0, 0});
  Body* creature = Ball("Creature", {5, 0, 0});
  creature->isKinematic = true;
  Listener* other = creature->Object()->Add<Listener>();
  Run(0.1f);
  EXPECT_EQ(listener->heard, "");
  creature->SetPosition({0.5f, 0, 0});
  Run(0.1f);
  EXPECT_EQ(listener->heard, "entered Creature, ");
  EXPECT_EQ(other->heard, "entered Bed, ");
  // Five frames ran: the first one reports the entry, the other four a stay.
  EXPECT_EQ(listener->triggerStays, 4);
  creature->SetPosition({5, 0, 0});
  Run(0.1f);
  EXPECT_EQ(listener->heard, "entered Creature, exited Creature, ");

  creature->SetPosition({0.5f, 0, 0});
  Run(0.04f);
  listener->heard = "";
  creature->Object()->DestroyNow();
  Run(0.04f);
  // An exit is reported for a body that moves away, but not for one that was destroyed inside the
  // trigger.
  EXPECT_EQ(listener->heard, "");
}

TEST_F(PhysicsTest, AHandlerMayEndWhatTouchesIt) {
  Floor();
  std::vector<Ref<Body>> food;
  // The balls are 1 wide but 0.9 apart, so neighbours overlap from the start and several contacts
  // begin together. A Ref turns false once its body is destroyed, which is how the survivors are
  // counted.
  for (int i = 0; i < 5; ++i) food.push_back(Ball("Food", {i * 0.9f, 0.5f, 0}));
  for (const Ref<Body>& one : food) one->Object()->Add<Mouth>();
  Run(0.5f);
  EXPECT_LT(std::ranges::count_if(food, [](const Ref<Body>& one) { return bool(one); }), 4);
}

TEST_F(PhysicsTest, MovedThingsPushBodiesAndCodePutsThemAnywhere) {
  Floor();
  BoxCollider* wall = Make<BoxCollider>("Wall", {3, 0.5f, 0});
  Body* ball = Ball("Ball", {0, 0.5f, 0});
  Run(5);                                              // asleep
  for (int i = 0; i < 60; ++i) {
    // The wall has no Body and is simply put elsewhere each frame, yet it has to wake the ball and
    // push it. It stops at x = 0.05; less half its width and the ball's radius, that leaves the
    // ball at -0.95 or further.
    wall->SetPosition({3 - i * 0.05f, 0.5f, 0});
    Run(0.02f);
  }
  Run(0.5f);
  EXPECT_LT(ball->Position().x, -0.9f);

  ball->SetPosition({0, 5, 2});
  // The new position can be read at once, before a step has run.
  EXPECT_EQ(ball->Position(), Vec3(0, 5, 2));
  Run(0.02f);
  EXPECT_NEAR(ball->Position().y, 5, 0.05f);
  Run(0.1f);
  EXPECT_LT(ball->Position().y, 5);
}

TEST_F(PhysicsTest, FramesShowPosesBetweenSteps) {
  Body* ball = Ball("Ball", {});
  ball->useGravity = false;
  ball->SetVelocity({5, 0, 0});
  Stage::RunFrame(0.0201);
  Stage::RunFrame(0.0201);
  float last = ball->Position().x;
  for (int i = 0; i < 20; ++i) {                       // three frames to a step
    Stage::RunFrame(0.02 / 3);
    // At speed 5 a step moves the ball by 0.1. Without poses in between, two of three frames would
    // show no movement and the third all of it.
    EXPECT_NEAR(ball->Position().x - last, 0.1f / 3, 1e-3f);
    last = ball->Position().x;
  }
}

TEST_F(PhysicsTest, BodiesKeepTheirShapesTogether) {
  Floor();
  Body* body = SceneObject::Create("Dumbbell")->Add<Body>();
  body->SetPosition({0, 2, 0});
  Listener* listener = body->Object()->Add<Listener>();
  for (float x : {-1.0f, 1.0f}) {
    SceneObject* end = SceneObject::Create(x < 0 ? "Left" : "Right", body->Object());
    end->SetLocalPosition({x, 0, 0});
    end->Add<SphereCollider>()->radius = 0.25f;
  }
  Run(3);
  EXPECT_NEAR(body->Position().y, 0.25f, 0.03f);
  // The body has no collider of its own. Contacts of its children reach the listener on the
  // parent, one for each child that lands, and own tells which child it was.
  EXPECT_EQ(listener->heard, "began Floor, began Floor, ");
  EXPECT_EQ(listener->began[0].own->Name(), "Left");
  // Once it grows, it is lifted out of the floor.
  body->Object()->SetLocalScale(2);
  Run(3);
  // The doubled radius is 0.5, so the body was 0.25 deep in the floor when it grew.
  EXPECT_NEAR(body->Position().y, 0.5f, 0.05f);
}

TEST_F(PhysicsTest, IgnoredPairsPassThroughEachOther) {
  PlaneCollider* floor = Floor();
  Body* ball = Ball("Ball", {0, 0.5f, 0});
  Run(1);
  Physics::IgnorePair(ball->Find<Collider>(), floor);
  Run(0.5f);
  EXPECT_LT(ball->Position().y, 0);
  // The ball has sunk into the floor by now. It is put above it and stopped before the pair counts
  // again; the reversed arguments show that their order doesn't matter.
  ball->SetPosition({0, 1, 0});
  ball->SetVelocity({});
  Physics::IgnorePair(floor, ball->Find<Collider>(), false);
  Run(2);
  EXPECT_NEAR(ball->Position().y, 0.5f, 0.02f);
}

TEST_F(PhysicsTest, QuestionsGoByLayers) {
  Floor()->Object()->layer = 3;
  Make<BoxCollider>("Box", {0, 2, 0})->Object()->layer = 1;
  Make<SphereCollider>("Zone", {0, 4, 0}, true);
  EXPECT_TRUE(Physics::TouchesSphere({5, 0.48f, 0}, 0.5f, 1 << 3));
  EXPECT_FALSE(Physics::TouchesSphere({5, 0.52f, 0}, 0.5f, 1 << 3));
  EXPECT_FALSE(Physics::TouchesSphere({0, 2, 0}, 0.5f, 1 << 3));
  // The sphere spans heights 2 to 4: it meets the box, whose top is at 2.5, and the trigger around
  // 4, but not the floor. The last argument of the next call leaves triggers out.
  EXPECT_EQ(Physics::FindInSphere({0, 3, 0}, 1).size(), 2u);
  EXPECT_EQ(Physics::FindInSphere({0, 3, 0}, 1, Physics::ALL_LAYERS, false).size(), 1u);

  Physics::Hit hit = Physics::CastRay({0, 10, 0}, {0, -1, 0}, 20);
  ASSERT_TRUE(hit);
  EXPECT_EQ(hit.collider->Name(), "Box");
  // The ray passes through the trigger and stops at the box's top, 10 - 2.5 below its start.
  EXPECT_NEAR(hit.distance, 7.5f, 0.01f);
  EXPECT_NEAR(hit.normal.y, 1, 0.01f);
  EXPECT_EQ(Physics::CastRay({0, 10, 0}, {0, -1, 0}, 20, 1 << 3).collider->Name(), "Floor");
  EXPECT_FALSE(Physics::CastRay({0, 10, 0}, {0, 1, 0}, 20));
}
