#include "engine/app/app.h"
#include "engine/app/only_game.h"
#include <SDL.h>
#include <malloc.h>
#include <cstdlib>
#include <cstring>
#include "engine/audio/mixer.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/base/wall_clock.h"
#include "engine/data/preferences.h"
#include "engine/data/task_queue.h"
#include "engine/device/device.h"
#include "engine/device/keyboard.h"
#include "engine/device/touch.h"
#include "engine/net/http.h"
#include "engine/render/camera.h"
#include "engine/render/card.h"
#include "engine/render/offscreen.h"
#include "engine/render/renderer.h"
#include "engine/scene/stage.h"

namespace {

constexpr double QUIT_GRACE = 1.5;       // seconds for requests that are on their way when the game ends
constexpr int FADE_TIME = 40;            // milliseconds until sounds that were held are silent
constexpr int LOOK_UP_TIME = 250;        // milliseconds between looks at the world while the game is put aside

SDL_Window* window = nullptr;
SDL_GLContext context = nullptr;
std::unique_ptr<OffscreenContext> offscreen;
int screenWidth = 0, screenHeight = 0;
bool quitRequested = false;
bool isPaused = false;
bool soundWasPaused = false;             // by the game, before the system put it aside
std::vector<std::optional<SDL_FingerID>> fingers;          // those on the screen, as the system calls them

/// Phones may stop the game before it looks into its queue again: what is to be kept is written at once.
int HearAtOnce(void*, SDL_Event* event) {
  if (event->type == SDL_APP_WILLENTERBACKGROUND) App::Pause(true);
  return 0;
}

bool OpenWindow(const AppOptions& options) {
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
  SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");           // phones would tell each click as a touch, too
  SDL_SetHint(SDL_HINT_ORIENTATIONS, "LandscapeLeft LandscapeRight");
  if (SDL_Init(SDL_INIT_VIDEO) != 0) {
    LogError(Text("no display: ", SDL_GetError()));
    return false;
  }
  // Unless it was asked for, SDL draws unseen only where no display lets it in.
  if (!SDL_GetHint(SDL_HINT_VIDEODRIVER) && !std::strcmp(SDL_GetCurrentVideoDriver(), "offscreen")) {
    LogError("no display: none is there, or it lets in only the user who is logged in");
    return false;
  }
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  for (SDL_GLattr size : {SDL_GL_RED_SIZE, SDL_GL_GREEN_SIZE, SDL_GL_BLUE_SIZE, SDL_GL_STENCIL_SIZE}) SDL_GL_SetAttribute(size, 8);
  const Uint32 whole = Device::IsMobile() ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0;           // else phones keep their bars over it
  window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, options.width, options.height,
                            SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI | whole);
  if (window) context = SDL_GL_CreateContext(window);
  if (!context) {
    LogError(Text("no window with OpenGL ES 3: ", SDL_GetError()));
    return false;
  }
  SDL_AddEventWatch(HearAtOnce, nullptr);
  SDL_GL_SetSwapInterval(1);
  SDL_EnableScreenSaver();                 // a tablet that was left lying may go dark
  Device::SetGraphics(Card::Name(), Card::Interface());
  int width, height;
  SDL_GL_GetDrawableSize(window, &width, &height);
  App::Resize(width, height);
  // Where the screen doesn't tell it, the usual number stays.
  if (float dpi; SDL_GetDisplayDPI(SDL_GetWindowDisplayIndex(window), &dpi, nullptr, nullptr) == 0) Device::SetScreen(width, height, dpi);
  return true;
}

/// From the window's points, counted from the top, to drawable pixels from the bottom.
Vec2 ToPixels(float x, float y) {
  int width, height;
  SDL_GetWindowSize(window, &width, &height);
  return {x * screenWidth / width, screenHeight - y * screenHeight / height};
}

void HandleKey(const SDL_KeyboardEvent& event) {
  switch (event.keysym.sym) {
    case SDLK_BACKSPACE: return Keyboard::FeedKey(Key::Backspace);
    case SDLK_DELETE: return Keyboard::FeedKey(Key::Delete);
    case SDLK_LEFT: return Keyboard::FeedKey(Key::Left);
    case SDLK_RIGHT: return Keyboard::FeedKey(Key::Right);
    case SDLK_HOME: return Keyboard::FeedKey(Key::Home);
    case SDLK_END: return Keyboard::FeedKey(Key::End);
    case SDLK_RETURN: return Keyboard::FeedKey(Key::Enter);
    case SDLK_ESCAPE:
    case SDLK_AC_BACK: return Keyboard::FeedKey(Key::Escape);
    case SDLK_TAB: return Keyboard::FeedKey(Key::Tab);
    case SDLK_v: if (event.keysym.mod & KMOD_CTRL) Keyboard::FeedKey(Key::Paste); return;
    case SDLK_c: if (event.keysym.mod & KMOD_CTRL) Keyboard::FeedKey(Key::Copy); return;
    default: return;
  }
}

/// The system may count fingers for ever, or call them by addresses. Here each has the lowest number that was free when it came.
void HandleFinger(const SDL_TouchFingerEvent& event, TouchPhase phase) {
  auto place = std::find(fingers.begin(), fingers.end(), event.fingerId);
  if (place == fingers.end()) place = std::find(fingers.begin(), fingers.end(), std::nullopt);
  if (place == fingers.end()) place = fingers.emplace(place);
  *place = phase == TouchPhase::Ended ? std::nullopt : std::optional(event.fingerId);
  const int number = int(place - fingers.begin()) + 1;     // 0 is the left mouse button
  Touches::Feed(number, {event.x * screenWidth, (1 - event.y) * screenHeight}, phase);
}

void HandleEvent(const SDL_Event& event) {
  switch (event.type) {
    case SDL_QUIT: quitRequested = true; break;
    case SDL_WINDOWEVENT:
      if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) {
        int width, height;
        SDL_GL_GetDrawableSize(window, &width, &height);
        App::Resize(width, height);
      }
      if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) App::Focus(false);
      if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) App::Focus(true);
      if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) App::Pause(true);
      if (event.window.event == SDL_WINDOWEVENT_RESTORED) App::Pause(false);
      break;
    case SDL_APP_WILLENTERBACKGROUND: App::Pause(true); break;
    case SDL_APP_DIDENTERFOREGROUND: App::Pause(false); break;
    case SDL_RENDER_DEVICE_RESET: Renderer::ContextLost(); break;
    case SDL_MOUSEBUTTONDOWN:
      if (event.button.button == SDL_BUTTON_LEFT) Touches::Feed(0, ToPixels(event.button.x, event.button.y), TouchPhase::Began);
      break;
    case SDL_MOUSEBUTTONUP:
      if (event.button.button == SDL_BUTTON_LEFT) Touches::Feed(0, ToPixels(event.button.x, event.button.y), TouchPhase::Ended);
      break;
    case SDL_MOUSEMOTION:
      if (event.motion.state & SDL_BUTTON_LMASK) Touches::Feed(0, ToPixels(event.motion.x, event.motion.y), TouchPhase::Moved);
      break;
    case SDL_MOUSEWHEEL:
      Touches::FeedWheel(ToPixels(event.wheel.mouseX, event.wheel.mouseY), {event.wheel.preciseX, event.wheel.preciseY});
      break;
    case SDL_FINGERDOWN: HandleFinger(event.tfinger, TouchPhase::Began); break;
    case SDL_FINGERMOTION: HandleFinger(event.tfinger, TouchPhase::Moved); break;
    case SDL_FINGERUP: HandleFinger(event.tfinger, TouchPhase::Ended); break;
    case SDL_DROPFILE:                       // how phones hand over a link that was opened for the running game
    case SDL_DROPTEXT:
      if (std::strstr(event.drop.file, "://")) Device::ReceiveLink(event.drop.file);
      SDL_free(event.drop.file);
      break;
    case SDL_TEXTINPUT: Keyboard::FeedText(event.text.text); break;
    case SDL_KEYDOWN: HandleKey(event.key); break;
    default: break;
  }
}

}  // namespace

bool App::Open(const AppOptions& options) {
#ifdef __GLIBC__
  // Pages of pictures are unpacked in buffers of many megabytes: without this their memory would be kept for ever.
  mallopt(M_MMAP_THRESHOLD, 1 << 18);
  mallopt(M_TRIM_THRESHOLD, 1 << 20);
#endif
  // An earlier one in this process, as in tests, may have ended while it was put aside, or touched.
  quitRequested = false;
  Pause(false);
  Touches::Reset();
  fingers.clear();
  if (options.offscreen) {
    Resize(options.width, options.height);
    // It has a picture only once somebody wants to see one, or a thing in the game draws one for itself.
    Card::SetContextMaker([] {
      offscreen = OffscreenContext::Create(screenWidth, screenHeight);
      Device::SetGraphics(Card::Name(), Card::Interface());
    });
    return true;
  }
  if (!OpenWindow(options)) return false;
  Mixer::OpenDevice();
  return true;
}

void App::Resize(int width, int height) {
  screenWidth = width;
  screenHeight = height;
  if (offscreen) offscreen->Resize(width, height);
  Device::SetScreen(width, height);
}

void App::Frame(double seconds, bool draw) {
  if (isPaused) return WallClock::Advance(seconds);        // put aside: the world stands still
  Renderer::BeginFrame(screenWidth, screenHeight);
  TaskQueue::DeliverResults();
  Http::Poll();
  Stage::RunFrame(seconds, draw);
  Preferences::Step(float(seconds));
  if (const Camera* camera = Camera::Main()) Mixer::SetListenerX(camera->Position().x);
  Mixer::Update();
  Mixer::Step(seconds);
  WallClock::Advance(seconds);
  if (!draw) return;
  if (window) SDL_GL_SwapWindow(window);
  else if (offscreen) offscreen->Finish();
}

void App::PollEvents() {
  // After the end nothing counts: phones bring back a game that was put aside, only to end it.
  for (SDL_Event event; !quitRequested && SDL_PollEvent(&event);) HandleEvent(event);
}

/// A second start of the game has nothing to do but to bring this window forward.
static void AnswerCaller() {
  std::optional<std::string> link = OnlyGame::Caller();
  if (!link || !window) return;
  if (SDL_GetWindowFlags(window) & SDL_WINDOW_MINIMIZED) SDL_RestoreWindow(window);
  SDL_RaiseWindow(window);
  if (!link->empty()) Device::ReceiveLink(*link);
}

/// Those on their way get a moment more, and what they bring is kept.
static void EndRequests() {
  Http::Grace(QUIT_GRACE);
  Preferences::Flush();
  TaskQueue::Drain();
}

void App::Run() {
  double last = RealSeconds();
  bool typing = false;
  while (!quitRequested) {
    PollEvents();
    AnswerCaller();
    if (isPaused) {
      SDL_WaitEventTimeout(nullptr, LOOK_UP_TIME);
      continue;
    }
    if (typing != Keyboard::IsWanted()) {
      typing = Keyboard::IsWanted();
      const Rect& place = Keyboard::TextPlace();
      const SDL_Rect area{int(place.x), Device::ScreenHeight() - int(place.Top()), int(place.width), int(place.height)};
      SDL_SetTextInputRect(&area);
      typing ? SDL_StartTextInput() : SDL_StopTextInput();
    }
    double now = RealSeconds();
    Frame(now - last, true);
    last = now;
    // Where the display doesn't hold the loop back, its own clock does.
    double frameTime = 1.0 / std::max(1, Clock::TargetFrameRate());
    double rest = frameTime - (RealSeconds() - now);
    if (rest > 0.001) SDL_Delay(Uint32(rest * 1000));
  }
  if (!isPaused) return;
  // All was kept when it was put aside. Kept anew, it would count from now, and its pictures would be blank: a phone has taken the
  // card away.
  EndRequests();
  std::_Exit(0);
}

void App::Pause(bool paused) {
  if (std::exchange(isPaused, paused) == paused) return;   // phones tell it twice
  if (paused) {
    Touches::CancelAll();
    TaskQueue::WaitForFiles();
    TaskQueue::DeliverResults();                           // what follows from a file that was written is kept with it
  }
  Stage::Pause(paused);
  if (paused) soundWasPaused = Mixer::IsPaused();
  Mixer::SetPaused(paused || soundWasPaused);
  if (!paused) {
    if (window) Mixer::OpenDevice();
    return;
  }
  Preferences::Flush();
  TaskQueue::WaitForFiles();                               // phones may end the game as soon as this returns
  if (!window) return;
  SDL_Delay(FADE_TIME);
  Mixer::CloseDevice();                                    // an open one keeps a phone's sound awake, even with nothing to play
}

void App::Focus(bool focused) {
  if (!focused) Touches::CancelAll();
  Stage::Focus(focused);
}

void App::RequestQuit() { quitRequested = true; }

void App::Close() {
  Stage::Quit();
  TaskQueue::Drain();
  EndRequests();
  Mixer::CloseDevice();
  Renderer::Shutdown();
  offscreen.reset();
  if (context) SDL_GL_DeleteContext(context);
  if (window) SDL_DestroyWindow(window);
  if (window) SDL_QuitSubSystem(SDL_INIT_VIDEO);           // with all events that still wait
  context = nullptr;
  window = nullptr;
}
