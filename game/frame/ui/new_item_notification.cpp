/*
 * Takes a badge through its states: Enabled grows it and then lets it pulse until its time is up,
 * Disabled shrinks it and counts the pause, and CanBeEnabled waits for the next call to show
 * something. GrowTo and lerpScale take turns at the size, so a pulse is ended before the badge
 * shrinks.
 */
#include "game/frame/ui/new_item_notification.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "game/frame/scenes/room.h"
#include "game/frame/ui/lerp_scale.h"
#include "sdk/save/saved_data.h"

void NewItemNotification::Created() {
  // Show adds its offset to this height; adding it to the present height would pile the offsets
  // up.
  if (placeholder) initialPlaceholderY = placeholder->Box()->AnchoredPosition().y;
  // This also starts the pause, so unless something is shown earlier, the room is told after
  // disabledTime.
  Hide(true);
  if (notification) notification->InitNotification(EnumName(notificationKey), NotificationType::Misc, true);
}

void NewItemNotification::SetImage(ButtonNotificationType type) {
  placeholder->picture = sprite;
  float size = type == ButtonNotificationType::NewGame ? ADULT_SIZE : type == ButtonNotificationType::Key ? KEY_SIZE : EGG_SIZE;
  placeholder->Box()->SetSize({size, size});
}

void NewItemNotification::ResetScale() {
  if (lerpScale) lerpScale->EndLerp();         // it grows only while nothing pulses
  scale = velocity = 0;
  Object()->SetLocalScale(0);
}

void NewItemNotification::Show(ButtonNotificationType type, const PictureAsset& picture, float offsetY) {
  if (notification && notification->ShouldShow()) notification->Object()->SetActive(false);
  notificationType = type;
  sprite = picture;
  // SetImage reads the sprite field, so that has to be set first.
  SetImage(type);
  ResetScale();
  enabledTimer = 0;
  state = NotificationState::Enabled;
  Vec2 at = placeholder->Box()->AnchoredPosition();
  placeholder->Box()->SetAnchoredPosition({at.x, initialPlaceholderY + offsetY});
  placeholder->Object()->SetActive(true);
}

bool NewItemNotification::ShowNewContentNotification() {
  if (!notification || !notification->ShouldShow()) return false;
  ResetScale();
  enabledTimer = 0;
  state = NotificationState::Enabled;
  placeholder->Object()->SetActive(false);
  notification->ToggleNotificationState(true);
  return true;
}

void NewItemNotification::Hide(bool instant) {
  // Otherwise the scale is kept, and FrameStep shrinks it to 0 over the next frames.
  if (instant) ResetScale();
  sprite = {};
  if (lerpScale) lerpScale->EndLerp();
  state = NotificationState::Disabled;
}

void NewItemNotification::HidePermanent() {
  // The name counts up to its '#', so "fox#2" is saved as "notif_fox", and a name without one is
  // used whole. This must come before Hide, which empties the sprite.
  if (sprite) SavedData::SetInt("notif_" + sprite->name.substr(0, sprite->name.find('#')), 1);
  disabledTimer = 0;
  Hide(false);
}

void NewItemNotification::HideNewContentNotification() {
  if (notification) notification->TryRemoveNotification();
}

void NewItemNotification::GrowTo(float target) {
  scale = SmoothDamp(scale, target, velocity, smoothTime, Clock::DeltaTime());
  Object()->SetLocalScale(scale);
}

void NewItemNotification::FrameStep() {
  if (state == NotificationState::Enabled) {
    enabledTimer += Clock::DeltaTime();
    if (enabledTimer >= enabledTime) {
      disabledTimer = 0;
      return Hide(false);
    }
    if (lerpScale && lerpScale->lerpState != LerpState::Neutral) return;
    GrowTo(endScale);
    // Close to full size the pulse takes over. When it has ended by its count, the badge settles
    // at endScale again and the next pulse starts.
    if (lerpScale && std::abs(scale - endScale) < 0.01f) lerpScale->StartLerp();
  } else if (state == NotificationState::Disabled) {
    GrowTo(0);
    disabledTimer += Clock::DeltaTime();
    if (disabledTimer < disabledTime) return;
    // State and timer are set before the room is told, so a Show called from there isn't
    // overwritten.
    state = NotificationState::CanBeEnabled;
    disabledTimer = 0;
    if (Room::current) Room::current->BadgeHasRested(notificationType != ButtonNotificationType::NewGame);
  }
}

REGISTER_COMPONENT(NewItemNotification)
