/*
 * Runs the kit with account and membership against one local server that gives canned replies. The
 * constructor fills the table of replies by path; a test changes single ones with Reply, calls
 * StartMembership, and uses Settle to let requests and their consequences finish. Posts and Count
 * then read from the server's record what was sent. Replies needed during the start must be given
 * before StartMembership, as it already downloads the configuration. The destructor ends the kit
 * and clears static account state that would otherwise reach the next test.
 */
#pragma once
#include "engine/render/renderer.h"
#include "engine/scene/animator.h"
#include "engine/scene/scene.h"
#include "engine/skeleton/skeleton_renderer.h"
#include "engine/text/text_renderer.h"
#include "engine/ui/register.h"
#include "engine/ui/ui_button.h"
#include "engine/video/video_player.h"
#include "sdk/account/amazon_sign_in.h"
#include "sdk/account/apple_sign_in.h"
#include "sdk/account/authentication.h"
#include "sdk/account/authentication_data.h"
#include "sdk/account/google_sign_in.h"
#include "sdk/account/login_plugins.h"
#include "sdk/account/membership/subscription_data_config.h"
#include "sdk/account/membership/subscription_image_loader.h"
#include "sdk/account/membership/subscription_manager.h"
#include "sdk/native/pel_tools.h"
#include "tests/unit/sdk_online/kit_fixture.h"

/// The kit with the account and the membership, against a server that plays their back-ends. The membership's own scenes open
/// as in the game.
class MembershipTest : public KitTest {
 protected:
  static void SetUpTestSuite() {
    // GoogleTest calls this for each suite built on the fixture, while the static lets the
    // registering happen once per process. The closing true only gives the comma expression a
    // value to store.
    static const bool once = (RegisterRendering(), RegisterText(), RegisterSkeletons(), RegisterAnimators(), RegisterVideos(), RegisterInterface(), true);
    (void)once;
  }
  MembershipTest() {
    Settings::Set("aes", JsonObject{{"password", std::string(50, 'p')}, {"salt", std::string(50, 's')}, {"iv", std::string(16, 'i')}});
    Settings::Set("logins", JsonObject{{"google", JsonObject{{"code", "code-1234567"}, {"name", "Ada <b>L"}}}});
    other = [this](const LocalServer::Request& request) -> std::string {
      // From "GET /games?x=1 HTTP/1.1" this leaves everything from the slash on, and the next line
      // cuts at the question mark, so the key is "/games".
      std::string path = request.line.substr(request.line.find('/'));
      path = path.substr(0, path.find_first_of(" ?"));
      // A test may call Reply while a request is being answered, so both sides take the lock
      // before they touch the table.
      std::lock_guard hold(lock);
      auto found = replies.find(path);
      if (found == replies.end()) return LocalServer::Answer("", "404 Not Found");
      return found->second == "500" ? LocalServer::Answer("broken", "500 Internal Server Error") : LocalServer::Answer(found->second);
    };
    replies = {{"/refreshGoogleToken", "token-1234567"},
               {"/signInWithGoogle", R"({"status":"OK","pseudoId":"pseudo-1234567","isNewUser":true})"},
               {"/signInWithApple", R"({"status":"created","pseudoId":"apple-1234567"})"},
               {"/signInWithAmazon", R"({"pseudoId":"amazon-1234567"})"},
               {"/deleteAppleUser", R"({"status":"OK","successfullyDeleted":true})"},
               {"/silentSignIn", R"({"status":"OK","canLogin":true,"shared":false,"emailConsent":true})"},
               {"/setContactByEmailConsent", "{}"},
               {"/games", Games()}};
    Renderer::BeginFrame(1280, 720);
  }
  ~MembershipTest() override {
    // The kit ends first, then the tools go, and the static values are cleared last, when nothing
    // started by the test can fill them again.
    End();
    PelTools::pelTools.reset();
    Authentication::access_token.clear();
    Authentication::device_id.clear();
    Authentication::authentication_provider = 0;
    SubscriptionManager::signedInAccount.clear();
    SubscriptionManager::signedIn = false;
  }

  // What is given as more lands right before the last brace, so it has to begin with a comma.
  std::string Games(const std::string& version = "1.0", const std::string& more = "") {
    std::string endpoints;
    // Only the first entry is spelled out as a pair: the list's type is taken from it, and the
    // braces after it convert to that type.
    for (auto [key, path] : {std::pair("refresh_google_token", "/refreshGoogleToken"), {"sign_in_with_google", "/signInWithGoogle"},
                             {"delete_apple_user", "/deleteAppleUser"},
                             {"sign_in_with_apple", "/signInWithApple"}, {"sign_in_with_amazon", "/signInWithAmazon"}, {"silent_sign_in", "/silentSignIn"},
                             {"set_contact_by_email_consent", "/setContactByEmailConsent"}})
      endpoints += Text(endpoints.empty() ? "" : ",", "\"", key, "\":\"", server.Url(path), "\"");
    return Text(R"({"version":")", version, R"(","games":[{"bundle":"com.pelmora.app.test.free","google_api_project_id":"project","active":true,"android":true}],)",
                R"("firebase_endpoints":[{)", endpoints, R"(}],"settings":[{"ui_tracking_enabled":true}])", more, "}");
  }

  /// With `hasService` the configuration names the membership's server.
  void StartMembership(bool hasService = true) {
    Connect();
    one = two = Config(hasService ? Text(R"("subscription_data_url":")", server.Url("/games"), "\"") : "");
    // After this, one differs from two by this field. The place is searched for, so Config must
    // contain a country, or insert throws.
    one.insert(one.find("\"country\""), R"("updated_readable":"2021-06-01",)");
    Start();
    SceneObject::Create("Tools")->Add<PelTools>();
    SceneObject::Create("Images")->Add<Subscription::ImageLoader>();
    SceneObject::Create("Authentication")->Add<Authentication>();
    SceneObject::Create("DatabaseConnector")->Add<DatabaseConnector>();
    SceneObject::Create("Google")->Add<GoogleSignInWrapper>();
    SceneObject::Create("Apple")->Add<SignInWithAppleWrapper>();
    SceneObject::Create("Amazon")->Add<LoginWithAmazonWrapper>();
    SceneObject::Create("AmazonLogin")->Add<AmazonLoginBridge>();
    SceneObject::Create("Membership")->Add<SubscriptionDataConfig>();
    Settle();
  }
  /// Until nothing is under way any more, in next to no time.
  void Settle() {
    // An answer can start another request, so a single round isn't enough: each round finishes the
    // background work and then hands out the answers. A chain that needs more than twelve rounds
    // would still be under way afterwards.
    for (int i = 0; i < 12; ++i) {
      TaskQueue::Wait();
      Answer();
    }
  }
  void Open(const char* scene) {
    SceneLoader::Load(scene, LoadMode::Additive);
    Settle();
    ASSERT_TRUE(SceneLoader::Find(scene));
  }
  static bool IsOpen(const char* scene) { return SceneLoader::Find(scene); }
  static void Click(const char* path) {
    SceneObject* object = FindObject(path);
    ASSERT_TRUE(object) << path;
    object->Find<UiButton>()->Click();
  }
  /// The bodies of what was posted to an address.
  std::vector<std::string> Posts(const std::string& path) {
    std::vector<std::string> bodies;
    // The record also covers earlier starts within the same test, so counts add up over a restart.
    for (const LocalServer::Request& request : server.Requests())
      if (request.line.starts_with("POST " + path)) bodies.push_back(request.body);
    return bodies;
  }
  int Count(const std::string& path) {
    int count = 0;
    // The blank or question mark after the path keeps "/a.png" from matching a longer path that
    // begins with it. Each comparison adds 1 or 0.
    for (const LocalServer::Request& request : server.Requests()) count += request.line.starts_with("GET " + path + " ") || request.line.starts_with("GET " + path + "?");
    return count;
  }
  void Reply(const std::string& path, const std::string& answer) {
    std::lock_guard hold(lock);
    replies[path] = answer;
  }

 private:
  std::mutex lock;
  std::map<std::string, std::string> replies;      // by path; "500" for an error
};
