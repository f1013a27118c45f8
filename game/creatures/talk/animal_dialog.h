#pragma once
#include <cstdint>
#include "engine/scene/entity.h"

class AnimalBehaviour;

/// The talk of two creatures that met side by side. They face each other and take turns, or both chatter at once; then
/// they walk on. Both keep it, so that it goes on when one of them is taken out of the room.
class AnimalDialog {
 public:
  enum class State { Dismissed, InProgress, Completed };
  enum class Type { Short, Long };                 // Long: one acts, the other answers
  enum class Action { Animation, Emoji, DressUp };
  enum class Side { Left, Right };

  /// `angle`: degrees between the way from the first to the second and the world's right. It says who stands left.
  void Init(AnimalBehaviour* animal1, AnimalBehaviour* animal2, float angle);
  /// Called by both; the first call in a frame counts.
  void Update();

  void StartDialog() { state = State::InProgress; }
  void EndDialog();
  bool IsInProgress() const { return state == State::InProgress; }
  Type DialogType() const { return dialogType; }
  AnimalBehaviour* Left() const { return left.animal.Get(); }
  AnimalBehaviour* Right() const { return right.animal.Get(); }

  static constexpr float MIN_COMMUNICATE_ANGLE = 30, MAX_COMMUNICATE_ANGLE = 150;    // between them: no talk

 private:
  struct Partner {
    Ref<AnimalBehaviour> animal;
    float timer = 1;                               // seconds left of its turn
  };
  void InitNewDialogAction(Partner& partner);
  void WaitForResponse(Partner& partner);
  void CommunicateEmoji(Partner& partner);
  void UpdateLong();
  void UpdateShort();

  State state = State::Dismissed;
  Type dialogType = Type::Short;
  Partner left, right;
  Side waitingSide = Side::Left;                   // who answers
  int iterations = 1, iterationCount = 0;          // exchanges, planned and done
  uint64_t lastFrame = 0;
};
