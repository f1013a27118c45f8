#pragma once
#include "game/toys/toy_base.h"

class ChristmasPartyController;
class PopupsManager;
class ToyCalendar;
class ToyChristmasGiftbox;

/// The event's tree. Whoever jumps into it is given a party; while it is empty, a tap opens the advent calendar.
class ToyChristmasTree : public ToyBase {
 public:
  void SetReferences(PopupsManager* popupsManager, ChristmasPartyController* partyController);
  ToyCalendar* Calendar() const { return calendar.Get(); }
  ToyChristmasGiftbox* GiftBox() const { return giftBox.Get(); }
  SceneObject* DecorationsParent() const { return treeDecorations.Get(); }
  SceneObject* Rug() const { return rug.Get(); }

  void Init() override;
  void PlacedIn(Room& room) override;
  void OnTouchEnd() override;
  void BeginEquip(AnimalBehaviour* creature) override;
  void EndEquip() override;
  void EquipedUpdate() override;
  void BeginRemove() override;
  void EndRemove() override;

  Ref<ToyCalendar> calendar;                   // beside the tree
  Ref<ToyChristmasGiftbox> giftBox;            // in which the calendar comes
  Ref<SceneObject> treeDecorations;            // carries what hangs on the tree
  Ref<SceneObject> rug;

  BOOST_DESCRIBE_CLASS(ToyChristmasTree, (ToyBase), (calendar, giftBox, treeDecorations, rug), (), ())

 private:
  Ref<ChristmasPartyController> christmasPartyController;
};
