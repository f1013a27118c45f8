#include "game/minigames/restaurant/orders_list_controller.h"
#include "engine/base/find.h"
#include "engine/scene/authored.h"
#include "engine/scene/tween.h"
#include "game/frame/audio/sound_controller.h"
#include "game/minigames/restaurant/food_game_sounds.h"

void OrdersListController::SetupOrders(int count) {
  current = 0;
  orderCount = std::min(size_t(count), orderCards.size());
  for (size_t i = 0; i < orderCards.size(); ++i) {
    orderCards[i]->Object()->SetActive(i < orderCount);
    if (i < orderCount) SetState(i, i == 0 ? OrderCardState::InProgress : OrderCardState::Pending);
  }
}

void OrdersListController::CompleteOrder(bool isSuccess) {
  if (current >= orderCount) return;
  if (isSuccess) SoundController::Play(FoodGameSounds::OrderComplete);
  SoundController::Play(FoodGameSounds::OrderMove);
  SetState(current++, isSuccess ? OrderCardState::Completed : OrderCardState::Failed);
  if (current < orderCount) SetState(current, OrderCardState::InProgress);
}

void OrdersListController::SetState(size_t card, OrderCardState state) {
  SceneObject* object = orderCards[card]->Object();
  orderCards[card]->picture = FindOr(pictures, state);
  Tweens::Cancel(object);
  object->SetLocalScale(0.6f);
  Tweens::Scale(object, state == OrderCardState::InProgress ? 1.25f : 1, 0.5f).SetEase(Ease::OutBack);
}

REGISTER_COMPONENT(OrdersListController)
