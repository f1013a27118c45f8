/*
 * Ties a toy that animals sit in to the calendar beside it and to the party. PlacedIn fetches the
 * references; after that a visit runs from BeginEquip, which sends the calendar away, through
 * EndEquip, which starts the party, to EquipedUpdate, which waits for its end, and EndRemove,
 * which brings the calendar back.
 */
#include "game/toys/christmas/toy_christmas_tree.h"
#include "engine/scene/authored.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/frame/scenes/room.h"
#include "game/frame/ui/popups_manager.h"
#include "game/toys/christmas/christmas_event_controller.h"
#include "game/toys/christmas/christmas_party_controller.h"
#include "game/toys/christmas/toy_calendar.h"
#include "game/toys/christmas/toy_christmas_giftbox.h"

void ToyChristmasTree::Init() {
  ToyBase::Init();
  calendar->Init();
}

void ToyChristmasTree::PlacedIn(Room& room) {
  ChristmasEventController* event = ChristmasEventController::instance.Get();
  // Without the event no references are set: a tap then opens no popup and a visitor gets no
  // party.
  if (!event) return;
  event->SetReferencesAndLoadGifts(this);
  SetReferences(room.popupsManager.Get(), event->PartyController());
}

void ToyChristmasTree::SetReferences(PopupsManager* popupsManager, ChristmasPartyController* partyController) {
  calendar->SetPopupManager(popupsManager);
  christmasPartyController = partyController;
}

void ToyChristmasTree::OnTouchEnd() {
  ToyBase::OnTouchEnd();
  // A hidden calendar is inactive, so a tap on the tree can't open it then.
  if (state == ToyState::Empty && calendar->Object()->IsActive()) calendar->ShowAdventCalendar();
}

/// The calendar makes room for the guests.
void ToyChristmasTree::BeginEquip(AnimalBehaviour* creature) {
  ToyBase::BeginEquip(creature);
  calendar->Show(false);
}

void ToyChristmasTree::EndEquip() {
  ToyBase::EndEquip();
  if (!christmasPartyController) return;
  christmasPartyController->StartCelebration(animal.Get(), CelebrationTypes::ChristmasParty);
  animal->SetState(AnimalState::InToy);        // which the party has changed: it still sits here
}

/// It stays as long as its party.
void ToyChristmasTree::EquipedUpdate() {
  // Without a party controller the visitor leaves at the first update.
  if (christmasPartyController && christmasPartyController->IsChristmasPartyInProgress()) return;
  BeginRemove();
  equipedTimer = 0;
}

void ToyChristmasTree::BeginRemove() {
  // The party may have left another state behind, so it is set again before the base class starts
  // the removal. The animal may already be gone.
  if (animal) animal->SetState(AnimalState::InToy);
  ToyBase::BeginRemove();
}

void ToyChristmasTree::EndRemove() {
  ToyBase::EndRemove();
  // Has no effect once the calendar has been hidden for good.
  calendar->Show(true);
}

REGISTER_COMPONENT(ToyChristmasTree)
