#pragma once
#include "engine/data/asset.h"
#include "engine/data/describe.h"
#include "engine/scene/action.h"
#include "engine/scene/class_registry.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/template.h"

/// How scene files fill the described members of components. Included by the files that register classes;
/// a class that refers to another one by `Ref` needs that one's header there too.

/// While values are read: the object from which references start.
class References {
 public:
  /// "Beam/Seat" is a child, "../Lamp" a neighbour, "." the object itself, "/Room/Door" starts at the scene's root.
  /// Null, with the reason, when nothing or more than one thing answers to the path. Without a reason where a template that
  /// is read alone points out of itself: only the scene that takes it in can tell.
  static SceneObject* Find(const SceneObject* from, std::string_view path, std::string& error);

  static inline const SceneObject* reader = nullptr;
  static inline const std::vector<SceneObject*>* roots = nullptr;    // of the tree that is being built
  static inline bool templateAlone = false;
};

template <class T>
struct JsonForm<Ref<T>> {
  static Json Write(const Ref<T>& value) {
    if (!value) return {};
    if constexpr (std::is_same_v<T, SceneObject>) return value->Path();
    else return value->Object()->Path();
  }
  static bool Read(const Json& json, Ref<T>& value, JsonReader& reader) {
    if (!json.IsText()) return reader.Expected(json, "a path");
    std::string error;
    SceneObject* object = References::Find(References::reader, json.TextHere(), error);
    if (!object) return error.empty() || reader.Fail(json, error);
    if constexpr (std::is_same_v<T, SceneObject>) {
      value = object;
    } else {
      T* component = object->Find<T>();
      if (!component) return reader.Fail(json, "'" + json.TextHere() + "' has no component of that class");
      value = component;
    }
    return true;
  }
};

template <class T>
struct JsonForm<Asset<T>> {
  static Json Write(const Asset<T>& value) { return value.Path(); }
  static bool Read(const Json& json, Asset<T>& value, JsonReader& reader) {
    if (!json.IsText()) return reader.Expected(json, "a path");
    const std::string& path = json.TextHere();
    if (NameCheck::isOn && !path.empty() && !T::Exists(path)) return reader.Fail(json, "there is no '" + path + "'");
    value = Asset<T>(path);
    return true;             // what is missing has logged itself
  }
};

template <>
struct JsonForm<Template> {
  static Json Write(const Template& value) { return value.Path(); }
  static bool Read(const Json& json, Template& value, JsonReader& reader);
};

template <>
struct JsonForm<Action> {
  static Json Write(const Action& value);
  static bool Read(const Json& json, Action& value, JsonReader& reader);
};

// ---- Registration ----

// Hundreds of members are described: what is the same for all of a type is written once, or it would be compiled for each.
template <class Value>
bool ReadAuthored(const Json& json, Value& value, std::string_view name, std::string& error) {
  JsonReader reader;
  reader.unknownIsError = true;
  bool good = reader.Read(json, value, name);
  error = std::move(reader.error);
  return good;
}

template <class Owner, class Result>
void CallAuthored(std::type_identity_t<Owner>& target, Result (Owner::*operation)(), const std::string&) { (target.*operation)(); }

/// Content can hand over one value at most.
template <class Owner, class Result, class Value>
void CallAuthored(std::type_identity_t<Owner>& target, Result (Owner::*operation)(Value), const std::string& argument) {
  std::remove_cvref_t<Value> value{};
  FromJson(Json(argument), value);
  (target.*operation)(value);
}

template <class Owner, class Result>
bool TakesAuthored(Result (Owner::*)(), const std::string& argument) { return argument.empty(); }

template <class Owner, class Result, class Value>
bool TakesAuthored(Result (Owner::*)(Value), const std::string& argument) {
  std::remove_cvref_t<Value> value{};
  return FromJson(Json(argument), value);
}

template <class T, class Descriptor>
void AddAuthored(ComponentType& type, Descriptor) {
  using Member = std::remove_const_t<decltype(Descriptor::pointer)>;
  if constexpr (std::is_member_object_pointer_v<Member>) {
    type.AddField({Descriptor::name,
                   [](Component& component, const Json& json, std::string& error) {
                     return ReadAuthored(json, static_cast<T&>(component).*Descriptor::pointer, Descriptor::name, error);
                   },
                   [](const Component& component) { return ToJson(static_cast<const T&>(component).*Descriptor::pointer); }});
  } else {
    type.AddOperation({Descriptor::name, [](Component& component, const std::string& argument) {
                         CallAuthored(static_cast<T&>(component), Descriptor::pointer, argument);
                       },
                       [](const std::string& argument) { return TakesAuthored(Descriptor::pointer, argument); }});
  }
}

template <class... Classes>
void ClassRegistry::Add() {
  using namespace boost::describe;
  auto add = []<class T>(T*) {
    static_assert(has_describe_members<T>::value, "a component needs its BOOST_DESCRIBE_CLASS line, though it be empty");
    ComponentType& type = ComponentType::Of<T>();
    if (!type.fields.empty() || !type.operations.empty()) return;
    using Values = describe_members<T, mod_any_access | mod_inherited>;
    using Operations = describe_members<T, mod_any_access | mod_inherited | mod_function>;
    boost::mp11::mp_for_each<Values>([&](auto descriptor) { AddAuthored<T>(type, descriptor); });
    boost::mp11::mp_for_each<Operations>([&](auto descriptor) { AddAuthored<T>(type, descriptor); });
    if constexpr (requires(T& component, const NameFault& fault) { component.CheckNames(fault); })
      type.checkNames = [](Component& component, const NameFault& fault) { static_cast<T&>(component).CheckNames(fault); };
    Add(type);
  };
  (add((Classes*)nullptr), ...);
}

/// Makes component classes known by their names. At the end of their .cpp, outside of any function.
#define REGISTER_COMPONENT(...) REGISTER_COMPONENT_AT(__LINE__, __VA_ARGS__)
#define REGISTER_COMPONENT_AT(line, ...) REGISTER_COMPONENT_AS(line, __VA_ARGS__)
#define REGISTER_COMPONENT_AS(line, ...) \
  [[maybe_unused]] static const bool isRegistered##line = ClassRegistry::AddLater(&ClassRegistry::Add<__VA_ARGS__>);
