/*
 * Takes the shell from closed through opening and an egg for sale to an ordinary bed, with `state`
 * deciding which touches and creatures are passed on to `BedBehaviour`. The state itself isn't
 * saved: `Init` works it out from the saved opened flag and from whether the player already has
 * the creature. A purchase takes the coins, records the new egg at once and then sends the picture
 * of the egg hopping to its spot, where the real creature is spawned from that record.
 */
#include "game/creatures/beds/mermaid_bed.h"
#include "engine/physics/collider.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "engine/scene/tween.h"
#include "engine/text/text_renderer.h"
#include "game/coins/coins_bar.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/roster/animals_manager.h"
#include "game/frame/audio/interaction_sounds.h"
#include "game/frame/audio/main_room_toys_sounds.h"
#include "game/frame/audio/second_room_toys_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/audio/ui_sounds.h"
#include "game/frame/input/camera_movement.h"
#include "game/frame/input/collideable.h"
#include "game/frame/input/hover_feedback.h"
#include "game/frame/progress/animal_data_manager.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/scenes/room.h"
#include "game/frame/util/timer.h"
#include "sdk/analytics/tracking_manager.h"

namespace {

constexpr const char* PILLOW_SLOT_AND_ATTACHMENT = "pillow";
constexpr float PRICE_TAG_SCALE = 1.7f, PRICE_TAG_PULSATE_SCALE = 1.95f;
constexpr double HASTE = 1;                          // seconds: who taps on so soon still means the shell, and buys nothing
constexpr float LID_LIFTS = 0.45f;                   // seconds after it begins to open: there is the egg

// The egg leaves in three hops of a second each.
constexpr int HOPS = 3;
constexpr float HOP_HEIGHT = 4;
constexpr Vec3 SQUASHED{1.2f, 0.9f, 1};
constexpr float TILT = 20;                           // degrees
constexpr float FLYING_SHADOW = 0.15f;               // opacity
constexpr float CAMERA_TIME = 6.5f;                  // from wall to wall, seconds: as fast as the egg

}  // namespace

bool MermaidBed::IsMermaidUnlocked() const { return AnimalDataManager::Instance().AnimalExists(mermaidSpawnData->animalType); }

void MermaidBed::Init() {
  priceText->SetText(std::to_string(mermaidSpawnData->price));
  // Everything optional is hidden first, so each case below only switches on what it needs.
  priceTag->Object()->SetActive(false);
  egg->SetActive(false);
  front->SetActive(false);
  // The flag is set as soon as the shell begins to open, so a room loaded halfway through the
  // opening starts with the egg already on offer.
  if (PlayerDataManager::Instance().IsMermaidBedOpened) {
    if (IsMermaidUnlocked()) {
      state = ShellBedStates::Opened;
      EnableBed();
    } else {
      state = ShellBedStates::OpenedWithEgg;
      ShowEgg();
      priceTag->Object()->SetActive(true);
      priceTag->Object()->SetLocalScale(PRICE_TAG_SCALE);
    }
    Play(idleOpened, true);
  } else {
    Play(idleClosed, true);
  }
  // While the egg is on offer the shell doesn't swell; `TryEnableHoverFeedback` comes into play
  // again after the purchase.
  hoverFeedback->CanHover = state == ShellBedStates::Closed || state == ShellBedStates::Opened;
  BedBehaviour::Init();
}

void MermaidBed::EnableBed() {
  selfEquipCollider->SetEnabled(true);
  front->SetActive(true);
  bedSpine->Pose().SetAttachment(PILLOW_SLOT_AND_ATTACHMENT, PILLOW_SLOT_AND_ATTACHMENT);
}

void MermaidBed::ShowEgg() {
  egg->SetActive(true);
  front->SetActive(true);
}

// ---- A bed only once the egg has gone ----

void MermaidBed::TryInitBedWithAnimal() {
  if (state == ShellBedStates::Opened) BedBehaviour::TryInitBedWithAnimal();
}

void MermaidBed::TryEnableHoverFeedback() {
  if (state == ShellBedStates::Opened) BedBehaviour::TryEnableHoverFeedback();
}

void MermaidBed::BeginEquip(AnimalBehaviour* animal, bool equipLoad) {
  // While the shell is opening or holds the egg, neither branch applies and the creature is
  // ignored.
  if (state == ShellBedStates::Closed) Open();
  else if (state == ShellBedStates::Opened) BedBehaviour::BeginEquip(animal, equipLoad);
}

void MermaidBed::OnTouch(const PelTouchPtr& touch) {
  if (Pointers::GoesOnTapping(touch->touch.position)) shellTap = Clock::Time();      // on a friend in the shop
  if (state == ShellBedStates::Opened) BedBehaviour::OnTouch(touch);
  else UnlockableItem::OnTouch(touch);
}

void MermaidBed::OnTouchEnd() {
  BedBehaviour::OnTouchEnd();
  // This stamp does two jobs. It starts the waiting time for taps that come before the egg is on
  // offer, and it makes the difference below practically zero, so in `Opening` and `Opened` the
  // purchase isn't even tried. With a last such tap at 10.0 seconds, a tap on the egg at 10.6 does
  // nothing and one at 11.0 may buy it.
  if (state != ShellBedStates::OpenedWithEgg) shellTap = Clock::Time();
  if (state == ShellBedStates::Closed) {
    Open();
  } else if (Clock::Time() - shellTap >= HASTE && TryPurchaseMermaid()) {
    ReleaseEgg();
    // The shell is a bed from here on, though the egg is still in the air. The state has to change
    // before the next call, which does nothing in any other state.
    state = ShellBedStates::Opened;
    TryEnableHoverFeedback();
  }
}

// ---- The egg and its price ----

void MermaidBed::Open() {
  // Leaving `Closed` at once keeps a second tap or another creature from starting the opening
  // again.
  state = ShellBedStates::Opening;
  hoverFeedback->CanHover = false;
  PlayerDataManager::Instance().IsMermaidBedOpened = true;
  Play(openShell, false);
  bedSpine->Animations().Queue(0, idleOpened, true);
  SoundController::PlaySecondRoomToySound(SecondRoomToysSounds::MermaidBedOpen, {.spatial = true, .x = Position().x});
  SoundController::PlayUISound(UISounds::ButtonClick);

  CallLater(LID_LIFTS, [this] {
    ShowEgg();
    SceneObject* picture = eggSprite->Object();
    // The authored scale is the goal of the tween, so it must be read before the picture is
    // shrunk.
    const Vec3 size = picture->LocalScale();
    picture->SetLocalScale(size * 0.4f);
    Tweens::Scale(picture, size, 0.4f).SetEase(Ease::OutBack);
  });
  SceneObject* tag = priceTag->Object();
  tag->SetLocalScale(0);
  tag->SetActive(true);
  // The egg can be bought only when this tween is done: 0.8 seconds of delay and 0.8 of growing,
  // so 1.6 after the opening began.
  Tweens::Scale(tag, PRICE_TAG_SCALE, 0.8f)
      .SetDelay(0.8f)
      .SetEase(Ease::OutBounce)
      .OnStart([] { SoundController::PlayInteractionSound(InteractionSounds::GiftAppear); })
      .OnComplete([this] { state = ShellBedStates::OpenedWithEgg; });
}

bool MermaidBed::TryPurchaseMermaid() {
  PlayerDataManager& player = PlayerDataManager::Instance();
  const int price = mermaidSpawnData->price;
  // Exactly enough coins will do: 500 coins at a price of 500 leave 0. A creature the player
  // already has is never paid for again.
  if (player.Coins >= price && !IsMermaidUnlocked()) {
    player.Coins = player.Coins - price;
    if (CoinsBar::instance) CoinsBar::instance->UpdateText();
    return true;
  }
  Tweens::Pulse(priceTag->Object(), PRICE_TAG_PULSATE_SCALE, 0.3f, PRICE_TAG_SCALE).SetThereAndBack(4);
  if (CoinsBar* counter = CoinsBar::instance.Get()) counter->CoinsNotEnough();
  SoundController::PlayUISound(UISounds::NotEnough);
  return false;
}

void MermaidBed::ReleaseEgg() {
  const AnimalTypes type = mermaidSpawnData->animalType;
  const Vec3 spot = Roster() ? Roster()->GetEggSpawnPosition() : Vec3();
  // The record comes before the flight, so a room loaded while the egg is hopping finds the
  // creature owned and the shell `Opened`.
  AnimalDataManager::Instance().AddNewAnimalData(type, AnimalData(AnimalsManager::NextSpawnId(), type, AnimalLifeTypes::Egg));
  AnimalDataManager::Instance().SaveAnimalPosition(type, spot);
  TrackingManager::TrackNewAnimal(type, false);

  Room::ShowButtons(false);
  if (CameraMovement::instance) CameraMovement::instance->MoveCameraTo(spot.x, CAMERA_TIME, {}, false);
  Room::ShowStars(egg->Position());
  SceneObject* tag = priceTag->Object();
  // The tag may still be pulsing after a failed purchase, and that tween would work on the same
  // scale as the shrinking below.
  Tweens::Cancel(tag);
  Tweens::Scale(tag, 0, 0.4f).SetEase(Ease::InQuad).OnComplete([tag] { tag->SetActive(false); });
  EnableBed();
  SoundController::PlayUISound(UISounds::Buy);
  Hop(0, egg->Position(), spot);
}

// Each hop starts the next one when it completes, and the call with `hop` equal to `HOPS` ends the
// chain. `start` stays the place of the first take-off throughout.
void MermaidBed::Hop(int hop, const Vec3& start, const Vec3& spot) {
  if (hop == HOPS) return EggArrived(spot);
  // `step` is a third of the way, negative to the left. From x 30 to x 0 at the same height it is
  // -10, so the hops land at 20, at 10 and on `spot`. The last one takes `spot` itself, because
  // the earlier landings keep the height and depth of `start`.
  const float length = Distance(start.XY(), spot.XY()) / HOPS, step = spot.x < start.x ? -length : length;
  const Vec3 from = egg->Position(), to = hop == HOPS - 1 ? spot : start + Vec3(step * float(hop + 1), 0, 0);
  const float top = start.y + HOP_HEIGHT;
  // The two middle points lie at a quarter and two thirds of the step: from 30 with a step of -10
  // that is 27.5 and about 23.3, both 4 units above the height of `start`.
  Tweens::Path(egg.Get(), {from, {from.x + step * 0.25f, top, from.z}, {from.x + step / 1.5f, top, to.z}, to}, 1)
      .SetEase(Ease::InSine)
      .OnComplete([=, this] { Hop(hop + 1, start, spot); });

  SceneObject* picture = eggSprite->Object();
  // Squashing and tilting take a third of a second each way, less than the one-second hop, so the
  // picture is back at its own scale when the next hop reads it here.
  const Vec3 size = picture->LocalScale();
  Tweens::Scale(picture, size * SQUASHED, 1 / 3.0f).SetEase(Ease::OutBounce).SetThereAndBack(2);
  Tweens::Rotate(picture, TILT, 1 / 3.0f).SetThereAndBack(2);
  // The fade changes the shadow's opacity, so each hop begins again from the authored colour.
  eggShadow->SetColor(eggShadowColor);
  Tweens::Fade(eggShadow->Object(), FLYING_SHADOW, 0.5f).SetThereAndBack(2);
  SoundController::PlayMainRoomToySound(MainRoomToysSounds::TrampolineHit);
}

void MermaidBed::EggArrived(const Vec3& spot) {
  egg->SetActive(false);
  // The picture of the egg gives way to the creature recorded in `ReleaseEgg`, which must
  // therefore have run before.
  if (Roster()) Roster()->SpawnExistingAnimal(mermaidSpawnData->animalType, true, false, 1);
  Room::ShowButtons(true);
  if (Room::current) Room::current->HideNotifications();
  Room::ShowStars(spot);
}

REGISTER_COMPONENT(MermaidBed)
