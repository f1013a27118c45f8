/*
 * Runs the food menu with two page objects that take turns: one is shown while the other waits
 * beside the screen. SetFoodTypesData shuffles the foods and fills the shown page; a turn first
 * fills the waiting page, then slides both and swaps their roles when the slide ends. While such a
 * turn runs, canSwitchPages is false, which blocks another turn and tells ScrollOut which page is
 * coming in. The foods in the oven and the cabinet are separate items that grow and shrink on
 * their own.
 */
#include "game/toys/kitchen/kitchen_toy_ui_manager.h"
#include "engine/base/random.h"
#include "engine/scene/authored.h"
#include "engine/scene/tween.h"
#include "engine/ui/ui_layout.h"
#include "game/creatures/care/food_items_manager.h"
#include "game/frame/input/aspect_ratio.h"
#include "game/frame/input/input_manager.h"
#include "game/frame/scenes/room.h"
#include "game/toys/kitchen/toy_kitchen.h"

namespace {

// Seconds.
constexpr float SLIDE_TIME = 0.5f, SLIDE_OUT_TIME = 0.6f;
constexpr float POP_IN_TIME = 0.5f, POP_OUT_TIME = 0.3f, NEXT_POP_DELAY = 0.15f;
constexpr float SPECIAL_SHOW_TIME = 0.25f, HIDE_OVEN_TIME = 0.35f, HIDE_CABINET_TIME = 0.25f;

constexpr float PAGE_WIDTH = 1600, FOOD_WIDTH = 190, PICTURE_WIDTH = 230;   // canvas units; a picture reaches beyond its food's place
constexpr float LARGEST = 1.08f;               // times the authored size
constexpr float TRAY_WAY = 360;                // from below the screen, canvas units

// Sets the starting scale at once, even when there is a delay, so a button that is to pop up later
// stays invisible until then. Cancelling first keeps a pop that is still running from fighting
// over the scale.
Tween PlayButtonAnimation(const Ref<UiButton>& button, bool activated, float delay = 0) {
  SceneObject* object = button->Object();
  Tweens::Cancel(object);
  object->SetLocalScale(activated ? 0 : 1);
  Tween tween = Tweens::Scale(object, activated ? 1 : 0, activated ? POP_IN_TIME : POP_OUT_TIME);
  return tween.SetEase(activated ? Ease::OutBounce : Ease::OutExpo).SetDelay(delay);
}

/// On wide screens a page has room for larger foods, further apart; on narrow ones the outer pictures just fit into it.
void FitWidth(const Ref<KitchenFoodPage>& page) {
  // With 1600 units or less the scale is 1. At 1600 the foods stand min(200, (1600 - 230) / 7 =
  // 195.7) apart, so the gap is 5.7; on narrower parents it may become negative and the places
  // overlap. At 2000 the scale stops at 1.08, which leaves room for 1851.9 and gives min(231.5,
  // 231.7) - 190 = 41.5.
  const float width = page->RectTransform()->ParentRect()->Width(), scale = std::clamp(width / PAGE_WIDTH, 1.0f, LARGEST);
  page->Object()->SetLocalScale(scale);
  const float room = width / scale, count = KitchenToyUiManager::ITEMS_PER_PAGE;
  page->Find<UiLayout>()->spacing.x = std::min(room / count, (room - PICTURE_WIDTH) / (count - 1)) - FOOD_WIDTH;
}

/// Sideways from its place in the layout.
void SlideTo(KitchenFoodPage& page, float x) {
  // Both sides get the same x, so the page moves without changing its width; the vertical offsets
  // stay as they are.
  UiRect* rect = page.RectTransform();
  rect->SetOffsets({x, rect->OffsetMin().y}, {x, rect->OffsetMax().y});
}

// An older slide of the same page has to go first, or two tweens would set its place in turn. The
// tween belongs to the page's object and keeps a reference to the page.
Tween Slide(KitchenFoodPage& page, float from, float to, float time) {
  Tweens::Cancel(page.Object());
  SlideTo(page, from);
  return Tweens::Value(page.Object(), from, to, time, [&page](float x) { SlideTo(page, x); }).SetEase(Ease::OutSine);
}

}  // namespace

// ---- A page ----

void KitchenFoodPage::ToggleButtonInteraction(bool on) {
  for (const Ref<KitchenFoodItem>& button : foodButtons) button->clickImage->raycastTarget = on;
}

// Entries may be null here, since a button can be gone before its page. LoadPage makes new buttons
// when it needs them.
void KitchenFoodPage::ClearPage() {
  for (const Ref<KitchenFoodItem>& button : foodButtons)
    if (button) button->Object()->Destroy();
  foodButtons.clear();
}

// Reads currentPageIndex, so set that first. With 19 foods, page 2 starts at food 16: places 0 to
// 2 are filled and buttons left over in places 3 to 7 are switched off. Buttons are made on first
// need and then used again.
void KitchenToyUiManager::LoadPage(KitchenFoodPage& page) {
  const size_t first = size_t(ITEMS_PER_PAGE * currentPageIndex);
  for (size_t i = 0; i < ITEMS_PER_PAGE; ++i) {
    const bool isFilled = first + i < foodCache.size();
    if (isFilled && i >= page.foodButtons.size()) page.foodButtons.push_back(foodItemPrefab.Instantiate<KitchenFoodItem>(page.Object()));
    // An empty place without a button: the places after it are empty and have none either.
    if (i >= page.foodButtons.size()) break;
    page.foodButtons[i]->Object()->SetActive(isFilled);
    if (isFilled) page.foodButtons[i]->SetItemData(foodCache[first + i], canvas.Get(), toy.Get());
  }
}

// ---- The menu ----

void KitchenToyUiManager::Created() {
  // The authored place has to be kept before Active or ScrollOut moves the tray, as both reckon
  // from it.
  trayPlace = overlayUI->AnchoredPosition();
  // Going on, the old page leaves to the left and the new one enters from the right; going back
  // mirrors this.
  btnNextFood->onClick.Add(this, [this] { TurnPage(1, leftPagePos, rightPagePos); });
  btnPrevFood->onClick.Add(this, [this] { TurnPage(-1, rightPagePos, leftPagePos); });
  AspectRatioListener::OnAspectRatioChanged.Add(this, [this](float) {
    for (const Ref<KitchenFoodPage>& page : {mainPage, aditionalPage}) FitWidth(page);
  });
  SetUpPages();
}

void KitchenToyUiManager::Disabled() {
  StopRoutines();
  for (const Ref<KitchenFoodPage>& page : {mainPage, aditionalPage})
    if (page) page->ClearPage();
}

// Brings the pages back to their starting roles, however the last visit left them. The slides are
// cancelled before the pages are placed, or one still running would move them away again.
void KitchenToyUiManager::SetUpPages() {
  shownPage = mainPage;
  waitingPage = aditionalPage;
  for (const Ref<KitchenFoodPage>& page : {mainPage, aditionalPage}) Tweens::Cancel(page->Object());
  SlideTo(*shownPage, 0);
  SlideTo(*waitingPage, rightPagePos);
  canSwitchPages = true;
}

void KitchenToyUiManager::ToggleGameUI(bool on) {
  if (Room::current) Room::current->HideNotifications();
  if (FoodItemsManager::instance) FoodItemsManager::instance->Object()->SetActive(!on);
  Room::ShowButtons(!on);
  if (Room::current) Room::current->HideNotifications();
}

void KitchenToyUiManager::Active(bool visible) {
  InputManager* input = InputManager::instance.Get();
  if (!visible) {
    // TurnPage does nothing without foods, so the arrows turn no page while the menu leaves. The
    // buttons keep their pictures until ScrollOut has finished.
    foodCache.clear();
    if (input) for (const Ref<Raycaster>& raycaster : {activityUI, specialUI}) input->RemoveRayCaster(raycaster.Get());
    PlayButtonAnimation(btnDone, false);
    HideOvenItem();
    HideCabinetItem();
    return ScrollOut();
  }
  canvas->Object()->SetActive(true);
  overlayUI->Object()->SetActive(true);
  overlayUI->SetAnchoredPosition(trayPlace - Vec2(0, TRAY_WAY));
  overlayUI->MoveTo(trayPlace, SLIDE_TIME).SetEase(Ease::OutBack);
  for (const Ref<KitchenFoodPage>& page : {mainPage, aditionalPage}) FitWidth(page);
  if (input) for (const Ref<Raycaster>& raycaster : {activityUI, specialUI}) input->AddRayCaster(raycaster.Get());
  PlayButtonAnimation(btnDone, true);
  // The arrows stay at scale 0 until the page has arrived, so nobody can turn it while it slides
  // in. Then they pop up, the next arrow 0.15 seconds after the previous one.
  for (const Ref<UiButton>& button : {btnPrevFood, btnNextFood}) button->Object()->SetLocalScale(0);
  Slide(*shownPage, rightPagePos, 0, SLIDE_TIME).OnComplete([this] {
    PlayButtonAnimation(btnPrevFood, true);
    PlayButtonAnimation(btnNextFood, true, NEXT_POP_DELAY);
  });
}

void KitchenToyUiManager::ScrollOut() {
  // In the middle of a turn the incoming page is still called the waiting one. The swap and the
  // unlocking that MovePages leaves for the end of its slide are done here, so that the page now
  // entering is the one sent out below.
  if (!canSwitchPages) {                       // the next page is just coming in
    std::swap(shownPage, waitingPage);
    ToggleInteraction(true);
  }
  for (const Ref<UiButton>& button : {btnPrevFood, btnNextFood}) PlayButtonAnimation(button, false);
  overlayUI->MoveTo(trayPlace - Vec2(0, TRAY_WAY), SLIDE_OUT_TIME).SetEase(Ease::InBack);
  // Starts from where the page is, not from 0, so one caught halfway does not jump. The canvas
  // stays on and the pictures stay loaded until the page is out of sight.
  Slide(*shownPage, shownPage->RectTransform()->OffsetMin().x, rightPagePos, SLIDE_OUT_TIME).OnComplete([this] {
    canvas->Object()->SetActive(false);
    overlayUI->Object()->SetActive(false);
    ClearButtons();
  });
}

/// Lets go of the pictures.
void KitchenToyUiManager::ClearButtons() {
  for (const Ref<KitchenFoodPage>& page : {mainPage, aditionalPage})
    for (const Ref<KitchenFoodItem>& button : page->foodButtons) button->ClearIcon();
}

void KitchenToyUiManager::SetFoodTypesData(const std::vector<KitchenFoodTypeData>& foods) {
  currentPageIndex = 0;
  foodCache = foods;
  Random::Shuffle(foodCache);
  // Rounds up: 16 foods make (16 + 7) / 8 = 2 pages, 17 make 3, and none makes 0.
  maxPages = PageCount(foodCache.size());
  LoadPage(*shownPage);
}

// ---- Turning pages ----

void KitchenToyUiManager::TurnPage(int by, float movePos, float aditionalPos) {
  // Without pages the remainder below would divide by zero.
  if (!canSwitchPages || maxPages == 0 || foodCache.empty()) return;
  // Adding maxPages keeps the sum from going negative: from page 0 of 3, one back is (0 + 3 - 1) %
  // 3 = 2. With a single page the same foods slide in again.
  currentPageIndex = (currentPageIndex + maxPages + by) % maxPages;
  LoadPage(*waitingPage);
  MovePages(movePos, aditionalPos);
}

void KitchenToyUiManager::ToggleInteraction(bool on) {
  canSwitchPages = on;
  for (const Ref<UiButton>& button : {btnPrevFood, btnNextFood}) button->Find<UiImage>()->raycastTarget = on;
  for (const Ref<KitchenFoodPage>& page : {mainPage, aditionalPage}) page->ToggleButtonInteraction(on);
}

// Both slides take the same time, and the incoming page's end does the swap. The page that left is
// then the waiting one, to be refilled at the next turn.
void KitchenToyUiManager::MovePages(float movePos, float aditionalPos) {
  ToggleInteraction(false);
  Slide(*shownPage, 0, movePos, SLIDE_TIME);
  Slide(*waitingPage, aditionalPos, 0, SLIDE_TIME).OnComplete([this] {
    std::swap(shownPage, waitingPage);
    ToggleInteraction(true);
  });
}

// ---- In the oven and the left cabinet ----

void KitchenToyUiManager::SetSpecialFoodData(const std::vector<KitchenFoodTypeData>& specialFoods) {
  // Shuffles a copy, as the table's own list is const. The first food goes to the oven and the
  // second to the cabinet; if there are fewer, the remaining item keeps what it had.
  std::vector<KitchenFoodTypeData> shuffled = specialFoods;
  Random::Shuffle(shuffled);
  for (size_t i = 0; i < 2 && i < shuffled.size(); ++i) (i ? specialItemCabinet : specialItemOven)->SetItemData(shuffled[i], canvas.Get(), toy.Get());
  HideOvenItem();
  HideCabinetItem();
}

void KitchenToyUiManager::HideOvenItem() { HideSpecialItem(specialItemOven.Get(), HIDE_OVEN_TIME); }
void KitchenToyUiManager::HideCabinetItem() { HideSpecialItem(specialItemCabinet.Get(), HIDE_CABINET_TIME); }

// Does nothing for an item that is already off. Input is blocked while it shrinks, so it cannot be
// grabbed on its way out; afterwards scale and input are restored for its next showing.
void KitchenToyUiManager::HideSpecialItem(KitchenFoodItem* item, float time) {
  SceneObject* object = item->Object();
  if (!object->IsActiveSelf()) return;
  Tweens::Cancel(object);
  item->DisableItemInput();
  Tweens::Scale(object, 0, time).SetEase(Ease::OutSine).OnComplete([item, object] {
    object->SetActive(false);
    object->SetLocalScale(1);
    item->EnableItemInput();
  });
}

void KitchenToyUiManager::ShowSpecialItem(KitchenFoodItem* item, float delay) {
  SceneObject* object = item->Object();
  Tweens::Cancel(object);                      // it may just be going
  object->SetLocalScale(0);
  object->SetActive(true);
  // If the hiding was cut short, its end never gave the input back, so it is done here.
  item->EnableItemInput();
  Tweens::Scale(object, 1, SPECIAL_SHOW_TIME).SetEase(Ease::OutBounce).SetDelay(delay);
}

REGISTER_COMPONENT(KitchenFoodPage, KitchenToyUiManager)
