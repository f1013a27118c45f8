/*
 * Declares a component that alternates between two pictures: content sets the pictures, the
 * interval and the start, while the timer and the present state stay private.
 */
#pragma once
#include "engine/render/drawable.h"

/// Switches its sprite on and off.
class BlinkingLight : public Component {
 public:
  void FirstFrame() override;
  void FrameStep() override;

  PictureAsset onSprite, offSprite;
  float blinkInterval = 1;                     // seconds
  bool startOff = false;                       // else by chance

  BOOST_DESCRIBE_CLASS(BlinkingLight, (Component), (onSprite, offSprite, blinkInterval, startOff), (), ())

 private:
  void Light(bool value);

  // Looked up in the first frame; without one the light keeps time but shows nothing.
  Ref<SpriteRenderer> spriteRenderer;
  float blinkTimer = 0;
  bool lit = false;
};
