#pragma once
#include <string>
#include <string_view>
#include <vector>
#include "engine/data/name_check.h"
#include "engine/scene/component.h"
#include "engine/scene/timeline.h"

/// Moves its object and those below by authored clips, one state at a time: "animations": "toys/slide". The first state
/// plays from the start. States follow each other at their end, or when a value asks for it:
///
///     animator->Play("skate_begin");
///     animator->SetTrigger("Jump");
class Animator : public Component {
 public:
  void Created() override;
  void Enabled() override;
  void Disabled() override;
  void CheckNames(const NameFault& fault);

  /// At once, from a share of its length. False when there is no such state.
  bool Play(std::string_view state, float from = 0);
  bool IsState(std::string_view name) const { return State() == name; }
  const std::string& State() const;        // its name; empty when nothing plays
  float Progress() const;                  // in lengths of the state: 1.5 is in the middle of the second loop
  bool IsPlaying() const;                  // moves: not at the end of a state that doesn't repeat

  void SetTrigger(std::string_view name) { SetFloat(name, 1); }      // set until a change of state uses it
  void ResetTrigger(std::string_view name) { SetFloat(name, 0); }
  void SetBool(std::string_view name, bool value) { SetFloat(name, value); }
  void SetInt(std::string_view name, int value) { SetFloat(name, float(value)); }
  void SetFloat(std::string_view name, float value);
  float GetFloat(std::string_view name) const;

  /// Every time a state comes to its end: each loop, or once.
  Event<const std::string&> onStateComplete;

  TimelinesAsset animations;
  float speed = 1;                         // 0 holds it; `Play` still shows the new place
  bool unscaled = false;                   // by real time

  BOOST_DESCRIBE_CLASS(Animator, (Component), (animations, speed, unscaled), (), ())

 private:
  friend void RegisterAnimators();
  /// What a track moves, and how it was before.
  struct Target {
    Ref<SceneObject> object;
    Ref<Component> component;
    const ComponentType::Field* field = nullptr;
    Timelines::Values initial{};
    Json initialContent;
    int shownKey = -1;
  };
  struct Value {
    std::string name;
    float number = 0;
  };

  Target FindTarget(const Timelines::Track& track) const;           // without an object when there is nothing to move
  void Bind();
  void Step(float seconds);
  void Enter(int next, float from);
  bool IsDue(const Timelines::Transition& transition) const;
  void Show();
  void Write(const Timelines::Track& track, Target& target, const Timelines::Values& values) const;
  void CallBetween(double from, double to);

  TimelinesAsset bound;                    // for which the targets were found
  std::vector<std::vector<Target>> targets;        // for each state, for each of its tracks
  std::vector<Value> values;
  int state = -1;
  uint32_t entries = 0;                    // counts changes of state, which handlers may make
  double time = 0;                         // in the state, seconds
  bool mustShow = false;
};

void RegisterAnimators();      // the class, and its place in the frame
