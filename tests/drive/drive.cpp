/*
 * Runs a script against the game in two processes made from the same executable. The parent reads
 * the lines, gathers what describes a start, and sends the rest down a pipe one at a time,
 * blocking for each answer, so that both sides stay in step. What was gathered travels to the
 * child as pairs of name and value on its command line. When the child goes away unasked, its
 * signal or exit status becomes the failure of the command that was waiting.
 */
#include <fcntl.h>
#include <signal.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <map>
#include <set>
#include <thread>
#include "engine/base/text.h"
#include "engine/data/files.h"
#include "tests/drive/belongings.h"
#include "tests/drive/played_server.h"
#include "tests/drive/player.h"

/// drive SCRIPT: plays the game from a script of one command a line; "-" reads standard input. The game is a child
/// process, this program again with --game, so that a script can kill it, and see it crash. Commands go down one pipe;
/// the answer comes up another as lines: "+" and text for standard output, "-" and what went wrong, "." at the end.

namespace {

constexpr int COMMANDS = 3, ANSWERS = 4;       // file numbers in the game's process

/// How the game is to start. The result is what is wrong with the value, or "".
std::string Set(Player::Start& start, const std::string& name, const std::string& value) {
  Words words(value);
  // The comma operator fixes the order of reading: width first, then height.
  if (name == "size") start.width = int(words.Number()), start.height = int(words.Number());
  else if (name == "fps") start.frameRate = words.Number(), start.hitch = words.Number(0);
  else if (name == "seed") start.seed = uint64_t(words.Number());
  else if (name == "window") start.window = true;
  else if (name == "clock") start.clock = words.Rest();
  else if (name == "set") start.saved.push_back(words.Rest());
  else if (name == "scene") start.scene = words.Rest();
  else if (name == "link") start.link = words.Rest();
  else if (name == "settings") start.settings = words.Rest();
  return words.Slip();
}

// ---- The game's side ----

int PlayGame(int count, char** arguments) {
  signal(SIGPIPE, SIG_IGN);
  FILE* commands = fdopen(COMMANDS, "r");
  FILE* answers = fdopen(ANSWERS, "w");
  // Every line of a longer text gets its own mark, so a printed line that is only "." goes out as
  // "+." and can't be taken for the end of the answer.
  auto say = [&](char mark, const std::string& text) {
    for (const std::string& line : Split(text, '\n')) fprintf(answers, "%c%s\n", mark, line.c_str());
  };

  Player::Start start;
  start.dataFolder = arguments[2];
  start.contentFolder = arguments[3];
  // Arguments 4 and 5 are the first pair, 6 and 7 the second; a last name without a value is
  // passed over. `set` may come many times, for each adds to `saved`.
  for (int i = 4; i + 1 < count; i += 2) Set(start, arguments[i], arguments[i + 1]);
  Player player;
  if (!player.Begin(start)) return 1;          // the log says why
  // This answers `start`. If Begin fails, the pipe closes without it and the script hears "the
  // game ended by itself: exit status 1".
  fprintf(answers, ".\n");
  fflush(answers);

  char* line = nullptr;
  size_t room = 0;
  for (ssize_t length; (length = getline(&line, &room, commands)) > 0;) {
    std::string command(Trim({line, size_t(length)}));
    // Never returns and so never answers, which is why the script's side doesn't wait after
    // sending it.
    if (command == "run on") player.RunOn();
    if (command == "quit") break;
    std::string failure = player.Run(command, [&](const std::string& text) { say('+', text); });
    if (!failure.empty()) say('-', failure);
    fprintf(answers, ".\n");
    // A stream on a pipe is buffered in full; without this the script's side would wait for an
    // answer that is still lying here.
    fflush(answers);
  }
  free(line);
  player.End();
  return 0;
}

// ---- The script's side ----

class Script {
 public:
  Script(std::string program, std::string content) : program(std::move(program)), content(std::move(content)) {
    // Only a default: an `fps` line before the start overwrites the same key.
    if (const char* pace = std::getenv("FPS")) settings["fps"] = pace;
  }
  ~Script() {
    // The game goes first, so that it can't write into the folders while they are removed. A
    // folder named by `data` isn't among them and stays.
    Kill();
    for (const std::string& folder : ownFolders) std::filesystem::remove_all(folder);
  }

  bool Run(std::istream& lines) {
    int number = 0;
    for (std::string line; std::getline(lines, line);) {
      ++number;
      std::string command(Trim(line));
      if (command.empty() || command.front() == '#') continue;
      std::string failure = Do(command);
      if (failure.empty()) continue;
      // A failed line doesn't stop the script; it only decides the result in the end.
      good = false;
      std::cerr << "line " << number << ": " << command << ": " << failure << std::endl;
    }
    if (child) Do("quit");
    return good;
  }

 private:
  std::string Do(const std::string& line) {
    Words words(line);
    std::string command = words.Next();
    static const std::set<std::string> BEFORE = {"data", "window", "set", "own", "furnish", "settings", "server"}, EITHER = {"size", "fps", "seed", "clock", "link"};
    // The names in EITHER are settings until the game runs and commands from then on: `fps 30`
    // goes into `settings` before the start, and down the pipe to the player after it.
    const bool before = BEFORE.contains(command) || (EITHER.contains(command) && !child);
    if (before && child) return "say this before start";
    if (command == "data") return dataFolder = words.Rest(), "";
    if (command == "set") return saved.push_back(words.Rest()), "";
    if (command == "own") return Own(words, saved);
    if (command == "furnish") return Furnish(words.Rest(), saved);
    if (command == "server") return server.Start(FileOf(words.Rest()));
    if (command == "asked") return Asked(words);
    if (before) {
      Player::Start tried;
      // Set is tried on a throwaway Start to hear about a malformed value at this line, because
      // the game ignores what Set returns.
      return Set(tried, command, settings[command] = command == "settings" ? FileOf(words.Rest()) : words.Rest());
    }
    if (command == "start") return Start(words.Rest());
    if (!child) return "the game isn't running";
    if (command == "kill") {
      if (!words.AtEnd()) {
        // `kill 2` lets the game play on for two seconds and strikes in the middle of whatever it
        // does; a bare `kill` strikes while it waits for a command.
        Send("run on");
        std::this_thread::sleep_for(std::chrono::duration<double>(words.Number()));
      }
      return Kill(), words.Slip();
    }
    Send(line);
    return command == "quit" ? End() : Answer();
  }

  std::string Asked(Words& words) const {
    // `asked 2 POST /token` wants exactly two such requests; a third is a failure too.
    const int expected = int(words.Number()), count = server.Count(words.Rest());
    return count == expected ? words.Slip() : Text("it was ", count, " times");
  }

  std::string Start(const std::string& scene) {
    if (child) return "the game is running already";
    if (!scene.empty() && !Files::Exists(Files::ContentPath("scenes/" + scene + ".json"))) return "there is no scene '" + scene + "'";
    if (!server.SettingsFile().empty()) settings["settings"] = server.SettingsFile();
    if (dataFolder.empty()) {
      char pattern[] = "/tmp/bimblies-XXXXXX";
      // The folder is kept for later starts, so a game started again after `kill` finds what the
      // last one saved.
      dataFolder = ownFolders.emplace_back(mkdtemp(pattern));
    }
    std::vector<std::string> arguments = {program, "--game", dataFolder, content};
    for (const auto& [name, value] : settings) arguments.insert(arguments.end(), {name, value});
    // Emptied by the exchange: these values go into the next start only, and don't overwrite what
    // the game has made of them by the one after.
    for (const std::string& value : std::exchange(saved, {})) arguments.insert(arguments.end(), {"set", value});
    if (!scene.empty()) arguments.insert(arguments.end(), {"scene", scene});

    int down[2], up[2];
    // Closing on exec keeps the child from holding the writing end of its own command pipe, which
    // would hide the end of the commands from it.
    if (pipe2(down, O_CLOEXEC) != 0 || pipe2(up, O_CLOEXEC) != 0) return "no more pipes";
    child = fork();
    if (child == 0) {
      prctl(PR_SET_PDEATHSIG, SIGKILL);        // a game that hangs doesn't outlive its script
      // First out of the way of the numbers that they will get.
      int in = fcntl(down[0], F_DUPFD, 10), out = fcntl(up[1], F_DUPFD, 10);
      // dup2 clears close-on-exec, so 3 and 4 survive execv. Had down[0] been 3 already, a direct
      // dup2 onto 3 would have done nothing and left the flag set; from 10 upwards the numbers
      // can't coincide.
      dup2(in, COMMANDS);
      dup2(out, ANSWERS);
      close(in);
      close(out);
      std::vector<char*> pointers;
      // By reference, since execv needs pointers into strings that still exist.
      for (std::string& argument : arguments) pointers.push_back(argument.data());
      pointers.push_back(nullptr);
      execv("/proc/self/exe", pointers.data());
      // Reached only when execv fails. Unlike exit, it doesn't flush the streams copied from the
      // parent.
      _exit(127);
    }
    close(down[0]);
    // While this process held the game's writing end too, reading would never come to an end after
    // a crash.
    close(up[1]);
    toGame = fdopen(down[1], "w");
    fromGame = fdopen(up[0], "r");
    return Answer();
  }

  /// As seen from here, else from the program: there the tests run, and their scripts play anywhere.
  std::string FileOf(const std::string& name) const {
    const std::filesystem::path there = std::filesystem::path(program).parent_path() / name;
    return !Files::Exists(name) && std::filesystem::is_regular_file(there) ? there.string() : name;
  }

  void Send(const std::string& line) {
    fprintf(toGame, "%s\n", line.c_str());
    fflush(toGame);
  }

  std::string Answer() {
    std::string failure;
    char* line = nullptr;
    size_t room = 0;
    bool whole = false;
    while (!whole) {
      ssize_t length = getline(&line, &room, fromGame);
      if (length <= 0) break;
      std::string_view text(line, size_t(length) - 1);
      if (text == ".") whole = true;
      else if (text.front() == '+') std::cout << text.substr(1) << std::endl;
      else failure += Text(failure.empty() ? "" : "; ", text.substr(1));
    }
    free(line);
    // Without the closing "." the game has gone, so its end is the better explanation.
    return whole ? failure : "the game ended by itself: " + End();
  }

  /// Waits for the process; says how it ended when that wasn't well.
  std::string End() {
    int status = 0;
    waitpid(child, &status, 0);
    child = 0;
    fclose(toGame);
    fclose(fromGame);
    // The exit status means something only if no signal ended the process.
    if (WIFSIGNALED(status)) return strsignal(WTERMSIG(status));
    return WEXITSTATUS(status) ? Text("exit status ", WEXITSTATUS(status)) : "";
  }

  void Kill() {
    if (!child) return;
    kill(child, SIGKILL);
    End();
  }

  std::string program, content, dataFolder;
  std::vector<std::string> ownFolders;
  PlayedServer server;
  std::map<std::string, std::string> settings;
  std::vector<std::string> saved;
  // 0 while no game runs; the two streams are open only while it isn't 0.
  pid_t child = 0;
  FILE* toGame = nullptr;
  FILE* fromGame = nullptr;
  bool good = true;
};

}  // namespace

int main(int count, char** arguments) {
  if (count > 3 && !std::strcmp(arguments[1], "--game")) return PlayGame(count, arguments);
  if (count != 2) {
    std::cerr << "usage: drive SCRIPT (- for standard input)" << std::endl;
    return 2;
  }
  // Writing to a crashed game then merely fails, and Answer can tell how it ended.
  signal(SIGPIPE, SIG_IGN);
  std::string program = std::filesystem::read_symlink("/proc/self/exe"), content = std::filesystem::path(program).parent_path() / "content";
  Files::SetContentFolder(content);
  Script script(program, content);
  if (!std::strcmp(arguments[1], "-")) return script.Run(std::cin) ? 0 : 1;
  std::ifstream file(arguments[1]);
  if (!file) {
    std::cerr << "there is no script " << arguments[1] << std::endl;
    return 2;
  }
  return script.Run(file) ? 0 : 1;
}
