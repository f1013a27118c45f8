/*
 * Keeps one popup open among those found below its object. Showing and closing walk the list that
 * Created fills, while look-ups by type use a map that Init copies from it. Between Enabled and
 * Disabled each listed popup's close event leads to PopupClosed, which forgets the active popup,
 * so that touches reach the room again, and raises OnHide.
 */
#include "game/frame/ui/popups_manager.h"
#include "engine/base/find.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/scene/authored.h"
#include "game/frame/input/input_manager.h"
#include "game/frame/ui/fade.h"

void PopupsManager::Created() {
  for (PopupController* popup : Object()->FindAllInChildren<PopupController>()) popups.push_back({popup->PopupType(), popup});
}

void PopupsManager::Init() {
  // The map is copied once and doesn't follow later changes of the list. Where two popups share a
  // type, the later one stays in the map.
  if (isInitialized) return;
  isInitialized = true;
  for (const PopupKeyValue& entry : popups) popupsMap[entry.PopupType] = entry.Popup;
}

void PopupsManager::Enabled() {
  for (const PopupKeyValue& entry : popups)
    if (entry.Popup) entry.Popup->OnPopupClose.Add(this, &PopupsManager::PopupClosed);
}

void PopupsManager::Disabled() {
  for (const PopupKeyValue& entry : popups)
    if (entry.Popup) entry.Popup->OnPopupClose.Remove(this, &PopupsManager::PopupClosed);
}

void PopupsManager::PopupClosed() {
  activePopup = nullptr;
  BrightenWhenNoneIsOpen();
  OnHide.Raise();
}

/// Otherwise the dimmed layer would catch every touch, with nothing left to close.
void PopupsManager::BrightenWhenNoneIsOpen() {
  if (!activePopup && Fade::instance) Fade::instance->InstantFade(false);
}

PopupController* PopupsManager::ShowPopup(Popups type) {
  Ref<PopupController> found;
  for (const PopupKeyValue& entry : popups) {
    if (!entry.Popup) continue;
    if (entry.PopupType == type) found = entry.Popup;
    else entry.Popup->ForceClose();
  }
  // Set only after the loop: closing the popup that was open raises its event, and PopupClosed
  // would clear this again.
  activePopup = found;
  if (found) {
    found->Object()->SetActive(true);
    OnShow.Raise();
  } else {
    LogWarning(Text("this scene has no popup of the type ", EnumName(type)));
  }
  BrightenWhenNoneIsOpen();
  InputManager::DropAllDraggingAnimals();
  return found.Get();
}

PopupController* PopupsManager::ShowOnly(Popups type, bool (*fits)(PopupController*)) {
  Ref<PopupController> found;
  for (const PopupKeyValue& entry : popups) {
    if (!entry.Popup) continue;
    bool isIt = entry.Popup->PopupType() == type && fits(entry.Popup.Get());
    if (isIt) found = entry.Popup;
    // Switched directly and not through ForceClose, so the popups that vanish raise no close event
    // and OnHide stays silent.
    entry.Popup->Object()->SetActive(isIt);
  }
  activePopup = found;
  BrightenWhenNoneIsOpen();
  if (found) OnShow.Raise();
  return found.Get();
}

PopupController* PopupsManager::GetPopup(Popups type) {
  // Others may ask before this component's first frame, when the map would still be empty.
  Init();
  return FindOr(popupsMap, type).Get();
}

void PopupsManager::CloseActivePopup() {
  if (activePopup) activePopup->Close();
  // PopupClosed has usually done this by now; the line matters when the manager is disabled and no
  // longer listens.
  activePopup = nullptr;
}

void PopupsManager::HideAll() {
  for (const PopupKeyValue& entry : popups)
    if (entry.Popup) entry.Popup->ForceClose();
}

void PopupsManager::RemovePopup(Popups type) {
  // The map must be filled before the entry goes, or GetPopup would no longer find the popup.
  // ShowPopup and HideAll leave it alone from then on.
  Init();
  auto entry = std::ranges::find_if(popups, [type](const PopupKeyValue& e) { return e.PopupType == type; });
  if (entry != popups.end()) popups.erase(entry);
}

REGISTER_COMPONENT(PopupsManager)
