#pragma once
#include <string>
#include <vector>
#include "engine/scene/component.h"

/// Calls that content makes by name: a button's press, a timeline's event. Authored as texts,
/// ["/Menu:StartMenuManager.OpenSettings", "Lamp:SpriteRenderer.Show(red)"]: a path from the object itself
/// (or from the scene's root after "/"), the class, one of its described operations, and a text if it takes one.
class Action {
 public:
  void Run() const;
  bool IsEmpty() const { return calls.empty(); }

  struct Call {
    Ref<Component> target;
    void (*operation)(Component&, const std::string& argument) = nullptr;
    std::string argument;
  };
  std::vector<Call> calls;
  std::vector<std::string> text;           // as authored
};

/// Calls a described operation of the first component of the object that has it. False when none does.
bool CallByName(SceneObject* object, std::string_view operation, const std::string& argument);
/// A message from outside, on any thread: calls it at the start of the next frame, on the object that has this name by then.
void SendByName(std::string object, std::string operation, std::string argument);
