#pragma once
#include "engine/scene/action.h"
#include "game/frame/input/pel_touch.h"

/// Base of everything that a finger can touch. A `Collideable` on an object with a 2D collider names the touchable that
/// answers for it.
class Touchable : public Component {
 public:
  /// The same finger may drag the room's camera.
  virtual bool CameraMovementAllowed() const { return true; }
  /// The next touchable under the finger gets the touch too.
  virtual bool TransferTouch() const { return false; }
  virtual void OnTouch(const PelTouchPtr& touch);
  /// Called by the touchable itself when it sees its touch end, and when the game is put aside.
  virtual void OnTouchEnd();

  void Paused(bool paused) override;
  void Focused(bool focused) override;

  PelTouchPtr activeTouch;               // being handled, or none
  Vec2 firstTouchPos;                    // pixels, where it was handed over

  BOOST_DESCRIBE_CLASS(Touchable, (Component), (), (), ())
};

/// Tells what scene files say, for things without code of their own. The `ObjParam` actions are for operations that want
/// to know the object: they get its name.
class TouchableEvent : public Touchable {
 public:
  void OnTouch(const PelTouchPtr& touch) override;
  void OnTouchEnd() override;
  void FrameStep() override;

  Action TouchStartEvent, TouchStartEventObjParam, TouchHoldEvent, TouchEndEvent, TouchEndEventObjParam;
  // The same for code.
  Event<> onTouchStart, onTouchHold, onTouchEnd;
  Event<SceneObject*> onTouchStartObj, onTouchEndObj;

  BOOST_DESCRIBE_CLASS(TouchableEvent, (Touchable),
                       (TouchStartEvent, TouchStartEventObjParam, TouchHoldEvent, TouchEndEvent, TouchEndEventObjParam), (), ())
};
