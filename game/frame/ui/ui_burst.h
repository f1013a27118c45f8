#pragma once
#include <vector>
#include "engine/ui/ui_part.h"

/// Sparkles that fly out of an interface element, all in one drawing: where coins land, where a popup opens.
class UiBurst : public UiGraphic {
 public:
  void Play();
  void Draw(Painter& painter, const Mat34& world, const Color& tint) override;
  bool Catches(Vec2) const override { return false; }
  void Enabled() override;

  std::vector<PictureAsset> pictures;          // one of them each
  int count = 12;
  float size = 60;                             // units, as all lengths here
  Vec2 speed{300, 800};                        // a second, least and most
  float gravity = 900;                         // a second, each second
  float time = 0.7f;                           // seconds
  bool playsAtStart = false;                   // whenever it becomes active

  BOOST_DESCRIBE_CLASS(UiBurst, (UiGraphic), (Play, pictures, count, size, speed, gravity, time, playsAtStart), (), ())

 private:
  struct Spark {
    Vec2 velocity;
    float angle, spin, size;
    uint8_t picture;
  };
  std::vector<Spark> sparks;
  double startTime = -1000;                    // game time
};
