#pragma once
#include "engine/ui/ui_button.h"
#include "game/frame/ui/notification_data_manager.h"

/// A badge that shows itself while its entry waits to be seen.
class NotificationController : public Component {
 public:
  void InitNotification(const std::string& key, NotificationType type, bool customShowCondition);
  bool ShouldShow() const;
  void ToggleNotificationState(bool isOn);
  void RefreshNotification() { ToggleNotificationState(ShouldShow()); }
  void TryRemoveNotification();                // it was seen

  bool animate = false;                        // it pulses
  Ref<SceneObject> contentParent;              // what pulses
  std::string key;
  NotificationType type = NotificationType::Misc;

  BOOST_DESCRIBE_CLASS(NotificationController, (Component), (animate, contentParent, key, type), (), ())

 private:
  Vec3 contentScale;                           // at rest
  bool isPulsing = false;
};

/// On a button: its click means that what is behind the badge was seen.
class NotificationButton : public Component {
 public:
  void Created() override;
  void Enabled() override;

  NotificationType notificationType = NotificationType::Misc;
  Ref<UiButton> button;
  Ref<NotificationController> notification;
  std::string notifKey;

  BOOST_DESCRIBE_CLASS(NotificationButton, (Component), (notificationType, button, notification, notifKey), (), ())

 private:
  void ClearNotification() { notification->TryRemoveNotification(); }
};
