/*
 * Changes values of scene objects over time. Each starter adds a Running record through Add and
 * returns a handle with its id, through which the setters find the record again. Step advances the
 * live records by StepOne, which turns elapsed time into an eased share, writes the mixed values
 * and makes the callbacks. Finishing or cancelling only marks a record as over, and Step erases
 * the marked ones after its loop, since callbacks may start and cancel tweens during it. The list
 * is shared without a lock, so use has to stay on one thread.
 */
#include "engine/scene/tween.h"
#include <deque>
#include <optional>

namespace {

using Values = std::array<float, 4>;

struct Running {
  int id = 0;
  // Tested before each step, since the object may end before the tween does.
  Ref<SceneObject> owner;
  Values from{}, to{};
  Values (*read)(const SceneObject&) = nullptr;        // where it starts from, read when it begins
  std::function<void(SceneObject&, const Values&)> write;
  std::function<float(float)> curve;
  std::function<void()> onStart, onComplete;
  std::function<void(float)> onUpdate;
  Ease ease = Ease::Linear;
  float delay = 0, length = 0, time = 0;
  // One leg is one run through the length; there and back makes two.
  int legs = 1;                                        // -1: endless
  int leg = 0;
  bool thereAndBack = false;
  bool unscaled = false;
  bool begun = false;
  bool over = false;
};

// References into a deque survive additions at its end, which callbacks make.
std::deque<Running> all;
int lastId = 0;

// Searches from the newest, so setters chained right after a start find their record at once. One
// that is over counts as absent, even before it is erased.
Running* FindRunning(int id) {
  for (size_t i = all.size(); i-- > 0;)
    if (all[i].id == id) return all[i].over ? nullptr : &all[i];
  return nullptr;
}

int Add(SceneObject* owner, float seconds, Values from, Values to, Values (*read)(const SceneObject&),
        std::function<void(SceneObject&, const Values&)> write) {
  Running& tween = all.emplace_back();
  tween.id = ++lastId;
  tween.owner = owner;
  tween.length = seconds;
  tween.from = from;
  tween.to = to;
  tween.read = read;
  tween.write = std::move(write);
  // Without a living owner the record is over from the start: the caller still gets a handle, but
  // its setters do nothing and no callback runs.
  tween.over = !owner || owner->IsEnding();
  return tween.id;
}

Values Of(const Vec3& v) { return {v.x, v.y, v.z, 0}; }
Values Of(const Color& c) { return {c.r, c.g, c.b, c.a}; }
Vec3 AsVec3(const Values& v) { return {v[0], v[1], v[2]}; }
Color AsColor(const Values& v) { return {v[0], v[1], v[2], v[3]}; }

// Takes the object's own Tintable, or else one found below it. With neither, white serves as the
// starting colour.
Color ColorOf(const SceneObject& object) {
  Tintable* shown = object.Find<Tintable>();
  if (!shown) shown = object.FindInChildren<Tintable>();
  return shown ? shown->GetColor() : Color::WHITE;
}

/// Each frame of a tween, so without a list that would have to be allocated.
template <class Change>
void ForShown(const SceneObject& object, bool below, const Change& change) {
  for (Component* component : object.Components())
    if (auto* shown = dynamic_cast<Tintable*>(component)) change(*shown);
  if (!below) return;
  for (const SceneObject* child : object.Children()) ForShown(*child, true, change);
}

void StepOne(Running& tween, float deltaTime) {
  if (!tween.owner || tween.owner->IsEnding()) {
    tween.over = true;
    return;
  }
  if (tween.delay > 0) {
    tween.delay -= deltaTime;
    if (tween.delay > 0) return;
    // Time beyond the delay counts for the tween: with 0.05 s left and a frame of 0.08 s, it
    // begins with 0.03 s already gone.
    deltaTime = -tween.delay;
    tween.delay = 0;
  }
  if (!tween.begun) {
    tween.begun = true;
    // Read after the delay, so the tween starts from where the object is by then, not from where
    // it was when the tween was made.
    if (tween.read) tween.from = tween.read(*tween.owner);
    if (tween.onStart) tween.onStart();
    // The onStart callback may have cancelled this very tween.
    if (tween.over) return;
  }

  tween.time += deltaTime;
  // Time beyond a leg goes into the next one: with length 1, three legs and time 2.25, leg becomes
  // 2 and time 0.25. The last leg is not left, so its end can be seen below. Without the test for
  // length, an endless tween of length 0 would loop here for ever.
  while (tween.time >= tween.length && (tween.legs < 0 || tween.leg < tween.legs - 1) && tween.length > 0) {
    tween.time -= tween.length;
    ++tween.leg;
  }
  // A length of 0 is at its end at once, which also keeps it out of the division below.
  bool last = tween.time >= tween.length;
  float share = last ? 1.0f : tween.time / tween.length;
  bool back = tween.thereAndBack && tween.leg % 2 == 1;
  // Turned round before easing, so the way back retraces the same curve. A tween with two legs
  // thus ends at share 0, its start.
  if (back) share = 1.0f - share;
  float eased = tween.curve ? tween.curve(share) : Eased(tween.ease, share);
  if (tween.write) {
    Values now;
    // At exactly 1 the target itself is taken, so that rounding in the mix cannot leave the object
    // slightly beside it.
    for (size_t i = 0; i < now.size(); ++i) now[i] = eased == 1.0f ? tween.to[i] : LerpFree(tween.from[i], tween.to[i], eased);
    tween.write(*tween.owner, now);
  }
  if (tween.over) return;      // cancelled by what it moved
  // Passes on the first of the four mixed values, not the share: for a Vec3 that is x.
  if (tween.onUpdate) tween.onUpdate(LerpFree(tween.from[0], tween.to[0], eased));
  if (!last || tween.over) return;
  // Set before the callback, so that this tween no longer counts as running inside it.
  tween.over = true;
  if (tween.onComplete) tween.onComplete();
}

// Four parabolas. N is D squared, so the first reaches 1 at t = 1 / D; the others dip to 0.75,
// 0.9375 and 0.984375 and come back to 1, which makes the pieces join without a gap.
float OutBounce(float t) {
  constexpr float N = 7.5625f, D = 2.75f;
  if (t < 1 / D) return N * t * t;
  if (t < 2 / D) return t -= 1.5f / D, N * t * t + 0.75f;
  if (t < 2.5f / D) return t -= 2.25f / D, N * t * t + 0.9375f;
  return t -= 2.625f / D, N * t * t + 0.984375f;
}

/// The "in" form of each kind; "out" and "in-out" are its mirror images.
float EaseIn(Ease kind, float t) {
  switch (kind) {
    case Ease::InSine: return 1 - std::cos(t * PI / 2);
    case Ease::InQuad: return t * t;
    case Ease::InCubic: return t * t * t;
    case Ease::InQuart: return t * t * t * t;
    case Ease::InQuint: return t * t * t * t * t;
    // The power is still 2^-10 at t = 0, so 0 needs its own case to start exactly there.
    case Ease::InExpo: return t <= 0 ? 0 : std::pow(2.0f, 10 * t - 10);
    // Dips below 0 before it rises: t = 0.5 gives 0.25 * (1.35079 - 1.70158), about -0.088.
    case Ease::InBack: return t * t * (2.70158f * t - 1.70158f);
    case Ease::InElastic: return t <= 0 ? 0 : t >= 1 ? 1 : -std::pow(2.0f, 10 * t - 10) * std::sin((t * 10 - 10.75f) * 2 * PI / 3);
    case Ease::InBounce: return 1 - OutBounce(1 - t);
    default: return t;
  }
}

}  // namespace

// Relies on the order of the enum: from InSine on, each kind takes three places, in, out and
// in-out. Index 4 finds its "in" form at index 3 and, with remainder 1, is the "out" form. If that
// form is t * t, t = 0.25 gives 1 - 0.75 * 0.75 = 0.4375.
float Eased(Ease ease, float t) {
  if (ease == Ease::Linear) return t;
  int index = int(ease) - int(Ease::InSine);
  Ease in = Ease(int(Ease::InSine) + index / 3 * 3);
  switch (index % 3) {
    case 0: return EaseIn(in, t);
    case 1: return 1 - EaseIn(in, 1 - t);
    // The "in" form at half size, then its mirror image; the halves meet at 0.5.
    default: return t < 0.5f ? EaseIn(in, t * 2) / 2 : 1 - EaseIn(in, 2 - t * 2) / 2;
  }
}

// ---- Saying more ----

#define CHANGE(...) if (Running* tween = FindRunning(id)) { __VA_ARGS__; } return *this
Tween& Tween::SetEase(Ease ease) { CHANGE(tween->ease = ease); }
// Takes precedence over SetEase, whichever of the two is called first.
Tween& Tween::SetCurve(std::function<float(float)> curve) { CHANGE(tween->curve = std::move(curve)); }
Tween& Tween::SetDelay(float seconds) { CHANGE(tween->delay = seconds); }
// Counts whole runs: 1 plays once, and a negative number goes on without end.
Tween& Tween::SetRepeat(int times) { CHANGE(tween->legs = times); }
// Counts single ways, so 2 goes there and back once and an odd number ends at the target.
Tween& Tween::SetThereAndBack(int times) { CHANGE(tween->legs = times; tween->thereAndBack = true); }
Tween& Tween::SetUnscaled() { CHANGE(tween->unscaled = true); }
Tween& Tween::OnStart(std::function<void()> call) { CHANGE(tween->onStart = std::move(call)); }
Tween& Tween::OnUpdate(std::function<void(float)> call) { CHANGE(tween->onUpdate = std::move(call)); }
Tween& Tween::OnComplete(std::function<void()> call) { CHANGE(tween->onComplete = std::move(call)); }
#undef CHANGE

// ---- Starting ----

Tween Tweens::Value(SceneObject* owner, float from, float to, float seconds, std::function<void(float)> apply) {
  // There is no read function, so the given start stays as it is when the tween begins.
  return Tween(Add(owner, seconds, {from}, {to}, nullptr, [apply = std::move(apply)](SceneObject&, const Values& v) { apply(v[0]); }));
}
Tween Tweens::Value(SceneObject* owner, const Vec3& from, const Vec3& to, float seconds, std::function<void(const Vec3&)> apply) {
  return Tween(Add(owner, seconds, Of(from), Of(to), nullptr, [apply = std::move(apply)](SceneObject&, const Values& v) { apply(AsVec3(v)); }));
}
Tween Tweens::Value(SceneObject* owner, const Color& from, const Color& to, float seconds, std::function<void(const Color&)> apply) {
  return Tween(Add(owner, seconds, Of(from), Of(to), nullptr, [apply = std::move(apply)](SceneObject&, const Values& v) { apply(AsColor(v)); }));
}

Tween Tweens::Move(SceneObject* object, const Vec3& world, float seconds) {
  // The empty start is filled by the read function when the tween begins.
  return Tween(Add(object, seconds, {}, Of(world), [](const SceneObject& o) { return Of(o.Position()); },
                   [](SceneObject& o, const Values& v) { o.SetPosition(AsVec3(v)); }));
}
Tween Tweens::MoveLocal(SceneObject* object, const Vec3& local, float seconds) {
  return Tween(Add(object, seconds, {}, Of(local), [](const SceneObject& o) { return Of(o.LocalPosition()); },
                   [](SceneObject& o, const Values& v) { o.SetLocalPosition(AsVec3(v)); }));
}
Tween Tweens::MoveX(SceneObject* object, float world, float seconds) {
  // Fetches the position anew for each write and changes x alone, so a MoveY can run on the same
  // object at the same time.
  return Tween(Add(object, seconds, {}, {world}, [](const SceneObject& o) { return Values{o.Position().x}; },
                   [](SceneObject& o, const Values& v) { Vec3 p = o.Position(); o.SetPosition({v[0], p.y, p.z}); }));
}
Tween Tweens::MoveY(SceneObject* object, float world, float seconds) {
  return Tween(Add(object, seconds, {}, {world}, [](const SceneObject& o) { return Values{o.Position().y}; },
                   [](SceneObject& o, const Values& v) { Vec3 p = o.Position(); o.SetPosition({p.x, v[0], p.z}); }));
}
Tween Tweens::MoveLocalX(SceneObject* object, float local, float seconds) {
  return Tween(Add(object, seconds, {}, {local}, [](const SceneObject& o) { return Values{o.LocalPosition().x}; },
                   [](SceneObject& o, const Values& v) { Vec3 p = o.LocalPosition(); o.SetLocalPosition({v[0], p.y, p.z}); }));
}
Tween Tweens::MoveLocalY(SceneObject* object, float local, float seconds) {
  return Tween(Add(object, seconds, {}, {local}, [](const SceneObject& o) { return Values{o.LocalPosition().y}; },
                   [](SceneObject& o, const Values& v) { Vec3 p = o.LocalPosition(); o.SetLocalPosition({p.x, v[0], p.z}); }));
}
Tween Tweens::Scale(SceneObject* object, const Vec3& local, float seconds) {
  return Tween(Add(object, seconds, {}, Of(local), [](const SceneObject& o) { return Of(o.LocalScale()); },
                   [](SceneObject& o, const Values& v) { o.SetLocalScale(AsVec3(v)); }));
}
Tween Tweens::Pulse(SceneObject* object, float local, float seconds, float atRest) {
  // Ends every tween of this object, not just an earlier pulse, which would otherwise go on
  // writing the scale.
  Cancel(object);
  // Set before the tween begins, because Scale takes its start from the object and the second leg
  // returns to it.
  object->SetLocalScale(atRest);
  return Scale(object, local, seconds).SetThereAndBack(2);
}
Tween Tweens::Rotate(SceneObject* object, float localDegrees, float seconds) {
  // The start is kept as the distance still to turn, so that it takes the shorter way.
  return Tween(Add(object, seconds, {}, {localDegrees}, [](const SceneObject& o) { return Values{o.LocalAngle()}; },
                   [from = std::optional<float>(), localDegrees](SceneObject& o, const Values& v) mutable {
                     // Kept from the first write, because later writes have already changed the
                     // angle.
                     if (!from) from = o.LocalAngle();
                     float whole = localDegrees - *from;
                     // Wins the share back from the plainly mixed angle. From 350 to 10, a mixed
                     // angle of 180 is -170 of -340, so 0.5; half of the shorter turn of 20 then
                     // leads to 360. With almost nothing to turn, 1 avoids dividing by zero.
                     float share = std::abs(whole) < 1e-6f ? 1.0f : (v[0] - *from) / whole;
                     o.SetLocalAngle(share == 1.0f ? localDegrees : *from + DeltaAngle(*from, localDegrees) * share);
                   }));
}
Tween Tweens::RotateAround(SceneObject* object, const Vec3& axis, float byDegrees, float seconds) {
  return Tween(Add(object, seconds, {0}, {byDegrees}, nullptr,
                   [axis, start = std::optional<Quat>()](SceneObject& o, const Values& v) mutable {
                     if (!start) start = o.LocalRotation();
                     // Turned from the kept start rather than from the last frame's rotation, so
                     // rounding does not add up.
                     o.SetLocalRotation(*start * Quat::FromAxis(axis, v[0]));
                   }));
}
Tween Tweens::Fade(SceneObject* object, float alpha, float seconds, bool below) {
  return Tween(Add(object, seconds, {}, {alpha}, [](const SceneObject& o) { return Values{ColorOf(o).a}; },
                   [below](SceneObject& o, const Values& v) {
                     // Changes alpha alone, so each Tintable keeps its own colour while it fades.
                     ForShown(o, below, [&](Tintable& shown) { shown.SetColor(shown.GetColor().WithAlpha(v[0])); });
                   }));
}
Tween Tweens::Tint(SceneObject* object, const Color& color, float seconds) {
  return Tween(Add(object, seconds, {}, Of(color), [](const SceneObject& o) { return Of(ColorOf(o)); },
                   [](SceneObject& o, const Values& v) { ForShown(o, false, [&](Tintable& shown) { shown.SetColor(AsColor(v)); }); }));
}
Tween Tweens::Path(SceneObject* object, std::vector<Vec3> points, float seconds) {
  // Fewer than four points make no curve: the object goes straight to the last one, or stays where
  // it is for that time if there are none.
  if (points.size() < 4) return Move(object, points.empty() ? object->Position() : points.back(), seconds);
  return Tween(Add(object, seconds, {0}, {1}, nullptr, [points = std::move(points)](SceneObject& o, const Values& v) {
    // Neighbouring pieces share a point: 4 points make one piece and 7 make two. Points left over
    // beyond a full piece are not used.
    size_t pieces = (points.size() - 1) / 3;
    // With 7 points, 0.75 gives 1.5: piece 1, which is points 3 to 6, at t = 0.5. At the very end,
    // 2 is held to piece 1 with t = 1. The clamp is needed because some easings overshoot.
    float at = Clamp01(v[0]) * pieces;
    size_t piece = std::min(size_t(at), pieces - 1);
    float t = at - piece, s = 1 - t;
    const Vec3* p = &points[piece * 3];
    o.SetPosition(p[0] * (s * s * s) + p[1] * (3 * s * s * t) + p[2] * (3 * s * t * t) + p[3] * (t * t * t));
  }));
}
Tween Tweens::Delay(SceneObject* owner, float seconds, std::function<void()> call) {
  // With nothing to write, StepOne just lets the time pass and then calls. If the owner ends
  // first, the call is not made.
  Tween tween(Add(owner, seconds, {}, {}, nullptr, nullptr));
  tween.OnComplete(std::move(call));
  return tween;
}

// ---- Ending and stepping ----

size_t Tweens::Count() { return all.size(); }

// The onComplete callback is not called for a tween cancelled before its end.
void Tweens::Cancel(int id) { if (Running* tween = FindRunning(id)) tween->over = true; }

void Tweens::Cancel(const SceneObject* owner, bool below) {
  for (Running& tween : all)
    if (tween.owner && (tween.owner == owner || (below && tween.owner->IsChildOf(owner)))) tween.over = true;
}

bool Tweens::IsRunning(const SceneObject* owner) {
  return std::ranges::any_of(all, [&](const Running& tween) { return !tween.over && tween.owner == owner; });
}

void Tweens::Step(float deltaTime, float unscaledDeltaTime) {
  // Taken before the loop, so tweens started by callbacks wait for the next Step.
  size_t count = all.size();
  for (size_t i = 0; i < count; ++i)
    if (Running& tween = all[i]; !tween.over) {
      // Stays false when StepOne does not come to its end, and the tween is then dropped instead
      // of failing again each frame.
      bool good = false;
      Guarded("a tween", [&] {
        StepOne(tween, tween.unscaled ? unscaledDeltaTime : deltaTime);
        good = true;
      });
      tween.over |= !good;
    }
  // Erased here and not earlier, since the loop goes by index and StepOne holds a reference to its
  // record.
  std::erase_if(all, [](const Running& tween) { return tween.over; });
}
