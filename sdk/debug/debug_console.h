#pragma once
#include <functional>
#include "engine/ui/ui_field.h"
#include "sdk/analytics/sdk_debug.h"
#include "sdk/debug/console.h"

struct PackageVersion;

struct DebugConsoleCommand {
  using CommandCallback = std::function<void(const std::string& entered)>;   // gets the whole line, the word included
  std::string command, description;
  CommandCallback commandCallback;
};

/// The developers' console: seven taps into the screen's corner and the unlock text open it. Only a build whose setting "console_key"
/// holds the text's SHA-512 digest has one; in all others its object rests from the start, and whoever adds to it adds nothing.
class DebugConsole : public Component {
 public:
  static constexpr const char* KEY_SAVED_STATE = "debug_console_enabled";
  static constexpr int CLICK_THRESHOLD = 7;
  static constexpr float INPUT_ACTIVATION_LIMIT = 15;                        // seconds
  static inline Ref<DebugConsole> instance;

  static bool HasKey();
  /// One of the same name is replaced in its place.
  static void AddCommand(std::string name, std::string description, DebugConsoleCommand::CommandCallback callback, bool enable_on_locked_console = false);
  /// Null in a build without a console.
  static SceneObject* AddTab(const std::string& name, const Template& content);
  static void RemoveTab(const std::string& name);
  static void AddSDKVersion(const std::vector<PackageVersion>& package);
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
  void Run();                                                                // what stands in the field
  const std::vector<DebugConsoleCommand>& Commands() const { return command_list; }

  Ref<SceneObject> input;
  Ref<Tools::Console> console;
  Ref<UiField> input_field;
  Ref<UiText> txtGameInfo;
  Ref<UiRect> actionArea;

  BOOST_DESCRIBE_CLASS(DebugConsole, (Component), (Run, input, console, input_field, txtGameInfo, actionArea), (), ())

 private:
  void CountTaps();
  void TryShow();
  void TakeLog();
  void ListAllCommands();

  std::vector<DebugConsoleCommand> command_list, locked_command_list;
  std::vector<LogEntry> logged;                                              // in this frame
  int actions_couted = 0, listener = -1;
  bool input_active = false;
  float input_timeout = 0;
};
