#pragma once
#include "engine/ui/ui_rect.h"
#include "game/rooms/room_shop.h"

class ShopController;

/// Leads the player to the shop's button and there to one friend, who can be called over.
class TutorialShop : public RoomTutorialShop {
 public:
  void SetAvailableAnimal(AnimalTypes animal) override { activeAnimal = animal; }
  void ShowShopHint() override;
  void HideShopHint();
  void ShowShop() override;
  void Close() override;

  void Enabled() override;

  Ref<ShopController> shop;
  Ref<SceneObject> shopButton;
  Ref<UiRect> shopButtonHint;                  // the hand that points at it
  Vec2 hintStart{-900, 500};                   // from where it comes, canvas units from that button
  Ref<SceneObject> animalHint;                 // the hand in the shop

  BOOST_DESCRIBE_CLASS(TutorialShop, (RoomTutorialShop), (shop, shopButton, shopButtonHint, hintStart, animalHint), (), ())

 private:
  void RefreshShop();

  AnimalTypes activeAnimal = AnimalTypes::None;            // who is offered
};
