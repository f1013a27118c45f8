/*
 * Watches the screen's size in pixels and fits the orthographic camera to each new shape.
 */
#include "game/frame/input/aspect_ratio.h"
#include "engine/scene/authored.h"
#include "sdk/util/single_instance.h"

void AspectRatioListener::Created() {
  if (!KeepSingle(this, instance)) return;
  width = Screen::Width();
  height = Screen::Height();
}

void AspectRatioListener::FrameStep() {
  if (width == Screen::Width() && height == Screen::Height()) return;
  width = Screen::Width();
  height = Screen::Height();
  OnAspectRatioChanged.Raise(Screen::Aspect());
}

void CameraSizeAdjuster::Created() {
  AspectRatioListener::OnAspectRatioChanged.Add(this, &CameraSizeAdjuster::UpdateCameraSize);
  UpdateCameraSize(Screen::Aspect());
}

void CameraSizeAdjuster::UpdateCameraSize(float aspect) {
  Camera* camera = Find<Camera>();
  if (!camera) return;
  // Half the height: default 5, minX 20 and aspect 1.6 give 6.25, so 20 units fit across. The maxX
  // limit comes last and wins over the minimums.
  camera->orthographicSize = std::min(std::max({defaultSize, minY / 2, minX / (2 * aspect)}), maxX / (2 * aspect));
  onSizeChanged.Raise(aspect);
}

REGISTER_COMPONENT(AspectRatioListener, CameraSizeAdjuster)
