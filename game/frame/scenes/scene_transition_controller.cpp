/*
 * Hides each change of scene behind a mask that grows over the screen and shrinks again.
 * `CoverThen` closes it and, once `onScreenShown` is raised, runs the callback, which usually
 * calls `StartSceneLoad`. That brings in the loading scene, whose controller unloads
 * `SceneToUnload` and loads `SceneToLoad`; the arriving scene then calls `HideLoadingScreen`.
 * `FrameStep` watches over the load and moves the paw prints, while `FadeActive` stays true from
 * the first step of closing to the end of opening.
 */
#include "game/frame/scenes/scene_transition_controller.h"
#include "engine/base/find.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "engine/scene/tween.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/ui/global_message.h"
#include "sdk/analytics/google_analytics.h"
#include "sdk/analytics/tracking_manager.h"
#include "sdk/util/single_instance.h"

namespace {

constexpr float MASK_SCALE = 12500;                        // the closed cover, canvas units
constexpr float CAPTION_THRESHOLD = MASK_SCALE / 2;        // a cover larger than this fills the screen and shows the caption
constexpr float PAW_UPDATE_INTERVAL = 0.6f;                // seconds
constexpr float CAPTION_IN_TIME = 0.4f, CAPTION_OUT_TIME = 0.6f, PAWS_OUT_TIME = 0.5f;

void SetAlpha(const Ref<LoadingScreenStep>& print, float alpha) {
  if (print && print->stepImage) print->stepImage->SetColor({1, 1, 1, alpha});
}

/// Stands in, unseen, for a part that a damaged template lacks: the scenes change all the same.
template <class Part>
void FillGap(Ref<Part>& part, SceneObject* parent) {
  if (part) return;
  SceneObject* object = SceneObject::Create("Missing", parent);
  object->SetLocalScale(0);
  part = object->Add<Part>();
}

}  // namespace

void SceneTransitionController::Created() {
  // A surplus controller stops here, before it touches its parts or reports a scene.
  if (!KeepSingle(this, instance)) return;
  source = Find<AudioSource>();
  FillGap(source, Object());
  FillGap(raycastBlock, Object());
  FillGap(loadingText, Object());
  // The mask has to be filled before the next line, which may take its object as the screen's
  // parent.
  FillGap(mask, Object());
  if (!screenParent) screenParent = mask->Object();
  // `StepPaws` uses `stepImage` of these prints unchecked, so prints without one must go.
  std::erase_if(pawPrints, [](const Ref<LoadingScreenStep>& print) { return !print || !print->stepImage; });
  // Matches `isCaptionShown`, which starts as false.
  loadingText->SetColor({1, 1, 1, 0});
  TrackIntroScene();
}

// ---- The cover ----

void SceneTransitionController::CoverThen(const Entity* owner, std::function<void()> goOn) {
  // The handler needs its own id to remove itself, but `Add` returns the id only after the handler
  // is made; the shared number bridges that.
  auto id = std::make_shared<int>();
  *id = onScreenShown.Add(owner, [this, id, goOn = std::move(goOn)] {
    // Without this, the next closing would run the old callback again and start a change nobody
    // asked for.
    onScreenShown.Remove(*id);
    goOn();
  });
  ShowLoadingScreen(true, 0);
}

void SceneTransitionController::ShowLoadingScreen(bool showProgress, float delay) {
  // Set before the delay, so that `IsCovering` is true and touches are caught even while the mask
  // still waits.
  FadeActive = true;
  raycastBlock->raycastTarget = true;
  screenParent->SetActive(true);
  if (SoundController::instance) SoundController::instance->FadeOutSFX();
  if (GlobalMessage::IsActive()) GlobalMessage::instance->HideMessage();
  source->PlayOnce(transitionStart);

  Tweens::Cancel(mask->Object());
  // Starting from the present width lets a half-open cover close without a jump. From width 0 with
  // a time of 1 second, the fourth-power ease passes the caption's threshold of 6250 after about
  // 0.84 seconds, as 0.84 to the fourth is about 0.5.
  Tweens::Value(mask->Object(), mask->Width(), MASK_SCALE, transitionTime, [this](float size) {
    SetCover(size);
    if (size > CAPTION_THRESHOLD) ShowCaption(true);
  }).SetEase(Ease::InQuart).SetDelay(delay).OnComplete([this, showProgress] {
    // The paws wait for the full cover; only then may listeners change the scene.
    pawsShowing = showProgress;
    onScreenShown.Raise();
  });
}

void SceneTransitionController::HideLoadingScreen(float delay, bool fadeInSFX) {
  TrackingManager::SaveSessionTrackingData();
  if (fadeInSFX && SoundController::instance) SoundController::instance->FadeInSFX();
  source->PlayOnce(transitionEnd);

  Tweens::Cancel(mask->Object());
  Tweens::Value(mask->Object(), mask->Width(), 0, transitionTime, [this](float size) { SetCover(size); })
      .SetEase(Ease::InSine).SetDelay(delay)
      .OnStart([this] { ShowCaption(false); })
      .OnComplete([this] {
        raycastBlock->raycastTarget = false;
        FadeActive = false;
        screenParent->SetActive(false);
        onScreenHidden.Raise();              // last: who hears of it may cover the screen again
      });
}

Routine SceneTransitionController::UntilOpen() {
  if (IsCovering()) co_await Until([] { return !IsCovering(); });
}

// `IsCovering` is true from the start of closing, when the scene can still be seen, so the width
// has to pass 6250 as well.
bool SceneTransitionController::HidesAll() { return IsCovering() && instance->mask->Width() > CAPTION_THRESHOLD; }

void SceneTransitionController::SetCover(float size) { mask->SetSize({size, size}); }

void SceneTransitionController::ShowCaption(bool isShown) {
  // The closing tween calls this at each step beyond the threshold; without the check the fade
  // would restart every time.
  if (isCaptionShown == isShown) return;
  isCaptionShown = isShown;
  Tweens::Cancel(loadingText->Object());
  // `isShown` doubles as the target alpha, 1 or 0.
  Tweens::Fade(loadingText->Object(), isShown, isShown ? CAPTION_IN_TIME : CAPTION_OUT_TIME).SetEase(isShown ? Ease::OutCubic : Ease::InSine);
}

// ---- The change of scenes ----

void SceneTransitionController::StartSceneLoad(Scenes scene) {
  // Stored before the check below: the loading scene reads it only once the old scene is gone, so
  // a later call can still redirect the change.
  SceneToLoad = scene;
  if (sceneLoadOperation) return;            // the change under way goes there instead
  // Has to be read before the loading scene comes in. A scene whose name is no value of the enum
  // gives `None`.
  SceneToUnload = EnumFromName<Scenes>(SceneLoader::ActiveName()).value_or(Scenes::None);
  // Additive, so the old scene stays until the loading scene's controller unloads it. `FrameStep`
  // allows the activation.
  sceneLoadOperation = SceneLoader::Load(EnumName(Scenes::LoadingScene), LoadMode::Additive, false);
}

void SceneTransitionController::FrameStep() {
  if (sceneLoadOperation) {
    if (sceneLoadOperation->progress >= 0.9f) sceneLoadOperation->allowActivation = true;
    if (sceneLoadOperation->done) {
      sceneLoadOperation = nullptr;
      // Reports the destination, from `SceneToLoad`, although only the loading scene has arrived
      // by now.
      TrackScene();
    }
  }
  if (pawsShowing) StepPaws();
}

/// One print after another lights up, and those behind it fade.
void SceneTransitionController::StepPaws() {
  if (!isCaptionShown) {
    // Back to the first print, so that the next covering starts the walk afresh.
    pawsShowing = false;
    pawId = 0;
    pawTimer = 0;
    for (const Ref<LoadingScreenStep>& print : pawPrints) {
      Tweens::Cancel(print->stepImage->Object());
      Tweens::Fade(print->stepImage->Object(), 0, PAWS_OUT_TIME);
    }
    return;
  }
  // Unscaled, so the prints walk on even if the game's time is slowed or stopped.
  pawTimer += Clock::UnscaledDeltaTime();
  if (pawTimer < PAW_UPDATE_INTERVAL || pawPrints.empty()) return;
  pawTimer = 0;
  const Ref<LoadingScreenStep>& print = pawPrints[pawId];
  SetAlpha(print, 1);
  // With four prints linked in order, step 1 sets print 1 to full, 2 and 0 to half and 3 to
  // nothing. The ends differ: step 3 leaves print 0 dark ahead of it, and step 0 leaves print 3
  // dark behind it, so the trail doesn't run across the seam of the ring.
  SetAlpha(print->next, pawId + 1 == pawPrints.size() ? 0 : 0.5f);
  // `SetAlpha` copes with a null print, but `last->last` needs `last` to exist.
  if (print->last) SetAlpha(print->last->last, 0);
  SetAlpha(print->last, pawId == 0 ? 0 : 0.5f);
  pawId = (pawId + 1) % pawPrints.size();
}

// ---- What the analytics hear ----

std::string SceneTransitionController::GetFoodSceneTrackingName(RestaurantType restaurant) { return "Food " + EnumName(restaurant); }

void SceneTransitionController::TrackIntroScene() {
  // True only until a first destination is set, since `SceneToLoad` is static; the start is then
  // reported under the label "Start".
  if (SceneToLoad != Scenes::PelmoraIntro) return;
  SceneToLoad = Scenes::IntroScene;
  TrackScene();
}

void SceneTransitionController::TrackScene() {
  static const std::map<Scenes, std::string> labels = {
      {Scenes::Basketball, "Basketball"}, {Scenes::DressUp, "Dress-Up"},   {Scenes::FoodGameMap, "Food Map"},
      {Scenes::Jumper, "Jumper"},         {Scenes::JumperPortal, "Jumper Portal"}, {Scenes::MakeUp, "Make-Up"},
      {Scenes::Masks, "Postcard"},        {Scenes::FastFood, GetFoodSceneTrackingName(RestaurantType::FastFood)},
      {Scenes::Diner, GetFoodSceneTrackingName(RestaurantType::Diner)},
      {Scenes::Restaurant, GetFoodSceneTrackingName(RestaurantType::Restaurant)},
      {Scenes::MainRoom, "Room"},         {Scenes::Drawing, "Coloring"},   {Scenes::MergeMinigame, "Merge"},
      {Scenes::SecondRoom, "SecondRoom"}, {Scenes::IntroScene, "Start"}};
  // A scene without a label, such as `LoadingScene`, is reported as "Unknown" and the active
  // scene's name.
  GoogleAnalytics::TrackPageview(FindOr(labels, SceneToLoad, "Unknown" + SceneLoader::ActiveName()));
}

REGISTER_COMPONENT(LoadingScreenStep, SceneTransitionController)
