#pragma once
#include "engine/render/camera.h"

class ClothSkinsManager;
class HoverFeedbackController;

/// The room that the player is in: a strip of floor between two walls, seen from the front.
class RoomBase : public Component {
 public:
  static inline Ref<RoomBase> instance;

  /// The floor rises towards the back.
  static constexpr float ROOM_PROJECTION_COF = 2.7475f;
  static float GetYFromZ(float z) { return z / ROOM_PROJECTION_COF; }
  static float GetZFromY(float y) { return y * ROOM_PROJECTION_COF; }

  void Created() override { instance = this; }

  float RoomWidthLeft = 7, RoomWidthRight = 7;         // units from x 0 to either end
  Ref<SceneObject> leftWall, rightWall;
  Ref<Camera> gameCamera;
  Ref<HoverFeedbackController> hoverFeedbackController;
  Ref<ClothSkinsManager> clothSkinsController;

  BOOST_DESCRIBE_CLASS(RoomBase, (Component), (leftWall, rightWall, gameCamera, hoverFeedbackController, clothSkinsController), (), ())
};
