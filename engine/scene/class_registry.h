#pragma once
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>
#include "engine/data/name_check.h"
#include "engine/scene/component.h"

class Json;

/// What the engine knows of a component's class: its name, when it runs, which steps it overrides.
/// A class may state `static constexpr int ORDER = -100;` to run before others in every step (default 0).
struct ComponentType {
  enum StepFlag : uint16_t { PHYSICS = 1, REAL_FIXED = 2, FRAME = 4, LATE = 8, PAUSE = 16, FOCUS = 32, QUIT = 64 };

  /// A value that scene files may set, read and written by its description.
  struct Field {
    std::string_view name;
    bool (*read)(Component&, const Json&, std::string& error);
    Json (*write)(const Component&);
  };
  /// An operation that content may call by its name.
  struct Operation {
    std::string_view name;
    void (*call)(Component&, const std::string& argument);
    bool (*takes)(const std::string& argument);
  };

  std::string_view name;
  int order = 0;
  uint16_t steps = 0;
  Component* (*create)() = nullptr;
  std::vector<Field> fields;            // filled when the class is registered
  std::vector<Operation> operations;
  void (*checkNames)(Component&, const NameFault&) = nullptr;        // see name_check.h
  void AddField(const Field& field);
  void AddOperation(const Operation& operation);

  template <class T> static ComponentType& Of();

 private:
  template <class T> static constexpr std::string_view NameOf();
  template <class T> static constexpr uint16_t StepsOf();
};

/// Finds component classes by the name that scene files use. A class makes itself known in its own .cpp, which includes
/// engine/scene/authored.h:
///
///     REGISTER_COMPONENT(ToySeesaw)
class ClassRegistry {
 public:
  template <class... Classes> static void Add();
  /// Calls it before the first class is looked for: by then the whole program has been set up.
  static bool AddLater(void (*add)());
  static const ComponentType* Find(std::string_view name);

 private:
  static void Add(const ComponentType& type);
};

// ---------------------------------------------------------------------------------------------------------

template <class T>
constexpr std::string_view ComponentType::NameOf() {
  std::string_view text = __PRETTY_FUNCTION__;           // "... [with T = ToySeesaw; ..." or "... [T = ToySeesaw]"
  size_t start = text.find("T = ") + 4;
  return text.substr(start, text.find_first_of(";]", start) - start);
}

// An override has its class in the type of its address; one that can't be named here counts as an override.
#define STEP_IS_OVERRIDDEN(step, signature) \
  ([]<class C>(C*) { \
    if constexpr (requires { &C::step; }) return !std::is_same_v<decltype(&C::step), void (Component::*) signature>; \
    else return true; \
  }((T*)nullptr))

template <class T>
constexpr uint16_t ComponentType::StepsOf() {
  return uint16_t((STEP_IS_OVERRIDDEN(PhysicsStep, ()) ? PHYSICS : 0) |
                  (STEP_IS_OVERRIDDEN(RealFixedStep, ()) ? REAL_FIXED : 0) | (STEP_IS_OVERRIDDEN(FrameStep, ()) ? FRAME : 0) |
                  (STEP_IS_OVERRIDDEN(LateStep, ()) ? LATE : 0) | (STEP_IS_OVERRIDDEN(Paused, (bool)) ? PAUSE : 0) |
                  (STEP_IS_OVERRIDDEN(Focused, (bool)) ? FOCUS : 0) | (STEP_IS_OVERRIDDEN(Quitting, ()) ? QUIT : 0));
}
#undef STEP_IS_OVERRIDDEN

template <class T>
ComponentType& ComponentType::Of() {
  static ComponentType type = [] {
    ComponentType t;
    t.name = NameOf<T>();
    if constexpr (requires { T::ORDER; }) t.order = T::ORDER;
    t.steps = StepsOf<T>();
    t.create = []() -> Component* { return new T(); };
    return t;
  }();
  return type;
}
