#pragma once
#include <string>
#include "engine/data/name_check.h"
#include "engine/scene/action.h"
#include "engine/scene/event.h"
#include "engine/ui/pointer.h"
#include "engine/ui/ui_part.h"

/// Base of what can be pressed. It squashes softly under the finger and springs back; the squash is only seen,
/// so the object's own scale stays free for tweens.
class UiControl : public UiPart, public PointerPressHandler, public UiLookChanger {
 public:
  /// Neither it nor a group around it is switched off.
  bool IsInteractable() const;
  void SetInteractable(bool value) { interactable = value; }
  bool IsPressed() const { return finger >= 0; }

  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerUp(const PointerEvent& event) override;      // also while it isn't interactable
  void Change(UiLook& look) const override;
  void Enabled() override;
  void Disabled() override;

  bool interactable = true;
  float pressedScale = 0.9f;                     // 1: no squash
  Color pressedColor{0.92f, 0.92f, 0.92f, 1};
  Color disabledColor{0.93f, 0.88f, 0.91f, 0.6f};     // laid over it while it is switched off
  std::string sound = "ButtonClick";             // "" for none
  /// The game plays it: the engine knows no sounds by name.
  static Event<const std::string&> onSound;
  static inline bool (*isSound)(const std::string& name) = nullptr;      // for the check of the content
  void CheckNames(const NameFault& fault) const {
    if (isSound && !sound.empty() && !isSound(sound)) fault("sound", "there is no sound '" + sound + "'");
  }

  /// Moves all that are pressed or spring back; once a frame.
  static void StepAll(float seconds);

  BOOST_DESCRIBE_CLASS(UiControl, (UiPart), (interactable, pressedScale, pressedColor, disabledColor, sound), (), ())

 protected:
  void PlaySound() const { if (!sound.empty()) onSound.Raise(sound); }

 private:
  bool Spring(float seconds);                    // true once it is at rest
  void StartSpring() const;

  int finger = -1;
  float squash = 0, squashSpeed = 0;             // 1: fully pressed
  float faded = 0;                               // 1: looks switched off
  mutable bool looksOff = false, isSpringing = false;
};

/// Calls something when it is clicked.
class UiButton : public UiControl, public PointerClickHandler {
 public:
  void OnPointerClick(const PointerEvent& event) override;
  /// As if it had been clicked, when it is interactable.
  void Click();

  Event<> onClick;
  Action click;                                  // authored: "/Menu:StartMenu.Play"

  BOOST_DESCRIBE_CLASS(UiButton, (UiControl), (click), (), ())
};

/// Is on or off.
class UiToggle : public UiControl, public PointerClickHandler {
 public:
  void OnPointerClick(const PointerEvent& event) override;
  void Created() override;

  bool IsOn() const { return isOn; }
  /// Raises `onChanged` when the value is a new one.
  void SetOn(bool value);
  void SetOnSilently(bool value);

  Event<bool> onChanged;
  Ref<SceneObject> mark;                         // shown while it is on
  Ref<SceneObject> offMark;                      // shown while it is off
  Ref<SceneObject> exclusiveIn;                  // of all toggles below this object, one is on
  Action changed;

  BOOST_DESCRIBE_CLASS(UiToggle, (UiControl), (mark, offMark, exclusiveIn, changed), (), (isOn))

 private:
  void Show();
  bool isOn = false;
};

/// Pointer events as events, for those who attach them at run time.
class UiPointerEvents : public UiPart, public PointerPressHandler, public PointerHoverHandler {
 public:
  void OnPointerEnter(const PointerEvent& event) override { onEnter.Raise(event); }
  void OnPointerExit(const PointerEvent& event) override { onExit.Raise(event); }
  void OnPointerDown(const PointerEvent& event) override { onDown.Raise(event); down.Run(); }
  void OnPointerUp(const PointerEvent& event) override { onUp.Raise(event); up.Run(); }

  Event<const PointerEvent&> onEnter, onExit, onDown, onUp;
  Action down, up;

  BOOST_DESCRIBE_CLASS(UiPointerEvents, (UiPart), (down, up), (), ())
};
