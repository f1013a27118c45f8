#pragma once
#include "engine/scene/template.h"
#include "engine/ui/ui_button.h"
#include "engine/ui/ui_image.h"
#include "engine/ui/ui_scroll_view.h"
#include "engine/ui/ui_skeleton.h"
#include "game/frame/progress/animal_types.h"
#include "game/frame/ui/hold_button.h"
#include "game/frame/ui/ui_burst.h"

/// A friend to choose, in front of some place and with the mask that it wears; or a place that waits for one.
class MaskSelectionAnimal : public Component {
 public:
  void InitActive(AnimalTypes type, const PictureAsset& place, const AnimationReference& idle);
  void InitInactive(const PictureAsset& place);
  void ShowCell(bool isShown);                 // with its friend in it
  void Celebrate() { selectionParticles->Play(); }

  // ---- The friend as it stands in the world ----
  Vec3 Place() const { return animal->Position(); }
  float Scale() const;

  void LateStep() override;

  AnimalTypes AnimalType = AnimalTypes::None;
  Ref<UiButton> button;
  Ref<UiImage> background;
  Ref<UiSkeleton> animal;
  Ref<UiImage> existingMask;
  Ref<UiBurst> selectionParticles;

  BOOST_DESCRIBE_CLASS(MaskSelectionAnimal, (Component), (button, background, animal, existingMask, selectionParticles), (), ())

 private:
  bool hasMask = false;
};

/// The grid of all friends, three rows high, of which four columns are seen. It is dragged sideways or moved by its arrows, and
/// comes to rest on a column.
class MaskAnimalSelectionController : public Component {
 public:
  /// The one that was tapped.
  Event<MaskSelectionAnimal*> OnAnimalSelected;
  void HideAllCells();                         // nobody is left, and the grid goes up
  void ResetSelection();                       // it comes down again, with everybody

  /// The first twelve fill four columns row by row, so that few friends stand side by side; then column follows column.
  struct Place { int column, row; };
  static Place PlaceOf(int index);

  void FirstFrame() override;
  void FrameStep() override;

  Template cell{"masks/friend"};
  std::vector<PictureAsset> selectionBackgrounds;
  PictureAsset freePlace;                      // for a friend that is still to come
  std::vector<AnimationReference> animalIdleAnimations;
  Ref<UiRect> backgroundObject;                // all of it
  Ref<UiScrollView> scrollArea;
  Ref<HoldButton> leftButton, rightButton;

  BOOST_DESCRIBE_CLASS(MaskAnimalSelectionController, (Component),
                       (cell, selectionBackgrounds, freePlace, animalIdleAnimations, backgroundObject, scrollArea, leftButton, rightButton), (), ())

 private:
  void AddCell(int index, AnimalTypes type);
  void Scroll(float units);
  void SnapToColumn();

  float onward = 0;                            // columns; which way an arrow moved the grid last
  std::vector<Ref<MaskSelectionAnimal>> selectionAnimals;
};
