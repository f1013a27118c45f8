#pragma once
#include <gtest/gtest.h>
#include "engine/device/device.h"
#include "engine/device/touch.h"
#include "engine/render/renderer.h"
#include "engine/scene/stage.h"
#include "engine/ui/pointer.h"
#include "engine/ui/register.h"
#include "engine/ui/ui_canvas.h"
#include "engine/ui/ui_image.h"

/// A screen of 1024 x 768 pixels, so that a canvas unit is half a pixel, with one canvas on it.
class UiTest : public testing::Test {
 protected:
  void SetUp() override {
    RegisterInterface();
    Stage::Reset();
    Touches::Reset();
    Pointers::Reset();
    SetScreen(1024, 768);
    canvas = Make("Canvas")->Add<UiCanvas>();
  }
  void TearDown() override { Stage::Reset(); }

  void SetScreen(int width, int height) {
    Device::SetScreen(width, height, 100);       // a drag begins after 8 pixels
    Renderer::BeginFrame(width, height);
  }
  void Frame(int count = 1) { while (count--) Stage::RunFrame(1.0 / 60, false); }

  static SceneObject* Make(const char* name, SceneObject* parent = nullptr) { return SceneObject::Create(name, parent); }
  /// A rectangle by its lower left corner and size in canvas units, with a plain image.
  UiRect* Box(const char* name, Rect area, SceneObject* parent = nullptr) {
    SceneObject* object = Make(name, parent ? parent : canvas->Object());
    UiRect* rect = object->Add<UiRect>();
    object->Add<UiImage>();
    rect->SetAnchors({0, 0}, {0, 0});
    rect->SetPivot({0, 0});
    rect->SetSize(area.Size());
    rect->SetAnchoredPosition(area.Min());
    return rect;
  }

  void Touch(Vec2 pixels, TouchPhase phase, int finger = 0) {
    Touches::Feed(finger, pixels, phase);
    Frame();
  }
  void Tap(Vec2 pixels) {
    Touch(pixels, TouchPhase::Began);
    Touch(pixels, TouchPhase::Ended);
  }
  void Drag(Vec2 from, Vec2 to, int frames = 10) {
    Touch(from, TouchPhase::Began);
    for (int i = 1; i <= frames; ++i) Touch(Lerp(from, to, float(i) / frames), TouchPhase::Moved);
    Touch(to, TouchPhase::Ended);
  }

  UiCanvas* canvas = nullptr;
};
