#pragma once
#include <vector>
#include "engine/physics/collider_2d.h"
#include "engine/ui/raycaster.h"
#include "game/frame/input/pel_touch.h"

class CameraMovement;
class Collideable;
class Draggable;
class InputBlocker;

/// Decides who gets a finger that lands on the screen: the interface, the touchables below it in the room, or the room's
/// camera. One in each scene that is played with touches of the world.
///
/// A receiver gets the touch once and keeps it. The router keeps it current until the finger lifts; in that frame it has
/// the phase Ended and isn't active any more.
class InputManager : public Component {
 public:
  static inline Ref<InputManager> instance;

  bool CanInteract() const { return canInteract; }
  void SetCanInteract(bool value) { canInteract = value; }
  CameraMovement* CamMovement() const { return camMov.Get(); }
  /// The last touch that began landed on the interface.
  bool UIWasHitThisFrame() const { return uiWasHit; }

  // ---- Interface parts that lie over the room, in the order in which they are asked ----
  void AddRayCaster(Raycaster* raycaster);
  void RemoveRayCaster(Raycaster* raycaster);

  // ---- Creatures in the player's hands ----
  bool IsDraggingAnimal() const { return !draggingAnimals.empty(); }
  const std::vector<Ref<Draggable>>& DraggingAnimals() const { return draggingAnimals; }
  void OnAnimalDragStart(Draggable* animal);
  void OnAnimalDragEnd(Draggable* animal);
  static void DropAllDraggingAnimals();
  Event<> onAnimalDragStart, onAnimalDragEnd;

  // ---- What lies where ----
  /// The front-most object with a 2D collider there; null when there is none.
  static SceneObject* GetCollisionObject(const Vec3& worldPoint);
  /// Hands the touch over when the object carries a Collideable.
  bool CheckForCollideableHit(SceneObject* object, const PelTouchPtr& touch);
  /// Takes the next Collideable out of the result; what was passed is cleared.
  static Collideable* CheckForCollideableHit(std::vector<Ref<Collider2D>>& colliders);
  bool CollisionHappened(Vec2 screenPosition, std::vector<Ref<Collider2D>>& colliders) const;
  /// Hands the touch to the first touchable, and on to those behind it that it lets through.
  void CheckCollisions(std::vector<Ref<Collider2D>>& colliders, Collideable* first, const PelTouchPtr& touch);
  void TryUpdateCameraPos(const PelTouchPtr& touch);

  void Created() override;
  void Enabled() override;
  void FirstFrame() override;
  void FrameStep() override;
  void Paused(bool paused) override;
  void Focused(bool focused) override;
  static constexpr int ORDER = -200;           // all others see this frame's touches

  std::vector<Ref<Raycaster>> uiRaycasters;
  Ref<CameraMovement> camMov;                  // none where the camera isn't dragged
  Ref<Camera> gameCamera;
  std::vector<Ref<InputBlocker>> inputBlockingItems;

  BOOST_DESCRIBE_CLASS(InputManager, (Component), (uiRaycasters, camMov, gameCamera, inputBlockingItems), (), ())

 private:
  bool IsBlocked() const;
  void EndLiftedTouches();
  void ManageTouches();
  void RouteNewTouch(const PelTouchPtr& touch);
  PointerHit DoUIRaycasts(Vec2 screenPosition) const;
  void UpdateTouches();
  void ReleaseAll();

  bool canInteract = true;
  bool uiWasHit = false;
  std::vector<Ref<Draggable>> draggingAnimals;
  std::vector<PelTouchPtr> activeTouches;
};
