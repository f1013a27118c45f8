/*
 * Builds the scene in which tests play the game frame by frame. The component classes are
 * registered once per process, while each test gets a new camera, floor, walls and input, cleared
 * saved data and the same random seed. Tests then add creatures, feed touches in world units and
 * call Run or RunUntil, which step the Stage by a sixtieth of a second. TearDown resets the stage
 * and the touches, so that neither reaches the next test.
 */
#pragma once
#include <gtest/gtest.h>
#include "engine/base/random.h"
#include "engine/device/touch.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "engine/render/renderer.h"
#include "engine/scene/animator.h"
#include "engine/scene/stage.h"
#include "engine/text/text_renderer.h"
#include "engine/ui/register.h"
#include "game/frame/input/input_manager.h"
#include "sdk/save/saved_data.h"
#include "tests/unit/creature.h"
#include "tests/unit/engine_data/temporary_folder.h"
#include "tests/unit/quiet_log.h"

/// An empty room: the sloping floor, two walls, a camera and fingers. A unit is 72 pixels; the middle of the screen is (0, 0).
class RoomTest : public testing::Test {
 protected:
  static void SetUpTestSuite() {
    static const bool once = [] {                    // the component classes
      Files::SetContentFolder("content");
      RegisterRendering();
      RegisterText();
      RegisterSkeletons();
      RegisterAnimators();
      RegisterPhysics();
      RegisterInterface();
      return true;
    }();
    ASSERT_TRUE(once);
  }

  void SetUp() override {
    Random::Seed(7);
    SavedData::Init();
    SavedData::Clear();
    LazySingles::ResetAll();
    Renderer::BeginFrame(WIDTH, HEIGHT);
    camera = SceneObject::Create("Camera")->Add<Camera>();
    camera->Object()->tag = "MainCamera";
    camera->SetPosition({0, 0, -10});
    SceneObject* floor = AddSolid<PlaneCollider>("Bottom", {});
    // atan(1 / 2.7475) is about 20 degrees: the floor rises by 1 for every 2.7475 of depth. Add
    // and Height use the same number, so the three must change together.
    floor->SetRotation(Quat::FromAxis({1, 0, 0}, -std::atan(1 / 2.7475f) * RAD_TO_DEG));
    // Each wall is 2 wide around x = -10 or 10, so its inner face lies at 9, just beyond the edge
    // of the picture at 640 / 72 = 8.9.
    for (float x : {-10.0f, 10.0f}) {
      SceneObject* wall = AddSolid<BoxCollider>("Bounds", {x, 0, 0});
      wall->Find<BoxCollider>()->size = {2, 60, 60};
      wall->layer = 1;                               // no ground
    }
    input = SceneObject::Create("Input")->Add<InputManager>();
    input->gameCamera = camera;
  }
  void TearDown() override {
    Stage::Reset();
    Touches::Reset();
  }

  template <class Shape>
  SceneObject* AddSolid(const char* tag, const Vec3& position) {
    SceneObject* object = SceneObject::Create(tag);
    object->tag = tag;
    object->SetPosition(position);
    object->Add<Shape>()->material.friction = 0;
    return object;
  }

  AnimalBehaviour* Add(AnimalTypes type, float x, float z, bool hasAppeared = true, AnimalLifeTypes lifeType = AnimalLifeTypes::Adult) {
    return MakeCreature(type, {x, z / 2.7475f, z}, lifeType, hasAppeared);
  }

  void Run(float seconds, const std::function<void()>& eachFrame = {}) {
    // Rounded, since a product that falls just short of a whole number would otherwise lose a
    // frame.
    for (int frame = int(std::round(seconds * 60)); frame > 0; --frame) {
      Stage::RunFrame(1 / 60.0, false);
      if (eachFrame) eachFrame();
    }
  }
  /// Runs until it holds; false when it doesn't within that time.
  bool RunUntil(float seconds, const std::function<bool()>& condition) {
    // The condition is asked before each frame, so one that holds already costs no time, and once
    // more after the last.
    for (int frame = int(seconds * 60); frame > 0 && !condition(); --frame) Stage::RunFrame(1 / 60.0, false);
    return condition();
  }

  // The world point (1, 1) becomes the pixel (712, 432).
  static Vec2 Pixels(const Vec3& world) { return {WIDTH / 2 + world.x * 72, HEIGHT / 2 + world.y * 72}; }
  void Press(const Vec3& world) { Touches::Feed(0, Pixels(world), TouchPhase::Began); }
  void Move(const Vec3& world) { Touches::Feed(0, Pixels(world), TouchPhase::Moved); }
  void Lift(const Vec3& world) { Touches::Feed(0, Pixels(world), TouchPhase::Ended); }
  static float Height(const AnimalBehaviour* animal) { return animal->Position().y - animal->Position().z / 2.7475f; }      // over the floor

  static constexpr int WIDTH = 1280, HEIGHT = 720;
  QuietLog quiet;                                    // the pictures aren't baked here
  TemporaryFolder folder;
  Camera* camera = nullptr;
  InputManager* input = nullptr;
};
