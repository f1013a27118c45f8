#pragma once
#include "engine/physics/collider_2d.h"
#include "game/frame/input/touchable.h"

BOOST_DEFINE_ENUM_CLASS(ItemType, MilkBottle, FoodBox, BirthdayCake)

BOOST_DEFINE_ENUM_CLASS(ItemState, None, Returning, Dragging, Hidden)    // in its slot, gliding back, under the finger, waiting for the eater

/// Base of the care items, which the player drags from the edge of the screen onto a creature.
class ItemBehaviour : public Touchable {
 public:
  virtual void Init() { Hide(); }              // the room has loaded it. Base first
  virtual void Show() { Object()->SetActive(true); }           // somebody wants it now. Base first
  virtual void Hide();                                         // nobody does any more, and a finger loses it. Base first
  virtual void CancelInteraction() { Return(); }               // the game is put aside, or a popup opens: it glides back. Base first
  void SetSlot(SceneObject* newSlot);
  ItemType GetItemType() const { return itemType; }
  ItemState State() const { return state; }

  bool CameraMovementAllowed() const override { return false; }
  void OnTouch(const PelTouchPtr& touch) override;             // it is taken. Base first
  void FrameStep() override;                                   // base first: it follows the finger, or glides back

  ItemType itemType = ItemType::MilkBottle;

  BOOST_DESCRIBE_CLASS(ItemBehaviour, (Touchable), (itemType), (), ())

 protected:
  /// Each frame under the finger, also the one in which it lifts.
  virtual void UpdateDraggingLogic() {}
  /// The first creature that wants the item, of those whose body lies under its middle; else the first of them.
  template <class Creature>
  Creature* CreatureUnder(Ref<Collider2D> Creature::*body, bool (*wants)(const Creature&)) const {
    Creature* first = nullptr;
    for (Collider2D* collider : Physics2D::FindInBox(PlaceInRoom().XY(), {1, 1})) {
      Creature* creature = collider->template FindInParents<Creature>();
      if (!creature || creature->*body != collider) continue;
      if (wants(*creature)) return creature;
      if (!first) first = creature;
    }
    return first;
  }
  void Return();                             // gliding
  void PutIntoSlot();                        // at once
  void PlayAttentionEffect();
  /// The picture flies to the nearest of these creatures and back, once or until it is touched: so whoever can't read sees
  /// where the item belongs.
  void ShowTheWay(SceneObject* picture, const std::vector<Collider2D*>& eaters, bool untilTouched = false);
  void StopShowingTheWay(SceneObject* picture);                // the item is where the finger caught its picture
  bool WasTapped() const;                    // the finger let it go where it took it
  static void EnableNewborns(bool enabled);  // their touch areas

  ItemState state = ItemState::None;

 private:
  Vec3 PlaceInRoom() const;
  void UpdateCameraPosition() const;
  void Glide();

  Ref<SceneObject> slot;
  Vec3 touchOffset;                          // from the finger, pixels
  Vec3 takenFrom;
  float timer = 0;                           // of gliding back, seconds
};
