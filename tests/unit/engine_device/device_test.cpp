/*
 * Checks layered settings, the safe area of the screen, the command line and facts about the
 * machine. Settings and Device keep static state that outlives a test, so the content folder and
 * the cutouts are put back at the end of the tests that change them.
 */
#include "engine/device/device.h"
#include <gtest/gtest.h>
#include "engine/data/files.h"
#include "engine/device/language.h"
#include "engine/device/settings.h"
#include "tests/unit/engine_data/temporary_folder.h"
#include "tests/unit/quiet_log.h"

TEST(Settings, SecondFileReplacesSingleValues) {
  QuietLog quiet;
  TemporaryFolder folder;
  Files::SetContentFolder(folder.path);
  Files::Write(folder.path + "/settings.json", R"({"bundle_id":"com.example.free","mirrors":["a"],"aes":{"password":"p","salt":"s"}})");
  // Objects are merged member by member, but lists are replaced whole: the password becomes q, the
  // salt stays s, and the empty list wins over ["a"].
  Files::Write(folder.path + "/mine.json", R"({"mirrors":[],"aes":{"password":"q"}})");
  EXPECT_TRUE(Settings::Load(folder.path + "/mine.json"));
  EXPECT_EQ(Device::BundleId(), "com.example.free");
  EXPECT_EQ(Settings::Text("aes.password"), "q");
  EXPECT_EQ(Settings::Text("aes.salt"), "s");
  EXPECT_EQ(Settings::Get("mirrors").Size(), 0u);
  // A broken second file makes Load return false, yet the first file still counts, so the password
  // goes back to p.
  Files::Write(folder.path + "/mine.json", "{");
  EXPECT_FALSE(Settings::Load(folder.path + "/mine.json"));
  EXPECT_EQ(Settings::Text("aes.password"), "p");
  Files::SetContentFolder("content");
}

TEST(Device, KeepsTheSafeAreaFreeOfCutouts) {
  Device::SetScreen(2400, 1080);
  EXPECT_EQ(Device::SafeArea(), (Rect{0, 0, 2400, 1080}));
  // The left cutout ends at 90 and the corner one starts at 2360, so 2360 - 90 = 2270 remains. The
  // corner is taken off the width, not the height.
  Device::SetCutouts({{0, 400, 90, 280}, {2360, 0, 40, 40}});
  EXPECT_EQ(Device::SafeArea(), (Rect{90, 0, 2270, 1080}));
  EXPECT_EQ(Device::Orientation(), ScreenOrientation::LandscapeLeft);
  Device::SetScreen(1080, 2400);
  EXPECT_EQ(Device::Orientation(), ScreenOrientation::Portrait);
  Device::SetCutouts({{400, 2310, 280, 90}});
  EXPECT_EQ(Device::SafeArea(), (Rect{0, 0, 1080, 2310}));
  Device::SetCutouts({});
}

TEST(Device, KnowsItsMachine) {
  QuietLog quiet;
  // Holds only while the test program has this file name.
  EXPECT_TRUE(Files::Exists(Device::ProgramFolder() + "test_engine_device"));
  char program[] = "game", option[] = "--fast", link[] = "wobblets://deeplink/open/";
  char* arguments[] = {program, option, link};
  Device::ReadArguments(3, arguments);
  EXPECT_EQ(Device::LaunchLink(), link);
  EXPECT_GT(Device::MemoryMegabytes(), 100);
  EXPECT_GT(Device::UsedMemoryKilobytes(), 100);
  EXPECT_NE(Device::Model(), "");
  EXPECT_EQ(LanguageName("de", "AT"), "German");
  EXPECT_EQ(LanguageName("zh", "TW"), "ChineseTraditional");
  EXPECT_EQ(LanguageName("xx", ""), "Unknown");
  EXPECT_FALSE(Device::OpenInBrowser("file:///etc/passwd"));
}
