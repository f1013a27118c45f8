#pragma once
#include <functional>
#include <vector>
#include "engine/render/picture.h"
#include "engine/scene/template.h"

/// A platform of the jumper, and what stands on it. One that collapses breaks up piece by piece under the creature; one that
/// is fake gives way at once.
class JumperPlatformV2 : public Component {
 public:
  void Dress(int number);                      // in one of its looks
  bool HasAnimal() const { return hasAnimal; }
  void SetHasAnimal(bool value);               // it gives a little each time, and dips
  void Burst();                                // a fake one that is landed on
  bool IsSafe() const { return !isFake && !isBroken && !isCollapsing; }
  void FrameStep() override;

  bool isBroken = false, isFake = false, isCollapsing = false;
  float collapseTime = 1.6f;                   // seconds for which it holds the creature
  std::vector<Ref<SceneObject>> brokenParts;   // in the order in which they fall
  Template splash{"fx/splash"};
  std::vector<PictureAsset> looks;             // none: as authored

  Ref<SceneObject> gift, coin;
  bool IsCorrectPath = false;
  int column = 0;
  std::function<bool(JumperPlatformV2&)> OnCollapse;     // true: the creature fell with it

  BOOST_DESCRIBE_CLASS(JumperPlatformV2, (Component), (isBroken, isFake, isCollapsing, collapseTime, brokenParts, splash, looks), (), ())

 private:
  void Break(size_t part);
  void Sink(float to);

  bool hasAnimal = false;
  float collapseTimer = 0;                     // seconds that the creature has stood here
  size_t broken = 0;                           // pieces that have fallen
  float sunk = 0;                              // units below its place
};
