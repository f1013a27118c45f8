#pragma once
#include <map>
#include "engine/physics/collider_2d.h"
#include "engine/render/drawable.h"
#include "engine/scene/template.h"
#include "game/frame/input/touchable.h"
#include "game/frame/progress/gifts_data_manager.h"

class ScaleByZ;

/// A gift box in a room: springs up, breathes until it is touched, and opens.
class GiftboxBase : public Touchable {
 public:
  bool CameraMovementAllowed() const override { return false; }
  bool WaitsForPlayer() const override { return true; }

  void Created() override;
  void FirstFrame() override;
  void FrameStep() override;

  GiftPtr giftData;
  GiftboxType type = GiftboxType::Coins;
  bool isNew = false;                          // it is heard, too
  Ref<ScaleByZ> scaleByZ;                      // may be none
  float scaleSmoothTime = 0.2f;                // seconds
  Ref<Collider2D> boxCollider;
  Ref<SceneObject> lid;
  Ref<SceneObject> pivot;                      // where stars fly when it opens

  BOOST_DESCRIBE_CLASS(GiftboxBase, (Touchable), (scaleByZ, scaleSmoothTime, boxCollider, lid, pivot), (), ())

 protected:
  void OnCoinsBoxOpen();
  void TakeGift();                             // it is the player's now
  void ShowStars(const SceneObject* at) const;

 private:
  Routine Appear();

  bool hasAppeared = false;
  float scale = 0, scaleVelocity = 0;
  float startZScale = 1;
};

/// Brings a thing for the room. What it looks like says what is in it.
class Giftbox : public GiftboxBase {
 public:
  void OnTouch(const PelTouchPtr& touch) override;
  void FirstFrame() override;
  void CheckNames(const NameFault& fault) const;

  Ref<SpriteRenderer> boxSprite, lidSprite;
  std::map<GiftboxType, std::vector<std::string>> looks;     // drawings with the parts #box and #lid: one for each gift, by its index

  BOOST_DESCRIBE_CLASS(Giftbox, (GiftboxBase), (boxSprite, lidSprite, looks), (), ())

 private:
  void Unlock();
  void LetBalloonsFly() const;
  void FlyApart();
};
