#pragma once
#include <vector>
#include "engine/ui/ui_rect.h"

// For scenes to use, though none does yet.

/// Gives a rectangle the height of its active parts, or a width that follows two others at a fixed shape.
class ContainerResize : public Component {
 public:
  void FirstFrame() override;
  void FrameStep() override;

  Ref<UiRect> rTransform;                      // gets the size
  std::vector<Ref<UiRect>> rtList;
  float padding = 0;
  bool aspectRatio = false;                    // by width
  float aspectPadding = 0;
  Vec2 aspectLimit{0, 1};                      // share of its first width, least and most
  Ref<UiRect> aspectTarget, aspectTarget2;

  BOOST_DESCRIBE_CLASS(ContainerResize, (Component),
                       (rTransform, rtList, padding, aspectRatio, aspectPadding, aspectLimit, aspectTarget, aspectTarget2), (), ())

 private:
  float aspect = 1, startSize = 0;
};

/// Once: as high as its content's parts reach.
class CanvasContainerResize : public Component {
 public:
  void FirstFrame() override;

  Ref<UiRect> contentTransform;

  BOOST_DESCRIBE_CLASS(CanvasContainerResize, (Component), (contentTransform), (), ())
};

/// Grows its object by the share of the canvas's width that a rectangle leaves free.
class ScalerUI : public Component {
 public:
  void Created() override { Scale(); }
  void FrameStep() override { Scale(); }

  Ref<UiRect> canvasTransform, rectTransform;

  BOOST_DESCRIBE_CLASS(ScalerUI, (Component), (canvasTransform, rectTransform), (), ())

 private:
  void Scale();
};

/// As large as another rectangle.
class MatchSizeDelta : public Component {
 public:
  void LateStep() override;

  Ref<UiRect> transformToMatch;
  float sizeMultiplier = 1;

  BOOST_DESCRIBE_CLASS(MatchSizeDelta, (Component), (transformToMatch, sizeMultiplier), (), ())
};
