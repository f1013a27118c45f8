#pragma once
#include <optional>
#include <vector>
#include "engine/device/device.h"
#include "engine/scene/component.h"

/// Tells when the device was turned, and when the screen's cutouts appear or move. Lying flat is no turn.
class DeviceOrientationChange : public Component {
 public:
  void Created() override;
  void Enabled() override;

  Event<> OnOrientationChange, OnCutoutsPositionChange;
  float CheckDelay = 0.5f;                     // real seconds between two looks

  BOOST_DESCRIBE_CLASS(DeviceOrientationChange, (Component), (CheckDelay), (), ())

 private:
  Routine CheckForChange();
  void CheckCutouts();

  ScreenOrientation orientation = ScreenOrientation::Unknown;
  std::optional<std::vector<Rect>> cutouts;    // as told last
};
