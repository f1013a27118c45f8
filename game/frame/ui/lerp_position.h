#pragma once
#include "engine/ui/ui_rect.h"
#include "game/frame/ui/lerp_base.h"

// For scenes to use, though none does yet.

/// Moves an object there and back, or about at random within bounds.
class LerpPositionBase : public BaseLerp {
 public:
  void StartLerp() override;
  void StartRandomLerp();
  /// Only `Random` goes on after the delay.
  void StartWithDelay(float delay, LerpState nextState);
  void EndLerp() override { lerpState = LerpState::Neutral; }

  void FrameStep() override;

  Vec3 startPos, endPos;

  BOOST_DESCRIBE_CLASS(LerpPositionBase, (BaseLerp), (startPos, endPos), (), ())

 protected:
  virtual Vec2 Bounds() const = 0;             // full width and height
  virtual void Place(const Vec3& position) = 0;

 private:
  Vec3 RandomEnd() const;

  LerpState nextLerpState = LerpState::Neutral;
  Vec3 randomEndPos;
};

/// The same for an interface element.
class LerpPosition : public LerpPositionBase {
 public:
  Ref<UiRect> obj;                             // what moves
  Ref<UiRect> bounds;

  BOOST_DESCRIBE_CLASS(LerpPosition, (LerpPositionBase), (obj, bounds), (), ())

 protected:
  Vec2 Bounds() const override { return bounds ? bounds->Size() : Vec2{}; }
  void Place(const Vec3& position) override { obj->Object()->SetLocalPosition(position); }
};

/// The same for its own object, from where that stands.
class LerpWorldPosition : public LerpPositionBase {
 public:
  void Created() override;
  void EndLerp() override;                     // back at its start

  Vec2 bounds;

  BOOST_DESCRIBE_CLASS(LerpWorldPosition, (LerpPositionBase), (bounds), (), ())

 protected:
  Vec2 Bounds() const override { return bounds; }
  void Place(const Vec3& position) override;
};
