#pragma once
#include <optional>
#include "game/frame/audio/main_room_toys_sounds.h"
#include "engine/skeleton/skeleton_renderer.h"
#include "game/toys/toy_base.h"

/// A toy that swings, bounces or slides with whoever sits in it. Tapped while it is empty, it swings once by itself.
class SwingingToy : public ToyBase {
 public:
  void FirstFrame() override;
  void OnTouchEnd() override;
  void EndEquip() override;
  void EquipedUpdate() override;
  void BeginRemove() override;
  void FrameStep() override;
  void TryForceRemove() override { EndRemove(); }

  AnimationReference ride;                     // what the creature does meanwhile; none: it stands there
  Ref<SceneObject> moving;                     // carries the seat
  Ref<SkeletonRenderer> skeleton;              // its own: plays `idle`, `ride` with somebody in it, `hit` when tapped
  Vec2 way;                                    // units, from rest to the height of a swing
  float sag = 0;                               // units by which the way hangs through in its middle
  float rock = 0;                              // degrees to either side
  float pace = 1;                              // swings a second
  std::optional<MainRoomToysSounds> sound;     // at each swing

  BOOST_DESCRIBE_CLASS(SwingingToy, (ToyBase), (ride, moving, skeleton, way, sag, rock, pace, sound), (), ())

 private:
  void PlaySound() const;
  void Play(const char* animation, bool loop) const;

  Vec3 rest;                                   // where the moving part belongs
  float swing = 0;                             // swings since it began
  float strength = 0;                          // 0..1, so that it begins and ends softly
  bool isPushed = false;                       // by a tap
};
