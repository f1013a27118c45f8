#pragma once
#include <vector>
#include "engine/ui/ui_text.h"

/// How smoothly the game runs, over it: frame rates now, on average and at their worst. A command of the console brings the button
/// that shows and hides it.
class FPSLog : public Component {
 public:
  void EnableConsole();
  void ToggleOverlay() { debugOverlay->SetActive(!debugOverlay->IsActiveSelf()); }
  void ResetLog();
  float AvgFPS() const { return fpsSum / float(fpsIndex); }
  float PercentLows() const;                     // no number until there were enough frames

  void Created() override;
  void FrameStep() override;

  static inline Ref<FPSLog> instance;
  Ref<SceneObject> panelButton, debugOverlay;
  Ref<UiText> display;

  BOOST_DESCRIBE_CLASS(FPSLog, (Component), (ToggleOverlay, ResetLog, panelButton, debugOverlay, display), (), ())

 private:
  static constexpr size_t MIN_ARRAY_SIZE = 100, MIN_RECORD_SIZE = 10;
  void Measure(float fps);
  void Write(float fps);

  std::string deviceInfo;
  int lastUsedMemory = 0;                        // kilobytes, at the start
  float fpsSum = 0;
  int fpsIndex = 0;
  std::vector<float> activeMinFpsList;           // the rates of up to 100 frames
  std::vector<float> minFpsRecord;               // the means of the ten lowest in each such hundred
};
