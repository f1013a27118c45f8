#pragma once
#include "engine/physics/collider_2d.h"
#include "engine/physics/contact.h"
#include "engine/render/drawable.h"
#include "engine/render/particle_system.h"
#include "game/frame/input/touchable.h"

class CelebrationSoundsController;

BOOST_DEFINE_ENUM_CLASS(BalloonState, Idle, FloatingInAir, Dropping, FlyingOut, Exploding)

/// Rises to its place whenever its object becomes active, floats, sinks to the floor or flies away, and pops at a touch.
class BirthdayBalloon : public Touchable, public ContactHandler {
 public:
  void SetSprite(const PictureAsset& sprite) { balloonRenderer->sprite = sprite; }
  void SetGroundOffsetY(float y) { groundOffsetY = y; }
  void Explode();

  bool CameraMovementAllowed() const override { return false; }
  void OnTouch(const PelTouchPtr&) override { Explode(); }
  void TriggerEntered(Collider* other) override;
  void Created() override;
  void Enabled() override;
  void Disabled() override;

  Ref<SpriteRenderer> balloonRenderer, stringRenderer;
  Ref<Collider2D> circleCollider;
  Ref<ParticleSystem> confettiEffect;          // puts the balloon's object to sleep when it has ended
  Ref<CelebrationSoundsController> soundController;      // none: it pops in silence

  BOOST_DESCRIBE_CLASS(BirthdayBalloon, (Touchable), (balloonRenderer, stringRenderer, circleCollider, confettiEffect, soundController), (), ())

 private:
  void ChangeState(BalloonState state);
  void PickRandomState(std::initializer_list<BalloonState> states);
  void Drop();
  void FlyOut();
  void FloatInAir();
  void DropOnGround();
  void ShowString(bool isHidden);
  void SetVisible(bool visible);
  void CancelMoves();

  Vec3 initialPosition;                        // within its cluster; around it, it floats
  float stringY = 0;                           // as authored
  float groundOffsetY = 0;                     // units by which the floor is higher
  int moveTweenId = 0, rotateTweenId = 0;
};
