#pragma once
#include "engine/render/painter.h"
#include "engine/scene/component.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/tween.h"

/// Base of every component that shows something in the world. Drawn by sorting order, then z (far first), then the
/// order in the scene. A class that draws many pictures sorts as one.
/// A class that overrides `Enabled` or `Disabled` calls this one's first.
class Drawable : public Component, public Tintable {
 public:
  void Enabled() override;
  void Disabled() override;
  ~Drawable() override;
  virtual void Draw(Painter& painter) = 0;
  /// What it covers in the world. Things outside the camera's view aren't drawn.
  virtual Rect Bounds() const = 0;

  Color GetColor() const override { return color; }
  void SetColor(const Color& value) override { color = value; }

  int sortingOrder = 0;
  Color color;

  /// Lies in the view of any camera now, whether frames are drawn or not.
  bool IsVisible() const;

  BOOST_DESCRIBE_CLASS(Drawable, (Component), (sortingOrder, color), (), ())

 private:
  friend class DrawList;
  int place = -1;                  // in the list of what is shown
};

/// Tells when what its object shows comes into the view of any camera, and when it has left them all.
class ViewWatcher : public Component {
 public:
  void LateStep() override;
  Event<bool> onChanged;

  BOOST_DESCRIBE_CLASS(ViewWatcher, (Component), (), (), ())

 private:
  bool inView = false;
};

/// Shows one picture at its object.
class SpriteRenderer : public Drawable {
 public:
  void Draw(Painter& painter) override;
  Rect Bounds() const override;

  PictureAsset sprite;             // none shows nothing
  bool flipX = false, flipY = false;
  Vec2 size;                       // drawing pixels; zero: the picture's own. Larger with `tiled` repeats it.
  bool tiled = false;
  bool additive = false;

  BOOST_DESCRIBE_CLASS(SpriteRenderer, (Drawable), (sprite, flipX, flipY, size, tiled, additive), (), ())

 private:
  Rect LocalArea() const;
};
