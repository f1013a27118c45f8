#pragma once
#include "engine/audio/sound_clip.h"
#include "game/toys/toy_base.h"

/// What sounds when it is beaten.
class InstrumentNote : public Touchable {
 public:
  bool CameraMovementAllowed() const override { return false; }
  void OnTouch(const PelTouchPtr& touch) override;
  void Play();

  SoundAsset clipNote;
  Ref<SceneObject> picture;                    // gives under the beat

  BOOST_DESCRIBE_CLASS(InstrumentNote, (Touchable), (clipNote, picture), (), ())
};

/// A creature sits at them and plays along when the player beats them. It stays as long as there is music.
class ToyDrums : public ToyBase {
 public:
  bool CameraMovementAllowed() const override { return state != ToyState::Equipped; }
  bool TransferTouch() const override { return true; }           // on to the drum below the finger
  void OnTouch(const PelTouchPtr& touch) override;
  void Nudge() override {}                     // the drum has answered
  void EndEquip() override;
  void EquipedUpdate() override;

  BOOST_DESCRIBE_CLASS(ToyDrums, (ToyBase), (), (), ())

 private:
  TrackEntry playing;                          // the creature's answer to the last beat
};
