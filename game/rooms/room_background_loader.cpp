/*
 * Gives scenery pieces their pictures once the room or the view reaches them, and drops them all
 * on leaving. Growth, a wider view and winter all end in CheckForLoad(), which picks the pieces in
 * range; TryLoad() then skips those that already have a picture, unless forced.
 */
#include "game/rooms/room_background_loader.h"
#include "engine/data/describe.h"
#include "engine/scene/authored.h"
#include "game/rooms/room_base.h"

void RoomBackgroundPart::LoadSprite(bool isSnowUnlocked) {
  spriteRenderer->sprite = PictureAsset("Backgrounds/" + EnumName(spriteName) + (isSnowUnlocked && isCustomizable ? "Winter" : ""));
  onSpriteLoad.Raise();
}

void RoomBackgroundLoader::TryLoad(const Ref<RoomBackgroundPart>& part, bool forceLoad) const {
  if (forceLoad || !part->spriteRenderer->sprite) part->LoadSprite(isSnowUnlocked);
}

void RoomBackgroundLoader::CheckForLoad(bool forceLoad) {
  // RoomWidthLeft is a distance, so it is negated to give an x. With 18 and no wider view, a left
  // piece with bound -15 loads and one with -20 waits.
  const float left = std::min(-RoomBase::instance->RoomWidthLeft, viewLeft), right = std::max(RoomBase::instance->RoomWidthRight, viewRight);
  for (const Ref<RoomBackgroundPart>& part : leftSideBackgrounds)
    if (part->bound > left) TryLoad(part, forceLoad);
  for (const Ref<RoomBackgroundPart>& part : rightSideBackgrounds)
    if (part->bound < right) TryLoad(part, forceLoad);
}

void RoomBackgroundLoader::LoadView(float left, float right) {
  viewLeft = std::min(viewLeft, left);
  viewRight = std::max(viewRight, right);
  CheckForLoad(false);
}

void RoomBackgroundLoader::LoadCustomBackground() {
  // Set before the forced load, which swaps the pieces in range; those reached later read the flag
  // and load in winter form straight away.
  isSnowUnlocked = true;
  CheckForLoad(true);
}

void RoomBackgroundLoader::UnloadAllBackgrounds() {
  if (unloading.IsRunning() || assetsUnloaded) return;
  // The references must go first, or ReleaseUnused() would still find the pictures in use.
  for (const Ref<SpriteRenderer>& background : allBackgrounds) background->sprite = {};
  unloading = StartRoutine(Unload());
}

/// One frame later, when nothing draws the pictures any more.
Routine RoomBackgroundLoader::Unload() {
  co_await NextFrame();
  Assets::ReleaseUnused();
  assetsUnloaded = true;
}

REGISTER_COMPONENT(RoomBackgroundPart, RoomBackgroundLoader)
