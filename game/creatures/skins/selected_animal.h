#pragma once
#include "engine/skeleton/animated_skeleton.h"
#include "game/frame/progress/animal_types.h"

/// Shows a creature in all that it wears, also when no room has shown it yet. The scene has the managers of clothes and make-up.
void ShowAsDressed(AnimalTypes type, AnimatedSkeleton& skeleton);

/// The creature that a room has sent to be dressed or made up; without any, one that everybody has.
AnimalTypes ShowSelectedAnimal(AnimatedSkeleton& skeleton);
