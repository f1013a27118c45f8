#pragma once
#include <deque>
#include "engine/scene/template.h"

/// The beanstalk beside which the creature climbs: grows ahead of the view, piece by piece, up to the gift.
class BeanStalkController : public Component {
 public:
  struct StalkPart {
    float xOffset = 0;
    Template prefab;
    BOOST_DESCRIBE_CLASS(StalkPart, (), (xOffset, prefab), (), ())
  };

  void SetTop(float worldHeight) { top = worldHeight; }        // no piece reaches higher
  void Reposition(float distance);             // the world is lowered by so much

  void FirstFrame() override;
  void FrameStep() override;

  std::vector<StalkPart> prefabs;              // one of them each, at random
  float height = 1;                            // of a piece, units; as two rows, so that it ends right below the gift
  Ref<SceneObject> target;                     // the view

  BOOST_DESCRIBE_CLASS(BeanStalkController, (Component), (prefabs, height, target), (), ())

 private:
  bool MustGrow() const;
  void SpawnStalk();

  std::deque<Ref<SceneObject>> parts;          // from below
  float screenHeight = 0;                      // half of the view, units
  float currentHeight = 0;                     // of the stalk's end
  float top = INFINITY;
};
