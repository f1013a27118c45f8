#pragma once
#include "engine/ui/ui_button.h"
#include "game/coins/ad_popups.h"
#include "game/creatures/anim/popup_friends.h"
#include "game/frame/progress/animal_types.h"

struct RewardData;

/// What lies on the screen over the jumper: its buttons, score, progress and popups. It knows no rules, it raises events.
class JumperUIController : public Component {
 public:
  void Init();

  // ---- For its buttons ----
  void Restart();
  void Back();
  void LeftButtonPress() { OnLeftButtonPress.Raise(); }
  void RightButtonPress() { OnRightButtonPress.Raise(); }
  Event<> OnRestart, OnBack, OnRightButtonPress, OnLeftButtonPress;
  Event<> OnWatchAdPopupClose;                 // the offer to go on was turned down

  // ---- Score and progress ----
  void SetScoreText(int score);                // it leaps at round numbers
  /// The gift's place on the bar, whose upper end is `lastLevelTop`.
  void SetUpProgressUI(int levelTop, int lastLevelTop, float offset);
  void UpdateAnimalPosUI(int score, int lastLevelTop);
  void SetAnimal(AnimalTypes who) { animalImage->picture = PictureAsset("icons/" + EnumName(who)); }
  void DisableProgressUI();
  void SetGiftboxVisibility(bool shown) { rectGiftBox->Object()->SetActive(shown); }

  // ---- Buttons ----
  void SetRetryButtonState(bool shown);        // without it the way home takes the middle
  void SetBackButtonState(bool shown) { backButton->SetActive(shown); }
  void SetJumpButtonStatus(bool shown);
  void ShowStartText(const Vec2& pixels);      // a finger that points there
  void TryRemoveStartText() { textStartGame->SetActive(false); }

  // ---- Popups ----
  void OnGameLost(const RewardData& result);
  void OnGameWin(const RewardData& result);
  bool TryShowWatchAdPopup();
  void HideWatchAddPopUp();

  Ref<SceneObject> retryBtn, btnLeft, btnRight, textStartGame, backButton, uiProgress;
  Ref<PopupController> winPopUp, losePopUp;
  Ref<SimpleAdPopup> watchAdPopUp;
  Ref<UiText> textScore;
  Ref<UiRect> rectProgress, rectAnimal, rectGiftBox;
  Ref<UiImage> animalImage;                    // on the progress bar
  Ref<UiRect> homeAfterLoss;
  Ref<PopupFriends> popupFriends;

  BOOST_DESCRIBE_CLASS(JumperUIController, (Component),
                       (Restart, Back, LeftButtonPress, RightButtonPress, retryBtn, btnLeft, btnRight, textStartGame, backButton, uiProgress, winPopUp,
                        losePopUp, watchAdPopUp, textScore, rectProgress, rectAnimal, rectGiftBox, animalImage, homeAfterLoss, popupFriends), (), ())

 private:
  void AdPopupClose();
  float BarLength() const { return rectProgress->Size().y - rectGiftBox->Size().y; }

  bool isPaid = false;                         // the offer closes because it was taken
};
