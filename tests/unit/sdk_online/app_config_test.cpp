/*
 * Runs the configuration loader against two local mirrors and checks which answer it takes, what
 * it keeps on disk and what it falls back to: the other mirror, the kept copy or the embedded one.
 * Tests set the mirrors' answers before a start, and Kill ends each run so that the next one finds
 * the files. The remaining tests call single functions without starting the kit: platform names,
 * mirror labels, XML escaping and the choice of an A/B test.
 */
#include "sdk/config/app_config.h"
#include "tests/unit/sdk_online/kit_fixture.h"

namespace {

class AppConfigTest : public KitTest {
 protected:
  /// Starts, waits for a configuration and answers where it came from.
  std::string Source() {
    Start();
    // Frames of no played time keep the loader's timeouts from running out while real time passes.
    // 500 rounds of half a millisecond give the server at least a quarter of a second.
    for (int i = 0; i < 500 && AppConfig::state != AppConfig::STATE_LOADED; ++i) {
      Frame(0);
      usleep(500);
    }
    // The origin is read from the analytics event: "ec=Config Loaded&ea=127" yields "127", the 4
    // being the length of "&ea=".
    for (const std::string& hit : Hits())
      if (hit.starts_with("ec=Config Loaded")) return hit.substr(hit.find("&ea=") + 4);
    return AppConfig::state == AppConfig::STATE_LOADED ? "loaded in silence" : "none";
  }
};

TEST_F(AppConfigTest, TheFirstGoodAnswerIsTakenAndKept) {
  Connect();
  // An answer counts as good when its status is 200 and it is a complete configuration; each of
  // the others must send the loader on to the second mirror.
  struct { const char* name; std::string one, status; bool good; } answers[] = {
      {"good", Config(R"("ga_id":"G-1")"), "200 OK", true},   {"page", "<html></html>", "200 OK", false},
      {"cut", R"({"info":)", "200 OK", false},                 {"message", R"({"error":1})", "200 OK", false},
      {"missing", Config(R"("ga_id":"G-1")"), "404 Not Found", false}};
  for (auto& answer : answers) {
    one = answer.one;
    status = answer.status;
    // A number given as text and a null list must not make this answer fail.
    two = Config(R"("ga_id":"G-2","ga_track_amount":"1","ad_priorities":null)");
    EXPECT_EQ(Source(), "127") << answer.name;
    EXPECT_EQ(AppConfig::settings.ga_id, answer.good ? "G-1" : "G-2") << answer.name;
    EXPECT_EQ(AppConfig::production_app_id, "77");
    Kill();
    EXPECT_EQ(Files::Read(Files::DataPath("app_config.json")), answer.good ? answer.one : two) << answer.name;
    // This static field survives Kill. Without the reset, the 77 expected above could be a
    // leftover from the previous round.
    AppConfig::production_app_id = "1620";
  }
  EXPECT_EQ(Files::Read(Files::DataPath("app_config.xml")),
            "<?xml version=\"1.0\" encoding=\"utf-8\"?><data><settings><production_app_id>77</production_app_id></settings></data>");
  // The very first request left before any answer had brought the 77, so it still carries 1620.
  std::string asked = server.Requests().front().line;
  EXPECT_TRUE(asked.starts_with("GET /one/com.pelmora.app.test.free.android.json?lang=")) << asked;
  EXPECT_TRUE(asked.find("&production_app_id=1620 ") != asked.npos) << asked;

  // Two bad answers don't touch what is kept from the last good one.
  std::string kept = *Files::Read(Files::DataPath("app_config.json"));
  one = two = R"({"info":)";
  // The second run shows that the first one, with both answers cut short, left the kept file
  // usable.
  for (int run = 0; run < 2; ++run) {
    EXPECT_EQ(Source(), "cached");
    Kill();
    EXPECT_EQ(Files::Read(Files::DataPath("app_config.json")), kept);
  }
}

TEST_F(AppConfigTest, SilentMirrorsAreLeftAfterHalfAMinuteEach) {
  Connect();
  one = two = "";
  // The first run has no kept copy and ends with the embedded configuration, country XX; the
  // second finds the file written here, country SE.
  for (int run = 1; run <= 2; ++run) {
    bool isCached = run == 2;
    if (isCached) {
      ASSERT_TRUE(Files::Write(Files::DataPath("app_config.json"), Config("", "SE")));
    }
    Start();
    // The played time passes in a moment: on a busy machine the request is still on its way.
    auto asked = [&](const char* mirror, int expected) {
      int count = -1;
      // Polls in real time without advancing played time: up to 5 seconds for an expected request,
      // or 0.02 seconds to see that none comes. The server's list grows over both runs, hence the
      // counts run and run - 1.
      for (double end = RealSeconds() + (expected ? 5 : 0.02); count < expected || (!expected && RealSeconds() < end); usleep(500)) {
        Http::Poll();
        count = int(std::ranges::count_if(server.Requests(), [&](auto& request) { return request.line.starts_with(Text("GET /", mirror)); }));
        if (RealSeconds() > end) break;
      }
      return count;
    };
    Play(29);
    EXPECT_EQ(asked("one", run), run);
    EXPECT_EQ(asked("two", run - 1), run - 1);
    // 29 + 2 seconds pass the first mirror's half minute. The 30 seconds further down then use up
    // the second one's.
    Play(2);
    Frame(0);
    EXPECT_EQ(asked("two", run), run);
    EXPECT_EQ(AppConfig::state, AppConfig::STATE_LOADING);
    Play(30);
    EXPECT_EQ(AppConfig::state, AppConfig::STATE_LOADED);
    EXPECT_EQ(AppConfig::using_embeded_config, !isCached);
    EXPECT_EQ(AppConfig::info.country, isCached ? "SE" : "XX");
    Kill();
  }
}

TEST_F(AppConfigTest, WithoutAnyCopyItTriesAgain) {
  // The temporary folder holds no embedded configuration, and without Connect there are no
  // mirrors, so loading fails at once. The copy written afterwards is found by the retry, between
  // 29 and 31 seconds.
  Files::SetContentFolder(folder.path);
  Start();
  Frame();
  EXPECT_EQ(AppConfig::state, AppConfig::STATE_FAILED);
  ASSERT_TRUE(Files::Write(Files::DataPath("app_config.json"), Config("")));
  Play(29);
  EXPECT_EQ(AppConfig::state, AppConfig::STATE_FAILED);
  Play(2);
  EXPECT_EQ(AppConfig::state, AppConfig::STATE_LOADED);
}

TEST_F(AppConfigTest, AStoreMayNameThePlatform) {
  // A known store becomes the platform name in lower case, with UdpSandbox shortened to "udp"; an
  // unknown one leaves "android" in place.
  struct { const char *store, *platform; } stores[] = {{"UdpSandbox", "udp"}, {"SamsungGalaxyStore", "samsunggalaxystore"}, {"Unheard", "android"}};
  Settings::Set("cloud_project_id", "p1");
  for (auto& [store, platform] : stores) {
    AppConfig::platform_name = "android";
    ASSERT_TRUE(Files::Write(Files::DataPath("Engine/p1/udp/udp.json"), Text(R"({"key":"k","udpStore":")", store, "\"}")));
    AppConfig::UpdatePlafromNameFromUDP();
    EXPECT_EQ(AppConfig::platform_name, platform);
  }
}

TEST(AppConfig, NamesMirrorsAndEscapesIds) {
  // The label is the host up to its first dot. A host without a dot, a capital letter or a text
  // that is no address gives "undefined".
  struct { const char *url, *label; } urls[] = {{"https://config.example.com/", "config"}, {"http://127.0.0.1:80/", "127"},
                                                {"http://localhost:8080/", "undefined"}, {"none", "undefined"}, {"https://Big.example/", "undefined"}};
  for (auto& [url, label] : urls) EXPECT_EQ(AppConfig::GetURLSubdomain(url), label) << url;
  EXPECT_TRUE(AppConfig::GenerateAppConfigXML("<&>").find(">&lt;&amp;&gt;<") != std::string::npos);
}

TEST(ABTesting, APlayerFallsIntoOneTestAtMost) {
  AppConfigABTest first{1, 0.1, {}, {{}}}, second{2, 0.2, {}, {{}}};
  AppConfigABTest german = first, empty = first;
  german.enabled_countries = "FR;DE";
  empty.variants.clear();
  // Shares lie end to end: the first test covers 0 to 0.1, the second 0.1 to 0.3. So 0.25 picks
  // test 2, and 0.35 picks none, written here as id 0. A place inside the share of a test without
  // variants also gives none.
  struct { const char* name; AppConfigABTests tests; const char* country; double place; int id; } cases[] = {
      {"in the second share", {{}, {first, second}}, "US", 0.25, 2},
      {"beyond all shares", {{}, {first, second}}, "US", 0.35, 0},
      {"excluded test gives its share away to nobody", {{}, {german, second}}, "US", 0.15, 2},
      {"its own list beats the one for all", {"US", {german}}, "DE", 0.05, 1},
      {"the list for all", {"US", {first}}, "DE", 0.05, 0},
      {"all countries", {"ALL", {first}}, "XX", 0.05, 1},
      {"no variants", {{}, {empty, second}}, "US", 0.05, 0}};
  for (auto& c : cases) {
    const AppConfigABTest* test = ABTesting::Choose(c.tests, c.country, c.place);
    EXPECT_EQ(test ? test->test_id : 0, c.id) << c.name;
  }
}

}  // namespace
