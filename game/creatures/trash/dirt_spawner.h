#pragma once
#include "engine/scene/template.h"
#include "engine/scene/scene_object.h"

/// Paw prints and leaves that gather in the second room while the player is away. Nothing of it is saved.
class DirtSpawner : public Component {
 public:
  /// Once, when the room starts.
  void Init();
  static int CountAfter(double secondsAway);

  Template pawPrint, plantLeaf;
  Vec2 spawnWidth, spawnHeight;                // from and to: x, and z
  Ref<SceneObject> spawnableParent;

  BOOST_DESCRIBE_CLASS(DirtSpawner, (Component), (pawPrint, plantLeaf, spawnWidth, spawnHeight, spawnableParent), (), ())
};
