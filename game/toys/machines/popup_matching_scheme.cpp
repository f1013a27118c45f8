/*
 * Lists the pairs of the breeding table with their results, making the rows when the list opens
 * and destroying them when it closes. A tap on the button plays a click and shows the panels that
 * the current room keeps under "matchingScheme"; Show then has Init make one row for each pair
 * from the template.
 */
#include "game/toys/machines/popup_matching_scheme.h"
#include "engine/scene/authored.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/audio/ui_sounds.h"
#include "game/frame/input/collideable.h"
#include "game/frame/input/hover_feedback.h"
#include "game/frame/progress/animal_data_manager.h"
#include "game/frame/scenes/room.h"

static void ShowAnimal(UiSkeleton& figure, AnimalTypes type) {
  figure.skin = EnumName(type);
  figure.Find<UiGroup>()->interactable = AnimalDataManager::Instance().AnimalExists(type, AnimalLifeTypes::Adult);        // else it is pale
}

void DisplayMatchingSchemeListItem::Init(const AnimalCombination& pair) {
  ShowAnimal(*spineObject1, pair.type1);
  ShowAnimal(*spineObject2, pair.type2);
  ShowAnimal(*spineResult, pair.resultType);
}

void PopupMatchingScheme::Init() {
  for (const AnimalCombination& pair : scheme->combinations) {
    auto* item = itemTemplate.Instantiate<DisplayMatchingSchemeListItem>(list.Get());
    if (!item) return;
    item->Init(pair);
    items.push_back(item);
  }
}

void PopupMatchingScheme::Show() {
  // Init only appends, so a second tap on an open list would otherwise add all the rows again.
  if (state == PopupState::Active || state == PopupState::BeginShow) return;
  PopupBase::Show();
  Init();
}

void PopupMatchingScheme::Hide() {
  PopupBase::Hide();
  // A row may have been destroyed already, hence the test before its object is used.
  for (const auto& item : items)
    if (item) item->Object()->Destroy();
  items.clear();
}

void MatchingSchemeButton::OnTouchEnd() {
  UnlockableItem::OnTouchEnd();
  SoundController::PlayUISound(UISounds::ButtonClick);
  for (const Ref<SceneObject>& panel : Room::current->Places("matchingScheme")) panel->Find<PopupMatchingScheme>()->Show();
}

REGISTER_COMPONENT(DisplayMatchingSchemeListItem, PopupMatchingScheme, MatchingSchemeButton)
