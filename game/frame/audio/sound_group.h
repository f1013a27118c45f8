#pragma once
#include "engine/base/describe.h"

/// A group of the game's sounds. Each value names a list of clips, of which SoundController::Play picks one by chance.
///
///     /// What the drums answer with.
///     SOUND_GROUP(DrumSounds, drum, Low, Middle, High)
///
/// content/sounds/effects/drum.txt says what each sounds like, one line for each name. A value None is silence.
#define SOUND_GROUP(Group, folder, ...)       \
  BOOST_DEFINE_ENUM_CLASS(Group, __VA_ARGS__) \
  constexpr const char* FolderOf(Group) { return #folder; }
