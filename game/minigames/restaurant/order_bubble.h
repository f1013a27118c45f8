#pragma once
#include "game/frame/ui/ui_close_up.h"
#include "game/minigames/restaurant/order.h"

/// A customer's speech bubble. It lists the order, one thing after the other, and then it is gone: the player remembers it.
class OrderBubble : public Component {
 public:
  void ShowIngredients(const Order& order);
  void Hide();
  void UpdateMaxTimerTime(float seconds);      // it has stayed for the same share of it
  bool IsListingInProgress() const { return isListing; }
  void FrameStep() override;
  Event<> OnListingComplete;

  std::vector<Ref<UiCloseUp>> panels;          // one for each thing, in order
  float showAnimationTime = 0.25f;
  float minBubbleShowTime = 1.5f;              // seconds that it stays at least

  BOOST_DESCRIBE_CLASS(OrderBubble, (Component), (panels, showAnimationTime, minBubbleShowTime), (), ())

 private:
  Routine List(Ingredients items, float between);

  bool isListing = false, showAlways = false;
  float timeLeft = 0, timerTime = 1;           // seconds
  RoutineHandle listing;
};
