#pragma once
#include <span>
#include <vector>
#include "engine/scene/component.h"
#include "engine/ui/pointer.h"

/// Finds what lies under a point of the screen. The first raycaster in the order with any hit wins.
class Raycaster : public Component {
 public:
  ~Raycaster() override;
  /// Adds what it finds, front-most first.
  virtual void Cast(Vec2 pixels, std::vector<PointerHit>& hits) = 0;
  /// Higher ones are asked first.
  virtual int Priority() const = 0;

  void Enabled() override;
  void Disabled() override;

  BOOST_DESCRIBE_CLASS(Raycaster, (Component), (), (), ())
};

/// For the canvas on the same object. Every canvas gets one; author it where something refers to it.
class UiRaycaster : public Raycaster {
 public:
  void Cast(Vec2 pixels, std::vector<PointerHit>& hits) override;
  int Priority() const override;

  BOOST_DESCRIBE_CLASS(UiRaycaster, (Raycaster), (), (), ())
};

/// For objects with 2D colliders, as the camera on the same object sees them. Asked after all canvases.
class WorldRaycaster : public Raycaster {
 public:
  void Cast(Vec2 pixels, std::vector<PointerHit>& hits) override;
  int Priority() const override { return -(1 << 20); }

  uint32_t layers = ~0u;

  BOOST_DESCRIBE_CLASS(WorldRaycaster, (Raycaster), (layers), (), ())
};

class Raycasters {
 public:
  /// All active ones, in the order in which they are asked.
  static const std::vector<Raycaster*>& All();
  /// The front-most thing at a point; its object is empty when there is none.
  static PointerHit HitAt(Vec2 pixels);
  /// By a list of one's own: the first with any hit wins.
  static PointerHit HitAt(Vec2 pixels, std::span<const Ref<Raycaster>> list);
};
