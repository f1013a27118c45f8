/*
 * While a creature is carried, looks each frame for a registered, free item at its place and marks
 * that one as hovering. At most one item is active through this search: a new find stops the one
 * before, and finding nothing stops it too. The items animate themselves and ask back here for the
 * curve.
 */
#include "game/frame/input/hover_feedback_controller.h"
#include "engine/physics/collider_2d.h"
#include "engine/scene/authored.h"
#include "game/frame/input/draggable.h"
#include "game/frame/input/hover_feedback.h"
#include "game/frame/input/input_manager.h"

namespace {
constexpr float OVERLAP_SIZE = 0.5f;           // units around the carried creature's middle
}

void HoverFeedbackController::Created() { instance = this; }

void HoverFeedbackController::AddNewHoverFeedback(HoverFeedback* feedback) { hoverFeedbackComponents.push_back(feedback); }

// Without a curve the share is used as it is, so things swell evenly.
float HoverFeedbackController::Swell(float share) const { return animationCurves.empty() ? share : animationCurves.front().At(share); }

void HoverFeedbackController::StopHover() {
  if (instance) instance->StopActiveHover();
}

void HoverFeedbackController::StopActiveHover() {
  if (activeHoverFeedback) activeHoverFeedback->Hovering = false;
  activeHoverFeedback = nullptr;
}

HoverFeedback* HoverFeedbackController::TryMatchInstance(const SceneObject* object) const {
  for (const Ref<HoverFeedback>& feedback : hoverFeedbackComponents)
    if (feedback && feedback->Object() == object && object->IsActive()) return feedback.Get();
  return nullptr;
}

bool HoverFeedbackController::CheckForNewHoverFeedback(HoverFeedback*& found) {
  found = nullptr;
  // Taking the front needs a creature in the list, which FrameStep checks first. The entry itself
  // may be null if the creature is gone.
  const Touchable* carried = InputManager::instance->DraggingAnimals().front().Get();
  if (!carried) return false;
  for (const Collider2D* shape : Physics2D::FindInBox(carried->Position().XY(), {OVERLAP_SIZE, OVERLAP_SIZE})) {
    HoverFeedback* feedback = TryMatchInstance(shape->Object());
    // Shapes that are unregistered or busy are passed over, so a free item among the later ones
    // can still be found.
    if (!feedback || !feedback->CanHover) continue;
    // The old one is stopped before the new one is stored, as stopping also clears the active
    // reference.
    if (activeHoverFeedback != feedback) StopActiveHover();
    activeHoverFeedback = found = feedback;
    feedback->Hovering = true;
    return true;
  }
  return false;
}

void HoverFeedbackController::FrameStep() {
  // Once nothing is carried, the active item is left as it is; StopHover ends its swelling.
  if (!InputManager::instance || !InputManager::instance->IsDraggingAnimal()) return;
  HoverFeedback* found = nullptr;
  if (!CheckForNewHoverFeedback(found)) StopActiveHover();
}

REGISTER_COMPONENT(HoverFeedbackController)
