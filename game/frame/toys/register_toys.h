#pragma once
// What the authored references of toys point to: for the files that register classes derived from ToyBase or UnlockableItem.
#include "engine/physics/collider.h"
#include "engine/scene/animator.h"
#include "engine/scene/authored.h"
#include "game/frame/input/collideable.h"
#include "game/frame/toys/toy_base.h"
#include "game/toys/hover_feedback.h"
