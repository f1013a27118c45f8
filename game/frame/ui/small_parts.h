#pragma once
#include "engine/render/mesh_renderer.h"
#include "engine/ui/ui_image.h"
#include "engine/ui/ui_text.h"

/// Says "no" to a click while the group on its object is switched off. Whatever else is on it stands after that group, and looks off too.
class UIClickDisabled : public UiPart, public PointerClickHandler {
 public:
  void OnPointerClick(const PointerEvent& event) override;
  BOOST_DESCRIBE_CLASS(UIClickDisabled, (UiPart), (), (), ())
};

// The rest is for scenes to use, though none does yet.

/// A text that doesn't break at its blanks.
class NotBreakableText : public Component {
 public:
  void FirstFrame() override;
  BOOST_DESCRIBE_CLASS(NotBreakableText, (Component), (), (), ())
};

/// A mesh of four corners, as authored.
class CustomMeshFilter : public Component {
 public:
  void FirstFrame() override;

  Ref<MeshRenderer> meshFilter;
  std::vector<Vec3> verts;
  std::vector<Vec2> uvs;
  std::vector<uint16_t> tris;

  BOOST_DESCRIBE_CLASS(CustomMeshFilter, (Component), (meshFilter, verts, uvs, tris), (), ())
};

/// Gives its mesh a place among what is drawn.
class MeshRenderedLayer : public Component {
 public:
  void FirstFrame() override;

  int orderInLayer = 0;

  BOOST_DESCRIBE_CLASS(MeshRenderedLayer, (Component), (orderInLayer), (), ())
};

/// Marks an object for scenes that name it; it does nothing.
class PanelSelector : public Component {
 public:
  BOOST_DESCRIBE_CLASS(PanelSelector, (Component), (), (), ())
};

/// A picture that differs between the two kinds of phones.
class IosAndroidGraphicsSwap : public Component {
 public:
  void Created() override { image->picture = android; }

  Ref<UiImage> image;
  PictureAsset ios, android;

  BOOST_DESCRIBE_CLASS(IosAndroidGraphicsSwap, (Component), (image, ios, android), (), ())
};

/// The edges of an interface element in the world.
struct UIExtension {
  static std::array<Vec3, 4> GetCorners(const UiRect& rect) { return rect.WorldCorners(); }      // bottom left, then clockwise
  static float MinX(const UiRect& rect) { return GetCorners(rect)[0].x; }
  static float MaxX(const UiRect& rect) { return GetCorners(rect)[2].x; }
  static float MinY(const UiRect& rect) { return GetCorners(rect)[0].y; }
  static float MaxY(const UiRect& rect) { return GetCorners(rect)[1].y; }
};
