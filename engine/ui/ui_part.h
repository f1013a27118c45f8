#pragma once
#include "engine/render/painter.h"
#include "engine/scene/component.h"
#include "engine/scene/tween.h"
#include "engine/ui/ui_rect.h"

/// Base of everything that belongs to a rectangle of the interface; adds the rectangle where none was authored.
/// Who overrides `Created`, `Enabled` or `Disabled` calls these first.
class UiPart : public Component {
 public:
  UiRect* Box() const;                           // the object's rectangle

  void Created() override;
  void Enabled() override;
  void Disabled() override;

  BOOST_DESCRIBE_CLASS(UiPart, (Component), (), (), ())

 private:
  mutable Ref<UiRect> box;
};

/// Something to be seen in the interface. Drawn in the order of the tree: later siblings and children on top.
class UiGraphic : public UiPart, public Tintable {
 public:
  /// `world` places the object's own space; `tint` holds the colour of groups around it, not yet its own.
  virtual void Draw(Painter& painter, const Mat34& world, const Color& tint) = 0;
  /// Whether a touch at this point of the object's own space meets it.
  virtual bool Catches(Vec2 local) const;
  /// The size at which it looks as it was made, for layouts. `width` is what it has, for texts that wrap.
  virtual Vec2 NaturalSize(float /*width*/) const { return {}; }

  Color GetColor() const override { return color; }
  void SetColor(const Color& value) override { color = value; }

  Color color;
  bool raycastTarget = true;                     // stops touches from reaching what lies behind

  BOOST_DESCRIBE_CLASS(UiGraphic, (UiPart), (color, raycastTarget), (), ())
};

/// How something looks through its parents: their opacity, tint and the squash of pressed buttons.
struct UiLook {
  Color tint;
  Color veil = Color::CLEAR;                     // mixed in, by its alpha
  Mat34 squash;                                  // applied in the world
  bool isSquashed = false;
  bool isInteractable = true;
};

/// A component that changes the look of its object and everything below.
class UiLookChanger {
 public:
  virtual ~UiLookChanger() = default;
  virtual void Change(UiLook& look) const = 0;
};

/// Fades, disables or lets touches through for everything below.
class UiGroup : public UiPart, public UiLookChanger, public Tintable {
 public:
  void Change(UiLook& look) const override { look.tint.a *= alpha; look.isInteractable &= interactable; }
  Color GetColor() const override { return {1, 1, 1, alpha}; }
  void SetColor(const Color& value) override { alpha = value.a; }

  float alpha = 1;
  bool interactable = true;                      // buttons and the like below react
  bool blocksRaycasts = true;                    // false: touches pass through all that lies below

  BOOST_DESCRIBE_CLASS(UiGroup, (UiPart), (alpha, interactable, blocksRaycasts), (), ())
};
