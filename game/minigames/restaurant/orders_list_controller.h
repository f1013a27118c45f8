#pragma once
#include <deque>
#include <map>
#include "engine/ui/ui_image.h"

BOOST_DEFINE_ENUM_CLASS(OrderCardState, Completed, InProgress, Pending, Failed)

/// An order's ticket. One of its labels shows, for its state.
class OrderCard : public Component {
 public:
  void SetState(OrderCardState state);
  /// The old label fades, then the new one comes; each in so many seconds.
  void TransitionToState(OrderCardState state, float duration, std::function<void()> onComplete = nullptr);
  Tween MoveTo(float x, float seconds);
  void PutAt(float x);

  std::map<OrderCardState, Ref<UiImage>> orderLabels;

  BOOST_DESCRIBE_CLASS(OrderCard, (Component), (orderLabels), (), ())
};

/// The rail along which the tickets slide: the current one to the front, the next ones behind it, and what is done leaves.
class OrdersListController : public Component {
 public:
  void SetupOrders(int count);                 // once, with the first customer
  void CompleteOrder(bool isSuccess);
  void Created() override;

  std::vector<Ref<OrderCard>> orderCards;
  float completedX = -380, inProgressX = -180, firstPendingX = 40, endX = -700, startX = 700, pendingSpacing = 150;    // canvas units
  float cardMoveTime = 1.5f, cardExitTime = 0.5f, cardToCompleteMoveTime = 0.4f;                       // seconds

  BOOST_DESCRIBE_CLASS(OrdersListController, (Component),
                       (orderCards, completedX, inProgressX, firstPendingX, endX, startX, pendingSpacing, cardMoveTime, cardExitTime,
                        cardToCompleteMoveTime), (), ())

 private:
  Routine ShowCards(bool isSuccess, bool firstCard);

  std::deque<Ref<OrderCard>> orderQueue;       // rest, or wait in line
  Ref<OrderCard> pendingCard;                  // of the current order
  int orderCount = 0;                          // not ended
  RoutineHandle show;
};
