/*
 * Guides the player from the room to the shop's button and on to a single creature in the shop. It
 * works on top of the ordinary shop, whose buttons it changes after they are filled. As long as
 * activeAnimal is set, hiding the popup brings the hint back; Close ends that.
 */
#include "game/shop/tutorial_shop.h"
#include "engine/scene/authored.h"
#include "engine/scene/tween.h"
#include "game/frame/ui/popups_manager.h"
#include "game/shop/shop_controller.h"
#include "game/shop/shop_item_button.h"

namespace {
constexpr float HINT_TIME = 1;                 // to the button, seconds
constexpr float OPENING_TIME = 0.7f;           // seconds in which the shop's list stands still
constexpr float PULSE_TIME = 1, PULSE_SCALE = 0.7f;
}  // namespace

/// Who closes the shop without calling anybody is led there again.
void TutorialShop::Enabled() {
  shop->popupManager->OnHide.Add(this, [this] {
    if (activeAnimal != AnimalTypes::None) ShowShopHint();
  });
}

void TutorialShop::ShowShopHint() {
  shopButtonHint->Object()->SetParent(shopButton.Get(), false);
  shopButtonHint->Object()->SetActive(true);
  // Put back each time, since the last slide may have left the hand on the button.
  shopButtonHint->SetAnchoredPosition(hintStart);
  shopButtonHint->MoveTo({}, HINT_TIME).SetEase(Ease::InOutSine);
}

void TutorialShop::HideShopHint() {
  Tweens::Cancel(shopButtonHint->Object());
  shopButtonHint->Object()->SetActive(false);
}

void TutorialShop::ShowShop() {
  HideShopHint();
  shop->ShowShop();
  // Must follow the shop's own ShowShop, which refreshes the same buttons and would undo these
  // changes.
  RefreshShop();
}

void TutorialShop::RefreshShop() {
  for (ShopItemButton* button : shop->content->Object()->FindAllInChildren<ShopItemButton>()) {
    const bool isActive = button->AnimalData()->animalType == activeAnimal;
    // Passing true for both purchasable and purchased hides the price of the chosen creature; the
    // others show none either.
    button->SetAnimalData(*button->AnimalData(), isActive, isActive, false, false);
    if (!isActive) {
      button->Deactivate();
      continue;
    }
    button->ResetColorAndScale();              // it may have pulsed before
    Tweens::Scale(button->picture->Object(), PULSE_SCALE, PULSE_TIME).SetThereAndBack();
    animalHint->SetParent(button->Object(), false);
    animalHint->SetActive(true);
    CallLater(OPENING_TIME, [this, button] { shop->scrollView->ScrollTo(button->Find<UiRect>()); });
  }
}

void TutorialShop::Close() {
  // Cleared before the popup closes, or the handler from Enabled would show the hint again.
  activeAnimal = AnimalTypes::None;
  animalHint->SetActive(false);
  for (ShopItemButton* button : shop->content->Object()->FindAllInChildren<ShopItemButton>()) button->ResetColorAndScale();
  shop->popupManager->CloseActivePopup();
}

REGISTER_COMPONENT(TutorialShop)
