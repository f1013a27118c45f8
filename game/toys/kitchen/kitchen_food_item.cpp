/*
 * Lets the player drag a food from its place to the animal in the kitchen. Starting a drag makes
 * the item the kitchen's `ActiveDraggableItem`, hides its picture and puts a copy under the
 * finger. `LetGo` then either feeds the animal, and the copy flies to its mouth, or calls
 * `CancelDrag`, which restores the item. `itemClone` is set from the start of the drag until the
 * copy is removed, and meanwhile blocks new drags and taps.
 */
#include "game/toys/kitchen/kitchen_food_item.h"
#include "engine/physics/collider_2d.h"
#include "engine/scene/authored.h"
#include "engine/scene/tween.h"
#include "engine/ui/ui_canvas.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/frame/input/grasp.h"
#include "game/frame/scenes/room.h"
#include "game/toys/kitchen/toy_kitchen.h"

namespace {

constexpr float SIZE = 200;                    // of a copy, canvas units
constexpr float SHOW_TIME = 0.5f, EAT_TIME = 0.5f, LOOK_BACK_TIME = 0.5f;      // seconds
constexpr float DROP_RADIUS = 0.1f;            // units
constexpr float HOP = 1.25f, HOP_TIME = 0.4f;

/// Where it lies on the screen: foods in the oven are on a board in the room.
Vec2 PixelsOf(const Component& element) {
  const UiCanvas* canvas = element.FindInParents<UiCanvas>();
  return canvas && canvas->mode == UiCanvasMode::World ? Room::View()->ToScreen(element.Position()) : element.Position().XY();
}

}  // namespace

void KitchenFoodItem::SetItemData(const KitchenFoodTypeData& food, UiRect* canvas, ToyKitchen* kitchen) {
  foodData = food;
  parentCanvas = canvas;
  toyKitchen = kitchen;
  item->picture = food.itemPicture;
  EnableItemInput();
  ToggleItemVisibility(true);
}

void KitchenFoodItem::ToggleItemVisibility(bool visible) {
  SceneObject* picture = item->Object();
  // A tween still running would go on changing the scale that is set below.
  Tweens::Cancel(picture);
  picture->SetActive(visible);
  if (!visible) return;
  picture->SetLocalScale(0);
  Tweens::Scale(picture, 1, SHOW_TIME).SetEase(Ease::OutElastic);
}

void KitchenFoodItem::ClearIcon() {
  item->picture = nullptr;
  foodData = {};
}

void KitchenFoodItem::ToggleInteraction(bool active) {
  item->SetColor(active ? Color::WHITE : Color(0.5f, 0.5f, 0.5f, 0.5f));
  SetEnabled(active);
}

/// A tap alone feeds nobody, but it is answered.
void KitchenFoodItem::OnPointerClick(const PointerEvent&) {
  if (itemClone) return;
  SceneObject* picture = item->Object();
  Tweens::Cancel(picture);
  picture->SetLocalScale(HOP);
  Tweens::Scale(picture, 1, HOP_TIME).SetEase(Ease::OutBack);
}

// ---- Under the finger ----

void KitchenFoodItem::OnDragBegin(const PointerEvent& event) {
  // One food at a time for the whole kitchen, and only with an animal there to eat it. A picture
  // that is hidden, such as a food already used up, can't be dragged either.
  if (itemClone || !toyKitchen || !toyKitchen->animal || toyKitchen->ActiveDraggableItem || !item->Object()->IsActive()) return;
  toyKitchen->ActiveDraggableItem = this;
  toyKitchen->OnFoodPickUp();
  heldFood = foodData;
  // Measured from where the press began, so that the copy doesn't jump: an item at (300, 200)
  // pressed at (310, 190) gives (-10, 10), and a finger at (500, 400) puts the copy at (490, 410).
  dragOffset = PixelsOf(*item) - event.pressPosition;

  SceneObject* copy = SceneObject::Create("Dragged", parentCanvas->Object());
  copy->Add<UiRect>()->SetSizeDelta({SIZE, SIZE});
  UiImage* image = copy->Add<UiImage>();
  image->picture = heldFood.itemPicture;
  image->preserveAspect = true;
  // The copy is under the finger and would otherwise catch the touches itself.
  image->raycastTarget = false;
  itemClone = copy;
  MoveClone(event.position);
  // Only after the copy exists. The touch image is separate from the picture, so input has to be
  // switched off on its own.
  ToggleItemVisibility(false);
  DisableItemInput();
}

void KitchenFoodItem::OnDrag(const PointerEvent& event) {
  if (itemClone && toyKitchen->ActiveDraggableItem == this && !Grasp::IsLed(event)) MoveClone(event.position);
}

void KitchenFoodItem::MoveClone(Vec2 finger) {
  itemClone->SetPosition(Vec3(finger + dragOffset));
  toyKitchen->LookAt(Room::View()->ToWorld(finger + dragOffset));
}

void KitchenFoodItem::OnDragEnd(const PointerEvent& event) {
  if (!Grasp::IsHeld(event)) LetGo();
}

/// The other hand has turned the page or shut the oven: nothing more is heard of the finger that holds it.
void KitchenFoodItem::Disabled() {
  // Before the drags are ended: by then this is no longer the active item, and another `LetGo`
  // would do nothing.
  LetGo();
  Pointers::EndDrags(Object());
}

void KitchenFoodItem::LetGo() {
  // Makes a second call harmless, and keeps an item from letting go of a food that another one
  // holds.
  if (!toyKitchen || toyKitchen->ActiveDraggableItem != this) return;
  toyKitchen->LookAtTable(LOOK_BACK_TIME);
  toyKitchen->StopWaitingAnims();
  if (!CheckForAnimalOverlap()) CancelDrag();
  toyKitchen->ActiveDraggableItem = nullptr;
}

void KitchenFoodItem::CancelDrag() {
  if (toyKitchen) toyKitchen->ResetToWaiting();
  RemoveClone();
  EnableItemInput();
  ToggleItemVisibility(true);
}

/// Held by its edge, it is where the finger is, too.
bool KitchenFoodItem::CheckForAnimalOverlap() {
  const Vec2 middle = itemClone->Position().XY();
  // The second try takes the offset away again, which gives the finger's own position: (490, 410)
  // less (-10, 10) is (500, 400).
  return TryFeedAt(middle) || TryFeedAt(middle - dragOffset);
}

bool KitchenFoodItem::TryFeedAt(Vec2 pixels) {
  const Vec2 place = Room::View()->ToWorld(pixels).XY();
  for (const Collider2D* shape : Physics2D::FindInCircle(place, DROP_RADIUS)) {
    const AnimalBehaviour* animal = shape->FindInParents<AnimalBehaviour>();
    // Only the touch collider of the kitchen's own animal counts; other shapes of it, and other
    // animals, are passed over.
    if (!animal || animal->touchCollider != shape || animal != toyKitchen->animal) continue;
    // The food as it was picked up, since `foodData` may have been replaced during the drag.
    toyKitchen->EatSequence(heldFood);
    FlyToMouth();
    // The picture is back at once, but input returns only when the copy has reached the mouth.
    if (reusable) ToggleItemVisibility(true);
    OnFoodUsed.Raise();
    return true;
  }
  return false;
}

void KitchenFoodItem::FlyToMouth() {
  SceneObject* copy = itemClone.Get();
  // The target is worked out once, at the start: the copy doesn't follow a mouth that moves during
  // the flight.
  Tweens::Move(copy, Vec3(Room::View()->ToScreen(toyKitchen->EatTarget()->Position())), EAT_TIME).SetEase(Ease::OutQuart);
  Tweens::Scale(copy, 0, EAT_TIME).OnComplete([this] {
    if (reusable) EnableItemInput();           // else nothing is left to touch
    RemoveClone();
  });
}

void KitchenFoodItem::RemoveClone() {
  if (itemClone) itemClone->Destroy();
  itemClone = nullptr;
}

// The copy hangs under `parentCanvas`, not under this item, so it has to be removed separately.
void KitchenFoodItem::Destroyed() { RemoveClone(); }

REGISTER_COMPONENT(KitchenFoodItem)
