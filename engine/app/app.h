#pragma once
#include <string>

struct AppOptions {
  std::string title = "Bimblies";
  int width = 1280, height = 720;
  bool offscreen = false;        // no window, no sound device; frames run when `App::Frame` is called
};

/// The program around the game: a window or an off-screen picture, sound, and the loop. The order of a frame is the
/// stage's; here the outer world is let in before it and told of it after.
class App {
 public:
  /// False, with a line in the log, when there is no window to be had.
  static bool Open(const AppOptions& options);
  /// Runs until the window closes or `RequestQuit`.
  static void Run();
  static void Frame(double seconds, bool draw);            // none runs while the game is put aside
  /// Takes what the window has to say; `Run` does it by itself.
  static void PollEvents();
  static void Resize(int width, int height);
  static void Pause(bool paused);
  static void Focus(bool focused);
  static void RequestQuit();
  /// Quit steps, then everything still to be written or sent.
  static void Close();
};
