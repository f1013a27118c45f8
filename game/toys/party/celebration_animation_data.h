#pragma once
#include "engine/data/table.h"
#include "engine/skeleton/skeleton_data.h"
#include "game/frame/audio/tracks.h"
#include "game/toys/party/celebration_sounds.h"

/// One dance of the guests.
struct CelebrationAnimation {
  bool HasStartEnd() const { return startAnimation || endAnimation; }

  float probabilityCof = 1;                    // its weight among those of its party
  AnimationReference animation;
  AnimationReference startAnimation, endAnimation;       // both or neither
  CelebrationSounds soundType = CelebrationSounds::None;
};
BOOST_DESCRIBE_STRUCT(CelebrationAnimation, (), (probabilityCof, animation, startAnimation, endAnimation, soundType))

struct CelebrationTypeAnimations {
  CelebrationTypes type = CelebrationTypes::BirthdayParty;
  std::vector<CelebrationAnimation> partyAnimations;
};
BOOST_DESCRIBE_STRUCT(CelebrationTypeAnimations, (), (type, partyAnimations))

/// What is danced at which party.
struct CelebrationAnimationData {
  std::vector<CelebrationTypeAnimations> birthdayAnimations;
};
BOOST_DESCRIBE_STRUCT(CelebrationAnimationData, (), (birthdayAnimations))
extern template struct Table<CelebrationAnimationData>;

/// Draws dances, each as often as its weight says.
class CelebrationWeightedAnimations {
 public:
  CelebrationWeightedAnimations() = default;
  explicit CelebrationWeightedAnimations(const std::vector<CelebrationAnimation>& dances);

  /// Null when there are none.
  const CelebrationAnimation* GetRandomAnimation() const;

 private:
  std::vector<std::pair<float, CelebrationAnimation>> animations;      // with the sum of the weights before each
  float totalAnimationsWeight = 0;
};
