#pragma once
#include <functional>
#include <initializer_list>
#include "engine/base/math.h"
#include "engine/scene/scene_object.h"

enum class Ease {
  Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic, InQuart, OutQuart, InOutQuart,
  InQuint, OutQuint, InOutQuint, InExpo, OutExpo, InOutExpo, InBack, OutBack, InOutBack, InElastic, OutElastic, InOutElastic,
  InBounce, OutBounce, InOutBounce
};
float Eased(Ease ease, float t);

/// A change over time that belongs to a scene object and ends with it. Start one with `Tweens`, then say more:
///
///     Tweens::Scale(Object(), {1.2f, 1.2f, 1}, 0.3f).SetEase(Ease::OutBack).OnComplete([this] { Open(); });
///
/// Linear unless an easing is named. A cancelled one never completes. One without length completes in its next step.
class Tween {
 public:
  Tween& SetEase(Ease ease);
  Tween& SetCurve(std::function<float(float)> curve);
  Tween& SetDelay(float seconds);
  Tween& SetRepeat(int times);             // -1: endless
  Tween& SetThereAndBack(int times = -1);  // each there and each back counts as one
  Tween& SetUnscaled();                    // by real time
  Tween& OnStart(std::function<void()> call);
  Tween& OnUpdate(std::function<void(float value)> call);
  Tween& OnComplete(std::function<void()> call);   // after the last repeat
  int Id() const { return id; }

 private:
  friend class Tweens;
  explicit Tween(int id) : id(id) {}
  int id = 0;
};

class Tweens {
 public:
  static Tween Value(SceneObject* owner, float from, float to, float seconds, std::function<void(float)> apply);
  static Tween Value(SceneObject* owner, const Vec3& from, const Vec3& to, float seconds, std::function<void(const Vec3&)> apply);
  static Tween Value(SceneObject* owner, const Color& from, const Color& to, float seconds, std::function<void(const Color&)> apply);
  static Tween Move(SceneObject* object, const Vec3& world, float seconds);
  static Tween MoveLocal(SceneObject* object, const Vec3& local, float seconds);
  static Tween MoveX(SceneObject* object, float world, float seconds);
  static Tween MoveY(SceneObject* object, float world, float seconds);
  static Tween MoveLocalX(SceneObject* object, float local, float seconds);
  static Tween MoveLocalY(SceneObject* object, float local, float seconds);
  static Tween Scale(SceneObject* object, const Vec3& local, float seconds);
  static Tween Scale(SceneObject* object, float local, float seconds) { return Scale(object, Vec3(local, local, local), seconds); }
  /// To a scale and back. All other tweens of the object end first: quick taps would else leave it too large.
  static Tween Pulse(SceneObject* object, float local, float seconds, float atRest = 1);
  static Tween Rotate(SceneObject* object, float localDegrees, float seconds);       // the shorter way
  static Tween RotateAround(SceneObject* object, const Vec3& axis, float byDegrees, float seconds);
  /// The opacity of what the object shows (sprite, skeleton, interface image, text, group), `below` for its children too.
  static Tween Fade(SceneObject* object, float alpha, float seconds, bool below = false);
  static Tween Tint(SceneObject* object, const Color& color, float seconds);
  /// Along cubic Bézier pieces in the world: start, two controls, end, and three more points for each further piece.
  static Tween Path(SceneObject* object, std::vector<Vec3> points, float seconds);
  static Tween Delay(SceneObject* owner, float seconds, std::function<void()> call);

  static void Cancel(int id);
  static void Cancel(const SceneObject* owner, bool below = false);   // all of an object
  static bool IsRunning(const SceneObject* owner);
  static size_t Count();

 private:
  friend class Stage;
  static void Step(float deltaTime, float unscaledDeltaTime);
};

/// What shows a colour on the screen says so by this interface, so that fades and tints find it.
class Tintable {
 public:
  virtual ~Tintable() = default;
  virtual Color GetColor() const = 0;
  virtual void SetColor(const Color& color) = 0;
};
