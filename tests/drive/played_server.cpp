/*
 * Serves prepared answers over a local server and writes the settings that lead the game to it.
 * Start reads the file once and keeps the answers, Answer looks each request up by its path, and
 * Count searches the requests received.
 */
#include "tests/drive/played_server.h"
#include <unistd.h>
#include <algorithm>
#include <filesystem>
#include "engine/base/text.h"
#include "engine/data/files.h"

PlayedServer::~PlayedServer() {
  if (!settingsFile.empty()) std::filesystem::remove(settingsFile);
}

std::string PlayedServer::Start(const std::string& path) {
  if (server) return "there is one already";
  std::optional<std::string> text = Files::Read(path);
  std::string error;
  Json play = Json::Parse(text.value_or(""), &error);
  if (!play["answers"].IsObject()) return error.empty() ? "it has no \"answers\"" : error;
  folder = std::filesystem::absolute(path).parent_path();
  // Set before the server exists, since its requests are answered from here.
  answers = play["answers"];
  server = std::make_unique<LocalServer>([this](const LocalServer::Request& request) { return Answer(request); });
  char name[] = "/tmp/bimblies-settings-XXXXXX";
  const int file = mkstemp(name);
  if (file < 0) return "no room for its settings";
  close(file);
  settingsFile = name;
  // The address is known only once the server stands, so it is filled in now.
  return Files::Write(settingsFile, Replace(play["settings"].ToText(), "SERVER", server->Url(""))) ? "" : "no room for its settings";
}

std::string PlayedServer::Answer(const LocalServer::Request& request) const {
  // "GET /games?page=2 HTTP/1.1" gives the path "/games"; what follows the question mark doesn't
  // matter.
  const std::string target = Split(request.line, ' ').at(1), path = target.substr(0, target.find('?'));
  if (!answers.Has(path)) return LocalServer::Answer("", "404 Not Found");
  const Json& answer = answers[path];
  if (!answer.IsText()) return LocalServer::Answer(Replace(answer.ToText(), "SERVER", server->Url("")));
  const std::string& text = answer.TextHere();
  // A missing "@" file answers with an empty body, not with 404.
  return LocalServer::Answer(text.starts_with('@') ? Files::Read(folder + "/" + text.substr(1)).value_or("") : text);
}

int PlayedServer::Count(const std::string& beginning) const {
  return server ? int(std::ranges::count_if(server->Requests(), [&](const auto& request) { return request.line.starts_with(beginning); })) : 0;
}
