#pragma once
#include "engine/scene/template.h"
#include "engine/ui/raycaster.h"
#include "engine/ui/ui_button.h"
#include "game/toys/kitchen/kitchen_food_item.h"

/// One page of the kitchen's menu. Its buttons stay for the foods that it shows next.
class KitchenFoodPage : public Component {
 public:
  UiRect* RectTransform() const { return Find<UiRect>(); }
  void ToggleButtonInteraction(bool on);
  void ClearPage();

  std::vector<Ref<KitchenFoodItem>> foodButtons;      // in their order on the page

  BOOST_DESCRIBE_CLASS(KitchenFoodPage, (Component), (), (), ())
};

/// The menu over the lower part of the screen while a creature sits in the kitchen: pages of foods that slide in from
/// either side, and a button to end the visit. Two more foods lie in the oven and the left cabinet.
class KitchenToyUiManager : public Component {
 public:
  /// The room's own buttons make way for the menu.
  void ToggleGameUI(bool on);
  void Active(bool visible);
  void SetUpPages();                           // as authored
  /// In another order at each visit.
  void SetFoodTypesData(const std::vector<KitchenFoodTypeData>& foods);
  void SetSpecialFoodData(const std::vector<KitchenFoodTypeData>& specialFoods);
  void ShowOvenItem(float delay) { ShowSpecialItem(specialItemOven.Get(), delay); }
  void HideOvenItem();
  void ShowCabinetItem(float delay) { ShowSpecialItem(specialItemCabinet.Get(), delay); }
  void HideCabinetItem();

  Event<>& OnDoneClick() { return btnDone->onClick; }
  KitchenFoodItem* SpecialItemOven() const { return specialItemOven.Get(); }
  KitchenFoodItem* SpecialItemCabinet() const { return specialItemCabinet.Get(); }
  KitchenFoodPage* MainPage() const { return shownPage.Get(); }
  int CurrentPageIndex() const { return currentPageIndex; }

  void Created() override;
  void Disabled() override;

  static constexpr int ITEMS_PER_PAGE = 8;
  static int PageCount(size_t foods) { return (int(foods) + ITEMS_PER_PAGE - 1) / ITEMS_PER_PAGE; }

  Ref<ToyKitchen> toy;
  Ref<Raycaster> activityUI, specialUI;        // of the menu, and of the foods in the kitchen itself
  Ref<UiRect> overlayUI;                       // the tray behind the pages
  Ref<UiButton> btnDone;
  Ref<KitchenFoodPage> mainPage, aditionalPage;
  Ref<UiButton> btnPrevFood, btnNextFood;
  float leftPagePos = -3250, rightPagePos = 3250;      // of a page that has slid out, canvas units
  Ref<UiRect> canvas;                          // of what is dragged
  Template foodItemPrefab;
  Ref<KitchenFoodItem> specialItemOven, specialItemCabinet;

  BOOST_DESCRIBE_CLASS(KitchenToyUiManager, (Component),
                       (toy, activityUI, specialUI, overlayUI, btnDone, mainPage, aditionalPage, btnPrevFood, btnNextFood, leftPagePos, rightPagePos,
                        canvas, foodItemPrefab, specialItemOven, specialItemCabinet), (), ())

 private:
  void LoadPage(KitchenFoodPage& page);
  void TurnPage(int by, float movePos, float aditionalPos);
  void MovePages(float movePos, float aditionalPos);
  void ToggleInteraction(bool on);
  void ScrollOut();
  void ShowSpecialItem(KitchenFoodItem* item, float delay);
  void HideSpecialItem(KitchenFoodItem* item, float time);
  void ClearButtons();

  Ref<KitchenFoodPage> shownPage, waitingPage;         // they take turns
  std::vector<KitchenFoodTypeData> foodCache;
  int currentPageIndex = 0, maxPages = 0;
  Vec2 trayPlace;
  bool canSwitchPages = true;                  // none slides
};
