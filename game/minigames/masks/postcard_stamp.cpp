/*
 * Keeps a sticker at the point where a finger holds it, whether its own drag events lead it or a
 * list cell does so through Hold and Release. The point is stored in pixels and applied again in
 * LateStep, so the sticker stays there while the camera moves. Events report touch, place and
 * release; after Stick it neither moves nor reports a release.
 */
#include "game/minigames/masks/postcard_stamp.h"
#include "engine/render/camera.h"
#include "engine/scene/authored.h"
#include "engine/scene/tween.h"
#include "game/frame/input/grasp.h"

namespace {
constexpr float GROW_TIME = 0.5f;
constexpr float EDGE = 0.85f;                  // units that it keeps from the screen's edges
}  // namespace

void PostcardStamp::Init(const PictureAsset& sprite, float scale, bool flip) {
  picture->sprite = sprite;
  Object()->SetLocalScale(0);
  // Mirrored means a negative width: 0.75 becomes (-0.75, 0.75, 1).
  Tweens::Scale(Object(), {flip ? -scale : scale, scale, 1}, GROW_TIME).SetEase(Ease::OutElastic);
}

void PostcardStamp::MoveTo(Vec2 pixels) {
  if (isStuck) return;
  const Camera* camera = Camera::Main();
  const Vec3 view = camera->Position(), at = camera->ToWorld(pixels);
  // With a camera size of 4.3 the middle stays within 3.45 units above and below the camera's.
  const Vec2 reach(camera->HalfWidth() - EDGE, camera->orthographicSize - EDGE);
  SetPosition({std::clamp(at.x, view.x - reach.x, view.x + reach.x), std::clamp(at.y, view.y - reach.y, view.y + reach.y), Position().z});
  OnStickerTouch.Raise(Position());
}

void PostcardStamp::OnDragBegin(const PointerEvent& event) {
  // The way since the press, less this event's delta, which OnDrag adds. Pressed at 100, now at
  // 112 with a delta of 5: 7 here, 12 after OnDrag.
  if (!Grasp::IsHeld(event)) held = Camera::Main()->ToScreen(Position()) + event.position - event.delta - event.pressPosition;
}

/// By as much as the finger: so it doesn't jump when another one goes on with it.
void PostcardStamp::OnDrag(const PointerEvent& event) {
  if (!Grasp::IsLed(event)) Hold(held.value_or(Camera::Main()->ToScreen(Position())) + event.delta);
}

void PostcardStamp::OnDragEnd(const PointerEvent& event) {
  if (!Grasp::IsHeld(event)) Release();
}

void PostcardStamp::Hold(Vec2 pixels) {
  // Stored before MoveTo limits it: past the edge the sticker waits until the finger is back.
  held = pixels;
  MoveTo(pixels);
}

void PostcardStamp::LateStep() {
  if (held && !IsEnding()) MoveTo(*held);
}

void PostcardStamp::Release() {
  // Cleared first, or LateStep would pull it back to the old point.
  held.reset();
  if (!isStuck) OnStickerRelease.Raise(this);
}

REGISTER_COMPONENT(PostcardStamp)
