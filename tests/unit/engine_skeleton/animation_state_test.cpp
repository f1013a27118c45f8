/*
 * Checks how animations on tracks are queued, looped, faded and layered, and what they raise on
 * the way. Player drives the tests: Run advances the clock and updates the state frame by frame,
 * then poses the skeleton once, so X and Angle show only the last moment of a run. The handlers
 * write into heard during Update, when the clock already stands at the end of that frame. The
 * animations come from the fixture's text, where 100 units of the drawing make 1 unit of a bone's
 * position.
 */
#include "engine/skeleton/animation_state.h"
#include "tests/unit/engine_skeleton/skeleton_fixture.h"
#include "tests/unit/quiet_log.h"

namespace {

/// Steps through time in frames and writes down what is raised, with the time: "idle complete 1.0".
struct Player {
  AnimationState state{MakeSkeleton()};
  Skeleton skeleton{MakeSkeleton()};
  std::string heard;
  float time = 0;

  Player() {
    // The lambda holds a pointer to this Player and the handlers hold copies of the lambda, so a
    // Player must stay where it was built. Times are written in rounded tenths of a second: 0.05
    // becomes 1.
    auto note = [this](const TrackEntry& entry, const std::string& what) { heard += entry.Name() + " " + what + " " + std::to_string(int(std::round(time * 10))) + ", "; };
    state.onStart.Add([=](const TrackEntry& entry) { note(entry, "start"); });
    state.onComplete.Add([=](const TrackEntry& entry) { note(entry, "complete"); });
    state.onEvent.Add([=](const TrackEntry& entry, const AnimationEvent& event) { note(entry, event.name + event.text); });
  }
  void Run(float seconds, float frame = 0.1f) {
    // Rounding keeps a float error in the division from costing a frame. Run(0) makes no step and
    // just applies the pose.
    for (int i = 0; i < int(std::round(seconds / frame)); ++i) {
      time += frame;
      state.Update(frame);
    }
    state.Apply(skeleton);
  }
  float X() const { return skeleton.Bone(0).origin.x; }
  float Angle() const { return skeleton.Bone(0).Angle(); }
};

}  // namespace

TEST(AnimationState, QueuedAnimationsStartWhenTheyAreDue) {
  struct Case {
    bool loop;
    float queuedAt, delay, starts;         // tenths of a second
  };
  // Without a delay the next one waits for the end of the current pass: queued at 1.3 s behind a
  // loop of 1 s it starts at 2.0, behind one that has ended it starts a frame later. A positive
  // delay counts from the start of the one before, and is due at once if that is past: 0.3 asked
  // for at 0.7 gives 0.8. A negative delay counts back from the end: 1 - 0.4 = 0.6.
  for (const Case& one : {Case{false, 0, 0, 10}, Case{true, 0, 0, 10}, Case{true, 13, 0, 20}, Case{false, 13, 0, 14}, Case{true, 0, 2.5f, 25},
                          Case{false, 0, 0.3f, 3}, Case{true, 7, 0.3f, 8}, Case{false, 0, -0.4f, 6}}) {
    Player player;
    player.state.Set(0, "move", one.loop);
    player.Run(one.queuedAt / 10);
    int starts = 0;
    player.state.Queue(0, "rise", false, one.delay).Started().Add([&] { starts = int(std::round(player.time * 10)); });
    player.Run(4 - one.queuedAt / 10);
    EXPECT_NEAR(starts, one.starts, 1) << one.loop << " " << one.queuedAt << " " << one.delay;
  }
}

TEST(AnimationState, RaisesEventsInOrderAndOnceALoop) {
  Player player;
  player.state.Set(0, "move", true);
  player.Run(2.05f, 0.05f);
  // The first start is the entry's own, the second is the event called "start" at time 0 of the
  // animation. A new loop repeats the event alone, after complete.
  EXPECT_EQ(player.heard, "move start 1, move start 1, move halftext 5, move complete 10, move start 10, move halftext 15, move complete 20, move start 20, ");

  // A long frame leaves nothing out, and the next animation begins where it would have begun.
  Player slow;
  slow.state.Set(0, "move", false);
  TrackEntry next = slow.state.Queue(0, "move", false);
  slow.Run(1.3f, 1.3f);
  EXPECT_EQ(slow.heard, "move start 13, move start 13, move halftext 13, move complete 13, move start 13, move start 13, ");
  EXPECT_NEAR(next.TrackTime(), 0.3f, 1e-4f);
}

TEST(AnimationState, WhatCodeReplacesIsSilentAndItsHandleStaysSafe) {
  Player player;
  int calls = 0;
  TrackEntry first = player.state.Set(0, "move", false), queued = player.state.Queue(0, "rise", false), last = player.state.Queue(0, "move", true);
  for (const TrackEntry& entry : {first, queued, last}) entry.Completed().Add([&] { ++calls; });
  player.Run(0.5f);
  player.state.Set(0, "turned", false);
  player.Run(5);
  EXPECT_EQ(calls, 0);
  EXPECT_FALSE(first.IsComplete());
  EXPECT_FALSE(queued.IsQueued() || queued.IsCurrent());

  TrackEntry kept;
  {
    Player gone;
    kept = gone.state.Set(0, "move", false);
    gone.Run(2);
  }
  EXPECT_TRUE(kept.IsComplete());
  EXPECT_EQ(kept.Name(), "move");
  kept.SetTimeScale(0);
  EXPECT_TRUE(TrackEntry().IsComplete());
  TrackEntry().Completed().Add([] {});
}

TEST(AnimationState, HandlersChangeWhatPlays) {
  Player player;
  player.state.Set(0, "move", false).Completed().Add([&] {
    // This handler is added while the first one runs, and it clears the very track whose entry is
    // being raised.
    player.state.Set(0, "rise", false).Completed().Add([&] { player.state.Clear(0); });
  });
  player.Run(1);
  EXPECT_EQ(player.state.Current(0).Name(), "rise");
  player.Run(1.1f);
  EXPECT_FALSE(player.state.Current(0));
  EXPECT_EQ(player.X(), 0);
}

TEST(AnimationState, EntriesHaveTheirOwnTimes) {
  Player player;
  TrackEntry entry = player.state.Set(0, "move", true);
  entry.SetTimeScale(0.5f);
  player.Run(1);
  EXPECT_NEAR(player.X(), 0.5f, 1e-3f);
  entry.SetAnimationEnd(0.5f);
  entry.SetTrackTime(0);
  entry.SetTimeScale(1);
  player.heard = "";
  player.Run(1.2f);
  // Cut to 0.5 s the animation ends twice within 1.2 s, and "half", which lies exactly on the new
  // end, is still raised in both passes.
  EXPECT_EQ(player.heard, "move start 11, move halftext 15, move complete 15, move start 15, move halftext 20, move complete 20, move start 20, ");
  entry.SetTrackTime(0);
  entry.SetTimeScale(0);
  player.Run(1);
  EXPECT_EQ(player.X(), 0);

  QuietLog quiet;
  TrackEntry unknown = player.state.Set(0, "nothing", true);
  player.Run(0.1f);
  EXPECT_TRUE(unknown.IsComplete()) << "nobody waits for ever";
}

TEST(AnimationState, HigherTracksLieOverLowerOnes) {
  Player player;
  player.state.Set(0, "move", false);
  player.Run(2);
  TrackEntry over = player.state.Set(2, "rise", true);
  // The lower track holds x at 1 and "rise" puts it at 3, so half of this fade gives 2, as alpha
  // 0.5 does further down.
  over.SetMixDuration(0.2f);
  player.Run(0.1f);
  EXPECT_NEAR(player.X(), 2, 0.01f) << "the first one of a track fades in, too";
  player.Run(0.1f);
  EXPECT_EQ(player.X(), 3);
  over.SetAlpha(0.5f);
  player.Run(0.1f);
  EXPECT_NEAR(player.X(), 2, 1e-4f);
  over.SetAlpha(1);

  // The empty animation uncovers them during its fade; clearing does it at once.
  player.state.SetEmpty(2, 1);
  player.Run(0.5f);
  EXPECT_NEAR(player.X(), 2, 0.01f);
  EXPECT_NEAR(player.skeleton.Bone(1).origin.y, 1.5f, 0.01f) << "what only the upper track moved goes back to rest";
  player.Run(0.6f);
  EXPECT_EQ(player.X(), 1);
  player.state.Set(2, "rise", true);
  player.state.Clear(2);
  player.Run(0.1f);
  EXPECT_EQ(player.X(), 1);
}

TEST(AnimationState, FadesTurnTheShorterWayWithoutADip) {
  Player player;
  player.state.Set(0, "turned", true);
  player.Run(0.1f);
  EXPECT_NEAR(player.Angle(), -170, 0.1f) << "the first one is there at once; the file turns clockwise";
  player.state.Set(0, "turnedBack", true);
  // Half of the 0.5 s fade from -170 to 170. Blending the plain numbers would pass through 0; the
  // shorter way passes through 180.
  player.Run(0.25f, 0.05f);
  EXPECT_NEAR(std::abs(player.Angle()), 180, 0.1f);
  player.Run(0.3f);
  EXPECT_NEAR(player.Angle(), 170, 0.1f);

  // Three in a row, each begun before the last fade has ended, never jump.
  for (const char* name : {"turned", "rise", "turnedBack", "turned"}) {
    TrackEntry entry = player.state.Set(0, name, true);
    entry.SetMixDuration(0.5f);
    // 12 frames of 0.02 s are 0.24 s, so the next name cuts in before half of this fade is over.
    for (int i = 0; i < 12; ++i) {
      float before = player.Angle();
      player.Run(0.02f, 0.02f);
      EXPECT_LT(std::abs(DeltaAngle(before, player.Angle())), 25);
    }
  }
}
