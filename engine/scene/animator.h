#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>
#include "engine/data/asset.h"
#include "engine/scene/action.h"
#include "engine/scene/event.h"
#include "engine/scene/timeline.h"

/// Moves its object and those below by authored clips, one state at a time. "animations": "toys/slide" names the file
/// below content/resources/animations; the first state plays from the start.
///
/// States follow each other at their end or when a value asks for it:
///
///     animator->Play("skate_begin");
///     animator->SetTrigger("Jump");
class Animator : public Component {
 public:
  void Created() override;
  void Enabled() override;
  void Disabled() override;

  /// At once, from a share of its length. False when there is no such state.
  bool Play(std::string_view state, float from = 0);
  bool IsState(std::string_view state) const { return State() == state; }
  const std::string& State() const;        // its name; empty when nothing plays
  float Progress() const;                  // in lengths of the state: 1.5 is in the middle of the second loop
  bool IsPlaying() const;                  // moves: not at the end of a state that doesn't repeat

  void SetTrigger(std::string_view name);  // stays set until a change of state uses it
  void ResetTrigger(std::string_view name);
  void SetBool(std::string_view name, bool value) { SetFloat(name, value); }
  void SetInt(std::string_view name, int value) { SetFloat(name, float(value)); }
  void SetFloat(std::string_view name, float value);
  float GetFloat(std::string_view name) const;

  AnimationsAsset animations;
  float speed = 1;
  bool unscaled = false;                   // by real time

  /// When a state that doesn't repeat comes to its end, and at the end of each loop.
  Event<const std::string&> onStateComplete;

  BOOST_DESCRIBE_CLASS(Animator, (Component), (animations, speed, unscaled), (), ())

 private:
  friend class AnimatorSteps;
  struct Target;                           // an object or value that a clip moves
  void Step(float seconds);
  void Show();
  void CallEvents(float from, float to);
  bool Follow();                           // a transition that is due

  struct Value {
    std::string name;
    float number = 0;
  };
  std::vector<Value> values;
  std::vector<std::shared_ptr<Target>> targets;
  int state = -1;
  double time = 0;                         // in the state, seconds
};

void RegisterAnimators();      // the class, and its place in the frame
