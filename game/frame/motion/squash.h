#pragma once
#include "engine/scene/scene_object.h"

/// Presses an object flat by a share of its height and lets it spring back: under a finger, after a landing, out of an egg.
/// `restScale` is its scale at rest.
void Squash(SceneObject* object, float share, float restScale = 1);

/// Rocks an object to and fro: the answer of what stands there to a tap.
void Wiggle(SceneObject* object, float degrees = 3.5f, float seconds = 0.7f);

/// Lets an object appear out of nothing. It grows a little too far at first.
void GrowIn(SceneObject* object, float seconds, float size = 1);

/// Switches an object on, which then bounces to its size, or off at once.
void ToggleWithBounce(SceneObject* object, bool isShown, float seconds);
