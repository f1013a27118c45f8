#pragma once
#include "engine/render/camera.h"
#include "engine/render/drawable.h"

/// A stretch of the jumper's backdrop, in layers that move past at speeds of their own. It shows while the climb is near it,
/// and on until what `visibilityObject` names has left the view; one that goes hand over hand climbs along instead. Hangs on
/// the camera.
class BackgroundChunk : public Component {
 public:
  struct BackgroundLayer {
    float distance = -0.2f;                    // of the climb, by which it moves in the view: downwards, the more the nearer
    float distanceFromCam = 25;                // its depth
    float offsetFromY = 0;
    Ref<SceneObject> backgroudLayerObject;
    BOOST_DESCRIBE_CLASS(BackgroundLayer, (), (distance, distanceFromCam, offsetFromY, backgroudLayerObject), (), ())
  };

  void Init(float shiftDistance) { repositionDistance = shiftDistance; }
  void SetJumperChunkIndex(int value) { jumperChunkIndex = value; }
  void FrameStep() override;

  std::vector<BackgroundLayer> layers;
  int chunkIndex = 0;                          // shift of the world at which it is in the middle
  int visibilityDistance = 2;                  // shifts to either side
  bool handOverHand = false;
  bool useVisibility = false;
  Ref<SpriteRenderer> visibilityObject;
  Ref<Camera> gameCamera;

  BOOST_DESCRIBE_CLASS(BackgroundChunk, (Component),
                       (layers, chunkIndex, visibilityDistance, handOverHand, useVisibility, visibilityObject, gameCamera), (), ())

 private:
  void Show(bool shown);

  float repositionDistance = 0;                // units; 0: the level hasn't begun
  int jumperChunkIndex = 0;
  bool active = true;
};

/// Flies on and on, as rockets, balloons and clouds do.
class JumperRocket : public Component {
 public:
  void FrameStep() override;

  Vec3 speed;                                  // units a second

  BOOST_DESCRIBE_CLASS(JumperRocket, (Component), (speed), (), ())
};
