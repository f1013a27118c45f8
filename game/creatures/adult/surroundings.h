#pragma once
#include <cstdint>
#include "engine/base/math.h"
#include "engine/scene/entity.h"
#include "game/creatures/types.h"

class SceneObject;
class ToyBall;

/// What a grown creature asks of the room around it, and leaves there. Where there is no room, it stands on the usual floor.
struct Surroundings {
  static float FloorY(float z);
  static Vec2 WalkBounds();                          // the least and the largest x where it goes by itself
  static uint32_t GroundLayers();
  static bool IsInView(const SceneObject* object);
  /// It stands where creatures let each other be.
  static bool IsQuietPlace(float x);
  static Ref<ToyBall> Ball();                        // none until the player has earned it

  static void ShowPoof(const Vec3& position);
  static void ShowStars(const Vec3& position);
  /// True when it became a poop.
  static bool AddTrash(const Vec3& position, bool forcePoop);
  static void ShowGamesButton();
  static void StopHover();
  static void UpdateTeleportStatus(AnimalTypes type);
};
