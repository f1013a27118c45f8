#pragma once
#include <vector>
#include "engine/device/device.h"
#include "engine/ui/ui_canvas.h"

/// Keeps a canvas's content free of cutouts and tells when the screen turns or gets another size. One for each canvas that
/// needs it; the first that is switched on watches the screen for all.
class CanvasHelper : public Component {
 public:
  static inline Event<> onOrientationChange, onResolutionChange;
  static bool isLandscape() { return landscape; }
  static Vec2 GetCanvasSize();                 // canvas units
  static Vec2 GetSafeAreaSize();

  void ApplySafeArea();

  void Created() override;
  void FrameStep() override;
  void Destroyed() override;
  static constexpr int ORDER = -300;           // others measure what is left of the screen

  Ref<UiCanvas> canvas;
  Ref<UiRect> safeAreaTransform;               // a child of the canvas; may be none

  BOOST_DESCRIBE_CLASS(CanvasHelper, (Component), (canvas, safeAreaTransform), (), ())

 private:
  static void CheckMobileScreen();
  static Vec2 Resolution() { return {float(Device::ScreenWidth()), float(Device::ScreenHeight())}; }

  static inline std::vector<Ref<CanvasHelper>> helpers;      // in the order of their creation
  static inline bool screenChangeVarsInitialized = false;
  static inline bool landscape = true;
  static inline ScreenOrientation lastOrientation = ScreenOrientation::Portrait;
  static inline Vec2 lastResolution;
  static inline Rect lastSafeArea;
};
