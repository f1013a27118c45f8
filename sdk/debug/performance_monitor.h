#pragma once
#include <array>
#include "engine/ui/ui_text.h"

/// The last frames' times as a strip of columns, which wander to the left. A press into the screen's upper left corner shows and
/// hides them.
class PerformanceMonitor : public UiGraphic {
 public:
  static constexpr int maxMsCount = 300;         // columns

  void FrameStep() override;
  void Draw(Painter& painter, const Mat34& world, const Color& tint) override;
  bool Catches(Vec2) const override { return false; }

  float maxDeltaTime = 0.1f;                     // seconds, that fill the whole height
  float fpsUpdateRate = 1;                       // times a second
  Ref<UiText> label;

  BOOST_DESCRIBE_CLASS(PerformanceMonitor, (UiGraphic), (maxDeltaTime, fpsUpdateRate, label), (), ())

 private:
  void CountFrames();

  std::array<float, maxMsCount> heights{};       // shares of the whole; the oldest is at msCount
  int msCount = 0, frameCount = 0;
  float deltaTime = 0;                           // since the rate was shown
  bool isShown = true;
};
