/*
 * Moves the order tickets along their rail. Created parks them all at startX, SetupOrders trims
 * them to the number of orders and calls the first, and CompleteOrder sends the current one away
 * and calls the next. A ticket that is done goes back to the end of the queue, so that a few can
 * serve many orders. ShowCards is a routine and the moves are tweens chained by OnComplete, so
 * CompleteOrder has to stop both kinds before the next round.
 */
#include "game/minigames/restaurant/orders_list_controller.h"
#include "engine/scene/authored.h"
#include "engine/scene/tween.h"
#include "game/frame/audio/sound_controller.h"
#include "game/minigames/restaurant/food_game_sounds.h"

namespace {
constexpr float FIRST_MOVE_EARLIER = 1.2f, PAUSE = 0.1f, NEXT_CARD = 0.5f;             // seconds
constexpr float FIRST_FADE = 0.3f, FADE = 1.2f, RESULT_FADE = 0.8f;
constexpr float SOUND_TIME = 0.8f;             // after which the sound of success is cut
}  // namespace

// ---- A ticket ----

void OrderCard::SetState(OrderCardState state) {
  for (const auto& [of, label] : orderLabels) {
    Tweens::Cancel(label->Object());
    label->Object()->SetActive(of == state);
    label->SetColor({1, 1, 1, 1});
  }
}

void OrderCard::TransitionToState(OrderCardState state, float duration, std::function<void()> onComplete) {
  for (const auto& [of, label] : orderLabels) {
    if (!label->Object()->IsActive()) continue;
    Tweens::Fade(label->Object(), 0, duration);
  }
  // The delay hangs on the card itself, so that a cancel on the card also drops a change that is
  // still due. In all it takes twice the duration: RESULT_FADE of 0.8 makes 1.6 seconds.
  Tweens::Delay(Object(), duration, [=, this, onComplete = std::move(onComplete)] {
    SetState(state);
    SceneObject* label = orderLabels.at(state)->Object();
    // SetState has just made the label opaque, so it is cleared again before it fades in.
    orderLabels.at(state)->SetColor({1, 1, 1, 0});
    Tweens::Fade(label, 1, duration).OnComplete(onComplete ? onComplete : [] {});
  });
}

Tween OrderCard::MoveTo(float x, float seconds) {
  UiRect* rect = Find<UiRect>();
  return rect->MoveTo({x, rect->AnchoredPosition().y}, seconds);
}

void OrderCard::PutAt(float x) {
  UiRect* rect = Find<UiRect>();
  rect->SetAnchoredPosition({x, rect->AnchoredPosition().y});
}

// ---- The rail ----

void OrdersListController::Created() {
  for (const Ref<OrderCard>& card : orderCards) {
    card->PutAt(startX);
    card->SetState(OrderCardState::Pending);
    orderQueue.push_back(card);
  }
}

// The count must be at least 1: ShowCards takes the front ticket without asking, and CompleteOrder
// stops at exactly 0.
void OrdersListController::SetupOrders(int count) {
  orderCount = count;
  while (int(orderQueue.size()) > std::max(1, count)) orderQueue.pop_front();
  show = StartRoutine(ShowCards(false, true));
}

Routine OrdersListController::ShowCards(bool isSuccess, bool firstCard) {
  pendingCard = orderQueue.front();
  OrderCard* card = pendingCard.Get();
  orderQueue.pop_front();
  if (!isSuccess) SoundController::Play(FoodGameSounds::OrderMove);
  card->MoveTo(inProgressX, firstCard ? std::max(0.0f, cardMoveTime - FIRST_MOVE_EARLIER) : cardMoveTime + PAUSE)
      .SetEase(Ease::OutQuart)
      .OnComplete([=] { card->TransitionToState(OrderCardState::InProgress, firstCard ? FIRST_FADE : FADE); });
  co_await Seconds(cardMoveTime + PAUSE);
  for (int i = 0; i < std::min(orderCount - 1, int(orderQueue.size())); ++i) {
    SoundController::Play(FoodGameSounds::OrderMove);
    // With the default places they stand at 40, 190, 340, 490 and 640; the sixth would come to 790
    // and is held at startX, 700.
    orderQueue[size_t(i)]->MoveTo(std::min(firstPendingX + pendingSpacing * float(i), startX), cardMoveTime).SetEase(Ease::OutQuart);
    co_await Seconds(NEXT_CARD);
  }
}

void OrdersListController::CompleteOrder(bool isSuccess) {
  OrderCard* card = std::exchange(pendingCard, nullptr).Get();
  if (!card) return;
  if (isSuccess) {                             // else the next ticket is heard at once
    SoundController::Play(FoodGameSounds::OrderComplete, {.spatial = true, .duration = SOUND_TIME, .pitch = 1});
    SoundController::Play(FoodGameSounds::OrderMove);
  }
  // Without this, a change to InProgress that is still due would come over the result's label.
  Tweens::Cancel(card->Object());
  card->MoveTo(completedX, cardToCompleteMoveTime).OnComplete([=, this] {
    card->TransitionToState(isSuccess ? OrderCardState::Completed : OrderCardState::Failed, RESULT_FADE, [=, this] {
      SoundController::Play(FoodGameSounds::OrderMove);
      card->MoveTo(endX, cardExitTime).OnComplete([=, this] {
        card->PutAt(startX);
        card->SetState(OrderCardState::Pending);
      });
    });
  });
  show.Stop();
  if (--orderCount == 0) return;
  orderQueue.push_back(card);
  show = StartRoutine(ShowCards(isSuccess, false));
}

REGISTER_COMPONENT(OrderCard, OrdersListController)
