#pragma once
#include <deque>
#include <functional>
#include <thread>
#include "engine/ui/ui_field.h"

struct DebugConsoleCommand {
  using CommandCallback = std::function<void(const std::string& entered)>;   // gets the whole line, the word included
  std::string command, description;
  CommandCallback commandCallback;
};

/// The developers' window: seven taps into its corner and the unlock text open it. Only a build whose setting
/// "console_key" holds the text's SHA-512 digest has one; in all others nothing of it ever shows.
class DebugConsole : public Component {
 public:
  static constexpr const char* KEY_SAVED_STATE = "debug_console_enabled";
  static constexpr int CLICK_THRESHOLD = 7;
  static constexpr float INPUT_ACTIVATION_LIMIT = 15;                        // seconds
  static constexpr size_t ROW_LIMIT = 50;
  static inline Ref<DebugConsole> instance;

  /// One of the same name is replaced in its place.
  static void AddCommand(std::string name, std::string description, DebugConsoleCommand::CommandCallback callback, bool enable_on_locked_console = false);
  static void UpdateLastAdInfo(const std::string& ad_network, const std::string& ad_type, bool reward_given);
  static std::string computeHash(std::string_view text);

  void Created() override;
  void FirstFrame() override;
  void FrameStep() override;
  void Destroyed() override;

  void Show();
  void Close(const std::string& command = {});
  void ShowUnlockField();
  void Enter(const std::string& text);
  void AddRow(std::string text);

  Ref<SceneObject> input, consoleContainer;
  Ref<UiField> input_field;
  Ref<UiText> txtGameInfo, logs;
  Ref<UiRect> actionArea;
  bool console_active = false;

  BOOST_DESCRIBE_CLASS(DebugConsole, (Component), (input, consoleContainer, input_field, txtGameInfo, logs, actionArea), (), ())

 private:
  static bool HasKey();
  void CountTaps();
  void ListAllCommands();

  std::vector<DebugConsoleCommand> command_list, locked_command_list;
  std::deque<std::string> rows;                                              // newest first
  int actions_couted = 0, listener = -1;
  bool input_active = false;
  float input_timeout = 0;
};
