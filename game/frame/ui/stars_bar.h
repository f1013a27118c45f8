#pragma once
#include "engine/ui/ui_button.h"
#include "engine/ui/ui_image.h"
#include "engine/ui/ui_text.h"
#include "game/frame/progress/animal_types.h"

/// Counts what has been found for a locked creature: the portal's stars, or the stickers of a reward egg.
class StarsBar : public Component {
 public:
  void Show(int starsCount, AnimalTypes lockedAnimal);
  /// Shows the new count with a pulse; the tween completes after it.
  Tween ChangeStars(int starsCount);
  void Flash();                                // look here
  void Hide();
  void SetIcon(const PictureAsset& icon) { barIcon->picture = icon; }
  Event<>& OnBarClick() { return barButton->onClick; }
  bool Interactable() const { return barButton->interactable; }
  void SetInteractable(bool value) { barButton->SetInteractable(value); }

  AnimalTypes LockedAnimal = AnimalTypes::None;            // whose things it counts now

  Ref<UiText> starCountText;
  Ref<UiImage> starsBar, barIcon;
  Color flashColor{1, 0.75f, 0.35f, 1};
  Ref<UiButton> barButton;

  BOOST_DESCRIBE_CLASS(StarsBar, (Component), (starCountText, starsBar, barIcon, flashColor, barButton), (), ())

 private:
  bool isAnimationPlaying = false;
};
