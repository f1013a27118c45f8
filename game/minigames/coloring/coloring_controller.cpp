#include "game/minigames/coloring/coloring_controller.h"
#include "engine/audio/audio_source.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/data/files.h"
#include "engine/data/picture_file.h"
#include "engine/device/touch.h"
#include "engine/render/render_target.h"
#include "engine/scene/authored.h"
#include "engine/scene/tween.h"
#include "engine/ui/raycaster.h"
#include "game/frame/audio/minigame_sounds.h"
#include "game/frame/audio/music_controller.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/audio/ui_sounds.h"
#include "game/frame/progress/gifts_data_manager.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/progress/temp_data_manager.h"
#include "game/frame/scenes/scene_transition_controller.h"

namespace {

constexpr float PENCIL_DRAW_SIZE = 48, BRUSH_DRAW_SIZE = 256;          // pixels of the page
constexpr int PAGE_WIDTH = 1152, PAGE_HEIGHT = 864;                    // a third of it fits the rooms' frames
constexpr float LEAST_MOVE = 0.01f;                                    // units
constexpr float SOUND_VOLUME = 0.17f;
constexpr float BUCKET_DARKER = 0.09f;         // of the colour's parts: its splashes are seen on what it filled
constexpr size_t UNDO_STEPS = 6;
constexpr float PAGE_SCALE = 0.7f, PAGE_TIME = 0.45f;                  // it grows from there, seconds
constexpr Color PAINTING_TOP{0.84f, 0.95f, 1, 1}, PAINTING_BOTTOM{1, 0.93f, 0.96f, 1};       // behind the page

/// How the sparkles under a tool look.
struct Trail {
  Vec2 size;
  float radius, trails;
};
constexpr Trail PENCIL_TRAIL{{0.15f, 0.4f}, 0.09f, 0}, BRUSH_TRAIL{{0.22f, 0.55f}, 1, 1};

}  // namespace

void ColoringController::Created() {
  std::vector<DrawingData> open = book->drawings;
  if (!PlayerDataManager::Instance().CompletedTeleportingTutorial)
    std::erase_if(open, [](const DrawingData& page) { return page.drawingPlace == RoomID::Second; });
  uiController->Init(open);
}

void ColoringController::Enabled() {
  uiController->OnDrawingOpen.Add(this, &ColoringController::OpenPicture);
  uiController->OnPaintingToolSelect.Add(this, &ColoringController::SetCurrentPaintingTool);
  uiController->OnPaletteColorButtonClick.Add(this, &ColoringController::SetDrawColor);
  uiController->OnPaletteEffectButtonClick.Add(this, &ColoringController::SetDrawMaterial);
  uiController->starButton->OnClick.Add(this, &ColoringController::CollectStar);
}

void ColoringController::Disabled() {
  StopColoringSound();
  if (!uiController) return;
  uiController->OnDrawingOpen.RemoveOwner(this);
  uiController->OnPaintingToolSelect.RemoveOwner(this);
  uiController->OnPaletteColorButtonClick.RemoveOwner(this);
  uiController->OnPaletteEffectButtonClick.RemoveOwner(this);
}

void ColoringController::FirstFrame() {
  MusicController::PlayMusic(Track::Drawing);
  if (SceneTransitionController::instance) SceneTransitionController::instance->HideLoadingScreen(0, true);
  uiController->ShowStars(PlayerDataManager::Instance().AvailableDrawingStars);
}

void ColoringController::OpenPicture(int index) {
  const DrawingData* page = FindBy(book->drawings, &DrawingData::paintingIndex, index);
  if (!page || pictureIndex >= 0) return;
  SceneObject* picture = Template("Drawing/" + page->name).Instantiate(pictureParent.Get());
  if (!picture) return;
  pictureIndex = index;
  selectedDrawingRoom = page->drawingPlace;
  const std::vector<ColoringPart*> found = picture->FindAllInChildren<ColoringPart>();
  parts.assign(found.begin(), found.end());
  const std::vector<int>& stars = PlayerDataManager::Instance().AvailableDrawingStars;
  const bool hasStar = Contains(stars, index);
  isGamePlay = !hasStar;
  ShowPage();
  uiController->BeginPainting(*book, hasStar);
}

/// The choice gives way to the page.
void ColoringController::ShowPage() {
  stripes->SetActive(false);
  background->topColor = background->middleColor = PAINTING_TOP;
  background->bottomColor = PAINTING_BOTTOM;
  PictureReading reading;                      // the parts look at their shapes
  easel->SetActive(true);
  easel->SetLocalScale(PAGE_SCALE);
  Tweens::Scale(easel.Get(), 1, PAGE_TIME).SetEase(Ease::OutBack);
}

void ColoringController::CollectStar() {
  PlayerDataManager::Instance().AvailableDrawingStars.Modify([this](std::vector<int>& stars) { std::erase(stars, pictureIndex); });
  isGamePlay = true;
}

// ---- Painting ----

void ColoringController::SetCurrentPaintingTool(PaintingTools tool) {
  currentTool = tool;
  if (tool == PaintingTools::Bucket) return;
  drawSize = tool == PaintingTools::Pencil ? PENCIL_DRAW_SIZE : BRUSH_DRAW_SIZE;
  const Trail& look = tool == PaintingTools::Pencil ? PENCIL_TRAIL : BRUSH_TRAIL;
  drawParticles->startSize = look.size;
  drawParticles->shapeSize = {look.radius, look.radius};
  drawParticles->trailShare = look.trails;
}

void ColoringController::SetDrawColor(const Color& color) {
  paint = {.color = color};
  drawParticles->startColor = drawParticles->startColorTo = color;
}

void ColoringController::SetDrawMaterial(const PaletteEffectData& effect) {
  SetDrawColor(effect.color);
  paint.pattern = std::make_shared<Image>(effect.pattern->ToImage());
}

void ColoringController::FrameStep() {
  if (!Touches::Find(fingerId))
    for (const Touch& touch : Touches::All())
      if (touch.phase == TouchPhase::Began) fingerId = touch.finger;
  const Touch* finger = pictureIndex >= 0 && !isLeaving ? Touches::Find(fingerId) : nullptr;
  const Vec2 at = finger ? gameCamera->ToWorld(finger->position).XY() : Vec2();
  if (finger && finger->phase == TouchPhase::Began) {
    if (Raycasters::HitAt(finger->position).object) return (void)(fingerId = -1);        // it chooses something
    TouchDown(at);
  }
  const bool paints = finger && !finger->HasEnded() && part && isGamePlay && currentTool != PaintingTools::Bucket;
  if (paints) return DrawUpdate(at);
  wasDrawingLastFrame = false;
  drawParticles->Stop();
  StopColoringSound();
}

ColoringPart* ColoringController::PartAt(Vec2 at) const {
  auto found = std::find_if(parts.rbegin(), parts.rend(), [at](const Ref<ColoringPart>& one) { return one->Contains(at); });
  return found == parts.rend() ? nullptr : found->Get();
}

/// The part under the finger gets the paint until the next touch, so a stroke may leave it and come back.
void ColoringController::TouchDown(Vec2 at) {
  ColoringPart* touched = PartAt(at);
  if (touched) part = touched;
  if (!part || (currentTool == PaintingTools::Bucket ? !touched : !isGamePlay)) return;
  Earlier step;
  if (undo.size() == UNDO_STEPS) {             // its memory is used again
    step = std::move(undo.front());
    undo.erase(undo.begin());
  }
  step.part = part;
  step.painted = part->Painted();
  undo.push_back(std::move(step));
  uiController->ShowUndo(true);
  if (currentTool != PaintingTools::Bucket) return;
  part->Fill(at, paint);
  SoundController::PlayMinigameSound(MinigameSounds::PaintBucket);
  for (const Ref<ParticleSystem>& splash : bucketParticles) {
    if (splash->Object()->IsActiveSelf()) continue;
    auto darker = [](float share) { return std::max(share - BUCKET_DARKER, 0.0f); };
    splash->startColor = splash->startColorTo = {darker(paint.color.r), darker(paint.color.g), darker(paint.color.b), 1};
    splash->SetPosition({at.x, at.y, splash->Position().z});
    return splash->Object()->SetActive(true);
  }
}

void ColoringController::Undo() {
  if (undo.empty()) return;
  undo.back().part->Restore(undo.back().painted);
  undo.pop_back();
  uiController->ShowUndo(!undo.empty());
}

void ColoringController::DrawUpdate(Vec2 at) {
  if (!wasDrawingLastFrame) lastDrawPos = at;
  const float way = Distance(at, lastDrawPos);
  if (wasDrawingLastFrame && way <= LEAST_MOVE) return StopColoringSound();
  part->Stroke(lastDrawPos, at, drawSize, paint);
  drawParticles->SetPosition({at.x, at.y, drawParticles->Position().z});
  if (wasDrawingLastFrame && !drawParticles->IsPlaying()) drawParticles->Play();
  wasDrawingLastFrame = true;
  lastDrawPos = at;
  if (!PartAt(at)) return StopColoringSound();           // beside the page
  if (!coloringSound)
    coloringSound = SoundController::PlayMinigameSound(currentTool == PaintingTools::Pencil ? MinigameSounds::EraseLoop : MinigameSounds::DrawLoop,
                                                       {.volume = SOUND_VOLUME, .loop = true});
  if (coloringSound) coloringSound->SetPitch(1 + way);         // quicker is higher
}

void ColoringController::StopColoringSound() { SoundController::StopAudioSource(std::exchange(coloringSound, nullptr).Get()); }

// ---- Leaving ----

/// As large as the rooms' frames. The first time, coins wait there too.
bool ColoringController::Save() const {
  const std::string path = Files::DataPath(Text("Picture", pictureIndex, ".png"));
  const bool isNew = !Files::Exists(path);
  Tweens::Cancel(easel.Get());
  easel->SetLocalScale(1);                     // even if it is still growing
  RenderTarget target(PAGE_WIDTH, PAGE_HEIGHT);
  const Image page = target.Draw(*saveCamera) ? target.Read() : Image();
  if (page.pixels.empty() || !WritePng(path, Resize(page, PAGE_WIDTH / 3, PAGE_HEIGHT / 3))) {
    LogError(Text("the picture couldn't be saved as ", path));
    return false;
  }
  if (isNew) GiftsDataManager::Instance().AddOrIncreaseCoinsGift(rewardsData->newPaintingFinishBonusCoins, false).SaveGifts();
  return true;
}

void ColoringController::RenderPainting() {
  if (isLeaving || pictureIndex < 0) return;
  SoundController::PlayUISound(UISounds::ButtonClick);
  if (Save()) TempDataManager::Instance().NewPaintingIndex = pictureIndex;
  LeaveScene(selectedDrawingRoom == RoomID::Second ? Scenes::SecondRoom : Scenes::MainRoom);
}

void ColoringController::GoToHome() {
  SoundController::PlayUISound(UISounds::ButtonClick);
  LeaveScene(TempDataManager::Instance().PreviousRoomScene());
}

void ColoringController::LeaveScene(Scenes scene) {
  if (std::exchange(isLeaving, true)) return;
  MusicController::StopCurrentTrack();
  SceneTransitionController::instance->CoverThen(this, [scene] { SceneTransitionController::instance->StartSceneLoad(scene); });
}

REGISTER_COMPONENT(ColoringController)
