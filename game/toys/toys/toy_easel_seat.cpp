#include "game/toys/toys/toy_easel_seat.h"
#include "engine/scene/authored.h"
#include "engine/scene/tween.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/talk/mind_bubble.h"
#include "game/frame/input/collideable.h"

namespace {
constexpr float SEAT_SCALE_ANIM_DURATION = 0.19f;        // seconds, as all times here
constexpr float SEAT_EQUIPPED_SCALE = 0.94f;             // its height under a creature
constexpr float VIEW_ANIM_TIMER_THRESHOLD = 4;           // of admiring
constexpr float NO_TAPS = 0.25f;                         // after sitting down
constexpr float TAKE_OFF = 0.34f;                        // from the squat until it is in the air
constexpr float GAME_SIZE = 80;                          // of its picture in the thought bubble, pixels
}  // namespace

/// A finger that landed on the rider or the canvas also lifts there, not over the stool.
bool ToyEaselSeat::HasSwipedOnItem() const {
  const bool takesRiderOut = state == ToyState::Equipped && activeTouch->gesture == TouchGesture::Swipe;
  return takesRiderOut || HasStrayed();
}

void ToyEaselSeat::OnTouchEnd() {
  ToyBase::OnTouchEnd();
  if (state == ToyState::Equipped && equipedTimer > NO_TAPS && !hasDrawings()) showDrawingGame();
}

void ToyEaselSeat::EndEquip() {
  ToyBase::EndEquip();
  Tweens::Cancel(cushion.Get());
  Tweens::Scale(cushion.Get(), {1, SEAT_EQUIPPED_SCALE, 1}, SEAT_SCALE_ANIM_DURATION / 1.5f).SetEase(Ease::OutQuad);
  SetUsualPace();
  isAdmiringDrawings = hasDrawings();
  if (isAdmiringDrawings) {
    animal->PlayRandomAnimation(animal->animList->ScalesReactionEmotions);
    animal->mindBubble->Show(MindBubbleState::AdmiringDrawing, VIEW_ANIM_TIMER_THRESHOLD);
  } else {
    animal->PlayAnimation(animal->Animations().sad, true);
    animal->mindBubble->ShowCustomIcon(drawingGame, GAME_SIZE, timeInToy);
  }
  animal->PlayAnimation(animal->Animations().interested.left, true);
}

void ToyEaselSeat::EquipedUpdate() {
  ToyBase::EquipedUpdate();
  if (!isAdmiringDrawings || equipedTimer < VIEW_ANIM_TIMER_THRESHOLD) return;
  animal->PlayAnimation(animal->Animations().neutral, true);
  StopAdmiring();
}

void ToyEaselSeat::StopAdmiring() {
  isAdmiringDrawings = false;
  if (animal && animal->mindBubble->IsShowing()) animal->mindBubble->Hide();
}

void ToyEaselSeat::BeginRemove() {
  ToyBase::BeginRemove();
  StopAdmiring();
  Tweens::Cancel(cushion.Get());
  Tweens::Scale(cushion.Get(), 1, SEAT_SCALE_ANIM_DURATION).SetEase(Ease::OutQuad).SetDelay(jump ? TAKE_OFF : 0);
}

void ToyEaselSeat::EndRemove() {
  StopAdmiring();
  ToyBase::EndRemove();
  Tweens::Cancel(cushion.Get());
  cushion->SetLocalScale(1);
}

REGISTER_COMPONENT(ToyEaselSeat)
