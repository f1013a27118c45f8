#include "sdk/native/pel_tools.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/data/describe.h"
#include "engine/data/task_queue.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "engine/scene/messages.h"
#include "sdk/analytics/sdk_debug.h"
#include "sdk/config/app_config.h"
#include "sdk/native/aes.h"
#include "sdk/util/single_instance.h"
#include "sdk/util/system_utils.h"
#include <memory>

BOOST_DESCRIBE_STRUCT(PelToolsAsyncData, (), (operation, key, value))

namespace {

constexpr double LONGEST_ANSWER = 30;          // seconds; then the next operation on the key has its turn
constexpr const char *EVENT_GET = "get", *EVENT_SET = "set";
constexpr const char *EVENT_ON_RECEIVED_DEVICE_APP_SET_ID = "receivedDeviceAppSetId", *EVENT_ON_RECEIVED_VALUE_ASYNC = "receivedAsyncValue";

/// A text that a worker makes.
struct TextTask {
  std::shared_ptr<std::string> text;           // empty when it failed
  std::shared_ptr<Task> task;
  bool HasEnded() const { return task->HasEnded(); }
};

template <class Work>
TextTask MakeText(Work work) {
  auto text = std::make_shared<std::string>();
  return {text, TaskQueue::Run("", [=] { *text = work(); })};
}

TextTask EncryptAsync(const std::string& text) {
  return MakeText([=] { return AES::Encrypt(text); });
}

bool HasStorage() { return PelTools::instance && PelTools::pelTools && PelTools::pelTools->IsAvailable(); }

}  // namespace

void PelTools::Created() {
  if (!KeepSingle(this, instance)) return;
  if (!pelTools) pelTools = MakePelToolsBridge();
  AcceptMessages(Name(), "OnReceiveNativeEvent");
  pelTools->Init(Name());
  SetPlatformName(PlatformUtils::GetCurrentPlatformName("android"));
  StartRoutine(SetValuesFromAppConfig());
}

void PelTools::FirstFrame() {
  SDKDebug::InitDebugService(SDKDebug::ServiceName::PelTools);
  if (SDKDebug::IsServiceInTestMode(SDKDebug::ServiceName::PelTools)) SetDebugMode(true);
}

Routine PelTools::SetValuesFromAppConfig() {
  co_await Until([] { return AppConfig::state == AppConfig::STATE_LOADED; });
  SetProductionAppId(AppConfig::production_app_id);
}

// ---- Shared storage ----

void PelTools::SetValue(const std::string& key, const std::string& value) {
  if (pelTools) pelTools->SetValue(AES::Encrypt(key), AES::Encrypt(value));
}

std::string PelTools::GetValue(const std::string& key, const std::string& default_value) {
  return pelTools ? AES::Decrypt(pelTools->GetValue(AES::Encrypt(key), default_value)).value_or(default_value) : default_value;
}

void PelTools::RemoveValue(const std::string& key) {
  if (pelTools) pelTools->RemoveValue(AES::Encrypt(key));
}

void PelTools::ReadValueAsync(std::string key, std::function<void(SharedValue, const std::string&)> callback) {
  if (!HasStorage()) return callback(SharedValue::Failed, "");
  instance->AddRoutineToList(key, instance->Read(key, std::move(callback)));
}

void PelTools::GetValueAsync(std::string key, std::function<void(const std::string&)> callback, std::string default_value) {
  ReadValueAsync(std::move(key), [=](SharedValue result, const std::string& value) { callback(result == SharedValue::Found ? value : default_value); });
}

void PelTools::SetValueAsync(std::string key, std::string value, std::function<void(bool)> callback) {
  if (!callback) callback = [](bool) {};
  if (!HasStorage()) return callback(false);
  instance->AddRoutineToList(key, instance->Write(key, std::move(value), std::move(callback)));
}

void PelTools::AddRoutineToList(const std::string& key, Routine routine) {
  auto [operations, isFirst] = pending_operations.try_emplace(key);
  if (isFirst) StartRoutine(std::move(routine));
  else operations->second.push_back(std::move(routine));
}

void PelTools::OnOperationEnded(const std::string& key) {
  auto operations = pending_operations.find(key);
  if (operations->second.empty()) {
    pending_operations.erase(operations);
    return;
  }
  Routine next = std::move(operations->second.front());
  operations->second.pop_front();
  StartRoutine(std::move(next));
}

Routine PelTools::Read(std::string key, std::function<void(SharedValue, const std::string&)> callback) {
  TextTask encryptedKey = EncryptAsync(key);
  co_await Until([&] { return encryptedKey.HasEnded(); });
  SharedValue result = SharedValue::Failed;
  std::string value;
  if (!encryptedKey.text->empty()) {
    DropAnswers(EVENT_GET, *encryptedKey.text);
    pelTools->GetValueAsync(*encryptedKey.text, "");             // no cipher text is empty: so an absent value is told apart
    double latest = Clock::UnscaledTime() + LONGEST_ANSWER;
    const PelToolsAsyncData* answer = nullptr;
    co_await Until([&] { return (answer = FindAnswer(EVENT_GET, *encryptedKey.text)) || Clock::UnscaledTime() > latest; });
    if (answer && answer->value.empty()) {
      result = SharedValue::Absent;
    } else if (answer) {
      auto isReadable = std::make_shared<bool>(false);
      TextTask decrypted = MakeText([isReadable, cipher = answer->value] {
        std::optional<std::string> text = AES::Decrypt(cipher);
        *isReadable = text.has_value();
        return text.value_or("");
      });
      co_await Until([&] { return decrypted.HasEnded(); });
      if (*isReadable) result = SharedValue::Found;
      value = *decrypted.text;
    }
    DropAnswers(EVENT_GET, *encryptedKey.text);
  }
  if (result == SharedValue::Failed) LogWarning(Text("the shared storage can't be read for '", key, "'"));
  Guarded("a receiver of the shared storage", [&] { callback(result, value); });
  OnOperationEnded(key);
}

Routine PelTools::Write(std::string key, std::string value, std::function<void(bool)> callback) {
  TextTask encryptedKey = EncryptAsync(key), encryptedValue = EncryptAsync(value);
  co_await Until([&] { return encryptedKey.HasEnded() && encryptedValue.HasEnded(); });
  bool isKept = false;
  if (!encryptedKey.text->empty() && !encryptedValue.text->empty()) {
    DropAnswers(EVENT_SET, *encryptedKey.text);
    pelTools->SetValueAsync(*encryptedKey.text, *encryptedValue.text);
    double latest = Clock::UnscaledTime() + LONGEST_ANSWER;
    co_await Until([&] { return (isKept = FindAnswer(EVENT_SET, *encryptedKey.text)) || Clock::UnscaledTime() > latest; });
    DropAnswers(EVENT_SET, *encryptedKey.text);
  }
  Guarded("a receiver of the shared storage", [&] { callback(isKept); });
  OnOperationEnded(key);
}

const PelToolsAsyncData* PelTools::FindAnswer(const char* operation, const std::string& key) const {
  for (const PelToolsAsyncData& answer : receivedAsyncValues)
    if (answer.key == key && answer.operation == operation) return &answer;
  return nullptr;
}

// Operations on one key never overlap, so all its answers belong to the one that runs, or came too late.
void PelTools::DropAnswers(const char* operation, const std::string& key) {
  std::erase_if(receivedAsyncValues, [&](const PelToolsAsyncData& answer) { return answer.key == key && answer.operation == operation; });
}

// ---- Other services ----

void PelTools::RequestDeviceId() {
  if (pelTools) pelTools->RequestDeviceId();
}

void PelTools::TrackSubscriptionInstall(const std::string& tracking_url) {
  if (pelTools) pelTools->TrackSubscriptionInstall(tracking_url);
}

void PelTools::TrackSubscriptionClick(const std::string& ad_bundle_id, const std::string& referrer) {
  if (pelTools) pelTools->TrackSubscriptionClick(ad_bundle_id, referrer);
}

void PelTools::SetProductionAppId(const std::string& app_id) {
  if (pelTools) pelTools->SetProductionAppId(app_id);
}

void PelTools::SetPlatformName(const std::string& platform_name) {
  if (pelTools) pelTools->SetPlatformName(platform_name);
}

void PelTools::SetDebugMode(bool enabled) {
  if (pelTools) pelTools->SetDebugMode(enabled);
}

// ---- Events of the plugin ----

void PelTools::OnReceiveNativeEvent(const std::string& key_value_pair) {
  if (key_value_pair.empty()) return;
  std::string error;
  Json event = Json::Parse(key_value_pair, &error);
  if (!error.empty()) return LogWarning("the native tools sent no event but '" + key_value_pair + "': " + error);
  if (!event["key"].IsNull()) TryInvokeEvent(event["key"].Text(), event["value"].Text());
}

void PelTools::TryInvokeEvent(const std::string& key, const std::string& value) {
  if (key == EVENT_ON_RECEIVED_DEVICE_APP_SET_ID) {
    if (onReceivedDeviceAppSetId) onReceivedDeviceAppSetId(value);
  } else if (key == EVENT_ON_RECEIVED_VALUE_ASYNC) {
    PelToolsAsyncData answer;
    FromJson(Json::Parse(value), answer);
    receivedAsyncValues.push_back(std::move(answer));
  } else {
    LogWarning("Event not registered. Received Key = " + key + ", Values = " + value + ".");
  }
}

REGISTER_COMPONENT(PelTools)
