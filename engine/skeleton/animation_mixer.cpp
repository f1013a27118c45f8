#include "engine/skeleton/play.h"

// Tracks are applied from the lowest up. While one animation fades into the next, the track's plays are first blended with
// each other, oldest first, and only their sum is laid over the tracks below: a bone that both move never dips towards
// its rest pose, and one that only the old animation moved goes back to what lies below.

class AnimationMixer {
 public:
  using Play = TrackEntry::Play;

  static void Apply(const AnimationState& state, Skeleton& skeleton) {
    skeleton.BeginPose();
    for (const auto& play : state.tracks) {
      if (!play || play->alpha <= 0) continue;
      if (play->from) ApplyFading(*play, skeleton);
      else if (play->animation) ApplyAlone(*play, skeleton);
      if (play->animation) ApplyLooks(*play, skeleton);
    }
    skeleton.EndPose();
  }

 private:
  static constexpr float UNTOUCHED = -1;

  static bool IsTurn(size_t channel, size_t boneChannels) {
    size_t property = channel % Skeleton::BONE_CHANNELS;
    return channel < boneChannels && (property == 0 || property == 5);
  }

  /// The way from one angle to another: the shorter one, but round the same side as a moment ago.
  static float Way(float from, float to, float& last) {
    float way = DeltaAngle(from, to);
    if (!std::isnan(last)) way += 360 * std::round((last - way) / 360);
    return last = way;
  }

  static void ApplyAlone(const Play& play, Skeleton& skeleton) {
    const float time = play.AnimationTime();
    float* pose = skeleton.channels.data();
    const size_t boneChannels = skeleton.world.size() * Skeleton::BONE_CHANNELS;
    for (const Animation::Timeline& timeline : play.animation->timelines) {
      float value = play.animation->Value(timeline, time), &below = pose[timeline.channel];
      if (play.alpha >= 1) below = value;
      else if (IsTurn(timeline.channel, boneChannels)) below += DeltaAngle(below, value) * play.alpha;
      else below += (value - below) * play.alpha;
    }
  }

  static void ApplyFading(Play& newest, Skeleton& skeleton) {
    static std::vector<float> values, weights;
    static std::vector<uint16_t> touched;
    static std::vector<Play*> chain;
    values.resize(std::max(values.size(), skeleton.channels.size()));
    weights.resize(values.size(), UNTOUCHED);
    touched.clear();
    chain.clear();
    for (Play* play = &newest; play; play = play->from.get()) chain.push_back(play);

    const size_t boneChannels = skeleton.world.size() * Skeleton::BONE_CHANNELS;
    for (size_t i = chain.size(); i-- > 0;) {
      Play& play = *chain[i];
      const float share = play.Fade();
      for (uint16_t channel : touched) weights[channel] *= 1 - share;
      if (!play.animation || share <= 0) continue;
      const float time = play.AnimationTime();
      for (const Animation::Timeline& timeline : play.animation->timelines) {
        const uint16_t channel = timeline.channel;
        const float value = play.animation->Value(timeline, time);
        float& weight = weights[channel];
        if (weight == UNTOUCHED) {
          touched.push_back(channel);
          values[channel] = value;
          weight = share;
          continue;
        }
        weight += share;
        float way = value - values[channel];
        if (IsTurn(channel, boneChannels)) way = Way(values[channel], value, play.turns[channel / Skeleton::BONE_CHANNELS]);
        values[channel] += way * share / weight;
      }
    }

    float* pose = skeleton.channels.data();
    for (uint16_t channel : touched) {
      const float share = weights[channel] * newest.alpha;
      float way = values[channel] - pose[channel];
      if (IsTurn(channel, boneChannels))
        way = Way(pose[channel], values[channel], newest.turns[skeleton.world.size() + channel / Skeleton::BONE_CHANNELS]);
      pose[channel] += way * share;
      weights[channel] = UNTOUCHED;
    }
  }

  /// Attachments and order can't be blended: the newest animation says them.
  static void ApplyLooks(const Play& play, Skeleton& skeleton) {
    const float time = play.AnimationTime();
    for (const Animation::AttachmentKey& key : play.animation->attachments)
      if (key.time <= time) skeleton.slots[key.slot].shown = key.attachment;
    for (const Animation::OrderKey& key : play.animation->orders)
      if (key.time <= time) skeleton.order = key.slots.empty() ? nullptr : &key.slots;
  }
};

void AnimationState::Apply(Skeleton& skeleton) const { AnimationMixer::Apply(*this, skeleton); }

float Animation::Value(const Timeline& timeline, float time) const {
  const Key* key = keys.data() + timeline.first;
  const Key* last = key + timeline.count - 1;
  if (time <= key->time) return key->value;
  if (time >= last->time) return last->value;
  while (key->time <= time) ++key;                   // a handful of keys: faster than halving
  const Key& before = key[-1];
  return before.value + (key->value - before.value) * key->ease.Share((time - before.time) / (key->time - before.time));
}
