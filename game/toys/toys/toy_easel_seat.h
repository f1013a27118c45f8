#pragma once
#include "game/toys/toy_base.h"

/// The stool before the easel. Whoever sits there admires the player's drawings on the walls; where none hangs yet it is
/// sad, and thinks of the game in which they are made: a tap on it leads there.
class ToyEaselSeat : public ToyBase {
 public:
  bool HasSwipedOnItem() const override;
  void OnTouchEnd() override;
  void EndEquip() override;
  void BeginRemove() override;
  void EndRemove() override;
  void EquipedUpdate() override;

  // ---- Set by the room ----
  static inline bool (*hasDrawings)() = [] { return false; };
  static inline void (*showDrawingGame)() = [] {};

  Ref<SceneObject> cushion;                    // gives way under the creature
  PictureAsset drawingGame;

  BOOST_DESCRIBE_CLASS(ToyEaselSeat, (ToyBase), (cushion, drawingGame), (), ())

 private:
  void StopAdmiring();

  bool isAdmiringDrawings = false;
};
