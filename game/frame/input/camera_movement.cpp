#include "game/frame/input/camera_movement.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "engine/scene/tween.h"
#include "game/frame/input/aspect_ratio.h"
#include "game/frame/scenes/room.h"

namespace {
constexpr float EDGE = 128;                    // pixels
constexpr float EDGE_SPEED = 16;               // units a second at the very edge
constexpr float TREMBLE = 0.03f;               // of the screen's height: so far strays a finger that rests
constexpr double REST_TIME = 1;                // seconds without more than that: then another one may move the room
}  // namespace

void CameraMovement::Created() {
  instance = this;
  initialPosY = Position().y;
  if (cameraToMove) initialCamSize = cameraToMove->orthographicSize;
  AspectRatioListener::OnAspectRatioChanged.Add(this, [this](float) {      // a wider view stays in the room, a close-up where it is
    if (!isMovingTransition && cameraToMove && cameraToMove->orthographicSize == initialCamSize) SetPosition(cameraToMove->Position().x, true);
  });
}

/// Of the normal view: a close-up ends before the room's edges matter again.
float CameraMovement::CameraHalfWidth() const { return cameraToMove ? initialCamSize * cameraToMove->Aspect() : 0; }

// ---- By hand ----

void CameraMovement::BeginDragging(const PelTouchPtr& newTouch) {
  if (isMovingTransition || !cameraToMove || newTouch == touch || IsDragging()) return;
  resting = touch;
  Follow(newTouch, Clock::Time());
}

bool CameraMovement::IsDragging() const { return touch && touch->active && Clock::Time() - lastMove < REST_TIME; }

void CameraMovement::Follow(const PelTouchPtr& finger, double movedAt) {
  touch = finger;
  lastX = FingerX();
  lastPlace = touch->touch.position;
  lastMove = movedAt;
}

void CameraMovement::ClearTouch() { touch = resting = nullptr; }

/// From the camera, by where the finger is on the screen: so nothing jumps when the camera has moved by itself.
float CameraMovement::FingerX() const { return cameraToMove->ToWorld(touch->touch.position).x - cameraToMove->Position().x; }

void CameraMovement::FrameStep() {
  if (!touch || !cameraToMove) return;
  const float x = FingerX();
  if (allowMovement) MovePosition(lastX - x);
  lastX = x;
  if (Distance(touch->touch.position, lastPlace) > TREMBLE * float(Screen::Height())) {
    lastPlace = touch->touch.position;
    lastMove = Clock::Time();
  }
  if (touch->active) return;
  const PelTouchPtr earlier = resting;
  ClearTouch();
  if (earlier && earlier->active) Follow(earlier, -REST_TIME);
}

float CameraMovement::MovePosition(float dx) {
  if (isMovingTransition || !cameraToMove) return 0;
  const float now = cameraToMove->Position().x;
  const Vec2 bounds = Bounds();                // what was shown beyond them is left without a leap
  SetPosition(std::clamp(now + dx, std::min(bounds.x, now), std::max(bounds.y, now)), false);
  return dx;
}

void CameraMovement::FollowAtEdges(float fingerPixelX) {
  if (!allowMovement) return;                  // whoever sits in the kitchen would be left behind
  const float beyondRight = fingerPixelX - (float(Screen::Width()) - EDGE), beyondLeft = EDGE - fingerPixelX;
  if (beyondRight > 0) MovePosition(beyondRight / EDGE * EDGE_SPEED * Clock::DeltaTime());
  else if (beyondLeft > 0) MovePosition(-beyondLeft / EDGE * EDGE_SPEED * Clock::DeltaTime());
}

// ---- By itself ----

Vec2 CameraMovement::Bounds() const {
  const Room* room = Room::current.Get();
  if (!room) return {-INFINITY, INFINITY};
  const float left = CameraHalfWidth() - room->RoomWidthLeft, right = room->RoomWidthRight - CameraHalfWidth();
  return left > right ? Vec2((left + right) / 2, (left + right) / 2) : Vec2(left, right);
}

float CameraMovement::ClampX(float x) const {
  const Vec2 bounds = Bounds();
  return std::clamp(x, bounds.x, bounds.y);
}

void CameraMovement::SetPosition(float x, bool clamp) {
  if (!cameraToMove) return;
  Vec3 at = cameraToMove->Position();
  at.x = clamp ? ClampX(x) : x;
  cameraToMove->SetPosition(at);
}

void CameraMovement::MoveCameraTo(float x, float time, std::function<void()> onComplete, bool clamp) {
  if (isMovingTransition || !cameraToMove) {
    if (onComplete) onComplete();
    return;
  }
  if (clamp) x = ClampX(x);
  else if (Room::current) Room::current->ShowScenery(x - CameraHalfWidth(), x + CameraHalfWidth());
  const float from = cameraToMove->Position().x;
  const bool staysInRoom = clamp && ClampX(from) == from;              // also when the screen gets wider on the way
  float wallToWall = 0;
  if (const Room* room = Room::current.Get(); room && room->leftWall && room->rightWall)
    wallToWall = Distance(room->leftWall->Position(), room->rightWall->Position());
  const float seconds = wallToWall > 0 ? time * std::abs(from - x) / wallToWall : time;

  isMovingTransition = true;
  Tween move = Tweens::Value(Object(), from, x, seconds, [this, staysInRoom](float at) { SetPosition(at, staysInRoom); });
  move.OnComplete([this, onComplete = std::move(onComplete)] {
    isMovingTransition = false;
    if (onComplete) onComplete();
  });
}

void CameraMovement::ZoomCameraTo(const Vec3& position, float size, float time) {
  if (!isMovingTransition) Glide(position.XY(), size, time, [this] { isMovingTransition = false; });
}

void CameraMovement::ResetZoom(float time) {
  if (!cameraToMove) return;
  Tweens::Cancel(Object());
  Glide({ClampX(cameraToMove->Position().x), initialPosY}, initialCamSize, time, [this] {
    ClearTouch();
    isMovingTransition = false;
  });
}

void CameraMovement::Glide(Vec2 to, float size, float time, std::function<void()> onComplete) {
  if (!cameraToMove) return;
  isMovingTransition = true;
  const Vec3 at = cameraToMove->Position();
  Tweens::Value(Object(), Vec3(at.x, at.y, cameraToMove->orthographicSize), Vec3(to, size), time, [this](const Vec3& now) {
    cameraToMove->SetPosition({now.x, now.y, cameraToMove->Position().z});
    cameraToMove->orthographicSize = now.z;
  }).OnComplete(std::move(onComplete));
}

REGISTER_COMPONENT(CameraMovement)
