#include "engine/base/random.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/roster/animals_manager.h"
#include "game/frame/scenes/room.h"

// Where a creature goes by itself. Mostly it strolls on a little; now and then it sets out for another part of the room:
// it comes running to what the player sees, if hardly anybody is there, else it goes where few are. So a wide room is lived
// in from end to end, and whoever looks into an empty corner soon has company. An only friend stays with the player.

namespace {

constexpr float WALL_DISTANCE = 2;                   // units, as all here: it keeps so far from the room's ends
constexpr float NEAREST = -2, FARTHEST = 1.85f;      // depths
constexpr float LONGEST_STROLL = 6;
constexpr float JOURNEYS = 0.2f, TO_PLAYER = 0.4f;   // shares of the ways that lead to another part of the room, and to the player
constexpr int COMPANY = 4;                           // so many the player shall see, wherever he looks
constexpr float BESIDE = 1.3f;                       // whom it visits
constexpr float ARM_LENGTH = 1.6f;                   // who stands nearer hides behind another
constexpr float NEIGHBOURHOOD = 8;
constexpr int CHOICE = 4;                            // places among which it takes the one with the fewest others

}  // namespace

void AnimalBehaviour::ComeTo(const Vec3& place) {
  called = {place.x, place.z};
  SetState(AnimalState::Walking);
}

void AnimalBehaviour::PickDestination() {
  comesToPlayer = called.has_value();
  if (called || SeesBall() || !host || host->state != AnimalState::Waiting) host = nullptr;        // the visit is off
  if (called) {
    destination = *called;
    return;
  }
  if (SeesBall()) {
    destination = {ball->Position().x, ball->Position().z};
    return;
  }
  if (host) {
    const Vec2 there = host->FloorPosition();
    destination = {there.x + (Position().x > there.x ? BESIDE : -BESIDE), there.y};
    return;
  }
  const Vec2 bounds = Room::WalkBounds();
  const Vec2 ends{bounds.x + WALL_DISTANCE, bounds.y - WALL_DISTANCE};
  destination = {std::clamp(PickX(ends), ends.x, ends.y), Random::Range(NEAREST, FARTHEST)};
}

float AnimalBehaviour::PickX(Vec2 ends) {
  const auto around = [&](float x, float reach) { return Vec2(std::max(x - reach, ends.x), std::min(x + reach, ends.y)); };
  const Camera* view = Room::View();
  const float seen = view ? view->Position().x : 0, half = view ? view->HalfWidth() - WALL_DISTANCE : 0;
  const int company = view && !Room::IsQuietPlace(seen) ? CountOthers(seen, half) : COMPANY;
  if (company > 0 && !Random::Chance(company < COMPANY ? TO_PLAYER : JOURNEYS)) return PickQuietX(around(Position().x, LONGEST_STROLL), ARM_LENGTH);
  if (company >= COMPANY) return PickQuietX(ends, NEIGHBOURHOOD);
  comesToPlayer = !Room::ObjIsInCameraArea(Object());
  return PickQuietX(around(seen, half), ARM_LENGTH);
}

float AnimalBehaviour::PickQuietX(Vec2 range, float reach) const {
  float quietest = 0;
  int fewest = std::numeric_limits<int>::max();
  for (int place = 0; place < CHOICE && fewest > 0; ++place) {
    const float x = Random::Range(range.x, range.y);
    const int others = CountOthers(x, reach) + (Room::IsQuietPlace(x) ? COMPANY : 0);
    if (others >= fewest) continue;
    fewest = others;
    quietest = x;
  }
  return quietest;
}

/// Who is there, or on the way.
int AnimalBehaviour::CountOthers(float x, float reach) const {
  const Ref<AnimalsManager> roster = Roster();
  if (!roster) return 0;
  return int(std::ranges::count_if(roster->Animals(), [&](const Ref<AnimalBehaviour>& other) {
    if (!other || other.Get() == this) return false;
    return std::abs((other->state == AnimalState::Walking ? other->destination.x : other->Position().x) - x) < reach;
  }));
}
