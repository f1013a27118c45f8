/*
 * Leads the player from choosing a friend to a mask, then to stickers, and at last out of the
 * scene with the picture saved. Each change of step goes through SetStep, which sets panels,
 * buttons and lists to match; Done and Back pick the next move from the current step. FirstFrame
 * has to run first, since later moves of friend and camera return to the places it records. Timed
 * tweens carry the changes, so input is blocked while one step gives way to another.
 */
#include "game/minigames/masks/postcard_controller.h"
#include "engine/base/find.h"
#include "engine/base/random.h"
#include "engine/data/picture_file.h"
#include "engine/scene/authored.h"
#include "engine/scene/tween.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/roster/animal_balancer.h"
#include "game/creatures/skins/animal_skins_manager.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/interaction_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/audio/ui_sounds.h"
#include "game/frame/motion/squash.h"
#include "game/frame/progress/gifts_data_manager.h"
#include "game/frame/progress/temp_data_manager.h"
#include "game/frame/scenes/scene_transition_controller.h"
#include "game/minigames/masks/postcard_stamp.h"

namespace {

constexpr float PANEL_OFFSET = 500, IN_TIME = 0.5f, OUT_TIME = 0.4f;   // canvas units, seconds
constexpr float STICKER_CAM_SIZE = 4.3f, STICKER_CAM_END_Y = 0.4f, CAM_MOVE_DURATION = 1;
constexpr float JUMP_DELAY = 0.1f, JUMP_TIME = 1, RETURN_TIME = 1;     // seconds
constexpr float JUMP_HEIGHT = 5, BELOW_SCREEN = 13;                    // units
constexpr float CALM = 0.45f;                                          // the speed at which it holds still for the player
constexpr float TAIL_TIME = 1;                                         // then it no longer waves into the picture
constexpr float DONE_TIME = 1.8f;                                      // in which the friend is glad
constexpr float POPPERS_Z = -4;                                        // before the friend
constexpr const char* REACTIONS[] = {"youWon", "jump", "playCenter"};
constexpr float NARROW = 1.6f;                                         // width to height

void Toggle(const Component& part, bool isShown) {
  if (part.Object()->IsActiveSelf() != isShown) ToggleWithBounce(part.Object(), isShown, IN_TIME);
}

}  // namespace

// ---- The steps ----

void PostcardController::FirstFrame() {
  // Read before the friend is hidden and moved: the leap in SelectAnimal ends at this place and
  // scale, and ReturnToSelection measures its drop from here.
  selectedCharEndPoint = hero->Position();
  charEndScale = hero->Object()->LocalScale().x;
  initialCamY = gameCam->Position().y;
  initialCamSize = gameCam->orthographicSize;
  // A 4:3 screen (1.33) loses these things, a 16:9 one (1.78) keeps them.
  if (gameCam->Aspect() < NARROW)
    for (const Ref<SceneObject>& thing : backgroundElements) thing->SetActive(false);
  animalSelectionController->OnAnimalSelected.Add(this, &PostcardController::SelectAnimal);
  for (UiRect* panel : {maskPanel.Get(), stickerPanel.Get()}) panel->SetAnchoredPosition({0, -PANEL_OFFSET});
  hero->Object()->SetActive(false);
  SetStep(Step::Friend);
  if (SceneTransitionController::instance) SceneTransitionController::instance->HideLoadingScreen(0, true);
}

void PostcardController::SetStep(Step next) {
  const Step last = std::exchange(step, next);
  // Back from the stickers the mask is still worn, so this is true at once; a new friend starts
  // without one.
  idleHint->hasMade = step == Step::Mask && wornMask;
  eyeFollower->SetEnabled(false);              // the other hand may still have held a sticker
  Toggle(*coinsBar, step == Step::Mask || step == Step::Stickers);
  Toggle(*homeButton, step == Step::Friend);
  Toggle(*backButton, step == Step::Mask || step == Step::Stickers);
  // With a new friend the button waits for the first choice of a mask; TryEquipMask then brings it
  // in.
  Toggle(*doneButton, step == Step::Stickers || (step == Step::Mask && wornMask));
  Toggle(*stickerFlipButton, step == Step::Stickers);
  if (step == Step::Mask) maskDataHolder->InitScroll();
  if (step == Step::Stickers) stickerDataHolder->InitScroll();
  // From masks to stickers the old panel leaves in 0.4 s, the new one starts after that and takes
  // 0.5 s, so touches are blocked for 0.9 s. From or to the friends there is just one panel to
  // move, and no wait.
  const bool isSwap = last != Step::Friend && step != Step::Friend;    // one panel waits until the other one is gone
  Slide(*maskPanel, step == Step::Mask, isSwap ? OUT_TIME : 0);
  Slide(*stickerPanel, step == Step::Stickers, isSwap ? OUT_TIME : 0);
  if (isSwap) BlockInput(OUT_TIME + IN_TIME);
}

void PostcardController::Slide(UiRect& panel, bool in, float delay) {
  // A slide that is still running would otherwise pull the panel the other way.
  Tweens::Cancel(panel.Object());
  if (in) panel.MoveTo({0, 0}, IN_TIME).SetEase(Ease::OutSine).SetDelay(delay);
  else panel.MoveTo({0, -PANEL_OFFSET}, OUT_TIME).SetEase(Ease::InSine);
}

void PostcardController::BlockInput(float seconds) {
  // The newest call alone decides when the block ends, even if an earlier one would have lasted
  // longer.
  Tweens::Cancel(inputBlock.Get());
  inputBlock->SetActive(true);
  Tweens::Delay(inputBlock.Get(), seconds, [this] { inputBlock->SetActive(false); });
}

void PostcardController::MoveAndZoomCamera(float size, float y) {
  SceneObject* view = gameCam->Object();
  // Move and zoom both belong to this object, so one cancel stops both. The new ones start from
  // the present values, and the view doesn't jump when Back comes in the middle of a move.
  Tweens::Cancel(view);
  Tweens::MoveY(view, y, CAM_MOVE_DURATION).SetEase(Ease::OutSine);
  Tweens::Value(view, gameCam->orthographicSize, size, CAM_MOVE_DURATION, [this](float value) { gameCam->orthographicSize = value; }).SetEase(Ease::OutSine);
}

void PostcardController::Play(const char* animation, bool loop) {
  // Track 0 is the body; the face is on track 1, where Smile works, so neither interrupts the
  // other. A single animation passes into the idle loop.
  hero->Animations().Set(0, animation, loop);
  if (!loop) hero->Animations().Queue(0, "idle", true);
}

void PostcardController::OnPointerClick(const PointerEvent&) {
  SoundController::PlayAnimalSound(AnimalSounds::AnimalLaugh);
  Smile();
}

// ---- Who ----

/// It leaps out of the grid to the front.
void PostcardController::SelectAnimal(MaskSelectionAnimal* cell) {
  // The step stays Friend until the leap has ended, so the block is asked too: a second tap must
  // not change the friend in the air.
  if (step != Step::Friend || inputBlock->IsActiveSelf()) return;
  who = cell->AnimalType;
  SoundController::PlayUISound(UISounds::ButtonClick);
  SoundController::PlayInteractionSound(InteractionSounds::BoxOpen);
  SoundController::PlayAnimalSound(AnimalSounds::AnimalHappy);
  BlockInput(JUMP_DELAY + JUMP_TIME);
  Toggle(*homeButton, false);
  cell->Celebrate();
  // The cell gives only x and y; the depth is that of the end point, so the friend leaps within
  // one plane.
  const Vec3 from(cell->Place().XY(), selectedCharEndPoint.z), to = selectedCharEndPoint;
  const float scale = cell->Scale();
  animalSelectionController->HideAllCells();

  SceneObject* object = hero->Object();
  Tweens::Cancel(object);
  object->SetActive(true);
  object->SetPosition(from);
  object->SetLocalScale(scale);
  AnimalSkinsManager::Instance().SetSkin(who, *hero);
  hero->timeScale = CALM;
  // The last friend's mask is forgotten before SetStep fills the list and decides about the done
  // button.
  wornMask = nullptr;
  mask->sprite = {};
  Play("jump", false);
  hero->Animations().Set(1, "neutral", true);
  const Vec3 above(from.x > 0 ? 2 : from.x / 2, JUMP_HEIGHT, 0);
  // The second point is 2.5 units straight above the cell, the third 5 units above the end. The
  // mask step begins only on arrival, 1.1 s after the tap, just as long as the block lasts.
  Tweens::Path(object, {from, from + Vec3(0, JUMP_HEIGHT / 2, 0), to + above, to}, JUMP_TIME).SetDelay(JUMP_DELAY).SetEase(Ease::OutSine).OnComplete([this] {
    hero->timeScale = 1;
    SetStep(Step::Mask);
  });
  Tweens::Scale(object, charEndScale, JUMP_TIME).SetDelay(JUMP_DELAY);
}

void PostcardController::ReturnToSelection() {
  SetStep(Step::Friend);
  BlockInput(RETURN_TIME);
  animalSelectionController->ResetSelection();
  SceneObject* object = hero->Object();
  Tweens::Cancel(object);
  // It sinks 13 units below its place and is then hidden. The input block lasts as long, so the
  // next friend isn't chosen while this one is still sinking.
  Tweens::MoveY(object, selectedCharEndPoint.y - BELOW_SCREEN, RETURN_TIME).SetEase(Ease::InSine).OnComplete([object] { object->SetActive(false); });
}

// ---- Which mask, and stickers on it ----

void PostcardController::TryEquipMask(const MaskItemData& row) {
  SoundController::PlayUISound(UISounds::ButtonClick);
  SoundController::PlayAnimalSound(AnimalSounds::AnimalHappy);
  wornMask = &row;
  idleHint->hasMade = true;
  // The second picture needs both: the row has one, and the friend is listed among the elephants.
  // Otherwise the usual one is worn.
  mask->sprite = row.besideTrunk && Contains(data->elephants, who) ? row.besideTrunk : row.sprite;
  maskDataHolder->ShowWorn(wornMask);
  SceneObject* place = mask->Object();
  Tweens::Cancel(place);
  // DrawHat sizes its view by this scale, so a picture taken while the mask still grows shows it
  // no smaller.
  place->SetLocalScale(0.6f);
  Tweens::Scale(place, 1, IN_TIME).SetEase(Ease::OutBack);
  Toggle(*doneButton, true);
  Play(REACTIONS[Random::Range(0, int(std::size(REACTIONS)))], false);
}

void PostcardController::InitStickerDecoration() {
  SetStep(Step::Stickers);
  Play("idle", true);
  MoveAndZoomCamera(STICKER_CAM_SIZE, initialCamY + STICKER_CAM_END_Y);
  CallLater(TAIL_TIME, [this] {
    // Back may have been pressed within that second; the friend must then keep its speed and its
    // tail.
    if (step != Step::Stickers) return;
    hero->timeScale = CALM;
    hero->Pose().SetAttachment("tail", "");
  });
}

void PostcardController::ReturnToMaskSelection() {
  // The stickers go with this step: whoever returns to the masks starts decorating anew.
  ClearStickers();
  SetStep(Step::Mask);
  MoveAndZoomCamera(initialCamSize, initialCamY);
  hero->timeScale = 1;
  // Brings back the tail that InitStickerDecoration took off.
  hero->Pose().SetSlotsToSetup();
}

void PostcardController::Back() {
  SoundController::PlayUISound(UISounds::ButtonClick);
  // While a friend is being chosen, or on the way out, nothing happens.
  if (step == Step::Stickers) ReturnToMaskSelection();
  else if (step == Step::Mask) ReturnToSelection();
}

void PostcardController::Done() {
  SoundController::PlayUISound(UISounds::ButtonClick);
  if (step == Step::Mask) InitStickerDecoration();
  else if (step == Step::Stickers) Complete();
}

// ---- The end ----

/// First it is kept, then paid: the game may end meanwhile. A link may lead away before the disk has answered, then it is worn all
/// the same.
void PostcardController::Complete() {
  DropLooseStickers();
  // A finger may still be on one. Once stuck, it no longer moves or reports its release, so it
  // can't be removed after the picture is drawn.
  for (const Ref<PostcardStamp>& stamp : activeStickers) if (stamp) stamp->Stick();
  // From here on Keep refuses, so a pause or a link during the write doesn't save the mask a
  // second time.
  SetStep(Step::Leaving);
  inputBlock->SetActive(true);
  PlayerDataManager::Instance().SetIsBirthdayCakeUnlocked(true);
  AnimalBalancer::Instance().UpdateAnimalUse(who);
  TempDataManager::Instance().HatRecipientAnimal = who;
  // A copy from before the clothes come off, to be put back if the write fails.
  const auto clothes = PlayerDataManager::Instance().GetAnimalClothing(who);
  TakeOffWhatHidesIt();
  // The picture is drawn now, the answer comes later. The callback holds its own copies of friend,
  // clothes and coins, as the controller may be gone by then; self is asked before each use.
  WritePngLater(AnimalBehaviour::GetAnimalMaskPath(who), DrawHat(),
                [self = Ref<PostcardController>(this), who = who, clothes, coins = rewardsData->firstMaskCreateBonusCoins](bool isSaved) {
    if (isSaved) {
      GiftsDataManager::Instance().TryAddMaskBonusCoins(coins);
      if (self) self->Celebrate();
    } else {
      // Without a saved picture there is no mask to show: the friend gets its clothes back, no
      // coins are paid, and the player returns to the room they came from.
      TempDataManager::Instance().HatRecipientAnimal = AnimalTypes::None;
      PlayerDataManager::Instance().SetAnimalClothing(who, clothes);
      if (self) self->LeaveScene(TempDataManager::Instance().PreviousRoomScene());
    }
  });
}

/// The main room shows the friend with its mask: one that sleeps in the other room comes over.
void PostcardController::Celebrate() {
  if (AnimalBalancer::AnimalIsBusyInSpecificRoom(who, RoomID::Second)) AnimalBalancer::WakeOrUnwash(who);
  MoveAndZoomCamera(initialCamSize, initialCamY);
  hero->timeScale = 1;
  // The tail was taken off for the picture; it is back for the celebration.
  hero->Pose().SetSlotsToSetup();
  Play("youWon", true);
  poppers.Instantiate(nullptr, {gameCam->Position().x, initialCamY, POPPERS_Z});
  SoundController::PlayAnimalSound(AnimalSounds::AnimalYaaYY);
  CallLater(DONE_TIME, [this] { LeaveScene(Scenes::MainRoom); });
}

void PostcardController::ReturnHome() {
  SoundController::PlayUISound(UISounds::ButtonClick);
  LeaveScene(TempDataManager::Instance().PreviousRoomScene());
}

void PostcardController::LeaveScene(Scenes scene) {
  // A pending BlockInput would otherwise lift the block while the screen is being covered.
  Tweens::Cancel(inputBlock.Get());
  inputBlock->SetActive(true);
  SceneTransitionController::instance->CoverThen(this, [scene] { SceneTransitionController::instance->StartSceneLoad(scene); });
}

REGISTER_COMPONENT(PostcardController)
