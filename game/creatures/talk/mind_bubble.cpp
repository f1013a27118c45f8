/*
 * Shows a thought bubble with an icon or a postcard and lets it grow and shrink smoothly. The Show
 * methods choose the picture, and most also the type, then ShowFor restarts the timer and sets
 * isShown. FrameStep does the rest: it moves the scale towards its target and hides the timed
 * types when their time is up.
 */
#include "game/creatures/talk/mind_bubble.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/util/extensions.h"

namespace {

MindBubbleType TypeOf(MindBubbleState state, MindBubbleType otherwise) {
  switch (state) {
    case MindBubbleState::BabyEat: return MindBubbleType::Feed;
    case MindBubbleState::AdultEat: return MindBubbleType::AdultFeed;
    case MindBubbleState::Growup: return MindBubbleType::GrowUp;
    case MindBubbleState::Love:
    case MindBubbleState::Heart:
    case MindBubbleState::Happy: return MindBubbleType::Communicate;
    // Other states leave the type as it was. The type matters in FrameStep, where it decides
    // whether the bubble goes away by itself.
    default: return otherwise;
  }
}

}  // namespace

// Unseen until FrameStep lets it grow.
void MindBubble::Created() { Object()->SetLocalScale(0); }

void MindBubble::Show(MindBubbleState state, float customTime, bool postcard) {
  SetIcon(size_t(state) < icons.size() ? icons[size_t(state)] : PictureAsset());       // locked eggs have only their own
  bubleType = TypeOf(state, bubleType);
  ShowFor(customTime, postcard);
  if (animal && postcard) SoundController::PlayAnimalSound(AnimalSounds::AnimalYaaYY);
}

void MindBubble::ShowRandomEmoji(float customTime) {
  // The size 0 stands for the default box in SetIcon.
  ShowCustomIcon(GetRandomItemFromList(communicateIcons), 0, customTime);
}

void MindBubble::ShowCustomIcon(const PictureAsset& icon, float customSize, float customTime) {
  SetIcon(icon, customSize);
  bubleType = MindBubbleType::Communicate;
  ShowFor(customTime);
}

void MindBubble::ShowAnimalIcon(AnimalTypes type, float customTime) {
  SetIcon(PictureAsset("icons/" + EnumName(type)));
  ShowFor(customTime);
}

void MindBubble::SetThinker(AnimalTypes type) {
  const auto face = [&](const std::string& feeling) { return PictureAsset("feelings/" + EnumName(type) + "#" + feeling); };
  ReplaceIcon(MindBubbleState::Happy, face("laughs"));
  // Adds to the list, so a second call would leave the first creature's faces among the emojis.
  for (const std::string& feeling : feelings) communicateIcons.push_back(face(feeling));
}

void MindBubble::ReplaceIcon(MindBubbleState state, const PictureAsset& icon) {
  // States serve as indices. The list grows when needed and never shrinks; gaps hold empty
  // pictures.
  icons.resize(std::max(icons.size(), size_t(state) + 1));
  icons[size_t(state)] = icon;
}

void MindBubble::ShowFor(float time, bool postcard) {
  if (iconPlaceholder) iconPlaceholder->Object()->SetActive(!postcard);
  if (goPostcard) goPostcard->SetActive(postcard);
  displayTimer = 0;
  // Zero or less means the usual display time.
  customTime = time > 0 ? time : displayTime;
  isShown = true;
}

void MindBubble::Hide() {
  // The bubble doesn't vanish at once: FrameStep shrinks it from here on.
  isShown = false;
  displayTimer = 0;
}

void MindBubble::SetIcon(const PictureAsset& icon, float size) {
  if (ignoreSpriteSize || !iconPlaceholder) return;
  iconPlaceholder->sprite = icon;
  const float box = size > 0 ? size : CONST_MAX_SIZE;
  const float larger = icon ? std::max(icon->size.x, icon->size.y) : box;
  // Fits the larger side into the box: a picture of 200 by 100 in a box of 50 gets 50 / 200 =
  // 0.25. The lower limit of 1 avoids a division by zero and keeps tiny pictures from being blown
  // up further.
  iconPlaceholder->Object()->SetLocalScale(box / std::max(larger, 1.0f));
}

void MindBubble::FrameStep() {
  float target = isShown ? maxScale : 0;
  // The sine shifts the target and not the scale itself, so the pulse is smoothed as well.
  if (isShown && CanGrowUp()) target += std::sin(float(Clock::Time()) * pulsateFrequency) * pulsateScale;
  // Touches end as soon as the bubble is hidden, while it still shrinks.
  if (boxCollider2D) boxCollider2D->SetEnabled(isShown);
  if (scale != target) {
    scale = SmoothDamp(scale, target, velocity, smoothTime, Clock::DeltaTime());
    // Smoothing only creeps up on its target. Snapping to it when both distance and speed are tiny
    // lets later frames skip this block.
    if (std::abs(scale - target) < 1e-4f && std::abs(velocity) < 1e-3f) scale = target;
    Object()->SetLocalScale(scale);
  }
  // Bubbles of other types stay until Hide is called.
  const bool isTimed = bubleType == MindBubbleType::AdultFeed || bubleType == MindBubbleType::Communicate;
  if (!isShown || !isTimed) return;
  displayTimer += Clock::DeltaTime();
  if (displayTimer >= customTime) Hide();
}

void MindBubble::OnTouch(const PelTouchPtr& touch) {
  if (animalBaby) animalBaby->OnTouch(touch);
  if (parenTouchable) parenTouchable->OnTouch(touch);
}

REGISTER_COMPONENT(MindBubble)
