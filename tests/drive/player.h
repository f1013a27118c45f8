#pragma once
#include <functional>
#include <optional>
#include <random>
#include <string>
#include <vector>
#include "engine/audio/mixer.h"
#include "engine/base/math.h"
#include "tests/drive/cost.h"
#include "tests/drive/ways.h"
#include "tests/drive/words.h"

/// Plays the game inside its own process, a command at a time, on a virtual clock.
class Player {
 public:
  struct Start {
    std::string dataFolder, contentFolder, settings, scene;
    int width = 1280, height = 720;
    double frameRate = 60;                // a second; the fewer, the faster it plays
    double hitch = 0;                     // seconds that one frame lasts every now and then
    bool window = false;                  // a real one, for `play`
    uint64_t seed = 1;
    std::string clock = "2026-12-01T10:00:00", link;
    std::vector<std::string> saved;       // "KEY VALUE"
  };
  bool Begin(const Start& start);
  /// Runs one command. Its output goes to `print`; the result is what went wrong, or "".
  std::string Run(const std::string& line, const std::function<void(const std::string&)>& print);
  /// Frames without end and without waiting for any worker, until the process is killed.
  [[noreturn]] void RunOn();
  void End();
  /// Of all that was logged until now, only faults are still known.
  static void ForgetLog();
  std::function<void(double seconds)> onFrame;         // after each frame, for whoever watches

 private:
  using Print = std::function<void(const std::string&)>;
  double Frame();                         // the seconds it lasted
  std::string Do(Words& words, const Print& print);
  std::string SetPace(double frameRate, double hitchSeconds);
  void Wait(double seconds);
  std::string WaitFor(Words& words);
  std::string Check(Words& words);
  std::string Rest(double atMost);
  std::string PrintOut(Words& words, const Print& print);
  std::string Tap(Words& words);
  std::string Drag(Words& words);
  std::string Finger(const std::string& command, Words& words);
  std::string Show(const std::string& path);
  std::string Type(const std::string& text);
  Vec2 SomethingToTouch();
  Vec2 Anywhere();
  void Interrupt();
  void Random(double gameSeconds, bool isInterrupted = false);
  std::string Restless(int times);
  std::string PassGate();
  std::string FindRoom(double atMost);
  bool FollowsFinger(int way, int y);     // the view, when one is drawn so many pixels over it at that height
  std::string Screenshot(const std::string& file);
  std::string Record(const std::string& file);
  /// A PATH or two numbers, as pixels from the bottom left.
  std::string ReadPoint(Words& words, Vec2& point);

  static constexpr double SHORT_STEP = 1 / 60.0;          // seconds that a script means by a single frame
  double frameTime = 0, hitch = 0;        // seconds
  double untilHitch = 0;
  double played = 0, due = 0;             // seconds: what the frames lasted, and what the script asked for
  std::mt19937 dice;                      // its own, so that it doesn't disturb the game's
  Vec2 held[3];                           // where the fingers of press, press2 and press3 are
  std::optional<FrameCosts> costs;        // since `measure`
  Recording heard;                        // since `record`
  std::optional<Ways> ways;               // since `watch`
};
