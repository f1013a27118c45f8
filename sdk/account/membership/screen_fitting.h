#pragma once
#include <vector>
#include "engine/ui/ui_text.h"

/// Moves an element, and those pinned to it, sideways out of the screen's cutouts; again whenever the device is turned.
class CutoutDetectionUI : public UiPart {
 public:
  void CarryFromNotch();
  void CarryFromNotchDelayed();                  // now and twice more, as the layout may still settle

  void Created() override;

  BOOST_DESCRIBE_CLASS(CutoutDetectionUI, (UiPart), (), (), (pinnedTransforms, delayedDetection))

 private:
  void Init();
  void MoveAll(float x);
  static float OverlapWidth(Vec2 min, Vec2 max, const Rect& cutout);

  std::vector<Ref<UiRect>> pinnedTransforms;
  float delayedDetection = 0;                    // seconds until the first look
  Vec2 originalAnchoredPosition;
  std::vector<Vec2> pinnedTransformsPositions;
  bool initialized = false;
};

/// Two titles that shrink to fit end with letters of one size, the smaller one.
class TitleSize : public UiPart {
 public:
  static void SetTitleSize();

  BOOST_DESCRIBE_CLASS(TitleSize, (UiPart), (), (), (otherText))

 private:
  Routine Match();

  Ref<UiText> otherText;
};
