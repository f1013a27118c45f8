#include "tests/unit/game_adult/room_fixture.h"
#include "engine/physics/physics.h"
#include "engine/scene/authored.h"
#include "engine/ui/register.h"
#include "game/creatures/register.h"
#include "game/frame/input/camera_movement.h"
#include "game/frame/input/collideable.h"
#include "game/frame/motion/follow_object.h"
#include "game/frame/motion/scale_by_z.h"
#include "game/frame/motion/shadow.h"
#include "game/frame/toys/cool_down_timer.h"

void RoomTest::SetUpTestSuite() {
  static const bool once = [] {
    Files::SetContentFolder("content");
    RegisterRendering();
    RegisterSkeletons();
    RegisterPhysics();
    RegisterInterface();
    RegisterCreatures();
    ClassRegistry::Add<Collideable, FollowObject, ScaleByZ, Shadow, CoolDownTimer>();
    return true;
  }();
  ASSERT_TRUE(once);
}
