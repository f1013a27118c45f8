#include <filesystem>
#include "engine/base/log.h"
#include "engine/data/files.h"
#include "engine/data/picture_file.h"
#include "engine/render/offscreen.h"
#include "engine/render/textures.h"
#include "engine/scene/template.h"
#include "engine/ui/ui_slider.h"
#include "tests/unit/engine_ui/ui_test.h"

namespace {

/// How many pixels differ by more than the rounding of an edge.
float ShareOfOthers(const Image& a, const Image& b) {
  int others = 0;
  for (size_t i = 0; i < a.pixels.size(); ++i)
    for (int shift = 0; shift < 24; shift += 8)
      if (std::abs(int(a.pixels[i] >> shift & 255) - int(b.pixels[i] >> shift & 255)) > 24) {
        ++others;
        break;
      }
  return float(others) / a.pixels.size();
}

/// A whole authored popup, drawn as on three kinds of screens. The pictures lie beside the test program, to be looked at.
TEST_F(UiTest, PopupLooksTheSameOnEveryScreen) {
  std::string folder = std::filesystem::read_symlink("/proc/self/exe").parent_path();
  Textures::SetFolder(folder + "/content/atlas");
  if (!Picture::Exists("ui/panel")) GTEST_SKIP() << "the pictures aren't baked: build the target 'content'";
  Files::SetContentFolder("tests/unit/engine_ui/content");
  RegisterRendering();

  int errors = 0;
  int listener = AddLogListener([&](const LogEntry& entry) { errors += entry.type != LogType::Info; });
  SceneObject* popup = Template("settings_popup").Instantiate();
  ASSERT_TRUE(popup);
  struct { const char* name; int width, height; } screens[] = {{"16x9", 1280, 720}, {"4x3", 960, 720}, {"20x9", 1600, 720}};
  Image first;
  for (auto& screen : screens) {
    auto context = OffscreenContext::Create(screen.width, screen.height);
    ASSERT_TRUE(context);
    SetScreen(screen.width, screen.height);
    Stage::RunFrame(1.0 / 60);
    Stage::RunFrame(1.0 / 60);
    Image image = Renderer::ReadPixels();
    ASSERT_EQ(image.width, screen.width);
    WritePng(folder + "/popup_" + screen.name + ".png", image);
    EXPECT_LE(Renderer::LastFrame().drawCalls, 3);

    // The middle, which holds the popup, has the same pixels everywhere.
    Image middle(900, 720);
    for (int y = 0; y < 720; ++y)
      for (int x = 0; x < 900; ++x) middle.At(x, y) = image.At((screen.width - 900) / 2 + x, y);
    if (first.IsEmpty()) first = middle;
    EXPECT_LT(ShareOfOthers(first, middle), 0.002f) << screen.name;
    Renderer::ContextLost();
  }
  EXPECT_EQ(errors, 0);
  RemoveLogListener(listener);
}

}  // namespace
