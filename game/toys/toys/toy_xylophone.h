#pragma once
#include "engine/audio/sound_clip.h"
#include "game/frame/motion/spine_animations_controller.h"
#include "game/toys/toy_base.h"

class BoneFollower;
class ToyXylophone;

/// What sounds when it is beaten: a bar, a drum.
class InstrumentNote : public Touchable {
 public:
  bool CameraMovementAllowed() const override { return false; }
  void OnTouch(const PelTouchPtr& touch) override;
  void Play();

  SoundAsset clipNote;
  Ref<SceneObject> picture;                    // gives under the beat
  float swings = 0;                            // degrees: a cymbal's picture swings instead
  Template notes;                              // that fly up from it
  Ref<ToyXylophone> instrument;
  SpineAni stroke;                             // of whoever plays the instrument
  float playerX = 0;                           // where it stands for that, from the instrument's middle

  BOOST_DESCRIBE_CLASS(InstrumentNote, (Touchable), (clipNote, picture, swings, notes, instrument, stroke, playerX), (), ())
};

/// The xylophone and the drums. Whoever is there plays what the player beats, and nods to the rooms' music in between.
class ToyXylophone : public ToyBase {
 public:
  bool CameraMovementAllowed() const override { return state != ToyState::Equipped; }
  bool TransferTouch() const override { return true; }           // on to the note below the finger
  void OnTouch(const PelTouchPtr& touch) override;
  void Nudge() override {}                     // the note has answered
  void EndEquip() override;
  void EquipedUpdate() override;
  void CarryRider() override;
  void BeginRemove() override;
  void EndRemove() override;
  void Perform(const SpineAni& movement, float x);         // by whoever is there

  SpineAni bob, twirl;                         // between the beats; when the player itself is tapped
  std::vector<Ref<BoneFollower>> mallets;      // in its hands, before the bars

  BOOST_DESCRIBE_CLASS(ToyXylophone, (ToyBase), (bob, twirl, mallets), (), ())

 private:
  void HoldMallets(bool isHolding);

  TrackEntry bobbing;
  float playerX = 0, stepVelocity = 0;
};
