#pragma once
#include "engine/ui/ui_image.h"

/// Comes down when an order has failed, and fills one of its indicators. It never ends a level.
class FoodFailPanel : public Component {
 public:
  struct FailIndicator {
    Ref<UiRect> rectTransform;
    Ref<UiImage> unfilledImage, filledImage;
  };

  void Init(int failThreshold);                // so many failures are shown
  void TryShowFail();

  Ref<UiRect> panel;
  std::vector<FailIndicator> failIndicators;

  BOOST_DESCRIBE_CLASS(FoodFailPanel, (Component), (panel, failIndicators), (), ())

 private:
  void AnimateIndicator();
  void MovePanel(float y);

  int failThreshold = 0, failCount = 0;
  size_t indicatorFillCount = 0;
};
BOOST_DESCRIBE_STRUCT(FoodFailPanel::FailIndicator, (), (rectTransform, unfilledImage, filledImage))
