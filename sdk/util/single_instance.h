#pragma once
#include "engine/scene/scene_object.h"

/// Keeps the first component of its kind for the whole run. A later copy, which every reload of the first scene brings,
/// destroys its own object within its creation. Call it first in `Created`; false means: do nothing more.
///
///     void FileWrapper::Created() { if (!KeepSingle(this, instance)) return; … }
template <class T>
bool KeepSingle(T* component, Ref<T>& instance) {
  if (instance && instance != component) {
    component->Object()->DestroyNow();
    return false;
  }
  instance = component;
  component->Object()->KeepAcrossScenes();
  return true;
}
