#pragma once
#include "engine/render/camera.h"
#include "engine/scene/template.h"
#include "engine/ui/ui_image.h"
#include "engine/ui/ui_text.h"
#include "game/frame/ui/ui_burst.h"

/// What a mini-game brings, in the popup at its end: it lands as every great moment does (see Reveal), then the coins leap
/// out of it into their counter. The stage on which it stands hides the scene, which isn't drawn meanwhile.
class Prize : public Component {
 public:
  void Enabled() override;
  void Disabled() override;

  Ref<SceneObject> thing;
  Ref<UiImage> flash, ring;
  Ref<UiBurst> ribbons, stars;
  Ref<UiText> coins;                           // shows them all when the popup opens
  Template flyingCoin{"ui/prize_coin"};

  BOOST_DESCRIBE_CLASS(Prize, (Component), (thing, flash, ring, ribbons, stars, coins, flyingCoin), (), ())

 private:
  void Land(int allCoins);
  void CountCoins(int all);

  float restScale = 0;
  Ref<Camera> sceneCamera;
  uint32_t sceneLayers = 0;                    // which it saw before
};
