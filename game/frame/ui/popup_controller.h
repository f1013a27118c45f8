#pragma once
#include "engine/scene/event.h"
#include "engine/ui/ui_scroll_view.h"
#include "engine/ui/ui_text.h"
#include "game/frame/ui/popups.h"

struct RewardData;

/// Base of a scene's popups: springs open over the dimmed scene and closes with its buttons. Shown by the PopupsManager;
/// authored inactive.
class PopupController : public Component {
 public:
  void Close();                                // by the player: with a click, and the scene brightens
  void ForceClose();                           // by the game: silently, when it is open
  void ButtonPress();                          // the main button
  void InitPopupData(const RewardData& data);
  void ResetScale();
  Popups PopupType() const { return popupType; }
  Event<> OnPopupClose;

  // ---- The steps that popups override ----
  void Enabled() override;                     // it is shown. Base first: it begins to grow
  void FrameStep() override;                   // base first: any press closes it, if authored so
  virtual void OnClose();                      // it was closed, by whomever. Base last: it switches the popup off
  virtual void OnButtonClick() {}              // the main button was pressed; the base leaves it open

  Ref<SceneObject> panel;                      // alone grows, and takes no touches until then; none: all of the popup grows
  Ref<UiScrollView> scrollView;                // stands still at its top while the popup grows
  Ref<UiRect> scrollViewContent;
  Ref<UiText> score, highscore, coinsCollected;
  Ref<SceneObject> best;                       // shows the highscore, unless that is what was just reached
  float smoothTime = 0.2f;                     // seconds; it grows for three times as long
  bool clickAnywhere = false;                  // any press closes it
  bool animateIn = true;
  Popups popupType = Popups::AdSkipEggHatching;

  BOOST_DESCRIBE_CLASS(PopupController, (Component),
                       (Close, ButtonPress, panel, scrollView, scrollViewContent, score, highscore, coinsCollected, best, smoothTime, clickAnywhere,
                        animateIn, popupType), (), ())

 private:
  SceneObject* Growing() const { return panel ? panel.Get() : Object(); }
  void OnScaledIn();
  void TakeTouches(bool takes);
  void ShowScrollbar(bool isShown);

  uint64_t shownInFrame = 0;
};
