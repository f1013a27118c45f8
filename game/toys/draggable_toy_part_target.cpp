/*
 * Keeps the list of slots and which part holds each. A drop goes through TryAddPart, which places
 * the part at once, while a tapped part only gets its slot reserved by AddPartAndGetPos and flies
 * there itself.
 */
#include "game/toys/draggable_toy_part_target.h"
#include <algorithm>
#include "engine/scene/authored.h"
#include "game/frame/input/hover_feedback.h"
#include "game/toys/draggable_toy_part.h"

namespace {
bool IsTaken(const ToyPartTargetData& slot) { return bool(slot.toyPart); }
}  // namespace

void DraggableToyPartTarget::Created() {
  if (!scalingFeedback) scalingFeedback = Find<HoverFeedback>();
}

bool DraggableToyPartTarget::IsFull() const { return std::ranges::all_of(data, IsTaken); }
bool DraggableToyPartTarget::HasParts() const { return std::ranges::any_of(data, IsTaken); }

const SceneObject* DraggableToyPartTarget::AddPartAndGetPos(DraggableToyPart* part) {
  // With the first slot taken and two free, the second is given. The same part isn't recognised,
  // so a caller must not add it twice.
  const auto slot = std::ranges::find_if_not(data, IsTaken);
  if (slot == data.end()) return nullptr;
  slot->toyPart = part;
  return slot->pos.Get();
}

bool DraggableToyPartTarget::TryAddPart(DraggableToyPart* part) {
  const SceneObject* place = AddPartAndGetPos(part);
  if (!place) return false;
  part->SetPosition(place->Position());
  // Runs after the part has been placed, so listeners find it in its slot. A reserved slot doesn't
  // lead here, even if it is the last.
  if (IsFull()) onAllTargetsFilled.Run();
  return true;
}

void DraggableToyPartTarget::Settle() {
  for (const ToyPartTargetData& slot : data)
    if (slot.toyPart) slot.toyPart->SetPosition(slot.pos->Position());
}

void DraggableToyPartTarget::Clear() {
  // Only frees the slots. A part's own InTargetArea stays set until it is hidden or shown anew.
  for (ToyPartTargetData& slot : data) slot.toyPart = nullptr;
}

REGISTER_COMPONENT(DraggableToyPartTarget)
