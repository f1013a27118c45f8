#pragma once
#include "engine/audio/audio_source.h"
#include "engine/scene/scene.h"
#include "engine/ui/raycaster.h"
#include "engine/ui/ui_image.h"
#include "game/frame/progress/states.h"
#include "game/frame/scenes/scenes.h"

/// One paw print on the covered screen; the prints form a ring.
class LoadingScreenStep : public Component {
 public:
  Ref<LoadingScreenStep> last, next;
  Ref<UiImage> stepImage;

  BOOST_DESCRIBE_CLASS(LoadingScreenStep, (Component), (last, next, stepImage), (), ())
};

/// Every change of scene hides behind its cover:
///
///     SceneTransitionController::instance->CoverThen(this, [] { SceneTransitionController::instance->StartSceneLoad(Scenes::SecondRoom); });
///
/// The new scene opens the cover with `HideLoadingScreen` once it has set itself up.
class SceneTransitionController : public Component {
 public:
  static inline Ref<SceneTransitionController> instance;

  /// Closes the cover and goes on behind it, unless the owner has ended by then.
  void CoverThen(const Entity* owner, std::function<void()> goOn);
  void ShowLoadingScreen(bool showProgress, float delay);
  void HideLoadingScreen(float delay, bool fadeInSFX);
  /// Only while the screen is covered.
  void StartSceneLoad(Scenes scene);
  bool SceneLoadInProgress() const { return sceneLoadOperation != nullptr; }

  Event<> onScreenShown, onScreenHidden;
  static bool IsCovering() { return instance && instance->FadeActive; }
  /// For what the player shall see begin: `co_await` it. Where nothing covers the screen, it is over at once.
  static Routine UntilOpen();
  /// Nothing else is to be seen.
  static bool HidesAll();
  bool FadeActive = false;                   // from the start of the closing to the end of the opening
  static inline Scenes SceneToLoad = Scenes::PelmoraIntro;
  static inline Scenes SceneToUnload = Scenes::None;

  Raycaster* GetRaycaster() const { return raycaster.Get(); }
  UiImage* RaycastBlock() const { return raycastBlock.Get(); }

  void TrackScene();
  void TrackIntroScene();
  static std::string GetFoodSceneTrackingName(RestaurantType restaurant);

  void Created() override;
  void FrameStep() override;

 private:
  void SetCover(float size);
  void ShowCaption(bool isShown);
  void StepPaws();

  Ref<Raycaster> raycaster;
  Ref<UiImage> raycastBlock;                 // catches every touch while the cover moves
  Ref<UiImage> loadingText;
  std::vector<Ref<LoadingScreenStep>> pawPrints;
  Ref<UiRect> mask;                          // the cover
  Ref<SceneObject> screenParent;
  float transitionTime = 1;                  // seconds for each way
  SoundAsset transitionStart, transitionEnd;

  Ref<AudioSource> source;
  std::shared_ptr<SceneLoad> sceneLoadOperation;
  bool isCaptionShown = false;
  bool pawsShowing = false;
  float pawTimer = 0;                        // seconds since the last step
  size_t pawId = 0;

  BOOST_DESCRIBE_CLASS(SceneTransitionController, (Component), (), (),
                       (raycaster, raycastBlock, loadingText, pawPrints, mask, screenParent, transitionTime, transitionStart, transitionEnd))
};
