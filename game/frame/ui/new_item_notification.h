#pragma once
#include "engine/ui/ui_image.h"
#include "game/frame/ui/notification_controller.h"

class LerpScale;

BOOST_DEFINE_ENUM_CLASS(ButtonNotificationType, NewShopItem, NewGame, Key)
BOOST_DEFINE_ENUM_CLASS(NotificationState, Disabled, CanBeEnabled, Enabled)

/// The badge of a room's button: shows a picture of something new for a while, hides, and after a pause lets its owner
/// decide anew. Its object stays active, so that it counts while it is hidden: it hides by its scale.
class NewItemNotification : public Component {
 public:
  void Show(ButtonNotificationType type, const PictureAsset& sprite, float offsetY);
  /// The badge for new content behind the button, when one waits.
  bool ShowNewContentNotification();
  void Hide(bool instant);
  void HidePermanent();                        // this picture was seen; whoever shows it asks "notif_" + its name before
  void HideNewContentNotification();
  void SetImage(ButtonNotificationType type);
  void ResetScale();
  NotificationState State() const { return state; }

  void Created() override;
  void FrameStep() override;

  static constexpr float CONST_MAX_SIZE = 135, EGG_SIZE = 100, ADULT_SIZE = 115, KEY_SIZE = 100;       // canvas units

  NotificationLocation notificationKey = NotificationLocation::AnimalShopButton;
  Ref<NotificationController> notification;    // for new content; may be none
  Ref<UiImage> placeholder;                    // the picture
  Ref<LerpScale> lerpScale;                    // pulses once the badge has grown
  float smoothTime = 0.2f;                     // seconds, as all times here
  float endScale = 1;
  float enabledTime = 10;                      // shown
  float disabledTime = 60;                     // paused

  BOOST_DESCRIBE_CLASS(NewItemNotification, (Component),
                       (notificationKey, notification, placeholder, lerpScale, smoothTime, endScale, enabledTime, disabledTime), (), ())

 private:
  void GrowTo(float target);

  NotificationState state = NotificationState::Disabled;
  ButtonNotificationType notificationType = ButtonNotificationType::NewShopItem;
  PictureAsset sprite;
  float scale = 0, velocity = 0;
  float enabledTimer = 0, disabledTimer = 0;
  float initialPlaceholderY = 0;
};
