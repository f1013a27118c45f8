#pragma once
#include <functional>
#include <string>
#include <vector>
#include "engine/ui/ui_button.h"
#include "engine/ui/ui_image.h"
#include "engine/ui/ui_text.h"
#include "engine/ui/ui_wheel.h"

/// Keeps children away from the sign-in, the deletion of an account and the web: whoever wants to pass turns a wheel to the
/// year in which they were born.
namespace ParentalGateAge {

/// One year on the wheel.
class ScrollViewCell : public UiPart {
 public:
  void UpdateContent(const std::string& year, bool isSelected);

  Ref<UiText> message;
  Ref<UiImage> image;

  BOOST_DESCRIBE_CLASS(ScrollViewCell, (UiPart), (message, image), (), ())
};

/// The years, oldest first.
class ScrollView : public UiPart, public UiListSource, public PointerClickHandler {
 public:
  void UpdateData(std::vector<std::string> years);
  void UpdateSelection(int index, float seconds = 0.25f);      // turns there
  // Only while it rests:
  void SelectNextCell();
  void SelectPrevCell();
  const std::string& NearestYear() const;

  int GetItemCount() override { return int(years.size()); }
  float SetCell(SceneObject* cell, int index) override;
  void OnPointerClick(const PointerEvent& event) override;     // not its cells: several quick taps go on from year to year
  void Created() override;

  Ref<UiWheel> wheel;

  BOOST_DESCRIBE_CLASS(ScrollView, (UiPart), (wheel), (), ())

 private:
  void Select(int index);

  std::vector<std::string> years;
  int selectedIndex = 0;
};

class ParentalGate : public Component {
 public:
  /// Opens a gate that does this when it is passed. It forgets it when it closes without.
  static void OpenParentalGate(std::function<void()> on_completed);

  void OnSubmit();
  void Fail();                                   // also closes the membership screen
  void Close();
  void OnSelectPrevious();
  void OnSelectNext();
  void PulsateCloseButton();

  void Created() override;
  void Destroyed() override;
  void FrameStep() override;

  BOOST_DESCRIBE_CLASS(ParentalGate, (Component), (OnSubmit, Fail, Close, PulsateCloseButton), (),
                       (minimumAge, startAge, scrollView, btnClose, btnSubmit, prevCellTrigger, nextCellTrigger, popup, btnCloseIcon,
                        buttonDownTimerValue, mouseDownSpeed, transitionAnimDuration))

 private:
  void Step(bool back);
  void Release() { prevButtonDown = nextButtonDown = false; }
  void Pass();

  static inline std::function<void()> action_on_successful_pg;      // for the gate that comes next

  int minimumAge = 18;                           // years, to be exceeded
  int startAge = 4;                              // the wheel comes to rest so many before the end
  Ref<ScrollView> scrollView;
  Ref<UiButton> btnClose, btnSubmit;             // without the latter something else calls `OnSubmit`
  Ref<UiPointerEvents> prevCellTrigger, nextCellTrigger;
  Ref<UiRect> popup;
  Ref<UiImage> btnCloseIcon;
  float buttonDownTimerValue = 0.5f, mouseDownSpeed = 0.3f;         // seconds until a held arrow repeats, and between its steps
  float transitionAnimDuration = 0.3f;           // seconds

  std::function<void()> onPassed;
  bool hasVerdict = false;
  bool prevButtonDown = false, nextButtonDown = false, pulsating = false;
  float clickTimer = 0, buttonDownTimer = 0;
  int current_year = 0;
  Vec2 bottomPosition;                           // where the popup hides
};

}  // namespace ParentalGateAge
