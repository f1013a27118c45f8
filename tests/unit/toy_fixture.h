/*
 * Builds toys and a rider in a test room and brings them together in the two ways a game does: the
 * creature walks into the toy's zone, or it is dropped and equipped directly. The other helpers
 * run the room until the toy changes its state, tap it, and check that a creature has been let go
 * completely.
 */
#pragma once
#include "engine/scene/clock.h"
#include "game/frame/util/cool_down_timer.h"
#include "game/toys/toy_base.h"
#include "tests/unit/room_fixture.h"

/// Toys from their templates, in an empty room.
class ToyTest : public RoomTest {
 protected:
  template <class Toy = ToyBase> Toy* Place(const std::string& name) {
    UnlockableItem* item = Template("toys/" + name).Instantiate<UnlockableItem>(nullptr, {0, 1, 2.7475f});
    item->Init();
    return item->FindInChildren<Toy>();
  }
  AnimalBehaviour* Rider() { return Add(AnimalTypes::StrawberryCat, 1, -1); }

  /// It walks in by itself.
  static void Enter(ToyBase* toy, AnimalBehaviour* creature) {
    creature->SetState(AnimalState::Walking);
    creature->coolDownTimer->Reset();
    toy->OnZoneEnter(creature->sphereCollider.Get());
    ASSERT_EQ(toy->animal, creature);
  }
  /// The player drops it there.
  static void Drop(ToyBase* toy, AnimalBehaviour* creature) {
    creature->SetState(AnimalState::GetBackUp);
    creature->coolDownTimer->Reset();
    // A failed ASSERT ends only this helper, and the calling test goes on.
    ASSERT_TRUE(toy->EquipToy(creature, false));
  }
  bool RunUntilIn(ToyBase* toy, ToyState state, float seconds = 3) {
    return RunUntil(seconds, [&] { return toy->state == state; });
  }
  static PelTouchPtr Tap(ToyBase* toy) {
    auto finger = std::make_shared<PelTouch>(Pixels(toy->Position()), Camera::Main());
    toy->OnTouch(finger);
    return finger;
  }
  float SecondsIn(ToyBase* toy, float most = 30) {
    const double before = Clock::Time();
    // Counts from the call, not from when the ride began. INFINITY means the toy was still
    // Equipped after the longest wait.
    return RunUntil(most, [&] { return toy->state != ToyState::Equipped; }) ? float(Clock::Time() - before) : INFINITY;
  }

  static void ExpectFree(const AnimalBehaviour* creature, const std::string& when) {
    EXPECT_FALSE(creature->toy) << when;
    EXPECT_NE(creature->State(), AnimalState::InToy) << when;
    // Only a waiting creature may be kinematic. In other states physics must move it again.
    EXPECT_EQ(creature->rb->isKinematic, creature->State() == AnimalState::Waiting) << when;
    EXPECT_TRUE(creature->rb->useGravity) << when;
    EXPECT_NEAR(creature->sphereCollider->radius, 0.6f, 1e-4f) << when;
    EXPECT_EQ(creature->AnimalTransform()->Children().front()->LocalPosition(), Vec3()) << when;
    EXPECT_EQ(creature->Object()->Angle(), 0) << when;
  }
};
