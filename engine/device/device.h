#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>
#include "engine/base/math.h"

enum class ScreenOrientation { Unknown, Portrait, PortraitUpsideDown, LandscapeLeft, LandscapeRight, FaceUp, FaceDown };

/// The machine, its screen and the program's identity. Screen values are drawable pixels from the bottom left.
class Device {
 public:
  // ---- The program (from the build settings) ----
  static std::string BundleId();
  static std::string Version();
  /// What it really runs on: "Linux", "Android".
  static std::string SystemName();
  /// Where the program lies, and where the system lets it write; with a slash at the end, or "" when it can't be told.
  static std::string ProgramFolder();
  static std::string WritableFolder();

  // ---- The machine ----
  static std::string Language();                    // in English: "German"; "Unknown" when it can't be named
  static std::string Model();
  static std::string ProcessorName();
  static int ProcessorCount();
  static int MemoryMegabytes();
  static int UsedMemoryKilobytes();                 // by this program
  static std::string GraphicsName();                // of the graphics card
  static std::string GraphicsInterface();           // "OpenGL ES 3.2 ..."
  static int GraphicsMegabytes();                   // of its own memory; 0 when it doesn't tell or has none
  static bool IsMobile();

  // ---- The screen ----
  static int ScreenWidth();
  static int ScreenHeight();
  static float Dpi();
  static Rect SafeArea();                           // free of cutouts and round corners
  static const std::vector<Rect>& Cutouts();
  static ScreenOrientation Orientation();

  // ---- Links and other programs ----
  /// The address with which the program was started, or "".
  static std::string LaunchLink();
  /// Gets those that come later, while the program runs.
  static void SetLinkReceiver(std::function<void(const std::string& link)> receiver);
  static std::string Clipboard();
  static void SetClipboard(const std::string& text);
  /// Shows an http or https address in the system's browser. Anything else is refused.
  static bool OpenInBrowser(const std::string& address);
  /// The same for an HTML page that ships with the game, by its path below the content folder.
  static bool OpenPageInBrowser(const std::string& file);

  // ---- Told by the application; tests play other devices with them ----
  static void ReadArguments(int count, char** arguments);       // the first one that holds "://" is the link
  static void SetScreen(int width, int height, float dpi = 0);  // 0 keeps the last
  static void SetCutouts(std::vector<Rect> cutouts);
  static void SetOrientation(ScreenOrientation orientation);    // Unknown: by the screen's shape
  static void SetGraphics(std::string name, std::string interface);
  static void SetLaunchLink(std::string link);
  static void ReceiveLink(const std::string& link);
  static void SetBrowser(std::function<bool(const std::string& address)> browser);      // instead of the system's
};
