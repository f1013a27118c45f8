/*
 * Drops the gift box onto its place while a friend glides down beside it, then calls back. After a
 * common delay the two run side by side as tweens. The callback is reached in two ways, by a tap
 * on the landed box and by the friend's landing, so it must bear being called more than once.
 */
#include "game/minigames/merge/merge_giftbox.h"
#include "engine/scene/authored.h"
#include "engine/scene/tween.h"
#include "game/creatures/skins/animal_skins_manager.h"
#include "game/frame/audio/sound_controller.h"
#include "game/minigames/merge/merge_game_sounds.h"

namespace {
constexpr AnimalTypes FRIEND = AnimalTypes::PomegranadeElephant;
constexpr float DROP_DELAY = 0.7f, GIFTBOX_FALL_ANIM_DURATION = 2.45f;
constexpr float UMBRELLA_DELAY = 0.5f, UMBRELLA_ANIMATION_DURATION = 2;
constexpr float ANIMAL_POSITION_Y = 20, ANIMAL_POSITION_Y_OFFSET_ON_FALL = 1;
constexpr float WIN_JUMP_ANIMATION_DURATION = 0.45f;
}  // namespace

void MergeGiftbox::Spawn(std::function<void()> onOpened, const MergeAnimation& umbrella) {
  // Taken before the box is raised by 20 units, since the fall has to end at this height.
  const Vec3 place = giftBox->LocalPosition();
  giftBox->SetLocalPosition(place + Vec3(0, ANIMAL_POSITION_Y, 0));
  AnimalSkinsManager::Instance().SetSkin(FRIEND, *ladybug);
  Tweens::Delay(Object(), DROP_DELAY, [=, this] {
    giftBox->SetActive(true);
    ladybugCloud->SetActive(true);
    ladybugCloud->Find<SpriteRenderer>()->color.a = 0;
    Tweens::Fade(ladybugCloud.Get(), 1, GIFTBOX_FALL_ANIM_DURATION);
    SoundController::Play(MergeGameSounds::LadybugFall, {.spatial = true});
    Tweens::MoveLocalY(giftBox.Get(), place.y, GIFTBOX_FALL_ANIM_DURATION).SetEase(Ease::OutBounce).OnComplete([=, this] {
      // Added only once the box has landed, so a tap during the fall doesn't reach onOpened.
      OnGiftClick.Add(this, onOpened);
      hint->SetActive(true);
    });

    const Vec3 cloud = ladybugCloud->LocalPosition();
    ladybug->Animations().Set(0, umbrella.animation, true);
    ladybugPivot->SetLocalPosition({cloud.x, ANIMAL_POSITION_Y, ladybugPivot->LocalPosition().z});
    ladybugPivot->SetActive(true);
    // From here the friend needs 0.5 + 2 + 0.45 = 2.95 seconds and the box 2.45, so for half a
    // second a tap can come before the landing.
    Tweens::MoveLocalY(ladybugPivot.Get(), cloud.y + ANIMAL_POSITION_Y_OFFSET_ON_FALL, UMBRELLA_ANIMATION_DURATION)
        .SetEase(Ease::OutQuad)
        .SetDelay(UMBRELLA_DELAY)
        .OnComplete([=, this] {
          ladybug->Animations().Set(0, "squat", false);
          ladybug->Animations().Queue(0, "youWon", true);
          Tweens::MoveLocalY(ladybugPivot.Get(), cloud.y, WIN_JUMP_ANIMATION_DURATION).OnComplete(onOpened);
        });
  });
}

REGISTER_COMPONENT(MergeGiftbox)
