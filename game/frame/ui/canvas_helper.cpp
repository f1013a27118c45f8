/*
 * Fits a child rectangle of a canvas into the device's safe area and raises events when the screen
 * turns or changes size. The helpers share one static list and one set of last known screen
 * values, and the first enabled one in the list polls for all. On mobile it compares orientation
 * and safe area, elsewhere the resolution. New values are stored before an event is raised, so
 * listeners already read the new state.
 */
#include "game/frame/ui/canvas_helper.h"
#include "engine/scene/authored.h"
#include "engine/ui/draw_list.h"

void CanvasHelper::Created() {
  helpers.push_back(this);
  if (!canvas) canvas = Find<UiCanvas>();
  ApplySafeArea();
  // The values are shared: a later helper that took them anew could swallow a change not yet
  // reported.
  if (screenChangeVarsInitialized) return;
  screenChangeVarsInitialized = true;
  lastOrientation = Device::Orientation();
  lastResolution = Resolution();
  lastSafeArea = Device::SafeArea();
  landscape = lastResolution.x > lastResolution.y;
}

void CanvasHelper::Destroyed() {
  std::erase_if(helpers, [this](const Ref<CanvasHelper>& helper) { return !helper || helper == this; });
}

void CanvasHelper::ApplySafeArea() {
  const Vec2 screen = Resolution();
  if (!safeAreaTransform || screen.x <= 0 || screen.y <= 0) return;
  const Rect safe = Device::SafeArea();
  // Anchors are shares of the screen: a safe area from 120 to 2280 on a width of 2400 gives 0.05
  // and 0.95.
  safeAreaTransform->SetAnchors({safe.x / screen.x, safe.y / screen.y}, {safe.Right() / screen.x, safe.Top() / screen.y});
}

void CanvasHelper::FrameStep() {
  // One that is switched off sees nothing: the console's comes first in every game, and players never have it.
  const auto watcher = std::ranges::find_if(helpers, [](const Ref<CanvasHelper>& helper) { return helper->IsActiveAndEnabled(); });
  if (*watcher != this) return;
  if (Device::IsMobile()) return CheckMobileScreen();
  if (Resolution() == lastResolution) return;
  lastResolution = Resolution();
  landscape = lastResolution.x > lastResolution.y;
  onResolutionChange.Raise();
}

void CanvasHelper::CheckMobileScreen() {
  if (Device::Orientation() != lastOrientation) {
    lastOrientation = Device::Orientation();
    lastResolution = Resolution();
    landscape = lastOrientation == ScreenOrientation::LandscapeLeft || lastOrientation == ScreenOrientation::LandscapeRight;
    onOrientationChange.Raise();
  }
  if (Device::SafeArea() == lastSafeArea) return;
  lastSafeArea = Device::SafeArea();
  // One helper watches, but each has its own rectangle to fit.
  for (const Ref<CanvasHelper>& helper : helpers) helper->ApplySafeArea();
}

Vec2 CanvasHelper::GetCanvasSize() { return helpers.empty() ? Vec2() : helpers.front()->canvas->Size(); }

Vec2 CanvasHelper::GetSafeAreaSize() {
  for (const Ref<CanvasHelper>& helper : helpers)
    if (helper->safeAreaTransform) return helper->safeAreaTransform->Size();
  return GetCanvasSize();
}

REGISTER_COMPONENT(CanvasHelper)
