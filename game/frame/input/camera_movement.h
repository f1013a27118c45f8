#pragma once
#include <functional>
#include "game/frame/input/pel_touch.h"

/// Moves the room's camera sideways: by a finger, or by itself to show something. It stays within the room's width, but for what
/// is shown in the middle of the view though it stands near the room's end.
class CameraMovement : public Component {
 public:
  static inline Ref<CameraMovement> instance;

  // ---- By hand ----
  /// The first finger keeps the camera, unless it only rests there; none gets it while it moves by itself.
  void BeginDragging(const PelTouchPtr& touch);
  void ClearTouch();
  /// Returns dx, or 0 while the camera moves by itself.
  float MovePosition(float dx);
  bool IsDragging() const;
  /// Moves along when a finger that carries something comes near the screen's left or right edge. Every frame.
  void FollowAtEdges(float fingerPixelX);

  // ---- By itself ----
  void SetPosition(float x, bool clamp);
  /// `time` is that of a way from wall to wall; shorter ways take their share. Calls `onComplete` on arrival, or at once when the
  /// camera is already on its way elsewhere. Without `clamp` the view may reach beyond the room's end, and the scenery with it.
  void MoveCameraTo(float x, float time, std::function<void()> onComplete = {}, bool clamp = true);
  void ZoomCameraTo(const Vec3& position, float size, float time);
  /// Back to how the room is normally seen, whatever moves now.
  void ResetZoom(float time);
  bool IsMovingTransition() const { return isMovingTransition; }

  /// As far as the view's edges stay in the room; its middle where the view is wider.
  float ClampX(float x) const;
  float CameraHalfWidth() const;
  float InitialCamSize() const { return initialCamSize; }
  float InitialPosY() const { return initialPosY; }
  /// False keeps fingers from moving it.
  bool AllowMovement() const { return allowMovement; }
  void SetAllowMovement(bool value) { allowMovement = value; }
  Camera* CameraToMove() const { return cameraToMove.Get(); }

  void Created() override;
  void FrameStep() override;
  static constexpr int ORDER = -190;           // after the router, before creatures that move it

  Ref<Camera> cameraToMove;

  BOOST_DESCRIBE_CLASS(CameraMovement, (Component), (cameraToMove), (), ())

 private:
  Vec2 Bounds() const;
  float FingerX() const;
  void Follow(const PelTouchPtr& finger, double movedAt);
  void Glide(Vec2 to, float size, float time, std::function<void()> onComplete);

  PelTouchPtr touch, resting;                 // that moves it, and an earlier one, such as the thumb that holds the tablet
  float lastX = 0;                            // the finger's x from the camera
  Vec2 lastPlace;                             // pixels, but for its trembling
  double lastMove = 0;                        // when it came there
  bool isMovingTransition = false;
  float initialCamSize = 5, initialPosY = 0;
  bool allowMovement = true;
};
