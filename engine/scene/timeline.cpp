/*
 * Reads animation tables into Timelines and samples their tracks by time. LoadAsset hands the
 * table to Read, where a Reader fills a new object that is shared as const from then on. State
 * names are entered before any state's contents, so transitions and blends can be stored as
 * indices, even to states further down. Faults are logged with file and line, and reading goes on.
 */
#include "engine/scene/timeline.h"
#include "engine/base/find.h"
#include "engine/data/table.h"

static const std::string FOLDER = "animations/";          // below content/resources

bool KeyEase::Read(std::string_view name, KeyEase& into) {
  static constexpr std::pair<std::string_view, Ease> NAMES[] = {
      {"", Ease::Linear}, {"linear", Ease::Linear}, {"in", Ease::InCubic}, {"out", Ease::OutCubic}, {"inout", Ease::InOutCubic},
      {"sine", Ease::InOutSine}, {"back", Ease::OutBack}, {"elastic", Ease::OutElastic}, {"bounce", Ease::OutBounce}};
  // The result is reset first, so an unknown name leaves linear easing behind it. "step" is a flag
  // rather than an Ease and therefore not in the table.
  into = {Ease::Linear, name == "step"};
  if (into.step) return true;
  for (const auto& [known, ease] : NAMES)
    if (name == known) return into.ease = ease, true;
  return false;
}

std::shared_ptr<const Timelines> Timelines::LoadAsset(const std::string& path) {
  return Read(TableFiles::Read(FOLDER + path), TableFiles::Of(FOLDER + path));
}

bool Timelines::Exists(const std::string& path) { return Files::Exists(TableFiles::Of(FOLDER + path)); }

int Timelines::Find(std::string_view state) const {
  for (size_t i = 0; i < states.size(); ++i)
    if (states[i].name == state) return int(i);
  return -1;
}

// Gives -1 before the first key. Where several keys share a time, the last of them counts, so two
// keys at one time make a jump.
int Timelines::Track::KeyAt(float time) const {
  int key = -1;
  while (key + 1 < int(keys.size()) && keys[key + 1].time <= time) ++key;
  return key;
}

// Needs at least one key, which ReadTrack sees to. The first value also holds before its key, and
// the last one after its key.
Timelines::Values Timelines::Track::At(float time) const {
  const int at = KeyAt(time);
  if (at < 0) return keys.front().values;
  if (at + 1 == int(keys.size())) return keys.back().values;
  // KeyAt stopped here because from.time <= time < to.time, so the division below has a divisor
  // above zero.
  const Key &from = keys[at], &to = keys[at + 1];
  // The easing is that of the key being approached. With values 10 at 1 s and 20 at 3 s, linear
  // easing at 1.5 s gives a share of 0.25 and so 12.5; a step gives 0 and keeps 10 until 3 s.
  const float share = to.ease.Share((time - from.time) / (to.time - from.time));
  Values values;
  for (size_t i = 0; i < values.size(); ++i) values[i] = LerpFree(from.values[i], to.values[i], share);
  return values;
}

namespace {

class Reader {
 public:
  explicit Reader(Timelines& into) : timelines(into) {}

  void Read(const Json& json) {
    // With all states in place first, FindState can find later ones, and the vector does not grow
    // while ReadState holds a reference into it.
    for (const auto& [state, content] : json["states"].Object()) timelines.states.emplace_back().name = state;
    size_t index = 0;
    for (const auto& [state, content] : json["states"].Object()) ReadState(content, timelines.states[index++]);
    for (const Json& transition : json["always"].List()) ReadTransition(transition, timelines.always);
    if (timelines.states.empty()) Complain(json, "there are no states");
  }

 private:
  using Track = Timelines::Track;

  void Complain(const Json& at, const std::string& what) {
    LogError(Text(timelines.file, ":", at.Line(), ": ", what));
  }

  // An unknown name is logged and gives -1. Transitions to it are dropped; for blendWith, -1 is
  // also the value of a state without a blend.
  int FindState(const Json& json) {
    int found = timelines.Find(json.TextHere());
    if (found < 0) Complain(json, "there is no state '" + json.Text() + "'");
    return found;
  }

  void ReadState(const Json& json, Timelines::State& state) {
    state.loop = json["loop"].Bool();
    state.speed = json["speed"].Float(1);
    for (const auto& [object, tracks] : json["tracks"].Object())
      for (const auto& [property, keys] : tracks.Object()) ReadTrack(object, property, keys, state);
    for (const Json& call : json["calls"].List()) {
      // "Pivot/Seat:OnLanded(3)"
      std::string_view text = call[1].TextHere();
      const std::string argument(TakeArgument(text));
      const size_t colon = text.find(':');
      // Without a colon the object stays empty and the whole text is the operation. In the example
      // above the object is "Pivot/Seat".
      state.calls.push_back({call[0].Float(), std::string(colon == text.npos ? "" : text.substr(0, colon)),
                             std::string(colon == text.npos ? text : text.substr(colon + 1)), argument});
      state.length = std::max(state.length, state.calls.back().time);
    }
    // Stable, so that calls at the same time keep their authored order.
    std::stable_sort(state.calls.begin(), state.calls.end(), [](const auto& a, const auto& b) { return a.time < b.time; });
    // Read after tracks and calls, because an authored length replaces the one gathered from them,
    // even if it is shorter.
    if (json.Has("length")) state.length = json["length"].Float();

    for (const Json& transition : json["next"].List()) ReadTransition(transition, state.next);
    // "then" is shorthand for a transition at the end without conditions, and it stands behind
    // those of "next" in the list.
    if (json.Has("then"))
      if (int to = FindState(json["then"]); to >= 0) state.next.push_back({to, true, {}});
    if (const Json& blend = json["blend"]; blend.IsObject()) {
      state.blendWith = FindState(blend["with"]);
      state.blendBy = blend["by"].Text();
      state.blendFrom = blend["from"].Float(0);
      state.blendTo = blend["to"].Float(1);
    }
  }

  void ReadTrack(const std::string& object, const std::string& property, const Json& keys, Timelines::State& state) {
    static constexpr std::pair<std::string_view, Track::Kind> KINDS[] = {
        {"x", Track::Kind::X}, {"y", Track::Kind::Y}, {"z", Track::Kind::Z}, {"angle", Track::Kind::Angle},
        {"scale", Track::Kind::Scale}, {"scaleX", Track::Kind::ScaleX}, {"scaleY", Track::Kind::ScaleY},
        {"active", Track::Kind::Active}, {"color", Track::Kind::Color}};
    Track track;
    track.object = object == "." ? "" : object;
    track.line = keys.Line();
    auto* known = FindBy(KINDS, &std::pair<std::string_view, Track::Kind>::first, property);
    // The first point parts component from field: "SpriteRenderer.sprite" gives "SpriteRenderer"
    // and "sprite", while a further point would stay in the field's name.
    if (size_t point = property.find('.'); point != property.npos) {
      track.kind = Track::Kind::Field;
      track.component = property.substr(0, point);
      track.field = property.substr(point + 1);
    } else if (known) {
      track.kind = known->second;
    } else {
      return Complain(keys, "an object has no '" + property + "'");
    }

    // A single value holds all the time. (Without its name the outer list would be a copy of the inner one to some compilers.)
    for (const Json& one : keys.IsList() ? keys.List() : JsonList{Json(JsonList{0, keys})}) {
      // A key is a list of time, value and easing. The value is read as a number first; fields
      // then keep the JSON itself for later, and colours replace the number with four channels.
      Timelines::Key key{one[0].Float(), {one[1].Float()}, {}, {}};
      if (track.kind == Track::Kind::Field) {
        key.content = one[1];
      } else if (track.kind == Track::Kind::Color) {
        Color color;
        if (!FromJson(one[1], color)) Complain(one, "'" + one[1].Text() + "' is no colour");
        key.values = {color.r, color.g, color.b, color.a};
      }
      if (!KeyEase::Read(one[2].TextHere(), key.ease)) Complain(one, "there is no easing '" + one[2].Text() + "'");
      // Times must not fall, since KeyAt stops at the first key that still lies ahead. Equal times
      // are allowed.
      if (!track.keys.empty() && key.time < track.keys.back().time) Complain(one, "this key lies before the one that it follows");
      state.length = std::max(state.length, key.time);
      track.keys.push_back(std::move(key));
    }
    // A track without keys is dropped because Track::At reads the first key without asking.
    if (!track.keys.empty()) state.tracks.push_back(std::move(track));
  }

  /// {"to": "jump", "when": ["Jump", "Speed > 2", "trickNum = 3", "Working = 0"], "atEnd": true}
  void ReadTransition(const Json& json, std::vector<Timelines::Transition>& into) {
    using Test = Timelines::Condition::Test;
    const int to = FindState(json["to"]);
    if (to < 0) return;
    Timelines::Transition transition{to, json["atEnd"].Bool(), {}};
    for (const Json& one : json["when"].List()) {
      const std::vector<std::string> words = Split(one.TextHere(), ' ');
      // One word is a trigger. Three words are value, sign and number: "Speed > 2" becomes Above
      // with 2. A number that cannot be parsed counts as 0.
      Timelines::Condition condition{Test::Trigger, words[0], 0};
      if (words.size() == 3) {
        static constexpr std::pair<std::string_view, Test> TESTS[] = {{"=", Test::Equal}, {"!=", Test::Unequal}, {">", Test::Above}, {"<", Test::Below}};
        for (const auto& [sign, test] : TESTS)
          if (words[1] == sign) condition.test = test;
        condition.number = ParseFloat(words[2]).value_or(0);
      }
      // Still a Trigger despite several words means that the sign is unknown, as in "Speed ~ 2",
      // or that the word count is wrong, as in "Speed >".
      if (words.size() > 1 && condition.test == Test::Trigger) Complain(one, "'" + one.Text() + "' is no condition");
      transition.when.push_back(std::move(condition));
    }
    into.push_back(std::move(transition));
  }

  Timelines& timelines;
};

}  // namespace

std::shared_ptr<const Timelines> Timelines::Read(const Json& json, const std::string& file) {
  auto timelines = std::make_shared<Timelines>();
  timelines->file = file;
  Reader(*timelines).Read(json);
  return timelines;
}
