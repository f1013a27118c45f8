/*
 * One endless routine polls the device and raises an event when the orientation or the place of
 * the cutouts differs from what was last told.
 */
#include "sdk/ui/device_orientation_change.h"
#include "engine/scene/authored.h"

void DeviceOrientationChange::Created() { orientation = Device::Orientation(); }

void DeviceOrientationChange::Enabled() {
  // Keeps a second enabling from adding another loop beside one that still runs.
  StopRoutines();
  StartRoutine(CheckForChange());
}

Routine DeviceOrientationChange::CheckForChange() {
  co_await NextFrame();                        // who adds this one still has to subscribe
  while (true) {
    CheckCutouts();
    ScreenOrientation now = Device::Orientation();
    bool isFlat = now == ScreenOrientation::FaceUp || now == ScreenOrientation::FaceDown;
    if (now != orientation && !isFlat && now != ScreenOrientation::Unknown) {
      orientation = now;
      OnOrientationChange.Raise();
    }
    co_await RealSeconds(CheckDelay);
  }
}

void DeviceOrientationChange::CheckCutouts() {
  constexpr float SAME_PLACE = 1e-10f;         // square pixels
  const std::vector<Rect>& now = Device::Cutouts();
  if (cutouts) {
    if (now.empty()) return;
    if (!cutouts->empty()) {
      Vec2 way{now[0].x - (*cutouts)[0].x, now[0].y - (*cutouts)[0].y};
      if (way.LengthSquared() < SAME_PLACE) return;
    }
  }
  cutouts = now;
  OnCutoutsPositionChange.Raise();
}

REGISTER_COMPONENT(DeviceOrientationChange)
