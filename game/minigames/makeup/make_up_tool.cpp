/*
 * Moves a tool between its place on the table, the player's hand and the waiting corner. It is led
 * either by a finger that drags it or by one that rubs the face, and isHeld gives the first of
 * them precedence. Each way out of the hand goes through LeaveHand, which clears the state, fades
 * the sound and cancels running motion before a new one starts. Movement in the hand passes
 * through MoveTo, which tells listeners and keeps the sound alive.
 */
#include "game/minigames/makeup/make_up_tool.h"
#include "engine/render/camera.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "game/frame/input/grasp.h"
#include "game/minigames/makeup/make_up_sounds.h"

namespace {
constexpr float MOVE_ANIM_DURATION = 0.73f, RETURN_TIME = 0.584f;
constexpr float WIGGLE = 16, WIGGLE_TIME = 0.12f;            // degrees; seconds each way
constexpr float SOUND_FADE = 0.2f, SILENT_AFTER = 0.25f;
constexpr Vec2 TIP{-0.42f, 0.44f};             // shares of the picture, from its middle
constexpr Vec2 CORNER{-115, -995};             // anchored as on the table: where it waits

MakeUpSounds SoundOf(MakeUpType type) {
  switch (type) {
    case MakeUpType::Eyelids: return MakeUpSounds::Eyelids;
    case MakeUpType::Eyelash: return MakeUpSounds::Eyelash;
    case MakeUpType::Blush: return MakeUpSounds::Blush;
    default: return MakeUpSounds::Facepaint;
  }
}
}  // namespace

// Taken before anything moves the tool, as both the way back and the way out of sight start from
// it.
void MakeUpTool::Created() { initialPos = Find<UiRect>()->AnchoredPosition(); }

void MakeUpTool::SetData(const TableAsset<MakeUpToolData>& toolData, float delay) {
  data = toolData;
  picture->picture = data->toolSprite;
  Object()->SetLocalAngle(restAngle);
  Tweens::Cancel(picture->Object());
  picture->Object()->SetLocalScale(0);
  Tweens::Scale(picture->Object(), 1, MOVE_ANIM_DURATION).SetEase(Ease::OutBounce).SetDelay(delay);
}

Vec2 MakeUpTool::Tip() const {
  const Vec2 size = picture->Find<UiRect>()->Size();
  // A picture of 200 by 200 has its tip at -84, 88 from the middle. Going through the picture's
  // own space keeps this right at whatever angle the tool is turned.
  const Vec3 at = picture->Object()->ToWorld({size.x * TIP.x, size.y * TIP.y, 0});
  return {at.x, at.y};
}

// ---- In the hand ----

void MakeUpTool::OnPointerClick(const PointerEvent&) {
  SceneObject* shown = picture->Object();
  if (isCurrentlyActive || Tweens::IsRunning(shown)) return;
  Tweens::Rotate(shown, WIGGLE, WIGGLE_TIME).SetEase(Ease::InOutSine).SetThereAndBack(2);
}

void MakeUpTool::OnDragBegin(const PointerEvent& event) {
  if (!isShown) return;                        // another finger pressed it before it was put away
  if (Grasp::IsHeld(event)) return;
  OnToolClick.Raise(this);
  TakeUp();
  // From here on PaintAt and LeaveFace do nothing, until LeaveHand clears it.
  isHeld = true;
  OnDrag(event);
}

void MakeUpTool::TakeUp() {
  OnTakenUp.Raise();
  isCurrentlyActive = true;
  // A slide to the corner may still be running and would pull the tool from the finger.
  Tweens::Cancel(Object());
  Tweens::Rotate(Object(), AngleInUse(), MOVE_ANIM_DURATION / 2);
}

void MakeUpTool::MirrorFor(FaceDirection side) {
  const bool mirrored = data->Type() == MakeUpType::Blush && side == FaceDirection::Right;
  // The side is remembered even while the tool lies still; TakeUp then turns it to the right
  // angle.
  if (std::exchange(isMirrored, mirrored) != mirrored && isCurrentlyActive) Tweens::Rotate(Object(), AngleInUse(), MOVE_ANIM_DURATION / 2);
}

void MakeUpTool::OnDrag(const PointerEvent& event) {
  if (isCurrentlyActive && !Grasp::IsLed(event)) MoveTo(event.position);
}

void MakeUpTool::OnDragEnd(const PointerEvent& event) {
  if (!Grasp::IsHeld(event)) LetGo();
}

/// Unless another finger holds it: a hand that rests on the face doesn't take it away.
void MakeUpTool::PaintAt(Vec2 pixels) {
  if (isHeld) return;
  if (!isCurrentlyActive) TakeUp();
  // Moves the tool by what its tip lacks: at 500, 300 with the tip at 420, 380, a finger at 400,
  // 400 brings it to 480, 320.
  MoveTo(Position().XY() + pixels - Tip());
}

void MakeUpTool::LeaveFace() {
  if (!isHeld) LetGo();
}

void MakeUpTool::MoveTo(Vec2 pixels) {
  SetPosition({pixels.x, pixels.y, Position().z});
  stillFor = 0;
  OnToolMove.Raise(this);
}

void MakeUpTool::LetGo() {
  if (!isCurrentlyActive) return;
  LeaveHand();
  Find<UiRect>()->MoveTo(CORNER, MOVE_ANIM_DURATION).SetEase(Ease::OutSine);
  Tweens::Rotate(Object(), 0, MOVE_ANIM_DURATION / 2);       // it is drawn leaning by 45 degrees
}

void MakeUpTool::FrameStep() {
  stillFor += Clock::DeltaTime();
  // MoveTo sets the time back to 0, so the sound fades once the tool has rested for a quarter of a
  // second.
  if (stillFor > SILENT_AFTER) StopPaintingSound();
}

void MakeUpTool::PlayPaintingSound() {
  // A sound that still plays is left alone, so repeated calls don't start it anew.
  if (!currentAudioSource.Get()) currentAudioSource.Start(SoundController::Play(SoundOf(data->Type()), {.fade = SOUND_FADE, .loop = true}));
}

void MakeUpTool::StopPaintingSound() { currentAudioSource.Stop(SOUND_FADE); }

// ---- On the table ----

void MakeUpTool::LeaveHand() {
  isCurrentlyActive = isHeld = false;
  StopPaintingSound();
  Tweens::Cancel(Object());
}

void MakeUpTool::MoveToInitialPosition() {
  LeaveHand();
  // The tool has left the hand by now, so an OnDragEnd that follows finds it inactive and LetGo
  // doesn't send it to the corner.
  Pointers::EndDrags(Object());
  Find<UiRect>()->MoveTo(initialPos, RETURN_TIME).SetEase(Ease::OutSine);
  Tweens::Rotate(Object(), restAngle, MOVE_ANIM_DURATION / 2);
}

void MakeUpTool::Show(bool isEnabled) {
  isShown = isEnabled;
  if (isEnabled) {
    Object()->SetActive(true);
    return MoveToInitialPosition();
  }
  LeaveHand();
  // It is switched off only after the slide, or it would vanish on the spot.
  Find<UiRect>()->MoveTo(initialPos + Vec2(Find<UiRect>()->Width() * 4, 0), RETURN_TIME).OnComplete([this] { Object()->SetActive(false); });
}

REGISTER_COMPONENT(MakeUpTool)
