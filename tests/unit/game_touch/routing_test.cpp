/*
 * Follows fingers through the InputManager to whoever gets them: the interface first, then the
 * nearest touchable, and the camera when the floor is free. RoutingTest looks at who receives a
 * finger and at the record they share, CameraTest at how CameraMovement drags, glides, zooms and
 * keeps within the room. Fingers are given in units from the middle of the screen, not of the
 * room, so once the camera has moved the same Press lands elsewhere in the room. Press, Move and
 * Lift run a frame each, so their effects can be read straight after.
 */
#include "game/frame/input/aspect_ratio.h"
#include "tests/unit/game_touch/touch_test.h"

namespace {

// Stands in for a window that blocks input; a test opens and closes it by the flag.
class Popup : public InputBlocker {
 public:
  bool IsBlocking() const override { return isOpen; }
  bool isOpen = false;
  BOOST_DESCRIBE_CLASS(Popup, (InputBlocker), (), (), ())
};

class RoutingTest : public TouchTest {};

TEST_F(RoutingTest, FrontmostTouchableGetsTheFingerAndMayPassItOn) {
  Thing* front = Thing::Create({0, 0, 1});
  Thing* behind = Thing::Create({0.5f, 0, 2});
  Thing* last = Thing::Create({0, 0.5f, 3});
  Make("Decoration", {0, 0, 0})->Add<Collider2D>();          // has nobody to answer for it

  Press({0.2f, 0.2f});
  Lift({0.2f, 0.2f});
  EXPECT_EQ(front->touches, 1);
  EXPECT_EQ(behind->touches, 0);

  // The finger is passed on one step at a time: the front one hands it to the one behind, which
  // keeps it, so the last gets nothing although it lies under the finger too.
  front->transfers = true;
  Press({0.2f, 0.2f});
  EXPECT_EQ(front->touches, 2);
  EXPECT_EQ(behind->touches, 1);
  EXPECT_EQ(last->touches, 0);
  EXPECT_EQ(front->activeTouch, behind->activeTouch);
}

TEST_F(RoutingTest, ReceiverSeesItsFingerUntilItLifts) {
  Thing* thing = Thing::Create({});
  Press({0.5f, 0});
  // Holding the shared pointer keeps the record readable after the finger has lifted.
  const PelTouchPtr touch = thing->activeTouch;
  ASSERT_TRUE(touch);
  EXPECT_TRUE(touch->active);
  EXPECT_NEAR(touch->startPos.x, 0.5f, 1e-3f);
  Move({3, 1});
  EXPECT_NEAR(touch->pos.x, 3, 1e-3f);
  EXPECT_EQ(touch->touch.phase, TouchPhase::Moved);
  Lift({3, 1});
  EXPECT_EQ(touch->touch.phase, TouchPhase::Ended);
  EXPECT_FALSE(touch->active);
  Press({0.5f, 0});                                          // the next finger has a record of its own
  EXPECT_NE(thing->activeTouch, touch);
  EXPECT_EQ(touch->touch.phase, TouchPhase::Ended);
}

TEST_F(RoutingTest, SwipeIsJudgedOnceSoonAfterLanding) {
  Thing* thing = Thing::Create({});
  // Press and four moves bring the finger to its first place within five frames, then one more
  // takes it further. 30 pixels by then make a swipe; 10 pixels don't, and the leap to 3 units
  // comes too late to change the verdict.
  auto gestureAfter = [&](Vec2 soon, Vec2 later) {
    Press({});
    for (int i = 0; i < 4; ++i) Move(soon);
    Move(later);
    const TouchGesture gesture = thing->activeTouch->gesture;
    Lift(later);
    return gesture;
  };
  EXPECT_EQ(gestureAfter({0.3f, 0}, {0.3f, 0}), TouchGesture::Swipe);
  EXPECT_EQ(gestureAfter({0.1f, 0}, {3, 0}), TouchGesture::None);
}

TEST_F(RoutingTest, InterfaceKeepsTheFingerFromTheRoom) {
  SceneObject* canvas = Make("Canvas");
  canvas->Add<UiCanvas>();
  router->AddRayCaster(canvas->Add<UiRaycaster>());
  SceneObject* button = SceneObject::Create("Button", canvas);
  button->Add<UiRect>()->SetSize({300, 300});
  button->Add<UiImage>();
  Thing* thing = Thing::Create({});
  Frame();

  Press({});
  EXPECT_TRUE(router->UIWasHitThisFrame());
  EXPECT_EQ(thing->touches, 0);
  EXPECT_FALSE(mover->IsDragging());
  Lift({});
  Thing* answers = SceneObject::Create("Answers")->Add<Thing>();
  // The button alone swallows the finger. With a Collideable on it the finger goes to the
  // touchable named there, which needs neither a shape nor a place under the finger.
  button->Add<Collideable>()->touchable = answers;
  Press({});
  EXPECT_EQ(answers->touches, 1);
  Lift({});
  Press({5, 0});
  EXPECT_FALSE(router->UIWasHitThisFrame());
}

TEST_F(RoutingTest, NothingIsRoutedWhileAPopupIsOpen) {
  Popup* popup = Make("Popup")->Add<Popup>();
  router->inputBlockingItems = {popup};
  Thing* thing = Thing::Create({});

  Press({5, 0});                                             // drags the camera
  Move({4, 0});
  EXPECT_NEAR(camera->Position().x, 1, 1e-3f);
  popup->isOpen = true;
  // This Lift falls into the blocked time, yet nothing of the drag may linger, or the next Press
  // would start from an old point.
  Lift({4, 0});
  Press({});
  EXPECT_EQ(thing->touches, 0);
  popup->isOpen = false;
  Frame(2);                                                  // a finger that landed meanwhile is not picked up
  EXPECT_EQ(thing->touches, 0);
  Lift({});

  Press({-5, 0});                                            // the next one takes the camera, which doesn't jump
  EXPECT_NEAR(camera->Position().x, 1, 1e-3f);
  Move({-4, 0});
  EXPECT_NEAR(camera->Position().x, 0, 1e-3f);
}

class CameraTest : public TouchTest {};

TEST_F(CameraTest, FirstFingerOnFreeFloorDragsItWithinTheRoom) {
  Press({2, 0});
  Press({-2, 0}, 1);
  Move({-1, 0}, 1);
  EXPECT_NEAR(camera->Position().x, 0, 1e-3f);               // the second one doesn't take over
  Move({1, 0});
  EXPECT_NEAR(camera->Position().x, 1, 1e-3f);
  // The finger asks for 8.9 units more, which would put the camera at 9.9; the right wall stops it
  // at 6.
  Move({-7.9f, 0});
  EXPECT_NEAR(camera->Position().x, 14 - 8, 1e-3f);          // half of the view is 8 wide
  Lift({-7.9f, 0});
  EXPECT_FALSE(mover->IsDragging());
  Lift({-1, 0}, 1);

  Press({-5, -4});                                           // a thumb that holds the tablet keeps nobody from it
  // After resting this long the thumb no longer keeps other fingers from dragging. Each swipe of 2
  // units to the right then takes the camera 2 to the left, from 6 to 4 to 2.
  Wait(1.1f);
  for (int swipe = 1; swipe <= 2; ++swipe) {
    Press({0, 0}, 1);
    Move({2, 0}, 1);
    Lift({2, 0}, 1);
    EXPECT_NEAR(camera->Position().x, 6 - 2 * swipe, 1e-3f);
  }
  // The thumb's 2 units count from where the camera is now, 2, and not from where it was when the
  // thumb landed.
  Move({-7, -4});                                            // and may go on
  EXPECT_NEAR(camera->Position().x, 4, 1e-3f);
  Lift({-7, -4});

  SetScreen(2400, 1000);                                     // a wider screen shows 24 units
  AspectRatioListener::OnAspectRatioChanged.Raise(2.4f);
  EXPECT_NEAR(camera->Position().x, 14 - 12, 1e-3f);
  // The room now spans -4 to 14, 18 units against a view of 24, so no position fits and the
  // middle, 5, is used.
  room->RoomWidthLeft = 4;
  EXPECT_NEAR(mover->ClampX(100), 5, 1e-3f);                 // wider than the room: its middle
}

TEST_F(CameraTest, AlwaysShowsWhatItMust) {
  // The size is half the height. At 1.6 a width of 20 needs a height of 12.5, hence 6.25; at 2.4
  // it needs just 8.33, so the least height of 12 decides, hence 6. Going back to 1.6 must give
  // the first result again, not one built on the last size.
  auto* fitted = CreateWith<CameraSizeAdjuster>(camera->Object(), [](CameraSizeAdjuster& it) {
    it.minX = 20;
    it.minY = 12;
  });
  for (float aspect : {1.6f, 2.4f, 1.6f}) {                  // however often the screen turns
    fitted->UpdateCameraSize(aspect);
    EXPECT_NEAR(camera->orthographicSize, aspect < 2 ? 6.25f : 6, 1e-3f);
  }
  // A width of 24 at 2.4 allows a height of 10, hence 5: the upper limit wins over the least
  // height.
  fitted->maxX = 24;                                         // but nothing beyond what is drawn
  fitted->UpdateCameraSize(2.4f);
  EXPECT_NEAR(camera->orthographicSize, 5, 1e-3f);
}

TEST_F(CameraTest, ThingsDecideWhetherTheirFingerDragsIt) {
  Thing* thing = Thing::Create({});
  Press({});
  EXPECT_FALSE(mover->IsDragging());
  Lift({});
  thing->movesCamera = true;
  Press({});
  EXPECT_TRUE(mover->IsDragging());
}

TEST_F(CameraTest, GlidesByItself) {
  int arrivals = 0;
  mover->MoveCameraTo(3, 10, [&] { ++arrivals; });           // 3 of 30 units from wall to wall: 1 s of 10
  // The second glide is refused while the first is under way, but its callback runs at once, so a
  // caller that waits for it isn't stuck.
  mover->MoveCameraTo(-3, 10, [&] { ++arrivals; });          // already on its way elsewhere
  EXPECT_EQ(arrivals, 1);
  Wait(0.5f);
  EXPECT_NEAR(camera->Position().x, 1.5f, 0.1f);
  Press({2, 0});
  EXPECT_FALSE(mover->IsDragging());
  // During a glide neither a finger nor MovePosition shifts the camera; the result 0 says that
  // nothing was moved.
  EXPECT_EQ(mover->MovePosition(1), 0);
  Wait(0.6f);
  EXPECT_EQ(arrivals, 2);
  EXPECT_NEAR(camera->Position().x, 3, 1e-3f);
}

TEST_F(CameraTest, GlidesNoFurtherThanAScreenThatWidensAllows) {
  mover->MoveCameraTo(6, 10);                                // 2 s
  Wait(1);
  // The target of 6 was in reach when half the view was 8 wide. With 12 the limit is 2, so the
  // glide has to heed the width of the moment and not the one it began with.
  SetScreen(2400, 1000);
  Wait(2);
  EXPECT_NEAR(camera->Position().x, 14 - 12, 1e-3f);
}

TEST_F(CameraTest, ComesBackFromBeyondTheRoomWithoutALeap) {
  mover->MoveCameraTo(8, 10, {}, false);                     // a finger gets it as far as 6
  Wait(3);
  EXPECT_NEAR(camera->Position().x, 8, 1e-3f);
  // From beyond the limit a push outwards does nothing, and one inwards moves by its own amount.
  // Plain clamping would snap the camera from 8 to 6 at the first touch.
  mover->MovePosition(0.5f);
  EXPECT_NEAR(camera->Position().x, 8, 1e-3f);
  mover->MovePosition(-0.5f);
  EXPECT_NEAR(camera->Position().x, 7.5f, 1e-3f);
}

TEST_F(CameraTest, ZoomResetsFromAnyMove) {
  mover->ZoomCameraTo({5, 2, 0}, 2, 0.5f);
  Wait(0.6f);
  EXPECT_NEAR(camera->orthographicSize, 2, 1e-3f);
  EXPECT_NEAR(camera->Position().y, 2, 1e-3f);
  bool arrived = false;
  mover->MoveCameraTo(-5, 10, [&] { arrived = true; });
  // The reset replaces the glide just begun and drops its callback, then brings back both size and
  // height.
  mover->ResetZoom(0.5f);
  Wait(0.6f);
  EXPECT_FALSE(arrived);
  EXPECT_FALSE(mover->IsMovingTransition());
  EXPECT_NEAR(camera->orthographicSize, 5, 1e-3f);
  EXPECT_NEAR(camera->Position().y, 0, 1e-3f);
}

}  // namespace
