#pragma once
#include <memory>
#include <string>
#include "engine/data/json.h"
#include "tests/unit/engine_net/local_server.h"

/// Plays the game's servers on this machine. A file says what each path answers, and which settings lead the game there;
/// "SERVER" stands for the address, and "@PATH" for a file beside it:
///
///     {"settings": {"config_url_1": "SERVER/"}, "answers": {"/games": {…}, "/token": "abc", "/icon.png": "@icon.png"}}
class PlayedServer {
 public:
  ~PlayedServer();

  /// Returns what went wrong, or "".
  std::string Start(const std::string& path);
  /// The settings, in a file of their own; "" before the start.
  const std::string& SettingsFile() const { return settingsFile; }
  /// The requests that begin so: "POST /token".
  int Count(const std::string& beginning) const;

 private:
  std::string Answer(const LocalServer::Request& request) const;

  std::string folder, settingsFile;
  Json answers;
  std::unique_ptr<LocalServer> server;
};
