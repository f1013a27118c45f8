/*
 * Answers questions about the machine, the screen and the program from three sources: SDL, small
 * system files, and the values in `now` that the application reports through the setters. Until
 * those are called, the start values of `now` are what callers see. Links and the browser pass
 * through here too, with functions in `now` that can be replaced.
 */
#include "engine/device/device.h"
#include <SDL_clipboard.h>
#include <SDL_cpuinfo.h>
#include <SDL_filesystem.h>
#include <SDL_misc.h>
#include <SDL_platform.h>
#include <SDL_stdinc.h>
#include <unistd.h>
#include <cstring>
#include <filesystem>
#include <fstream>
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/data/files.h"
#include "engine/device/language.h"
#include "engine/device/settings.h"

namespace {
// One shared state without a lock. Cutouts returns a reference into it, so what a caller holds
// changes with the next SetCutouts.
struct {
  int width = 1280, height = 720;
  float dpi = 96;
  std::vector<Rect> cutouts;
  ScreenOrientation orientation = ScreenOrientation::Unknown;
  std::string graphics = "Unknown", graphicsInterface = "Unknown", launchLink;
  std::function<void(const std::string&)> linkReceiver;
  // SDL_OpenURL returns 0 on success, hence the comparison.
  std::function<bool(const std::string&)> browser = [](const std::string& address) { return SDL_OpenURL(address.c_str()) == 0; };
} now;

/// Takes over a text that SDL has made.
std::string Own(char* text) {
  // Copied before SDL frees its memory; null becomes an empty text.
  std::string copy = text ? text : "";
  SDL_free(text);
  return copy;
}

/// The rest of the first line that begins with `start`, for the small tables that the system keeps.
std::string LineOf(const char* path, std::string_view start) {
  std::ifstream file(path);
  for (std::string line; std::getline(file, line);) {
    // An empty `start` fits every line, so the first line comes back whole: the way to read files
    // that hold a single value. A file that can't be opened gives no lines and ends in the empty
    // result.
    if (line.starts_with(start)) return std::string(Trim(std::string_view(line).substr(start.size())));
  }
  return "";
}
}  // namespace

std::string Device::BundleId() { return Settings::Text("bundle_id"); }
std::string Device::Version() { return Settings::Text("version", "1.0"); }
std::string Device::SystemName() { return SDL_GetPlatform(); }
std::string Device::ProgramFolder() { return Own(SDL_GetBasePath()); }
// SDL also creates this folder if it isn't there yet.
std::string Device::WritableFolder() { return Own(SDL_GetPrefPath("", "bimblies")); }

std::string Device::Language() { return SystemLanguage(); }

std::string Device::Model() {
  // Where the system has no such file, as outside Linux, the platform's name stands in.
  std::string name = LineOf("/sys/devices/virtual/dmi/id/product_name", "");
  return name.empty() ? SystemName() : name;
}

std::string Device::ProcessorName() {
  std::string line = LineOf("/proc/cpuinfo", "model name");       // "	: Some Processor"
  // LineOf has cut off "model name", so what is left starts before the colon. Without a colon,
  // npos + 1 wraps to 0 and the whole line is kept.
  return line.empty() ? "Unknown" : std::string(Trim(line.substr(line.find(':') + 1)));
}

int Device::ProcessorCount() { return SDL_GetCPUCount(); }
int Device::MemoryMegabytes() { return SDL_GetSystemRAM(); }

int Device::UsedMemoryKilobytes() {
  std::ifstream file("/proc/self/statm");
  int64_t all = 0, resident = 0;
  // The second number is the resident memory in pages: 2560 pages of 4096 bytes give 10240
  // kilobytes.
  file >> all >> resident;
  return int(resident * sysconf(_SC_PAGESIZE) / 1024);
}

std::string Device::GraphicsName() { return now.graphics; }
std::string Device::GraphicsInterface() { return now.graphicsInterface; }

int Device::GraphicsMegabytes() {
  // The first of card0 to card3 that has the file decides. It holds bytes, and the shift by 20
  // makes megabytes: 8589934592 becomes 8192. A text that isn't a number counts as 0.
  for (int card = 0; card < 4; ++card)
    if (std::string bytes = LineOf(Text("/sys/class/drm/card", card, "/device/mem_info_vram_total").c_str(), ""); !bytes.empty())
      return int(ParseInt64(bytes).value_or(0) >> 20);
  return 0;
}

bool Device::IsMobile() { return SystemName() == "Android" || SystemName() == "iOS"; }

int Device::ScreenWidth() { return now.width; }
int Device::ScreenHeight() { return now.height; }
float Device::Dpi() { return now.dpi; }
const std::vector<Rect>& Device::Cutouts() { return now.cutouts; }

// Starts with the whole screen and moves its edges inwards. On 1280 x 720, a cutout at x 0, y 300,
// 60 wide and 100 high has the distances 60 from the left, 1280 from the right, 400 from the
// bottom and 420 from the top; the least is the left one, so the area becomes {60, 0, 1220, 720}.
Rect Device::SafeArea() {
  float left = 0, bottom = 0, right = float(now.width), top = float(now.height);
  for (const Rect& cutout : now.cutouts) {
    // Each cutout costs a strip along the side that it is nearest to.
    float fromLeft = cutout.Right(), fromRight = float(now.width) - cutout.x;
    float fromBottom = cutout.Top(), fromTop = float(now.height) - cutout.y;
    float least = std::min({fromLeft, fromRight, fromBottom, fromTop});
    // On a tie the sides win in this order: left, right, top, bottom. A square cutout in a corner
    // thus costs a strip at the side, not above or below. max and min keep the widest strip when
    // several cutouts share a side.
    if (least == fromLeft) left = std::max(left, fromLeft);
    else if (least == fromRight) right = std::min(right, cutout.x);
    else if (least == fromTop) top = std::min(top, cutout.y);
    else bottom = std::max(bottom, fromBottom);
  }
  // Strips that overlap would give a negative size; it stops at 0.
  return {left, bottom, std::max(right - left, 0.0f), std::max(top - bottom, 0.0f)};
}

ScreenOrientation Device::Orientation() {
  if (now.orientation != ScreenOrientation::Unknown) return now.orientation;
  // Without a reported orientation the shape decides; a square screen counts as landscape.
  return now.width >= now.height ? ScreenOrientation::LandscapeLeft : ScreenOrientation::Portrait;
}

std::string Device::LaunchLink() { return now.launchLink; }

std::string Device::Clipboard() { return Own(SDL_GetClipboardText()); }
void Device::SetClipboard(const std::string& text) { SDL_SetClipboardText(text.c_str()); }

bool Device::OpenInBrowser(const std::string& address) {
  if (!IsWebAddress(address)) {
    LogWarning("only web addresses open in the browser, not '" + address + "'");
    return false;
  }
  return now.browser(address);
}

bool Device::OpenPageInBrowser(const std::string& file) {
  std::filesystem::path path = std::filesystem::absolute(Files::ContentPath(file));
  // Calls the browser directly, since OpenInBrowser would refuse a file address. The path has to
  // be absolute for that address, and the ending must be exactly ".html".
  if (path.extension() == ".html" && Files::Exists(path.string())) return now.browser("file://" + path.lexically_normal().string());
  LogWarning("there is no page '" + file + "'");
  return false;
}

void Device::ReadArguments(int count, char** arguments) {
  // Starts at 1, as the first argument is the program itself.
  for (int i = 1; i < count; ++i) {
    if (!std::strstr(arguments[i], "://")) continue;
    now.launchLink = arguments[i];
    return;
  }
}

void Device::SetScreen(int width, int height, float dpi) {
  now.width = width;
  now.height = height;
  if (dpi > 0) now.dpi = dpi;
}

void Device::SetCutouts(std::vector<Rect> cutouts) { now.cutouts = std::move(cutouts); }
void Device::SetOrientation(ScreenOrientation orientation) { now.orientation = orientation; }
void Device::SetGraphics(std::string name, std::string interface) {
  now.graphics = std::move(name);
  now.graphicsInterface = std::move(interface);
}
void Device::SetLaunchLink(std::string link) { now.launchLink = std::move(link); }
void Device::SetLinkReceiver(std::function<void(const std::string&)> receiver) { now.linkReceiver = std::move(receiver); }
void Device::SetBrowser(std::function<bool(const std::string&)> browser) { now.browser = std::move(browser); }

// Links that come before a receiver is set are kept as the launch link, each replacing the last.
// SetLinkReceiver doesn't hand them on, so whoever sets one must also ask LaunchLink.
void Device::ReceiveLink(const std::string& link) {
  if (now.linkReceiver) now.linkReceiver(link);
  else now.launchLink = link;                      // phones hand over the one that starts the game in the same way
}
