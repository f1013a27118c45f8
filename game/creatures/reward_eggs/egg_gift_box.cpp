/*
 * Lets a reward egg bob in its gift box, reports taps on it, and plays its way to the home button
 * once it is won. A tap uses up the Available state, and further taps only sound a refusal until
 * Unlock restores it. The closing animation is a chain in which each step starts the next on
 * completion: the egg rises, flies, then fades.
 */
#include "game/creatures/reward_eggs/egg_gift_box.h"
#include "engine/scene/authored.h"
#include "engine/scene/tween.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/audio/ui_sounds.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/ui/hold_button.h"

namespace {

// Within the box.
constexpr Vec3 EGG_BOB{10.3f, 130, 0}, EGG_EXIT{10.3f, 200, 0}, EGG_SQUASH{0.8f, 1, 1};
constexpr Vec3 LID_BOB{4.4f, 157, 0}, LID_EXIT{-116, 156, 0};
constexpr Vec3 OPEN_BOX_SCALE{1.2f, 1.1f, 1};
constexpr float LID_EXIT_ANGLE = 45;

// The lid starts a little after the egg, as if the egg pushed it.
constexpr float BOB_TIME = 1, LID_DELAY = 0.07f;       // seconds, as all times here
constexpr float HIDE_ANIM_DURATION = 0.4f;
constexpr float LID_TIME = 0.8f, OPEN_TIME = 1, RISE_TIME = 1, FLY_TIME = 1;
constexpr float UPRIGHT_TIME = 0.5f, TURN_TIME = 0.5f;

}  // namespace

void EggGiftBox::Init(const LockedEggRewardAnimal& row, const Vec3& homeButtonPosition) {
  LockedEggAnimal = row;
  eggImage->picture = row.animalEgg;
  homeBtnPosition = homeButtonPosition;
  BecomeAvailable();
}

void EggGiftBox::BecomeAvailable() {
  currentState = GiftBoxState::Available;
  lockImage->Object()->SetActive(false);
  SceneObject* egg = eggImage->Object();
  // The egg stands for the lid here as well, since both begin to bob together.
  if (Tweens::IsRunning(egg)) return;                  // it bobs since it was last available
  Tweens::MoveLocal(egg, EGG_BOB, BOB_TIME).SetEase(Ease::InBounce).SetThereAndBack();
  Tweens::Scale(egg, EGG_SQUASH, BOB_TIME).SetEase(Ease::InBounce).SetThereAndBack();
  Tweens::MoveLocal(giftBoxTop->Object(), LID_BOB, BOB_TIME).SetEase(Ease::InBounce).SetDelay(LID_DELAY).SetThereAndBack();
}

void EggGiftBox::OnPointerClick(const PointerEvent&) {
  if (currentState == GiftBoxState::Locked) {
    SoundController::PlayUISound(UISounds::NotEnough);
    return;
  }
  OnGiftBoxClick.Raise(LockedEggAnimal.animalType, this);
  SoundController::PlayUISound(UISounds::ButtonClick);
  // Set only after the event, so a listener that calls Unlock from inside it achieves nothing: the
  // box still counts as Available then.
  currentState = GiftBoxState::Locked;
}

void EggGiftBox::Unlock() {
  const auto& records = PlayerDataManager::Instance().EggRewardAnimalsData();
  auto record = records.find(LockedEggAnimal.animalType);
  // An animal without a record counts as not won.
  const bool isWon = record != records.end() && record->second.IsEggUnlocked;
  if (!Object()->IsActive() || isWon || currentState != GiftBoxState::Locked) return;
  giftHoldButton->SetEnabled(false);
  Object()->SetLocalPosition(initialPosition);
  BecomeAvailable();
}

// ---- The egg is won ----

void EggGiftBox::PlayUnlockAnimation() {
  SceneObject* egg = eggImage->Object();
  // The bobbing drives the same position and scale as the tweens below, so it has to end first.
  Tweens::Cancel(egg);
  fxTemplate.Instantiate(Object()->Parent(), Position());
  Tweens::Scale(egg, 1, UPRIGHT_TIME);
  OpenLid();
  Tweens::MoveLocal(egg, EGG_EXIT, RISE_TIME).SetEase(Ease::OutSine).OnComplete([this] { FlyHome(); });
}

void EggGiftBox::OpenLid() {
  for (const Ref<UiImage>& side : {giftBoxBack, giftBoxFront}) Tweens::Scale(side->Object(), OPEN_BOX_SCALE, OPEN_TIME);
  SceneObject* lid = giftBoxTop->Object();
  Tweens::Cancel(lid);
  Tweens::Rotate(lid, LID_EXIT_ANGLE, LID_TIME);
  // The lid is off after 0.8 s, and the whole box has faded 0.4 s later, at 1.2 s. By then the egg
  // has risen for 1 s and is on its way.
  Tweens::MoveLocal(lid, LID_EXIT, LID_TIME).SetEase(Ease::OutElastic).OnComplete([this] {
    for (const Ref<UiImage>& part : {giftBoxTop, giftBoxBack, giftBoxFront}) Tweens::Fade(part->Object(), 0, HIDE_ANIM_DURATION);
  });
}

void EggGiftBox::FlyHome() {
  trail->SetActive(true);
  SceneObject* egg = eggImage->Object();
  const Vec3 way = homeBtnPosition - egg->Position();
  // The egg's tip points up at angle 0, while atan2 counts from the right, hence the 90 degrees. A
  // button straight above gives 90 - 90 = 0, one straight to the left 180 - 90 = 90.
  Tweens::Rotate(egg, std::atan2(way.y, way.x) * RAD_TO_DEG - 90, TURN_TIME).SetEase(Ease::InExpo);
  Tweens::Move(egg, homeBtnPosition, FLY_TIME).SetEase(Ease::InExpo).OnComplete([this, egg] {
    fxTemplate.Instantiate(Object()->Parent(), homeBtnPosition);
    // The box object is switched off only after the fade, as the egg is part of it. Listeners hear
    // of the arrival 0.4 s earlier, when the fade begins.
    Tweens::Fade(egg, 0, HIDE_ANIM_DURATION).OnComplete([this] { Object()->SetActive(false); });
    OnHomeButtonReach.Raise();
  });
}

REGISTER_COMPONENT(EggGiftBox)
