#pragma once
#include "engine/ui/ui_layout.h"
#include "game/frame/ui/ui_close_up.h"
#include "game/minigames/restaurant/order.h"

/// A customer's speech bubble. It lists the order, one thing after the other, and then it is gone: the player remembers it.
class OrderBubble : public Component {
 public:
  void ShowIngredients(const Order& order);
  /// What lies on the plate pales, and what comes next jumps.
  void ShowServed(const Ingredient& ingredient);
  void Hide();
  void SetTimerTime(float seconds);
  void UpdateMaxTimerTime(float seconds);      // it has stayed for the same share of it
  bool IsListingInProgress() const { return isListing; }
  void FrameStep() override;
  Event<> OnListingComplete;

  std::vector<Ref<UiCloseUp>> panels;          // one for each thing, in order; each in a cell of its own
  Ref<UiLayout> layout;                        // of the cells: a row, or a grid where that is too long
  Ref<UiRect> safeArea;                        // it may reach as far as its left edge
  float itemScale = 1;                         // of the pictures
  Vec2 largestCell{230, 130};                  // of the grid
  float showAnimationTime = 0.25f;
  float minBubbleShowTime = 1.5f;              // seconds that it stays at least

  BOOST_DESCRIBE_CLASS(OrderBubble, (Component), (panels, layout, safeArea, itemScale, largestCell, showAnimationTime, minBubbleShowTime), (), ())

 private:
  Routine List(Ingredients items, size_t stacked, float between);
  void Arrange(const Ingredients& items, size_t stacked);
  void OpenCell(SceneObject& cell);
  Vec2 SizeOf(const IngredientData& item) const;

  Ingredients shown;                           // one for each panel; what was served is none
  bool isListing = false, showAlways = false;
  int maxColumns = 0;                          // of the grid, once all is listed; 0: a row
  float timeLeft = 0, timerTime = 1;           // seconds
  RoutineHandle listing;
};
