/*
 * Checks the trackers built on top of the analytics: session summaries, events sent only once, ad
 * counts, the diagnostic log, frame rates of scenes and the engagement id. Events are observed
 * where they leave the kit, either as requests to the local server or in a recorder that takes the
 * place of the Firebase service. Pairs of Kill and Start show what a session stores and what the
 * next one reports from it.
 */
#include "engine/data/describe.h"
#include "sdk/account/membership/engagement_id.h"
#include "sdk/analytics/analytics_helper.h"
#include "sdk/analytics/murvane_wrapper.h"
#include "sdk/analytics/scene_fps_tracker.h"
#include "sdk/analytics/sdk_debug.h"
#include "sdk/analytics/stats_tracker.h"
#include "tests/unit/sdk_online/kit_fixture.h"

namespace {

using Texts = std::vector<std::string>;
// The names of the values matter, since they appear in the events as labels, such as "LemonDog".
BOOST_DEFINE_ENUM_CLASS(Animal, None, StrawberryCat, LemonDog)
BOOST_DEFINE_ENUM_CLASS(Room, Main, Second)

/// The names of all events, with their parameters where those matter.
struct Recorder : FirebaseService {
  // Static, because the recorder itself is handed over to OutsideServices. The list outlives it,
  // so a test has to clear it first.
  static inline Texts events;
  void LogEvent(const std::string& name, const EventParameters& parameters) override {
    // Builds one line from the name and the values, leaving out the keys: "Scenes|0 MainRoom coins
    // 30".
    std::string line = name;
    for (auto& [key, value] : parameters)
      line += std::visit([&](auto& plain) { return Text(" ", plain); }, value);
    events.push_back(line);
  }
};

TEST_F(KitTest, ASessionIsReportedOnceHoweverItEnds) {
  Connect();
  Start();
  Hits();
  TrackingManager::TrackForcedAd("door");
  TrackingManager::TrackForcedAd("door");
  TrackingManager::TrackForcedAd("shop");
  TrackingManager::TrackTimeSkip(Animal::LemonDog, 12);
  for (int i = 0; i < 2; ++i) TrackingManager::TrackTimeSkip(Animal::LemonDog, 13);
  TrackingManager::TrackTimeSkip(Animal::StrawberryCat, 14);
  for (int i = 0; i < 2; ++i) TrackingManager::TrackTeleportUsage(Room::Main);
  // Only the first forced ad and the first skip are sent right away. The repetitions are merely
  // counted and wait for the summary.
  EXPECT_EQ(Hits(), (Texts{"ec=Monetization&ea=FirstForcedAd&el=door&ev=0", "ec=Monetization&ea=FirstTimeEggSkip&el=LemonDog&ev=12"}));

  // The summary of the calls above: 1 + 2 + 1 skips make 4, and two ads at the door plus one at
  // the shop make 3. The session number is the one of the start that sends it.
  auto report = [](int session) {
    std::string label = Text("&el=Session_", session);
    return Texts{"ec=Monetization&ea=SkipEggTimeCounts&ev=4", "ec=Monetization&ea=AverageSkipsPerEgg&ev=2",
                 "ec=Monetization&ea=ForcedAdsdoor" + label + "&ev=2", "ec=Monetization&ea=ForcedAdsshop" + label + "&ev=1",
                 "ec=Monetization&ea=ForcedAds&ev=3", "ec=Teleport&ea=Main&ev=2"};
  };
  auto ofGame = [this] {
    Texts hits = Hits();
    // Page views and the configuration event come with a start and would only blur the comparison.
    std::erase_if(hits, [](const std::string& hit) { return hit.starts_with("cd=") || hit.starts_with("ec=Config"); });
    return hits;
  };
  Stage::Focus(false);
  Play(1.5);
  // The process ends without a Quit, so the summary goes out at the next start. The start after
  // that must find nothing left to send.
  Kill();
  Start();
  EXPECT_EQ(ofGame(), report(2));
  Play(1.5);
  Kill();
  Start();
  EXPECT_EQ(ofGame(), Texts{});

  TrackingManager::TrackTeleportUsage(Room::Second);
  Stage::Focus(false);
  Stage::Quit();
  // Losing focus, quitting and losing focus again are three occasions to report, yet the teleport
  // may appear just once, and not again after a restart.
  Stage::Focus(false);
  EXPECT_EQ(ofGame(), Texts{"ec=Teleport&ea=Second&ev=1"});
  Kill();
  Start();
  EXPECT_EQ(ofGame(), Texts{});

  // A pause may be the last that it hears.
  TrackingManager::TrackTeleportUsage(Room::Main);
  Stage::Pause(true);
  Kill();
  Start();
  EXPECT_EQ(ofGame(), Texts{"ec=Teleport&ea=Main&ev=1"});
}

TEST_F(KitTest, NewCreaturesAndOnceOnlyEvents) {
  OutsideServices::firebase = std::make_unique<Recorder>();
  Recorder::events.clear();
  // The count of eggs is supplied through this hook and comes back as "ev=5" in the hatching
  // event.
  TrackingManager::countEggs = [] { return 5; };
  Connect();
  Start();
  Hits();
  SavedData::total_play_time = 90;
  // With false the animal goes to Firebase as unlocked, with true to the analytics server as
  // hatched.
  TrackingManager::TrackNewAnimal(Animal::StrawberryCat, false);
  TrackingManager::TrackNewAnimal(Animal::LemonDog, true);
  TrackingManager::TrackSceneCoinsAndTime("MainRoom", 30, 12.5f);
  EXPECT_EQ(Hits(), Texts{"ec=Animals&ea=Hatch_LemonDog&el=1&ev=5"});
  EXPECT_EQ(Recorder::events, (Texts{"Animals StrawberryCat unlocked at time 90", "Scenes|0 MainRoom coins 30", "Scenes|0 MainRoom time 12.5"}));

  EXPECT_TRUE(AnalyticsWrapper::TryTrackEventOnce("Xmas", "Start"));
  EXPECT_FALSE(AnalyticsWrapper::TryTrackEventOnce("Xmas", "Start"));
  // Category and action together decide whether an event is new, so the same category passes again
  // with another action.
  EXPECT_TRUE(AnalyticsWrapper::TryTrackEventOnce("Xmas", "Other"));
  EXPECT_EQ(Hits().size(), 2u);
}

/// Fails whatever it is told.
struct Broken : SingularService {
  // The exception must be caught by the caller, so that one failing service does not keep an event
  // from the others.
  void LogEvent(const std::string&, const EventParameters&) override { throw std::runtime_error("no service"); }
};

TEST_F(KitTest, ShownAdsAreCountedByAllServices) {
  OutsideServices::firebase = std::make_unique<Recorder>();
  OutsideServices::singular = std::make_unique<Broken>();
  Recorder::events.clear();
  Start();
  SingularWrapper::Init("key", "secret");
  EXPECT_TRUE(SingularWrapper::initialized);
  // Nine ads are already finished, so the next one is the tenth and triggers both "ad_finished_10"
  // and its 24-hour counterpart.
  SavedData::SetInt("total_ads_finished", 9);
  ImpressionData impression;
  impression.InitWithIronSource({"s", "u", "f", 0.5});
  // None of these four events counts as a finished ad, nor does showing a "panel". Only the shown
  // video raises the total from 9 to 10.
  for (const char* event : {"request", "load", "click", "finished"}) AnalyticsHelper::TrackAdImpressions("net", event, nullptr, "video", nullptr);
  AnalyticsHelper::TrackAdImpressions("net", "show", nullptr, "panel", nullptr);
  AnalyticsHelper::TrackAdImpressions("net", "show", nullptr, "video", &impression);
  EXPECT_EQ(Recorder::events, (Texts{"ad_finished net video 10 ironSource s u f USD 0.5", "ad_finished_10", "ad_impression ironSource s u f USD 0.5",
                                     "ad_impression_day 0", "ad_finished_24h_10"}));
  Recorder::events.clear();
  // Moves the first launch 25 hours back, which makes this day 1 and rules out the 24-hour event.
  // Without impression data the event with the revenue is missing too.
  SavedData::first_launch_timestamp -= 25 * 3600;
  SavedData::SetInt("total_ads_finished", 14);
  AnalyticsHelper::TrackAdImpressions("net", "show", nullptr, "video", nullptr);
  EXPECT_EQ(Recorder::events, (Texts{"ad_finished net video 15", "ad_impression_day 1"}));
  // Replaces the throwing service, which would otherwise stay installed for later tests.
  OutsideServices::singular = std::make_unique<SingularService>();
}

TEST_F(KitTest, TheDiagnosticLogHearsAFewEvents) {
  Connect();
  // At most three events are allowed, and the loaded configuration already takes the first place.
  one = Config(Text(R"("murvane_enabled":true,"murvane_init_amount":1,"murvane_max_events":3,"ad_tracker_enabled":true,"murvane_url":")", server.Url("/log"), "\""));
  Start();
  Answer();
  // An "ads_loaded" passed to Log is dropped without using up a place, while the same type passed
  // to LogError is sent. That makes the error the third event, and the one after it is over the
  // limit.
  MurvaneWrapper::Log("ads", "none", "ads_loaded", "too many of them");
  MurvaneWrapper::Log("ads", MurvaneWrapper::GetAdNetworkObjectByServiceID(4), "ads_failed_load", "no \"fill\" & more", 1.5);
  MurvaneWrapper::LogError("ads", "none", "ads_loaded", "error");
  MurvaneWrapper::LogError("ads", "none", "none", "the fourth");
  // Tracking calls are outside that limit. The address keeps its own platform and gets the bundle
  // id and version appended.
  StatsTracker::CallUrl(server.Url("/track?a=1&platform=ios"));
  Answer();
  Texts lines;
  for (auto& request : server.Requests())
    if (request.line.starts_with("GET /log") || request.line.starts_with("GET /track")) lines.push_back(request.line);
  ASSERT_EQ(lines.size(), 4u);
  // The spelling "plaform" is what goes over the wire, so it has to match to the letter.
  std::string rest = "&plaform=android&bundle_id=com.pelmora.app.test.free&app_version=1.2.3&production_app_id=77 HTTP/1.1";
  EXPECT_TRUE(lines[0].starts_with("GET /log?category=app_config&object=none&type=config_loaded&")) << lines[0];
  EXPECT_EQ(lines[1], "GET /log?category=ads&object=ads_kidoz&type=ads_failed_load&value=1.50&msg=no%20%22fill%22%20%26%20more" + rest);
  EXPECT_EQ(lines[2], "GET /log?category=ads&object=none&type=ads_loaded&msg=error" + rest);
  EXPECT_EQ(lines[3], "GET /track?a=1&platform=ios&bundle_id=com.pelmora.app.test.free&app_version=1.2.3 HTTP/1.1");
}

TEST_F(KitTest, ASceneMeasuresItsFrameRateOnce) {
  Connect();
  Start();
  Hits();
  auto visit = [this] {
    Ref<SceneObject> scene = SceneObject::Create("Scene");
    scene->Add<SceneFPSTracker>()->StartMeasuring(0, "Garden");
    // Frames of 0.05 seconds mean 20 per second, the value expected in the hit below.
    Play(17, 0.05);
    scene->DestroyNow();
    return Hits();
  };
  // An open console suppresses the report without using up the scene's single chance, so the next
  // visit still sends it and the one after that is silent.
  SDKDebug::console_active = true;
  EXPECT_EQ(visit(), Texts{});
  SDKDebug::console_active = false;
  EXPECT_EQ(visit(), Texts{"ec=FPS&ea=Garden (Android)&el=20&ev=20"});
  EXPECT_EQ(visit(), Texts{});
}

TEST(EngagementID, StaysInTheMembershipsScenes) {
  // Scenes of the membership keep the current id, while entering another scene such as MainRoom
  // calls for a new one.
  EXPECT_FALSE(EngagementID::ShouldRegenerateID("Parental_Gate_Screen"));
  EXPECT_TRUE(EngagementID::ShouldRegenerateID("MainRoom"));
  EngagementID::GenerateID();
  EXPECT_EQ(EngagementID::current.size(), 16u);
  EXPECT_EQ(EngagementID::current.find_first_not_of(EngagementID::CHARACTERS), std::string::npos);
}

}  // namespace
