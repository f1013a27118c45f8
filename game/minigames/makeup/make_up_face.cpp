/*
 * Turns the presses, drags and lifts of a single finger into rub and let-go events. Events from a
 * finger that the painter doesn't hold are dropped, so a stroke never jumps between two.
 */
#include "game/minigames/makeup/make_up_face.h"
#include "engine/scene/authored.h"

void MakeUpFace::OnPointerDown(const PointerEvent& event) {
  const bool isTaken = painter.Get() >= 0;
  if (!painter.TryTake(event.finger, event.position)) return;
  if (isTaken) OnLetGo.Raise();                // a new stroke begins here
  OnRub.Raise(event.position);
}

void MakeUpFace::OnDrag(const PointerEvent& event) {
  if (!painter.Is(event.finger)) return;
  painter.Step(event.position);
  OnRub.Raise(event.position);
}

void MakeUpFace::OnPointerUp(const PointerEvent& event) {
  if (!painter.Is(event.finger)) return;
  painter.LetGo();
  OnLetGo.Raise();
}

REGISTER_COMPONENT(MakeUpFace)
