#pragma once
#include "engine/scene/template.h"
#include "game/frame/input/touchable.h"
#include "game/toys/gifts_data_manager.h"

class ScaleByZ;

/// A gift box in a room: springs up, breathes until it is touched, and opens.
class GiftboxBase : public Touchable {
 public:
  bool CameraMovementAllowed() const override { return false; }
  void OnTouch(const PelTouchPtr& touch) override;         // the last step of opening: the gift is given
  void OnCoinsBoxOpen();

  void Created() override;
  void FirstFrame() override;
  void FrameStep() override;

  GiftPtr giftData;
  GiftboxType type = GiftboxType::Coins;
  Ref<ScaleByZ> scaleByZ;                      // may be none
  float scaleSmoothTime = 0.2f;                // seconds

  BOOST_DESCRIBE_CLASS(GiftboxBase, (Touchable), (scaleByZ, scaleSmoothTime), (), ())

 protected:
  void ShowStars(const SceneObject* at) const;

 private:
  float scale = 0, scaleVelocity = 0;
  float startZScale = 1;
};
