/*
 * Exercises file access, the replacement of a main file with a backup, stored preferences and
 * tables read from JSON, using real files in a new folder for each test. TemporaryFolder points
 * the player's folder there and reloads the preferences, so it has to exist before a test touches
 * either. Changed preferences can be read at once but reach the disk later, so tests wait for
 * TaskQueue before they look at the file.
 */
#include "engine/data/files.h"
#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "engine/data/table.h"
#include "engine/data/task_queue.h"
#include "tests/unit/quiet_log.h"
#include "tests/unit/engine_data/temporary_folder.h"

TEST(Files, WritesReadsListsAndRemoves) {
  QuietLog quiet;
  TemporaryFolder folder;
  // The length 3 keeps the zero byte; with the invalid UTF-8 byte after it, it shows that content
  // is handled as raw bytes.
  std::string path = Files::DataPath("inner/a.txt"), odd("x\0\xff", 3);
  // The folder inner doesn't exist yet, so Write has to create it.
  EXPECT_TRUE(Files::Write(path, odd));
  EXPECT_EQ(Files::Read(path), odd);
  EXPECT_TRUE(Files::Append(path, "more"));
  EXPECT_EQ(Files::Read(path), odd + "more");
  EXPECT_TRUE(Files::Write(Files::DataPath("b"), ""));
  EXPECT_EQ(Files::Read(Files::DataPath("b")), "");

  std::string listed;
  for (auto& entry : Files::List(Files::DataFolder(), true)) listed += entry.path + (entry.isFolder ? "/ " : " ");
  // Paths are relative to the listed folder, in sorted order, with a folder ahead of its content.
  EXPECT_EQ(listed, "b inner/ inner/a.txt ");
  EXPECT_FALSE(Files::Read(Files::DataFolder()));
  EXPECT_FALSE(Files::Read(Files::DataPath("none")));
  EXPECT_FALSE(Files::Write("/proc/none/a", "x"));
  EXPECT_TRUE(Files::Remove(Files::DataPath("inner")));
  // Removing what is already gone counts as success.
  EXPECT_TRUE(Files::Remove(Files::DataPath("inner")));
  EXPECT_FALSE(Files::Exists(path));
}

TEST(Files, ReplacementGoesOnAfterAnInterruptedOne) {
  QuietLog quiet;
  TemporaryFolder folder;
  std::string main = Files::DataPath("main"), backup = Files::DataPath("backup"), fresh = Files::DataPath("fresh");
  Files::Write(fresh, "1");
  EXPECT_TRUE(Files::Replace(fresh, main, backup));
  EXPECT_FALSE(Files::Exists(backup));
  // Killed between the two steps: both names stand for one content.
  ASSERT_EQ(link(main.c_str(), backup.c_str()), 0);
  Files::Write(fresh, "2");
  EXPECT_TRUE(Files::Replace(fresh, main, backup));
  EXPECT_EQ(Files::Read(main), "2");
  EXPECT_EQ(Files::Read(backup), "1");
  EXPECT_EQ(Files::List(Files::DataFolder()).size(), 2u);
  // The last call moved fresh away, so there is nothing to put in place, and main has to stay as
  // it is.
  EXPECT_FALSE(Files::Replace(fresh, main, backup));
  EXPECT_EQ(Files::Read(main), "2");
}

// A process writes numbered states as fast as it can and is killed at any moment: the file is always whole, and never
// older than the last state that was reported as written.
TEST(Files, KilledWriterLeavesAWholeFile) {
  TemporaryFolder folder;
  std::string main = Files::DataPath("main"), backup = Files::DataPath("backup"), fresh = Files::DataPath("fresh");
  // A whole state has exactly 50000 bytes and its number in the first 10. Anything else gives -1,
  // which fails both checks below.
  auto stateOf = [](const std::string& text) { return text.size() == 50000 ? ParseInt(text.substr(0, 10)).value_or(-1) : -1; };
  int next = 1;
  for (int round = 0; round < 60; ++round) {
    int report[2];
    ASSERT_EQ(pipe(report), 0);
    pid_t writer = fork();
    // The child leaves this loop only by _exit or the kill, so it never runs the destructor of
    // folder, which would remove the files the parent still reads.
    if (writer == 0) {
      for (int i = next;; ++i) {
        std::string text = PaddedText(i, 10);
        text.resize(50000, ' ');
        if (!Files::Write(fresh, text) || !Files::Replace(fresh, main, backup)) _exit(1);
        // Reported only after Replace has returned, so the number is a lower bound for what main
        // holds.
        if (write(report[1], &i, sizeof i) < 0) _exit(1);
      }
    }
    // If the parent kept its writing end open, the reading loop below would never see the end of
    // the pipe.
    close(report[1]);
    int written = 0;
    // Waits for the first report, so that main exists before the kill.
    ASSERT_GT(read(report[0], &written, sizeof written), 0);
    usleep(useconds_t(Random::Range(0, 3000)));
    kill(writer, SIGKILL);
    waitpid(writer, nullptr, 0);
    // Takes the reports still in the pipe; the last one counts.
    for (int more; read(report[0], &more, sizeof more) > 0;) written = more;
    close(report[0]);
    int found = stateOf(*Files::Read(main));
    ASSERT_GE(found, written);
    // The backup may be missing if the kill came between two steps, but it is at most one state
    // behind: with 7 in main it holds at least 6.
    ASSERT_TRUE(!Files::Exists(backup) || stateOf(*Files::Read(backup)) >= found - 1);
    // Numbers keep rising from round to round, so a state left by an earlier writer can't pass for
    // a new one.
    next = found + 1;
  }
}

TEST(Preferences, AreThereAtOnceAndAfterARestart) {
  TemporaryFolder folder;
  EXPECT_EQ(Preferences::GetInt("SFX", 1), 1);
  Preferences::SetInt("SFX", 0);
  Preferences::Set("odd \"key\"\n", std::string("v\0é", 4));
  Preferences::Set("gone", "x");
  Preferences::Delete("gone");
  EXPECT_EQ(Preferences::GetInt("SFX", 1), 0);
  EXPECT_FALSE(Preferences::Has("gone"));
  // 0.9 alone must not write the file; 0.2 more makes 1.1, and the changes are saved.
  Preferences::Step(0.9f);
  TaskQueue::Wait();
  EXPECT_FALSE(Files::Exists(Files::PreferencesPath()));
  Preferences::Step(0.2f);
  // Called without Wait() first, so Reload has to find what was saved just before.
  Preferences::Reload();
  EXPECT_EQ(Preferences::Get("odd \"key\"\n"), std::string("v\0é", 4));
  EXPECT_EQ(Preferences::GetInt("SFX", 1), 0);

  Preferences::DeleteAll();
  Preferences::Set("new", "1");
  Preferences::Flush();
  Preferences::Reload();
  EXPECT_FALSE(Preferences::Has("SFX"));
  EXPECT_EQ(Preferences::Get("new"), "1");
}

/// The first file is then the backup of the second.
void WriteTwice() {
  for (const char* coins : {"5", "6"}) {
    Preferences::Set("coins", coins);
    Preferences::Flush();
  }
  TaskQueue::Wait();
}

TEST(Preferences, DamagedFileGivesWayToTheLastGoodCopy) {
  QuietLog quiet;
  TemporaryFolder folder;
  WriteTwice();
  std::string path = Files::PreferencesPath();
  // Ten bytes are no whole JSON text, so Reload turns to the backup with the first value, 5, and
  // the damaged file is kept under another name.
  Files::Write(path, Files::Read(path)->substr(0, 10));
  Preferences::Reload();
  EXPECT_EQ(Preferences::Get("coins"), "5");
  EXPECT_TRUE(Files::Exists(folder.path + "/preferences.damaged.json"));
}

TEST(Preferences, WhatWasDeletedDoesNotComeBackAfterAFailedWrite) {
  QuietLog quiet;
  TemporaryFolder folder;
  WriteTwice();
  const std::string path = Files::PreferencesPath();
  Files::MakeFolder(path + ".fresh");            // in the way of the write
  Preferences::DeleteAll();
  Preferences::Flush();
  TaskQueue::Wait();
  Files::Remove(path + ".fresh");
  // The first Flush failed, so the deletion must still be pending for this one to write it.
  Preferences::Flush();
  TaskQueue::Wait();
  EXPECT_EQ(Files::Read(path)->find("coins"), std::string::npos);
  // The backup still held coins; a later fallback to it would bring them back.
  EXPECT_FALSE(Files::Exists(folder.path + "/preferences.backup.json"));
}

TEST(Preferences, AFullDiskCostsTheCopyAlone) {
  QuietLog quiet;
  TemporaryFolder folder;
  WriteTwice();
  const std::string path = Files::PreferencesPath();
  // /dev/full can be opened, but writing to it fails as on a full disk.
  std::filesystem::create_symlink("/dev/full", path + ".fresh.new");             // for one write
  Preferences::Set("coins", "7");
  Preferences::Flush();
  TaskQueue::Wait();
  EXPECT_FALSE(Files::Exists(folder.path + "/preferences.backup.json"));
  // The main file keeps 6 until the next Flush succeeds and writes 7.
  EXPECT_NE(Files::Read(path)->find("\"6\""), std::string::npos);
  Preferences::Flush();
  TaskQueue::Wait();
  EXPECT_NE(Files::Read(path)->find("\"7\""), std::string::npos);
}

struct Snack {
  int price = 3;
  BOOST_DESCRIBE_CLASS(Snack, (), (price), (), ())
};

TEST(Tables, ComeByPathByFolderAndLater) {
  TemporaryFolder folder;
  Files::SetContentFolder(folder.path);
  Files::Write(folder.path + "/resources/snacks/apple.json", R"({"price": 5})");
  // The empty object leaves price at its default, so the sum is 5 + 3 = 8.
  Files::Write(folder.path + "/resources/snacks/bun.json", "{}");
  EXPECT_FALSE(FindTable<Snack>("snacks/none"));
  int sum = 0;
  for (const TableAsset<Snack>& snack : LoadTables<Snack>("snacks")) sum += snack->price;
  EXPECT_EQ(sum, 8);
  EXPECT_TRUE(LoadTables<Snack>("nowhere").empty());

  int told = 0;
  auto load = AssetLoad<Table<Snack>>::Start("snacks/apple", [&](const TableAsset<Snack>& snack) { told = snack->price; });
  auto dropped = AssetLoad<Table<Snack>>::Start("snacks/bun", [&](const auto&) { told = -1; });
  // A cancelled load neither calls its function nor counts as ended.
  dropped->Cancel();
  EXPECT_FALSE(load->HasEnded()) << "never within the call";
  TaskQueue::DeliverResults();
  EXPECT_TRUE(load->HasEnded() && !dropped->HasEnded());
  EXPECT_EQ(told, 5);

  // What nobody else holds is read anew after it was unloaded.
  TableAsset<Snack> held = load->Get();
  // Lets go of the load, so that held.Unload() below is what frees the table.
  load = nullptr;
  Files::Write(folder.path + "/resources/snacks/apple.json", R"({"price": 6})");
  TableAsset<Snack> other("snacks/apple");
  other.Unload();
  EXPECT_FALSE(other);
  EXPECT_EQ(TableAsset<Snack>("snacks/apple")->price, 5) << "still held";
  held.Unload();
  EXPECT_EQ(TableAsset<Snack>("snacks/apple")->price, 6);
  // Loaded assets and the content folder are shared by the whole program, so both are put back for
  // later tests.
  Assets::Clear();
  Files::SetContentFolder("content");
}

TEST(Files, KnowWhenTheyCameIntoBeing) {
  TemporaryFolder folder;
  std::optional<DateTime> time = Files::CreationTime(folder.path);
  ASSERT_TRUE(time);
  EXPECT_LT(std::abs((DateTime::Now() - *time).TotalSeconds()), 60);
}
