/*
 * Plays animations on numbered tracks. Each track holds its current play, from which two chains
 * lead: `next` to what is queued after it, `from` to what it still fades out of. Each update first
 * moves all tracks on, handing over to queued plays as they fall due and collecting messages, and
 * only then raises these, so that handlers find every track at the new time.
 */
#include "engine/skeleton/animation_state.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/skeleton/play.h"

AnimationState::AnimationState(SkeletonAsset asset) : data(std::move(asset)) {}
AnimationState::~AnimationState() { ClearAll(); }

AnimationState::PlayPointer AnimationState::Make(int track, std::string_view name, bool loop) const {
  PlayPointer play = MakeEmpty(track, 0);
  const Animation* animation = data->FindAnimation(name);
  if (!animation) {
    if (!data->Animations().empty()) LogWarning(Text("skeleton '", data->Name(), "' has no animation '", name, "'"));
    return play;
  }
  // Points at the animation but shares ownership of the whole data, which therefore lives as long
  // as the play does.
  play->animation = std::shared_ptr<const Animation>(data.Shared(), animation);
  play->loop = loop;
  play->end = animation->duration;
  play->mixDuration = animation->mix;
  return play;
}

AnimationState::PlayPointer AnimationState::MakeEmpty(int track, float mixDuration) const {
  auto play = std::make_shared<Play>();
  play->track = std::max(track, 0);
  play->mixDuration = mixDuration;
  return play;
}

TrackEntry AnimationState::Set(int track, std::string_view animation, bool loop) { return SetNow(Make(track, animation, loop)); }
TrackEntry AnimationState::SetEmpty(int track, float mixDuration) { return SetNow(MakeEmpty(track, mixDuration)); }
TrackEntry AnimationState::Queue(int track, std::string_view animation, bool loop, float delay) {
  return Enqueue(Make(track, animation, loop), delay);
}
TrackEntry AnimationState::QueueEmpty(int track, float mixDuration, float delay) {
  return Enqueue(MakeEmpty(track, mixDuration), delay);
}

TrackEntry AnimationState::Current(int track) const {
  return track >= 0 && track < int(tracks.size()) ? TrackEntry(tracks[track]) : TrackEntry();
}

// Silences a play and all that is queued behind it: `Update` skips messages of dropped plays, even
// those already collected. The stage of a current play is left to the caller.
void AnimationState::Drop(PlayPointer play) {
  for (; play; play = std::exchange(play->next, nullptr)) {
    play->dropped = true;
    if (play->stage == Play::Stage::Queued) play->stage = Play::Stage::Over;
  }
}

TrackEntry AnimationState::SetNow(PlayPointer play) {
  if (play->track < int(tracks.size())) Drop(tracks[play->track]);
  Begin(play);
  return TrackEntry(play);
}

TrackEntry AnimationState::Enqueue(PlayPointer play, float delay) {
  PlayPointer last = Current(play->track).play;
  if (!last) return SetNow(std::move(play));
  while (last->next) last = last->next;
  play->delay = delay;
  if (last->stage != Play::Stage::Queued) {
    play->notBefore = last->time;
    // Counts the loops up to the end of the running one: 5 s into a loop of 2 s gives int(2.5) + 1
    // = 3, so the next is due at 6 s.
    if (last->loop && last->end > 0) play->loops = int(last->time / last->end) + 1;
  }
  last->next = play;
  return TrackEntry(play);
}

void AnimationState::Begin(PlayPointer play) {
  if (play->track >= int(tracks.size())) tracks.resize(play->track + 1);
  PlayPointer& current = tracks[play->track];
  play->stage = Play::Stage::Current;
  play->mixTime = 0;
  if (current) {
    // What was never seen is not faded from.
    play->from = current->moved ? current : current->from;
    // The older fade now belongs to the new play alone.
    if (!current->moved) current->from = nullptr;
    current->stage = current->moved ? Play::Stage::Fading : Play::Stage::Over;
  } else if (moved) {
    play->from = MakeEmpty(play->track, 0);            // from what the other tracks show
    play->from->stage = Play::Stage::Fading;
  }
  if (play->from) {
    const size_t bones = data->Bones().size();
    // The first half remembers each bone's turn against the older plays, the second half against
    // the tracks below; NAN means no side chosen yet. The second half is carried over, so that a
    // bone near 180 degrees doesn't flip round when the animation changes.
    play->turns.assign(bones * 2, NAN);
    if (!play->from->turns.empty()) std::copy_n(play->from->turns.begin() + bones, bones, play->turns.begin() + bones);
  }
  current = std::move(play);
}

void AnimationState::Clear(int track) {
  if (track < 0 || track >= int(tracks.size())) return;
  PlayPointer play = std::exchange(tracks[track], nullptr);
  Drop(play);
  for (; play; play = std::exchange(play->from, nullptr)) play->stage = Play::Stage::Over;
}

void AnimationState::ClearAll() {
  for (int track = 0; track < int(tracks.size()); ++track) Clear(track);
}

// ---- Over time ----

void AnimationState::Update(float seconds) {
  moved |= seconds > 0;
  for (size_t track = 0; track < tracks.size(); ++track)
    if (tracks[track]) Advance(tracks[track], seconds);
  if (raising) return;                     // an event's handler steps us: the outer call goes on

  raising = true;
  for (size_t i = 0; i < messages.size(); ++i) {
    // A copy, since handlers may step or change the state and so make `messages` grow. The outer
    // loop also raises what they add.
    Message message = messages[i];
    if (message.play->dropped) continue;
    TrackEntry entry(message.play);
    if (message.moment == Moment::Start) {
      message.play->onStart.Raise();
      onStart.Raise(entry);
    } else if (message.moment == Moment::Complete) {
      message.play->onComplete.Raise();
      onComplete.Raise(entry);
    } else {
      onEvent.Raise(entry, *message.event);
    }
  }
  messages.clear();
  raising = false;
}

void AnimationState::Advance(PlayPointer play, float seconds) {
  // What fades out moves on without a word, until it is gone.
  for (Play* at = play.get(); at->from; at = at->from.get()) {
    at->mixTime += seconds;
    at->from->time += seconds * at->from->timeScale;
    // Once this play covers everything beneath it, the rest of the chain is let go. The loop must
    // end here, as `from` is null now.
    if (at->Fade() < 1) continue;
    for (PlayPointer gone = std::exchange(at->from, nullptr); gone; gone = std::exchange(gone->from, nullptr)) gone->stage = Play::Stage::Over;
    break;
  }

  for (double left = seconds;;) {
    play->time += left * play->timeScale;
    play->moved |= seconds > 0;
    const PlayPointer next = play->next;
    double due = 0;
    // A positive delay counts from the start of the play before, any other from the end of its
    // loops: 3 loops of 2 s with -0.5 are due at 5.5 s. It is never earlier than the moment of
    // queueing.
    if (next) due = std::max(next->notBefore, next->delay > 0 ? double(next->delay) : double(play->end) * next->loops + next->delay);
    if (!next || play->time < due) return CollectMessages(play, play->time);

    CollectMessages(play, due);
    // What is left over goes to the next play in unscaled seconds: at double speed, 0.8 s past the
    // due time leaves 0.4 s.
    left = play->timeScale > 0 ? (play->time - due) / play->timeScale : 0;
    // `Begin` lets the next play own this one through `from`; with `next` still set, the two would
    // keep each other alive.
    play->next = nullptr;
    Begin(next);
    next->mixTime = float(left);
    play = next;
  }
}

void AnimationState::CollectMessages(const PlayPointer& play, double until) {
  if (!std::exchange(play->startTold, true)) messages.push_back({play, Moment::Start, nullptr});
  const double from = play->toldUntil;
  if (until <= from) return;
  play->toldUntil = until;

  const double end = play->end;
  if (end <= 0) {
    if (!std::exchange(play->completed, true)) messages.push_back({play, Moment::Complete, nullptr});
    return;
  }
  // One loop more at both ends than the division says: the comparisons below decide.
  const int first = play->loop ? std::max(int(from / end) - 1, 0) : 0, last = play->loop ? int(until / end) + 1 : 0;
  for (int loop = first; loop <= last; ++loop) {
    const double start = loop * end;
    // Open at the start and closed at the end, so that adjoining steps tell nothing twice. With
    // loops of 2 s, a step from 3.9 to 4.1 completes the second loop at 4 and then tells the third
    // loop's events at 0.
    auto isNow = [&](double time) { return start + time > from && start + time <= until; };
    for (const AnimationEvent& event : play->animation->events)
      if (event.time <= play->end && isNow(event.time)) messages.push_back({play, Moment::Event, &event});
    if (!isNow(end)) continue;
    play->completed = true;
    messages.push_back({play, Moment::Complete, nullptr});
  }
}
