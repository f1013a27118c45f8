#pragma once
#include "engine/render/drawable.h"
#include "engine/ui/ui_image.h"
#include "game/frame/ui/lerp_base.h"

/// Lets an image or a sprite flash in another colour.
class LerpColor : public BaseLerp {
 public:
  void StartLerp() override;
  void StartLerp(float delay);
  void StartCustomLerp(LerpState state = LerpState::Lerp, float speed = 5, int count = 2);
  void EndLerp() override;                     // back in the first colour

  void FirstFrame() override;
  void FrameStep() override;

  Ref<UiImage> image;                          // one of these, or both
  Ref<SpriteRenderer> sprite;
  Color startColor, endColor{1, 0, 0, 1};

  BOOST_DESCRIBE_CLASS(LerpColor, (BaseLerp), (image, sprite, startColor, endColor), (), ())

 private:
  void Apply(const Color& color);
};
