#pragma once
#include "engine/render/drawable.h"
#include "game/toys/toy_base.h"

/// A loose ball. Kicked out of the pit, it drops back in after a while.
class BallPitBall : public Component {
 public:
  void Created() override;
  void FrameStep() override;

  Ref<Body> rb;
  Ref<SceneObject> pit;                        // the middle of the pit, on the balls
  Ref<SpriteRenderer> picture;
  std::vector<PictureAsset> colors;            // one of them

  BOOST_DESCRIBE_CLASS(BallPitBall, (Component), (rb, picture, colors), (), ())

 private:
  float returnTimer = 0;                       // seconds that it may still spend outside
};

/// Its rider wades to and fro between loose balls, hops now and then, and jumps high when it is tapped.
class ToyBallPit : public ToyBase {
 public:
  void Init() override;
  void OnTouch(const PelTouchPtr& touch) override;
  void Nudge() override;
  void BeginEquip(AnimalBehaviour* creature) override;
  void JumpEnded() override;
  void EquipedUpdate() override;
  void BeginRemove() override;
  void EndRemove() override;

  const std::vector<Ref<BallPitBall>>& Balls() const { return balls; }

  Template prefabBall;
  int ballCount = 16;
  float ballForce = 1;                         // impulse of a kick
  float jumpVelocity = 5, lowJumpVelocity = 4; // units a second, after a tap and by itself
  float normalWalkDistance = 0.8f;             // units to either side
  float maskedWalkDistance = 0.45f;            // with a drawn mask
  float colliderScale = 0.8f;                  // of the creature's, between the balls

  BOOST_DESCRIBE_CLASS(ToyBallPit, (ToyBase),
                       (prefabBall, ballCount, ballForce, jumpVelocity, lowJumpVelocity, normalWalkDistance, maskedWalkDistance, colliderScale),
                       (), ())

 private:
  void KickBalls();
  void LetPass(const AnimalBehaviour& creature, bool passes) const;
  void DoJump(float newVelocity);
  void EndJump();
  void Fly();
  void Wade();
  void Walk();
  void ForgetRide();
  void PlayWalk();

  std::vector<Ref<BallPitBall>> balls;
  Ref<AnimalBehaviour> scaled;                 // whose collider is smaller now
  float walkX = 0;                             // -1 left, 1 right
  int walkDir = 1;
  bool midair = false, isLowJump = false, triggerJump = false, hadAnimalLastFrame = false;
  float midairY = 0, velocity = 0;             // units, and units a second
  float jumpDelay = 0, lowJumpDelay = 0;       // seconds, to the jump after a tap and to the next hop
};
