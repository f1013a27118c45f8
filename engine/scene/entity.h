#pragma once
#include <cstddef>
#include <cstdint>
#include <type_traits>
#include "engine/base/log.h"

/// What scene objects and components share: a place in the table of living things, by which `Ref` sees their end.
class Entity {
 public:
  Entity(const Entity&) = delete;
  Entity& operator=(const Entity&) = delete;

  /// Unique in this run and never used again.
  uint64_t Id() const { return uint64_t(generation) << 32 | slot; }
  /// Marked to end with this frame: still readable, but nothing more starts from it.
  bool IsEnding() const { return places[slot].ending; }

 protected:
  Entity();
  virtual ~Entity();
  void MarkEnding() { places[slot].ending = true; }
  /// Empties every `Ref` to this from now on.
  void Release();

 private:
  template <class T> friend class Ref;
  friend class EntityRef;

  struct TableEntry {
    uint32_t generation = 0;
    bool ending = false;
  };
  static TableEntry* places;      // by slot; slot 0 stays empty

  uint32_t slot = 0;
  uint32_t generation = 0;
};

/// Which entity, without its type: to test whether an owner still lives.
class EntityRef {
 public:
  EntityRef() = default;
  EntityRef(const Entity* entity) : slot(entity ? entity->slot : 0), generation(entity ? entity->generation : 0) {}
  /// Lives, and isn't marked to end.
  explicit operator bool() const { return slot && Entity::places[slot].generation == generation && !Entity::places[slot].ending; }
  bool operator==(const EntityRef&) const = default;
  uint64_t Id() const { return uint64_t(generation) << 32 | slot; }

 private:
  uint32_t slot = 0;
  uint32_t generation = 0;
};

/// The only way to keep a reference to a scene object or component across frames: reads as empty once it is destroyed.
/// Using an empty one throws, which ends the component's step and not the game.
/// T may be incomplete where a Ref is only held.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* target) : target(target) {
    if (!target) return;
    slot = static_cast<const Entity*>(target)->slot;
    generation = static_cast<const Entity*>(target)->generation;
  }
  template <class U> requires std::is_convertible_v<U*, T*>
  Ref(const Ref<U>& other) : Ref(static_cast<T*>(other.Get())) {}

  T* Get() const { return slot && Entity::places[slot].generation == generation ? target : nullptr; }
  T* operator->() const { return &**this; }
  T& operator*() const {
    T* found = Get();
    if (!found) [[unlikely]] FailEmpty(__PRETTY_FUNCTION__);
    return *found;
  }
  explicit operator bool() const { return Get() != nullptr; }
  bool operator==(const Ref& other) const { return Get() == other.Get(); }
  bool operator==(const T* other) const { return Get() == other; }
  bool operator==(std::nullptr_t) const { return Get() == nullptr; }

 private:
  T* target = nullptr;
  uint32_t slot = 0;
  uint32_t generation = 0;
};
