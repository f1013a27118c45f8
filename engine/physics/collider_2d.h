#pragma once
#include <vector>
#include "engine/scene/component.h"
#include "engine/scene/scene_object.h"

/// A flat shape seen from the front, to find what lies under a finger. Follows its object's x, y, turn and scale; z only
/// says what lies in front.
class Collider2D : public Component {
 public:
  enum class Kind { Box, Circle, Capsule, Polygon };

  void Enabled() override;
  void Disabled() override;

  const std::string& Tag() const { return Object()->tag; }
  bool Contains(Vec2 world) const;
  bool Overlaps(const Collider2D& other) const;
  /// The box around it in the world.
  Rect Bounds() const;

  Kind kind = Kind::Box;
  Vec2 center;
  Vec2 size{1, 1};                         // box, capsule (along its longer side)
  float radius = 0.5f;                     // circle
  std::vector<Vec2> points;                // polygon: its corners in order, of any form
  bool reportsTriggers = false;            // its object's ContactHandler2D hears what it touches

  /// In the world: a point, a line or an outline, with everything so near to it.
  struct Form {
    std::vector<Vec2> points;
    float reach = 0;
    Rect bounds;
    void FindBounds();
    bool Touches(const Form& other) const;
  };

  BOOST_DESCRIBE_NESTED_ENUM(Kind, Box, Circle, Capsule, Polygon)
  BOOST_DESCRIBE_CLASS(Collider2D, (Component), (kind, center, size, radius, points, reportsTriggers), (), ())

 private:
  friend class Physics2D;
  void Place(Form& form) const;
  std::vector<Ref<Collider2D>> touched;    // as last reported
};

/// Hears what an object's Collider2D with `reportsTriggers` touches, once a physics step.
class ContactHandler2D {
 public:
  virtual ~ContactHandler2D() = default;
  virtual void TriggerEntered2D(Collider2D* /*other*/) {}
  virtual void TriggerStays2D(Collider2D* /*other*/) {}
  virtual void TriggerExited2D(Collider2D* /*other*/) {}
};

/// Finds active, enabled shapes, the front one first: smaller z, then what is drawn later.
class Physics2D {
 public:
  static constexpr uint32_t ALL_LAYERS = ~0u;

  static Collider2D* FindAt(Vec2 world, uint32_t layers = ALL_LAYERS);
  static std::vector<Collider2D*> FindAllAt(Vec2 world, uint32_t layers = ALL_LAYERS);
  static std::vector<Collider2D*> FindInBox(Vec2 center, Vec2 size, uint32_t layers = ALL_LAYERS);
  static std::vector<Collider2D*> FindInCircle(Vec2 center, float radius, uint32_t layers = ALL_LAYERS);

 private:
  friend class Collider2D;
  friend void RegisterPhysics();
  struct Entry;
  static std::vector<Entry>& Entries();    // up to date
  static std::vector<Collider2D*> Find(const Collider2D::Form& form, uint32_t layers);
  static void ReportTriggers();
};
