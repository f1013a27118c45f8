#pragma once
#include "engine/ui/ui_image.h"

/// Dims the screen behind an open popup and keeps touches from what lies under it.
class Fade : public Component {
 public:
  static inline Ref<Fade> instance;

  /// Under the parent, just below its child at `index`.
  void SetParent(SceneObject* parent, int index);
  /// Begins to dim or to clear; touches are caught at once.
  void InstantFade(bool fadeIn);

  void Created() override;
  void FrameStep() override;

  Ref<UiImage> bg;                           // covers the screen

 private:
  float fadeTime = 0.3f;                     // seconds
  Color black{0.47f, 0.2f, 0.38f, 0.45f};         // the warm shade of the outlines
  float timer = 0;
  bool toBlack = false;

  BOOST_DESCRIBE_CLASS(Fade, (Component), (bg), (), (fadeTime, black))
};
