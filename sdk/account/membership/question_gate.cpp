/*
 * Puts a sum in front of an action and lets the answer decide which of the lock's actions runs.
 * Show remembers the lock, resets the growth and asks; a tapped answer, the close button and a
 * switched-off gate all end in Answer, which hides the gate and runs one action. The growing scale
 * doubles as a guard: answers are refused until it is nearly complete.
 */
#include "sdk/account/membership/question_gate.h"
#include <set>
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "engine/scene/scene.h"

static constexpr float GROWN = 0.999f;           // of its full size: half a second after it was asked

void ParentalGate::Created() {
  for (const Ref<UiButton>& button : answersObj)
    if (button) button->onClick.Add(this, [this, button] { SubmitAnswer(button.Get()); });
  // Starts out of sight; the buttons are already wired for the first question.
  Hide();
}

void ParentalGate::Hide() { childrenObj->SetActive(false); }

void ParentalGate::ShowFor(const std::string& path) {
  SceneObject* object = FindObject(path);
  auto* lock = object ? object->Find<ParentalGateButtonLock>() : nullptr;
  if (lock) Show(lock);
  else LogError(Text("the question gate has no lock '", path, "'"));
}

void ParentalGate::Show(ParentalGateButtonLock* lock) {
  // Set before the early return below, as Answer runs the action on this lock.
  lockObj = lock;
  // With the gate switched off, the lock is answered as if correctly and no question appears.
  if (!parentalGateOn) return Answer(&ParentalGateButtonLock::onCorrectAnswer);
  // The speed is reset along with the scale, or what is left of an earlier growth would carry into
  // this one.
  scale = velocity = 0;
  Object()->SetLocalScale(0);
  childrenObj->SetActive(true);
  GenerateQuestion();
}

void ParentalGate::GenerateQuestion() {
  const int val1 = Random::Range(min, max), val2 = Random::Range(min, max);
  result = val1 + val2;
  questionObj->SetText(Text(questionText, " ", val1, " + ", val2, " = ?"));
  std::vector<int> answers = GenerateAnswerValues(result, int(answersObj.size()), min, max);
  for (size_t i = 0; i < answersObj.size() && i < answers.size(); ++i)
    if (UiText* label = answersObj[i]->FindInChildren<UiText>()) label->SetText(Text(answers[i]));
}

/// The right one among sums that can occur, all different, in their order.
std::vector<int> ParentalGate::GenerateAnswerValues(int result, int count, int min, int max) {
  // The set drops duplicates and sorts, so the right answer's place depends on the others: 7 with
  // draws of 12, 7 and 4 becomes 4, 7, 12.
  std::set<int> answers = {result};
  // How many different sums exist: with 1 to 8 for each number they run from 2 to 16, which is 2 *
  // (9 - 1) - 1 = 15. Asking for more would keep the loop below running forever.
  const int sums = 2 * (max - min) - 1;
  while (int(answers.size()) < std::min(count, sums)) answers.insert(Random::Range(min, max) + Random::Range(min, max));
  return {answers.begin(), answers.end()};
}

void ParentalGate::SubmitAnswer(const UiButton* button) {
  if (scale < GROWN) return;                     // nobody has read it yet: it is a second tap at the last question
  const UiText* label = button ? button->FindInChildren<UiText>() : nullptr;
  // Compares the label's text with the number as text, so the labels must hold the bare number. A
  // button without a label counts as wrong.
  Answer(label && label->text == Text(result) ? &ParentalGateButtonLock::onCorrectAnswer : &ParentalGateButtonLock::onWrongAnswer);
}

// Tells the lock that the question was given up, whereas Hide alone runs none of its actions.
void ParentalGate::Close() { Answer(&ParentalGateButtonLock::onClose); }

void ParentalGate::Answer(Action ParentalGateButtonLock::*answer) {
  Hide();                                        // first: the answer may lead to another question
  if (lockObj) (lockObj.Get()->*answer).Run();
}

void ParentalGate::FrameStep() {
  // Unscaled time, so the gate also grows while the game's clock is stopped.
  scale = SmoothDamp(scale, 1, velocity, smoothTime, Clock::UnscaledDeltaTime());
  Object()->SetLocalScale(scale);
}

REGISTER_COMPONENT(ParentalGateButtonLock, ParentalGate)
