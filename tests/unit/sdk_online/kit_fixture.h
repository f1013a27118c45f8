#pragma once
#include <gtest/gtest.h>
#include <memory>
#include "engine/base/text.h"
#include "engine/data/task_queue.h"
#include "engine/device/device.h"
#include "engine/device/settings.h"
#include "engine/net/http.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/stage.h"
#include "sdk/analytics/analytics_wrapper.h"
#include "sdk/analytics/firebase_wrapper.h"
#include "sdk/analytics/singular_wrapper.h"
#include "sdk/analytics/tracking_manager.h"
#include "sdk/config/ab_testing.h"
#include "sdk/config/app_config.h"
#include "sdk/pelmora.h"
#include "sdk/save/file_wrapper.h"
#include "sdk/save/saved_data.h"
#include "tests/unit/engine_data/temporary_folder.h"
#include "tests/unit/engine_net/local_server.h"
#include "tests/unit/quiet_log.h"

/// The whole kit on an empty player's folder. One local server plays both mirrors (/one/ and /two/), the collection host
/// and the diagnostic log; without `Connect` there is no address at all.
class KitTest : public testing::Test {
 protected:
  KitTest() {
    Files::SetContentFolder("content");
    Device::SetScreen(1280, 720);
    for (const char* name : {"config_url_1", "config_url_2", "analytics_url", "backend_url"}) Settings::Set(name, "");
    Settings::Set("bundle_id", "com.pelmora.app.test.free");
    Settings::Set("version", "1.2.3");
  }
  ~KitTest() override { End(); }

  void Connect() {
    Settings::Set("config_url_1", server.Url("/one/"));
    Settings::Set("config_url_2", server.Url("/two/"));
    Settings::Set("analytics_url", server.Url(""));
  }

  void Start() {
    SceneObject* root = SceneObject::Create("Pelmora");
    SceneObject::Create("AdOverlay", root);
    root->Add<Pelmora>();
    SceneObject* services = SceneObject::Create("Services");
    services->Add<FileWrapper>();
    services->Add<TrackingManager>();
    services->Add<AnalyticsWrapper>();
    services->Add<FirebaseWrapper>();
    services->Add<SingularWrapper>();
  }

  void Frame(double seconds = 0.02) {
    TaskQueue::DeliverResults();
    Http::Poll();
    Stage::RunFrame(seconds, false);
  }
  void Play(double seconds, double frame = 0.25) {
    for (double time = 0; time < seconds; time += frame) Frame(frame);
  }
  /// Frames of no time, until all requests have their answers.
  void Answer() {
    do {
      Frame(0);
      usleep(500);
    } while (Http::OpenRequests());
    Frame(0);
  }

  /// As if the system had ended the process: only the files are left.
  void Kill() {
    Stage::Reset();
    End();
  }
  void Quit() {
    Stage::Quit();
    Answer();
    End();
  }
  void End() {
    TaskQueue::Drain();
    Http::Grace(1);
    Stage::Reset();
    Preferences::Flush();
    TaskQueue::Drain();
    Preferences::Reload();
    FirebaseWrapper::firebase_initialized = SingularWrapper::initialized = false;
  }

  /// The changing part of every hit since the last call: "ec=FPS&ea=After 1 min&ev=60".
  std::vector<std::string> Hits() {
    Answer();
    std::vector<std::string> hits;
    std::vector<LocalServer::Request> requests = server.Requests();
    for (; seen < requests.size(); ++seen) {
      const std::string& line = requests[seen].line;
      if (!line.starts_with("GET /collect")) continue;
      size_t start = line.find('&', line.find("&cid=") + 1) + 1;
      hits.push_back(Http::Unescape(line.substr(start, line.find("&ua=") - start)));
    }
    return hits;
  }

  static std::string Config(const std::string& settings, const std::string& country = "DE") {
    return Text(R"({"info":{"bundle_id":"com.x","production_app_id":"77","country":")", country, R"("},"settings":{)", settings, "}}");
  }

  TemporaryFolder folder;
  QuietLog quiet;
  std::string one = Config(R"("ga_id":"G-1")"), two = one;      // what the mirrors answer; empty: nothing ever
  std::string status = "200 OK";                                 // of the first mirror
  LocalServer::Handler other;                                    // answers everything else; set it before the start
  size_t seen = 0;
  LocalServer server{[this](const LocalServer::Request& request) -> std::string {
    if (request.line.starts_with("GET /one/")) return one.empty() ? "" : LocalServer::Answer(one, status);
    if (request.line.starts_with("GET /two/")) return two.empty() ? "" : LocalServer::Answer(two);
    return other ? other(request) : LocalServer::Answer("");
  }};
};
