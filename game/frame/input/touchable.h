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
  /// A gift, a newborn or an egg: a tap on a creature that stands before it is meant for it.
  virtual bool WaitsForPlayer() const { return false; }
  /// The player is about to touch it, so the view stays there. An egg may still take days.
  virtual bool ExpectsTouch() const { return WaitsForPlayer(); }
  /// A finger has landed on it. Base first: it keeps the touch.
  virtual void OnTouch(const PelTouchPtr& touch);
  /// Called by the touchable itself when it sees its touch end, and when the game is put aside. Base first: it forgets the touch.
  virtual void OnTouchEnd() { ForgetTouch(); }
  void ForgetTouch();                    // when it was no tap

  void Paused(bool paused) override;
  void Focused(bool focused) override;

  /// Its finger is farther from where it landed, in x or in y, than that of a tap may stray.
  bool HasStrayed() const;

  PelTouchPtr activeTouch;               // being handled, or none
  Vec2 firstTouchPos;                    // pixels, where it was handed over

  BOOST_DESCRIBE_CLASS(Touchable, (Component), (), (), ())

 protected:
  /// Small hands grasp a thing with two fingers: false for the first of them.
  bool JoinsHand(const PelTouchPtr& touch);
  /// True when the first finger has lifted and the other one goes on. Each frame, before the touch is judged.
  bool GoesOnInHand();

 private:
  PelTouchPtr otherTouch;                // of the same hand
};

/// For things without code of their own: others listen to it, and scene files say what a touch does.
class TouchableEvent : public Touchable {
 public:
  void OnTouch(const PelTouchPtr& touch) override;
  void OnTouchEnd() override;
  void FrameStep() override;

  Event<> TouchStartEvent, TouchHoldEvent, TouchEndEvent;      // held: once a frame
  Event<SceneObject*> TouchStartEventObjParam, TouchEndEventObjParam;      // with this object, after the others
  Action touchStart, touchHold, touchEnd;      // the same for content

  BOOST_DESCRIBE_CLASS(TouchableEvent, (Touchable), (touchStart, touchHold, touchEnd), (), ())
};
