#pragma once
#include "game/frame/audio/sound_group.h"

/// The great moments. Reveal is the chord of every one of them, timed for what is seen: the flash at its start, the ring
/// and the full chord after 0.25 s, the bounce after 0.7 s. With the flash sounds what flies apart: an egg's shell, the
/// ribbons of a gift or of growing up. ToyLands is for a new toy that takes its place.
///
///     SoundController::Play(MomentSounds::Reveal, {.pitch = 1});
///     SoundController::Play(MomentSounds::ShellFlies);
SOUND_GROUP(MomentSounds, moment,
  Reveal, ShellFlies, RibbonsFly, ToyLands)
