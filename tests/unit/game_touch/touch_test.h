#pragma once
#include <gtest/gtest.h>
#include "engine/device/device.h"
#include "engine/physics/physics.h"
#include "engine/render/renderer.h"
#include "engine/scene/stage.h"
#include "engine/ui/register.h"
#include "engine/ui/ui_canvas.h"
#include "engine/ui/ui_image.h"
#include "game/frame/input/camera_movement.h"
#include "game/frame/input/collideable.h"
#include "game/frame/input/input_blocker.h"
#include "game/frame/input/input_manager.h"
#include "game/frame/input/touchable.h"
#include "game/rooms/room_base.h"

/// A room from x -18 to 14 on a screen of 1600 x 1000 pixels that shows 16 x 10 units: a unit is 100 pixels, and x 0 lies
/// in the middle.
class TouchTest : public testing::Test {
 protected:
  static void SetUpTestSuite() {
    static const bool once = (RegisterRendering(), RegisterInterface(), RegisterPhysics(), true);
    ASSERT_TRUE(once);
  }
  void SetUp() override {
    Stage::Reset();
    Touches::Reset();
    Pointers::Reset();
    SetScreen(1600, 1000);

    SceneObject* eye = Make("Camera", {0, 0, -10});
    camera = eye->Add<Camera>();
    room = Make("Room")->Add<RoomBase>();
    room->RoomWidthLeft = 18;
    room->RoomWidthRight = 14;
    room->leftWall = Make("Left", {-17, 2.1f, 5});
    room->rightWall = Make("Right", {13, 2.1f, 5});
    room->gameCamera = camera;
    mover = CreateWith<CameraMovement>(eye, [&](CameraMovement& it) { it.cameraToMove = camera; });
    router = Make("Input")->Add<InputManager>();
    router->gameCamera = camera;
    router->camMov = mover;
    Frame();
  }
  void TearDown() override { Stage::Reset(); }

  static SceneObject* Make(const char* name, Vec3 position = {}) {
    SceneObject* object = SceneObject::Create(name);
    object->SetPosition(position);
    return object;
  }
  /// A component whose values stand before it is created, as in a scene file.
  template <class T, class Fill> static T* CreateWith(SceneObject* object, Fill fill) {
    object->SetActive(false);
    T* component = object->Add<T>();
    fill(*component);
    object->SetActive(true);
    return component;
  }
  void SetScreen(int width, int height) {
    Device::SetScreen(width, height, 100);
    Renderer::BeginFrame(width, height);
  }
  static void Frame(int count = 1) { while (count--) Stage::RunFrame(1.0 / 60, false); }
  static void Wait(float seconds) { Frame(int(std::lround(seconds * 60))); }

  // Fingers, by where they are on the screen in units from its middle. Each call lasts one frame.
  static void Press(Vec2 at, int finger = 0) { Feed(at, finger, TouchPhase::Began); }
  static void Move(Vec2 at, int finger = 0) { Feed(at, finger, TouchPhase::Moved); }
  static void Lift(Vec2 at, int finger = 0) { Feed(at, finger, TouchPhase::Ended); }
  static void Feed(Vec2 at, int finger, TouchPhase phase) {
    Touches::Feed(finger, at * 100 + Vec2{800, 500}, phase);
    Frame();
  }

  Camera* camera = nullptr;
  RoomBase* room = nullptr;
  CameraMovement* mover = nullptr;
  InputManager* router = nullptr;
};

/// Counts what it gets.
class Thing : public Touchable {
 public:
  bool CameraMovementAllowed() const override { return movesCamera; }
  bool TransferTouch() const override { return transfers; }
  void OnTouch(const PelTouchPtr& touch) override {
    Touchable::OnTouch(touch);
    ++touches;
  }
  int touches = 0;
  bool movesCamera = false, transfers = false;

  BOOST_DESCRIBE_CLASS(Thing, (Touchable), (), (), ())

  /// With a shape of 2 x 2 units to be touched.
  static Thing* Create(Vec3 position) {
    SceneObject* object = SceneObject::Create("Thing");
    object->SetPosition(position);
    Thing* thing = object->Add<Thing>();
    object->Add<Collideable>()->touchable = thing;
    object->Add<Collider2D>()->size = {2, 2};
    return thing;
  }
};
