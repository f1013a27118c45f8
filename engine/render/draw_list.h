#pragma once
#include <vector>
#include "engine/render/camera.h"
#include "engine/render/drawable.h"

class SpriteMask;
class DrawRecorder;
class Scout;

/// Everything that is shown in the world, brought into drawing order for one camera at a time.
class DrawList {
 public:
  static void Add(Drawable* drawable);
  static void Remove(Drawable* drawable);
  static void Add(SpriteMask* mask);
  static void Remove(SpriteMask* mask);

  /// Records what the camera sees; returns how many things that are.
  static int Draw(const Camera& camera, DrawRecorder& recorder);
  /// Shows the scout what reaches out of the camera's view, up to `margin` beside it (left and right, in units).
  static void LookAhead(const Camera& camera, Vec2 margin, Scout& scout);
  static bool Sees(const Camera& camera, const Drawable& drawable);

 private:
  struct Entry {
    Drawable* drawable;
    uint32_t sceneOrder;           // grows along the scene's tree
    const SpriteMask* mask;        // the innermost one around it
  };
  static void NumberObjects();
  static void ChangeMask(const SpriteMask* from, const SpriteMask* to, DrawRecorder& recorder);

  static std::vector<Entry>& Entries();
};
