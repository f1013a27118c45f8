/*
 * Gives each entity a slot in one growing table and a generation number, by which a Ref or
 * EntityRef tells whether its target still lives.
 */
#include "engine/scene/entity.h"
#include <vector>

namespace {
constexpr uint32_t FIRST_CAPACITY = 4096;
uint32_t capacity = FIRST_CAPACITY;
uint32_t used = 1;
std::vector<uint32_t>& FreeSlots() {
  static std::vector<uint32_t> slots;
  return slots;
}
}  // namespace

Entity::TableEntry* Entity::places = new Entity::TableEntry[FIRST_CAPACITY];

Entity::Entity() {
  if (!FreeSlots().empty()) {
    slot = FreeSlots().back();
    FreeSlots().pop_back();
  } else {
    if (used == capacity) {
      TableEntry* larger = new TableEntry[capacity * 2];
      for (uint32_t i = 0; i < capacity; ++i) larger[i] = places[i];
      delete[] places;
      places = larger;
      capacity *= 2;
    }
    slot = used++;
  }
  // A new slot's first entity gets generation 1, Release makes it 2, and the slot's next user gets
  // 3, so old refs don't match.
  generation = ++places[slot].generation;
  places[slot].ending = false;
}

Entity::~Entity() {
  Release();
  FreeSlots().push_back(slot);
}

void Entity::Release() {
  // Does nothing the second time, so the destructor may follow an earlier Release.
  if (places[slot].generation == generation) ++places[slot].generation;
}
