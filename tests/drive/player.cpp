/*
 * Turns the commands of a script into frames of the game. Begin comes first and prepares folders,
 * log, settings, clock and random numbers before it opens the app and loads a scene. Run then
 * passes each line to Do, which feeds input, looks at the scene or lets time pass, mostly through
 * Frame. Two counters run side by side: `played` holds what the frames lasted, `due` what the
 * script asked for, and Wait brings them together again.
 */
#include "tests/drive/player.h"
#include <mutex>
#include <thread>
#include "app/register.h"
#include "bake/sounds/sound_file.h"
#include "engine/app/app.h"
#include "engine/audio/mixer.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "engine/base/wall_clock.h"
#include "engine/data/files.h"
#include "engine/data/picture_file.h"
#include "engine/data/task_queue.h"
#include "engine/device/device.h"
#include "engine/device/keyboard.h"
#include "engine/device/settings.h"
#include "engine/net/http.h"
#include "engine/render/camera.h"
#include "engine/render/renderer.h"
#include "engine/scene/scene.h"
#include "tests/drive/rest.h"
#include "tests/drive/riders.h"
#include "tests/drive/saved.h"
#include "tests/drive/targets.h"

namespace {

constexpr double HITCH_EVERY = 1.7;        // seconds; no multiple of what things last
constexpr double SETTLING = 5, LOOK_EVERY = 0.25;      // seconds
constexpr double START_TIME_OUT = 30;      // game seconds until the first scenes must have come up

std::mutex logLock;                        // workers log too
std::vector<std::string> errors, logLines;

// Taken by reference, so that the copying happens under the lock; the caller can then walk through
// its copy while workers go on logging.
std::vector<std::string> Copy(const std::vector<std::string>& lines) {
  std::lock_guard lock(logLock);
  return lines;
}

}  // namespace

bool Player::Begin(const Start& start) {
  Files::SetPlayerFolder(start.dataFolder);
  Files::SetContentFolder(start.contentFolder);
  // Listening begins before the settings are loaded, so `expect noerrors` knows of faults from the
  // start as well.
  AddLogListener([](const LogEntry& entry) {
    std::lock_guard lock(logLock);
    logLines.push_back(entry.message);
    if (IsFault(entry.type)) errors.push_back(entry.message);
  });
  SetLogPrinting(LogPrinting::Faults);
  if (!Settings::Load(start.settings)) return false;
  std::optional<DateTime> clock = DateTime::ParseWritten(start.clock, DateOrder::YearMonthDay);
  if (!clock) return LogError("'" + start.clock + "' is no date such as 2026-12-24T10:00:00"), false;
  WallClock::Set(*clock);
  ::Random::Seed(start.seed);
  // Same seed, same touches: whatever Random and Restless do by chance comes from here.
  dice.seed(uint32_t(start.seed));
  if (std::string failure = SetPace(start.frameRate, start.hitch); !failure.empty()) return LogError(failure), false;
  Device::SetLaunchLink(start.link);
  // No browser is opened; the address goes into the log, where `expect log` can look for it.
  Device::SetBrowser([](const std::string& address) { return LogInfo("the browser opens " + address), true; });
  RegisterEverything();
  if (!App::Open({.width = start.width, .height = start.height, .offscreen = !start.window})) return false;
  // After the app is open, but before the first scene loads and may read them.
  if (!start.saved.empty()) PutSavedValues(start.saved);

  SceneLoader::Load("PelmoraIntro");
  Frame();
  if (start.scene.empty()) return true;
  // The game first gets through its own intro, for at most START_TIME_OUT, and only then is
  // another scene loaded over it.
  for (double waited = 0; SceneLoader::ActiveName() != "IntroScene" && waited < START_TIME_OUT;) waited += Frame();
  if (start.scene != "IntroScene") SceneLoader::Load(start.scene);
  Frame();
  // Coming up isn't time that the script asked for, so its count starts level.
  due = played;
  return true;
}

double Player::Frame() {
  double seconds = frameTime;
  // With a hitch of 0.5 at 60 frames a second, about 102 frames of 1/60 s pass and then a single
  // one lasts half a second.
  if (hitch > 0 && (untilHitch -= frameTime) <= 0) {
    seconds = hitch;
    untilHitch = HITCH_EVERY;
  }
  if (Http::OpenRequests() > 0) std::this_thread::sleep_for(std::chrono::duration<double>(seconds));   // answers need real time
  // Work in the background is finished before the frame, so its results arrive in the same frame
  // however fast the machine is.
  TaskQueue::Wait();
  if (costs) costs->Frame(seconds);
  else App::Frame(seconds, false);
  played += seconds;
  // A frame counts as 1/60 s for the script even when it lasted longer; Wait takes the difference
  // off again.
  due += SHORT_STEP;
  if (onFrame) onFrame(seconds);
  if (ways) ways->Note(played);
  return seconds;
}

std::string Player::SetPace(double frameRate, double hitchSeconds) {
  if (frameRate <= 0) return "say how many frames a second";
  frameTime = 1 / frameRate;
  hitch = hitchSeconds;
  // Starts the count anew, so the first hitch comes a full interval after the change of pace.
  untilHitch = HITCH_EVERY;
  return "";
}

void Player::RunOn() {
  while (true) App::Frame(frameTime, false);
}

void Player::ForgetLog() {
  std::lock_guard lock(logLock);
  logLines = {};
}

void Player::End() { App::Close(); }

/// What frames lasted longer than the script meant is made up for here, so that it does the same at the same time at any rate.
void Player::Wait(double seconds) {
  // Fixed before the loop, because each Frame moves `due` as well. At 10 frames a second a single
  // frame leaves `played` at 0.1 and `due` at 0.0167; a wait of 1 then aims at 1.0167 and takes
  // nine frames, not ten. Half a frame of tolerance rounds to the nearest frame.
  const double end = due + seconds;
  while (played < end - frameTime / 2) Frame();
  // The time aimed at, not the time reached, so that rounding doesn't add up over many waits.
  due = end;
}

std::string Player::Run(const std::string& line, const Print& print) {
  Words words(line);
  const std::string failure = Do(words, print);
  // A failure of the command itself goes before anything wrong with its words.
  return failure.empty() ? words.Slip() : failure;
}

std::string Player::Do(Words& words, const Print& print) {
  const std::string command = words.Next();
  if (command == "wait") return Wait(words.Number(1)), "";
  if (command == "fps") {
    // Read in a statement of its own, because the arguments of a call may be evaluated in any
    // order. Without a second number the hitches stop.
    const double rate = words.Number();
    return SetPace(rate, words.Number(0));
  }
  if (command == "until") return WaitFor(words);
  if (command == "expect") return Check(words);
  if (command == "print") return PrintOut(words, print);
  if (command == "tap") return Tap(words);
  if (command == "drag") return Drag(words);
  // Matched by the beginning, so that press2 and release3 arrive here too; Finger takes the number
  // from the end.
  if (command.starts_with("press") || command.starts_with("move") || command.starts_with("release")) return Finger(command, words);
  if (command == "show") return Show(words.Next());
  if (command == "type") return Type(words.Rest());
  if (command == "enter") return Keyboard::FeedKey(Key::Enter), Frame(), "";
  if (command == "random") return Random(words.Number(60)), "";
  if (command == "restless") return Restless(int(words.Number(5)));
  if (command == "rest") return Rest(words.Number(20));
  if (command == "grownup") return PassGate();
  if (command == "room") return FindRoom(words.Number(30));
  if (command == "seed") return ::Random::Seed(uint64_t(words.Number())), "";
  if (command == "size") {
    const int width = int(words.Number());
    return App::Resize(width, int(words.Number())), "";
  }
  if (command == "cutout") {
    const float x = words.Number(), y = words.Number(), width = words.Number(), height = words.Number();
    // Scripts count from the top, the game from the bottom: on a screen 720 high, a cutout at y 0
    // with height 60 starts at 660.
    return Device::SetCutouts({{x, Screen::Height() - y - height, width, height}}), "";
  }
  if (command == "measure") {
    App::Frame(frameTime, true);            // the first one of all prepares the card
    // From now on Frame plays through these costs; another `measure` starts them afresh.
    return costs.emplace(), "";
  }
  if (command == "watch") return ways.emplace(played), "";
  // Takes the record out, so later frames add nothing to it and the next comparison needs a new
  // `watch`.
  if (command == "same" && ways) return std::exchange(ways, std::nullopt)->Compare(words.Rest());
  if (command == "screenshot") return Screenshot(words.Rest());
  if (command == "gallery") return ShowGallery();
  if (command == "dressed") return ShowDressed();
  if (command == "ride") return ShowRiders(words.Rest());
  if (command == "record") return Record(words.Rest());
  if (command == "play") return App::Run(), "";
  if (command == "pause" || command == "resume") return App::Pause(command == "pause"), "";
  if (command == "link") return Device::ReceiveLink(words.Rest()), "";
  if (command == "focus") return App::Focus(words.Next() == "on"), "";
  if (command == "clock") {
    std::string text = words.Rest();
    std::optional<DateTime> clock = DateTime::ParseWritten(text, DateOrder::YearMonthDay);
    if (!clock) return "'" + text + "' is no date such as 2026-12-24T10:00:00";
    WallClock::Set(*clock);
    return "";
  }
  return "there is no command '" + command + "'";
}

// ---- Expecting ----

std::string Player::Check(Words& words) {
  std::string what = words.Next();
  if (what == "scene") {
    std::string wanted = words.Next();
    return SceneLoader::ActiveName() == wanted ? "" : "the scene is " + SceneLoader::ActiveName();
  }
  if (what == "noerrors") {
    std::vector<std::string> found = Copy(errors);
    return found.empty() ? "" : Text(found.size(), " errors, the first: ", found.front());
  }
  if (what == "nocovered") {
    const SceneObject* covered = FindCovered();
    return covered ? "under a cutout lies " + covered->Path() : "";
  }
  if (what == "log") {
    std::string wanted = words.Rest();
    for (const std::string& line : Copy(logLines))
      if (line.find(wanted) != line.npos) return "";
    return "the log has no such line";
  }
  if (what == "sound") {
    // With the slash, `pop` matches "sounds/pop.wav" but not "sounds/lollipop.wav". It is only a
    // beginning, though: "sounds/popcorn.wav" matches too.
    const std::string wanted = "/" + words.Next();
    auto isWanted = [&](const Recording::Start& start) { return start.clip.find(wanted) != start.clip.npos; };
    return std::ranges::any_of(heard.starts, isWanted) ? "" : "it wasn't heard since `record`";
  }
  if (what == "save") {
    std::string key = words.Next(), wanted = words.Rest(), found = SavedValue(key);
    return found == wanted ? "" : "found '" + found + "'";
  }

  std::string path = words.Next();
  std::vector<SceneObject*> found = FindTargets(path);
  size_t active = size_t(std::ranges::count_if(found, [](const SceneObject* object) { return object->IsActive(); }));
  // This and `count` stand before the check for an empty result, because finding nothing can be
  // just what they expect.
  if (what == "gone") return found.empty() ? "" : "it is still there: " + found.front()->Path();
  if (what == "count") {
    size_t wanted = size_t(words.Number());
    return active == wanted ? "" : Text("found ", active);
  }
  if (found.empty()) return "there is no '" + path + "'";
  if (what == "object") return "";
  // One active object among those found is enough, while `inactive` wants all of them inactive.
  if (what == "active") return active ? "" : "it is inactive";
  if (what == "inactive") return active ? "it is active" : "";
  if (what == "text") {
    std::string wanted = words.Rest(), shown = ShownText(found.front());
    return shown == wanted ? "" : "it reads '" + shown + "'";
  }
  if (what == "wears") {
    std::string wanted = words.Rest(), shown = ShownClothes(found.front());
    return shown == wanted ? "" : "it wears '" + shown + "'";
  }
  if (what == "near") {
    Vec3 wanted;
    wanted.x = words.Number();
    wanted.y = words.Number();
    wanted.z = words.Number();
    Vec3 at = found.front()->Position();
    // A fourth number may give the distance allowed; otherwise it is 0.1.
    return Distance(at, wanted) <= words.Number(0.1f) ? "" : Text("it is at ", at.x, " ", at.y, " ", at.z);
  }
  return "can't expect '" + what + "'";
}

std::string Player::WaitFor(Words& words) {
  // The last word is the time; the rest reads like an expectation.
  std::string condition = words.Rest();
  // `until scene IntroScene 30` splits at the last blank into "scene IntroScene" and 30 seconds.
  size_t blank = condition.rfind(' ');
  std::optional<float> seconds = blank == condition.npos ? std::nullopt : ParseFloat(condition.substr(blank + 1));
  if (!seconds) return "say how many seconds to wait at most";
  condition.resize(blank);
  condition = "expect " + condition;
  // Looked at once before any frame, so a condition that already holds costs no time. The print
  // function is empty and must not be called; `expect` doesn't.
  std::string failure = Run(condition, {});
  for (double waited = 0; !failure.empty() && waited < *seconds;) {
    waited += Frame();
    failure = Run(condition, {});
  }
  // Without this the next wait would be swallowed: after 50 frames at 10 a second, `played` has
  // grown by 5 seconds but `due` by only 0.83, and a wait of 1 would play no frame.
  due = played;
  return failure;
}

/// Nobody touches anything. What only passes through a state isn't meant, so whoever keeps the rules once is well.
std::string Player::Rest(double atMost) {
  Wait(SETTLING);
  std::set<std::string> unrest = FindUnrest();
  for (double waited = 0; !unrest.empty() && waited < atMost; waited += LOOK_EVERY) {
    Wait(LOOK_EVERY);
    const std::set<std::string> now = FindUnrest();
    // The set can only shrink. Something seen well in one look is dropped for good, even if it is
    // restless in the next, and nothing that starts later is added.
    std::erase_if(unrest, [&](const std::string& thing) { return !now.contains(thing); });
  }
  return Join({unrest.begin(), unrest.end()}, "\n");
}

std::string Player::PrintOut(Words& words, const Print& print) {
  std::string what = words.Next();
  if (what == "save") print(SavedValue(words.Next()));
  else if (what == "tree") print(DescribeScenes());
  else if (what == "costs" && costs) print(costs->Report());
  else if (what == "fill" && costs) print(DescribeFill());
  else if (what == "log") {
    for (const std::string& line : Copy(logLines)) print(line);
  } else if (what == "sounds") {
    for (const Recording::Start& start : heard.starts) print(Text(start.time, " s ", start.clip, ", volume ", start.volume, ", pitch ", start.pitch));
  } else if (what == "object") {
    std::string path = words.Next();
    std::vector<SceneObject*> found = FindTargets(path);
    if (found.empty()) return "there is no '" + path + "'";
    print(Describe(found.front()));
  } else {
    return "can't print '" + what + "'";
  }
  return "";
}

// ---- Pictures and sound ----

std::string Player::Screenshot(const std::string& file) {
  for (int i = 0; i < 2; ++i) {                // what is drawn for the first time shows in the next frame
    TaskQueue::Wait();
    App::Frame(frameTime, true);
  }
  return WritePng(file, Renderer::ReadPixels()) ? "" : "could not write the picture";
}

std::string Player::Record(const std::string& file) {
  // Writes what was heard since the last `record` and starts over; without a file name it only
  // starts over.
  bool good = file.empty() || Files::Write(file, EncodeWave(heard.stereo, 2, Mixer::RATE));
  heard = {};
  // The mixer gets the address of this member, so the player has to outlive the recording.
  Mixer::Record(&heard);
  return good ? "" : "could not write the sound";
}
