/*
 * Animates how controls squash and fade. A press, or a change in whether a control looks switched
 * off, puts it in a shared list; StepAll moves what is in there and drops what has come to rest.
 * Change adds the present state to the look that it is given.
 */
#include "engine/ui/ui_button.h"
#include "engine/scene/clock.h"

// Pressing follows the finger at once; letting go swings a little beyond the authored size, like something soft.

namespace {

// A spring doesn't overshoot from a brake of 2 × sqrt(pull) on: 2 × sqrt(2500) = 100. For the
// release that would be about 53, so 22 lets it swing.
constexpr float PRESS_PULL = 2500, PRESS_BRAKE = 100;      // per second squared, per second: no overshoot
constexpr float RELEASE_PULL = 700, RELEASE_BRAKE = 22;
constexpr float FADE_TIME = 0.12f;                         // seconds to look switched off

std::vector<Ref<UiControl>> springing;

}  // namespace

Event<const std::string&> UiControl::onSound;

bool UiControl::IsInteractable() const {
  if (!interactable || !IsActiveAndEnabled()) return false;
  // Starts at the control's own object, so a group beside it counts too; a disabled group doesn't.
  for (const SceneObject* at = Object(); at; at = at->Parent())
    if (UiGroup* group = at->Find<UiGroup>(); group && group->IsEnabled() && !group->interactable) return false;
  return true;
}

void UiControl::OnPointerDown(const PointerEvent& event) {
  if (!IsInteractable()) return;
  finger = event.finger;
  StartSpring();
}

void UiControl::OnPointerUp(const PointerEvent& event) {
  // A second finger that went down later has replaced the first in `finger`, so the first one's
  // release changes nothing.
  if (event.finger == finger) finger = -1;
}

void UiControl::Enabled() {
  UiPart::Enabled();
  squash = squashSpeed = 0;
  faded = looksOff = !interactable;
}

void UiControl::Disabled() {
  UiPart::Disabled();
  finger = -1;
}

void UiControl::Change(UiLook& look) const {
  bool off = !interactable || !look.isInteractable;
  static uint64_t drawnFrame = 0, drawnBefore = 0;
  // Shared by all controls: the first call in a frame moves the previous drawn frame to
  // `drawnBefore`. Only when that was the frame just before does a change fade in; otherwise it is
  // shown at once.
  if (drawnFrame != Clock::Frame()) drawnBefore = std::exchange(drawnFrame, Clock::Frame());
  if (off != looksOff) {
    looksOff = off;
    if (drawnBefore + 1 == drawnFrame) StartSpring();
    else const_cast<UiControl*>(this)->faded = off;        // nobody saw the last frame: a script takes its picture now
  }
  if (squash != 0 && pressedScale != 1) {
    // Squash falls below 0 while it swings back: -0.1 with a `pressedScale` of 0.9 gives 1.01,
    // slightly larger than authored.
    float scale = LerpFree(1, pressedScale, squash);
    Vec3 centre = Object()->ToWorld(Box()->LocalArea().Center());
    Mat34 own;
    own.x.x = own.y.y = scale;
    // Keeps the centre in place: at x = 100 and scale 0.9 the origin is 10, and 100 × 0.9 + 10 is
    // 100 again.
    own.origin = {centre.x * (1 - scale), centre.y * (1 - scale), 0};
    look.squash = look.squash * own;
    look.isSquashed = true;
  }
  if (squash > 0) look.tint = look.tint * Lerp(Color::WHITE, pressedColor, squash);
  if (faded * disabledColor.a > look.veil.a) look.veil = disabledColor.WithAlpha(faded * disabledColor.a);
}

void UiControl::StartSpring() const {
  if (std::exchange(isSpringing, true)) return;
  springing.push_back(const_cast<UiControl*>(this));
}

bool UiControl::Spring(float seconds) {
  // A finger that slides off lets the control spring back, and presses it again on return. Until
  // it is lifted, the control stays in the list.
  const PointerEvent* press = finger >= 0 ? Pointers::Find(finger) : nullptr;
  bool down = press && press->hit.object && press->hit.object->IsChildOf(Object());
  float target = down ? 1 : 0, pull = down ? PRESS_PULL : RELEASE_PULL, brake = down ? PRESS_BRAKE : RELEASE_BRAKE;
  constexpr float STEP = 1 / 240.0f;             // stays calm in long frames
  for (float left = std::min(seconds, 0.1f); left > 0; left -= STEP) {
    float time = std::min(left, STEP);
    squashSpeed += ((target - squash) * pull - squashSpeed * brake) * time;
    squash += squashSpeed * time;
  }
  faded = MoveTowards(faded, looksOff, seconds / FADE_TIME);
  if (finger >= 0 || faded != float(looksOff) || std::abs(squash) > 0.002f || std::abs(squashSpeed) > 0.05f) return false;
  squash = squashSpeed = 0;
  return true;
}

void UiControl::StepAll(float seconds) {
  for (size_t i = 0; i < springing.size();) {
    UiControl* control = springing[i].Get();
    if (control && !control->Spring(seconds)) {
      ++i;
      continue;
    }
    if (control) control->isSpringing = false;
    // The last one fills the gap, and `i` stays so that it gets its step too.
    springing[i] = springing.back();
    springing.pop_back();
  }
}
