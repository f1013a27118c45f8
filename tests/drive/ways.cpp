/*
 * Records, frame by frame, where active drawable or UI objects on or near the screen are, and
 * compares that with a record kept in a file. Note must run once a frame with rising times, since
 * it extends the last stay of each object or begins a new one. Compare then looks for each side's
 * places in the other, so that both what is added and what is missing shows. Times may differ by a
 * few frames and places by NEAR, as two frame rates don't catch a moving thing at the same points.
 */
#include "tests/drive/ways.h"
#include <sstream>
#include "engine/base/text.h"
#include "engine/data/files.h"
#include "engine/render/camera.h"
#include "engine/render/drawable.h"
#include "engine/scene/scene.h"
#include "engine/ui/ui_rect.h"

namespace {

constexpr float NEAR = 0.3f;               // tenths of the screen's height
constexpr float AROUND = 1;                // as far beyond the screen's edges things are still noted
constexpr float LEAP = 2.5f;               // farther within a frame, it didn't move, but was put there
constexpr size_t MOST_TOLD = 6;
constexpr float SLACK = 2.5f;              // frames: what takes several steps loses a part of one at each

template <class Visit>
void VisitActive(const SceneObject* object, const Visit& visit) {
  if (!object->IsActive()) return;
  visit(*object);
  for (const SceneObject* child : object->Children()) VisitActive(child, visit);
}

bool IsSeen(Vec2 at, float around = 0) {
  return at.x > -around && at.y > -around && at.x < 10 * Screen::Aspect() + around && at.y < 10 + around;
}

float DistanceToLine(Vec2 point, Vec2 from, Vec2 to) {
  const Vec2 way = to - from;
  // A way without length would divide by zero, so its start counts. From 0,0 to 4,0 the point
  // 1,0.2 has the share 4/16, which makes the nearest place 1,0 and the distance 0.2.
  const float share = way.LengthSquared() > 0 ? Clamp01((point - from).Dot(way) / way.LengthSquared()) : 0;
  return Distance(point, from + way * share);
}

}  // namespace

/// On the screen, in tenths of its height.
Vec2 Ways::PlaceOf(const SceneObject& object) {
  // With a UiRect, or without a main camera, the position is taken as pixels already.
  const Camera* camera = object.Find<UiRect>() ? nullptr : Camera::Main();
  const Vec3 pixels = camera ? Vec3(camera->ToScreen(object.Position())) : object.Position();
  return pixels.XY() * (10 / float(Screen::Height()));
}

void Ways::Note(double now) {
  const float time = float(now - start), before = std::exchange(last, time);
  longestFrame = std::max(longestFrame, time - before);
  auto note = [&](const SceneObject& object) {
    if (!object.Find<Drawable>() && !object.Find<UiRect>()) return;
    const Vec2 at = PlaceOf(object);
    if (!IsSeen(at, AROUND)) return;
    auto [entry, isNew] = known.try_emplace(object.Id());
    auto& [name, number] = entry->second;
    if (isNew) name = object.Path();
    std::vector<Way>& same = ways[name];
    // A thing that was hidden or too far out at the last note still has an older `to`, so it
    // begins a new way. The exact comparison works because both are the same stored float. isNew
    // must be asked first, as `same` may still be empty.
    const bool hasJustCome = isNew || same[number].back().to != before || Distance(same[number].back().at, at) > LEAP;
    if (hasJustCome) {
      number = same.size();
      same.emplace_back();
    }
    Way& way = same[number];
    if (!hasJustCome && way.back().at == at) way.back().to = time;
    else way.push_back({time, time, at});
  };
  for (const Scene* scene : SceneLoader::All())
    for (const SceneObject* root : scene->Roots()) VisitActive(root, note);
}

// ---- Comparing ----

bool Ways::Passes(const std::vector<Way>& ways, float time, Vec2 at, float slack) {
  for (const Way& way : ways)
    for (size_t i = 0; i < way.size() && way[i].from <= time + slack; ++i) {
      // Between two stays a thing is taken to move in a straight line; the last stay is paired
      // with itself.
      const Stay& next = way[std::min(i + 1, way.size() - 1)];
      if (next.to >= time - slack && DistanceToLine(at, way[i].at, next.at) < NEAR) return true;
    }
  return false;
}

std::vector<std::string> Ways::FindStrays(const ByName& ways, const ByName& others, float slack, const char* which) {
  std::vector<std::string> strays;
  for (const auto& [name, same] : ways) {
    const auto found = others.find(name);
    for (const Way& way : same) {
      // What has just come, or goes at once, may have been elsewhere a frame before.
      const float from = way.front().from + slack, to = way.back().to - slack;
      auto isStray = [&](const Stay& stay) {
        const float first = std::max(stay.from, from), last = std::min(stay.to, to);
        // Places beyond the edges are noted to lead in and out, but aren't held against anyone.
        if (first > last || !IsSeen(stay.at)) return false;
        return found == others.end() || !Passes(found->second, first, stay.at, slack) || !Passes(found->second, last, stay.at, slack);
      };
      const auto stay = std::ranges::find_if(way, isStray);
      if (stay != way.end()) strays.push_back(Text(which, " ", name, " is at ", stay->at.x, " ", stay->at.y, " after ", stay->from, " s"));
    }
  }
  return strays;
}

std::string Ways::Compare(const std::string& file) const {
  if (!Files::Exists(file)) return Files::Write(file, ToText()) ? "" : "could not write the file";
  const Ways before = FromText(Files::Read(file).value_or(""));
  const float slack = SLACK * std::max(longestFrame, before.longestFrame);
  std::vector<std::string> strays = FindStrays(ways, before.ways, slack, "only now");
  const std::vector<std::string> missed = FindStrays(before.ways, ways, slack, "only before");
  strays.insert(strays.end(), missed.begin(), missed.end());
  // Of 9 strays the first 6 stay, the seventh becomes "and 3 more", and the resize drops the rest.
  if (strays.size() > MOST_TOLD) strays[MOST_TOLD] = Text("and ", strays.size() - MOST_TOLD, " more");
  strays.resize(std::min(strays.size(), MOST_TOLD + 1));
  return Join(strays, "\n");
}

std::string Ways::ToText() const {
  std::ostringstream text;
  text << longestFrame << '\n';
  for (const auto& [name, same] : ways)
    for (const Way& way : same) {
      text << name << '\n' << way.size();
      for (const Stay& stay : way) text << ' ' << stay.from << ' ' << stay.to << ' ' << stay.at.x << ' ' << stay.at.y;
      text << '\n';
    }
  return text.str();
}

Ways Ways::FromText(const std::string& text) {
  Ways read;
  std::istringstream in(text);
  in >> read.longestFrame >> std::ws;
  // The name has a line to itself because it may contain blanks; skipping the line break before it
  // keeps getline from reading an empty one.
  for (std::string name; std::getline(in, name); in >> std::ws) {
    size_t count = 0;
    in >> count;
    Way way(count);
    for (Stay& stay : way) in >> stay.from >> stay.to >> stay.at.x >> stay.at.y;
    read.ways[name].push_back(std::move(way));
  }
  return read;
}
