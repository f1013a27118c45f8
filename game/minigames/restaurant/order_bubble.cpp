/*
 * Shows an order as pictures that spring up one after another, then closes the bubble when its
 * time runs out. ShowIngredients copies the items into shown and starts the List routine, which
 * sizes the cells in Arrange and opens each with OpenCell. An item in shown has the same index as
 * its panel, so a served one is blanked, not erased. FrameStep counts down only after the listing,
 * and not at all for an order without hint time.
 */
#include "game/minigames/restaurant/order_bubble.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "engine/scene/tween.h"

namespace {
constexpr float ITEM_TIME = 0.5f;              // seconds in which a picture springs up, or pales
constexpr float SERVED = 0.3f;                 // opacity
constexpr float JUMP = 1.22f, JUMP_TIME = 0.18f;
constexpr int GRID_ROWS = 2;                   // more would reach the tickets
}

void OrderBubble::ShowIngredients(const Order& order) {
  listing.Stop();
  // A Hide still under way would otherwise switch the bubble off when its tween completes.
  Tweens::Cancel(Object());
  Ingredients items = order.GetIngredients();
  const size_t stacked = items.size();
  items.insert(items.end(), order.GetDrinks().begin(), order.GetDrinks().end());
  if (items.size() > panels.size()) items.resize(panels.size());
  // Must be kept apart from the timer, since SetTimerTime raises a zero to the shortest show time.
  showAlways = order.GetHintTime() <= 0;
  SetTimerTime(order.GetHintTime());
  if (!Object()->IsActive()) Object()->SetLocalScale(0);
  Object()->SetActive(true);
  isListing = true;
  shown = items;
  listing = StartRoutine(List(std::move(items), stacked, order.BetweenHintTime));
}

void OrderBubble::ShowServed(const Ingredient& ingredient) {
  // Finds only the first match, so of two equal items one pales for each serving.
  const auto served = std::ranges::find(shown, ingredient);
  if (served == shown.end()) return;
  *served = {};
  Tweens::Fade(panels[size_t(served - shown.begin())]->Object(), SERVED, ITEM_TIME);
  const auto next = std::ranges::find_if(shown, [](const Ingredient& item) { return bool(item); });
  if (isListing || next == shown.end()) return;
  Tweens::Pulse(panels[size_t(next - shown.begin())]->Object(), JUMP, JUMP_TIME).SetEase(Ease::OutQuad);
}

Vec2 OrderBubble::SizeOf(const IngredientData& item) const { return item.UiSprite()->trim.Size() * (itemScale * item.uiScale); }

/// What is stacked decides whether a row is long enough; a drink only takes its place, for which the others shrink a little
/// on a narrow screen.
void OrderBubble::Arrange(const Ingredients& items, size_t stacked) {
  const UiRect& rect = *layout->Find<UiRect>();
  const float room = safeArea->Width() / 2 + rect.AnchoredPosition().x - layout->padding[0] - layout->padding[2];
  float needed = 0, all = 0, height = 0;
  for (size_t i = 0; i < items.size(); ++i) {
    const Vec2 size = SizeOf(*items[i]);
    all += size.x + items[i]->uiSpacingX + layout->spacing.x;
    if (i < stacked) needed = all;
    height = std::max(height, size.y);
  }
  const bool isGrid = needed - layout->spacing.x > room;
  const float gaps = layout->spacing.x * float(items.size());
  // Gaps don't shrink, only pictures do. Take two stacked items and a drink, each 120 wide, with
  // gaps of 10 and a room of 300: the stack needs 250, so it stays a row, and all three are scaled
  // by 280 / 360, about 0.78.
  const float fit = isGrid ? 1 : std::min(1.0f, (room + layout->spacing.x - gaps) / (all - gaps));
  // Rounded up: 5 items in 2 rows need 3 columns.
  const int columns = int(items.size() + GRID_ROWS - 1) / GRID_ROWS;
  const Vec2 cellSize{std::min(largestCell.x, (room + layout->spacing.x) / float(columns) - layout->spacing.x), largestCell.y};
  layout->flow = isGrid ? UiFlow::Grid : UiFlow::Horizontal;
  layout->cell = cellSize;
  maxColumns = isGrid ? columns : 0;
  for (size_t i = 0; i < panels.size(); ++i) {
    SceneObject* cell = panels[i]->Object()->Parent();
    cell->SetActive(false);
    // A width tween left from the last listing would go on resizing the cell.
    Tweens::Cancel(cell);
    if (i >= items.size()) continue;
    const Vec2 size = SizeOf(*items[i]) * fit;
    cell->Find<UiRect>()->SetSize(isGrid ? cellSize : Vec2(size.x + items[i]->uiSpacingX * fit, height * fit));
    panels[i]->Find<UiRect>()->SetSize(isGrid ? Vec2(std::min(size.x, cellSize.x), std::min(size.y, cellSize.y)) : size);
    Tweens::Cancel(panels[i]->Object());
    panels[i]->Object()->SetLocalScale(0);
    panels[i]->SetColor(Color::WHITE.WithAlpha(0));
    panels[i]->pictures = {items[i]->UiSprite()};
  }
}

/// The bubble grows with it, from what it was without.
void OrderBubble::OpenCell(SceneObject& cell) {
  cell.SetActive(true);
  if (maxColumns) return;
  UiRect* rect = cell.Find<UiRect>();
  const float width = rect->Width();
  // Starts at minus the spacing, so that the cell and its gap together take no room at first and
  // the row doesn't jump.
  rect->SetWidth(-layout->spacing.x);
  Tweens::Value(&cell, -layout->spacing.x, width, showAnimationTime, [rect](float now) { rect->SetWidth(now); }).SetEase(Ease::OutSine);
}

Routine OrderBubble::List(Ingredients items, size_t stacked, float between) {
  if (Object()->LocalScale().x > 0) {          // it was open: a new one opens
    Tweens::Scale(Object(), 0, showAnimationTime);
    co_await Seconds(showAnimationTime);
  }
  // Takes items, not shown: something may have been served during the wait, and Arrange
  // dereferences each entry.
  Arrange(items, stacked);
  Tweens::Scale(Object(), 1, showAnimationTime).SetEase(Ease::OutBack);
  for (size_t i = 0; i < shown.size(); ++i) {
    OpenCell(*panels[i]->Object()->Parent());
    // A grid of 3 columns widens as 1, 2, 3 and then stays; in a row maxColumns is 0, and so is
    // this.
    layout->columns = std::min(maxColumns, int(i) + 1);
    layout->Arrange();
    Tweens::Scale(panels[i]->Object(), 1, ITEM_TIME).SetEase(Ease::OutBounce);
    // What was served before its turn is already blank in shown and only comes up pale.
    Tweens::Fade(panels[i]->Object(), shown[i] ? 1 : SERVED, ITEM_TIME);
    co_await Seconds(between);
  }
  isListing = false;
  OnListingComplete.Raise();
}

void OrderBubble::SetTimerTime(float seconds) { timerTime = timeLeft = std::max(seconds, minBubbleShowTime); }

void OrderBubble::UpdateMaxTimerTime(float seconds) {
  seconds = std::max(seconds, minBubbleShowTime);
  // Keeps the share that is left: 4 of 8 seconds become 3 of 6.
  timeLeft *= seconds / timerTime;
  timerTime = seconds;
}

void OrderBubble::Hide() {
  // A listing cut short here never raises OnListingComplete.
  listing.Stop();
  isListing = false;
  timeLeft = 0;
  Tweens::Cancel(Object());
  Tweens::Scale(Object(), 0, showAnimationTime).OnComplete([this] { Object()->SetActive(false); });
}

void OrderBubble::FrameStep() {
  // Hide sets timeLeft to zero, so a bubble that is closing isn't told to hide again.
  if (timeLeft <= 0 || isListing || showAlways) return;
  timeLeft -= Clock::DeltaTime();
  if (timeLeft <= 0) Hide();
}

REGISTER_COMPONENT(OrderBubble)
