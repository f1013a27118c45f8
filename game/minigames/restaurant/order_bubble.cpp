#include "game/minigames/restaurant/order_bubble.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "engine/scene/tween.h"

void OrderBubble::ShowIngredients(const Order& order) {
  Object()->SetActive(true);
  Tweens::Cancel(Object());
  listing.Stop();
  for (const Ref<UiCloseUp>& panel : panels) panel->Object()->SetActive(false);
  Ingredients items = order.GetIngredients();
  items.insert(items.end(), order.GetDrinks().begin(), order.GetDrinks().end());
  showAlways = order.GetHintTime() <= 0;
  timerTime = timeLeft = std::max(order.GetHintTime(), minBubbleShowTime);
  Object()->SetLocalScale(0);
  Tweens::Scale(Object(), 1, showAnimationTime).SetEase(Ease::OutBack);
  isListing = true;
  listing = StartRoutine(List(std::move(items), order.BetweenHintTime));
}

Routine OrderBubble::List(Ingredients items, float between) {
  for (size_t i = 0; i < std::min(items.size(), panels.size()); ++i) {
    panels[i]->pictures = {items[i]->UiSprite()};
    panels[i]->Object()->SetActive(true);
    panels[i]->Object()->SetLocalScale(0);
    Tweens::Scale(panels[i]->Object(), 1, 0.5f).SetEase(Ease::OutBounce);
    co_await Seconds(between);
  }
  isListing = false;
  OnListingComplete.Raise();
}

void OrderBubble::UpdateMaxTimerTime(float seconds) {
  seconds = std::max(seconds, minBubbleShowTime);
  timeLeft *= seconds / timerTime;
  timerTime = seconds;
}

void OrderBubble::Hide() {
  listing.Stop();
  isListing = false;
  timeLeft = 0;
  Tweens::Cancel(Object());
  Tweens::Scale(Object(), 0, showAnimationTime).OnComplete([this] { Object()->SetActive(false); });
}

void OrderBubble::FrameStep() {
  if (timeLeft <= 0 || isListing || showAlways) return;
  timeLeft -= Clock::DeltaTime();
  if (timeLeft <= 0) Hide();
}

REGISTER_COMPONENT(OrderBubble)
