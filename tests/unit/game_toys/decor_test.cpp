/*
 * Checks a lamp that switches a room between light and dark, and a ship that sails to and fro
 * between two bounds. The lamp is worked by raising its touch event directly, without a finger.
 * Run takes a callback for what must hold along the way and not just at the end.
 */
#include "game/toys/decor/lamp.h"
#include "game/toys/decor/ship_mover.h"
#include "tests/unit/room_fixture.h"

namespace {

class DecorTest : public RoomTest {};

TEST_F(DecorTest, LampDarkensTheRoomUntilTheNextTap) {
  auto* lamp = Template("rooms/lamp").Instantiate<Lamp>();
  // Each call also checks that every light is the opposite of the dark overlay, so the two can't
  // drift apart unseen.
  const auto isLit = [lamp] {
    for (const Ref<SceneObject>& light : lamp->glow) EXPECT_NE(light->IsActive(), lamp->darkOverlay->IsActive());
    return lamp->glow.front()->IsActive();
  };
  EXPECT_TRUE(isLit());
  lamp->touchableEvent->TouchStartEvent.Raise();
  EXPECT_FALSE(isLit());
  lamp->touchableEvent->TouchStartEvent.Raise();
  EXPECT_TRUE(isLit());

  // Night falls softly each time, or quick taps would make the screen flash.
  const auto* night = lamp->darkOverlay->FindChild("Night")->Find<SpriteRenderer>();
  // The second round shows that the fade starts from clear again; the tap at its end relights the
  // room for the next.
  for (const char* time : {"first", "second"}) {
    lamp->touchableEvent->TouchStartEvent.Raise();
    Run(0.2f, [&] { EXPECT_LT(night->GetColor().a, 0.1f) << time; });
    Run(1);
    EXPECT_EQ(night->GetColor().a, 1) << time;
    lamp->touchableEvent->TouchStartEvent.Raise();
  }
}

TEST_F(DecorTest, ShipTurnsAtTheEndsOfItsCourse) {
  auto* ship = SceneObject::Create("Ship")->Add<ShipMover>();
  ship->minX = -1;
  ship->maxX = 1;
  Run(1);
  EXPECT_EQ(ship->Position().x, 0);                  // it knows no speed
  ship->speeds = {0.3f};
  ship->switchSpeedAfterTime = {100};
  bool wasLeft = false, wasRight = false;
  Run(1, [&] {
    const float x = ship->Position().x;
    // The ship moves 0.3 each frame and turns after it has passed a bound, so it may be one step
    // beyond, at 1.3.
    EXPECT_LE(std::abs(x), 1.31f);
    wasLeft |= x < -1;
    wasRight |= x > 1;
  });
  EXPECT_TRUE(wasLeft && wasRight);
  const float x = ship->Position().x;
  Run(1 / 60.0f);
  // Step and horizontal scale must have opposite signs, so the ship is mirrored when it sails
  // right.
  EXPECT_LT((ship->Position().x - x) * ship->Object()->LocalScale().x, 0);         // its picture heads left
}

}  // namespace
