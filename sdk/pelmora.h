#pragma once
#include <string_view>
#include "engine/scene/component.h"
#include "sdk/analytics/fps_tracker.h"

/// The root of the service kit, on the first scene's object of that name. It starts the services in their order, steps
/// them in every frame before all else, and saves when everything else has said its last.
class Pelmora : public Component {
 public:
  static constexpr int ORDER = -1000;
  static constexpr std::string_view AD_OVERLAY_NAME = "AdOverlay";      // a child, shown while an ad is on the screen

  static void SetOverlay(bool show);

  void Created() override;
  void FrameStep() override;
  void Paused(bool paused) override;
  void Quitting() override;

  static inline Ref<Pelmora> instance;
  static inline Ref<SceneObject> adOverlay;

  BOOST_DESCRIBE_CLASS(Pelmora, (Component), (), (), ())

 private:
  void Init();
  void StartReports(const std::string& configSource, double configSeconds);

  FPSTracker fps_tracker;
};
