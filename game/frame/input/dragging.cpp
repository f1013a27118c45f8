/*
 * Moves bodies by finger in two stages: the frame step works out where the finger wants the body,
 * and the physics step pushes it there. One class pulls a given body by force towards its own
 * object, the other lifts its own body and steers it by velocity.
 */
#include "game/frame/input/dragging.h"
#include "engine/physics/physics.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"

void Dragging::dragObject(Body* body, const PelTouchPtr& newTouch) {
  connected = body;
  touch = newTouch;
}

void Dragging::stopDragging() {
  connected = nullptr;
  touch = nullptr;
}

void Dragging::FrameStep() {
  if (const Camera* camera = touch ? Camera::Main() : nullptr) SetPosition(camera->ToWorld(touch->touch.position, z));
}

void Dragging::PhysicsStep() {
  // With spring 50 and damper 5, a resting body 2 units away gets a force of 100; at 20 units a
  // second towards the finger the damper cancels that.
  if (connected) connected->AddForce((Position() - connected->Position()) * spring - connected->Velocity() * damper);
}

void touch_test::FrameStep() {
  const Touch* finger = Touches::Find(0);
  const Camera* camera = Camera::Main();
  Body* body = Find<Body>();
  if (!camera || !body) return;
  if (isDragging && (!finger || finger->HasEnded())) {
    isDragging = false;
    body->useGravity = true;
  }
  if (!finger || finger->HasEnded()) return;

  // Two points of the way that the eye looks along.
  const float depth = camera->Position().z;
  const Vec3 start = camera->ToWorld(finger->position, depth + 1), way = camera->ToWorld(finger->position, depth + 2) - start;
  if (finger->phase == TouchPhase::Began) {
    const Physics::Hit hit = Physics::CastRay(start, way, 1000);
    if (!hit || !hit.collider->Object()->IsChildOf(Object())) return;
    isDragging = true;
    body->useGravity = false;
    planeY = Position().y + addToY;
    moveTo = Position();
  }
  // Solves start.y + t * way.y = planeY: from height 10 with way.y -0.5 and a plane at 5, t is 10.
  // A level look never crosses the plane, so the old target stays.
  if (isDragging && std::abs(way.y) > 1e-6f) moveTo = start + way * ((planeY - start.y) / way.y);
}

void touch_test::PhysicsStep() {
  Body* body = isDragging ? Find<Body>() : nullptr;
  // The distance left serves as the wanted speed. The clamp keeps one step from adding more than
  // the speed that is missing.
  if (body) body->AddVelocity((moveTo - Position() - body->Velocity()) * Clamp01(dragDamper * Clock::PHYSICS_STEP_TIME));
}

REGISTER_COMPONENT(Dragging, touch_test)
