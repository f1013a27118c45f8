/*
 * Shows a root canvas through a renderer overlay or through a drawable added to its own object,
 * while a canvas within another is only watched for a new `order`. StepAll registers roots again
 * when their order has changed, and places them. Size, scale and position all follow from
 * PixelsPerUnit, except for boards in the world, which keep their own.
 */
#include "engine/ui/ui_canvas.h"
#include "engine/base/extent.h"
#include "engine/render/drawable.h"
#include "engine/render/renderer.h"
#include "engine/ui/draw_list.h"
#include "engine/ui/layout_pass.h"
#include "engine/ui/raycaster.h"

namespace {

/// Lets a canvas in the world take its place between the other things there.
class UiCanvasDrawable : public Drawable {
 public:
  void Draw(Painter& painter) override { if (canvas) canvas->Content().Draw(painter); }
  Rect Bounds() const override { return canvas ? canvas->WorldBounds() : Rect{}; }
  Ref<UiCanvas> canvas;
};

std::vector<UiCanvas*> active, inner;

}  // namespace

// Constructor and destructor are defined here because the unique_ptr needs the complete DrawList
// to make and delete it.
UiCanvas::UiCanvas() : content(std::make_unique<DrawList>()) {}
UiCanvas::~UiCanvas() {
  std::erase(active, this);
  std::erase(inner, this);
}

const std::vector<UiCanvas*>& UiCanvas::All() { return active; }

bool UiCanvas::IsRoot() const {
  for (const SceneObject* at = Object()->Parent(); at; at = at->Parent())
    if (at->Find<UiCanvas>()) return false;
  return true;
}

void UiCanvas::Created() {
  // An authored raycaster on the object is kept, whatever its kind; a second one would be asked in
  // addition.
  if (catchesPointer && IsRoot() && !Object()->Find<Raycaster>()) Object()->Add<UiRaycaster>();
  UiRect::Created();
}

void UiCanvas::Enabled() {
  UiRect::Enabled();
  // Noted now, so that the first StepAll doesn't take the authored order for a change.
  shownOrder = order;
  if (IsRoot()) Show();
  else inner.push_back(this);
}

void UiCanvas::Disabled() {
  UiRect::Disabled();
  Hide();
}

void UiCanvas::Show() {
  active.push_back(this);
  if (mode == UiCanvasMode::Overlay) {
    overlay = Renderer::AddOverlay(order, [this](Painter& painter) { Content().Draw(painter); });
    return;
  }
  UiCanvasDrawable* added = Object()->Add<UiCanvasDrawable>();
  added->canvas = this;
  added->sortingOrder = order;
  drawable = added;
}

void UiCanvas::Hide() {
  std::erase(active, this);
  std::erase(inner, this);
  // Each handle is cleared as it is given back, so hiding twice does no harm; 0 means that there
  // is no overlay.
  if (overlay) Renderer::RemoveOverlay(std::exchange(overlay, 0));
  if (drawable) drawable->Destroy();
  drawable = nullptr;
}

void UiCanvas::StepAll() {
  for (UiCanvas* canvas : inner)
    if (std::exchange(canvas->shownOrder, canvas->order) != canvas->order) UiLayoutPass::MarkTree();
  // Counts by index, since Hide and Show move a canvas to the end of `active`, which iterators
  // would not survive.
  for (size_t i = 0; i < active.size(); ++i) {
    UiCanvas* canvas = active[i];
    if (std::exchange(canvas->shownOrder, canvas->order) != canvas->order) {
      canvas->Hide();
      canvas->Show();
    }
    active[i]->Put();
  }
}

UiCanvas::DrawList& UiCanvas::Content() const {
  content->Refresh(Object());
  return *content;
}

// ---- Size and place ----

Camera* UiCanvas::ViewCamera() const {
  if (mode == UiCanvasMode::Overlay) return nullptr;
  return camera ? camera.Get() : Camera::Main();
}

float UiCanvas::PixelsPerUnit() const {
  // Blended as powers of two, so that half way is the same between narrow and wide screens.
  float byWidth = std::log2(Screen::Width() / referenceSize.x), byHeight = std::log2(Screen::Height() / referenceSize.y);
  // The smaller ratio wins, so the whole reference area fits. 1920×1080 gives min(0.703, 0.9375) =
  // 0.703: 1536 units high, about 2731 wide. 1200×1600 gives 0.586: 2048 wide, about 2731 high.
  if (matchHeight == 1) return std::min(Screen::Height() / referenceSize.y, Screen::Width() / referenceSize.x);
  // At a `matchHeight` of 0.5, ratios of 0.5 and 2 meet at 1, not at 1.25.
  return std::exp2(Lerp(byWidth, byHeight, matchHeight));
}

float UiCanvas::ScaleFactor() const {
  if (mode == UiCanvasMode::Overlay) return PixelsPerUnit();
  Camera* view = ViewCamera();
  if (mode == UiCanvasMode::World || !view) return Object()->Scale().x;
  // What the camera sees from bottom to top at `distance`: with 60 degrees and 5, about 5.77 world
  // units. Dividing by the screen's height turns pixels per unit into world units per unit.
  float viewHeight = view->fieldOfView > 0 ? 2 * distance * std::tan(view->fieldOfView * DEG_TO_RAD / 2) : view->HalfHeight() * 2;
  return PixelsPerUnit() * viewHeight / Screen::Height();
}

Vec2 UiCanvas::Size() const {
  if (mode == UiCanvasMode::World || !IsRoot()) return UiRect::Size();
  return Vec2{float(Screen::Width()), float(Screen::Height())} / PixelsPerUnit();
}

void UiCanvas::Put() {
  if (!IsRoot()) return UiRect::Put();
  if (mode == UiCanvasMode::World) return;
  float scale = ScaleFactor();
  Vec3 centre{Screen::Width() / 2.0f, Screen::Height() / 2.0f, 0};
  if (Camera* view = ViewCamera()) centre = view->Position() + Vec3(0, 0, distance);
  // The position is that of the pivot, so it is moved off the centre to keep the rectangle in the
  // middle: a pivot of (0, 0) goes half the size towards negative x and y.
  Object()->SetPosition(centre + Vec3((Pivot() - Vec2{0.5f, 0.5f}) * Size() * scale));
  Object()->SetLocalScale({scale, scale, scale});
}

Rect ScreenArea(const UiRect& part) {
  const Camera* camera = part.Canvas() ? part.Canvas()->ViewCamera() : nullptr;
  Extent extent;
  for (const Vec3& corner : part.WorldCorners()) extent.Add(camera ? camera->ToScreen(corner) : corner.XY());
  return extent.Area();
}
