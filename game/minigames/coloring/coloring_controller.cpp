#include "game/minigames/coloring/coloring_controller.h"
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "engine/data/files.h"
#include "engine/data/picture_file.h"
#include "engine/device/touch.h"
#include "engine/render/render_target.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "engine/scene/tween.h"
#include "engine/ui/raycaster.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/minigame_sounds.h"
#include "game/frame/audio/music_controller.h"
#include "game/frame/audio/ui_sounds.h"
#include "game/frame/progress/animal_data_manager.h"
#include "game/frame/progress/gifts_data_manager.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/progress/temp_data_manager.h"
#include "game/frame/scenes/scene_transition_controller.h"
#include "sdk/save/saved_data.h"

namespace {

constexpr float PENCIL_DRAW_SIZE = 48, BRUSH_DRAW_SIZE = 256;          // pixels of the page
constexpr int SAVED_WIDTH = 384, SAVED_HEIGHT = 288;                   // as large as the rooms' frames
constexpr float LEAST_MOVE = 0.01f;                                    // units
constexpr float SOUND_VOLUME = 0.17f, SILENT_AFTER = 0.1f;             // seconds at rest
constexpr float BUCKET_DARKER = 0.09f;         // of the colour's parts: its splashes are seen on what it filled
constexpr float PAGE_SCALE = 0.7f, PAGE_TIME = 0.45f;                  // it grows from there, seconds
constexpr float PRAISE_TIME = 2.2f, HOP_TIME = 0.3f, HOP = 1.025f;     // the finished page is admired, and hops: seconds, its size
constexpr float POPPERS_Z = -12;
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
  Keep();                                      // the page below it can still be drawn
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
  // Nobody could ever find a star on a page that the book no longer has.
  PlayerDataManager::Instance().AvailableDrawingStars.Modify([this](std::vector<int>& stars) {
    std::erase_if(stars, [this](int index) { return !FindBy(book->drawings, &DrawingData::paintingIndex, index); });
  });
  uiController->ShowStars(PlayerDataManager::Instance().AvailableDrawingStars);
  const std::vector<AnimalTypes> all = AnimalDataManager::Instance().GetUnlockedAnimals();
  const AnimalTypes hero = all.empty() ? AnimalTypes::StrawberryCat : Random::Pick(all);
  friends->Choose(hero);
  onlooker->Choose(hero);
}

void ColoringController::OpenPicture(int index) {
  const DrawingData* drawing = FindBy(book->drawings, &DrawingData::paintingIndex, index);
  if (!drawing || pictureIndex >= 0) return;
  page->Open(drawing->drawingSprite);
  pictureIndex = index;
  selectedDrawingRoom = drawing->drawingPlace;
  const std::vector<int>& stars = PlayerDataManager::Instance().AvailableDrawingStars;
  const bool hasStar = Contains(stars, index);
  isGamePlay = !hasStar;
  hint->SetEnabled(isGamePlay);
  ShowPage();
  uiController->BeginPainting(*book, hasStar);
}

/// The choice gives way to the page.
void ColoringController::ShowPage() {
  choice->SetActive(false);
  stripes->SetEnabled(false);
  background->topColor = background->middleColor = PAINTING_TOP;
  background->bottomColor = PAINTING_BOTTOM;
  easel->SetActive(true);
  easel->SetLocalScale(PAGE_SCALE);
  Tweens::Scale(easel.Get(), 1, PAGE_TIME).SetEase(Ease::OutBack);
  onlooker->Come();
}

void ColoringController::CollectStar() {
  PlayerDataManager::Instance().AvailableDrawingStars.Modify([this](std::vector<int>& stars) { std::erase(stars, pictureIndex); });
  isGamePlay = true;
  hint->SetEnabled(true);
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
  paint = {.color = color, .part = paint.part};
  drawParticles->startColor = drawParticles->startColorTo = color;
}

void ColoringController::SetDrawMaterial(const PaletteEffectData& effect) {
  SetDrawColor(effect.color);
  paint.pattern = PaintSurface::Tinted(effect.pattern->ToImage(), effect.color);
}

void ColoringController::FrameStep() {
  const bool isOpen = pictureIndex >= 0 && !isLeaving;
  const auto onPage = [this](Vec2 pixels) { return gameCamera->ToWorld(pixels).XY(); };
  const auto begin = [&](int finger, Vec2 at, bool hasMoved) {
    tapper = -1;                               // the last one that came down paints
    if (!painter.TryTake(finger, at)) return;
    wasDrawingLastFrame = hasMoved;
    lastDrawPos = onPage(at);
    TouchDown(lastDrawPos);
  };
  for (const Touch& touch : Touches::All()) {
    if (touch.phase != TouchPhase::Began) continue;
    if (painter.Is(touch.finger)) painter.LetGo();
    if (tapper == touch.finger) tapper = -1;
    if (!isOpen || Raycasters::HitAt(touch.position).object) continue;         // it chooses something
    if (Pointers::GoesOnTapping(touch.position)) tapper = touch.finger;
    else begin(touch.finger, touch.position, false);
  }
  if (const PointerEvent* tap = isOpen ? Pointers::Find(tapper) : nullptr; tap && tap->HasSlippedFar())
    begin(tap->finger, tap->pressPosition, true);
  const Touch* finger = isOpen ? Touches::Find(painter.Get()) : nullptr;
  const bool paints = finger && !finger->HasEnded() && paint.part && isGamePlay && currentTool != PaintingTools::Bucket;
  if (paints) {
    painter.Step(finger->position);
    std::vector<Vec2> way = Touches::Way(finger->finger);
    std::ranges::transform(way, way.begin(), onPage);
    return DrawUpdate(way);
  }
  wasDrawingLastFrame = false;
  drawParticles->Stop();
  StopColoringSound();
}

/// The part under the finger gets the paint until the next touch, so a stroke may leave it and come back.
void ColoringController::TouchDown(Vec2 at) {
  page->FinishFill();
  const uint8_t touched = page->PartAt(at);
  if (touched) {
    paint.part = touched;
    hint->hasMade = true;
    onlooker->LookAt(at);
  } else {
    onlooker->AnswerTouch(at);
  }
  if (!touched || currentTool != PaintingTools::Bucket) return;
  page->Fill(at, paint);
  onlooker->Rejoice();
  SoundController::PlayMinigameSound(MinigameSounds::PaintBucket);
  for (const Ref<ParticleSystem>& splash : bucketParticles) {
    if (splash->Object()->IsActiveSelf()) continue;
    auto darker = [](float share) { return std::max(share - BUCKET_DARKER, 0.0f); };
    splash->startColor = splash->startColorTo = {darker(paint.color.r), darker(paint.color.g), darker(paint.color.b), 1};
    splash->SetPosition({at.x, at.y, splash->Position().z});
    return splash->Object()->SetActive(true);
  }
}

/// Along all that the finger came by, or curves would get corners where frames are few.
void ColoringController::DrawUpdate(const std::vector<Vec2>& points) {
  float way = 0;
  for (const Vec2 at : points) {
    const bool isBegun = std::exchange(wasDrawingLastFrame, true);
    if (!isBegun) lastDrawPos = at;
    const float step = Distance(at, lastDrawPos);
    if (isBegun && step <= LEAST_MOVE) continue;
    page->Stroke(lastDrawPos, at, drawSize, paint);
    drawParticles->SetPosition({at.x, at.y, drawParticles->Position().z});
    if (isBegun && !drawParticles->IsPlaying()) drawParticles->Play();
    way += step;
    lastDrawPos = at;
  }
  onlooker->LookAt(lastDrawPos);
  restTime = way > 0 ? 0 : restTime + Clock::DeltaTime();
  if (restTime > SILENT_AFTER || !page->PartAt(lastDrawPos)) return StopColoringSound();         // or beside the page
  if (way == 0) return;
  if (!coloringSound.Get())
    coloringSound.Start(SoundController::PlayMinigameSound(currentTool == PaintingTools::Pencil ? MinigameSounds::EraseLoop : MinigameSounds::DrawLoop,
                                                           {.volume = SOUND_VOLUME, .loop = true}));
  if (AudioSource* scribbling = coloringSound.Get()) scribbling->SetPitch(1 + way / Clock::FrameShare());         // quicker is higher
}

// ---- Leaving ----

std::string ColoringController::SavedPath() const { return Files::DataPath(Text("Picture", pictureIndex, ".png")); }
std::string ColoringController::UnfinishedKey() const { return Text("Picture", pictureIndex, "Unfinished"); }

/// The system may end a game that was put aside.
void ColoringController::Paused(bool paused) {
  if (paused) Keep();
}

/// However a page is left, what was painted on it hangs in the room, unless a finished picture of it does, or the room is another
/// player's by now. Its coins wait until it is done.
void ColoringController::Keep() {
  const bool hasFinished = Files::Exists(SavedPath()) && !SavedData::HasKey(UnfinishedKey());
  if (SavedData::IsLocked() || pictureIndex < 0 || !paint.part || hasFinished) return;
  SavedData::SetInt(UnfinishedKey(), 1);       // first: the game may end at any time
  Save();
}

/// `done` hears whether the disk took it.
void ColoringController::Save(std::function<void(bool)> done) {
  const std::string path = SavedPath();
  Tweens::Cancel(easel.Get());
  easel->SetLocalScale(1);                     // even if it is still growing
  page->FinishFill();
  RenderTarget target(SAVED_WIDTH, SAVED_HEIGHT);
  TempDataManager::Instance().NewPaintingIndex = pictureIndex;
  WritePngLater(path, target.Draw(*saveCamera) ? target.Read() : Image(), std::move(done));
}

void ColoringController::RenderPainting() {
  if (isLeaving || pictureIndex < 0) return;
  SoundController::PlayUISound(UISounds::ButtonClick);
  uiController->Object()->SetActive(false);
  PlayerDataManager::Instance().SetIsBirthdayCakeUnlocked(true);
  const Scenes room = selectedDrawingRoom == RoomID::Second ? Scenes::SecondRoom : Scenes::MainRoom;
  const bool hangs = Files::Exists(SavedPath());
  if (!hangs) SavedData::SetInt(UnfinishedKey(), 1);
  if (paint.part || !hangs) {
    Save([self = Ref<ColoringController>(this), room, unfinished = UnfinishedKey(), coins = rewardsData->newPaintingFinishBonusCoins](bool isSaved) {
      if (isSaved && SavedData::HasKey(unfinished)) {    // then coins wait in the room too
        GiftsDataManager::Instance().AddOrIncreaseCoinsGift(coins, false).SaveGifts();
        SavedData::DeleteKey(unfinished);
      }
      if (self) isSaved ? self->Praise(room) : self->LeaveScene(room);     // a link may have led away meanwhile
    });
  } else {                                     // what hangs there stays
    TempDataManager::Instance().NewPaintingIndex = pictureIndex;
    Praise(room);
  }
  pictureIndex = -1;                           // nothing more comes onto it
}

void ColoringController::Praise(Scenes room) {
  CallLater(PRAISE_TIME, [this, room] { LeaveScene(room); });
  onlooker->Leave();
  friends->Show(PopupAnimState::Win);
  poppers.Instantiate(nullptr, {gameCamera->Position().x, 0, POPPERS_Z});
  SoundController::PlayAnimalSound(AnimalSounds::AnimalYaaYY);
  Tweens::Scale(easel.Get(), HOP, HOP_TIME).SetEase(Ease::InOutSine).SetThereAndBack();
}

void ColoringController::GoToHome() {
  SoundController::PlayUISound(UISounds::ButtonClick);
  Keep();                                      // at once: the game may end behind the cover
  pictureIndex = -1;                           // nothing more comes onto it
  LeaveScene(TempDataManager::Instance().PreviousRoomScene());
}

void ColoringController::LeaveScene(Scenes scene) {
  if (std::exchange(isLeaving, true)) return;
  MusicController::StopCurrentTrack();
  SceneTransitionController::instance->CoverThen(this, [scene] { SceneTransitionController::instance->StartSceneLoad(scene); });
}

REGISTER_COMPONENT(ColoringController)
