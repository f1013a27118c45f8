/*
 * Checks the debug console from its unlock text to its tabs, and the snapshots of saved data. Most
 * console tests go through StartConsole, which stores the hash of the unlock text, starts the app
 * and instantiates the console prefab; entering the plain text then unlocks it. The tabs are read
 * through the texts of their rows and labels, after enough frames or played time for them to fill.
 * The snapshot tests need no console and work on real files in the data folder.
 */
#include "engine/ui/register.h"
#include "sdk/ads/ad_service_data.h"
#include "sdk/ads/pelads/pel_ads.h"
#include "sdk/debug/content_integration_test.h"
#include "sdk/debug/content_text.h"
#include "sdk/debug/debug_console.h"
#include "sdk/debug/game_snapshots.h"
#include "sdk/debug/package_versions.h"
#include "tests/unit/sdk_ads/ads_fixture.h"

namespace {

class ConsoleTest : public AdsTest {
 protected:
  ConsoleTest() { RegisterInterface(); }
  // Settings are static, so a key left here would give later tests a console that can be unlocked.
  ~ConsoleTest() override { Settings::Set("console_key", ""); }

  void StartConsole(const std::string& unlockText = "open") {
    // The setting holds a hash, never the text itself. An empty text is stored as an empty key,
    // which stands for no console at all, and not as the hash of nothing. The key has to be in
    // place before the start and the prefab, which come next.
    Settings::Set("console_key", unlockText.empty() ? "" : DebugConsole::computeHash(unlockText));
    Start();
    Template("console/console").Instantiate();
    Frame();
  }
  static std::vector<std::string> Rows(const Ref<ContentText>& list) {
    std::vector<std::string> rows;
    for (Tools::LogEntry* row : list->Object()->FindAllInChildren<Tools::LogEntry>()) rows.push_back(row->full_text);
    return rows;
  }
  // Valid only when a key was set: without one, content_logs stays empty and must not be
  // dereferenced.
  static ContentText& Logs() { return *DebugConsole::instance->console->content_logs; }
};

TEST_F(ConsoleTest, OpensByTheRightTextOnly) {
  StartConsole();
  DebugConsole& console = *DebugConsole::instance;
  int calls = 0;
  DebugConsole::AddCommand("count", "Counts", [&](const std::string&) { ++calls; });
  // The last argument lets a command run while the console is locked. The handler gets the whole
  // line, name included, and adds 10 only if it arrived unchanged.
  DebugConsole::AddCommand("always", "Works when locked", [&](const std::string& entered) { calls += entered == "always 1 2" ? 10 : 0; }, true);
  // The text must match exactly: a trailing space or other case doesn't unlock, and an ordinary
  // command is not run while locked.
  for (const char* wrong : {"", "open ", "OPEN", "count"}) console.Enter(wrong);
  EXPECT_FALSE(SDKDebug::console_active);
  console.Enter("always 1 2");
  console.Enter("open");
  EXPECT_TRUE(SDKDebug::console_active);
  for (const char* entered : {"", " count", "count", "always 1 2", "nothing"}) console.Enter(entered);
  // 10 from "always" while locked, 10 from it after unlocking and 1 from "count", so only one of "
  // count" and "count" may have run.
  EXPECT_EQ(calls, 21);
  EXPECT_EQ(Rows(&Logs()).back(), "Command 'nothing' not found, use 'help' to get all commands");
  // A name that is registered again replaces the earlier command, so the new description is found
  // at the place of the old one.
  DebugConsole::AddCommand("help", "Replaced", [](const std::string&) {});
  EXPECT_EQ(console.Commands()[1].description, "Replaced");
  console.Enter("close");
  EXPECT_FALSE(SDKDebug::console_active);
  EXPECT_EQ(SavedData::GetInt(DebugConsole::KEY_SAVED_STATE), 0);
}

TEST_F(ConsoleTest, TakesALineOnceAndOnlyWhenItIsSent) {
  StartConsole();
  DebugConsole& console = *DebugConsole::instance;
  DebugConsole::AddCommand("always", "Works when locked", [](const std::string&) {}, true);
  // Leaves the field in the middle of an edit, with the text typed but not sent.
  auto type = [&](const char* text) {
    console.ShowUnlockField();
    console.input_field->Edit();
    console.input_field->SetValue(text);
  };
  // One tap on the button both ends the edit and calls Run. The line may be taken only once, and
  // as "always" doesn't unlock anything, the field has to stay for another try.
  type("always");
  console.input_field->EndEditing();             // by the finger that comes down on "Run"
  console.Run();
  EXPECT_TRUE(console.input->IsActive()) << "for the unlock text";
  // The right text is typed but never sent, so closing must hide the field without entering it.
  type("open");
  console.Close();                               // its time is over
  EXPECT_FALSE(SDKDebug::console_active || console.input->IsActive());
}

TEST_F(ConsoleTest, IsNothingWithoutAKey) {
  // A saved state of 1 would be left by a console that was open; without a key it must not bring
  // the console back.
  Preferences::Set(DebugConsole::KEY_SAVED_STATE, "1");
  StartConsole("");
  Play(8);
  EXPECT_FALSE(SDKDebug::console_active);
  EXPECT_EQ(DebugConsole::AddTab("Mine", Template("console/stats")), nullptr);
  EXPECT_FALSE(DebugConsole::instance->console->content_logs);
}

TEST_F(ConsoleTest, ListsTheNewestLinesOfTheLog) {
  StartConsole();
  DebugConsole::instance->Enter("open");
  for (int i = 1; i <= 51; ++i) LogInfo(Text("line ", i, "\nmore"));
  Frame();
  std::vector<std::string> rows = Rows(&Logs());
  ASSERT_EQ(rows.size(), 50u);
  EXPECT_TRUE(rows.front().starts_with("line 2\nmore\n"));
  // Pausing cuts the list off from the log only. AddLog still adds rows directly, which the next
  // checks rely on.
  Logs().ChangePauseState();
  LogInfo("unheard");
  Frame();
  EXPECT_EQ(Rows(&Logs()), rows);

  Logs().AddLog(std::string(100, 'a') + "\nsecond");
  Logs().AddLog(std::string(101, 'b'));
  const auto entries = Logs().Object()->FindAllInChildren<Tools::LogEntry>();
  // The closed row shows the first line, cut after 100 characters: 100 letters stay whole, while
  // 101 become 100 and three dots. A dropped second line gets no dots; Toggle brings it back.
  EXPECT_EQ(entries[48]->text->text, std::string(100, 'a'));
  EXPECT_EQ(entries[49]->text->text, std::string(100, 'b') + "...");
  entries[48]->Toggle();
  EXPECT_EQ(entries[48]->text->text, std::string(100, 'a') + "\nsecond");
}

TEST_F(ConsoleTest, ListsEachPackageWithItsVersions) {
  StartConsole();
  const std::vector<std::string> rows = Rows(DebugConsole::instance->console->content_versions);
  ASSERT_GT(rows.size(), 2u);
  EXPECT_EQ(rows[2], "Kidoz Package: 1.1.13 August 16, 2022\nKidoz SDK: 8.9.7 \n");
  EXPECT_EQ((PackageVersion{"a", "1", DateTime::From(2022, 9, 5)}).GetFormattedDate(), "September 05, 2022");
  EXPECT_EQ((PackageVersion{"IronSourceMediation", "1"}).GetFormattedName(), "Iron Source Mediation Package");
}

TEST_F(ConsoleTest, TestsTheBuildAgainAndAgain) {
  StartConsole();
  DebugConsole::instance->Enter("open");
  ContentIntegrationTest& tab = *DebugConsole::instance->console->content_integration_tests;
  const auto rows = [&] { return tab.Object()->FindAllInChildren<IntegrationTestEntry>(); };
  // The first run comes between 4.5 and 5.5 of played time, and the countdown then stands at 9 and
  // a fraction.
  Play(4.5);
  EXPECT_TRUE(rows().empty());
  Play(1);
  const size_t count = rows().size();
  EXPECT_GE(count, 6u);
  EXPECT_TRUE(rows()[0]->full_text.starts_with("<color=#00FF00FF>Compliant test passed</color>\n"));
  EXPECT_TRUE(tab.status->text.starts_with("Time till next attempt: 9."));
  const auto names = [&] {
    std::string all;
    for (const IntegrationTestEntry* row : rows()) all += row->short_text;
    return all;
  };
  const std::string before = names();
  // Rows are opened before the second run, since a run has to renew opened rows as well without
  // changing their short texts.
  for (IntegrationTestEntry* row : rows()) row->Toggle();
  // With less than 10 left on the countdown, playing 11 is sure to pass the next attempt.
  Play(11);
  EXPECT_EQ(names(), before) << "open rows name other tests, too, and keep their own";
  EXPECT_TRUE(tab.status->text.starts_with("Time till next attempt: 1")) << tab.status->text;
}

TEST_F(ConsoleTest, ShowsTheAdLayer) {
  SceneObject::Create("Plugin")->Add<PelAds>();
  StartConsole();
  DebugConsole::instance->Enter("open");
  SceneObject* window = DebugConsole::instance->console->Object();
  window->FindChild("Tab-Stats")->SetActive(true);
  window->FindChild("Tab-Ads")->SetActive(true);
  Frame();
  const auto text = [&](const char* tab, const char* label) { return window->FindChild(tab)->FindChild(label)->Find<UiText>()->text; };
  EXPECT_EQ(text("Tab-Ads", "Status"), "Ad services are disabled.");
  EXPECT_EQ(text("Tab-Stats", "Total"), "Total Ads Shown: AdServices Not Initialized");

  // The configuration is filled in only after the start, so it is the click on "Enable" that
  // brings the ad services up with it. No limit of attempts is set, which the row reports as
  // unlimited.
  AppConfig::settings.ads_enabled = true;
  AppConfig::ad_networks = {{AdService::SERVICE_PELADS, "", "PelAds", {.enabled = true}}};
  AppConfigAd ad;
  ad.ad_network_id = AdService::SERVICE_PELADS;
  ad.enabled = true;
  ad.key = "k";
  ad.type = AdData::TYPE_VIDEO;
  AppConfig::ads = {{.keyword = "reward_coins", .ad = {ad}}};
  window->FindChild("Tab-Ads")->FindChild("Buttons")->FindChild("Enable")->Find<UiButton>()->Click();
  Frame();
  Frame();
  const auto* row = window->FindChild("Tab-Ads")->FindInChildren<AdServiceData>();
  ASSERT_TRUE(row);
  EXPECT_TRUE(row->Object()->FindChild("title_obj")->Find<UiText>()->text.starts_with("PelAds, type: video, max load attempts: unlimited"));
  EXPECT_EQ(text("Tab-Stats", "Total"), "Total Ads Shown: 0");
  EXPECT_TRUE(window->FindChild("Tab-PelAds"));
  DebugConsole::UpdateLastAdInfo("PelAds", "video", true);
  EXPECT_EQ(text("Tab-Ads", "LastAd"), "Last completed ad info:\nAd network: PelAds\nAd type: video\nReward given: True\n");
}

// ---- Snapshots ----

using Snapshots = GameSnapshotController;

TEST_F(ConsoleTest, BringsBackASnapshot) {
  Start();
  SavedData::SetInt("Coins", 50);
  Files::Write(Files::DataPath("drawings/one.png"), "picture");
  Files::Write(Files::DataPath("cache/big"), "old");
  Files::Write(folder.path + "/outside", "secret");
  // The link lies in the data folder but points out of it. A snapshot must neither copy it nor
  // change the file behind it.
  ASSERT_EQ(symlink((folder.path + "/outside").c_str(), Files::DataPath("link").c_str()), 0);
  Snapshots::CreateSnapshot("rich");
  Files::Write(Files::DataPath("cache/big"), "new");
  Files::Write(Files::DataPath("later"), "x");
  SavedData::SetInt("Coins", 7);

  ASSERT_EQ(Snapshots::GetSnapshots().size(), 1u);
  int replaced = 0;
  const int id = Snapshots::OnSavedDataReplaced.Add([&] { ++replaced; });
  EXPECT_TRUE(Snapshots::Load(Snapshots::GetSnapshots()[0]));
  // Loading a snapshot that doesn't exist fails and must not announce a replacement, so the count
  // stays at 1.
  EXPECT_FALSE(Snapshots::Load({{}, "gone"}));
  // The listener refers to a local variable and has to be removed before the test returns.
  Snapshots::OnSavedDataReplaced.Remove(id);
  EXPECT_EQ(replaced, 1);
  EXPECT_EQ(SavedData::GetInt("Coins"), 50);
  EXPECT_EQ(Files::Read(Files::DataPath("drawings/one.png")), "picture");
  // The cache is left out of snapshots: its newer content survives the load, while "later", which
  // the snapshot doesn't know, is deleted.
  EXPECT_EQ(Files::Read(Files::DataPath("cache/big")), "new");
  EXPECT_FALSE(Files::Exists(Files::DataPath("later")));
  EXPECT_FALSE(Files::Exists(Files::DataPath("game_snapshots/rich/link")));
  EXPECT_EQ(Files::Read(folder.path + "/outside"), "secret");
}

TEST_F(ConsoleTest, TakesNoPathForASnapshotsName) {
  Start();
  Files::Write(Files::DataPath("keep"), "x");
  // Snapshots live in game_snapshots under the data folder, so ".." would mean the data folder
  // itself, and removing it would take "keep" along. Create, remove and load are each called with
  // the bad name, because each has to refuse it by itself.
  for (const char* name : {"", "  ", ".", "..", "a/b", "../files", "a\\b"}) {
    EXPECT_FALSE(Snapshots::IsValidName(name)) << name;
    Snapshots::CreateSnapshot(name);
    Snapshots::RemoveSnapshot({{}, name});
    EXPECT_FALSE(Snapshots::Load({{}, name}));
  }
  EXPECT_TRUE(Files::Exists(Files::DataPath("keep")));
  EXPECT_TRUE(Snapshots::GetSnapshots().empty());
}

}  // namespace
