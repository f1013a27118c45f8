#pragma once
#include <map>
#include <string>
#include <vector>

/// What the frames cost that a script plays, scene by scene. Frames behind the cover of a change of scenes don't count:
/// nobody sees them stutter.
class FrameCosts {
 public:
  /// Runs one, and draws it.
  void Frame(double seconds);
  /// A line for each scene: "Jumper: longest 5.31 ms, draws 6, allocations 0, layers 3.02, memory 163 MB". Allocations and
  /// layers a pixel are those of the middle frame, memory is the most that was ever in use.
  std::string Report() const;

 private:
  struct Scene {
    double longest = 0;                    // milliseconds of the main thread
    int draws = 0;
    double memory = 0;
    std::vector<double> allocations, layers;
  };
  std::map<std::string, Scene> scenes;
  std::string lastScene;
  int frames = 0;
};

/// Who fills most of the screen in the last drawn frame, with the layers that it adds.
std::string DescribeFill();

/// Of the calling thread alone, so that other work on the machine counts little.
size_t Allocations();
double CpuSeconds();
/// A line of /proc/self/status, such as "VmRSS:".
double Megabytes(std::string_view which);
