#pragma once
#include "game/toys/gifts/giftbox.h"

/// Coins in a shining box. They burst out before the popup counts them.
class NoAdsGiftBox : public GiftboxBase {
 public:
  /// What flies out of it, to a place around the box.
  struct FlyingStars {
    Ref<SpriteRenderer> star;
    Vec2 targetPos;
    BOOST_DESCRIBE_CLASS(FlyingStars, (), (star, targetPos), (), ())
  };
  struct AnimatedCoins {
    Ref<SceneObject> coin;
    Vec2 targetPos;
    float rotationZ = 0;                       // degrees
    BOOST_DESCRIBE_CLASS(AnimatedCoins, (), (coin, targetPos, rotationZ), (), ())
  };
  static constexpr float ROTATE_ANGLE = 45;

  void OnTouch(const PelTouchPtr& touch) override;
  void Created() override;

  float lidOpenY = 2;                          // units over the box
  std::vector<Ref<SceneObject>> shineEffects;
  std::vector<FlyingStars> stars;
  std::vector<AnimatedCoins> coins;

  BOOST_DESCRIBE_CLASS(NoAdsGiftBox, (GiftboxBase), (lidOpenY, shineEffects, stars, coins), (), ())

 private:
  void Shine();
  void OpenLid();
  Routine Open();
};
