/*
 * Places 2D colliders in a scene and asks Physics2D which of them lie at a point, in a box or in a
 * circle. Make gives a new object its place and its collider, and what a test doesn't set keeps
 * its default. Names joins the names found into one string, so that a single comparison checks
 * both the members and their order, front to back. TearDown resets the Stage after each test.
 */
#include <gtest/gtest.h>
#include "engine/physics/collider_2d.h"
#include "engine/physics/physics.h"
#include "engine/scene/stage.h"

namespace {

class Collider2DTest : public testing::Test {
 protected:
  void TearDown() override { Stage::Reset(); }
  static Collider2D* Make(const char* name, Vec3 position, Collider2D::Kind kind = Collider2D::Kind::Box, SceneObject* parent = nullptr) {
    SceneObject* object = SceneObject::Create(name, parent);
    object->SetPosition(position);
    Collider2D* collider = object->Add<Collider2D>();
    collider->kind = kind;
    return collider;
  }
  static std::string Names(const std::vector<Collider2D*>& found) {
    std::string names;
    for (Collider2D* one : found) names += one->Name();
    return names;
  }
};

}  // namespace

TEST_F(Collider2DTest, FindsTheFrontOneFirst) {
  Collider2D* a = Make("a", {0, 0, 1});
  Make("b", {0, 0, 1});
  Make("c", {0, 0, -1});
  Make("d", {0, 0, 1}, Collider2D::Kind::Box, a->Object());
  // The smaller z wins, so c leads. At equal depth the later place in the scene is in front: b
  // follows the whole branch of a, and the child d follows its parent a.
  EXPECT_EQ(Names(Physics2D::FindAllAt({0, 0})), "cbda");
  EXPECT_EQ(Physics2D::FindAt({0, 0})->Name(), "c");
  a->Object()->SetAsLastSibling();
  EXPECT_EQ(Names(Physics2D::FindAllAt({0, 0})), "cdab");
  a->Object()->SetActive(false);
  a->Object()->SetPosition({3, 0, 0});
  a->Object()->SetActive(true);
  EXPECT_EQ(Names(Physics2D::FindAllAt({3, 0})), "da");
  EXPECT_EQ(Physics2D::FindAt({0, 2}), nullptr);
  a->Object()->layer = 4;
  // The child d keeps its own layer, so the mask leaves just a.
  EXPECT_EQ(Names(Physics2D::FindAllAt({3, 0}, 1 << 4)), "a");
}

TEST_F(Collider2DTest, KnowsEveryForm) {
  struct Case {
    Collider2D::Kind kind;
    Vec2 inside, outside;
  };
  using Kind = Collider2D::Kind;
  // With size 2 x 4 and radius 1, the capsule's upper cap is centred on (0, 1): the point (0.9,
  // 1.9) is 1.27 away and outside, though the box holds it. The polygon has a notch down to (0,
  // 0.5), which leaves (0, 0.9) free.
  for (const Case& one : {Case{Kind::Box, {0.9f, 1.9f}, {1.1f, 0}}, Case{Kind::Circle, {0.6f, 0.6f}, {0.8f, 0.8f}},
                          Case{Kind::Capsule, {0, 1.95f}, {0.9f, 1.9f}}, Case{Kind::Polygon, {0.9f, 0}, {0, 0.9f}}}) {
    Collider2D* collider = Make("form", {10, 20, 0}, one.kind);
    collider->size = {2, 4};
    collider->radius = 1;
    collider->points = {{-1, 1}, {-1, -1}, {1, -1}, {1, 1}, {0, 0.5f}};
    EXPECT_TRUE(Physics2D::FindAt(one.inside + Vec2{10, 20}));
    EXPECT_FALSE(Physics2D::FindAt(one.outside + Vec2{10, 20}));
    // Turned by a quarter and doubled.
    collider->Object()->SetLocalAngle(90);
    collider->Object()->SetLocalScale(2);
    // A quarter turn takes (x, y) to (-y, x): the box's (0.9, 1.9) becomes (-3.8, 1.8) after
    // doubling.
    EXPECT_TRUE(Physics2D::FindAt(Vec2{-one.inside.y, one.inside.x} * 2 + Vec2{10, 20}));
    EXPECT_FALSE(Physics2D::FindAt(Vec2{-one.outside.y, one.outside.x} * 2 + Vec2{10, 20}));
    collider->Object()->DestroyNow();
  }
  Collider2D* changing = Make("changing", {50, 0, 0}, Kind::Polygon);
  changing->points = {{-1, -1}, {1, -1}, {0, 1}};
  EXPECT_TRUE(Physics2D::FindAt({50, 0}));
  changing->points = {{4, -1}, {6, -1}, {5, 1}};
  Stage::RunFrame(0.1, false);
  EXPECT_TRUE(!Physics2D::FindAt({50, 0}) && Physics2D::FindAt({55, 0}));
  changing->Object()->DestroyNow();

  Make("box", {0, 0, 0});
  EXPECT_TRUE(Physics2D::FindInBox({1, 0}, {1.1f, 0.1f}).size());
  EXPECT_FALSE(Physics2D::FindInBox({1.2f, 0}, {1, 1}).size());
  // The corner at (0.5, 0.5) is 0.42 from this centre, but 0.57 from the next.
  EXPECT_TRUE(Physics2D::FindInCircle({0.8f, 0.8f}, 0.5f).size());
  EXPECT_FALSE(Physics2D::FindInCircle({0.9f, 0.9f}, 0.5f).size());
  EXPECT_TRUE(Physics2D::FindInBox({0, 0}, {0.1f, 0.1f}).size()) << "wholly inside";
}
