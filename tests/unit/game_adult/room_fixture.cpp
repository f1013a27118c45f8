/*
 * Points the engine to the content folder and registers its parts. The function's static variable
 * does this once per process, however many suites share RoomTest.
 */
#include "tests/unit/game_adult/room_fixture.h"
#include "engine/physics/physics.h"
#include "engine/ui/register.h"
#include "game/creatures/register.h"
#include "game/frame/input/register.h"

void RoomTest::SetUpTestSuite() {
  static const bool once = [] {
    Files::SetContentFolder("content");
    RegisterRendering();
    RegisterSkeletons();
    RegisterPhysics();
    RegisterInterface();
    RegisterCreatures();
    RegisterTouch();
    return true;
  }();
  ASSERT_TRUE(once);
}
