/*
 * Gives each test an empty save, fresh single objects and a fixed time, and puts the real clock
 * back afterwards.
 */
#pragma once
#include <gtest/gtest.h>
#include "engine/base/wall_clock.h"
#include "engine/data/task_queue.h"
#include "engine/scene/stage.h"
#include "game/frame/util/lazy_single.h"
#include "sdk/save/saved_data.h"
#include "tests/unit/engine_data/temporary_folder.h"
#include "tests/unit/quiet_log.h"

/// A new player on a clock that stands.
class SavedGameTest : public testing::Test {
 protected:
  SavedGameTest() {
    Files::SetContentFolder("content");
    SavedData::Init();
    SavedData::Clear();
    LazySingles::ResetAll();
    WallClock::Set(*DateTime::From(2026, 6, 15, 12, 0, 0, DateTime::Kind::Local));
  }
  ~SavedGameTest() override {
    Stage::Reset();
    WallClock::UseReal();
    TaskQueue::Wait();                       // for what is still being written
  }

  // Members are built before the constructor's body and destroyed after the destructor's, so the
  // folder is there for Init and outlasts the wait for the last writes.
  QuietLog quiet;
  TemporaryFolder folder;
};
