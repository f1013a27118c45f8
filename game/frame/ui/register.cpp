/*
 * Makes the interface components known to the class registry in one call, with a line for each
 * group of related classes. The classes are template arguments, so the header of each has to be
 * included above. One header may bring several: all six of the last line come from small_parts.h,
 * whose UIExtension is left out because it is a set of static helpers and no component.
 */
#include "game/frame/ui/register.h"
#include "engine/scene/authored.h"
#include "game/frame/ui/animated_image.h"
#include "game/frame/ui/canvas_helper.h"
#include "game/frame/ui/container_resize.h"
#include "game/frame/ui/global_message.h"
#include "game/frame/ui/hold_button.h"
#include "game/frame/ui/info_popup_controller.h"
#include "game/frame/ui/lerp_color.h"
#include "game/frame/ui/lerp_position.h"
#include "game/frame/ui/lerp_rotation.h"
#include "game/frame/ui/new_item_notification.h"
#include "game/frame/ui/notification_initializer.h"
#include "game/frame/ui/popup_base.h"
#include "game/frame/ui/popups_manager.h"
#include "game/frame/ui/scroll_parts.h"
#include "game/frame/ui/settings_popup.h"
#include "game/frame/ui/small_parts.h"
#include "game/frame/ui/ui_animated_button.h"
#include "game/frame/ui/ui_burst.h"
#include "game/frame/ui/ui_pattern.h"

void RegisterFrameUi() {
  ClassRegistry::Add<CanvasHelper, GlobalMessage, InfoPopupController, HoldButton, UiBurst, UiPattern, UiTrail>();
  // A derived class is named beside its base: SettingsPopup has its own entry although it is a
  // PopupController.
  ClassRegistry::Add<PopupsManager, PopupController, SettingsPopup, PopupBase, UIButtonClosePopupOnClick>();
  ClassRegistry::Add<NotificationController, NotificationButton, NotificationInitializer, NewItemNotification>();
  ClassRegistry::Add<LerpScale, LerpColor, LerpRotation, LerpPosition, LerpWorldPosition, AnimatedImage>();
  ClassRegistry::Add<UIAnimatedButton, UIAnimatedButtonEventTrigger, ArrowScroll, ScrollRectFix, UIScrollbarFix>();
  ClassRegistry::Add<ContainerResize, CanvasContainerResize, ScalerUI, MatchSizeDelta>();
  ClassRegistry::Add<NotBreakableText, UIClickDisabled, CustomMeshFilter, MeshRenderedLayer, PanelSelector, IosAndroidGraphicsSwap>();
}
