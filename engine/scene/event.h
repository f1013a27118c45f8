#pragma once
#include <array>
#include <cstring>
#include <functional>
#include <memory>
#include <vector>
#include "engine/scene/entity.h"

/// Something that others want to hear of. Raised over a snapshot of its handlers: a handler may remove itself
/// or add others, which then wait for the next raise. A handler bound to a component or object ends with it.
template <class... Args>
class Event {
 public:
  /// Binds an operation of a component; the same pair removes it.
  template <class T, class Owner>
  void Add(Owner* owner, void (T::*operation)(Args...)) {
    T* target = owner;
    Append({EntityRef(owner), true, Key(operation), ++lastId, [target, operation](Args... args) { (target->*operation)(args...); }});
  }
  template <class T, class Owner>
  void Remove(Owner* owner, void (T::*operation)(Args...)) {
    EraseFirst([&, key = Key(operation)](const Handler& h) { return h.owner == EntityRef(owner) && h.key == key; });
  }

  /// Binds a function to the life of an owner. The number removes it.
  int Add(const Entity* owner, std::function<void(Args...)> function) {
    Append({EntityRef(owner), true, {}, ++lastId, std::move(function)});
    return lastId;
  }
  /// For listeners without an owner in the scene.
  int Add(std::function<void(Args...)> function) {
    Append({{}, false, {}, ++lastId, std::move(function)});
    return lastId;
  }
  void Remove(int id) { EraseFirst([id](const Handler& h) { return h.id == id; }); }
  void RemoveOwner(const Entity* owner) {
    while (EraseFirst([&](const Handler& h) { return h.bound && h.owner == EntityRef(owner); })) {}
  }
  void Clear() { handlers.reset(); }
  bool HasHandlers() const { return handlers && !handlers->empty(); }

  void Raise(Args... args) const {
    auto snapshot = handlers;
    if (!snapshot) return;
    for (const Handler& handler : *snapshot)
      if (!handler.bound || handler.owner) Guarded("an event's handler", [&] { handler.function(args...); });
  }

 private:
  using OperationKey = std::array<char, 16>;
  struct Handler {
    EntityRef owner;
    bool bound = false;
    OperationKey key{};
    int id = 0;
    std::function<void(Args...)> function;
  };

  template <class Operation>
  static OperationKey Key(Operation operation) {
    static_assert(sizeof(operation) <= sizeof(OperationKey));
    OperationKey key{};
    std::memcpy(key.data(), &operation, sizeof(operation));
    return key;
  }
  void Append(Handler handler) {
    auto next = std::make_shared<std::vector<Handler>>();
    if (handlers)
      for (const Handler& h : *handlers)
        if (!h.bound || h.owner) next->push_back(h);
    next->push_back(std::move(handler));
    handlers = std::move(next);
  }
  template <class Test>
  bool EraseFirst(Test test) {
    if (!handlers) return false;
    for (size_t i = 0; i < handlers->size(); ++i) {
      if (!test((*handlers)[i])) continue;
      auto next = std::make_shared<std::vector<Handler>>(*handlers);
      next->erase(next->begin() + i);
      handlers = std::move(next);
      return true;
    }
    return false;
  }

  std::shared_ptr<const std::vector<Handler>> handlers;
  int lastId = 0;
};
