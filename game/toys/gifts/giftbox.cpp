/*
 * Brings a gift box into the room and hands over what is in it. The base part waits until the
 * scene is open, then lets FrameStep spring the box to full size and breathe; hasAppeared keeps it
 * at scale 0 until then. Giftbox picks the drawing, and its OnTouch gives the gift by type, takes
 * it off the saved list and lets the box fly apart. type and giftData must be set before the first
 * frame.
 */
#include "game/toys/gifts/giftbox.h"
#include "engine/base/log.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "engine/scene/tween.h"
#include "game/coins/coins_popups.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/interaction_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/motion/scale_by_z.h"
#include "game/frame/progress/save_keys.h"
#include "game/frame/scenes/room.h"
#include "game/frame/scenes/scene_transition_controller.h"
#include "game/frame/ui/popups_manager.h"
#include "game/toys/items/items_display_base.h"
#include "sdk/save/saved_data.h"

namespace {
constexpr float BREATH = 0.08f;                // share of its size, once a second
constexpr float LID_FLIGHT = 1.6f, LID_TURN = 200, OPENING_TIME = 0.6f;      // units, degrees, seconds
}  // namespace

void GiftboxBase::Created() {
  // The breathing multiplies this value, so it is kept before anything changes it.
  if (scaleByZ) startZScale = scaleByZ->scaleMultiplier;
  Object()->SetLocalScale(0);
}

void GiftboxBase::FirstFrame() { StartRoutine(Appear()); }

/// Once the room is seen.
Routine GiftboxBase::Appear() {
  // Otherwise the box would spring up behind the transition, unseen.
  co_await SceneTransitionController::UntilOpen();
  hasAppeared = true;
  ShowStars(Object());
  if (isNew) SoundController::PlayInteractionSound(InteractionSounds::GiftAppear);
}

void GiftboxBase::FrameStep() {
  if (!hasAppeared) return;
  scale = SmoothDamp(scale, 1, scaleVelocity, scaleSmoothTime, Clock::DeltaTime());
  Object()->SetLocalScale(scale);
  if (!scaleByZ) return;
  float wave = float(std::sin((Clock::Time() - 0.5) * 2 * PI));
  // Brings the wave from -1..1 to 0..1, so the box only ever grows beyond its own size: at 0.25
  // seconds the factor is 1, at 0.5 it is 1.04, at 0.75 it is 1.08.
  scaleByZ->scaleMultiplier = startZScale * (1 + BREATH * (wave + 1) / 2);
}

void GiftboxBase::ShowStars(const SceneObject* at) const {
  if (at) Room::ShowStars(at->Position() - Vec3(0, 0, 1));
}

void GiftboxBase::OnCoinsBoxOpen() {
  SavedData::SetInt(SaveKeys::COIN_GIFT_ACTIVE, 0);
  CoinGiftPopup* popup = nullptr;
  // If the popup can't be shown, the coins go straight to the room, so the reward isn't lost.
  if (Room::current->popupsManager->TryShowPopup(Popups::BonusCoins, popup)) popup->SetReward(giftData->coinAmount);
  else Room::current->AddCoinsFromWorld(giftData->coinAmount, Position());
}

void GiftboxBase::TakeGift() {
  GiftsDataManager::Instance().RemoveGiftAndSave(*giftData);
  Room::current->ExtendRoom(true);
}

// ---- Things for the room ----

void Giftbox::FirstFrame() {
  GiftboxBase::FirstFrame();
  auto look = looks.find(type);
  // Without a drawing for this type the sprites stay as they were authored.
  if (look == looks.end() || look->second.empty()) return;
  // The remainder keeps any index in range: gift 5 of 3 drawings takes the one at index 2. A
  // negative index turns into a large unsigned number and stays in range too.
  const std::string& drawing = look->second[size_t(giftData->giftIndex) % look->second.size()];
  boxSprite->sprite = PictureAsset(drawing + "#box");
  lidSprite->sprite = PictureAsset(drawing + "#lid");
}

void Giftbox::CheckNames(const NameFault& fault) const {
  // FirstFrame builds the same two names, so both halves must exist. A drawing that lacks either
  // is reported once.
  for (const auto& [gift, drawings] : looks)
    for (const std::string& drawing : drawings)
      if (!Picture::Exists(drawing + "#box") || !Picture::Exists(drawing + "#lid")) fault("looks", "there is no '" + drawing + "' with #box and #lid");
}

void Giftbox::OnTouch(const PelTouchPtr&) {
  // The box lives on for the 0.6 seconds of its opening, and a second tap in that time would give
  // the gift again.
  boxCollider->SetEnabled(false);              // opens once
  SoundController::PlayInteractionSound(InteractionSounds::BoxOpen, {.pitch = 1});         // with the chord that reveals the gift
  // Comes before TakeGift, so the gift leaves the saved list only after it has been given.
  Unlock();
  ShowStars(pivot.Get());
  TakeGift();
  FlyApart();
}

void Giftbox::Unlock() {
  // Needed for everything but coins and the kitchen: those cases use it unchecked, so a display
  // must exist in the room.
  ItemsDisplayBase* display = ItemsDisplayBase::instance.Get();
  switch (type) {
    case GiftboxType::Coins: OnCoinsBoxOpen(); break;
    case GiftboxType::ItemLevel:
      // False means nothing new was unlocked, hence the balloons. The items are displayed anew
      // either way.
      if (!display->UnlockMinigameUnlockableItem(giftData->giftIndex)) LetBalloonsFly();
      display->DisplayItems();
      break;
    case GiftboxType::ClothesRack:             // it may have come with the jumper's last level, or the other way round
      if (display->DemaskingMachine) LetBalloonsFly();
      else display->UnlockSpecialItem(SpecialUnlockableItems::DemaskingMachine);
      break;
    case GiftboxType::Kitchen:
      LogInfo("Tried spawning kitchen but its disabled");
      LetBalloonsFly();
      break;
    // For the remaining types the type itself says which animal item is unlocked.
    default: display->UnlockAnimalItem(type); break;
  }
}

/// Nothing for the room, but no child opens an empty box.
void Giftbox::LetBalloonsFly() const {
  Template("gifts/balloons").Instantiate(nullptr, Position() - Vec3(0, 0, 0.3f));
  SoundController::PlayAnimalSound(AnimalSounds::AnimalYaaYY);
}

/// The lid flies off, the box sinks away before what came out of it.
void Giftbox::FlyApart() {
  // A box may come without a lid; boxSprite must be there.
  if (lid) {
    Tweens::MoveLocalY(lid.Get(), lid->LocalPosition().y + LID_FLIGHT, OPENING_TIME).SetEase(Ease::OutCubic);
    Tweens::RotateAround(lid.Get(), {0, 0, 1}, LID_TURN, OPENING_TIME);
    Tweens::Fade(lid.Get(), 0, OPENING_TIME, true).SetEase(Ease::InQuad);
  }
  // Scales the picture's object, because FrameStep goes on writing the scale of the box's own
  // object each frame and would undo a tween there.
  Tweens::Scale(boxSprite->Object(), {1.15f, 0, 1}, OPENING_TIME).SetEase(Ease::InBack);
  // As long as the tweens above, so the box is removed just when it has become flat.
  Object()->Destroy(OPENING_TIME);
}

REGISTER_COMPONENT(Giftbox)
