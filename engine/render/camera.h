#pragma once
#include "engine/scene/component.h"
#include "engine/scene/scene_object.h"

/// Looks along +z from its object. Orthographic unless `fieldOfView` is set.
class Camera : public Component {
 public:
  static Camera* Main();                   // the active one tagged "MainCamera", else the first

  void Created() override;
  void Destroyed() override;

  float HalfHeight() const { return orthographicSize; }
  float HalfWidth() const { return orthographicSize * Aspect(); }
  float Aspect() const;                    // of the screen, this frame
  Vec2 ToScreen(const Vec3& world) const;  // pixels from the bottom left
  Vec3 ToWorld(Vec2 screen, float worldZ = 0) const;
  Vec2 ToViewport(const Vec3& world) const;   // 0..1
  Vec3 FromViewport(Vec2 share, float worldZ = 0) const;
  Rect View(float worldZ = 0) const;       // what it sees at that depth
  static const std::vector<Camera*>& All();   // also inactive ones

  float orthographicSize = 5;              // half of what it shows from bottom to top, in units
  float fieldOfView = 0;                   // degrees from bottom to top; 0: orthographic
  int order = 0;                           // cameras draw one after another
  uint32_t layers = ~0u;                   // which layers it sees
  Color background = Color::CLEAR;         // clear: what earlier cameras drew stays

  BOOST_DESCRIBE_CLASS(Camera, (Component), (orthographicSize, fieldOfView, order, layers, background), (), ())
};

/// The window's drawable area, in pixels, as of this frame.
class Screen {
 public:
  static int Width() { return width; }
  static int Height() { return height; }
  static float Aspect() { return float(width) / float(height); }

 private:
  friend class Renderer;
  static inline int width = 1280, height = 720;
};
