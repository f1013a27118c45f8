#pragma once
#include <optional>
#include <vector>
#include "engine/ui/ui_part.h"

/// Sparkles that stay behind an interface element on its way over the screen.
class UiTrail : public UiGraphic {
 public:
  void Draw(Painter& painter, const Mat34& world, const Color& tint) override;
  bool Catches(Vec2) const override { return false; }
  void Disabled() override;

  std::vector<PictureAsset> pictures;          // in turn
  float size = 60;                             // units, as all lengths here
  float gap = 40;                              // from one to the next
  float time = 0.6f;                           // seconds that each is seen

  BOOST_DESCRIBE_CLASS(UiTrail, (UiGraphic), (pictures, size, gap, time), (), ())

 private:
  struct Spark {
    Mat34 place;
    double start;                              // game time
    int number;
  };
  std::vector<Spark> sparks;                   // oldest first
  std::optional<Vec3> last;                    // place of the newest one, or where the way began
  int count = 0;
};
