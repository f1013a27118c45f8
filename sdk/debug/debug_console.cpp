/*
 * Opens, closes and feeds the debug console, and runs its commands. Enough taps in a row on one
 * area bring up an input field for a limited time; a text whose SHA-512 hash equals the stored key
 * opens the console, and the next start opens it again if it wasn't closed. Entered words are
 * looked up in the full list of commands while it is open, and in a shorter list before. Log lines
 * are collected as they come and become rows once a frame.
 */
#include "sdk/debug/debug_console.h"
#include <algorithm>
#include <thread>
#include "engine/base/find.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/base/wall_clock.h"
#include "engine/data/crypto.h"
#include "engine/device/device.h"
#include "engine/device/settings.h"
#include "engine/device/touch.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "engine/scene/scene.h"
#include "sdk/debug/content_ads.h"
#include "sdk/debug/content_text.h"
#include "sdk/debug/package_versions.h"
#include "sdk/save/saved_data.h"
#include "sdk/util/log_text.h"
#include "sdk/util/single_instance.h"

REGISTER_COMPONENT(DebugConsole)

namespace {

// None if the word isn't there. The result points into the list, so it holds only until the list
// changes.
DebugConsoleCommand* FindCommand(std::vector<DebugConsoleCommand>& list, const std::string& word) {
  return FindBy(list, &DebugConsoleCommand::command, word);
}

// A command with a known word takes the old one's place, so each word stands in a list once and
// keeps its position.
void Put(std::vector<DebugConsoleCommand>& list, const DebugConsoleCommand& command) {
  if (DebugConsoleCommand* same = FindCommand(list, command.command)) *same = command;
  else list.push_back(command);
}

}  // namespace

std::string DebugConsole::computeHash(std::string_view text) { return Crypto::ToHex(Crypto::Sha512(text)); }

// SHA-512 gives 64 bytes, which are 128 hex digits. Capitals are turned down, since Enter compares
// the two texts exactly. A setting of another length or with other characters counts as no key.
bool DebugConsole::HasKey() {
  const std::string key = Settings::Text("console_key");
  return key.size() == 128 && key.find_first_not_of("0123456789abcdef") == std::string::npos;
}

void DebugConsole::AddCommand(std::string name, std::string description, DebugConsoleCommand::CommandCallback callback, bool enable_on_locked_console) {
  // A command that comes before the console exists is dropped, not kept for later.
  if (!instance) return;
  const DebugConsoleCommand command{std::move(name), std::move(description), std::move(callback)};
  Put(instance->command_list, command);
  if (enable_on_locked_console) Put(instance->locked_command_list, command);
}

SceneObject* DebugConsole::AddTab(const std::string& name, const Template& content) {
  // Callers must expect null: without a key the console switches itself off and gets no tabs.
  return instance && HasKey() ? instance->console->AddTab(name, content) : nullptr;
}

void DebugConsole::RemoveTab(const std::string& name) {
  if (instance) instance->console->RemoveTab(name);
}

void DebugConsole::AddSDKVersion(const std::vector<PackageVersion>& package) {
  std::string text;
  for (const PackageVersion& version : package) text += version.ToString() + "\n";
  instance->console->LogVersion(std::move(text));
}

void DebugConsole::UpdateLastAdInfo(const std::string& ad_network, const std::string& ad_type, bool reward_given) {
  if (!instance || !instance->console->content_ads) return;
  instance->console->content_ads->UpdateLastAdInfo(
      Text("Last completed ad info:\nAd network: ", ad_network, "\nAd type: ", ad_type, "\nReward given: ", YesNo(reward_given), "\n"));
}

// ---- Start ----

void DebugConsole::Created() {
  // A second console stops here, so it adds neither tabs nor listeners.
  if (!KeepSingle(this, instance)) return;
  SDKDebug::console_active = false;
  // Leaves before anything is connected, so without a key no log lines pile up.
  if (!HasKey()) return Object()->SetActive(false);
  console->AddDefaultTabs();
  SDKDebug::onTab.Add(this, [](const std::string& name, const Template& content) { AddTab(name, content); });
  SDKDebug::onAdCompleted.Add(this, UpdateLastAdInfo);
  PackageVersions::Init();
  // Rows can't be made just anywhere in a frame, nor on other threads.
  listener = AddLogListener([this, thread = std::this_thread::get_id()](const LogEntry& entry) {
    // Lines from other threads are left out, which also lets the list do without a lock. The
    // others wait here until TakeLog runs in FrameStep.
    if (std::this_thread::get_id() == thread && console->logsActive) logged.push_back(entry);
  });
}

void DebugConsole::Destroyed() {
  // The listener holds this console, so it must not outlive it. Below 0 there is none to remove,
  // as when Created left early.
  if (listener >= 0) RemoveLogListener(listener);
}

void DebugConsole::FirstFrame() {
  AddCommand("close", "Closes console", [this](const std::string& entered) { Close(entered); });
  AddCommand("help", "List of all commands", [this](const std::string&) { ListAllCommands(); });
  // Enter clears the field before it reads the text, so it gets a copy that can't change with the
  // field.
  input_field->onEndEdit.Add(this, [this](const std::string& text) { Enter(std::string(text)); });
  // Show stores 1 and Close stores 0, so a console left open comes back at the next start.
  if (SavedData::GetInt(KEY_SAVED_STATE) <= 0) return;
  Show();
  // Commands are typed into the same field, and Show doesn't turn it on.
  ShowUnlockField();
}

// ---- Each frame ----

void DebugConsole::FrameStep() {
  CountTaps();
  // Runs while the console is closed too, so that earlier lines are there when it opens.
  TakeLog();
  if (SDKDebug::console_active) {
    // The lower bound keeps a frame time of 0 from dividing by zero and caps the rate at 1000. A
    // frame of 0.016 s gives 62.
    std::string rate = Text(int(1 / std::max(Clock::UnscaledDeltaTime(), 0.001f)));
    // Pads to three characters, so 60 gets one space; a longer rate isn't cut, since the size
    // never goes below its own.
    rate.resize(std::max<size_t>(rate.size(), 3), ' ');
    txtGameInfo->SetText(Text("Game ID: ", Device::BundleId(), ", v: ", Device::Version(), "\nScene ID: ", SceneLoader::ActiveName(),
                              "\nCurrent time: ", ClockText(DateTime::Now()), "   FPS: ", rate));
  }
  TryShow();
  // The time runs only while the field is up and the console is closed. Opening the console stops
  // it; otherwise Close takes the field away when it is used up.
  if (input_active && !SDKDebug::console_active && (input_timeout -= Clock::UnscaledDeltaTime()) <= 0) Close();
}

void DebugConsole::CountTaps() {
  const Touch* touch = Touches::Find(0);
  // Only the frame in which the finger comes down counts, so holding it is one tap. A tap
  // elsewhere sets the count back to 0.
  if (touch && touch->phase == TouchPhase::Began) actions_couted = actionArea->ContainsScreenPoint(touch->position) ? actions_couted + 1 : 0;
}

void DebugConsole::TryShow() {
  if (input_active || actions_couted < CLICK_THRESHOLD) return;
  actions_couted = 0;
  // Has to come before input_active is set, because it does nothing once that is true.
  ShowUnlockField();
  input_active = true;
  input_timeout = INPUT_ACTIVATION_LIMIT;
}

void DebugConsole::TakeLog() {
  // The lines are taken out before they are handled: a line logged meanwhile goes into the emptied
  // list, not the one being walked, and waits for the next frame.
  for (const LogEntry& entry : std::exchange(logged, {})) console->HandleLog(entry.message, entry.stackTrace, entry.type);
}

// ---- Open and shut ----

void DebugConsole::Show() {
  if (SDKDebug::console_active) return;
  console->Object()->SetActive(true);
  SDKDebug::console_active = true;
  SavedData::SetInt(KEY_SAVED_STATE, 1);
}

void DebugConsole::Close(const std::string&) {
  // Taps are counted while the field is up as well, and must not help to open it again.
  actions_couted = 0;
  SDKDebug::console_active = input_active = false;
  console->Object()->SetActive(false);
  input_field->SetValueSilently("");             // it hands on what it holds when it goes
  input->SetActive(false);
  SavedData::SetInt(KEY_SAVED_STATE, 0);
}

void DebugConsole::ShowUnlockField() {
  if (!input_active) input->SetActive(true);
}

// ---- Commands ----

/// The finger that comes down on "Run" may have ended it already.
void DebugConsole::Run() { input_field->EndEditing(); }

void DebugConsole::Enter(const std::string& text) {
  input_field->SetValueSilently("");
  // Without a space, find gives npos and substr takes the whole text: "help" stays, "give 50"
  // becomes "give". The command itself gets the full text, so it can read what follows the word.
  const std::string word = text.substr(0, text.find(' '));
  if (SDKDebug::console_active) {
    if (word.empty()) return;
    if (const DebugConsoleCommand* command = FindCommand(command_list, word)) DebugConsoleCommand(*command).commandCallback(text);   // it may replace itself
    else console->content_logs->AddLog("Command '" + word + "' not found, use 'help' to get all commands");
    return;
  }
  // The whole text is hashed, not only its first word, so spaces count. What is neither the key
  // nor a command of the shorter list closes the field, and the taps are needed again.
  if (computeHash(text) == Settings::Text("console_key")) return Show();
  if (const DebugConsoleCommand* command = FindCommand(locked_command_list, word)) DebugConsoleCommand(*command).commandCallback(text);
  else Close();
}

void DebugConsole::ListAllCommands() {
  std::string text = "List of all available commands:";
  for (const DebugConsoleCommand& command : command_list) text += "\n'" + command.command + "' - " + command.description;
  // Goes in as one text, so the whole list takes up only one of the rows that the log tab keeps.
  console->content_logs->AddLog(std::move(text));
}
