/*
 * Turns a frame into one list of commands and has the card draw it. DrawFrame records the cameras
 * by order, then the overlays, looks ahead for the main camera, sends textures and only then
 * draws. One recorder serves all frames and keeps its content afterwards, which is what LastFill
 * measures. The screen size set by BeginFrame is used throughout, so it must fit what is being
 * drawn into; a render target changes it for a while.
 */
#include "engine/render/renderer.h"
#include "engine/base/polygon.h"
#include "engine/data/picture_file.h"
#include "engine/render/camera_projection.h"
#include "engine/render/card_texture.h"
#include "engine/render/card.h"
#include "engine/render/draw_list.h"
#include "engine/render/draw_recorder.h"
#include "engine/render/scout.h"
#include "engine/scene/scene.h"

namespace {

struct Overlay {
  int order, id;
  std::function<void(Painter&)> draw;
};
std::vector<Overlay> overlays;             // in drawing order
int lastOverlay = 0;
Renderer::Counters counters;

DrawRecorder& Recorder() {
  static DrawRecorder& recorder = *new DrawRecorder;
  return recorder;
}

}  // namespace

void Renderer::BeginFrame(int width, int height) {
  Screen::width = std::max(width, 1);
  Screen::height = std::max(height, 1);
}

/// Has the card prepared for what the camera will see soon: a little on both sides, and more where it is going.
static void LookAhead(const Camera& camera) {
  constexpr int EVERY = 4;                 // frames
  constexpr float FRAMES_AHEAD = 16, RESTING_SHARE = 0.04f;
  static int frame = 0;
  static float lastX = 0;
  // Three of four calls end here, so the way measured below is that of four frames.
  if (++frame % EVERY) return;
  const Rect view = camera.View(0);
  // Stretches the way since the last look to 16 frames: a camera that moved 0.5 units is expected
  // 2 units further on. A jump counts as one view's width at most.
  const float x = camera.Position().x, way = std::clamp((x - std::exchange(lastX, x)) / EVERY * FRAMES_AHEAD, -view.width, view.width);
  const float resting = view.width * RESTING_SHARE;
  static Scout scout;
  scout.LookThrough(CameraProjection(camera), view, float(Screen::Height()) / std::max(view.height, 1e-6f));
  // Only the side it moves towards gets more: a view 20 wide that goes 2 to the right looks 0.8
  // beyond its left edge and 2.8 beyond its right one.
  DrawList::LookAhead(camera, {resting + std::max(-way, 0.0f), resting + std::max(way, 0.0f)}, scout);
}

int Renderer::DrawCamera(const Camera& camera, DrawRecorder& recorder) {
  const Rect view = camera.View();
  // The lower limit keeps a view without height from dividing by zero.
  recorder.LookThrough(CameraProjection(camera), view, float(Screen::Height()) / std::max(view.height, 1e-6f));
  return DrawList::Draw(camera, recorder);
}

bool Renderer::DrawFrame() {
  if (!Card::Open()) return false;
  static std::string shownScene;
  CardTexture::BeginFrame(shownScene != SceneLoader::ActiveName());
  shownScene = SceneLoader::ActiveName();
  static std::vector<const Camera*> cameras;
  cameras.clear();
  for (const Camera* camera : Camera::All())
    if (camera->IsActiveAndEnabled()) cameras.push_back(camera);
  // Cameras of equal order go by their sequence, so that `std::sort`, which isn't stable, can't
  // swap them between frames.
  std::sort(cameras.begin(), cameras.end(), [](const Camera* a, const Camera* b) {
    return a->order != b->order ? a->order < b->order : a->Sequence() < b->Sequence();
  });

  DrawRecorder& recorder = Recorder();
  recorder.Begin(Screen::Width(), Screen::Height());
  counters.drawables = 0;
  for (const Camera* camera : cameras) {
    // The first camera's background is the colour the screen is cleared with in Card::Draw, so
    // only later ones need a filled rectangle.
    if (camera != cameras.front() && camera->background.a > 0) {
      recorder.LookAtScreen();
      recorder.Fill(recorder.View(), {}, camera->background, camera->background);
    }
    counters.drawables += DrawCamera(*camera, recorder);
    recorder.End();
  }
  for (size_t i = 0; i < overlays.size(); ++i) {
    recorder.LookAtScreen();
    overlays[i].draw(recorder);
    recorder.End();
  }

  // By now all that is visible has been recorded. Textures are sent before Card::Draw uses them,
  // and those for later frames come last.
  if (const Camera* camera = Camera::Main()) LookAhead(*camera);
  CardTexture::SendDue();
  CardTexture::SendAhead();
  recorder.LeaveOutHidden();
  Card::Draw({0, Screen::Width(), Screen::Height(), true, cameras.empty() ? 0 : Premultiplied(cameras.front()->background.Packed())}, recorder.Vertices(),
             recorder.Indices(), recorder.Commands());
  CardStore::FrameIsDrawn();
  counters.drawCalls = int(recorder.Commands().size());
  counters.vertices = int(recorder.Vertices().size());
  counters.layers = CardStore::LayerCount();
  return true;
}

Image Renderer::ReadPixels() {
  if (!Card::Open()) return {};
  Image image = Card::Read(0, Screen::Width(), Screen::Height());
  for (uint32_t& pixel : image.pixels) pixel |= 0xff000000;
  return image;
}

int Renderer::AddOverlay(int order, std::function<void(Painter&)> draw) {
  // Goes behind overlays of equal order, so these are drawn in the order they were added. The ids
  // start at 1.
  auto after = std::upper_bound(overlays.begin(), overlays.end(), order, [](int wanted, const Overlay& overlay) { return wanted < overlay.order; });
  overlays.insert(after, {order, ++lastOverlay, std::move(draw)});
  return lastOverlay;
}

void Renderer::RemoveOverlay(int id) {
  std::erase_if(overlays, [id](const Overlay& overlay) { return overlay.id == id; });
}

/// The part of a triangle that lies on the screen, as a share of it.
static double ShareOfScreen(const CardVertex* const (&triangle)[3]) {
  auto onScreen = [](const CardVertex* v) { return Vec2{v->x / v->w, v->y / v->w}; };
  Polygon<Vec2> corners({onScreen(triangle[0]), onScreen(triangle[1]), onScreen(triangle[2])});
  // The four distances are 1 - y, 1 + y, 1 - x and 1 + x; on the screen none of them is negative.
  for (int side = 0; side < 4; ++side)
    corners.Cut([&](Vec2 p) { return 1 + (side & 1 ? 1 : -1) * (side & 2 ? p.x : p.y); }, [](Vec2 a, Vec2 b, float t) { return a + (b - a) * t; });
  double area = 0;
  for (size_t i = 0; i < corners.size(); ++i) {
    const Vec2 a = corners[i], b = corners[(i + 1) % corners.size()];
    area += a.x * b.y - b.x * a.y;
  }
  // The sum is 8 for the whole screen, which gives 1, and 4 for half of it, which gives 0.5.
  return std::abs(area) / 8;                 // the screen is 2 wide and high, and this is twice the area
}

void Renderer::SetOwner(const SceneObject& object) { Recorder().SetOwner(object); }

// Walks the triangles in drawing order next to the list of owners, so both must have rising
// indices. The first entry has no owner and takes what was drawn before the first one.
std::vector<Renderer::Filled> Renderer::LastFill() {
  const DrawRecorder& recorder = Recorder();
  std::vector<Filled> filled(1);
  std::span<const DrawRecorder::Owner> owners = recorder.Owners();
  for (const CardCommand& command : recorder.Commands())
    for (uint32_t i = command.firstIndex; i + 2 < command.firstIndex + command.indexCount; i += 3) {
      // Owners that drew nothing share their first index with the next one; each still gets an
      // entry, which stays at zero.
      for (; !owners.empty() && owners.front().firstIndex <= i; owners = owners.subspan(1)) filled.push_back({owners.front().object});
      auto corner = [&](uint32_t index) { return &recorder.Vertices()[command.firstVertex + recorder.Indices()[index]]; };
      filled.back().layers += ShareOfScreen({corner(i), corner(i + 1), corner(i + 2)});
    }
  return filled;
}

void Renderer::ContextLost() { Card::Lost(); }
void Renderer::Shutdown() { Card::Close(); }
const Renderer::Counters& Renderer::LastFrame() { return counters; }
