/*
 * Runs the engine offscreen on a content folder pieced together from links, and compares what
 * comes out: pictures, sounds, positions and log lines. The fixture registers the classes once,
 * and for each test builds the folder, gathers the log and opens the app. Time moves only by whole
 * frames that the tests ask for, which is what makes pictures repeatable. One test leaves that
 * scheme and uses App::Run with real SDL events, to see the main loop stop for a minimised window.
 */
#include <SDL.h>
#include <gtest/gtest.h>
#include <filesystem>
#include <thread>
#include "engine/app/app.h"
#include "engine/audio/audio_source.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/data/picture_file.h"
#include "engine/data/task_queue.h"
#include "engine/device/touch.h"
#include "engine/physics/physics.h"
#include "engine/render/render_target.h"
#include "engine/render/renderer.h"
#include "engine/render/textures.h"
#include "engine/scene/authored.h"
#include "engine/scene/scene.h"
#include "engine/scene/stage.h"
#include "engine/skeleton/skeleton_renderer.h"
#include "engine/text/text_renderer.h"
#include "engine/ui/pointer.h"
#include "engine/ui/register.h"
#include "engine/ui/ui_canvas.h"
#include "engine/ui/ui_text.h"
#include "tests/unit/engine_data/temporary_folder.h"
#include "tests/unit/quiet_log.h"

/// The engine as a whole, without the game: a scene from content files, with the game's pictures, skeletons and sounds.

/// Plays one animation on each track, and can be carried about and let fall.
struct Performer : Component, PointerDragHandler, ContactHandler {
  void FirstFrame() override {
    for (size_t i = 0; i < tracks.size(); ++i) skeleton->Animations().Set(int(i), tracks[i], true);
  }
  // Kinematic while it is carried, so that gravity doesn't pull against the pointer; OnDragEnd
  // gives the body back to physics.
  void OnDragBegin(const PointerEvent&) override { Find<Body>()->isKinematic = true; }
  // Keeps its own depth and puts its origin right at the pointer, whatever spot it was taken hold
  // of.
  void OnDrag(const PointerEvent& event) override { SetPosition(Camera::Main()->ToWorld(event.position, Position().z)); }
  void OnDragEnd(const PointerEvent&) override { Find<Body>()->isKinematic = false; }
  // Stays true once set, so a test can look long after the contact itself.
  void ContactBegan(const Contact& contact) override { hasLanded |= contact.other->Tag() == "Bottom"; }

  std::vector<std::string> tracks;
  Ref<SkeletonRenderer> skeleton;
  bool hasLanded = false;
  BOOST_DESCRIBE_CLASS(Performer, (Component), (tracks, skeleton), (), ())
};

namespace {

constexpr double FRAME = 1.0 / 60;

class ProofTest : public testing::Test {
 protected:
  static void SetUpTestSuite() {
    RegisterRendering();
    RegisterText();
    RegisterSkeletons();
    RegisterSounds();
    RegisterPhysics();
    RegisterInterface();
    // Has to come before a scene that names a Performer is loaded.
    ClassRegistry::Add<Performer>();
  }

  /// The baked content, and what lies beside this test laid over it.
  void SetUp() override {
    namespace fs = std::filesystem;
    // The baked content is looked for beside the running program, but the test's own by a path
    // from the working directory, so the test must be started at the root of the sources.
    const fs::path baked = fs::read_symlink("/proc/self/exe").parent_path() / "content", own = fs::absolute("tests/unit/engine_app/content");
    const fs::path content = fs::path(folder.path) / "content";
    fs::create_directories(content / "resources");
    // Creating a link throws if the name is taken, so the two resource folders can't have a file
    // name in common.
    for (const fs::path& from : {baked, own})
      for (const auto& entry : fs::directory_iterator(from / "resources")) fs::create_symlink(entry.path(), content / "resources" / entry.path().filename());
    fs::create_symlink(baked / "skeletons", content / "skeletons");
    fs::create_symlink(own / "scenes", content / "scenes");
    Files::SetContentFolder(content);
    Textures::SetFolder(baked / "atlas");
    // Listens before the app opens, so complaints from the opening count too. Each message ends
    // with a line break, which lets a test count them.
    listener = AddLogListener([this](const LogEntry& entry) { log += entry.message + "\n"; });
    ASSERT_TRUE(App::Open({.offscreen = true}));
  }
  void TearDown() override {
    RemoveLogListener(listener);
    App::Close();
    Stage::Reset();
    Assets::Clear();
  }

  void Run(double seconds) {
    // The half rounds to the nearest frame: 0.3 seconds are 18 frames even if the division comes
    // out a little below 18.
    for (int i = int(seconds / FRAME + 0.5); i > 0; --i) App::Frame(FRAME, false);
  }
  // The seed is set before the scene loads, so anything random during loading also repeats.
  void Begin() {
    Stage::Reset();
    Random::Seed(7);
    SceneLoader::Load("Proof");
    Run(1);
  }
  Image Picture() {
    // Pictures may still be loading in the background; without the wait the result would depend on
    // how fast that goes. The frame after it moves the scene on by 1/60 second as well.
    TaskQueue::Wait();
    App::Frame(FRAME, true);
    return Renderer::ReadPixels();
  }

  TemporaryFolder folder;
  std::string log;
  int listener = 0;
};

TEST_F(ProofTest, ARoomOfMovingCreaturesFromContentFiles) {
  Begin();
  std::vector<Performer*> cats = FindComponents<Performer>();
  ASSERT_EQ(cats.size(), 22u);
  // Begin has run one second, so each track should stand at 1; the tolerance is three frames.
  for (Performer* cat : cats)
    for (int track : {0, 1, 2}) EXPECT_NEAR(cat->skeleton->Animations().Current(track).TrackTime(), 1, 0.05f);

  // A thing in the game may draw a picture for itself before anybody has seen the screen.
  RenderTarget small(64, 36);
  ASSERT_TRUE(small.Draw(*Camera::Main()));
  const Image drawn = small.Read();
  // More than ten different values rule out a blank or one-coloured picture.
  EXPECT_GT(std::set(drawn.pixels.begin(), drawn.pixels.end()).size(), 10u);

  const Image first = Picture();
  // Two drawables for each of the 22 cats make 44, and they must share at most ten draw calls, so
  // this fails when batching breaks.
  EXPECT_GE(Renderer::LastFrame().drawables, 2 * 22);
  EXPECT_LE(Renderer::LastFrame().drawCalls, 10);
  EXPECT_EQ(FindComponent<UiText>()->FittedSize(), 110);

  // The button rings.
  AudioSource* bell = FindComponent<AudioSource>();
  EXPECT_FALSE(bell->IsPlaying());
  const Vec2 button = FindObject("Screen/Ring")->Find<UiRect>()->WorldBounds().Center();
  Touches::Feed(0, button, TouchPhase::Began);
  Run(0.1);
  Touches::Feed(0, button, TouchPhase::Ended);
  Run(2 * FRAME);
  EXPECT_TRUE(bell->IsPlaying());
  Run(2);
  EXPECT_FALSE(bell->IsPlaying());

  // A cat is carried up, falls when it is let go, and lands on the floor.
  Performer* cat = FindObject("Cat22")->Find<Performer>();
  const Vec3 home = cat->Position();
  // Taken hold of 1 above its origin and moved to 4 above. It ends at home.y + 4, not + 3, because
  // OnDrag sets the origin to the pointer.
  const Vec2 from = Camera::Main()->ToScreen(home + Vec3(0, 1)), to = Camera::Main()->ToScreen(home + Vec3(0, 4));
  Touches::Feed(0, from, TouchPhase::Began);
  // The frame comes before each move, so the touch's beginning gets a frame of its own. The last
  // move is handled in the Run that follows.
  for (int i = 1; i <= 20; ++i) {
    App::Frame(FRAME, false);
    Touches::Feed(0, Lerp(from, to, float(i) / 20), TouchPhase::Moved);
  }
  Run(0.2);
  EXPECT_NEAR(cat->Position().y, home.y + 4, 0.05f);
  Touches::Feed(0, to, TouchPhase::Ended);
  // After 18 frames it must have dropped by more than 0.2, yet not have reached the floor.
  Run(0.3);
  EXPECT_LT(cat->Position().y, home.y + 3.8f);
  EXPECT_FALSE(cat->hasLanded);
  Run(2);
  EXPECT_TRUE(cat->hasLanded);
  EXPECT_NEAR(cat->Position().y, home.y, 0.1f);
  EXPECT_EQ(log, "");

  Begin();
  EXPECT_EQ(Picture().pixels, first.pixels) << "the same seed, the same picture";
}

/// Minimises the window in its third frame, has it back a little later, and quits after three more.
struct Watcher : Component {
  // Frames are counted apart for both states, so a frame that runs while minimised shows in aside.
  // The third running frame asks to be minimised, the sixth to quit.
  void FrameStep() override {
    if (isAside) ++aside;
    else if (++running == 3) Send(SDL_WINDOWEVENT, SDL_WINDOWEVENT_MINIMIZED);
    else if (running == 6) Send(SDL_QUIT);
  }
  void Paused(bool paused) override {
    isAside = paused;
    if (!paused) return;
    // No frame runs while the window is minimised, so the way back has to come from another
    // thread. The jthread joins when the Watcher goes.
    user = std::jthread([] {
      std::this_thread::sleep_for(std::chrono::milliseconds(200));
      Send(SDL_WINDOWEVENT, SDL_WINDOWEVENT_RESTORED);
    });
  }
  // Called from the main thread and from the jthread; SDL_PushEvent may be used from both.
  static void Send(uint32_t type, int what = 0) {
    SDL_Event event{};
    event.type = type;
    event.window.event = uint8_t(what);
    SDL_PushEvent(&event);
  }
  bool isAside = false;
  int running = 0, aside = 0;
  std::jthread user;
  BOOST_DESCRIBE_CLASS(Watcher, (Component), (), (), ())
};

TEST_F(ProofTest, NoFrameRunsWhileTheWindowIsMinimised) {
  Stage::Reset();
  // SDL counts the starts of a subsystem, so this one is paired with the quit at the end of the
  // test.
  ASSERT_EQ(SDL_InitSubSystem(SDL_INIT_EVENTS), 0);
  Watcher* watcher = SceneObject::Create("Watcher")->Add<Watcher>();
  App::Run();
  EXPECT_GE(watcher->running, 6);
  EXPECT_EQ(watcher->aside, 0);
  SDL_QuitSubSystem(SDL_INIT_EVENTS);
}

/// One clear line each, something in its place, and the frames go on.
TEST_F(ProofTest, WhatIsMissingOrDamagedStopsNothing) {
  QuietLog quiet;
  // The resources folder is a real one that only holds links, so these files land in the temporary
  // folder and not in the baked content.
  Files::Write(folder.path + "/content/resources/damaged.wav", "no sound");
  Files::Write(folder.path + "/content/resources/damaged.ttf", "no letters");
  struct {
    const char* what;
    std::function<bool()> use;
  } cases[] = {
      {"picture", [] { return SceneObject::Create("a")->Add<SpriteRenderer>()->sprite = PictureAsset("none"), true; }},
      {"skeleton", [] { return SceneObject::Create("a")->Add<SkeletonRenderer>()->skeleton = SkeletonAsset("none"), true; }},
      {"sound", [] { return !Mixer::Play(SoundAsset("none")).IsPlaying() || true; }},
      {"sound", [] { return !Mixer::Play(SoundAsset("damaged")).IsPlaying() || true; }},
      {"font", [] { return FontAsset("none").Get() != nullptr; }},
      {"font", [] { return FontAsset("damaged").Get() != nullptr; }},
  };
  // Each case is used twice and then drawn, but may log just one line in all: a second use or a
  // frame that complains again fails. The sound cases return true either way, as only the log
  // matters there.
  for (auto& [what, use] : cases) {
    log.clear();
    EXPECT_TRUE(use());
    EXPECT_TRUE(use());
    Picture();
    EXPECT_EQ(std::ranges::count(log, '\n'), 1) << what << ": " << log;
  }
}

}  // namespace
