/*
 * Starts the whole kit in unusual situations, without a network, with a damaged save and with its
 * first scene loaded twice, and checks the state it settles in, its requests and its log. A log
 * listener that lives as long as the test collects the entries, which are then counted by the
 * start of their message or by their severity.
 */
#include <mutex>
#include "engine/scene/scene.h"
#include "sdk/ads/ad_services.h"
#include "tests/unit/sdk_online/kit_fixture.h"

namespace {

struct Lines {
  Lines() : id(AddLogListener([this](const LogEntry& entry) {
    // Every access to the list takes this lock, so an entry may arrive from another thread while a
    // test is counting.
    std::lock_guard hold(lock);
    all.push_back(entry);
  })) {}
  ~Lines() { RemoveLogListener(id); }
  int Count(std::string_view start) {
    std::lock_guard hold(lock);
    return int(std::ranges::count_if(all, [&](const LogEntry& entry) { return entry.message.starts_with(start); }));
  }
  int Troubles() {
    std::lock_guard hold(lock);
    return int(std::ranges::count_if(all, [](const LogEntry& entry) { return entry.type != LogType::Info; }));
  }
  std::mutex lock;
  std::vector<LogEntry> all;
  // Must stay the last member: its initializer registers the listener, which may use the lock and
  // the list at once, so both have to exist by then.
  int id;
};

TEST_F(KitTest, WithoutNetworkAndAddressesItStartsAtOnceAndStaysSilent) {
  Lines lines;
  Http::SetReachability(Reachability::None);
  Start();
  Frame();
  EXPECT_EQ(AppConfig::state, AppConfig::STATE_LOADED);
  EXPECT_EQ(AppConfig::info.country, "XX");
  EXPECT_EQ(AppConfig::bundle_id_postfix, ".free");
  EXPECT_EQ(AdServices::state, AdServices::STATE_DISABLED);
  EXPECT_EQ(ABTesting::state, ABTesting::STATE_DISABLED);
  EXPECT_EQ(GoogleAnalytics::state, GoogleAnalytics::STATE_DISABLED);
  TrackingManager::TrackForcedAd("door");
  // More than eleven minutes of play run past the timed reports and retries; none of them may open
  // a request or log a warning.
  Play(700);
  EXPECT_EQ(Http::OpenRequests(), 0);
  EXPECT_EQ(lines.Troubles(), 0);
  EXPECT_TRUE(server.Requests().empty());
  Http::SetReachability(std::nullopt);
}

TEST_F(KitTest, ADamagedSaveIsReported) {
  // The backend is the only address set, so the report about the save is the single request.
  Settings::Set("backend_url", server.Url(""));
  // The broken text contains a quote, an ampersand and a line break, each of which would spoil the
  // query if it were sent unescaped.
  ASSERT_TRUE(Files::Write(Files::DataPath("saved_data.json"), "{\"pairs\":&\n"));
  Start();
  Answer();
  ASSERT_EQ(server.Requests().size(), 1u);
  std::string line = server.Requests().front().line;
  std::string start = "GET /v3/insert/temp_event?title=test&bundle_id=com.pelmora.app.test.free&param1=saved_data_error_v2&param2=error_message&event_data=";
  EXPECT_TRUE(line.starts_with(start)) << line;
  // The search begins behind the fixed part, whose own ampersands are legitimate.
  EXPECT_EQ(line.find_first_of("&\"\n", start.size()), line.npos) << line;
}

TEST_F(KitTest, ASecondCopyOfTheFirstSceneVanishesWhole) {
  Lines lines;
  Files::SetContentFolder(folder.path);
  // The services come first in the file, and yet the root is created before them.
  ASSERT_TRUE(Files::Write(Files::ContentPath("scenes/First.json"), R"({"objects": [
      {"name": "Services", "components": [{"class": "FileWrapper"}, {"class": "TrackingManager"}, {"class": "AnalyticsWrapper"},
                                          {"class": "FirebaseWrapper"}, {"class": "SingularWrapper"}]},
      {"name": "Pelmora", "components": [{"class": "Pelmora"}], "children": [{"name": "AdOverlay"}]}]})"));
  for (int load = 0; load < 2; ++load) {
    SceneLoader::Load("First");
    Play(1, 0.02);
  }
  ASSERT_TRUE(Pelmora::instance);
  // Five services and Pelmora make six components under two roots; a surviving second copy would
  // raise both numbers.
  EXPECT_EQ(FindComponents<Component>(true).size(), 6u);
  EXPECT_EQ(SceneLoader::Kept()->Roots().size(), 2u);
  EXPECT_EQ(lines.Count("Bundle ID: "), 1);
  EXPECT_EQ(lines.Troubles(), 0);
  double before = SavedData::total_play_time;
  Frame(0.25);
  // If two copies were running, the frame would be counted twice and add 0.5.
  EXPECT_DOUBLE_EQ(SavedData::total_play_time, before + 0.25);

  // The overlay follows the ad state with each frame, in both directions.
  AdServices::state = AdServices::STATE_SHOWING_AD;
  Frame();
  EXPECT_TRUE(Pelmora::adOverlay->IsActiveSelf());
  AdServices::state = AdServices::STATE_DISABLED;
  Frame();
  EXPECT_FALSE(Pelmora::adOverlay->IsActiveSelf());
}

}  // namespace
