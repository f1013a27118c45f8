/*
 * Runs the make-up table: a tool is chosen, the face is painted side by side, and the result is
 * kept or wiped off. Panel and touch events lead to StartFacePaintEvent and DrawMakeUp, while
 * FrameStep checks once a second whether the side is done. A non-null painting marks that the
 * player paints; isUnfinished can outlast it, until the make-up is kept or removed. Completion and
 * cancelling both pass through EndFacePaintEvent, which tells them apart by makeUpApplyIterations.
 */
#include "game/minigames/makeup/make_up_controller.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "engine/skeleton/bone_follower.h"
#include "game/creatures/skins/selected_animal.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/audio/ui_sounds.h"
#include "game/frame/input/aspect_ratio.h"
#include "game/frame/motion/squash.h"
#include "game/frame/progress/gifts_data_manager.h"
#include "game/frame/scenes/scene_transition_controller.h"
#include "game/minigames/makeup/make_up_sounds.h"

namespace {
constexpr const char* FIRST_TIME_MAKE_UP_KEY = "FirstTimeMakeUp";
constexpr float UPDATE_AREAS_INVOKE_TIME = 1, PARTICLES_AFTER = 0.15f;          // seconds
constexpr float HINT_STAYS = 0.35f, LASH_HINT_STAYS = 1;     // seconds into a stroke
constexpr Vec2 FACE{300, 419};                 // of the creatures' drawing: where the bone is
constexpr float FACE_HEIGHT = 3.41f;           // units above the creature's feet
constexpr Rect HEAD{95, 205, 410, 300};        // of that drawing
constexpr Rect WHOLE{60, 0, 520, 770};         // of it, from the ears to the feet
constexpr float TICKLISH = 0.6f;               // seconds of rubbing
constexpr float REACH = 40;                    // pixels of the drawing around the make-up in which the tool works
constexpr float SWIPE_TIME = 0.25f, SWIPE = 0.03f;           // the least of each: seconds, and share of the screen's height
constexpr float WIPE_SOUND_DELAY = 1.05f;
constexpr float FADE_TIME = 0.8f, BUTTON_TIME = 0.55f, ZOOM_TIME = 0.5f;
constexpr Vec3 EFFECT_BEFORE{0, 0, -3};        // units from the face
constexpr float REST_SIZE = 5, REST_WIDTH = 8.8f;            // half of what the camera shows
constexpr float NEAR_SIZE = 3.3f, NEAR_WIDTH = 4.6f;
constexpr float BESIDE_FACE = 0.9f;            // units from the face to the middle of the view, which has the mirror in it
}  // namespace

// ---- The start ----

void MakeUpController::FirstFrame() {
  if (SceneTransitionController::instance) SceneTransitionController::instance->HideLoadingScreen(0.5f, true);
  GiftsDataManager::Instance().TryAddFirstVisitCoins(FIRST_TIME_MAKE_UP_KEY, rewards->firstMakeUpBonusCoins);
  ShowAnimal();
  animController->PlayIdleAnimation();
  makeupPanelController->OnItemClick.Add(this, &MakeUpController::StartFacePaintEvent);
  for (const Ref<MakeUpTool>& tool : makeupPanelController->makeupTools) {
    // Without this the first stroke after picking the tool up would be joined to the point where
    // the last one ended.
    tool->OnTakenUp.Add(this, [this] { isOnFace = false; });             // each stroke begins anew
    tool->OnToolMove.Add(this, &MakeUpController::DrawMakeUp);
  }
  touchedFace->OnRub.Add(this, [this](Vec2 pixels) {
    if (painting) activeTool->PaintAt(pixels);
  });
  touchedFace->OnTap.Add(this, [this](Vec2 pixels) {
    // The home button is put away for painting and wiping, so its state tells whether the creature
    // is free to answer a tap.
    if (homeButton->Object()->IsActiveSelf() && WHOLE.Contains(OnDrawing(pixels))) animController->PlayInspectAnimation(MakeUpType::Facepaint);
  });
  touchedFace->OnLetGo.Add(this, [this] {
    if (painting) activeTool->LeaveFace();
  });
  makeupPanelController->Init();
  fade->Object()->SetActive(true);
  Tweens::Fade(fade->Object(), 0, FADE_TIME).OnComplete([this] { fade->Object()->SetActive(false); });
  cleanButton->Object()->SetActive(!animalMakeUpsManager->CurrentItems().empty());
  CameraZoom(false);
  // The zoom depends on the aspect ratio, so it is worked out anew for whichever view is in use.
  AspectRatioListener::OnAspectRatioChanged.Add(this, [this](float) { CameraZoom(painting != nullptr); });
}

/// With its make-up and without its clothes.
void MakeUpController::ShowAnimal() {
  type = ShowSelectedAnimal(*animal);
  animalClothesManager->LoadItemsData(type);
  animalMakeUpsManager->LoadItemsData(type);
  animalClothesManager->RemoveAllItems(true);
  RefreshAnimalSkeleton();
}

// ---- Painting ----

void MakeUpController::StartFacePaintEvent(MakeUpTool* tool) {
  activeTool = tool;
  makeupPanelController->CurrentTool = tool;
  makeupPanelController->ShowTools(false);
  makeupPanelController->ShowMakeupSelectionPanel(false);
  makeUpApplyIterations = tool->Data().applyIterations;
  painting = animalMakeUpsManager->ApplyMakeUpSkin(tool->Data());
  // Holds from the moment the make-up is on the creature, so that Disabled can withdraw it if the
  // scene ends early.
  isUnfinished = true;
  idleHint->SetEnabled(false);
  hint->sprite = tool->Data().toolSprite;
  // Needs both painting and activeTool, which are therefore set above.
  StartSide(tool->Data().makeUpAreaDirection);
  animController->PlayMakeUpAnimation(tool->Data().Type(), tool->Data().animationFaceDirection);
  RefreshAnimalSkeleton();
  eyeTarget->Find<BonePuller>()->SetEnabled(tool->Data().enableEyeFollow);
  ToggleButton(*cancelButton, true);           // where home stood
  ToggleButton(*cleanButton, false);
  ToggleButton(*homeButton, false);
  CameraZoom(true);
  SoundController::Play(MakeUpSounds::ToolSelection);
}

void MakeUpController::StartSide(FaceDirection side) {
  currentDir = side;
  isOnFace = false;
  // Runs for every side, so that no time or distance from the previous one counts towards this
  // one.
  checkTimer = idleTimer = swipeTimer = swiped = 0;
  isHintDue = isHintShown = false;             // not here yet
  painting->StartSide(side);
  activeTool->MirrorFor(side);
  ShowOutline();
  ShowHint();
}

void MakeUpController::DrawMakeUp(MakeUpTool* tool) {
  if (!painting || tool != activeTool.Get()) return;
  // The exchange yields the previous tip and stores the new one: from (100, 200) to (103, 204)
  // moved is (3, 4).
  const Vec2 pixels = tool->Tip(), moved = pixels - std::exchange(lastPixels, pixels);
  const Vec3 world = makeUpCamera->ToWorld(pixels);
  eyeTarget->SetPosition(world);
  const Vec2 at = OnDrawing(pixels);
  const Rect& area = painting->Area();
  // The area grows by REACH on all four sides, so one 100 wide accepts a tool over a width of 180.
  // The old flag is kept to tell whether the tool has only just come in.
  const bool wasOnFace = std::exchange(isOnFace, Rect{area.x - REACH, area.y - REACH, area.width + 2 * REACH, area.height + 2 * REACH}.Contains(at));
  const Vec2 from = std::exchange(lastDrawPos, at);
  if (!isOnFace) {
    Tickle(at);
    return StopPainting();
  }
  tool->PlayPaintingSound();
  ParticleSystem& particles = Particles();
  particles.SetPosition({world.x, world.y, particles.Position().z});
  if (painting->Mode() == MakeUpApplyMode::FadeIn) {
    swiped += moved.Length();
    // Both limits must be passed: on a screen 1000 pixels high, at least 30 pixels of movement and
    // more than 0.25 seconds since the last swipe. Until then the hint stays and idleTimer runs
    // on.
    if (swiped < SWIPE * float(Screen::Height()) || swipeTimer <= SWIPE_TIME) return;
    swiped = swipeTimer = 0;
    painting->AddSwipe();
    RefreshAnimalSkeleton();
  } else {
    // Only movement steeper than 45 degrees counts: (3, 5) paints, while (5, 3) and (0, -4) do
    // not.
    if (painting->Mode() == MakeUpApplyMode::EyelashesPaint && moved.y <= std::abs(moved.x)) return;       // lashes are brushed upwards
    // A tool that has just come in starts with a dot, not with a line from somewhere outside.
    painting->Stroke(wasOnFace ? from : at, at);
  }
  idleTimer = 0;
  if (!particles.IsPlaying()) particles.Play();
  HideHint(painting->Mode() == MakeUpApplyMode::EyelashesPaint ? LASH_HINT_STAYS : HINT_STAYS);
}

/// Beside the make-up a tool only tickles.
void MakeUpController::Tickle(Vec2 at) {
  // Time adds up only over the head, one frame's worth for each move, and is not reset when the
  // tool leaves. Several short rubs can therefore add up to one laugh.
  if (!HEAD.Contains(at) || (tickledFor += Clock::DeltaTime()) < TICKLISH) return;
  tickledFor = 0;
  SoundController::PlayAnimalSound(AnimalSounds::AnimalLaugh);
}

ParticleSystem& MakeUpController::Particles() const {
  // Reads painting, so StopPainting has to be called before painting is cleared.
  return painting->Mode() == MakeUpApplyMode::BlushPaint ? *blushParticles : *paintParticles;
}

void MakeUpController::StopPainting() {
  Particles().Stop();
  if (activeTool) activeTool->StopPaintingSound();
}

void MakeUpController::FrameStep() {
  if (!painting) return;
  const float time = Clock::DeltaTime();
  swipeTimer += time;
  idleTimer += time;
  if (idleTimer > PARTICLES_AFTER) Particles().Stop();
  checkTimer += time;
  if (checkTimer < UPDATE_AREAS_INVOKE_TIME) return;
  checkTimer = 0;
  if (painting->CheckIfAreaIsCompleted()) return OnAreaComplete();
  const bool isStuck = painting->IsStuck();
  // The flag flips at each check and its old value decides: false at the first, true at the
  // second. After StartSide the hint thus returns after two seconds at the earliest, and only if
  // the player is stuck.
  if (std::exchange(isHintDue, !isHintDue) && isStuck) ShowHint();       // at every second check
}

void MakeUpController::OnAreaComplete() {
  // With two iterations the first finished side leaves 1 and the other side begins; the second
  // leaves 0 and ends the painting.
  if (--makeUpApplyIterations <= 0) return EndFacePaintEvent();
  StartSide(currentDir == FaceDirection::Left ? FaceDirection::Right : FaceDirection::Left);
  // A tool with the Front pose keeps it for all sides; otherwise the creature turns to the new
  // one.
  if (activeTool->Data().animationFaceDirection != FaceDirection::Front) animController->PlayMakeUpAnimation(activeTool->Data().Type(), currentDir);
}

void MakeUpController::EndFacePaintEvent() {
  const bool isFinished = makeUpApplyIterations <= 0;
  animController->RelaxFace();
  HideHint(0);
  hintRenderer->Object()->SetActive(false);
  StopPainting();
  eyeTarget->Find<BonePuller>()->SetEnabled(false);
  ToggleButton(*cancelButton, false);
  CameraZoom(false);
  // Cancelled with sides left: nothing below may run, as it would keep and save the make-up.
  if (!isFinished) return RemoveUnfinishedMakeUp();
  animalMakeUpsManager->FinishMakeUp(activeTool->Data());
  animalMakeUpsManager->SaveSkinData();
  isUnfinished = false;
  // Cleared before the refresh, which would otherwise still apply the opacity of a make-up that
  // fades in.
  painting = nullptr;
  RefreshAnimalSkeleton();
  animController->PlayInspectAnimation(activeTool->Data().Type());
  doneEffect.Instantiate(nullptr, face->Position() + EFFECT_BEFORE);
  activeTool->MoveToInitialPosition();
  ShowTable();
}

void MakeUpController::OnCancelClick() {
  SoundController::PlayUISound(UISounds::ButtonClick);
  // Completion is only looked for once a second. If the last side was filled since then, the count
  // drops to 0 and the make-up is kept in spite of the cancelling; with another side to go it is
  // still removed.
  if (painting->CheckIfAreaIsCompleted()) --makeUpApplyIterations;         // since the last check
  EndFacePaintEvent();
}

// ---- Taking it off ----

void MakeUpController::OnCleanClick() {
  SoundController::PlayUISound(UISounds::ButtonClick);
  makeupPanelController->ShowTools(false);
  makeupPanelController->ShowMakeupSelectionPanel(false);
  WaitAndRemoveMakeup(true);
}

void MakeUpController::RemoveUnfinishedMakeUp() {
  // Asked before painting is cleared. Make-up with something drawn is wiped off with an animation,
  // untouched make-up disappears at once.
  const bool isDrawn = painting->IsDrawn();
  painting = nullptr;
  if (isDrawn) {
    activeTool->Show(false);
    return WaitAndRemoveMakeup(false);
  }
  RemoveCurrentMakeUp();
  animalMakeUpsManager->SaveSkinData();
  RefreshAnimalSkeleton();
  animController->PlayIdleAnimation();
  activeTool->MoveToInitialPosition();
  ShowTable();
}

void MakeUpController::RemoveCurrentMakeUp() {
  animalMakeUpsManager->TryRemoveItem(activeTool->Data().Type(), false);
  isUnfinished = false;
}

void MakeUpController::Disabled() {
  // Unlike cancelling, which leaves this kind empty, leaving the scene brings back what was worn
  // before. This also covers leaving during the wipe of unfinished make-up, as the flag falls only
  // in RemoveCurrentMakeUp.
  if (isUnfinished && activeTool && animalMakeUpsManager && animalMakeUpsManager->skinsManager) animalMakeUpsManager->GiveUpMakeUp(activeTool->Data());
}

void MakeUpController::WaitAndRemoveMakeup(bool removeAllMakeUp) {
  ToggleButton(*cleanButton, false);
  ToggleButton(*homeButton, false);
  SoundController::Play(MakeUpSounds::CleanMakeUp, {.volume = 0.7f, .delay = WIPE_SOUND_DELAY});
  const float length = animController->PlayWipeAnimation(removeAllMakeUp);
  // The make-up goes when the wipe has ended, and the table returns a quarter of its length later:
  // for a wipe of 2 seconds, after 2 and 2.5 seconds.
  CallLater(length, [=, this] {
    if (removeAllMakeUp) animalMakeUpsManager->RemoveAllItems(false);
    else RemoveCurrentMakeUp();
    animalMakeUpsManager->SaveSkinData();
    RefreshAnimalSkeleton();
    animController->PlayIdleAnimation();
    CallLater(length / 4, [this] { ShowTable(); });
  });
}

// ---- What is shown ----

void MakeUpController::ShowTable() {
  idleHint->SetEnabled(true);
  idleHint->hasMade = !animalMakeUpsManager->CurrentItems().empty();
  makeupPanelController->ShowMakeupSelectionPanel(true);
  makeupPanelController->ShowTools(true);
  // Offered only if there is something to take off.
  ToggleButton(*cleanButton, !animalMakeUpsManager->CurrentItems().empty());
  ToggleButton(*homeButton, true);
}

/// The point of the creatures' drawing that a finger touches.
Vec2 MakeUpController::OnDrawing(Vec2 pixels) const {
  // One unit is 100 pixels of the drawing, whose y runs downwards: (0.5, 1) on the face becomes
  // (350, 319). OnFace is the inverse.
  const Vec3 onFace = face->ToLocal(makeUpCamera->ToWorld(pixels));
  return FACE + Vec2(onFace.x, -onFace.y) * 100;
}

/// A point of the creatures' drawing, on the face.
Vec3 MakeUpController::OnFace(Vec2 drawing) { return {(drawing.x - FACE.x) / 100, (FACE.y - drawing.y) / 100, 0}; }

/// Skin changes show at once.
void MakeUpController::RefreshAnimalSkeleton() {
  // Resets the slots first; the opacity set below would be lost if this came after it.
  animal->Pose().SetSlotsToSetup();
  if (painting && painting->Mode() == MakeUpApplyMode::FadeIn)
    for (const SpineMakeUpAttachment& part : animalMakeUpsManager->skinsManager->AttachmentsData().Find(activeTool->Data().Type())->attachments)
      animal->Pose().SetSlotColor(part.skinSlotName, {1, 1, 1, painting->Opacity()});
  animal->Apply();
}

void MakeUpController::ToggleButton(UiButton& button, bool isShown) { ToggleWithBounce(button.Object(), isShown, BUTTON_TIME); }

void MakeUpController::CameraZoom(bool isNear) {
  const float aspect = makeUpCamera->Aspect();
  // The size is half the view's height, and the second value makes sure of the width on narrow
  // screens. At 4:3 the view at rest needs 8.8 / 1.333 = 6.6 instead of 5.
  const float size = isNear ? std::max(NEAR_SIZE, NEAR_WIDTH / aspect) : std::max(REST_SIZE, REST_WIDTH / aspect);
  SceneObject* view = makeUpCamera->Object();
  const Vec3 from = view->Position(), atRest = animal->Object()->World().Point({0, FACE_HEIGHT, 0});       // it may just jump
  const Vec3 to = isNear ? Vec3(atRest.x - BESIDE_FACE, atRest.y, from.z) : Vec3(0, 0, from.z);
  // Stops a zoom still under way; the new one starts from the size and position reached so far, so
  // the view does not jump.
  Tweens::Cancel(view);
  Tweens::Value(view, 0, 1, ZOOM_TIME, [=, this, old = makeUpCamera->orthographicSize](float t) {
    makeUpCamera->orthographicSize = Lerp(old, size, t);
    view->SetPosition(Lerp(from, to, t));
  }).SetEase(Ease::OutSine);
}

// ---- Leaving ----

void MakeUpController::OnHomeClick() {
  if (Tweens::IsRunning(homeButton->Object())) return;        // it still grows: the tap was meant for the arrow that stood there
  // Keeps further taps from starting the way out again while the screen is being covered.
  homeButton->SetInteractable(false);
  animalClothesManager->RefreshSkinsFromCache(*AnimalSkinsManager::Instance().GetCustomizationSkin(type));
  ClothSkinsCacheManager::Instance().CleanUnusedItemSkinsCache();
  SoundController::PlayUISound(UISounds::ButtonExit);
  SceneTransitionController::instance->CoverThen(this, [this] {
    animalMakeUpsManager->skinsManager->TryRemoveNonMainSceneMakeUpAssets(type);
    SceneTransitionController::instance->StartSceneLoad(Scenes::MainRoom);
  });
}

REGISTER_COMPONENT(MakeUpController)
