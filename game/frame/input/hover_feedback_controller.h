#pragma once
#include <vector>
#include "engine/render/gradient.h"
#include "engine/scene/component.h"

class HoverFeedback;
class SceneObject;

/// Knows what creatures can be dropped on in a room, and lets the thing below the carried creature swell.
class HoverFeedbackController : public Component {
 public:
  static inline Ref<HoverFeedbackController> instance;

  void AddNewHoverFeedback(HoverFeedback* feedback);
  void StopActiveHover();
  static void StopHover();                     // where there is a controller
  /// The registered one on this object; null when there is none or it isn't active.
  HoverFeedback* TryMatchInstance(const SceneObject* object) const;
  /// Below the carried creature, and free; becomes the active one.
  bool CheckForNewHoverFeedback(HoverFeedback*& found);
  /// How things swell, by a share from 0 to 1.
  float Swell(float share) const;

  void Created() override;
  void FrameStep() override;

  std::vector<Ref<HoverFeedback>> hoverFeedbackComponents;
  std::vector<Curve> animationCurves;          // the first counts

  BOOST_DESCRIBE_CLASS(HoverFeedbackController, (Component), (hoverFeedbackComponents, animationCurves), (), ())

 private:
  Ref<HoverFeedback> activeHoverFeedback;
};
