/*
 * Gives each console command a button when the tab shows. The count of buttons made outlives the
 * hiding, so a later showing adds only the commands that came since.
 */
#include "sdk/debug/content_commands.h"
#include "engine/scene/authored.h"
#include "sdk/debug/debug_console.h"

REGISTER_COMPONENT(ContentCommands)

void ContentCommands::Enabled() {
  for (const auto& commands = DebugConsole::instance->Commands(); made < commands.size(); ++made) {
    const DebugConsoleCommand& command = commands[made];
    UiButton* button = row.Instantiate<UiButton>(rows.Get());
    // The count hasn't risen yet, so the next showing tries this command again.
    if (!button) return;
    button->Object()->FindChild("Word")->Find<UiText>()->SetText(command.command);
    button->Object()->FindChild("About")->Find<UiText>()->SetText(command.description);
    // Holds the word itself, not a reference into the list, whose items move when it grows.
    button->onClick.Add(this, [word = command.command] { DebugConsole::instance->input_field->SetValue(word); });
  }
}
