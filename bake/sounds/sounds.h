#pragma once
#include <filesystem>
#include <string>
#include <vector>

/// Turns content/sounds into what the game plays, on all cores, and only what changed since the last time:
///
///     effects/FOLDER.txt           OUTPUT/resources/sounds/FOLDER/NAME.wav (NAME_1, NAME_2 where it has variants)
///     music/NAME.txt               OUTPUT/resources/Audio/Music/NAME.ogg
///     recorded/PATH.wav or .ogg    the same under OUTPUT/resources, in place of what is made for that path
///
/// OUTPUT/resources/sounds/clips.json lists the clips of every effect:
/// {"groups": {"animal": {"AnimalOuch": ["sounds/animal/AnimalOuch_1"]}}}.
struct SoundBake {
  std::vector<std::string> faults;     // "content/sounds/effects/ui.txt:12: what is wrong"
  int written = 0;
};
SoundBake BakeSounds(const std::filesystem::path& sounds, const std::filesystem::path& output);
