#include "game/minigames/restaurant/food_menu_controller.h"
#include "engine/scene/authored.h"
#include "engine/scene/tween.h"
#include "engine/ui/ui_layout.h"
#include "game/frame/input/aspect_ratio.h"
#include "game/frame/input/grasp.h"
#include "game/frame/motion/squash.h"

namespace {
constexpr float FLY_TIME = 0.25f;
constexpr float ON_TABLE = 1.536f;             // canvas units to a pixel of the drawing: as large it lands
constexpr float LARGEST = 1.25f;               // where there are few
constexpr float FLATTEST = 0.72f;              // of an item's height, where that leaves room for a second row
constexpr float ROW_WORTH = 1.2f;              // a second row makes them larger by at least this
}  // namespace

void FoodItem::SetIngredient(const Ingredient& data) {
  ingredient = data;
  image->pictures = {data->UiSprite()};
}

void FoodItem::OnDragBegin(const PointerEvent& event) {
  if (Grasp::IsHeld(event)) return;
  isDragged = true;
  beginDragPos = Find<UiRect>()->FromScreen(event.position);
  Tweens::Cancel(image->Object());             // it may just grow back
  image->Object()->SetLocalScale(1);
  OnDrag(event);
}

void FoodItem::OnDrag(const PointerEvent& event) {
  if (isDragged && !Grasp::IsLed(event)) image->Object()->SetPosition({event.position.x, event.position.y, image->Object()->Position().z});
}

void FoodItem::OnDragEnd(const PointerEvent& event) {
  if (Grasp::IsHeld(event) || !std::exchange(isDragged, false)) return;
  const float way = (Find<UiRect>()->FromScreen(event.position) - beginDragPos).Length();
  image->Object()->SetLocalPosition({});
  if (way <= minDragDistance) return OnTapFood.Raise(this);
  GrowIn(image->Object(), 0.3f);
  OnDropFood.Raise(this, event.position);
}

/// In the order in which a dish is built.
void FoodMenuController::LoadFoodIngredients(const FoodLevelData& level) {
  Ingredients all;
  for (const Ingredients& group : {level.AvailableBottoms(), level.AvailableBases(), level.AvailableFills(), level.AvailableTops(), level.AvailableDrinks()})
    all.insert(all.end(), group.begin(), group.end());
  for (size_t i = 0; i < items.size(); ++i) {
    items[i]->Object()->SetActive(i < all.size());
    if (i >= all.size()) continue;
    items[i]->SetIngredient(all[i]);
    items[i]->OnTapFood.Add(this, [this](FoodItem* item) { OnTapFood.Raise(item); });
    items[i]->OnDropFood.Add(this, [this](FoodItem* item, Vec2 place) { OnDropFood.Raise(item, place); });
  }
  const int count = int(std::min(all.size(), items.size()));
  itemSize = row->Find<UiLayout>()->cell;
  Arrange(count);
  AspectRatioListener::OnAspectRatioChanged.Add(this, [=, this](float) { Arrange(count); });
}

/// In one row, or in two of flatter ones where that shows them much larger.
void FoodMenuController::Arrange(int count) {
  UiLayout* layout = row->Find<UiLayout>();
  const Vec2 item = itemSize + layout->spacing, room = row->Size();
  auto scaleIn = [&](int rows) {
    const int columns = std::max(1, (count + rows - 1) / rows);
    return std::min({LARGEST, room.x / (item.x * float(columns)), room.y / (item.y * (rows > 1 ? FLATTEST : 1) * float(rows))});
  };
  const int rows = scaleIn(2) > scaleIn(1) * ROW_WORTH ? 2 : 1;
  const float scale = scaleIn(rows);
  layout->columns = (count + rows - 1) / rows;
  layout->cell.y = std::min(item.y, room.y / (scale * float(rows))) - layout->spacing.y;
  row->Object()->SetLocalScale(scale);
}

FoodItem* FoodMenuController::ItemOf(const Ingredient& ingredient) const {
  for (const Ref<FoodItem>& item : items)
    if (item->Object()->IsActive() && item->Data() == ingredient) return item.Get();
  return nullptr;
}

UiCloseUp* FoodMenuController::TakeFromPool() {
  for (const Ref<UiCloseUp>& copy : itemsPool)
    if (!copy->Object()->IsActive()) return copy.Get();
  return itemsPool.emplace_back(flyingPrefab.Instantiate<UiCloseUp>(Object())).Get();
}

/// Each has a copy of its own: quick fingers send several at once.
void FoodMenuController::Fly(FoodItem* item, Vec2 to, std::function<void()> onArrived) {
  UiCloseUp* flying = TakeFromPool();
  SceneObject* copy = flying->Object();
  flying->pictures = item->image->pictures;
  copy->SetActive(true);
  copy->SetPosition(item->Position());
  copy->SetLocalScale(row->Object()->LocalScale());
  Tweens::Scale(copy, ON_TABLE / flying->Zoom(), FLY_TIME).SetEase(Ease::OutQuad);
  Tweens::Move(copy, {to.x, to.y, copy->Position().z}, FLY_TIME).SetEase(Ease::OutQuad).OnComplete([copy, onArrived = std::move(onArrived)] {
    copy->SetActive(false);
    onArrived();
  });
}

REGISTER_COMPONENT(FoodItem, FoodMenuController)
