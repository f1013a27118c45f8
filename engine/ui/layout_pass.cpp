/*
 * Brings sizes and places up to date from the canvases downward, but only when the screen, a size
 * or the tree has changed. A layout arranges its children first; then each child is fitted and put
 * before its own children follow, as these may depend on its size.
 */
#include "engine/ui/layout_pass.h"
#include "engine/scene/lifecycle.h"
#include "engine/scene/scene.h"
#include "engine/ui/ui_canvas.h"
#include "engine/ui/ui_layout.h"

uint32_t UiLayoutPass::Tree() { return tree + Lifecycle::orderVersion; }

void UiLayoutPass::Fit(UiRect* rect) {
  UiLayout* layout = rect->Find<UiLayout>();
  if (layout && layout->IsActiveAndEnabled()) {
    // Width goes first, as the natural height is asked for that width.
    if (layout->fitWidth) rect->SetWidth(layout->NaturalSize(0).x);
    if (layout->fitHeight) rect->SetHeight(layout->NaturalSize(rect->Width()).y);
  }
  UiFit* fit = rect->Find<UiFit>();
  if (fit && fit->IsActiveAndEnabled()) fit->Apply();
}

void UiLayoutPass::Arrange(UiRect* rect) {
  UiLayout* layout = rect->Find<UiLayout>();
  if (layout && layout->IsActiveAndEnabled()) layout->Arrange();
  for (SceneObject* child : rect->Object()->Children()) {
    UiRect* below = child->IsActive() ? child->Find<UiRect>() : nullptr;
    if (!below) continue;
    Fit(below);
    below->Put();
    Arrange(below);
  }
}

void UiLayoutPass::Run() {
  static Vec2 screen;
  UiCanvas::StepAll();

  UiText::NoticeChanges();
  const Vec2 now{float(Screen::Width()), float(Screen::Height())};
  if (now == screen && !sizesChanged && doneTree == Tree()) return;
  screen = now;
  // Taken before arranging, so a tree change made meanwhile brings another pass next time, whereas
  // size marks made meanwhile are cleared below.
  doneTree = Tree();
  for (UiCanvas* canvas : UiCanvas::All()) Arrange(canvas);
  sizesChanged = false;
}
