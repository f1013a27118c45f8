#pragma once
#include <functional>
#include "engine/scene/component.h"
#include "engine/scene/routine.h"

class AnimalBehaviour;
struct MachinePod;

/// A creature is glad for so many seconds, then hops out of its machine onto the floor before it, where it is free again.
/// `takesOff` is called when its feet leave the pod. Ends by itself when somebody else has taken it out meanwhile.
Routine LeaveMachine(Ref<AnimalBehaviour> animal, float gladSeconds, std::function<void()> takesOff = {});

/// Frees it where it is.
void ReleaseFromMachine(AnimalBehaviour& animal);

/// True once, when whoever was in the pod has hopped out or was taken: it is free again.
bool FreeIfLeft(MachinePod& pod);
