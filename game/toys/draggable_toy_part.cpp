/*
 * Lets a finger carry a part of a toy into a slot. Show brings the part out and enables its
 * collider; OnTouch picks it up, FrameStep moves it and looks for a target below, and OnTouchEnd
 * puts it in a slot or sends it home. InTargetArea marks a part that has its slot and can't be
 * picked up again, until OnHidden clears it. Rest comes before each new state, so that no old
 * tween or touch works against it.
 */
#include "game/toys/draggable_toy_part.h"
#include "engine/scene/authored.h"
#include "game/frame/input/hover_feedback.h"
#include "game/frame/scenes/room.h"
#include "game/toys/draggable_toy_part_target.h"
#include "game/toys/toy_base.h"

namespace {

constexpr float WAY_TIME = 0.5f;               // seconds, home or to a slot

Vec3 Below(const PelTouch& finger) {
  const Camera* view = Room::View();
  // Without a camera the position that comes with the touch has to do.
  return view ? view->ToWorld(finger.screenPos.XY()) : finger.pos;
}

}  // namespace

void DraggableToyPart::Created() {
  if (!toy) toy = FindInParents<ToyBase>();
  if (!col) col = Find<Collider2D>();
  if (!spriteRenderer) spriteRenderer = FindInChildren<SpriteRenderer>();
  originalParent = Object()->Parent();
  initialPos = Object()->LocalPosition();
  // Hidden until Show: at scale 0, and with the collider switched off by Rest.
  Object()->SetLocalScale(0);
  Rest();
}

void DraggableToyPart::Rest() {
  Tweens::Cancel(Object());
  col->SetEnabled(false);
  StopHovering();
  activeTouch = nullptr;
}

void DraggableToyPart::Show(float delay, float alpha) {
  Rest();
  OnHidden();                                  // it may still have been fading
  Color shown = spriteRenderer->color;
  shown.a = alpha;
  spriteRenderer->SetColor(shown);
  Object()->SetLocalScale(0);
  Tweens::Scale(Object(), SHOWN_SCALE, SCALING_DURATION).SetDelay(delay).SetEase(Ease::OutElastic).OnComplete([this] { col->SetEnabled(true); });
}

void DraggableToyPart::Hide(float delay, bool fadeOut, float customDuration) {
  Rest();
  const float seconds = customDuration > 0 ? customDuration : SCALING_DURATION;
  // Fading leaves the scale as it was and shrinking leaves the colour, so Show sets both anew.
  Tween tween = fadeOut ? Tweens::Value(Object(), spriteRenderer->color, Color(1, 1, 1, 0), seconds, [this](const Color& color) { spriteRenderer->SetColor(color); })
                        : Tweens::Scale(Object(), 0, seconds);
  tween.SetDelay(delay).SetEase(Ease::OutCubic).OnComplete([this] { OnHidden(); });
}

void DraggableToyPart::OnHidden() {
  Object()->SetParent(originalParent.Get(), false);
  Object()->SetLocalPosition(initialPos);
  InTargetArea = false;
}

void DraggableToyPart::AutoMoveToTarget(const SceneObject& slot, float delay, bool forceTargetImmediately) {
  Rest();
  Object()->SetLocalScale(SHOWN_SCALE);        // it may still have been growing
  // Otherwise the part counts as placed only on landing.
  if (forceTargetImmediately) InTargetArea = true;
  Tweens::Move(Object(), slot.Position(), WAY_TIME).SetDelay(delay).SetEase(Ease::InOutSine).OnComplete([this] {
    InTargetArea = true;
    PlayPartPlacementSound();
  });
}

// ---- In the hand ----

void DraggableToyPart::OnTouch(const PelTouchPtr& touch) {
  // The collider of a dropped part stays enabled, so InTargetArea is what keeps it in its slot.
  if (!toy || !toy->CanInteractWithParts() || InTargetArea || !col->IsEnabled() || JoinsHand(touch)) return;
  Touchable::OnTouch(touch);
  toy->ResetInactivityTimer();
  toy->equipedTimer = 0;
  // It may be caught on its flight home.
  Tweens::Cancel(Object());
  // Keeps the grabbed point under the finger. With the part at x 3 and the finger at 2.5 the
  // offset is 0.5, so a finger at 4 puts the part at 4.5.
  touchOffset = Position() - Below(*touch);
}

void DraggableToyPart::FrameStep() {
  if (!activeTouch || !toy) return;
  toy->ResetInactivityTimer();
  if (GoesOnInHand()) touchOffset = Position() - Below(*activeTouch);
  // Comes before the check for the end, as OnTouchEnd drops the part onto the target found here.
  CheckForTargetAreaCollision();
  if (activeTouch->HasEnded()) return OnTouchEnd();
  toy->equipedTimer = 0;
  const Vec3 place = Below(*activeTouch) + touchOffset;
  SetPosition({place.x, place.y, draggingZPos});
}

void DraggableToyPart::CheckForTargetAreaCollision() {
  DraggableToyPartTarget* found = nullptr;
  // Looks around the part, not the finger, in a box as large as its collider. Of several targets
  // the last one found counts.
  for (const Collider2D* shape : Physics2D::FindInBox(Position().XY(), col->Bounds().Size()))
    if (shape->Tag() == targetTag)
      if (auto* target = shape->Find<DraggableToyPartTarget>()) found = target;
  // Must run before the new target is stored, as it calms the one still remembered.
  if (found != lastTouchedTargetArea.Get()) StopHovering();
  lastTouchedTargetArea = found;
  if (found && found->scalingFeedback) found->scalingFeedback->CanHover = found->scalingFeedback->Hovering = true;
}

void DraggableToyPart::StopHovering() {
  if (lastTouchedTargetArea && lastTouchedTargetArea->scalingFeedback) lastTouchedTargetArea->scalingFeedback->Hovering = false;
  lastTouchedTargetArea = nullptr;
}

/// One that is only tapped goes to the target by itself.
void DraggableToyPart::OnTouchEnd() {
  // Read before the base class ends the touch, because it needs activeTouch. A cancelled touch is
  // no tap.
  const bool isTapped = activeTouch && activeTouch->touch.phase == TouchPhase::Ended && !HasStrayed();
  Touchable::OnTouchEnd();
  auto* target = isTapped && toy ? toy->FindInChildren<DraggableToyPartTarget>() : nullptr;
  // A drop on a target comes first, then a tap, which also works if that target was full; else it
  // goes home.
  if (lastTouchedTargetArea && lastTouchedTargetArea->TryAddPart(this)) {
    PlayPartPlacementSound();
    InTargetArea = true;
  } else if (const SceneObject* slot = target ? target->AddPartAndGetPos(this) : nullptr) {
    // The slot is already kept for it, so it counts as placed from the start of the flight.
    AutoMoveToTarget(*slot, 0, true);
  } else {
    Tweens::MoveLocal(Object(), initialPos, WAY_TIME).SetEase(Ease::InOutSine);
  }
  StopHovering();
}

REGISTER_COMPONENT(DraggableToyPart)
