/*
 * Draws its numbers from one 64-bit state that is shared by all callers. Each draw goes through
 * `Bits`, which moves the state on, so an added or dropped call changes everything drawn after it.
 */
#include "engine/base/random.h"

// PCG XSH-RR: 64 bits of state, 32 bits out.
namespace {
constexpr uint64_t STEP = 6364136223846793005ull, ODD = 1442695040888963407ull;
uint64_t state = STEP + ODD;
}  // namespace

void Random::Seed(uint64_t seed) {
  state = seed + ODD;
  Bits();
}

uint32_t Random::Bits() {
  uint64_t old = state;
  state = old * STEP + ODD;
  uint32_t mixed = uint32_t(((old >> 18) ^ old) >> 27);
  uint32_t turn = uint32_t(old >> 59);
  // Turns the bits to the right. The mask makes a turn of 0 shift left by 0, as shifting by 32
  // would be undefined.
  return mixed >> turn | mixed << (-turn & 31);
}

float Random::Value() { return float(Bits() >> 8) / float((1 << 24) - 1); }

float Random::Range(float from, float to) {
  float t = Value();
  return t == 1 ? to : from + (to - from) * t;
}

int Random::Range(int from, int end) {
  if (end <= from) return from;
  uint32_t count = uint32_t(end) - uint32_t(from);
  // Scales the 32 bits down to 0..count - 1 by taking the upper half of the product.
  return int(uint32_t(from) + uint32_t(uint64_t(Bits()) * count >> 32));
}

bool Random::Chance(float share) { return Bits() < double(share) * 4294967296.0; }
