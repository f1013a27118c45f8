/*
 * Plays authored timelines on an object and those below it, one state at a time. Bind finds what
 * each track moves and remembers its value; Enter changes the state and puts back what the new one
 * doesn't move. In each frame Step advances the time, has Show write the values and CallBetween
 * make the calls passed on the way, then looks for a transition that is due. `targets` runs
 * parallel to the states and tracks of `bound`, and a change of `entries` tells that a handler has
 * entered another state.
 */
#include "engine/scene/animator.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/scene/action.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "engine/scene/stage.h"

using Kind = Timelines::Track::Kind;

static std::vector<Ref<Animator>>& Running() {
  static std::vector<Ref<Animator>> running;
  return running;
}

void Animator::Created() { Bind(); }
void Animator::Enabled() {
  Running().push_back(this);
  mustShow = true;
}
// Leaves a gap instead of erasing, since the frame's loop may be walking the list by index just
// now; it removes the gaps when it is through.
void Animator::Disabled() { std::replace(Running().begin(), Running().end(), Ref<Animator>(this), Ref<Animator>()); }

// ---- What the tracks move ----

static Timelines::Values Read(const SceneObject& object, Component* component, Kind kind) {
  const Vec3 &position = object.LocalPosition(), &scale = object.LocalScale();
  switch (kind) {
    case Kind::X: return {position.x};
    case Kind::Y: return {position.y};
    case Kind::Z: return {position.z};
    case Kind::Angle: return {object.LocalAngle()};
    case Kind::Scale:
    case Kind::ScaleX: return {scale.x};
    case Kind::ScaleY: return {scale.y};
    case Kind::Active: return {object.IsActiveSelf() ? 1.0f : 0.0f};
    case Kind::Color: {
      const Color color = dynamic_cast<Tintable*>(component)->GetColor();
      return {color.r, color.g, color.b, color.a};
    }
    case Kind::Field: break;
  }
  return {};
}

static std::string NothingToMove(const Timelines& animations, const Timelines::Track& track) {
  return Text(animations.file, ":", track.line, ": there is no '", track.object, "' ", track.component, " ", track.field, " to move");
}

// A missing component or field also gives a result without an object, so callers have one thing to
// test. A colour goes to the first Tintable component, a field to the last component of the class
// that has it.
Animator::Target Animator::FindTarget(const Timelines::Track& track) const {
  Target target;
  target.object = track.object.empty() ? Object() : Object()->FindChild(track.object);
  for (Component* component : target.object ? target.object->Components() : std::vector<Component*>()) {
    if (track.kind == Kind::Color && !target.component && dynamic_cast<Tintable*>(component)) target.component = component;
    if (track.kind != Kind::Field || component->Type().name != track.component) continue;
    for (const ComponentType::Field& field : component->Type().fields)
      if (field.name == track.field) target.field = &field, target.component = component;
  }
  if ((track.kind == Kind::Color || track.kind == Kind::Field) && !target.component) target.object = nullptr;
  return target;
}

void Animator::CheckNames(const NameFault& fault) {
  if (!animations) return;
  for (const Timelines::State& state : animations->states)
    for (const Timelines::Track& track : state.tracks)
      if (!FindTarget(track).object) fault("animations", NothingToMove(*animations, track));
}

// Step and Play call this first, so another `animations` takes effect there. The initial values
// have to be read before the first state is entered and begins to move things.
void Animator::Bind() {
  if (bound == animations && !targets.empty()) return;
  bound = animations;
  targets.clear();
  // Otherwise Enter would look up the old state's number in the new targets and timelines.
  state = -1;
  if (!bound) return;
  for (const Timelines::State& one : bound->states) {
    std::vector<Target>& list = targets.emplace_back();
    for (const Timelines::Track& track : one.tracks) {
      Target target = FindTarget(track);
      if (!target.object) {
        LogWarning(Text("'", Object()->Path(), "': ", NothingToMove(*bound, track)));
      } else if (target.field) {
        target.initialContent = target.field->write(*target.component);
      } else {
        target.initial = Read(*target.object, target.component.Get(), track.kind);
      }
      // A track with nothing to move gets its entry too, because targets are found by the index of
      // their track.
      list.push_back(std::move(target));
    }
  }
  if (!bound->states.empty()) Enter(0, 0);
}

void Animator::Write(const Timelines::Track& track, Target& target, const Timelines::Values& written) const {
  SceneObject* object = target.object.Get();
  if (!object) return;
  // Read anew for each track: when an X track has just written, the Y track must keep that x.
  Vec3 position = object->LocalPosition(), scale = object->LocalScale();
  const float value = written[0];
  switch (track.kind) {
    case Kind::X: return object->SetLocalPosition({value, position.y, position.z});
    case Kind::Y: return object->SetLocalPosition({position.x, value, position.z});
    case Kind::Z: return object->SetLocalPosition({position.x, position.y, value});
    case Kind::Angle: return object->SetLocalAngle(value);
    case Kind::Scale: return object->SetLocalScale({value, value, scale.z});
    case Kind::ScaleX: return object->SetLocalScale({value, scale.y, scale.z});
    case Kind::ScaleY: return object->SetLocalScale({scale.x, value, scale.z});
    case Kind::Active: return object->SetActive(value >= 0.5f);
    case Kind::Color:
      if (target.component) dynamic_cast<Tintable*>(target.component.Get())->SetColor({written[0], written[1], written[2], written[3]});
      return;
    case Kind::Field: return;
  }
}

static void WriteContent(Component* component, const ComponentType::Field& field, const Json& content) {
  std::string error;
  if (component && !field.read(*component, content, error)) LogWarning(Text("'", component->Name(), "': ", error));
}

// ---- States ----

const std::string& Animator::State() const {
  static const std::string NONE;
  return state < 0 ? NONE : bound->states[state].name;
}

float Animator::Progress() const {
  if (state < 0) return 0;
  const Timelines::State& now = bound->states[state];
  return now.length > 0 ? float(time / now.length) : 1;
}

bool Animator::IsPlaying() const { return state >= 0 && (bound->states[state].loop || time < bound->states[state].length); }

bool Animator::Play(std::string_view name, float from) {
  Bind();
  const int next = bound ? bound->Find(name) : -1;
  if (next < 0) return LogWarning(Text("'", Object()->Path(), "' has no animation state '", name, "'")), false;
  Enter(next, from);
  return true;
}

// Puts old values back at once, but leaves the new state's values to Show in the next Step.
void Animator::Enter(int next, float from) {
  // What only the old state has moved goes back.
  if (state >= 0 && state != next)
    for (size_t i = 0; i < targets[state].size(); ++i) {
      const Timelines::Track& track = bound->states[state].tracks[i];
      const auto& coming = bound->states[next].tracks;
      if (std::ranges::any_of(coming, [&](const auto& one) { return one.object == track.object && one.kind == track.kind && one.field == track.field; })) continue;
      Target& target = targets[state][i];
      if (target.field) WriteContent(target.component.Get(), *target.field, target.initialContent);
      else Write(track, target, target.initial);
    }
  state = next;
  time = double(from) * bound->states[next].length;
  ++entries;
  mustShow = true;
  // Makes Show write the field contents again, even when the same state starts over.
  for (Target& target : targets[next]) target.shownKey = -1;
}

void Animator::SetFloat(std::string_view name, float number) {
  for (Value& value : values)
    if (value.name == name) {
      value.number = number;
      return;
    }
  values.push_back({std::string(name), number});
}

float Animator::GetFloat(std::string_view name) const {
  for (const Value& value : values)
    if (value.name == name) return value.number;
  return 0;
}

// All conditions must hold, so a transition without any is due at once, or at the end with
// `atEnd`. In a loop the progress grows on past 1, so `atEnd` stays fulfilled after the first
// pass.
bool Animator::IsDue(const Timelines::Transition& transition) const {
  using Test = Timelines::Condition::Test;
  if (transition.atEnd && Progress() < 1) return false;
  return std::ranges::all_of(transition.when, [this](const Timelines::Condition& condition) {
    const float value = GetFloat(condition.value);
    switch (condition.test) {
      case Test::Trigger: return value != 0;
      case Test::Equal: return value == condition.number;
      case Test::Unequal: return value != condition.number;
      case Test::Above: return value > condition.number;
      default: return value < condition.number;
    }
  });
}

// ---- Over time ----

void Animator::Step(float seconds) {
  Bind();
  if (state < 0) return;
  const Timelines::State& now = bound->states[state];
  // CallBetween leaves out its lower bound: from exactly 0, a call at 0 would be missed.
  const double before = mustShow ? time - 1e-6 : time;         // what stands at its very start is called too
  const bool moves = IsPlaying() && speed * now.speed > 0;
  if (moves) time += seconds * speed * now.speed;
  // A state that doesn't repeat stops at its length: 0.98 + 0.05 in a state of one second gives 1,
  // and from then on IsPlaying is false.
  if (!now.loop) time = std::min(time, std::max<double>(now.length, before));
  if (moves || mustShow) Show();
  const uint32_t entered = entries;
  if (moves) CallBetween(before, time);
  // A handler has entered a state, so the transitions of `now` no longer count.
  if (entered != entries) return;

  // The state's own transitions go before those of `always`, and the first one due wins. Only the
  // triggers it asked for are reset; others stay set.
  for (const auto* list : {&now.next, &bound->always})
    for (const Timelines::Transition& transition : *list) {
      // An `always` transition into the current state is passed over, or it would restart that
      // state in every frame while its conditions hold.
      if (!IsDue(transition) || (list == &bound->always && transition.to == state)) continue;
      for (const Timelines::Condition& condition : transition.when)
        if (condition.test == Timelines::Condition::Test::Trigger) ResetTrigger(condition.value);
      return Enter(transition.to, 0);
    }
}

void Animator::Show() {
  mustShow = false;
  const Timelines::State& now = bound->states[state];
  // Both blended states are placed by the progress of the current one, so they keep in step
  // despite different lengths: at 1.25 a loop of 2 seconds stands at 0.5, one of 0.8 seconds at
  // 0.2.
  auto placeIn = [this](const Timelines::State& one) { return one.length > 0 && one.loop ? std::fmod(Progress(), 1.0f) * one.length : std::min(Progress(), 1.0f) * one.length; };
  const float at = placeIn(now);
  for (size_t i = 0; i < now.tracks.size(); ++i) {
    const Timelines::Track& track = now.tracks[i];
    Target& target = targets[state][i];
    // Numbers are written each time, but contents only when the key changes, so what other code
    // sets in such a field lasts until the next key.
    if (!target.field) {
      Write(track, target, track.At(at));
    } else if (int key = std::max(track.KeyAt(at), 0); key != target.shownKey) {
      target.shownKey = key;
      WriteContent(target.component.Get(), *target.field, track.keys[key].content);
    }
  }
  if (now.blendWith < 0) return;
  // With a blend from 2 to 6, a value of 3 gives a share of 0.25, which makes 12.5 of an own 10
  // and the other's 20.
  const float share = InverseLerp(now.blendFrom, now.blendTo, GetFloat(now.blendBy));
  const Timelines::State& other = bound->states[now.blendWith];
  for (size_t i = 0; i < other.tracks.size() && share > 0; ++i) {
    const Timelines::Track& track = other.tracks[i];
    Target& target = targets[now.blendWith][i];
    if (target.field || !target.object) continue;
    // Where the current state has no such track, the blend starts from the value that Bind has
    // read.
    Timelines::Values below = target.initial, over = track.At(placeIn(other));
    for (const Timelines::Track& own : now.tracks)
      if (own.object == track.object && own.kind == track.kind) below = own.At(at);
    for (size_t v = 0; v < below.size(); ++v) below[v] = LerpFree(below[v], over[v], share);
    Write(track, target, below);
  }
}

// Covers the times after `from` up to and including `to`, so steps that follow each other repeat
// no call. With a length of 2, going from 3.9 to 4.1 starts in loop 1, raises the end at 4 and
// then makes a call of time 0.05 in loop 2.
void Animator::CallBetween(double from, double to) {
  // A handler may bind other timelines; this keeps alive those that `now` refers to.
  const std::shared_ptr<const Timelines> keep = bound.Shared();
  const Timelines::State& now = keep->states[state];
  const Ref<Animator> self = this;
  const uint32_t entered = entries;
  // `self` is asked first, because `entries` can't be read once the animator is gone.
  auto isOver = [&] { return !self || entries != entered; };       // a call may end us or change the state
  const double length = now.length;
  for (double loop = now.loop && length > 0 ? std::floor(std::max(from, 0.0) / length) : 0; loop * length <= to; ++loop) {
    for (const Timelines::Call& call : now.calls) {
      const double at = loop * length + call.time;
      if (at <= from || at > to) continue;
      SceneObject* object = call.object.empty() ? Object() : Object()->FindChild(call.object);
      if (!object || !CallByName(object, call.operation, call.argument))
        LogWarning(Text("animations '", bound.Path(), "' of '", Object()->Path(), "': nobody answers to '", call.object, ":", call.operation, "'"));
      if (isOver()) return;
    }
    if (const double end = (loop + 1) * length; end > from && end <= to) {
      onStateComplete.Raise(now.name);
      if (isOver()) return;
    }
    // With a length of 0 the loop would never get past `to`.
    if (!now.loop || length <= 0) break;
  }
}

void RegisterAnimators() {
  ClassRegistry::Add<Animator>();
  Stage::AddPhase(Phase::Animate, [](float seconds) {
    auto& running = Running();
    // The size is read anew each time, so an animator enabled during the loop still steps in this
    // frame.
    for (size_t i = 0; i < running.size(); ++i)
      if (running[i]) running[i]->Step(running[i]->unscaled ? Clock::UnscaledDeltaTime() : seconds);
    std::erase(running, Ref<Animator>());
  });
}
