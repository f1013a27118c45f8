#pragma once
#include "engine/ui/ui_image.h"
#include "game/creatures/care/item_behaviour.h"

class AnimalBabyBehaviour;

/// Feeds a hungry newborn, also without lifting: half a second over it is enough.
class ItemMilkBottle : public ItemBehaviour {
 public:
  /// At once, but the very first time after a moment, and with a hint.
  void ShowWithDelay();
  /// Flies to a hungry newborn and back, unless it is on its way already.
  void Offer();

  void Show() override;
  void Hide() override;
  void OnTouch(const PelTouchPtr& touch) override;
  void FrameStep() override;

  Ref<UiImage> image;
  float delay = 4;                           // seconds before the very first show

  BOOST_DESCRIBE_CLASS(ItemMilkBottle, (ItemBehaviour), (image, delay), (), ())

 protected:
  void UpdateDraggingLogic() override;

 private:
  enum class ShowState { Delay, Show, Hide };

  void ShowTutorial();
  std::vector<Collider2D*> HungryNewborns() const;

  ShowState showState = ShowState::Hide;
  float delayTimer = 0, holdTimer = 0;       // seconds
};
