#pragma once
#include "engine/render/camera.h"
#include "engine/render/line_renderer.h"
#include "engine/render/particle_system.h"
#include "engine/scene/template.h"
#include "engine/ui/ui_button.h"
#include "game/creatures/skins/animal_clothes_manager.h"
#include "game/frame/progress/rewards_data.h"
#include "game/frame/ui/idle_hint.h"
#include "game/minigames/makeup/animal_make_ups_manager.h"
#include "game/minigames/makeup/make_up_animation_controller.h"
#include "game/minigames/makeup/make_up_face.h"
#include "game/minigames/makeup/make_up_panel_controller.h"

/// The make-up table. The player takes a tool and paints with it, one side of the face after the other; then the creature
/// wears that make-up, also in the rooms. It keeps no more than one of each kind.
///
/// make_up_controller.cpp: the table and the painting; make_up_hint.cpp: how it shows where and how to paint.
class MakeUpController : public Component {
 public:
  // ---- For its buttons ----
  void OnHomeClick();
  void OnCancelClick();                        // stops painting
  void OnCleanClick();                         // takes all make-up off: in another corner, as nobody is to do that on the way home

  void FirstFrame() override;
  void FrameStep() override;
  void Disabled() override;                    // a link may lead away at any time

  Ref<SkeletonRenderer> animal;
  Ref<AnimalMakeUpsManager> animalMakeUpsManager;
  Ref<AnimalClothesManager> animalClothesManager;
  Ref<MakeUpPanelController> makeupPanelController;
  Ref<MakeUpAnimationController> animController;
  Ref<Camera> makeUpCamera;
  Ref<SceneObject> face;                       // on the bone; make-up is measured in its space
  Ref<MakeUpFace> touchedFace;
  Ref<SceneObject> eyeTarget;                  // what the creature looks at
  Ref<SpriteRenderer> hint;                    // the tool rubs where it is to paint
  Ref<LineRenderer> hintRenderer;              // around that
  Ref<ParticleSystem> paintParticles, blushParticles;        // under the tool
  Template doneEffect{"fx/stars"};             // around the finished make-up
  Ref<UiImage> fade;
  Ref<UiButton> homeButton, cancelButton, cleanButton;
  Ref<IdleHint> idleHint;                      // not while it is painted: there the tool shows the way

  BOOST_DESCRIBE_CLASS(MakeUpController, (Component),
                       (OnHomeClick, OnCancelClick, OnCleanClick, animal, animalMakeUpsManager, animalClothesManager, makeupPanelController,
                        animController, makeUpCamera, face, touchedFace, eyeTarget, hint, hintRenderer, paintParticles, blushParticles, doneEffect,
                        fade, homeButton, cancelButton, cleanButton, idleHint), (), ())

 private:
  void ShowAnimal();
  void StartFacePaintEvent(MakeUpTool* tool);
  void StartSide(FaceDirection side);
  void DrawMakeUp(MakeUpTool* tool);
  void OnAreaComplete();
  void EndFacePaintEvent();
  void RemoveUnfinishedMakeUp();
  void RemoveCurrentMakeUp();
  void WaitAndRemoveMakeup(bool removeAllMakeUp);
  void ShowTable();
  void Tickle(Vec2 at);
  void StopPainting();
  ParticleSystem& Particles() const;
  Vec2 OnDrawing(Vec2 pixels) const;
  static Vec3 OnFace(Vec2 drawing);
  void RefreshAnimalSkeleton();
  void ToggleButton(UiButton& button, bool isShown);
  void CameraZoom(bool isNear);

  // ---- Where and how to paint ----
  void ShowOutline();
  void ShowHint();
  void HideHint(float delay);

  TableAsset<RewardsData> rewards{"RewardsData"};
  AnimalTypes type = AnimalTypes::None;
  Ref<MakeUpTool> activeTool;
  std::unique_ptr<MakeUpPaintArea> painting;    // only while the player paints
  bool isUnfinished = false;                   // some of it is on the face, and must not stay there
  int makeUpApplyIterations = 0;               // sides still to be painted
  FaceDirection currentDir = FaceDirection::Left;
  float checkTimer = 0, idleTimer = 0, swipeTimer = 0;       // seconds since the last check, stroke and swipe
  float swiped = 0;                            // pixels since the last swipe
  float tickledFor = 0;                        // seconds
  bool isOnFace = false;
  bool isHintShown = false, isHintDue = false;
  Vec2 lastDrawPos, lastPixels;                // of the stroke
};
