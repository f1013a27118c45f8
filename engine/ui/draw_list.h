#pragma once
#include <vector>
#include "engine/ui/ui_canvas.h"
#include "engine/ui/ui_image.h"

/// Everything that a canvas shows, flat and in drawing order. Made again only when its tree changed.
struct UiCanvas::DrawList {
  /// Adds the elements that catch touches at a point of the canvas's world, front-most first.
  void FindAt(Vec2 point, std::vector<SceneObject*>& found) const;
  void Draw(Painter& painter);
  void Refresh(const SceneObject* root);

 private:
  enum class Kind : uint8_t { Graphic, PushMask, PopMask };
  struct Item {
    Kind kind = Kind::Graphic;
    int look = 0;
    int outerMask = -1;                          // the item that pushed the mask around it
    Ref<UiGraphic> graphic;
    Ref<UiMask> mask;
  };
  /// A place in the tree from which the look changes.
  struct Look {
    int outer = -1;
    Ref<Component> owner;
    const UiLookChanger* changer = nullptr;      // a side of the owner
    Ref<UiGroup> group;                          // the owner, if it is one
    UiLook now;
  };
  /// An inner canvas with an order of its own, which lies over everything else.
  struct Raised {
    const SceneObject* object;
    int look;
    int order;
  };
  void Collect(const SceneObject* object, int look, int mask, const SceneObject* top);

  std::vector<Item> items;
  std::vector<Look> looks;
  std::vector<Raised> raised;                    // while collecting
  std::vector<Rect> visible;                     // while drawing
  uint32_t tree = 0;
};
