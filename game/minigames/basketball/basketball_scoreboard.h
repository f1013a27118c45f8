#pragma once
#include "engine/text/text_renderer.h"

/// Behind the crowd: it counts a run's hits, and the friends who still play.
class BasketballScoreboard : public Component {
 public:
  void Show(int hitCount, size_t friendCount);

  Ref<TextRenderer> hits, friends;

  BOOST_DESCRIBE_CLASS(BasketballScoreboard, (Component), (hits, friends), (), ())
};
