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
#include "engine/device/touch.h"
#include "engine/net/http.h"
#include "engine/render/camera.h"
#include "engine/render/renderer.h"
#include "engine/scene/clock.h"
#include "engine/scene/scene.h"
#include "engine/ui/ui_scroll_view.h"
#include "game/frame/input/camera_movement.h"
#include "tests/drive/riders.h"
#include "tests/drive/saved.h"
#include "tests/drive/targets.h"

namespace {

constexpr double TAP_TIME = 0.05;          // seconds that a finger rests
constexpr double HITCH_EVERY = 1.7;        // seconds; no multiple of what things last
constexpr double SHOW_TIME = 0.1;          // seconds until what the view brings along stands, such as scenery
constexpr double START_TIME_OUT = 30;      // game seconds until the first scenes must have come up

std::mutex logLock;                        // workers log too
std::vector<std::string> errors, logLines;

bool IsOnScreen(Vec2 point) { return Rect{0, 0, float(Screen::Width()), float(Screen::Height())}.Contains(point); }

std::vector<std::string> Copy(const std::vector<std::string>& lines) {
  std::lock_guard lock(logLock);
  return lines;
}

}  // namespace

bool Player::Begin(const Start& start) {
  Files::SetPlayerFolder(start.dataFolder);
  Files::SetContentFolder(start.contentFolder);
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
  dice.seed(uint32_t(start.seed));
  if (std::string failure = SetPace(start.frameRate, start.hitch); !failure.empty()) return LogError(failure), false;
  Device::SetLaunchLink(start.link);
  Device::SetBrowser([](const std::string& address) { return LogInfo("the browser opens " + address), true; });
  RegisterEverything();
  if (!App::Open({.width = start.width, .height = start.height, .offscreen = !start.window})) return false;
  if (!start.saved.empty()) PutSavedValues(start.saved);

  SceneLoader::Load("PelmoraIntro");
  Frame();
  if (start.scene.empty()) return true;
  for (double waited = 0; SceneLoader::ActiveName() != "IntroScene" && waited < START_TIME_OUT;) waited += Frame();
  if (start.scene != "IntroScene") SceneLoader::Load(start.scene);
  Frame();
  return true;
}

double Player::Frame() {
  double seconds = frameTime;
  if (hitch > 0 && (untilHitch -= frameTime) <= 0) {
    seconds = hitch;
    untilHitch = HITCH_EVERY;
  }
  if (Http::OpenRequests() > 0) std::this_thread::sleep_for(std::chrono::duration<double>(seconds));   // answers need real time
  TaskQueue::Wait();
  if (costs) costs->Frame(seconds);
  else App::Frame(seconds, false);
  if (onFrame) onFrame(seconds);
  return seconds;
}

std::string Player::SetPace(double frameRate, double hitchSeconds) {
  if (frameRate <= 0) return "say how many frames a second";
  frameTime = 1 / frameRate;
  hitch = hitchSeconds;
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

void Player::Wait(double seconds) {
  for (double waited = 0; waited < seconds - frameTime / 2;) waited += Frame();
}

std::string Player::Run(const std::string& line, const Print& print) {
  Words words(line);
  std::string command = words.Next();
  if (command == "wait") return Wait(words.Number(1)), "";
  if (command == "fps") {
    const double rate = words.Number();
    return SetPace(rate, words.Number());
  }
  if (command == "until") return WaitFor(words);
  if (command == "expect") return Check(words);
  if (command == "print") return PrintOut(words, print);
  if (command == "tap") return Tap(words);
  if (command == "drag") return Drag(words);
  if (command.starts_with("press") || command.starts_with("move") || command.starts_with("release")) return Finger(command, words);
  if (command == "show") return Show(words.Next());
  if (command == "type") return Type(words.Rest());
  if (command == "enter") return Keyboard::FeedKey(Key::Enter), Frame(), "";
  if (command == "random") return Random(words.Number(60)), "";
  if (command == "grownup") return PassGate();
  if (command == "room") return FindRoom(words.Number(30));
  if (command == "seed") return ::Random::Seed(uint64_t(words.Number())), "";
  if (command == "cutout") {
    const float x = words.Number(), y = words.Number(), width = words.Number(), height = words.Number();
    return Device::SetCutouts({{x, Screen::Height() - y - height, width, height}}), "";
  }
  if (command == "measure") {
    App::Frame(frameTime, true);            // the first one of all prepares the card
    return costs.emplace(), "";
  }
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

std::string Player::Check(Words words) {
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
  size_t active = size_t(std::count_if(found.begin(), found.end(), [](const SceneObject* object) { return object->IsActive(); }));
  if (what == "gone") return found.empty() ? "" : "it is still there: " + found.front()->Path();
  if (what == "count") {
    size_t wanted = size_t(words.Number());
    return active == wanted ? "" : Text("found ", active);
  }
  if (found.empty()) return "there is no '" + path + "'";
  if (what == "object") return "";
  if (what == "active") return active ? "" : "it is inactive";
  if (what == "inactive") return active ? "it is active" : "";
  if (what == "text") {
    std::string wanted = words.Rest(), shown = ShownText(found.front());
    return shown == wanted ? "" : "it reads '" + shown + "'";
  }
  if (what == "near") {
    Vec3 wanted;
    wanted.x = words.Number();
    wanted.y = words.Number();
    wanted.z = words.Number();
    Vec3 at = found.front()->Position();
    return Distance(at, wanted) <= words.Number(0.1f) ? "" : Text("it is at ", at.x, " ", at.y, " ", at.z);
  }
  return "can't expect '" + what + "'";
}

std::string Player::WaitFor(Words words) {
  // The last word is the time; the rest reads like an expectation.
  std::string condition = words.Rest();
  size_t blank = condition.rfind(' ');
  std::optional<float> seconds = blank == condition.npos ? std::nullopt : ParseFloat(condition.substr(blank + 1));
  if (!seconds) return "say how many seconds to wait at most";
  condition.resize(blank);
  std::string failure = Check(Words(condition));
  for (double waited = 0; !failure.empty() && waited < *seconds;) {
    waited += Frame();
    failure = Check(Words(condition));
  }
  return failure;
}

std::string Player::PrintOut(Words words, const Print& print) {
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

// ---- Touching ----

std::string Player::ReadPoint(Words& words, Vec2& point) {
  std::string word = words.Next();
  if (std::optional<float> x = ParseFloat(word)) {
    point = {*x, Screen::Height() - words.Number()};
  } else {
    std::vector<SceneObject*> found = FindTargets(word);
    if (found.empty() || !found.front()->IsActive()) return found.empty() ? "there is no '" + word + "'" : "'" + word + "' is inactive";
    std::optional<Vec2> middle = MiddleOnScreen(found.front());
    if (!middle) return "'" + word + "' has nothing to be touched";
    point = *middle;
  }
  if (IsOnScreen(point)) return "";
  return Text("it is off the screen, at ", point.x, " ", Screen::Height() - point.y);
}

std::string Player::Tap(Words words) {
  Vec2 point;
  if (std::string failure = ReadPoint(words, point); !failure.empty()) return failure;
  Touches::Feed(0, point, TouchPhase::Began);
  Wait(TAP_TIME);
  Touches::Feed(0, point, TouchPhase::Ended);
  Frame();
  return "";
}

std::string Player::Drag(Words words) {
  Vec2 from, to;
  if (std::string failure = ReadPoint(words, from); !failure.empty()) return failure;
  words.Take("to");
  if (std::string failure = ReadPoint(words, to); !failure.empty()) return failure;
  words.Take("in");
  int frames = std::max(1, int(words.Number(0.5f) / frameTime));
  Touches::Feed(0, from, TouchPhase::Began);
  Frame();
  for (int i = 1; i <= frames; ++i) {
    Touches::Feed(0, Lerp(from, to, float(i) / frames), TouchPhase::Moved);
    Frame();
  }
  Touches::Feed(0, to, TouchPhase::Ended);
  Frame();
  return "";
}

std::string Player::Finger(const std::string& command, Words words) {
  int finger = command.back() == '2' ? 1 : 0;
  if (!command.starts_with("release"))
    if (std::string failure = ReadPoint(words, held[finger]); !failure.empty()) return failure;
  TouchPhase phase = command.starts_with("press") ? TouchPhase::Began : command.starts_with("move") ? TouchPhase::Moved : TouchPhase::Ended;
  Touches::Feed(finger, held[finger], phase);
  Frame();
  return "";
}

std::string Player::Show(const std::string& path) {
  std::vector<SceneObject*> found = FindTargets(path);
  if (found.empty() || !found.front()->IsActive()) return found.empty() ? "there is no '" + path + "'" : "'" + path + "' is inactive";
  if (UiScrollView* view = found.front()->FindInParents<UiScrollView>()) {
    view->ScrollTo(found.front()->Find<UiRect>(), 0);
    Frame();
    return "";
  }
  if (!CameraMovement::instance) return "there is no room to move";
  CameraMovement::instance->SetPosition(found.front()->Position().x, true);
  Wait(SHOW_TIME);
  std::optional<Vec2> middle = MiddleOnScreen(found.front());
  return !middle || IsOnScreen(*middle) ? "" : "the room doesn't reach so far";
}

std::string Player::Type(const std::string& text) {
  if (!Keyboard::IsWanted()) return "nothing waits for text: tap a field first";
  Keyboard::FeedText(text);
  Frame();
  return "";
}

void Player::Random(double gameSeconds) {
  auto chance = [this](double share) { return std::uniform_real_distribution<>()(dice) < share; };
  auto anywhere = [this] {
    return Vec2{std::uniform_real_distribution<float>(0, Screen::Width() - 1)(dice), std::uniform_real_distribution<float>(0, Screen::Height() - 1)(dice)};
  };
  struct Hand {
    bool down = false;
    Vec2 at, to;
    int frames = 0;
  } hands[2];
  for (double start = Clock::Time(); Clock::Time() - start < gameSeconds;) {
    for (int finger = 0; finger < 2; ++finger) {
      Hand& hand = hands[finger];
      if (!hand.down) {
        if (!chance(finger ? 0.01 : 0.08)) continue;
        hand = {true, anywhere(), {}, std::uniform_int_distribution<>(1, chance(0.5) ? 5 : 90)(dice)};
        hand.to = chance(0.5) ? hand.at : anywhere();
        Touches::Feed(finger, hand.at, TouchPhase::Began);
      } else if (--hand.frames > 0) {
        hand.at = Lerp(hand.at, hand.to, 1.0f / hand.frames);
        Touches::Feed(finger, hand.at, TouchPhase::Moved);
      } else {
        hand.down = false;
        Touches::Feed(finger, hand.at, TouchPhase::Ended);
      }
    }
    Frame();
  }
  for (int finger = 0; finger < 2; ++finger)
    if (hands[finger].down) Touches::Feed(finger, hands[finger].at, TouchPhase::Ended);
  Frame();
}

/// As a grown-up does: an early enough year, and the right sums.
std::string Player::PassGate() {
  if (std::string failure = Finger("press", Words("Gate/Panel/Earlier")); !failure.empty()) return failure;
  Wait(8);
  Finger("release", Words(""));
  Wait(0.5);
  Tap(Words("Gate/Panel/Submit"));
  Wait(0.5);
  auto question = [] {
    const std::vector<SceneObject*> found = FindTargets("Gate/Sum/Content/Panel/Question");
    return found.empty() || !found.front()->IsActive() ? "" : ShownText(found.front());
  };
  if (question().empty()) return "it asks no question";
  for (int sums = 0; sums < 5 && !question().empty(); ++sums) {
    int sum = 0;
    for (const std::string& word : Split(question(), ' ')) sum += ParseInt(word).value_or(0);
    for (SceneObject* answer : FindTargets("Gate/Sum/Content/Panel/@UiButton"))
      if (ShownText(answer) == Text(sum)) {
        Tap(Words(answer->Path()));
        break;
      }
    Wait(0.5);
  }
  return question().empty() ? "" : "it goes on asking";
}

/// Out of popups and other scenes by their buttons. It has arrived where the view follows a finger.
std::string Player::FindRoom(double atMost) {
  static const char* const WAYS[] = {
      "SubscriptionLoadingPanel/Panel/Close", "Shop/FriendHand", "Shop/Hand", "Popups/Take", "Popups/Close", "HUD/Screen/Home", "Title/Start",
      "GoOn/Panel/Close", "Win/Panel/Home", "Lose/Panel/Home", "End/Buttons/Home", "HUD/Cancel", "HUD/Area/Home", "HUD/Area/Back"};
  auto isShown = [](const char* path) {
    std::vector<SceneObject*> found = FindTargets(path);
    return !found.empty() && found.front()->IsActive();
  };
  for (double waited = 0; waited < atMost; ++waited) {
    const auto way = std::find_if(std::begin(WAYS), std::end(WAYS), isShown);
    if (way != std::end(WAYS)) Tap(Words(*way));
    else if (FollowsFinger(200, Screen::Height() / 4) || FollowsFinger(-200, Screen::Height() / 8)) return "";       // something may hang at one
    Wait(1);
  }
  return "there is no way back into a room";
}

bool Player::FollowsFinger(int way, int y) {
  const Camera* camera = Camera::Main();
  if (!camera) return false;
  const float before = camera->Position().x;
  const int x = Screen::Width() / 2;
  Drag(Words(Text(x, " ", y, " to ", x + way, " ", y, " in 0.2")));
  return Camera::Main() == camera && camera->Position().x != before;
}

std::string Player::Screenshot(const std::string& file) {
  for (int i = 0; i < 2; ++i) {                // what is drawn for the first time shows in the next frame
    TaskQueue::Wait();
    App::Frame(frameTime, true);
  }
  return WritePng(file, Renderer::ReadPixels()) ? "" : "could not write the picture";
}

std::string Player::Record(const std::string& file) {
  bool good = file.empty() || Files::Write(file, EncodeWave(heard.stereo, 2, Mixer::RATE));
  heard = {};
  Mixer::Record(&heard);
  return good ? "" : "could not write the sound";
}
