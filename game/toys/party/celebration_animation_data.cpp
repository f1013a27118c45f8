/*
 * Picks a dance by weight, by comparing a random number with the running sums the constructor
 * stored.
 */
#include "game/toys/party/celebration_animation_data.h"
#include "engine/base/random.h"

template struct Table<CelebrationAnimationData>;

CelebrationWeightedAnimations::CelebrationWeightedAnimations(const std::vector<CelebrationAnimation>& dances) {
  for (const CelebrationAnimation& dance : dances) {
    animations.emplace_back(totalAnimationsWeight, dance);
    totalAnimationsWeight += dance.probabilityCof;
  }
}

const CelebrationAnimation* CelebrationWeightedAnimations::GetRandomAnimation() const {
  const float drawn = Random::Range(0.0f, totalAnimationsWeight);
  const CelebrationAnimation* chosen = nullptr;
  // Weights 1 and 3 start at 0 and 1, so a draw of 2.5 ends on the second dance.
  for (const auto& [startWeight, dance] : animations)
    if (startWeight <= drawn) chosen = &dance;
  return chosen;
}
