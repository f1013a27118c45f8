#pragma once
#include <vector>
#include "engine/ui/ui_image.h"

/// Snow that falls over the door that opens next.
class SnowflakeParticles : public Component {
 public:
  void Play();
  void Stop();

  std::vector<Ref<UiImage>> snowflakes;

  BOOST_DESCRIBE_CLASS(SnowflakeParticles, (Component), (snowflakes), (), ())

 private:
  static void Fall(UiImage& flake);
};
