#pragma once
#include "engine/physics/body.h"
#include "engine/physics/collider_2d.h"
#include "engine/physics/contact.h"
#include "engine/render/particle_system.h"
#include "engine/scene/event.h"
#include "engine/scene/template.h"
#include "engine/skeleton/skeleton_renderer.h"
#include "game/frame/progress/animal_types.h"

enum class BasketballAnimalState { Init, Ready, MoveToTarget, InAir, RemoveFromScreen, AddToRow, Removed, MoveOffScreen };

/// A creature that is thrown at the basket. It stands in the line, sits in the cannon, flies, and walks back into the line
/// after a hit or off the court after a miss.
///
/// Through the basket first, then the prize in it: that is a hit. Whoever lands without one has missed. Its own origin is
/// the middle of the ball that it is; its parent stands so high that a creature on the floor has a local height below
/// `GROUND_POSITION_Y`.
class BasketballPlayer : public Component, public ContactHandler {
 public:
  static constexpr float GROUND_POSITION_Y = -0.5f;
  static constexpr float FALLING_SEQUENCE_DURATION = 2;        // seconds from the landing to the walk
  static constexpr float WALK_Z = -0.019f;

  /// Where it waits off the left edge, the first of the line farthest from it, and where it leaves.
  void SetEdges(int index, float halfWidth);
  void InitOffSreenPosition();
  void SetTarget(SceneObject* spot) { target = spot; }
  void GoToTarget();
  void SetCannonMode();
  /// Flies off with that velocity.
  void ShootFromCannon(const Vec3& velocity);
  /// Somebody has hit.
  void Cheer();
  void Play(const char* animation) { skeleton->Animations().Set(0, animation, true); }
  BasketballAnimalState State() const { return state; }
  bool Is(BasketballAnimalState what) const { return state == what; }
  bool IsInLine() const { return state == BasketballAnimalState::Ready || state == BasketballAnimalState::MoveToTarget; }

  Event<Vec3> OnClearShot;                     // with the place of the prize
  Event<BasketballPlayer*> OnRemoveFromStage;  // it has missed
  Event<> OnMoveFromScreen;                    // and walks off
  Event<BasketballPlayer*> OnLevelIncrease;    // landed after a hit
  Event<BasketballPlayer*> OnNextAnimalMount;  // has left the cannon

  void FrameStep() override;
  void PhysicsStep() override;
  void ContactBegan(const Contact& contact) override;
  void TriggerEntered(Collider* other) override;
  void TriggerExited(Collider* other) override;

  AnimalTypes animalType = AnimalTypes::None;
  Ref<SkeletonRenderer> skeleton;
  Ref<SceneObject> look;                       // turns about the middle of the ball
  Ref<SceneObject> shadow;
  Ref<Body> rb;
  Ref<Collider> myCollider;                    // as a ball
  Ref<Collider2D> touchArea;                   // for taps on it
  Ref<ParticleSystem> trail;                   // behind it as it flies
  Template poofFX{"fx/poof"};
  float moveForce = 40;                        // ten times the pace of its steps
  float spin = -300;                           // degrees a second as it rises
  std::vector<std::string> playerEmotionAnimations, missAnimations, cheerAnimations;

  BOOST_DESCRIBE_CLASS(BasketballPlayer, (Component),
                       (skeleton, look, shadow, rb, myCollider, touchArea, trail, poofFX, moveForce, spin, playerEmotionAnimations, missAnimations,
                        cheerAnimations), (), ())

 private:
  bool IsFlying() const { return state == BasketballAnimalState::InAir || (state == BasketballAnimalState::AddToRow && isRewardTaken); }
  bool IsDown() const { return Object()->LocalPosition().y <= GROUND_POSITION_Y; }
  void PutOffScreen();
  void Walk(const Vec3& to);
  bool StepWalk();
  void PutShadow(float y);
  void SetReadyState();
  void RemoveFromStage();
  void MoveFromScreen();
  void RemovedFromStage();
  void IncreaseGameLevel();
  void ResetVelocity();
  void ShowFeeling(const std::vector<std::string>& feelings);
  void ShakeOffIfStuck();
  void RockUpright();
  void Land();

  BasketballAnimalState state = BasketballAnimalState::Init;
  Ref<SceneObject> target;                     // its place in the line
  float beginX = 0, screenRightX = 0;          // off the screen
  Vec3 walkStart, walkEnd;
  float moveTime = 1, moveTimer = 0;
  float restTimer = 0;                         // seconds for which it has lain on the basket
  bool isClearShot = false;                    // has come through the basket
  bool isRewardTaken = false;                  // and has the prize, but hasn't landed yet
  bool spawnPoofParticles = false;
  bool isAtCannon = false;
};
