#pragma once
#include <optional>
#include <string>
#include <vector>
#include "engine/scene/scene_object.h"

/// Finds things in the running game as scripts name them: a name, or names from any ancestor down joined by "/", with
/// "@Class" for an object by a component that it carries. Active matches come first, then inactive ones, in scene order;
/// with "#3" at the end they begin with the third.
std::vector<SceneObject*> FindTargets(const std::string& path);

/// The pixel, from the bottom left, in the middle of its touch collider, else of its picture. Nothing when it has neither.
std::optional<Vec2> MiddleOnScreen(SceneObject* object);

/// The first thing to be pressed that lies under a cutout of the screen, if any does. What fills half the screen may.
SceneObject* FindCovered();

/// What an object reads as: its own text or that of the first text below it.
std::string ShownText(SceneObject* object);

/// The clothes and the make-up in which the first creature below an object shows, by their names in alphabetical order.
std::string ShownClothes(SceneObject* object);

/// Position, scale, state and components with their authored values, a line each.
std::string Describe(SceneObject* object);
/// All loaded scenes as an indented tree.
std::string DescribeScenes();
