/*
 * Turns the table of animations into a controller, three tracks and the lists from which moods are
 * drawn. `Init` has to run before the lists or tracks are used, as they are empty until then. The
 * lists hold copies, so a later change in the table shows only after another `Init`, which fills
 * them afresh.
 */
#include "game/creatures/anim/animal_animations_list.h"
#include "engine/base/random.h"
#include "engine/scene/authored.h"

SpineControllerPtr AnimalAnimationsList::Init(AnimatedSkeleton* skeleton) {
  actions = std::make_shared<SpineAnimationsController>(skeleton);
  // `animationsData` must be set by now; only the dress-up table may be missing.
  const AnimalAnimationsData& a = *animationsData;
  ActionClickEmotions = {a.inLove, a.happy, a.surprise};
  TickledEmotions = {a.laugh, a.happy, a.inLove, a.tongueEyes};
  ActionOnCollisionEmotions = {a.happy, a.surprise, a.eyesClose, a.tongueEyes};
  ActionCommunicationEmotions = {a.inLove, a.talk, a.surprise, a.neutral, a.happy, a.pout, a.toungeOut, a.tongueEyes, a.laugh, a.jump};
  ScalesReactionEmotions = {a.inLove, a.tongueEyes, a.surprise, a.happy, a.laugh};
  WaitingAnimations = {a.waiting01, a.waitingLong};
  // The loop below appends, so without this a second `Init` would hold each row twice.
  DressUpAnimations.clear();
  if (dressUpAnimationsData)
    for (const StyleTypeAnimations& style : dressUpAnimationsData->typeSpecificAnimations)
      for (const AnimationWithSoundTime& row : style.timedAnimations) DressUpAnimations.emplace_back(row.animation, AnimationTrack::Movement);
  // The styles are flattened into one list: two styles with 3 and 2 rows give 5 entries, which no
  // longer tell their style.
  DirectionalSitEmotionAnims = {a.nodDirectional, a.headShakeDirectional, a.sittingInterested};
  RegularSitEmotionAnims = {a.surprise, a.neutral, a.inLove, a.happy};

  directionLeftAnim.clear(), directionRightAnim.clear(), directionLeftResponse.clear(), directionRightResponse.clear();
  // Left and right are filled in step, so the same index means the same movement in both lists.
  for (const auto* row : {&a.nodDirectional, &a.fawn, &a.idleDirectional, &a.waveDirectional, &a.headShakeDirectional}) {
    directionLeftAnim.push_back(row->left);
    directionRightAnim.push_back(row->right);
  }
  // Answers are a smaller choice than openings: a creature doesn't fawn or wave in reply.
  for (const auto* row : {&a.nodDirectional, &a.idleDirectional, &a.headShakeDirectional}) {
    directionLeftResponse.push_back(row->left);
    directionRightResponse.push_back(row->right);
  }
  TrackMovement = actions->GetTrackByIndex(int(AnimationTrack::Movement));
  TrackEmotion = actions->GetTrackByIndex(int(AnimationTrack::Emotion));
  TrackEat = actions->GetTrackByIndex(int(AnimationTrack::Eat));
  return actions;
}

const SpineAni& AnimalAnimationsList::GetAnimByRandom(Direction direction) const {
  return Random::Pick(direction == Direction::Left ? directionLeftAnim : directionRightAnim);
}

const SpineAni& AnimalAnimationsList::GetResponseAnimByRandom(Direction direction) const {
  return Random::Pick(direction == Direction::Left ? directionLeftResponse : directionRightResponse);
}

REGISTER_COMPONENT(AnimalAnimationsList)
