#pragma once
#include "engine/audio/sound_clip.h"
#include "game/frame/motion/spine_animations_controller.h"
#include "game/toys/toy_base.h"

class ToyDrums;

/// What sounds when it is beaten.
class InstrumentNote : public Touchable {
 public:
  bool CameraMovementAllowed() const override { return false; }
  void OnTouch(const PelTouchPtr& touch) override;
  void Play();

  SoundAsset clipNote;
  Ref<SceneObject> picture;                    // gives under the beat
  float swings = 0;                            // degrees: a cymbal's picture swings instead
  Template notes;                              // that fly up from it
  Ref<ToyDrums> drums;
  SpineAni stroke;                             // of whoever sits at the drums

  BOOST_DESCRIBE_CLASS(InstrumentNote, (Touchable), (clipNote, picture, swings, notes, drums, stroke), (), ())
};

/// A creature sits at them, bobs in time and beats what the player beats. It stays as long as there is music.
class ToyDrums : public ToyBase {
 public:
  bool CameraMovementAllowed() const override { return state != ToyState::Equipped; }
  bool TransferTouch() const override { return true; }           // on to the drum below the finger
  void OnTouch(const PelTouchPtr& touch) override;
  void Nudge() override {}                     // the drum has answered
  void EndEquip() override;
  void Answer(const SpineAni& movement);       // of the drummer, if there is one

  SpineAni bob, twirl;                         // between the beats; when the drummer itself is tapped

  BOOST_DESCRIBE_CLASS(ToyDrums, (ToyBase), (bob, twirl), (), ())
};
