/*
 * Shows the egg in its frozen box and, once it is unlocked, as a large, moving egg that can be
 * taken with one tap. Unlock either plays the unpacking, which ends in PlayReadyToHatchAnimation,
 * or only sets a flag that the next Enabled acts on. SetData belongs before Enabled, because the
 * seconds it stores decide there whether the ice is hidden.
 */
#include "game/toys/christmas/christmas_egg.h"
#include "engine/scene/authored.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/audio/ui_sounds.h"
#include "game/frame/progress/animal_data_manager.h"
#include "game/frame/progress/christmas_event_data_manager.h"

namespace {
constexpr float BOX_SCALE_AFTER_UNLOCK = 1.32f;          // its front, upwards
constexpr float UNLOCKED_EGG_SCALE = 3, EGG_PULSATE_SCALE = 3.5f;
constexpr float EGG_TILT = 5;                            // degrees
constexpr float BOB = 60;                                // units
constexpr float UNPACKING = 0.5f;                        // seconds
}  // namespace

void ChristmasEgg::SetData(const ChristmasGift& eggGift) {
  data = eggGift;
  // The cast isn't checked, so the gift must be a ChristmasEggGiftData.
  animalType = static_cast<const ChristmasEggGiftData&>(*eggGift).animalType;
  if (auto* picture = button->Find<UiImage>()) picture->picture = eggGift->giftIcon;
  ChristmasEventDataManager& event = ChristmasEventDataManager::Instance();
  event.SetEventAnimalType(animalType);
  secondsLeftToHatch = event.GetChristmasEggHatchSeconds();
}

// The flag holds from the tap on; the manager also answers for an animal that existed before this
// component was created.
bool ChristmasEgg::IsSpawned() const { return isSpawned || AnimalDataManager::Instance().AnimalExists(animalType); }

void ChristmasEgg::Enabled() {
  if (isUnlocked) PlayReadyToHatchAnimation();
  // The value is the one SetData stored and isn't counted down here, so the ice can only go when
  // the egg is enabled anew or unpacked.
  if (secondsLeftToHatch <= 0) {
    frameIce->Object()->SetActive(false);
    giftIce->Object()->SetActive(false);
  }
  button->onClick.Add(this, &ChristmasEgg::SpawnEgg);
}

void ChristmasEgg::Disabled() { button->onClick.Remove(this, &ChristmasEgg::SpawnEgg); }

void ChristmasEgg::Unlock(bool playMoveAnimation) {
  isUnlocked = true;
  if (playMoveAnimation) PlayUnlockAnimation();
}

void ChristmasEgg::SpawnEgg() {
  if (IsSpawned() || !isUnlocked) return;
  // Set before the event, so that listeners see the egg as spawned and another tap can't raise it
  // twice.
  isSpawned = true;
  OnEggSpawned.Raise(data);
  SoundController::PlayUISound(UISounds::ButtonClick);
}

void ChristmasEgg::PlayUnlockAnimation() {
  Tweens::Cancel(Object());
  Find<UiRect>()->MoveTo(unlockedPosition->AnchoredPosition(), UNPACKING).SetEase(Ease::OutQuart);
  Tweens::Scale(boxFront->Object(), {1, BOX_SCALE_AFTER_UNLOCK, 1}, UNPACKING).SetEase(Ease::InBounce);
  giftIce->Object()->SetActive(false);
  // Move, stretch and fade all take 0.5 seconds; the fade alone carries the chain on.
  Tweens::Fade(frame->Object(), 0, UNPACKING).OnComplete([this] { PlayReadyToHatchAnimation(); });
}

/// The egg alone, large and alive before its light.
void ChristmasEgg::PlayReadyToHatchAnimation() {
  SceneObject* egg = Object();
  lightEffect->SetActive(true);
  lightEffect->SetLocalScale(0);
  Tweens::Scale(lightEffect.Get(), 1, 0.5f);

  // Enabled can come here without the unpacking, so its end is set outright: position, stretched
  // front, no frame, no ice. Cancelling first keeps an unfinished move from pulling the egg away
  // again.
  Tweens::Cancel(egg);
  Find<UiRect>()->SetAnchoredPosition(unlockedPosition->AnchoredPosition());
  boxFront->Object()->SetLocalScale({1, BOX_SCALE_AFTER_UNLOCK, 1});
  frame->Object()->SetActive(false);
  giftIce->Object()->SetActive(false);
  for (const Ref<UiImage>& part : {boxFront, boxBack, ribbon}) {
    // On a later run the box has already faded and is switched off, so there is nothing to fade.
    if (!part->Object()->IsActiveSelf()) continue;
    Tweens::Fade(part->Object(), 0, UNPACKING).OnComplete([object = part->Object()] { object->SetActive(false); });
  }

  egg->SetLocalAngle(-EGG_TILT);
  egg->SetLocalScale(1);
  Tweens::Scale(egg, UNLOCKED_EGG_SCALE, 0.65f).SetEase(Ease::OutBounce).OnComplete([egg] {
    Tweens::Scale(egg, EGG_PULSATE_SCALE, 1).SetEase(Ease::InQuad).SetThereAndBack();
  });
  // The height is read after the position was reset above. Otherwise a restart in the middle of a
  // bob would add its 60 units to a raised egg, and it would climb each time.
  Tweens::MoveLocalY(egg, egg->LocalPosition().y + BOB, 1).SetEase(Ease::InQuad).SetThereAndBack();
  Tweens::Rotate(egg, EGG_TILT, 2).SetEase(Ease::InOutSine).SetThereAndBack();
  SoundController::PlayAnimalSound(AnimalSounds::AnimalEggAppear);
  SoundController::PlayAnimalSound(AnimalSounds::AnimalBirthday);
}

REGISTER_COMPONENT(ChristmasEgg)
