/*
 * Checks the storage that several apps share. PelTools encrypts key and value, passes requests to
 * a native bridge, lets requests for the same key wait for one another, and calls the receiver
 * when an answer arrives or the wait runs out. With a FakeBridge, requests are merely recorded
 * until Tell plays the answer; with a null bridge the values land in shared_storage.json beside
 * the preferences. AuthenticationData sits on top and compares its own save with the shared values
 * after the start. Work moves all this forward a step at a time, so the tests repeat it until the
 * chain has run through.
 */
#include "sdk/native/pel_tools.h"
#include <filesystem>
#include "engine/scene/action.h"
#include "engine/scene/scene.h"
#include "sdk/account/authentication_data.h"
#include "sdk/native/aes.h"
#include "tests/unit/sdk_online/kit_fixture.h"

namespace {

/// A plugin that answers when the test says so.
struct FakeBridge : IPelToolsNativeBridge {
  bool IsAvailable() const override { return true; }
  void GetValueAsync(const std::string& key, const std::string& default_value) override { asked.push_back({"get", key, default_value}); }
  void SetValueAsync(const std::string& key, const std::string& value) override { asked.push_back({"set", key, value}); }
  void SetProductionAppId(const std::string& id) override { appId = id; }
  std::vector<PelToolsAsyncData> asked;
  std::string appId;
};

struct SharedStorage : KitTest {
  SharedStorage() {
    Settings::Set("aes", JsonObject{{"password", std::string(50, 'p')}, {"salt", std::string(50, 's')}, {"iv", std::string(16, 'i')}});
  }
  ~SharedStorage() override { PelTools::pelTools.reset(); }

  // Takes ownership of the bridge and puts it in before anything starts, so that what the start
  // sends, such as the app id, already reaches it. AuthenticationData comes last because it asks
  // the tools.
  void StartWith(IPelToolsNativeBridge* bridge) {
    PelTools::pelTools.reset(bridge);
    Start();
    SceneObject::Create("Tools")->Add<PelTools>();
    AuthenticationData::Init();
  }
  // The reference is good as long as PelTools::pelTools holds this bridge. With the record
  // emptied, a test's own requests count from index 0.
  FakeBridge& StartWithFake() {
    auto* bridge = new FakeBridge;
    StartWith(bridge);
    for (int i = 0; i < 3; ++i) Work();
    bridge->asked.clear();              // the account's own questions
    return *bridge;
  }
  // The queue is emptied first so that the frame after it finds the finished work.
  void Work() {
    TaskQueue::Wait();
    Frame();
  }
  // Needs the component made by StartWith. The value goes out as given, so callers encrypt it
  // themselves and can also send something unreadable.
  void Tell(const char* operation, const std::string& key, const std::string& value) {
    Json data(JsonObject{{"operation", operation}, {"key", key}, {"value", value}});
    PelTools::instance->OnReceiveNativeEvent(Json(JsonObject{{"key", "receivedAsyncValue"}, {"value", data.ToText()}}).ToText());
  }
};

}  // namespace

TEST_F(SharedStorage, CiphersAsTheOtherAppsDo) {
  const std::string cipher = "xzUgW7uh3amuhOE5DtJGL4g/rHOkNS211fPnubT+/Zk=";      // made by the openssl program
  EXPECT_EQ(AES::Encrypt("subscription_signed_in"), cipher);
  // A plus that became a space on its way, as in form-encoded text, must still decrypt.
  EXPECT_EQ(AES::Decrypt(Replace(cipher, "+", " ")), "subscription_signed_in");
  EXPECT_EQ(AES::Decrypt(cipher, "another password"), std::nullopt);
  EXPECT_EQ(AES::Decrypt(AES::Encrypt("Zoë 🍓")), "Zoë 🍓");
  EXPECT_EQ(AES::Decrypt("not a cipher"), std::nullopt);
  // Failure shows as an empty text here, whereas Decrypt reports it with nullopt.
  EXPECT_EQ(AES::Encrypt("text", {}, {}, "short"), "");
}

TEST_F(SharedStorage, DoesWhatIsAskedForOneKeyInOrder) {
  FakeBridge& bridge = StartWithFake();
  std::vector<std::string> heard;
  PelTools::SetValueAsync("a", "1", [&](bool isKept) { heard.push_back(Text("first ", isKept)); });
  PelTools::SetValueAsync("a", "2", [&](bool isKept) { heard.push_back(Text("second ", isKept)); });
  PelTools::GetValueAsync("b", [&](const std::string& value) { heard.push_back(value); }, "otherwise");
  Work();
  // Three requests but two questions: the second write to "a" waits for the first, while "b" has
  // nothing to wait for.
  ASSERT_EQ(bridge.asked.size(), 2u);
  const std::string a = AES::Encrypt("a"), b = AES::Encrypt("b");
  EXPECT_EQ(bridge.asked[0].key, a);
  EXPECT_EQ(bridge.asked[0].value, AES::Encrypt("1"));
  EXPECT_EQ(bridge.asked[1].key, b);

  // A write is pending for "a", so an answer to a read of that key matches no request and is
  // dropped.
  Tell("get", a, AES::Encrypt("of nobody"));
  Work();
  EXPECT_TRUE(heard.empty());
  Tell("set", a, "");
  Tell("get", b, AES::Encrypt("found"));
  for (int i = 0; i < 3; ++i) Work();
  // "second" is missing because its write went out after the first was confirmed and has no answer
  // yet; it is the third question below.
  EXPECT_EQ(heard, (std::vector<std::string>{"first true", "found"}));
  ASSERT_EQ(bridge.asked.size(), 3u);
  EXPECT_EQ(bridge.asked[2].value, AES::Encrypt("2"));
}

TEST_F(SharedStorage, GivesUpWithoutAnAnswer) {
  FakeBridge& bridge = StartWithFake();
  std::vector<std::string> heard;
  PelTools::GetValueAsync("a", [&](const std::string& value) { heard.push_back(value); }, "otherwise");
  PelTools::SetValueAsync("a", "1", [&](bool isKept) { heard.push_back(Text(isKept)); });
  Work();
  // The wait ends between 29 and 32 seconds: nothing is heard at 29, and the default arrives
  // within the next 3.
  Play(29);
  EXPECT_TRUE(heard.empty());
  Play(3);
  Work();
  EXPECT_EQ(heard, std::vector<std::string>{"otherwise"});
  // The timeout frees the key, so the write queued behind the read goes out now and starts a wait
  // of its own.
  EXPECT_EQ(bridge.asked.back().operation, "set");

  // A receiver that fails doesn't block its key.
  PelTools::GetValueAsync("b", [&](const std::string&) { throw std::runtime_error("a fault of the game"); });
  PelTools::GetValueAsync("b", [&](const std::string& value) { heard.push_back(value); });
  Work();
  // The first answer goes to the receiver that throws; the second request must still be sent and
  // get the second answer.
  for (const char* value : {"first", "second"}) {
    Tell("get", AES::Encrypt("b"), AES::Encrypt(value));
    for (int i = 0; i < 4; ++i) Work();
  }
  EXPECT_EQ(heard.back(), "second");

  // Without a plugin nobody waits at all.
  PelTools::pelTools = std::make_unique<IPelToolsNativeBridge>();
  heard.clear();
  PelTools::GetValueAsync("c", [&](const std::string& value) { heard.push_back(value); }, "otherwise");
  PelTools::SetValueAsync("c", "1", [&](bool isKept) { heard.push_back(Text(isKept)); });
  EXPECT_EQ(heard, (std::vector<std::string>{"otherwise", "false"}));
}

TEST_F(SharedStorage, AFailedReadSignsNobodyOut) {
  struct Answer {
    const char* told;                        // none: nothing at all
    bool isCipher, staysSignedIn;
  } answers[] = {{"", false, false}, {"0", true, false}, {"1", true, true}, {"rubbish", false, true}, {nullptr, false, true}};
  for (const Answer& answer : answers) {
    SavedData::Init();
    SavedData::SetString("subscription_signed_in", "1");
    SavedData::Save();
    auto* bridge = new FakeBridge;
    StartWith(bridge);
    Work();
    if (answer.told) Tell("get", AES::Encrypt("subscription_signed_in"), answer.isCipher ? AES::Encrypt(answer.told) : answer.told);
    for (int i = 0; i < 4; ++i) Work();
    // Runs past the wait for an answer, which the last case depends on.
    Play(32);
    const char* name = answer.told ? answer.told : "no answer";
    EXPECT_EQ(bool(AuthenticationData::signed_in), answer.staysSignedIn) << name;
    bool isWritten = std::ranges::any_of(bridge->asked, [](const PelToolsAsyncData& asked) { return asked.operation == "set"; });
    // A write follows an answer that could be understood, be it empty or a cipher; after a failed
    // read the shared value is left untouched.
    EXPECT_EQ(isWritten, answer.told && (answer.isCipher || !*answer.told)) << name;
    Quit();
    PelTools::pelTools.reset();
  }
}

TEST_F(SharedStorage, ADamagedFileIsKeptAndItsLastGoodCopyUsed) {
  StartWith(nullptr);
  for (int i = 0; i < 8; ++i) Work();
  PelTools::SetValue("a", "1");
  PelTools::SetValue("b", "2");
  std::string path = std::filesystem::path(Files::PreferencesPath()).replace_filename("shared_storage.json"), text = *Files::Read(path);
  // Cutting off the last 20 characters leaves a file that can't be read as a whole.
  ASSERT_TRUE(Files::Write(path, text.substr(0, text.size() - 20)));
  EXPECT_EQ(PelTools::GetValue("a"), "1");
  EXPECT_EQ(*Files::Read(path + ".damaged"), text.substr(0, text.size() - 20));

  // One that can't be read at all is left alone.
  std::filesystem::remove(path);
  // A folder with something in it now stands at the file's path, so it can be neither read as a
  // file nor simply replaced.
  ASSERT_TRUE(Files::MakeFolder(path + "/x"));
  // Starts as true, so that false at the end proves the receiver was called.
  bool isKept = true;
  PelTools::SetValueAsync("a", "3", [&](bool kept) { isKept = kept; });
  for (int i = 0; i < 3; ++i) Work();
  Play(35);
  EXPECT_FALSE(isKept);
}

TEST_F(SharedStorage, WhatCannotBeEncryptedIsNotKept) {
  FakeBridge& bridge = StartWithFake();
  // Changed after the start, so the start still encrypts normally and the requests below fail.
  Settings::Set("aes.iv", "short");
  std::vector<std::string> heard;
  PelTools::SetValueAsync("a", "1", [&](bool isKept) { heard.push_back(Text(isKept)); });
  PelTools::GetValueAsync("a", [&](const std::string& value) { heard.push_back(value); }, "otherwise");
  for (int i = 0; i < 4; ++i) Work();
  EXPECT_EQ(heard, (std::vector<std::string>{"false", "otherwise"}));
  // Nothing may reach the plugin, or a key or value would leave unencrypted.
  EXPECT_TRUE(bridge.asked.empty());
}

TEST_F(SharedStorage, HearsThePlugin) {
  FakeBridge& bridge = StartWithFake();
  EXPECT_EQ(bridge.appId, AppConfig::production_app_id);
  std::string id;
  PelTools::onReceivedDeviceAppSetId = [&](const std::string& value) { id = value; };
  CallByName(FindObject("Tools"), "OnReceiveNativeEvent", R"({"key": "receivedDeviceAppSetId", "value": "abc"})");
  EXPECT_EQ(id, "abc");
  // The receiver is static and holds a reference to the local id, so it has to go before the test
  // ends.
  PelTools::onReceivedDeviceAppSetId = {};

  // The test passes if none of these throws. The last one has a sound outer message around broken
  // inner data, which fails at the second parsing.
  for (const char* odd : {"", "{", "[]", R"({"key": "surprise", "value": "x"})", R"({"value": "x"})", R"({"key": "receivedAsyncValue", "value": "{"})"})
    PelTools::instance->OnReceiveNativeEvent(odd);
}

TEST_F(SharedStorage, KeepsTheAccountForAllApps) {
  StartWith(nullptr);
  EXPECT_FALSE(AuthenticationData::signed_in);
  for (int i = 0; i < 8; ++i) Work();
  std::string last;
  for (const char* value : {"1", "2"}) PelTools::SetValueAsync("a", value);
  PelTools::GetValueAsync("a", [&](const std::string& value) { last = value; });
  for (int i = 0; i < 12; ++i) Work();
  // The read waits behind both writes to the same key, so it sees the later one.
  EXPECT_EQ(last, "2");

  AuthenticationData::signed_in = true;
  AuthenticationData::email = "Ada";
  for (int i = 0; i < 5; ++i) Work();
  EXPECT_EQ(SavedData::GetString("subscription_signed_in"), "1");
  std::string file = *Files::Read(std::filesystem::path(Files::PreferencesPath()).replace_filename("shared_storage.json"));
  // The name must not stand in the shared file as plain text.
  EXPECT_EQ(file.find("Ada"), file.npos);

  // Another app has signed out meanwhile; this one's save doesn't know.
  PelTools::SetValue("subscription_signed_in", "0");
  Quit();
  PelTools::pelTools.reset();
  StartWith(nullptr);
  // The app's own save still says signed in and counts at first; the shared "0" overrules it once
  // the answer has come through, while the email stays.
  EXPECT_TRUE(AuthenticationData::signed_in);
  for (int i = 0; i < 8; ++i) Work();
  EXPECT_FALSE(AuthenticationData::signed_in);
  EXPECT_EQ(std::string(AuthenticationData::email), "Ada");
  PelTools::RemoveValue("subscription_email");
  EXPECT_EQ(PelTools::GetValue("subscription_email", "none"), "none");
}
