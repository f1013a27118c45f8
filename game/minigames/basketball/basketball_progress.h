#pragma once
#include "engine/data/describe.h"
#include "engine/scene/template.h"
#include "engine/ui/ui_image.h"
#include "game/minigames/basketball/run_rules.h"

/// The bar on which a creature walks towards the next trophy, one step for each basket.
class BasketballProgress : public Component {
 public:
  /// Also puts the portal's star among the levels of the trophies, when it is due.
  void InitTrophy(RunRules& rules, int starLevel);
  void SetAnimal(AnimalTypes who) { animalImage->picture = PictureAsset("icons/" + EnumName(who)); }
  void MoveToNewPos();
  void Restart();
  bool IsActive() const { return goalLevel > 0; }

  void FrameStep() override;

  std::vector<PictureAsset> trophies;
  PictureAsset star;
  Ref<UiRect> rectTransform;                   // from start to goal
  Ref<UiImage> animalImage;
  Ref<UiImage> trophyImage;                    // at the end of the bar
  Ref<SceneObject> stepPlaceholder;
  Template step;                               // a mark between two levels
  float moveTime = 1;                          // seconds

  BOOST_DESCRIBE_CLASS(BasketballProgress, (Component),
                       (trophies, star, rectTransform, animalImage, trophyImage, stepPlaceholder, step, moveTime), (), ())

 private:
  float PlaceOf(int place) const;
  void PutAnimal(float x);
  void InitSteps();

  int goalLevel = 0;                           // baskets to the goal; 0: no goal is left
  int steps = 0;                               // made
  float moveTimer = 0;
  bool isMoving = false;
};
