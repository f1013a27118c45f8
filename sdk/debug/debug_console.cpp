#include "sdk/debug/debug_console.h"
#include <algorithm>
#include "engine/scene/clock.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/base/wall_clock.h"
#include "engine/data/crypto.h"
#include "engine/device/settings.h"
#include "engine/device/touch.h"
#include "engine/scene/authored.h"
#include "engine/scene/scene.h"
#include "sdk/save/saved_data.h"
#include "sdk/single_instance.h"
#include "sdk/util/log_text.h"

REGISTER_COMPONENT(DebugConsole)

namespace {

DebugConsoleCommand* FindCommand(std::vector<DebugConsoleCommand>& list, const std::string& word) {
  const auto found = std::ranges::find(list, word, &DebugConsoleCommand::command);
  return found == list.end() ? nullptr : &*found;
}

void Put(std::vector<DebugConsoleCommand>& list, const DebugConsoleCommand& command) {
  if (DebugConsoleCommand* same = FindCommand(list, command.command)) *same = command;
  else list.push_back(command);
}

}  // namespace

std::string DebugConsole::computeHash(std::string_view text) { return Crypto::ToHex(Crypto::Sha512(text)); }

bool DebugConsole::HasKey() {
  const std::string key = Settings::Text("console_key");
  return key.size() == 128 && key.find_first_not_of("0123456789abcdef") == std::string::npos;
}

void DebugConsole::AddCommand(std::string name, std::string description, DebugConsoleCommand::CommandCallback callback, bool enable_on_locked_console) {
  if (!instance) return;
  const DebugConsoleCommand command{std::move(name), std::move(description), std::move(callback)};
  Put(instance->command_list, command);
  if (enable_on_locked_console) Put(instance->locked_command_list, command);
}

void DebugConsole::UpdateLastAdInfo(const std::string& ad_network, const std::string& ad_type, bool reward_given) {
  if (!instance) return;
  instance->AddRow(Text("Last completed ad info:\nAd network: ", ad_network, "\nAd type: ", ad_type, "\nReward given: ", YesNo(reward_given)));
}

void DebugConsole::Created() {
  if (!KeepSingle(this, instance)) return;
  listener = AddLogListener([this, thread = std::this_thread::get_id()](const LogEntry& entry) {
    if (std::this_thread::get_id() == thread && console_active) AddRow(entry.message);
  });
}

void DebugConsole::Destroyed() {
  if (listener >= 0) RemoveLogListener(listener);
}

void DebugConsole::FirstFrame() {
  AddCommand("close", "Closes console", [this](const std::string& entered) { Close(entered); });
  AddCommand("help", "List of all commands", [this](const std::string&) { ListAllCommands(); });
  input_field->onEndEdit.Add([this](const std::string& text) { Enter(std::string(text)); });
  consoleContainer->SetActive(false);
  input->SetActive(false);
  if (!HasKey() || SavedData::GetInt(KEY_SAVED_STATE) <= 0) return;
  Show();
  ShowUnlockField();
}

void DebugConsole::FrameStep() {
  if (!HasKey()) return;
  CountTaps();
  if (console_active)
    txtGameInfo->SetText(Text("Game ID: ", Settings::Text("bundle_id"), ", v: ", Settings::Text("version"), "\nScene ID: ", SceneLoader::ActiveName(),
                              "   FPS: ", int(1 / std::max(Clock::UnscaledDeltaTime(), 0.001f))));
  if (!input_active && actions_couted >= CLICK_THRESHOLD) {
    actions_couted = 0;
    ShowUnlockField();
    input_active = true;
    input_timeout = INPUT_ACTIVATION_LIMIT;
  }
  if (input_active && !console_active && (input_timeout -= Clock::UnscaledDeltaTime()) <= 0) Close();
}

void DebugConsole::CountTaps() {
  const Touch* touch = Touches::Find(0);
  if (touch && touch->phase == TouchPhase::Began) actions_couted = actionArea->ContainsScreenPoint(touch->position) ? actions_couted + 1 : 0;
}

void DebugConsole::Show() {
  if (console_active) return;
  consoleContainer->SetActive(true);
  console_active = true;
  SavedData::SetInt(KEY_SAVED_STATE, 1);
}

void DebugConsole::Close(const std::string&) {
  actions_couted = 0;
  console_active = input_active = false;
  consoleContainer->SetActive(false);
  input->SetActive(false);
  SavedData::SetInt(KEY_SAVED_STATE, 0);
}

void DebugConsole::ShowUnlockField() {
  if (!input_active) input->SetActive(true);
}

void DebugConsole::Enter(const std::string& text) {
  input_field->SetValueSilently("");
  const std::string word = text.substr(0, text.find(' '));
  if (!console_active && HasKey() && computeHash(text) == Settings::Text("console_key")) return Show();
  const DebugConsoleCommand* command = FindCommand(console_active ? command_list : locked_command_list, word);
  if (command) return DebugConsoleCommand(*command).commandCallback(text);   // it may replace itself
  if (!console_active) return Close();
  if (!word.empty()) AddRow("Command '" + word + "' not found, use 'help' to get all commands");
}

void DebugConsole::ListAllCommands() {
  std::string text = "List of all available commands:";
  for (const DebugConsoleCommand& command : command_list) text += "\n'" + command.command + "' - " + command.description;
  AddRow(std::move(text));
}

void DebugConsole::AddRow(std::string text) {
  rows.push_front(std::move(text));
  if (rows.size() > ROW_LIMIT) rows.pop_back();
  std::string all;
  for (const std::string& row : rows) all += row + "\n";
  logs->SetText(std::move(all));
}
