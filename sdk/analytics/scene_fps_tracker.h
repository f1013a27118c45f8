#pragma once
#include <string>
#include "engine/scene/component.h"

class SceneObject;

/// Measures the frame rate of a scene for ten seconds and reports it, once in the life of a save. While the developer
/// console is open it shows the result on the screen instead.
class SceneFPSTracker : public Component {
 public:
  static constexpr float DEFAULT_DELAY = 5, DEFAULT_MEASURE_DURATION = 10, DEFAULT_TEXT_SHOW_DURATION = 10;      // seconds

  void StartMeasuring(float delay = DEFAULT_DELAY);
  void StartMeasuring(float delay, const std::string& location);
  void StopMeasuring(bool shouldTrack);

  void Created() override;
  void FirstFrame() override;
  void FrameStep() override;

  static inline Ref<SceneFPSTracker> instance;

 private:
  void BeginMeasuring();
  void TryTrackEvent();
  void ShowDebugText(const std::string& text);
  std::string Location() const;
  std::string ActionName() const;
  std::string SaveKey() const;

  bool autoStart = true;
  std::string locationName = "default";      // the scene's own name
  int framesElapsed = 0;
  float measureTime = 0;                     // seconds
  bool measuringInProgress = false;
  Ref<SceneObject> debugText;

  BOOST_DESCRIBE_CLASS(SceneFPSTracker, (Component), (), (), (autoStart, locationName))
};
