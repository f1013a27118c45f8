/*
 * Presents won clothes as gift boxes that the player taps open one by one. Init blocks input,
 * fills the slots and starts the routine, which darkens the screen, lets the boxes appear in turn
 * and waits until the last opened gift has flown off. Then it calls back and destroys its object,
 * which gives input back. Boxes, gifts and glows belong together by index.
 */
#include "game/toys/toys/clothes_gift_animation.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "engine/scene/tween.h"
#include "game/creatures/skins/cloth_skins_cache_manager.h"
#include "game/frame/audio/interaction_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/input/input_manager.h"
#include "game/frame/scenes/scene_transition_controller.h"

namespace {
constexpr float GLOW_TURN = 60;                // degrees a second
}

void ClothesGiftAnimation::Init(const ClothPackReward& reward, std::function<void()> callback) {
  if (InputManager::instance) InputManager::instance->SetCanInteract(false);
  onEnd = std::move(callback);
  // The authored colour is kept as the goal of the fade before it is made transparent.
  fadeColor = fade->GetColor();
  fade->SetColor(fadeColor.WithAlpha(0));
  SetGifts(reward);
  StartRoutine(ShowAnimation());
}

void ClothesGiftAnimation::Destroyed() {
  // Done here and not at the end of the routine, so input also returns when the object is
  // destroyed early.
  if (InputManager::instance) InputManager::instance->SetCanInteract(true);
}

/// Looked up by kind among the clothes that there are: the name comes from the save.
PictureAsset ClothesGiftAnimation::LoadRewardSprite(const ClothReward& reward) {
  for (const TableAsset<ClothData>& cloth : ClothSkinsCacheManager::Instance().LoadItemsDataByType(reward.Type))
    if (cloth->Name() == reward.Name) return cloth->icon;
  LogWarning(Text("a gift holds a cloth that there isn't: ", EnumName(reward.Type), " ", reward.Name));
  return {};
}

void ClothesGiftAnimation::SetGifts(const ClothPackReward& reward) {
  for (const ClothReward& cloth : reward.rewards) {
    // Rewards beyond the number of slots aren't shown. One without a picture takes no slot: if the
    // second of three is unknown, the third goes to slot 1 and shown ends at 2.
    if (shown == gifts.size()) break;
    const PictureAsset picture = LoadRewardSprite(cloth);
    if (picture) gifts[shown++]->pictures = {picture};
  }
  notMovedCounter = shown;
  for (size_t i = 0; i < gifts.size(); ++i)
    for (SceneObject* part : {gifts[i]->Object(), giftBoxes[i]->Object(), giftGlows[i]->Object()}) {
      part->SetLocalScale(0);
      part->SetActive(i < shown);
    }
}

/// Once the room is seen.
Routine ClothesGiftAnimation::ShowAnimation() {
  co_await SceneTransitionController::UntilOpen();
  // With nothing to show, the callback still comes, at once after the room opens.
  if (shown > 0) {
    Tweens::Tint(fade->Object(), fadeColor, fadeTime);
    co_await Seconds(fadeTime);
    for (size_t i = 0; i < shown; ++i) {
      Tweens::Scale(giftBoxes[i]->Object(), 1, showTime).SetEase(Ease::InOutCubic);
      // A box can be tapped while it is still growing and before the later ones have come.
      giftBoxes[i]->onClick.Add(this, [this, i] { ShowAndMoveGift(i); });
      SoundController::PlayInteractionSound(InteractionSounds::GiftAppear);
      co_await Seconds(showTime);
    }
    // Counted down when a gift has finished its flight, not when its box is tapped.
    co_await Until([this] { return notMovedCounter == 0; });
    Tweens::Tint(fade->Object(), fadeColor.WithAlpha(0), fadeTime);
    co_await Seconds(fadeTime);
  }
  if (onEnd) onEnd();
  Object()->Destroy();
}

void ClothesGiftAnimation::ShowAndMoveGift(size_t index) {
  giftBoxes[index]->onClick.RemoveOwner(this); // a second tap finds it open
  SceneObject* glow = giftGlows[index]->Object();
  UiCloseUp* gift = gifts[index].Get();
  SoundController::PlayInteractionSound(InteractionSounds::BoxOpen);
  Tweens::Scale(giftBoxes[index]->Object(), 0, showTime / 2).SetEase(Ease::InOutQuad);
  Tweens::Scale(gift->Object(), 1, showTime);
  Tweens::Scale(glow, 1, showTime).OnComplete([this, glow, gift] {
    Tweens::Scale(glow, 0, moveTime / 2);
    Tweens::Scale(gift->Object(), 0, moveTime).SetEase(Ease::InQuart);
    gift->Box()->MoveTo({0, 0}, moveTime).SetEase(Ease::InQuart).OnComplete([this] { --notMovedCounter; });
  });
}

void ClothesGiftAnimation::FrameStep() {
  // At 0.02 seconds a frame this turns a glow by 1.2 degrees.
  for (const Ref<UiRect>& glow : giftGlows) glow->Object()->SetLocalAngle(glow->Object()->LocalAngle() + GLOW_TURN * Clock::DeltaTime());
}

REGISTER_COMPONENT(ClothesGiftAnimation)
