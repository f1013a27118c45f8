/*
 * Adds the classes that handle fingers, and those that fit and move the camera, to the class
 * registry by type; a new one needs its header above and its name below.
 */
#include "game/frame/input/register.h"
#include "engine/scene/authored.h"
#include "game/frame/input/aspect_ratio.h"
#include "game/frame/input/camera_movement.h"
#include "game/frame/input/collideable.h"
#include "game/frame/input/collision_base.h"
#include "game/frame/input/dragging.h"
#include "game/frame/input/input_blocker.h"
#include "game/frame/input/input_manager.h"
#include "game/frame/input/touchable.h"

void RegisterTouch() {
  ClassRegistry::Add<InputManager, Collideable, TouchableEvent, CollisionBase, CollisionDetector, Dragging, touch_test>();
  ClassRegistry::Add<CameraMovement, AspectRatioListener, CameraSizeAdjuster>();
}
