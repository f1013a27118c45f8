#pragma once
#include "engine/render/gradient_quad.h"
#include "game/minigames/merge/merge_game_data.h"

/// Something behind the platforms of the merge game: shown at certain heights, it then sinks past as the board rises.
class MergeBackgroundObject : public Component {
 public:
  struct HeightAndPosition {
    int cameraHeight = 0;
    Vec3 spawnPosition;
    float zRotation = 0;
    int every = 0;                             // comes again after so many rises; 0: only once
    bool IsAt(int height) const;
    BOOST_DESCRIBE_CLASS(HeightAndPosition, (), (cameraHeight, spawnPosition, zRotation, every), (), ())
  };
  void SpawnOrMove(int cameraHeight);
  bool IsShown() const { return Object()->IsActiveSelf(); }
  float MovePositionY() const { return movePositionY; }  // where it is, or will be after its way

  std::vector<HeightAndPosition> heightsAndPositions;
  float scrollSpeed = 2;                       // units for two rises
  float yPositionToHide = -9;
  bool isRespawned = true;                     // may come again

  BOOST_DESCRIBE_CLASS(MergeBackgroundObject, (Component), (heightsAndPositions, scrollSpeed, yPositionToHide, isRespawned), (), ())

 private:
  float movePositionY = 0;
  bool wasSpawned = false;
};

/// One that flies to a place and back.
class MergeBackgroundObjectAnimated : public MergeBackgroundObject {
 public:
  void Enabled() override;

  Ref<SpriteRenderer> movedObject;
  Vec3 moveToPosition;                         // in its own space
  float speed = 10;                            // hundredths of the way in a second

  BOOST_DESCRIBE_CLASS(MergeBackgroundObjectAnimated, (MergeBackgroundObject), (movedObject, moveToPosition, speed), (), ())
};

/// Behind the merge game: first the inside of a room, then its roof sinks past, and above it lies the open sky.
class MergeBackgroundController : public Component {
 public:
  void Init(const MergeGameData* gameData);
  void SetHeight(int cameraHeight);
  float WallBehind(float y) const;             // 0..1: none above the roof's edge
  void LateStep() override;

  Ref<GradientQuad> sky, wall;
  Ref<SceneObject> room;                       // all that is below the roof; its upper edge is at its object
  Ref<MergeBackgroundObject> roof;
  std::vector<Ref<MergeBackgroundObject>> backgroundObjects;

  BOOST_DESCRIBE_CLASS(MergeBackgroundController, (Component), (sky, wall, room, roof, backgroundObjects), (), ())

 private:
  void Color(GradientQuad& quad, const Gradient& gradient, int height, float seconds);

  const MergeGameData* data = nullptr;
  bool isRoomVisible = true;
  int roofHeight = 0;                          // at which it was first seen
};
