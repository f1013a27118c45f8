/*
 * Reads and changes a play through an entry that may have none: a getter then answers with a
 * resting value, such as 0 or an empty name, and a setter does nothing.
 */
#include "engine/skeleton/play.h"

static const std::string NO_NAME;

const std::string& TrackEntry::Name() const { return play && play->animation ? play->animation->name : NO_NAME; }
int TrackEntry::Track() const { return play ? play->track : 0; }
bool TrackEntry::IsQueued() const { return play && play->stage == Play::Stage::Queued; }
bool TrackEntry::IsCurrent() const { return play && play->stage == Play::Stage::Current; }
// The time counts just for a current play; one in another stage needs the flag.
bool TrackEntry::IsComplete() const { return !play || play->completed || (play->stage == Play::Stage::Current && play->time >= play->end); }

float TrackEntry::Duration() const { return play && play->animation ? play->animation->duration : 0; }
float TrackEntry::TrackTime() const { return play ? float(play->time) : 0; }
float TrackEntry::TimeScale() const { return play ? play->timeScale : 1; }
float TrackEntry::MixTime() const { return play ? play->mixTime : 0; }
float TrackEntry::MixDuration() const { return play ? play->mixDuration : 0; }
float TrackEntry::Alpha() const { return play ? play->alpha : 0; }

void TrackEntry::SetTrackTime(float seconds) {
  if (!play) return;
  // The tiny step back leaves the new moment itself untold: with an end of 2 and no loop, 5
  // seconds put `toldUntil` just below 2.
  play->time = std::max(seconds, 0.0f);
  // What was jumped over isn't told, but for the end.
  play->toldUntil = (play->loop ? play->time : std::min(play->time, double(play->end))) - 1e-6;
}
void TrackEntry::SetTimeScale(float factor) { if (play) play->timeScale = std::max(factor, 0.0f); }
// `toldUntil` stays as it was, so set the end before a track time that it should cap.
void TrackEntry::SetAnimationEnd(float seconds) { if (play) play->end = std::max(seconds, 0.0f); }
void TrackEntry::SetMixTime(float seconds) { if (play) play->mixTime = seconds; }
void TrackEntry::SetMixDuration(float seconds) { if (play) play->mixDuration = seconds; }
void TrackEntry::SetAlpha(float share) { if (play) play->alpha = Clamp01(share); }

// An empty entry takes listeners and never calls them.
template <class E>
static E& Nobody() {
  // One event for each type serves all empty entries; clearing it drops earlier callers'
  // listeners, which would pile up otherwise.
  static E event;
  event.Clear();
  return event;
}
Event<>& TrackEntry::Started() const { return play ? play->onStart : Nobody<Event<>>(); }
Event<>& TrackEntry::Completed() const { return play ? play->onComplete : Nobody<Event<>>(); }
