#pragma once
#include <cstddef>
#include <cstdint>
#include <type_traits>

/// What scene objects and components share: a place in the table of living things, by which `Ref` sees their end.
class Entity {
 public:
  Entity(const Entity&) = delete;
  Entity& operator=(const Entity&) = delete;

  /// Unique in this run and never used again.
  uint64_t Id() const { return uint64_t(generation) << 32 | slot; }
  /// Ended, or marked to end with this frame.
  bool IsEnding() const { return ending; }

  static bool IsAlive(uint32_t slot, uint32_t generation) { return generations[slot] == generation; }

 protected:
  Entity();
  virtual ~Entity();
  /// Empties every `Ref` to this from now on.
  void Release();

  bool ending = false;

 private:
  template <class T> friend class Ref;
  friend class EntityRef;

  static uint32_t* generations;   // by slot; grows, slot 0 stays empty

  uint32_t slot = 0;
  uint32_t generation = 0;
};

/// Which entity, without its type: to test whether an owner still lives.
class EntityRef {
 public:
  EntityRef() = default;
  EntityRef(const Entity* entity) : slot(entity ? entity->slot : 0), generation(entity ? entity->generation : 0) {}
  explicit operator bool() const { return slot && Entity::IsAlive(slot, generation); }
  bool operator==(const EntityRef&) const = default;
  uint64_t Id() const { return uint64_t(generation) << 32 | slot; }

 private:
  uint32_t slot = 0;
  uint32_t generation = 0;
};

/// The only way to keep a reference to a scene object or component across frames: reads as empty once it is destroyed.
/// T may be incomplete where a Ref is only held.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* target) : target(target) {
    if (target) {
      slot = static_cast<const Entity*>(target)->slot;
      generation = static_cast<const Entity*>(target)->generation;
    }
  }
  template <class U> requires std::is_convertible_v<U*, T*>
  Ref(const Ref<U>& other) : Ref(static_cast<T*>(other.Get())) {}

  T* Get() const { return slot && Entity::IsAlive(slot, generation) ? target : nullptr; }
  T* operator->() const { return Get(); }
  T& operator*() const { return *Get(); }
  explicit operator bool() const { return Get() != nullptr; }
  bool operator==(const Ref& other) const { return Get() == other.Get(); }
  bool operator==(const T* other) const { return Get() == other; }
  bool operator==(std::nullptr_t) const { return Get() == nullptr; }

 private:
  T* target = nullptr;
  uint32_t slot = 0;
  uint32_t generation = 0;
};
