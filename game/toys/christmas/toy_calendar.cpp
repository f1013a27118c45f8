/*
 * Moves the calendar between its hiding place and its place by the tree, and lets it pulse while
 * it stands there. Show cancels what is running and hands over to Appear or Disappear. isAway
 * stays set until Appear has landed, and meanwhile EnableIdleAnimation only notes the wish, which
 * the landing then carries out.
 */
#include "game/toys/christmas/toy_calendar.h"
#include "engine/scene/authored.h"
#include "engine/scene/tween.h"
#include "game/frame/audio/interaction_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/audio/ui_sounds.h"
#include "game/frame/input/collideable.h"
#include "game/frame/input/hover_feedback.h"
#include "game/frame/ui/popups_manager.h"

namespace {
constexpr float PULSE_SCALE = 1.1f;
constexpr float PULSE_TIME = 2;                // seconds each way
}

void ToyCalendar::SetPopupManager(PopupsManager* manager) { popupsManager = manager; }

void ToyCalendar::OnTouchEnd() {
  UnlockableItem::OnTouchEnd();
  ShowAdventCalendar();
}

void ToyCalendar::ShowAdventCalendar() {
  if (!popupsManager || isDeactivated) return;
  popupsManager->ShowPopup(Popups::AdventCalendar);
  SoundController::PlayUISound(UISounds::ButtonClick);
}

void ToyCalendar::EnableIdleAnimation(bool isEnabled) {
  isPulsateAnimEnabled = isEnabled;
  if (!isAway) PlayPulsateAnimation();
}

void ToyCalendar::PlayPulsateAnimation() {
  // Cancels every tween of the object, not just the pulse. Run during a move, it would stop the
  // calendar halfway.
  Tweens::Cancel(Object());
  Object()->SetLocalScale(1);
  if (isPulsateAnimEnabled) Tweens::Scale(Object(), PULSE_SCALE, PULSE_TIME).SetEase(Ease::InQuad).SetThereAndBack();
}

// ---- Coming and going ----

void ToyCalendar::ApplyAfterUnlockPosition() { Object()->SetLocalPosition(afterUnlockTransform->LocalPosition()); }

void ToyCalendar::Show(bool isEnabled) {
  if (isDeactivated) return;                   // it may still be on its way out
  Tweens::Cancel(Object());
  isAway = true;
  if (isEnabled) Appear();
  else Disappear();
}

void ToyCalendar::Appear() {
  SceneObject* toy = Object();
  toy->SetActive(true);
  toy->SetLocalScale(0);
  toy->SetLocalPosition(moveTransform->LocalPosition());
  Tweens::MoveLocal(toy, afterUnlockTransform->LocalPosition(), 1).SetEase(Ease::OutBounce).OnComplete([this] {
    isAway = false;
    // Waits for the move, which takes 1 second, and not for the scaling, which is done after 0.6.
    PlayPulsateAnimation();
  });
  Tweens::Scale(toy, 1, 0.6f).SetEase(Ease::OutBounce);
  SoundController::PlayInteractionSound(InteractionSounds::BoxDrop, {.spatial = true, .x = Position().x});
}

void ToyCalendar::Disappear() {
  SceneObject* toy = Object();
  // A cancelled Appear may have left it small and halfway, so it leaves from full size and its
  // proper place.
  toy->SetLocalScale(1);
  ApplyAfterUnlockPosition();
  // The shrinking ends first, after 0.5 seconds, so it is switched off when there is nothing left
  // to see.
  Tweens::MoveLocal(toy, moveTransform->LocalPosition(), 0.7f).SetEase(Ease::OutQuart).OnComplete([this] { Object()->SetActive(false); });
  Tweens::Scale(toy, 0, 0.5f).SetEase(Ease::OutQuart);
}

void ToyCalendar::HidePermanently(bool playAnimation) {
  // Must come before isDeactivated is set, because Show does nothing once it is.
  if (playAnimation) Show(false);
  else Object()->SetActive(false);
  isDeactivated = true;
}

REGISTER_COMPONENT(ToyCalendar)
