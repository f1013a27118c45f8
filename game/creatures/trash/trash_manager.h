#pragma once
#include <optional>
#include <string>
#include <vector>
#include "engine/scene/template.h"
#include "game/creatures/trash/trash_behaviour.h"

/// The trash of one room: what creatures drop, what gathered while the player was away, and coins from the demasking
/// machine. Every change is saved at once, under the room's own key.
class TrashManager : public Component {
 public:
  static inline Ref<TrashManager> instance;

  /// Puts the saved pieces back into the room. The key is the room's.
  void Load(const std::string& key);
  /// At most so many pieces, on free floor.
  void SpawnRandomTrash(int amount);
  void Spawn10Trash() { SpawnRandomTrash(10); }
  /// Beside a creature at that place. True when it became a poop. A forced one comes even if the room is full.
  bool TryCreatePoopTrash(const Vec3& position, bool forcePoop);
  /// A coin that lies at exactly that place.
  TrashBehaviour* CreateCoinTrash(const Vec3& position);
  bool CanAddTrash() const { return int(listTrash.list.size()) < maxTrash; }

  void Created() override;

  Ref<SceneObject> trashContainer;
  int maxTrash = 30;
  std::vector<Template> trashTemplates;        // named after their type

  BOOST_DESCRIBE_CLASS(TrashManager, (Component), (trashContainer, maxTrash, trashTemplates, Spawn10Trash), (), ())

 private:
  TrashBehaviour* CreateTrash(const Vec3& position, TrashType type);
  TrashBehaviour* CreateTrashObject(const TrashData& record);
  const Template* FindTemplate(TrashType type) const;
  std::optional<TrashType> GetRandomTrashType() const;       // never a coin
  bool IsFree(const Vec3& place) const;
  Vec3 BesideOthers(const Vec3& place) const;
  void OnTrashTap(const TrashData& record, const Vec3& position);
  void SaveTrash() const;

  TrashList listTrash;
  std::string trashLoadName;
};
