#pragma once
#include "engine/scene/template.h"
#include "game/frame/input/touchable.h"

class BasketballPlayer;
class CameraShake;
class LerpRotation;

enum class BasketballGameState { Init, Intro, Gameplay, LevelTransition, Win, Lose, Exit };

/// How it is aimed: a finger on it draws the barrel along, or the barrel swings by itself. Either way lifting it fires.
BOOST_DEFINE_ENUM_CLASS(ControllType, UserRotateCannon, UserButtonClick)

/// Throws the creature that sits in it. Dots show where it will fly.
class BasketballCannon : public Touchable {
 public:
  enum class State { Empty, Equipping, Equipped };

  void BeginEquip(BasketballPlayer* creature);
  bool IsEmpty() const { return state == State::Empty; }
  void SetCurrentGameState(BasketballGameState value) { currentGameState = value; }

  /// A finger that taps; after the first shot one that draws the barrel about, until the player has done so.
  void ShowHint();

  bool CameraMovementAllowed() const override { return false; }
  void OnTouch(const PelTouchPtr& touch) override;
  void FrameStep() override;

  Template cannonShotFX, shootFx;              // before the court; at the seat. Either may be none
  Ref<SceneObject> trajectoryObj;              // its children are the dots
  Ref<SceneObject> toySnapPosition;            // the seat, whose up is the way out
  Ref<SceneObject> pivotRotTransform;          // the barrel
  Ref<SceneObject> hint;                       // a finger: until the player has aimed once, and for who rests
  float smoothTime = 0.2f, shootForce = 10, startRotation = 50, jumpHeight = 2;
  ControllType controlType = ControllType::UserRotateCannon;
  Ref<CameraShake> cameraShake;
  Ref<LerpRotation> lerp;                      // lets the barrel swing back

  BOOST_DESCRIBE_CLASS(BasketballCannon, (Touchable),
                       (cannonShotFX, shootFx, trajectoryObj, toySnapPosition, pivotRotTransform, hint, smoothTime, shootForce, startRotation,
                        jumpHeight, controlType, cameraShake, lerp), (), ())

 private:
  void Equiping();
  void EndEquip();
  void EquipedUpdate();
  void Aim();
  void Sweep();
  void DrawTajectory();
  void EndRemove();
  void PutOnSeat();
  void HideHint();
  Vec3 Way() const { return toySnapPosition->Rotation() * Vec3(0, 1, 0); }

  State state = State::Empty;
  BasketballGameState currentGameState = BasketballGameState::Init;
  Ref<BasketballPlayer> animal;
  Vec3 startPos;                               // of its jump into the seat
  float jumpTime = 0;                          // 0..1
  float smoothAngleVelocity = 0, rotationVelocity = 0;
  float lerpTimer = 0;
  bool hasShot = false, hasAimed = false;      // the player, ever
  float restTime = 0;                          // seconds for which somebody waits in the cannon
};
