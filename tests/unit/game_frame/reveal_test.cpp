#include "game/frame/motion/reveal.h"
#include <gtest/gtest.h>
#include "engine/scene/scene_object.h"
#include "engine/scene/stage.h"
#include "tests/unit/quiet_log.h"

// Whatever is revealed stands in the end where it stood, as large as it was, also when it is told twice.
TEST(Reveal, EndsWhereTheThingBelongs) {
  QuietLog quiet;                                    // the effects' pictures aren't baked here
  SceneObject* parent = SceneObject::Create("Visual");
  parent->SetLocalScale(0.4f);
  SceneObject* thing = SceneObject::Create("Friend", parent);
  thing->SetLocalPosition({1, 2, 3});
  thing->SetLocalScale(1.2f);
  auto run = [](float seconds) {
    for (int frame = int(seconds * 60); frame > 0; --frame) Stage::RunFrame(1 / 60.0, false);
  };
  Reveal(thing, {.parts = RevealParts::Shells, .restScale = 1.2f});
  run(0.3f);
  EXPECT_GT(thing->LocalPosition().y, 2.5f);
  Reveal(thing, {.restScale = 1.2f});
  run(2);
  EXPECT_EQ(thing->LocalPosition(), Vec3(1, 2, 3));
  EXPECT_NEAR(thing->LocalScale().y, 1.2f, 1e-4f);
  Stage::Reset();
}
