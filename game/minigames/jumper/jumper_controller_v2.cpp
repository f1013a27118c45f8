/*
 * Runs a climb from row to row. FirstFrame readies the preset, chooses the level and fills the
 * first rows; FrameStep then shifts the world, moves the creature, reads input and lets camera and
 * sky follow. Buttons and touches meet in GoInADirection, StartJump sets `row` to the destination
 * at once, Jump carries the creature there and OnJumpEnd judges the platform. Row numbers go on
 * counting while RepositionUpdate lowers the world's heights, and `shifts` remembers how often it
 * did.
 */
#include "game/minigames/jumper/jumper_controller_v2.h"
#include "engine/device/touch.h"
#include "engine/render/gradient_quad.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "game/coins/coins_bar.h"
#include "game/creatures/skins/animal_skins_manager.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/interaction_sounds.h"
#include "game/frame/audio/music_controller.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/progress/temp_data_manager.h"
#include "game/frame/scenes/scene_transition_controller.h"
#include "game/frame/util/extensions.h"
#include "game/minigames/jumper/background_chunk.h"
#include "game/minigames/jumper/bean_stalk_controller.h"
#include "game/minigames/jumper/jumper_platform_v2.h"
#include "game/minigames/jumper/jumper_ui_controller.h"

namespace {

constexpr const char* JUMPER_SKIN = "jumperSkin";
constexpr int ROWS_AHEAD = 6;                  // platforms stand so far above the creature
constexpr int ROWS_KEPT = 3;                   // and so far below it
constexpr int LAST_TOYS = 2;                   // of the room, that no finite level brings
constexpr float PORTAL_EGG_OFFSET = 45;        // canvas units by which the egg stands higher on the progress bar
constexpr float QUEUE_FROM = 0.5f;             // of a jump: a tap from here on counts for the next one
constexpr Vec3 ON_PLATFORM{0, 0.5f, 0.01f};    // where coin and gift stand
constexpr float BUTTONS = 0.46f;               // what they cover of each side, in half views of the screen's height
constexpr float HALF_A_CREATURE = 1.1f;        // units, to a side
constexpr float HINT_AFTER = 6, HELP_AFTER = 0.4f;         // seconds at rest; on what gives way
constexpr Vec3 HINT{0.6f, -0.35f, 0};          // from a platform to the finger, units
constexpr float GRAVITY = -8, BOTTOM_BOUND = -25;

}  // namespace

// ---- The start ----

void JumperControllerV2::Created() {
  startTime = Clock::UnscaledTime();
  uiController->Init();
  uiController->watchAdPopUp->Initialize([this](bool paid) { OnAdFinished(paid); }, rewardsData->rewindCost);
}

void JumperControllerV2::Enabled() {
  uiController->OnRestart.Add(this, &JumperControllerV2::OnLevelRestart);
  uiController->OnBack.Add(this, &JumperControllerV2::OnLevelExit);
  uiController->OnLeftButtonPress.Add(this, &JumperControllerV2::OnLeftButtonClick);
  uiController->OnRightButtonPress.Add(this, &JumperControllerV2::OnRightButtonClick);
  uiController->OnWatchAdPopupClose.Add(this, &JumperControllerV2::GameLost);
}

void JumperControllerV2::Disabled() {
  // The Ref may be empty by now. The list below has to match what Enabled subscribes to.
  if (!uiController) return;
  for (Event<>* event : {&uiController->OnRestart, &uiController->OnBack, &uiController->OnLeftButtonPress, &uiController->OnRightButtonPress,
                         &uiController->OnWatchAdPopupClose})
    event->RemoveOwner(this);
}

void JumperControllerV2::FirstFrame() {
  // The order matters: UpdateAssets readies the preset that the steps below read, and ChooseLevel
  // makes the grid that GenerateRow needs.
  UpdateAssets();
  const bool isCoinLevel = PlayerDataManager::Instance().PortalState == PortalStates::SpawnCoins;
  uiController->SetRetryButtonState(!IsPortal() || isCoinLevel);
  MusicController::PlayMusic(IsPortal() ? Track::PortalJumper : Track::Jumper);
  ChooseLevel();
  GenerateRow();
  // With the call above, ROWS_AHEAD attempts in all. StartJump then adds one row for each jump,
  // which keeps the lead the same.
  for (int i = 1; i < ROWS_AHEAD; ++i) GenerateRow();
  if (beanStalk && levelTopRow > 0) beanStalk->SetTop(GetYPosInGrid(levelTopRow));
  animal->SetPosition({0, GetYPosInGrid(0), animal->Position().z});
  jumperY = animal->Position().y + Preset().jumperCamOffset;
  // Set outright, without the smoothing of FollowCamera. ShowWayOn below converts to screen points
  // and needs this position.
  gameCamera->SetPosition({0, jumperY, gameCamera->Position().z});
  uiController->SetScoreText(0);
  ShowWayOn();
  ColorSky();
  if (SceneTransitionController::instance) SceneTransitionController::instance->HideLoadingScreen(0, true);
}

void JumperControllerV2::UpdateAssets() {
  // A reference, so the fallback is written back to TempDataManager. Outside the portal the
  // creature is StrawberryCat, whatever was selected.
  AnimalTypes& who = TempDataManager::Instance().SelectedAnimalForJumper;
  if (who == AnimalTypes::None || !IsPortal()) who = AnimalTypes::StrawberryCat;
  AnimalSkinsManager::Instance().SetCustomSkin(who, *skelAnim, JUMPER_SKIN);
  uiController->popupFriends->Choose(who);
  uiController->SetAnimal(who);
  presetController->Init();
  // The same distance as in RepositionUpdate, or the backdrop would jump at a shift. Until this
  // call the chunks stand still.
  for (const Ref<BackgroundChunk>& chunk : chunks) chunk->Init(Preset().platformSpacing * SHIFT_ROWS);
  if (PlayerDataManager::Instance().PortalState == PortalStates::SpawnStar) presetController->SetGiftIcon(starGiftIcon);
  Play("idle", true);
}

void JumperControllerV2::ChooseLevel() {
  const PlayerDataManager& player = PlayerDataManager::Instance();
  const std::vector<int>& distances = Preset().levelDistances;
  jumperLevel = player.GetCurrentPresetJumperLevel(presetController->presetType);
  const bool isCoinLevel = IsPortal() && player.PortalState == PortalStates::SpawnCoins;
  const int toys = TempDataManager::Instance().JumperToysCount;         // 0: a link led here past the main room
  // With 12 toys, levels 0 to 9 take their distance from the preset and level 10 no longer does.
  // Without a toy count, the number of distances is the limit.
  if (jumperLevel < (toys > 0 ? toys - LAST_TOYS : int(distances.size())) && !isCoinLevel && !distances.empty()) {
    // Levels beyond the list repeat its last distance: with 3 distances, level 7 uses index 2.
    levelTopRow = distances[size_t(std::clamp(jumperLevel, 0, int(distances.size()) - 1))];
    const bool isEgg = IsPortal() && player.PortalState == PortalStates::SpawnEgg;
    uiController->SetUpProgressUI(levelTopRow, presetController->LastLevelDistance(), isEgg ? PORTAL_EGG_OFFSET : 0);
  } else {
    uiController->DisableProgressUI();
    // 0 means no top row: the tests for levelTopRow > 0 then skip the beanstalk's limit and the
    // guided last jump.
    levelTopRow = IsPortal() ? 0 : LONG_LEVEL;
  }
  grid.emplace(PlatformGrid::Rules{.topRow = levelTopRow,
                                   .kinds = int(Preset().platformPrefabs.size()),
                                   .coinChance = CoinSpawnChance()},
               player.UnlockedJumperPlatformTypes);
}

// ---- Platforms ----

void JumperControllerV2::GenerateRow() {
  const int next = grid->NextRow();
  const PlatformGrid::Row* made = grid->GenerateRow();
  // Without a new row there is nothing to place, and the old rows stay as well.
  if (!made) return;
  std::vector<Ref<JumperPlatformV2>>& places = platforms[next];
  // Empty cells are kept as null, so that the index in `places` is the column, as PlatformAt
  // expects.
  for (int c = 0; c < PlatformGrid::WIDTH; ++c) places.push_back((*made)[size_t(c)] ? Place((*made)[size_t(c)], next, c) : nullptr);
  if (grid->CheckForNewPlatformTypeUnlock(next - ROWS_AHEAD)) PlayerDataManager::Instance().UnlockedJumperPlatformTypes = grid->UnlockedKinds();

  // The map is sorted by row, so the lowest is at the front. At row 10, rows 6 and below go and 7
  // stays.
  while (!platforms.empty() && platforms.begin()->first < row - ROWS_KEPT) {
    for (const Ref<JumperPlatformV2>& old : platforms.begin()->second)
      if (old) old->Object()->Destroy();
    platforms.erase(platforms.begin());
  }
}

JumperPlatformV2* JumperControllerV2::Place(const PlatformGrid::Cell& cell, int platformRow, int onColumn) {
  const Template& model = cell.isGift ? (IsPortal() ? portalGiftPlatformPrefab : Preset().giftPlatformPrefab) : Preset().platformPrefabs[size_t(cell.kind)];
  const Vec3 at(GetXPosInGrid(onColumn), GetYPosInGrid(platformRow), 0);
  auto* platform = model.Instantiate<JumperPlatformV2>(gridPlatformParent.Get(), at);
  if (!platform) return nullptr;
  platform->Dress(platformRow + 2 * onColumn);
  platform->column = onColumn;
  platform->IsCorrectPath = cell.isPath;
  platform->OnCollapse = [this](JumperPlatformV2& collapsed) {
    // During a jump currentPlatform still names the take-off platform, hence the test of
    // isJumping: a creature in the air doesn't fail when that one gives way.
    if (currentPlatform != &collapsed || isJumping) return false;
    Failed(true);
    return true;
  };
  if (cell.isGift) {
    const bool isStar = PlayerDataManager::Instance().PortalState == PortalStates::SpawnStar;
    platform->gift = (isStar ? starGiftPrefab : Preset().giftPrefab).Instantiate(platform->Object(), at + ON_PLATFORM);
  } else if (cell.hasCoin) {
    platform->coin = Preset().coinPrefab.Instantiate(platform->Object(), at + ON_PLATFORM);
  }
  return platform;
}

JumperPlatformV2* JumperControllerV2::PlatformAt(int gridRow, int onColumn) const {
  auto found = platforms.find(gridRow);
  // Callers keep onColumn within 0 and WIDTH - 1. An unknown row or an empty cell gives null.
  return found == platforms.end() ? nullptr : found->second[size_t(onColumn)].Get();
}

/// Everything moves down by the same distance, so nothing is seen of it.
void JumperControllerV2::RepositionUpdate() {
  const float distance = Preset().platformSpacing * SHIFT_ROWS;
  // Both must hold: the camera's goal is at least one distance up, and the creature has reached
  // the last row of the current block. If SHIFT_ROWS were 10, the first shift could come at row 9
  // and the second at row 19.
  if (jumperY < distance || row - SHIFT_ROWS * shifts < SHIFT_ROWS - 1) return;
  const Vec3 down(0, -distance, 0);
  jumperY -= distance;
  // The ends of a jump move too, so one in flight goes on along the same arc.
  jumpStart += down;
  jumpEnd += down;
  gameCamera->SetPosition(gameCamera->Position() + down);
  animal->SetPosition(animal->Position() + down);
  for (SceneObject* thing : gridPlatformParent->Children()) thing->SetLocalPosition(thing->LocalPosition() + down);
  if (ground) ground->SetPosition(ground->Position() + down);
  ++shifts;
  for (const Ref<BackgroundChunk>& chunk : chunks) chunk->SetJumperChunkIndex(shifts);
  if (beanStalk) beanStalk->Reposition(distance);
}

// ---- Each frame ----

void JumperControllerV2::FrameStep() {
  RepositionUpdate();
  if (jumperState == JumperState::FAILED && fell) Fall();
  // A standing creature takes its height from the platform, so it follows when that moves.
  if (currentPlatform && !isJumping && !fell) animal->SetPosition({animal->Position().x, currentPlatform->Position().y, animal->Position().z});
  PlaceShadow();
  if (jumperState != JumperState::GAMEPLAY) return;
  if (isJumping) Jump();
  if (jumperState == JumperState::GAMEPLAY) {            // it may just have fallen
    // The exchange clears the queue, so the tap counts once. If it starts a jump, a touch read in
    // the same frame is dropped, because jumpTimer is still 0.
    if (!isJumping && queuedInput != 0) GoInADirection(std::exchange(queuedInput, 0));
    ReadTouches();
    const float before = std::exchange(restTime, isJumping ? 0 : restTime + Clock::DeltaTime());
    const float limit = currentPlatform && currentPlatform->isCollapsing ? HELP_AFTER : HINT_AFTER;
    // True only in the frame that crosses the limit: 5.99 before and 6.01 now shows the finger,
    // the next frame doesn't. A jump sets restTime back to 0.
    if (before <= limit && restTime > limit) ShowWayOn();
  }
  FollowCamera();
  ColorSky();
}

/// Where the creature stands, or from where it jumped, or where it will land.
void JumperControllerV2::PlaceShadow() {
  const bool isLanding = isJumping && jumpTimer > 0.5f;
  // `row` and `column` are the destination already, so this asks whether there is something to
  // land on; over a gap no shadow shows.
  animalShadow->SetActive(!fell && (!isLanding || PlatformAt(row, column)));
  const Vec3 feet = isLanding ? jumpEnd : isJumping ? jumpStart : animal->Position();
  animalShadow->SetPosition({feet.x, feet.y, animalShadow->Position().z});
}

void JumperControllerV2::FollowCamera() {
  // The goal never sinks here, so the view doesn't dip with the second half of a jump.
  jumperY = std::max(jumperY, animal->Position().y + Preset().jumperCamOffset);
  Vec3 view = gameCamera->Position();
  view.x = SmoothDamp(view.x, Aside(), sideVelocity, 2 * Preset().cameraMovementSmoothTime, Clock::DeltaTime());
  view.y = SmoothDamp(view.y, jumperY, cameraVelocity, Preset().cameraMovementSmoothTime, Clock::DeltaTime());
  gameCamera->SetPosition(view);
}

/// Nobody stands behind a button or the progress bar: where the outer columns reach so far, the view moves over.
float JumperControllerV2::Aside() const {
  // With a half width and an orthographicSize of 5, `free` is 5 - 2.3 - 1.1 = 1.6: a column at x =
  // 1 leaves the view centred, one at x = 2 moves it by 0.4.
  const float free = gameCamera->HalfWidth() - BUTTONS * gameCamera->orthographicSize - HALF_A_CREATURE;
  const float x = GetXPosInGrid(column);
  return x - std::clamp(x, -free, free);
}

void JumperControllerV2::ColorSky() {
  if (!skyRenderer) return;
  // Adds back what the shifts took away, so the colours follow the whole climb.
  const float height = gameCamera->Position().y + Preset().platformSpacing * float(SHIFT_ROWS * shifts);
  const float apart = gameCamera->orthographicSize * Preset().skyHeightMultiplier;
  skyRenderer->topColor = Preset().skyGradient.At(Preset().skyGradientMultiplier * (height + apart));
  skyRenderer->bottomColor = Preset().skyGradient.At(Preset().skyGradientMultiplier * (height - apart));
  skyRenderer->middleColor = Lerp(skyRenderer->bottomColor, skyRenderer->topColor, 0.5f);
}

/// A finger points to a platform that holds, first of all to the one that leads to the gift.
void JumperControllerV2::ShowWayOn() {
  JumperPlatformV2* next = nullptr;
  for (int onColumn : {std::max(column - 1, 0), std::min(column + 1, PlatformGrid::WIDTH - 1)}) {
    JumperPlatformV2* one = PlatformAt(row + 1, onColumn);
    // The first one that holds is taken, and the other replaces it only if it is on the path.
    if (one && !one->isFake && (!next || one->IsCorrectPath)) next = one;
  }
  if (next) uiController->ShowStartText(gameCamera->ToScreen(next->Position() + HINT));
}

/// A finger on either side of the creature; one on a button only presses the button.
void JumperControllerV2::ReadTouches() {
  for (const Touch& touch : Touches::All()) {
    if (touch.phase != TouchPhase::Began || Raycasters::HitAt(touch.position).object || Pointers::GoesOnTapping(touch.position)) continue;
    // During a jump `column` is the destination, so a tap for the next jump is judged by where the
    // creature will land.
    GoInADirection(gameCamera->ToWorld(touch.position).x > GetXPosInGrid(column) ? 1 : -1);
  }
}

void JumperControllerV2::OnLeftButtonClick() {
  if (jumperState == JumperState::GAMEPLAY) GoInADirection(-1);
}

void JumperControllerV2::OnRightButtonClick() {
  if (jumperState == JumperState::GAMEPLAY) GoInADirection(1);
}

// ---- The jump ----

void JumperControllerV2::Play(const char* animation, bool loop, const char* then) {
  skelAnim->Animations().Set(0, animation, loop);
  if (then) skelAnim->Animations().Queue(0, then, true);
}

void JumperControllerV2::GoInADirection(int direction) {
  if (isJumping) {
    // A later tap overwrites an earlier one; taps in the first half are dropped.
    if (jumpTimer > QUEUE_FROM) queuedInput = direction;
    return;
  }
  const int target = column + direction;
  // A step off the grid is ignored, even before the last jump, as this test comes first.
  if (target < 0 || target >= PlatformGrid::WIDTH) return;
  column = levelTopRow > 0 && row + 1 == levelTopRow ? grid->PathColumn() : target;      // the last jump always reaches the gift
  StartJump();
}

void JumperControllerV2::StartJump() {
  uiController->TryRemoveStartText();
  if (currentPlatform) currentPlatform->SetHasAnimal(false);
  // Raised before jumpEnd and GenerateRow, which both work with the new row.
  ++row;
  jumpStart = animal->Position();
  jumpEnd = {GetXPosInGrid(column), GetYPosInGrid(row), animal->Position().z};
  isJumping = true;
  skelAnim->flipX = jumpEnd.x < jumpStart.x;
  Play("in_the_air", true);
  GenerateRow();
  const std::string clip = GetRandomItemFromList(Preset().jumpSounds);
  if (!clip.empty()) SoundController::PlayAudioClip(SoundAsset(clip));
}

void JumperControllerV2::Jump() {
  uiController->UpdateAnimalPosUI(row, presetController->LastLevelDistance());
  const float before = animal->Position().y;
  // jumpTimer runs from 0 to 1 over a jump: a jumpSpeed of 2 takes half a second. The cap below
  // keeps the last step from passing jumpEnd.
  jumpTimer += Clock::DeltaTime() * Preset().jumpSpeed;
  animal->SetPosition(MathHelper::Parabola(jumpStart, jumpEnd, Preset().jumpHeight, std::min(jumpTimer, 1.0f)));
  TryPlayLandingAnim(before);
  if (jumpTimer >= 1) OnJumpEnd();
}

void JumperControllerV2::TryPlayLandingAnim(float previousHeight) {
  // The first step downwards means the peak is passed. The flag lets the animation start once per
  // jump, and OnJumpEnd clears it.
  if (landingFromJump || animal->Position().y >= previousHeight) return;
  landingFromJump = true;
  Play("squat", false);
}

void JumperControllerV2::OnJumpEnd() {
  uiController->SetScoreText(row);
  isJumping = landingFromJump = false;
  jumpTimer = 0;
  animal->SetPosition(jumpEnd);
  JumperPlatformV2* platform = PlatformAt(row, column);
  // A gap and a fake platform end the climb alike, but the fake one bursts first.
  if (!platform || platform->isFake) {
    if (platform) platform->Burst();
    return Failed(true);
  }
  currentPlatform = platform;
  platform->SetHasAnimal(true);
  if (platform->gift) {
    platform->gift->Destroy();
    TakeGift();
    SoundController::PlayAnimalSound(AnimalSounds::AnimalYaaYY);
    SoundController::PlayAudioClip(SoundAsset(Preset().giftCollectedSound), {.spatial = true, .x = animal->Position().x, .pitch = 1});
    return;
  }
  if (platform->coin) {
    platform->coin->Destroy();
    AddCoin();
    SoundController::PlayInteractionSound(InteractionSounds::CoinPickUp);
  }
  Play("idle", true);
}

void JumperControllerV2::Fall() {
  if (animal->Position().y <= BOTTOM_BOUND) return;
  // Speed builds up from frame to frame: one second adds -8 to velocityFall, and fallSpeed scales
  // the step. The test above ends the fall at -25.
  velocityFall += Clock::DeltaTime() * GRAVITY;
  animal->SetPosition(animal->Position() + Vec3(0, velocityFall * Preset().fallSpeed * Clock::DeltaTime(), 0));
}

REGISTER_COMPONENT(JumperControllerV2)
