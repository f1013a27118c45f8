/*
 * Scrolls the scenery behind the board and blends its colours as the height counts up. Init must
 * run first, as it stores the data that the gradients are read from. SetHeight then passes each
 * new height to the objects and the roof, and the roof's appearing and vanishing decides whether
 * room, sky or both are seen. LateStep ties the room's upper edge to the moving roof.
 */
#include "game/minigames/merge/merge_background_controller.h"
#include "engine/scene/authored.h"
#include "engine/scene/tween.h"

namespace {
constexpr float DEFAULT_CAMERA_SIZE = 5.82f, GRADIENT_BASE_MULTIPLIER = 3;
constexpr float CEILING = 14;                  // units above the view's middle: the room is higher than what is seen
}  // namespace

// With cameraHeight 3 and every 4 it matches 3, 7, 11 and so on; with every 0 only 3.
bool MergeBackgroundObject::HeightAndPosition::IsAt(int height) const {
  return height == cameraHeight || (every > 0 && height > cameraHeight && (height - cameraHeight) % every == 0);
}

void MergeBackgroundObject::SpawnOrMove(int cameraHeight) {
  if (IsShown()) {
    if (movePositionY <= yPositionToHide) return Object()->SetActive(false);
    // Counted from the last goal, not from where the object is now, so a tween cut short loses no
    // distance. With scrollSpeed 2 each call sinks it by 1.
    movePositionY -= scrollSpeed / 2;
    Tweens::Cancel(Object());
    Tweens::MoveLocalY(Object(), movePositionY, 1);
    return;
  }
  if (wasSpawned && !isRespawned) return;
  // The first matching place wins; if none matches, the object stays hidden.
  for (const HeightAndPosition& place : heightsAndPositions) {
    if (!place.IsAt(cameraHeight)) continue;
    wasSpawned = true;
    movePositionY = place.spawnPosition.y;
    Object()->SetLocalPosition(place.spawnPosition);
    Object()->SetLocalAngle(place.zRotation);
    return Object()->SetActive(true);
  }
}

void MergeBackgroundObjectAnimated::Enabled() {
  SceneObject* traveller = movedObject->Object();
  Tweens::Cancel(traveller);
  traveller->SetLocalPosition({});
  movedObject->flipX = false;
  // Speed 10 gives 10 seconds each way. The value below runs 0 to 2 over both ways, so the sprite
  // turns at 1, the far end.
  const float oneWay = 100 / speed;
  Tweens::MoveLocal(traveller, moveToPosition, oneWay).SetThereAndBack();
  Tweens::Value(traveller, 0, 2, oneWay * 2, [this](float way) { movedObject->flipX = way > 1; }).SetRepeat(-1);
}

// ---- The whole ----

void MergeBackgroundController::Init(const MergeGameData* gameData) {
  data = gameData;
  Color(*wall, data->roomGradient, 0, 0);
  Color(*sky, data->skyGradient, 0, 0);
  sky->Object()->SetActive(false);             // the wall hides it as far as the roof
  for (const Ref<MergeBackgroundObject>& object : backgroundObjects) object->SpawnOrMove(0);
}

void MergeBackgroundController::SetHeight(int height) {
  // Compared with the state after the move, to catch the one call in which the roof appears or
  // vanishes.
  const bool hadRoof = roof->IsShown();
  for (const Ref<MergeBackgroundObject>& object : backgroundObjects) object->SpawnOrMove(height);
  roof->SpawnOrMove(height);
  if (roof->IsShown() && !hadRoof) roofHeight = height;
  if (hadRoof && !roof->IsShown()) isRoomVisible = false;
  room->SetActive(isRoomVisible);
  sky->Object()->SetActive(roof->IsShown() || !isRoomVisible);
  if (isRoomVisible) Color(*wall, data->roomGradient, height, 1);
  // The sky's gradient starts at the roof: first seen at height 10, height 12 reads it at 2.
  if (roofHeight > 0) Color(*sky, data->skyGradient, height - roofHeight, 1);
}

float MergeBackgroundController::WallBehind(float y) const {
  if (!isRoomVisible) return 0;
  // Fades over one unit: with the roof at 4 it gives 1 at 3.5, 0.5 at 4 and 0 at 4.5.
  return roof->IsShown() ? Clamp01(roof->MovePositionY() + 0.5f - y) : 1;
}

void MergeBackgroundController::LateStep() {
  const Vec3 at = room->LocalPosition();
  room->SetLocalPosition({at.x, roof->IsShown() ? roof->Object()->LocalPosition().y : CEILING, at.z});
}

void MergeBackgroundController::Color(GradientQuad& quad, const Gradient& gradient, int height, float seconds) {
  const float at = GRADIENT_BASE_MULTIPLIER * float(height), apart = data->skyHeightOffset * DEFAULT_CAMERA_SIZE;
  const ::Color top = gradient.At(data->skyGradientMultiplier * (at + apart)), bottom = gradient.At(data->skyGradientMultiplier * (at - apart));
  // Blending starts from the colours shown now, so a change that cuts off another does not jump.
  const ::Color oldTop = quad.topColor, oldBottom = quad.bottomColor;
  Tweens::Cancel(quad.Object());
  Tweens::Value(quad.Object(), 0, 1, seconds, [=, &quad](float t) {
    quad.topColor = Lerp(oldTop, top, t);
    quad.bottomColor = Lerp(oldBottom, bottom, t);
    quad.middleColor = Lerp(quad.bottomColor, quad.topColor, 0.5f);
  });
}

REGISTER_COMPONENT(MergeBackgroundObject, MergeBackgroundObjectAnimated, MergeBackgroundController)
