#pragma once
#include <functional>
#include "engine/scene/component.h"
#include "engine/scene/routine.h"

class AnimalBehaviour;

/// A creature is glad for so many seconds, then hops out of its machine onto the floor before it, where it is free again.
/// `takesOff` is called when its feet leave the pod. Ends by itself when somebody else has taken it out meanwhile.
Routine LeaveMachine(Ref<AnimalBehaviour> animal, float gladSeconds, std::function<void()> takesOff = {});

/// Frees it where it is.
void ReleaseFromMachine(AnimalBehaviour& animal);
