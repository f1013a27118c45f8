/*
 * Starts the pulse and flash of the listed parts once, on the first frame, with a separate random
 * delay for each, so that they don't run in step.
 */
#include "game/frame/ui/animated_image.h"
#include "engine/base/random.h"
#include "engine/scene/authored.h"
#include "game/frame/ui/lerp_color.h"
#include "game/frame/ui/lerp_scale.h"

void AnimatedImage::FirstFrame() {
  for (const Ref<SceneObject>& part : objList) {
    if (LerpScale* pulse = part->Find<LerpScale>()) pulse->StartLerp(Random::Range(minDelay, maxDelay));
    if (LerpColor* flash = part->Find<LerpColor>()) flash->StartLerp(Random::Range(minDelay, maxDelay));
  }
}

REGISTER_COMPONENT(AnimatedImage)
