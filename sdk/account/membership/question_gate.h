#pragma once
#include <string>
#include <vector>
#include "engine/scene/action.h"
#include "engine/ui/ui_button.h"
#include "engine/ui/ui_text.h"

/// What hangs on the question gate: it is opened for one of these.
class ParentalGateButtonLock : public Component {
 public:
  Action onCorrectAnswer, onWrongAnswer, onClose;

  BOOST_DESCRIBE_CLASS(ParentalGateButtonLock, (Component), (onCorrectAnswer, onWrongAnswer, onClose), (), ())
};

/// Asks the sum of two small numbers. A scene shows it for a lock; one of its buttons has the right answer.
class ParentalGate : public Component {
 public:
  void Show(ParentalGateButtonLock* lock);
  void ShowFor(const std::string& path);         // the same for buttons: the lock's object
  void SubmitAnswer(const UiButton* button);
  void Close();
  void Hide();

  void Created() override;
  void FrameStep() override;

  static std::vector<int> GenerateAnswerValues(int result, int count, int min, int max);

  BOOST_DESCRIBE_CLASS(ParentalGate, (Component), (ShowFor, Close, Hide), (),
                       (parentalGateOn, questionText, questionObj, childrenObj, answersObj, min, max, smoothTime))

 private:
  void GenerateQuestion();
  void Answer(Action ParentalGateButtonLock::*answer);

  bool parentalGateOn = true;
  std::string questionText = "What is";
  Ref<UiText> questionObj;
  Ref<SceneObject> childrenObj;
  std::vector<Ref<UiButton>> answersObj;         // no more than there are sums
  int min = 1, max = 9;                          // of both numbers; max is left out
  float smoothTime = 0.1f;
  Ref<ParentalGateButtonLock> lockObj;
  int result = 0;
  float scale = 1, velocity = 0;
};
