#include <filesystem>
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/data/crypto.h"
#include "engine/data/files.h"
#include "engine/data/json.h"
#include "engine/data/task_queue.h"
#include "engine/scene/action.h"
#include "engine/scene/scene.h"
#include "sdk/native/pel_tools_android.h"

namespace {

constexpr const char* DEVICE_ID = "device_id";         // no cipher text, so no key of an app

/// A desktop's stand-in: one file beside the preferences, and answers in the same form as the plugin's.
class PelToolsLocal : public IPelToolsNativeBridge {
 public:
  bool IsAvailable() const override { return true; }
  void Init(const std::string& event_object_name) override { listener = event_object_name; }

  void SetValue(const std::string& key, const std::string& value) override {
    SetValueAsync(key, value);
    TaskQueue::Wait(path);
  }
  std::string GetValue(const std::string& key, const std::string& default_value) override {
    TaskQueue::Wait(path);
    std::optional<Json> values = ReadAll(path);
    return values ? (*values)[key].Text(default_value) : default_value;
  }
  void RemoveValue(const std::string& key) override {
    RemoveValueAsync(key);
    TaskQueue::Wait(path);
  }

  void GetValueAsync(const std::string& key, const std::string& default_value) override {
    Run("get", key, [=](Json& values) { return values[key].Text(default_value); });
  }
  void SetValueAsync(const std::string& key, const std::string& value) override {
    Run("set", key, [=](Json& values) { return (values.MakeObject()[key] = value).Text(); });
  }
  void RemoveValueAsync(const std::string& key) override {
    Run("remove", key, [=](Json& values) { return values.MakeObject().Remove(key), ""; });
  }

  void RequestDeviceId() override {
    auto id = std::make_shared<std::string>();
    auto work = [path = path, id] {
      std::optional<Json> values = ReadAll(path);
      if (values) *id = (*values)[DEVICE_ID].Text();
      if (!id->empty()) return;
      *id = Crypto::ToHex(Crypto::RandomBytes(16));
      if (!values) return;
      values->Set(DEVICE_ID, *id);
      WriteAll(path, *values);
    };
    TaskQueue::Run(path, work, [listener = listener, id] { Answer(listener, "receivedDeviceAppSetId", *id); });
  }

 private:
  /// Nothing when nobody knows what the storage holds: then nothing may be written either.
  static std::optional<Json> ReadAll(const std::string& path) {
    if (!Files::Exists(path)) return JsonObject();
    std::optional<std::string> text = Files::Read(path);
    if (!text) return std::nullopt;
    std::string error;
    Json values = Json::Parse(*text, &error);
    if (values.IsObject()) return values;
    std::string damaged = path + ".damaged", backup = path + ".backup";
    LogError(Text("the shared storage '", path, "' is damaged and kept as '", damaged, "': ", error.empty() ? "no object" : error));
    if (!Files::Move(path, damaged) || !Files::Exists(backup)) return JsonObject();
    LogWarning("using the last good copy of the shared storage");
    return Files::Move(backup, path) ? ReadAll(path) : JsonObject();
  }

  static bool WriteAll(const std::string& path, const Json& values) {
    std::string fresh = path + ".fresh";
    return Files::Write(fresh, values.ToText(true)) && Files::Replace(fresh, path, path + ".backup");
  }

  static void Answer(const std::string& listener, const char* event, const std::string& value) {
    SceneObject* object = FindObject(listener);
    if (object) CallByName(object, "OnReceiveNativeEvent", Json(JsonObject{{"key", event}, {"value", value}}).ToText());
  }

  /// What can't be read or written isn't answered, as nothing else says that it failed.
  template <class Operation>
  void Run(const char* name, const std::string& key, Operation operation) {
    auto answer = std::make_shared<std::string>();
    auto work = [path = path, name, key, operation, answer] {
      std::optional<Json> values = ReadAll(path);
      if (!values) return;
      Json before = *values;
      std::string value = operation(*values);
      if (*values == before || WriteAll(path, *values))                     // at every start most is written as it was
        *answer = Json(JsonObject{{"operation", name}, {"key", key}, {"value", value}}).ToText();
    };
    TaskQueue::Run(path, work, [listener = listener, answer] {
      if (!answer->empty()) Answer(listener, "receivedAsyncValue", *answer);
    });
  }

  std::string listener;                                 // the scene object that hears the answers
  const std::string path = std::filesystem::path(Files::PreferencesPath()).replace_filename("shared_storage.json").string();
};

}  // namespace

std::unique_ptr<IPelToolsNativeBridge> MakePelToolsBridge() {
  if (JavaCalls::instance) return std::make_unique<PelToolsAndroid>();
  return std::make_unique<PelToolsLocal>();
}
