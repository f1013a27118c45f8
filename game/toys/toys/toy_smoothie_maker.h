#pragma once
#include "engine/render/particle_system.h"
#include "game/frame/progress/states.h"
#include "game/toys/draggable_toy_part.h"
#include "game/toys/draggable_toy_part_target.h"
#include "game/toys/toy_base.h"

class ToySmoothieMaker;

BOOST_DEFINE_ENUM_CLASS(SmoothieFruitColor, Red, Yellow, Blue, Pink, Purple, Green, Orange)

struct SmoothieFruitColorData {
  SmoothieFruitColor colorName = SmoothieFruitColor::Red;
  Color colorValue;
};
BOOST_DESCRIBE_STRUCT(SmoothieFruitColorData, (), (colorName, colorValue))

/// What two colours give, in either order: one of the results.
struct SmoothieColorMix {
  SmoothieFruitColor primary = SmoothieFruitColor::Red, secondary = SmoothieFruitColor::Red;
  std::vector<SmoothieFruitColorData> results;
};
BOOST_DESCRIBE_STRUCT(SmoothieColorMix, (), (primary, secondary, results))

/// The colour of these fruits, blended. Three colours give a surprise, more are black, so the toy's fruits share three.
Color MixSmoothie(const std::vector<SmoothieFruitColorData>& fruits, const std::vector<SmoothieColorMix>& mixes);

class SmoothieMakerFruit : public DraggableToyPart {
 public:
  void Show(float delay, float alpha) override;
  void PlayPartPlacementSound() override;

  SmoothieFruitColorData fruitColor;

  BOOST_DESCRIBE_CLASS(SmoothieMakerFruit, (DraggableToyPart), (fruitColor), (), ())
};

class SmoothieMakerButton : public Touchable {
 public:
  void OnTouch(const PelTouchPtr& touch) override;

  Ref<ToySmoothieMaker> smoothieMaker;

  BOOST_DESCRIBE_CLASS(SmoothieMakerButton, (Touchable), (smoothieMaker), (), ())
};

/// A juice bar. The player drags fruits into the jar and presses the button; left alone, it takes some by itself. A full jar
/// is enough for three creatures, also after the game was closed.
class ToySmoothieMaker : public ToyBase {
 public:
  void Init() override;
  bool CameraMovementAllowed() const override { return state == ToyState::Empty; }
  bool TransferTouch() const override { return state == ToyState::Equipped; }        // on to the fruits and the button
  void Nudge() override;
  bool AnimalCanBeRemovedManually() const override { return !IsWorking && !autoBlendStart; }
  bool CanInteractWithParts() const override { return !IsWorking; }
  void BeginEquip(AnimalBehaviour* creature) override;
  void EndEquip() override;
  void BeginRemove() override;
  void EndRemove() override;
  void FrameStep() override;
  void TryForceRemove() override;

  void PlayButtonClick();
  void StartBlending();

  std::vector<Ref<SpriteRenderer>> tintableRenderers;    // what shows the smoothie: white pictures
  std::vector<Ref<SpriteRenderer>> aditionalRenderers;   // glass
  Ref<ParticleSystem> juiceParticles;          // from the spout into the cup
  Ref<ParticleSystem> bubbleParticles;         // the fuller the jar, the more
  std::vector<PictureAsset> bubbleMaterials;   // one of them for each visit to the room
  Ref<SceneObject> blenderBottom;              // shrinks with what is blended
  Ref<DraggableToyPartTarget> ingredientTarget;          // the jar
  std::vector<Ref<SmoothieMakerFruit>> ingredients;
  float autoUseAfterInactivityTime = 4;        // seconds
  std::vector<SmoothieColorMix> colorMixes;

  SmoothieMakerFill fillAmount = SmoothieMakerFill::Empty;
  bool autoBlendStart = false;                 // it is filling itself
  bool IsWorking = false;                      // blends, pours, or somebody drinks

  BOOST_DESCRIBE_CLASS(ToySmoothieMaker, (ToyBase),
                       (tintableRenderers, aditionalRenderers, juiceParticles, bubbleParticles, bubbleMaterials,
                        blenderBottom, ingredientTarget, ingredients, autoUseAfterInactivityTime, colorMixes), (), ())

 private:
  enum Track { BLENDER_TRACK, CUP_TRACK, BUTTON_TRACK };
  float PlayOn(Track track, const char* animation, bool loop = false);     // its length, seconds

  void ShowIngredients();
  void HideIngredients();
  void AutoAddIngredients();
  void SetColor();
  void ShowColor(const Color& color);
  void PlayBlendingAnimations();
  void PourJuice();
  void PlayAnimalDrinkAnimations();
  void ReduceFillAmount();
  void RemoveAnimalOnDrinkEnd();
  void SetInitialFill();
  void PlayBubbleParticles(float rate);
};
