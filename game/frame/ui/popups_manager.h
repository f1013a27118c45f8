#pragma once
#include <map>
#include <vector>
#include "game/frame/input/input_blocker.h"
#include "game/frame/ui/popup_controller.h"

/// A scene's popups, of which one shows at a time. While one does, touches don't reach the room.
///
///     popups->ShowPopup(Popups::Settings);
class PopupsManager : public InputBlocker {
 public:
  struct PopupKeyValue {
    Popups PopupType = Popups::AdSkipEggHatching;
    Ref<PopupController> Popup;
  };

  void Init();                                 // every look-up calls it first
  bool IsInitialized() const { return isInitialized; }

  /// Closes all others. Null when there is no such popup.
  PopupController* ShowPopup(Popups type);
  /// The same for a popup of a certain class; the others just vanish, and carried creatures stay in the hand.
  template <class T> bool TryShowPopup(Popups type, T*& popup) {
    popup = static_cast<T*>(ShowOnly(type, [](PopupController* candidate) { return dynamic_cast<T*>(candidate) != nullptr; }));
    return popup != nullptr;
  }
  template <class T> bool TryGetPopupOfType(Popups type, T*& popup) {
    popup = dynamic_cast<T*>(GetPopup(type));
    return popup != nullptr;
  }
  PopupController* GetPopup(Popups type);      // null when it isn't registered
  PopupController* ActivePopup() const { return activePopup.Get(); }

  void CloseActivePopup();
  void HideAll();
  void RemovePopup(Popups type);               // it is shown by other means from now on; it can still be looked up

  bool IsBlocking() const override { return activePopup != nullptr; }
  Event<> OnShow, OnHide;

  void Created() override;
  void Enabled() override;
  void Disabled() override;
  void FirstFrame() override { Init(); }

  std::vector<PopupKeyValue> popups;           // all below it, by their own `popupType`

  BOOST_DESCRIBE_CLASS(PopupsManager, (InputBlocker), (CloseActivePopup, ShowPopup), (), ())

 private:
  PopupController* ShowOnly(Popups type, bool (*fits)(PopupController*));
  void PopupClosed();
  void BrightenWhenNoneIsOpen();

  std::map<Popups, Ref<PopupController>> popupsMap;
  bool isInitialized = false;
  Ref<PopupController> activePopup;
};
