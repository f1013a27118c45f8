#pragma once
#include <optional>
#include "game/frame/audio/sound_group.h"

enum class AnimalTypes;

/// What creatures say when they talk. Each kind has words and a height of its own, by which it is known even unseen.
SOUND_GROUP(CreatureVoices, voices, Elephant, Bear, Panda, Koala, Pig, Dog, Sheep, Fox, Cat, Rabbit, Mouse)

std::optional<CreatureVoices> VoiceOf(AnimalTypes type);     // none for None
/// By how much the pitch of all that it says is higher.
float HeightOf(AnimalTypes type);
