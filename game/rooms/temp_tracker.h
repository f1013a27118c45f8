#pragma once
#include <string>
#include "engine/scene/component.h"

/// Reports once for each device how many creatures it could show at a time.
class TempTracker : public Component {
 public:
  static int PredictAnimals(int memoryMegabytes, const std::string& graphics);
  static std::string MemoryRange(int megabytes);

  void FirstFrame() override;

  BOOST_DESCRIBE_CLASS(TempTracker, (Component), (), (), ())
};
