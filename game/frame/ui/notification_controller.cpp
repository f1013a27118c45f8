/*
 * Shows a badge while its key is pending under its type, and can pulse the content meanwhile. The
 * key and type must be set before ShouldShow is asked, by authoring or by InitNotification. A
 * click on the button clears the entry and then hides the badge.
 */
#include "game/frame/ui/notification_controller.h"
#include "engine/scene/authored.h"

namespace {
constexpr float PULSE_SCALE = 1.2f, PULSE_TIME = 1;        // seconds
}

void NotificationController::InitNotification(const std::string& newKey, NotificationType newType, bool customShowCondition) {
  key = newKey;
  type = newType;
  ToggleNotificationState(customShowCondition && ShouldShow());
}

bool NotificationController::ShouldShow() const { return NotificationDataManager::Instance().PendingNotificationExists(key, type); }

void NotificationController::ToggleNotificationState(bool isOn) {
  Object()->SetActive(isOn);
  // Switching on twice would otherwise take a size in mid-pulse for the resting one.
  if (!animate || !contentParent || isOn == isPulsing) return;
  isPulsing = isOn;
  SceneObject* content = contentParent.Get();
  if (isOn) {
    contentScale = content->LocalScale();
    Tweens::Scale(content, contentScale * PULSE_SCALE, PULSE_TIME).SetThereAndBack();
  } else {
    // The tween is stopped first, so that it can't write over the restored size.
    Tweens::Cancel(content);
    content->SetLocalScale(contentScale);
  }
}

void NotificationController::TryRemoveNotification() {
  if (!ShouldShow()) return;
  NotificationDataManager::Instance().ClearNotification(key, type);
  ToggleNotificationState(false);
}

void NotificationButton::Created() { button->onClick.Add(this, &NotificationButton::ClearNotification); }

void NotificationButton::Enabled() { notification->InitNotification(notifKey, notificationType, true); }

REGISTER_COMPONENT(NotificationController, NotificationButton)
