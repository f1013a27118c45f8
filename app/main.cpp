#include <SDL_main.h>                // phones call `main` by another name
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <random>
#include "app/register.h"
#include "app/tables.h"
#include "engine/app/app.h"
#include "engine/app/only_game.h"
#include "engine/base/random.h"
#include "engine/data/files.h"
#include "engine/device/device.h"
#include "engine/device/settings.h"
#include "engine/scene/content_check.h"
#include "engine/scene/scene.h"

/// bimblies [--content DIR, else the folder beside the program] [--data DIR] [--settings FILE] [LINK]
/// bimblies --check-content DIR   builds every scene and template in DIR without running them, and names what is wrong
static int Play(int count, char** arguments) {
  Files::SetContentFolder(Device::ProgramFolder() + "content");
  if (Device::IsMobile()) Files::SetPlayerFolder(Device::WritableFolder());      // there is no home folder
  std::string settings;
  bool check = false;
  for (int i = 1; i < count; ++i) {
    auto value = [&] { return i + 1 < count ? arguments[++i] : ""; };
    if (!std::strcmp(arguments[i], "--content")) Files::SetContentFolder(value());
    else if (!std::strcmp(arguments[i], "--data")) Files::SetPlayerFolder(value());
    else if (!std::strcmp(arguments[i], "--settings")) settings = value();
    else if (!std::strcmp(arguments[i], "--check-content")) {
      check = true;
      Files::SetContentFolder(value());
    }
  }
  Device::ReadArguments(count, arguments);
  if (!Settings::Load(settings)) return 1;
  RegisterEverything();
  if (check) return CheckContent(ReadTables) ? 0 : 1;

  std::string playerFolder = std::filesystem::path(Files::PreferencesPath()).parent_path();
  if (!OnlyGame::Enter(playerFolder, Device::LaunchLink())) return 0;
  Random::Seed(std::random_device()());
  if (!App::Open({})) return 1;
  SceneLoader::Load("PelmoraIntro");
  App::Run();
  App::Close();
  return 0;
}

int main(int count, char** arguments) {
  const int result = Play(count, arguments);
  if (Device::IsMobile()) std::_Exit(result);    // a phone may keep the process, and begin the next game with what this one left in memory
  return result;
}
