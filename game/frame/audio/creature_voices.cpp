/*
 * Finds a creature's voice by the end of its type's name, and from the voice its pitch.
 */
#include "game/frame/audio/creature_voices.h"
#include "game/frame/progress/animal_types.h"

namespace {

// Indexed by CreatureVoices, so number and order must match that enum: LemonRabbit speaks as
// Rabbit, at 1.22.
constexpr float HEIGHTS[] = {0.74f, 0.8f, 0.87f, 0.92f, 0.96f, 1.0f, 1.04f, 1.09f, 1.14f, 1.22f, 1.33f};   // from Elephant to Mouse

}  // namespace

std::optional<CreatureVoices> VoiceOf(AnimalTypes type) {
  for (CreatureVoices voice : EnumValues<CreatureVoices>())
    if (EnumName(type).ends_with(EnumName(voice))) return voice;             // LemonRabbit
  return {};
}

float HeightOf(AnimalTypes type) {
  const std::optional<CreatureVoices> voice = VoiceOf(type);
  return voice ? HEIGHTS[size_t(*voice)] : 1;
}
