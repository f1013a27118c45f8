#include "sdk/debug/performance_monitor.h"
#include "engine/base/text.h"
#include "engine/device/device.h"
#include "engine/device/touch.h"
#include "engine/scene/authored.h"
#include "sdk/util/time_utils.h"

REGISTER_COMPONENT(PerformanceMonitor)

void PerformanceMonitor::FrameStep() {
  CountFrames();
  heights[msCount] = std::min(Clock::UnscaledDeltaTime() / maxDeltaTime, 1.0f);
  msCount = (msCount + 1) % maxMsCount;
  const Touch* touch = Touches::Find(0);
  const bool isInCorner = touch && touch->position.x <= 0.12f * float(Device::ScreenWidth()) && touch->position.y >= 0.935f * float(Device::ScreenHeight());
  if (isInCorner && touch->phase == TouchPhase::Began) isShown = !isShown;
}

void PerformanceMonitor::CountFrames() {
  ++frameCount;
  deltaTime += TimeUtils::capped_unscaled_delta_time();
  if (deltaTime <= 1 / fpsUpdateRate) return;
  label->SetText(NumberText(float(frameCount) / deltaTime, 1) + " fps");
  deltaTime -= 1 / fpsUpdateRate;
  frameCount = 0;
}

void PerformanceMonitor::Draw(Painter& painter, const Mat34& world, const Color& tint) {
  if (!isShown) return;
  const Rect area = Box()->LocalArea();
  const Color background{0, 0, 0, 0.2f * tint.a}, green{0, 1, 0, tint.a};
  painter.Fill(area, world, background, background);
  const float width = area.width / maxMsCount;
  for (int i = 0; i < maxMsCount; ++i)
    painter.Fill({area.x + width * float(i), area.y, width, area.height * heights[(msCount + i) % maxMsCount]}, world, green, green);
}
