#pragma once
#include "engine/physics/body.h"
#include "game/frame/input/pel_touch.h"

/// Stays under a finger at one depth and pulls a body after it, as by a spring.
class Dragging : public Component {
 public:
  void dragObject(Body* body, const PelTouchPtr& touch);
  void stopDragging();

  void FrameStep() override;
  void PhysicsStep() override;

  float z = 0;                                 // depth at which it is dragged
  float spring = 50, damper = 5;               // per unit of distance, and of speed

  BOOST_DESCRIBE_CLASS(Dragging, (Component), (z, spring, damper), (), ())

 private:
  Ref<Body> connected;
  PelTouchPtr touch;
};

/// Lifts the object under the finger a little, and moves it over a level plane.
class touch_test : public Component {
 public:
  void FrameStep() override;
  void PhysicsStep() override;

  float dragDamper = 5;                        // share of the missing speed that it gains in a second
  float addToY = 5;                            // units above where it lay

  BOOST_DESCRIBE_CLASS(touch_test, (Component), (dragDamper, addToY), (), ())

 private:
  bool isDragging = false;
  float planeY = 0;
  Vec3 moveTo;
};
