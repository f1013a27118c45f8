#pragma once
#include "engine/ui/ui_rect.h"
#include "game/creatures/care/item_behaviour.h"

class AnimalBehaviour;

/// Feeds a grown creature. Walking ones stop for it. It waits in its slot until they have eaten.
class ItemFoodBox : public ItemBehaviour {
 public:
  void CancelInteraction() override;
  void OnTouch(const PelTouchPtr& touch) override;
  void FrameStep() override;

  Ref<UiRect> picture;

  BOOST_DESCRIBE_CLASS(ItemFoodBox, (ItemBehaviour), (picture), (), ())

 protected:
  void UpdateDraggingLogic() override;
  /// It was let go over a creature that can eat, or over none. False: it glides back.
  virtual bool GiveTo(AnimalBehaviour* eater);

 private:
  std::vector<Collider2D*> Eaters() const;

  Ref<AnimalBehaviour> animal;               // that eats from it
  bool isOverEater = false;
  float lowered = 0;                         // 0..1: there it is held below the finger, which leaves the face free to be seen
};

/// Starts a birthday party for the creature that gets it.
class ItemBirthdayCake : public ItemFoodBox {
 public:
  void Show() override;
  void OnTouch(const PelTouchPtr& touch) override;

  BOOST_DESCRIBE_CLASS(ItemBirthdayCake, (ItemFoodBox), (), (), ())

 protected:
  bool GiveTo(AnimalBehaviour* eater) override;
};
