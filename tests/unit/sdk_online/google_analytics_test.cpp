/*
 * Compares the analytics requests that reach the local server with the expected ones: their exact
 * text, who may send them and when the timed reports fall due. Hits waits for open requests and
 * returns the new ones, so a call whose result is dropped clears the way for the next check. Saved
 * data outlives Kill, which lets the tests see whether an earlier draw or exclusion still holds
 * after a restart.
 */
#include "engine/data/json.h"
#include "tests/unit/sdk_online/kit_fixture.h"

namespace {

using Texts = std::vector<std::string>;

TEST_F(KitTest, HitsWaitForTheConfigurationAndCarryTheTest) {
  Connect();
  one = Config(R"("ga_id":"G-1","global_ga_id":"G-0","ab_tests":{"tests":[{"test_id":7,"percentage":1,"variants":[{"variant_id":3,"parameters":"say \"hi\""}]}]})");
  Start();
  // Tracked before the configuration has arrived, so it is held back and goes out ahead of "Config
  // Loaded". Its percent sign must be escaped too: "100%25" becomes "100%2525".
  GoogleAnalytics::TrackEvent("Food & Game #1", "100%25 + Egg", "", 0);
  Hits();
  GoogleAnalytics::TrackPageview("Main Room");
  Hits();

  Texts sent;
  for (auto& request : server.Requests())
    if (request.line.starts_with("GET /collect")) sent.push_back(request.line);
  ASSERT_EQ(sent.size(), 5u);
  // The only test has a share of 1, so each player draws it, together with its single variant 3.
  std::string cid = "&cid=" + SavedData::player_id, test = "&xid=7&xvar=3 HTTP/1.1";
  EXPECT_EQ(sent[0], "GET /collect?v=1&ds=app&tid=G-0&ds=app&t=event" + cid +
                         "&ec=App&ea=Version&el=Engine_2021-02-25&an=com.pelmora.app.test.free&sr=1280x720 HTTP/1.1");
  EXPECT_TRUE(sent[1].starts_with("GET /collect?v=1&ds=app&tid=G-1&t=screenview" + cid + "&cd=Loader&an=app&av=1.2.3&ua=Pelmora%2F1%20%28Android%3B%20")) << sent[1];
  EXPECT_TRUE(sent[1].find("&sr=1280x720&vp=1280x720&qt=") != std::string::npos) << sent[1];
  EXPECT_TRUE(sent[2].find("&ec=Food%20%26%20Game%20%231&ea=100%2525%20%2B%20Egg&el=&ev=0&ua=") != std::string::npos) << sent[2];
  EXPECT_TRUE(sent[3].find("&ec=Config%20Loaded&ea=127&ua=") != std::string::npos) << sent[3];
  // This page view was tracked after loading and went out directly, so it has no "&qt=", unlike
  // the delayed Loader view.
  EXPECT_TRUE(sent[4].find("&cd=Main%20Room&an=app&av=1.2.3&") != std::string::npos && sent[4].find("&qt=") == std::string::npos) << sent[4];
  for (int i = 1; i < 5; ++i) EXPECT_TRUE(sent[i].ends_with(test)) << sent[i];

  // The draw stays, whatever is on offer later, and what the server gave for it reads back.
  Kill();
  one = Config(R"("ga_id":"G-1","global_ga_id":"G-0")");
  Start();
  EXPECT_EQ(Hits().size(), 2u);
  EXPECT_TRUE(server.Requests().back().line.ends_with(test));
  EXPECT_EQ(ABTesting::variant_parameters, "say \"hi\"");
}

TEST_F(KitTest, OnlyThoseWhoMaySend) {
  Connect();
  // Italy sends nothing at all. A track amount of 0 still lets the one hit for the global id
  // through, and empty ids switch everything off.
  struct { const char *country, *settings; size_t hits; GoogleAnalytics::State state; } cases[] = {
      {"IT", R"("ga_id":"G","global_ga_id":"G-0")", 0, GoogleAnalytics::STATE_SKIPPED},
      {"DE", R"("ga_id":"G","global_ga_id":"G-0","ga_track_amount":0)", 1, GoogleAnalytics::STATE_SKIPPED},
      {"DE", R"("ga_id":"","global_ga_id":"")", 0, GoogleAnalytics::STATE_DISABLED},
      {"DE", R"("ga_id":"G")", 2, GoogleAnalytics::STATE_ENABLED}};
  for (auto& c : cases) {
    one = Config(c.settings, c.country);
    Start();
    EXPECT_EQ(Hits().size(), c.hits) << c.settings;
    GoogleAnalytics::TrackEvent("later");
    // The comparison yields 1 or 0, which is the number of hits that "later" may cause.
    EXPECT_EQ(Hits().size(), c.state == GoogleAnalytics::STATE_ENABLED) << c.settings;
    EXPECT_EQ(GoogleAnalytics::state, c.state) << c.settings;
    // Only the case with the track amount keeps its saved data, because the restart below depends
    // on the stored decision. The others are cleared so that the next case begins with a new
    // player.
    if (!strstr(c.settings, "amount")) SavedData::Clear();
    Kill();
    if (!strstr(c.settings, "amount")) continue;
    // An install that was once left out stays out.
    one = Config(R"("ga_id":"G")");
    Start();
    EXPECT_EQ(Hits().size(), 0u);
    SavedData::Clear();
    Kill();
  }
}

TEST_F(KitTest, PlayTimeAndFrameRateAreReported) {
  Connect();
  SavedData::Init();
  // 1380 seconds are 23 minutes, so the 25-minute report is due 120 seconds into this run, within
  // the second full minute.
  SavedData::total_play_time = 1380;
  SavedData::Save();
  Kill();
  Start();
  Hits();
  auto during = [&](double seconds) {
    for (int frame = 0; frame < int(seconds * 60); ++frame) Frame(1.0 / 60);
    return Hits();
  };
  // Stops half a second short of the first minute; the next call crosses it. At 60 frames per
  // played second the reported rate is 60.
  EXPECT_EQ(during(59.5), Texts{});
  EXPECT_EQ(during(1), Texts{"ec=FPS&ea=After 1 min&ev=60"});
  EXPECT_EQ(during(60), Texts{"ec=Played for 25 minutes"});
  GoogleAnalytics::time_from_last_call = 300;
  EXPECT_EQ(during(60), Texts{"ec=FPS&ea=Minute 3&ev=60"});
  EXPECT_EQ(during(120), Texts{"ec=FPS&ea=After 5 min&ev=60"});
}

}  // namespace
